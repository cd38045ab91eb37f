#pragma once
#include <functional>
#include <map>
#include <string>
#include <string_view>
#include <vector>

namespace sandbox {

// A line of a text table. Tabs separate the columns, the first line of the file names them, and lines with # are notes.
class TextRow {
 public:
  TextRow(std::string place, const std::vector<std::string_view>& names, const std::vector<std::string_view>& cells);
  const std::string place;  // such as "content/sandbox/views.tsv:12"
  std::string_view Text(std::string_view column) const;  // "" if it is left out
  int Int(std::string_view column, int otherwise = 0) const;
  float Real(std::string_view column, float otherwise = 0) const;
  std::vector<std::pair<std::string, std::string>> Pairs(std::string_view column) const;  // such as "Level=3, Name=Li"

 private:
  std::map<std::string_view, std::string_view> cells_;
};

// Checks that each name stands only once in a list with several files. Throws at the second one, and names the place of
// the first.
class OnceOnly {
 public:
  void Add(std::string_view name, const TextRow& row);

 private:
  std::map<std::string, std::string, std::less<>> places_;
};

// Returns FOLDER/NAME.tsv and the lists of features, FOLDER/FEATURE/NAME.tsv, if they exist.
std::vector<std::string> FilesOf(const std::string& folder, const std::string& name);

// Calls `read` for each line of a list. Exceptions are logged with the file and the line.
void ReadRows(const std::string& folder, const std::string& name, const std::function<void(const TextRow&)>& read);
// The same for lists that must be complete: afterwards, throws all exceptions as one, with their files and lines.
void ReadAllRows(const std::string& folder, const std::string& name, const std::function<void(const TextRow&)>& read);
std::string ReadFile(const std::string& file);  // throws if the file is missing

}  // namespace sandbox
