/*
 * Prepares the paths and animations of figures by splitting their texts into lists once, in Init,
 * so that the lookups needn't parse the texts again. NpcIDs stay texts until GetNPCID converts the
 * one it is asked for, while stops and followers become numbers at once.
 */
#include "tables/lines.h"

#include "platform/device/random.h"

REGISTER(NpcLineCfgLoader);
REGISTER(PerformNpcLineCfgLoader);
REGISTER(ModelStatusCfgLoader);

static std::vector<std::string> Texts(const std::string& text) {
  const auto parts = Split(text, ',');
  return {parts.begin(), parts.end()};
}

void NpcLineCfg::Init() {
  // An empty text leaves the list as it is.
  if (!Line.empty()) NpcIDs = Texts(Line);
}
void ModelStatusCfg::Init() {
  if (!FirstAction.empty()) Actions = Texts(FirstAction);
}

int NpcLineCfgLoader::GetNPCID(int line, int index) const {
  auto row = GetNpc(line);
  // An unknown line and an index outside the list both give 0.
  return row && index >= 0 && index < int(row->NpcIDs.size()) ? ParseInt(row->NpcIDs[size_t(index)]) : 0;
}

void PerformNpcLineCfg::Init() {
  if (!Line.empty()) {
    NpcId.clear();
    for (std::string_view stop : Split(Line, ',')) NpcId.push_back(ParseInt(stop));
  }
  // With fewer than three numbers BornPoint keeps its value.
  if (const auto place = Split(BornPlace, ','); place.size() >= 3)
    BornPoint = Vec3(ParseNumber<float>(place[0]), ParseNumber<float>(place[1]), ParseNumber<float>(place[2]));
  if (OtherNpcModel.empty()) return;
  Teams.clear();
  for (std::string_view follower : Split(OtherNpcModel, ',')) {
    // A follower that isn't a number is reported and left out, so the ones after it move up in
    // Teams.
    if (auto id = ToNumber<int>(follower)) Teams.push_back(*id);
    else LogWarning(Format("perform_npc_line_cfg: \"{0}\" in {1} is no config id", {follower, ID}));
  }
}

int PerformNpcLineCfgLoader::RandomLine(bool single) const {
  std::vector<int> lines;
  for (auto& [id, row] : GetData())
    if (row.IsheadNpc == (single ? 0 : 1)) lines.push_back(id);
  return lines.empty() ? -1 : lines[size_t(Random::Game().Int(0, int(lines.size())))];
}
