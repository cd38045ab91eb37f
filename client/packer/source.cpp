/*
 * Reads and lists the content files, and computes the marks that tell whether an answer has
 * changed. Read refuses files that are missing or empty, and passes those with a text ending
 * through Text, so that their readers get valid letters without a mark in front. Files searches a
 * folder at the first request and answers later ones from memory.
 */
#include "packer/source.h"

#include <algorithm>
#include <bit>
#include <cstdio>
#include <filesystem>

#include "packer/maker.h"
#include "platform/device/files.h"

// Returns the position of the first letter that isn't valid UTF-8, or npos. Zeros are no letters, either: a power cut
// may leave a file full of them.
static size_t WrongLetter(std::string_view text) {
  for (size_t at = 0, size; at < text.size(); at += size) {
    // The leading one bits of the first byte give the size of a letter: none for a single byte,
    // two to four for that many bytes. Exactly one marks a byte from inside a letter, which can't
    // begin one. The size is compared with the rest of the text before the other bytes are looked
    // at, so a letter cut off at the end is found too.
    const int ones = std::countl_one(uint8_t(text[at]));
    size = ones == 0 ? 1 : size_t(ones);
    if (!text[at] || ones == 1 || ones > 4 || size > text.size() - at) return at;
    const std::string_view others = text.substr(at + 1, size - 1);
    if (std::ranges::any_of(others, [](char other) { return std::countl_one(uint8_t(other)) != 1; })) return at;
  }
  return text.npos;
}

// Returns a text without the mark that some programs put at its start. Throws if it isn't UTF-8.
static std::string Text(const std::string& file, std::string text) {
  constexpr std::string_view mark = "\xEF\xBB\xBF";
  if (text.starts_with(mark)) text.erase(0, mark.size());
  if (const size_t wrong = WrongLetter(text); wrong != text.npos)
    throw ContentError(file, LineAt(text, wrong), "a letter can't be read here: save the file as UTF-8");
  return text;
}

std::string Source::Read(const std::string& file) const {
  const std::string path = file.starts_with('/') ? file : folder_ + "/" + file;
  std::string bytes;
  try {
    // The colons are needed because the method Source::Files hides the global name in here.
    bytes = ::Files::Read(path);
  } catch (const std::exception& error) {
    throw ContentError(file, 0, ::Files::Exists(path) ? error.what() : "there is no such file");
  }
  // An editor may leave such a file when the disk is full.
  if (bytes.empty()) throw ContentError(file, 0, "the file is empty: restore it, or delete it");
  constexpr std::string_view texts[] = {".tsv", ".txt", ".sheet", ".json", ".xml"};
  const bool isText = std::ranges::any_of(texts, [&](std::string_view ending) { return file.ends_with(ending); });
  return isText ? Text(file, std::move(bytes)) : bytes;
}

static std::vector<std::string> AllBelow(const std::filesystem::path& top, const std::string& folder) {
  std::vector<std::string> all;
  if (!std::filesystem::is_directory(top / folder)) return all;
  for (auto& entry : std::filesystem::recursive_directory_iterator(top / folder))
    if (entry.is_regular_file()) all.push_back(entry.path().lexically_relative(top).generic_string());
  // Directories are listed in no particular order, so without sorting the same files could give a
  // different list, and with it a different mark.
  std::ranges::sort(all);
  return all;
}

std::vector<std::string> Source::Files(const std::string& folder, std::string_view ending) const {
  // The lock also covers the search, so two threads asking for the same folder don't both search
  // it or change the map at once.
  const std::lock_guard lock(searching_);
  auto known = files_.find(folder);
  if (known == files_.end()) known = files_.emplace(folder, AllBelow(folder_, folder)).first;
  // Filters a copy, because the stored list must keep all files for requests with other endings.
  std::vector<std::string> found = known->second;
  std::erase_if(found, [&](const std::string& name) { return !name.ends_with(ending); });
  return found;
}

std::string MarkOf(std::string_view answer) {
  uint64_t hash = 14695981039346656037u;  // FNV-1a, with eight bytes per step
  for (; answer.size() >= 8; answer.remove_prefix(8)) {
    uint64_t word;
    // Copies the bytes, as the text may begin at an address where a uint64_t can't be read
    // directly.
    std::copy_n(answer.data(), 8, reinterpret_cast<char*>(&word));
    hash = (hash ^ word) * 1099511628211u;
    // Multiplying carries changes only towards the higher bits. This step brings them back down.
    hash ^= hash >> 29;
  }
  // The last one to seven bytes go in singly: 20 bytes take two steps of eight and four of one.
  for (char c : answer) hash = (hash ^ uint8_t(c)) * 1099511628211u;
  char text[17];
  std::snprintf(text, sizeof text, "%016llx", static_cast<unsigned long long>(hash));
  return text;
}

// The spaces and line breaks keep neighbouring names apart in the hashed text. The order of the
// members counts as well, so moving a field changes the mark.
std::string MarkOf(const Members& members) {
  std::string all;
  for (const Field& field : members.fields) all += std::string(field.name) + " " + field.type->type->name() + "\n";
  for (const Handler& handler : members.handlers)
    all += std::string(handler.name) + " " + handler.method.type().name() + "\n";
  for (const Widget& widget : members.widgets)
    all += std::string(widget.name) + " " + std::string(widget.kind) + (widget.many ? "s " : " ") +
        std::string(widget.cell) + "\n";
  return MarkOf(all);
}
