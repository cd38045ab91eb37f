#include "login/announcements/sys_info.h"

#include <algorithm>

#include "base/text.h"
#include "core/config/document.h"
#include "login/announcements/bulletin_window.h"

static std::string WithMarkup(const std::string& text) { return ReplaceAll(ReplaceAll(text, "{", "<"), "}", ">"); }

bool SysInfoXmlLoader::LoadXml(std::string_view text) {
  const DateTime Earliest(1, 1, 1);
  infos_.clear();
  pugi::xml_document file;  // doesn't load external entities
  const bool isWhole = bool(file.load_buffer(text.data(), text.size()));
  const pugi::xml_node root = file.child("r");
  if (!isWhole || !root) return false;
  const DateTime now = LocalNow();
  for (pugi::xml_node entry : root.children("i")) {
    auto attribute = [&](const char* name) { return std::string(entry.attribute(name).value()); };
    SysInfo info{.StartTime = DateTime::Parse(attribute("a")).value_or(Earliest),
        .EndTime = DateTime::Parse(attribute("b")).value_or(Earliest),
        .Title1 = attribute("c"),
        .Title2 = attribute("d"),
        .Extra = attribute("f"),
        .HeadLine = attribute("g")};
    for (const pugi::xpath_node& piece : entry.child("e").select_nodes(".//text()"))
      info.Content += piece.node().value();
    info.Valid = now >= info.StartTime && now <= info.EndTime;
    infos_.push_back(std::move(info));
  }
  std::ranges::stable_sort(infos_,
      [](const SysInfo& a, const SysInfo& b) { return a.Valid != b.Valid ? a.Valid : a.StartTime > b.StartTime; });
  return true;
}

std::string SysInfoXmlLoader::GetHeadLine(int index) const { return WithMarkup(infos_.at(size_t(index)).HeadLine); }
std::string SysInfoXmlLoader::GetContent(int index) const {
  const SysInfo& info = infos_.at(size_t(index));
  return info.Valid ? WithMarkup(info.Content) + '\n' : "";
}
