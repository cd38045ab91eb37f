#include "core/update/patch_list.h"

#include <algorithm>
#include <pugixml.hpp>
#include <stdexcept>

#include "base/text.h"

bool IsFileName(std::string_view name) {
  return !name.empty() && name != "." && name != ".." && name.find_first_of("/\\:") == name.npos &&
      name.find('\0') == name.npos;
}

bool IsPatchName(std::string_view name) {
  if (!name.ends_with(".zip")) return false;
  name.remove_suffix(4);
  if (name.starts_with("0-")) name.remove_prefix(2);
  return ToNumber<int>(name).has_value();
}

RequestInfo ParseRequestInfo(std::string_view xml) {
  pugi::xml_document document;
  // Also parses comments and the like, because a list that contains them is refused. Blanks between elements are
  // allowed.
  pugi::xml_parse_result result = document.load_buffer(xml.data(), xml.size(), pugi::parse_full);
  if (!result) throw std::runtime_error(std::string("the patch list cannot be read: ") + result.description());
  const pugi::xml_node patches = document.child("patches");
  if (!patches) throw std::runtime_error("the patch list has no element \"patches\"");
  RequestInfo info{.appversion = patches.attribute("appVersion").value(),
      .packversion = ParseInt(patches.attribute("maxVersion").value())};
  for (pugi::xml_node file : patches.children()) {
    if (file.type() != pugi::node_element)
      throw std::runtime_error("the patch list holds something that is no archive");
    info.filelist.push_back({.name = file.attribute("name").value(),
        .crc = ParseLong(file.attribute("crc").value()),
        .size = ParseLong(file.attribute("size").value())});
  }
  return info;
}

std::vector<RequestFileInfo> RequestInfo::Needed(int localVersion) const {
  std::vector<RequestFileInfo> needed;
  auto need = [&](const std::string& name) {
    auto file = std::ranges::find(filelist, name, &RequestFileInfo::name);
    if (file == filelist.end()) throw std::runtime_error("the patch list lacks " + name);
    needed.push_back(*file);
  };
  if (localVersion == 0) need(Format("{0}-{1}.zip", {0, packversion}));
  else
    for (int64_t version = int64_t(localVersion) + 1; version <= packversion; ++version)
      need(std::to_string(version) + ".zip");
  return needed;
}

bool IsHigherVersion(std::string_view version, std::string_view than) {
  auto numbers = [](std::string_view text) {
    std::vector<int> all;
    for (std::string_view part : Split(text, '.')) {
      auto number = ToNumber<int>(part);
      if (!number || *number < 0) throw std::invalid_argument("\"" + std::string(text) + "\" is no version");
      all.push_back(*number);
    }
    return all;
  };
  return numbers(version) > numbers(than);  // a missing number is lower than any other
}
