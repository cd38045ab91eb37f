#pragma once
#include <functional>
#include <map>
#include <string>
#include <string_view>
#include <vector>

namespace sandbox {

// One line of a text table: columns stand between tabs, the first line of the file names them, lines
// with # are notes.
class TextRow {
 public:
  TextRow(std::string place, const std::vector<std::string_view>& names, const std::vector<std::string_view>& cells);
  const std::string place;  // "content/sandbox/views.tsv:12"
  std::string_view Text(std::string_view column) const;  // "" when it is left out
  int Int(std::string_view column, int otherwise = 0) const;
  float Real(std::string_view column, float otherwise = 0) const;
  std::vector<std::pair<std::string, std::string>> Pairs(std::string_view column) const;  // "Level=3, Name=Li"

 private:
  std::map<std::string_view, std::string_view> cells_;
};

// Names that may stand once in a list, whoever adds to it: throws at the second, and tells where the first is.
class OnceOnly {
 public:
  void Add(std::string_view name, const TextRow& row);

 private:
  std::map<std::string, std::string, std::less<>> places_;
};

// FOLDER/NAME.tsv, and then what features add in FOLDER/FEATURE/NAME.tsv: those that are there.
std::vector<std::string> FilesOf(const std::string& folder, const std::string& name);

// The lines of a list, in the order of its files. What `read` throws is logged with the place of the line.
void ReadRows(const std::string& folder, const std::string& name, const std::function<void(const TextRow&)>& read);
std::string ReadFile(const std::string& file);  // throws when there is none

}  // namespace sandbox
