#include "packer/sheets/to_come.h"

#include "base/text.h"

static std::vector<std::pair<std::string_view, std::string_view>> Read(std::string_view list) {
  std::vector<std::pair<std::string_view, std::string_view>> panels;
  for (std::string_view line : Split(list, '\n'))
    if (size_t tab = line.find('\t'); tab != line.npos && !line.starts_with('#')) panels.emplace_back(line.substr(0, tab), line.substr(tab + 1));
  return panels;
}

std::vector<std::string> PanelsToCome(std::string_view list) {
  std::vector<std::string> names;
  for (auto& [panel, title] : Read(list)) names.emplace_back(panel);
  return names;
}

std::string ArrangeToCome(std::string_view list, std::string_view panel) {
  for (auto& [name, title] : Read(list))
    if (name == panel)
      return "book \"" + std::string(title) + "\"\n  text heading soft center \"This part of the road is still being built.\"\n";
  return "";
}
