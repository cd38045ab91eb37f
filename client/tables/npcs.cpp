/*
 * Loads two NPC tables into one set of rows, and groups the strength rows by monster type so that
 * a level can pick its section.
 */
#include "tables/npcs.h"

REGISTER(NpcCfgLoader);
REGISTER(NpcPowertypeCfgLoader);

void NpcCfg::Init() {
  auto read = [](const std::string& text, std::vector<int>& list) {
    if (!text.empty())
      for (std::string_view entry : Split(text, ',')) list.push_back(ParseInt(entry));
  };
  read(DropID, dropIDList);
  read(RelaxationTalk, TalkList);
  read(DefeatBuy, DefeatBuyList);
}

void NpcCfgLoader::OnLoad() {
  // The order matters, since a later row replaces an earlier one with the same ID.
  for (const char* table : {"npc_attack_cfg", "npc_function_cfg"})
    ReadPlain<NpcCfg>(table, {this, &NpcCfgLoader::ReadRow});
}
int NpcCfgLoader::GetNpcID(int drop) const {
  for (auto& [id, row] : GetData())
    if (std::ranges::count(row.dropIDList, drop) > 0) return id;
  return 0;
}

void NpcPowertypeCfgLoader::ReadRow(NpcPowertypeCfg& row) {
  auto& sections = types_[row.ID];
  // The first row for a section wins; repeats are dropped.
  if (std::ranges::count(sections, row.LevelSection, &NpcPowertypeCfg::LevelSection) == 0)
    sections.push_back(std::move(row));
}
Row<NpcPowertypeCfg> NpcPowertypeCfgLoader::GetConfig(int type, int level) const {
  auto sections = types_.Find(type);
  if (!sections) return nullptr;
  // This relies on ascending sections: with 10 and 20, level 15 gets 20 and level 25 falls through
  // to the last row.
  for (auto& section : *sections)
    if (section.LevelSection >= level) return &section;
  return &sections->back();
}
