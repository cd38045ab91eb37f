#include "packer/source.h"

#include <algorithm>
#include <cstdio>
#include <filesystem>

#include "packer/maker.h"
#include "platform/device/files.h"

std::string Source::Read(const std::string& file) const {
  try {
    return ::Files::Read(file.starts_with('/') ? file : folder_ + "/" + file);
  } catch (const std::exception&) {
    throw ContentError(file, 0, "there is no such file");
  }
}

std::vector<std::string> Source::Files(const std::string& folder, std::string_view ending) const {
  const std::filesystem::path top = folder_;
  std::vector<std::string> found;
  if (std::filesystem::is_directory(top / folder))
    for (auto& entry : std::filesystem::recursive_directory_iterator(top / folder))
      if (std::string name = entry.path().lexically_relative(top).generic_string();
          entry.is_regular_file() && name.ends_with(ending))
        found.push_back(name);
  std::ranges::sort(found);
  return found;
}

std::string MarkOf(std::string_view answer) {
  uint64_t hash = 14695981039346656037u;  // FNV-1a, eight bytes a step
  for (; answer.size() >= 8; answer.remove_prefix(8)) {
    uint64_t word;
    std::copy_n(answer.data(), 8, reinterpret_cast<char*>(&word));
    hash = (hash ^ word) * 1099511628211u;
    hash ^= hash >> 29;
  }
  for (char c : answer) hash = (hash ^ uint8_t(c)) * 1099511628211u;
  char text[17];
  std::snprintf(text, sizeof text, "%016llx", static_cast<unsigned long long>(hash));
  return text;
}

std::string MarkOf(const Members& members) {
  std::string all;
  for (const Field& field : members.fields) all += std::string(field.name) + " " + field.type->type->name() + "\n";
  for (const Handler& handler : members.handlers) all += std::string(handler.name) + "()\n";
  for (const Widget& widget : members.widgets)
    all += std::string(widget.name) + " " + std::string(widget.kind) + (widget.many ? "s " : " ") +
        std::string(widget.cell) + "\n";
  return MarkOf(all);
}
