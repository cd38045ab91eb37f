/*
 * Reads tables of tab-separated text and hands each line to a callback as a TextRow, which finds
 * cells by the name of their column. Both public readers collect the files with FilesOf and pass
 * each to the static ReadRows, which catches exceptions line by line and adds the place. One logs
 * these mistakes and goes on, the other gathers them and throws at the end. A row only points into
 * the text of its file, so cells must be copied if they are needed after the callback.
 */
#include "sandbox/world/rows.h"

#include <algorithm>
#include <filesystem>
#include <fstream>
#include <sstream>
#include <stdexcept>

#include "base/log.h"
#include "base/text.h"
#include "base/variant.h"

namespace sandbox {

TextRow::TextRow(
    std::string where, const std::vector<std::string_view>& names, const std::vector<std::string_view>& cells)
    : place(std::move(where)) {
  if (cells.size() > names.size()) throw std::runtime_error("more cells than columns");
  // A line may have fewer cells than there are columns: the rest stays out of the map, and Text
  // returns "" for them.
  for (size_t i = 0; i < cells.size(); ++i) cells_[names[i]] = Trim(cells[i]);
}

std::string_view TextRow::Text(std::string_view column) const {
  auto found = cells_.find(column);
  return found == cells_.end() ? std::string_view() : found->second;
}

template <class T>
static T Number(std::string_view text, T otherwise) {
  // Only an empty cell gets the default. A word in a column of numbers throws, so a typing error
  // isn't taken for a missing value.
  if (text.empty()) return otherwise;
  if (auto number = ToNumber<T>(text)) return *number;
  throw std::runtime_error("not a number: " + std::string(text));
}
int TextRow::Int(std::string_view column, int otherwise) const { return Number(Text(column), otherwise); }
float TextRow::Real(std::string_view column, float otherwise) const { return Number(Text(column), otherwise); }

std::vector<std::pair<std::string, std::string>> TextRow::Pairs(std::string_view column) const {
  std::vector<std::pair<std::string, std::string>> pairs;
  if (Text(column).empty()) return pairs;
  for (std::string_view pair : Split(Text(column), ',')) {
    // Only the first = divides, so "Text=a=b" gives "Text" and "a=b".
    size_t equals = pair.find('=');
    if (equals == pair.npos) throw std::runtime_error("no = in " + std::string(pair));
    pairs.emplace_back(Trim(pair.substr(0, equals)), Trim(pair.substr(equals + 1)));
  }
  return pairs;
}

void OnceOnly::Add(std::string_view name, const TextRow& row) {
  auto [known, isNew] = places_.emplace(name, row.place);
  if (!isNew) throw std::runtime_error(Format("\"{0}\" stands at {1} already", {name, known->second}));
}

std::string ReadFile(const std::string& file) {
  std::ifstream in(file, std::ios::binary);
  if (!in) throw std::runtime_error("cannot read " + file);
  return (std::ostringstream() << in.rdbuf()).str();
}

static void ReadRows(const std::string& file, const std::function<void(const TextRow&)>& read,
    const std::function<void(const std::string&)>& tellMistake) {
  const std::string text = ReadFile(file);
  std::vector<std::string_view> names;
  int number = 0;
  for (std::string_view line : Split(text, '\n')) {
    ++number;
    if (Trim(line).empty() || line.starts_with('#')) continue;
    std::vector<std::string_view> cells = Split(line, '\t');
    if (names.empty()) {
      for (std::string_view cell : cells) names.push_back(Trim(cell));
      continue;
    }
    const std::string place = file + ":" + std::to_string(number);
    try {
      // The constructor stands inside the try, so a line with too many cells is also reported with
      // its place.
      read(TextRow(place, names, cells));
    } catch (const std::exception& error) { tellMistake(place + ": " + error.what()); }
  }
}

std::vector<std::string> FilesOf(const std::string& folder, const std::string& name) {
  std::vector<std::string> files;
  for (auto& entry : std::filesystem::directory_iterator(folder))
    if (entry.is_directory() && exists(entry.path() / (name + ".tsv")))
      files.push_back((entry.path() / (name + ".tsv")).string());
  // A folder is listed in no fixed order. Sorting makes the order the same at each start, and the
  // common file is put in front afterwards.
  std::ranges::sort(files);
  if (const std::string common = folder + "/" + name + ".tsv"; std::filesystem::exists(common))
    files.insert(files.begin(), common);
  return files;
}

void ReadRows(const std::string& folder, const std::string& name, const std::function<void(const TextRow&)>& read) {
  const std::vector<std::string> files = FilesOf(folder, name);
  if (files.empty()) LogError("there is no " + folder + "/" + name + ".tsv");
  for (auto& file : files) Guarded([&] { ReadRows(file, read, LogError); });
}

void ReadAllRows(const std::string& folder, const std::string& name, const std::function<void(const TextRow&)>& read) {
  const std::vector<std::string> files = FilesOf(folder, name);
  if (files.empty()) throw std::runtime_error("there is no " + folder + "/" + name + ".tsv");
  std::string mistakes;
  // Rows without mistakes have reached `read` before the exception is thrown.
  for (auto& file : files) ReadRows(file, read, [&](const std::string& mistake) { mistakes += "\n" + mistake; });
  if (!mistakes.empty())
    throw std::runtime_error("the server can't start, because characters need these lines:" + mistakes);
}

}  // namespace sandbox
