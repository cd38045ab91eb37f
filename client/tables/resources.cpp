/*
 * Splits the comma-separated link columns of a resource into three lists that keep the order of
 * the text, so that equal indexes mean the same link.
 */
#include "tables/resources.h"

REGISTER(GetresourcesCfgLoader);

static std::vector<std::string> Parts(const std::string& text) {
  std::vector<std::string> parts;
  if (!text.empty())
    for (std::string_view part : Split(text, ',')) parts.emplace_back(part);
  return parts;
}
void GetresourcesCfg::Init() {
  // The numbers are appended below, so a second Init would double them without this.
  hyperlinkList.clear();
  for (auto& link : Parts(hyperlinkevent)) hyperlinkList.push_back(ParseInt(link));
  hyperlinkIconList = Parts(hyperlinkicons);
  hyperlinknameList = Parts(hyperlinkname);
}

std::vector<Row<GetresourcesCfg>> GetresourcesCfgLoader::GetList() const {
  std::vector<Row<GetresourcesCfg>> rows;
  for (auto& [id, row] : GetData()) rows.push_back(&row);
  return rows;
}
