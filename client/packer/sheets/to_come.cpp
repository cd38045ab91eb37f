/*
 * Makes simple sheets for panels that aren't built yet, from a list with one panel per line and
 * tabs between its name, title and optional promise.
 */
#include "packer/sheets/to_come.h"

#include "base/text.h"

// The views point into the list, so its text must outlive them.
struct ToCome { std::string_view panel, title, promise; };

static std::vector<ToCome> Read(std::string_view list) {
  std::vector<ToCome> panels;
  for (std::string_view line : Split(list, '\n')) {
    const auto parts = Split(line, '\t');
    // Skips lines that start with "#" or have no title.
    if (parts.size() > 1 && !line.starts_with('#')) panels.push_back({parts[0], parts[1], parts.size() > 2 ? parts[2] : ""});
  }
  return panels;
}

std::vector<std::string> PanelsToCome(std::string_view list) {
  std::vector<std::string> names;
  for (const ToCome& each : Read(list)) names.emplace_back(each.panel);
  return names;
}

// Uses the first entry for the panel and returns "" if the list has none.
std::string ArrangeToCome(std::string_view list, std::string_view panel) {
  for (const ToCome& each : Read(list)) {
    if (each.panel != panel) continue;
    std::string sheet = "book \"" + std::string(each.title) + "\"\n  column gap=16\n    space\n";
    if (!each.promise.empty()) sheet += "    text heading long center height=110 \"" + std::string(each.promise) + "\"\n";
    return sheet + "    text soft center height=50 \"This part of the road is still being built.\"\n    space\n";
  }
  return "";
}
