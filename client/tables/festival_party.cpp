/*
 * Loads the festival party tables and finds the rows for a level. Each Init splits the texts of a
 * row into numbers and items, and must run before the lookups, which compare the numbers it sets.
 * Charge, draw and rank take the first match in table order, while GetRewardList gathers all that
 * fit.
 */
#include "tables/festival_party.h"

#include "base/text.h"

REGISTER(PartyChargeCfgLoader);
REGISTER(PartyDrawCfgLoader);
REGISTER(PartyQuestCfgLoader);
REGISTER(PartyRankCfgLoader);

int WorldLevelOf(int average) { return std::max(1, average); }

// ---- fields that the packer computes

static void ReadRange(std::string_view text, int& least, int& most) {
  const auto ends = Split(text, ',');
  // Any other form leaves both ends at the values they had.
  if (ends.size() == 2) {
    least = ParseInt(ends[0]);
    most = ParseInt(ends[1]);
  }
}
void PartyChargeCfg::Init() {
  ReadRange(Level, LevelMin, LevelMax);
  ConfigParseUtil::SplitItemInfo(Item, itemInfoList);
}
void PartyDrawCfg::Init() {
  std::vector<ItemInfo> items;
  ConfigParseUtil::SplitItemInfo(Item, items);
  ReadRange(Level, LevelMin, LevelMax);
  // A draw row stands for one prize, so items after the first are ignored.
  if (!items.empty()) item_info = items[0];
}
void PartyQuestCfg::Init() {
  ReadRange(Level, LevelMin, LevelMax);
  ConfigParseUtil::SplitItemInfo(Item, itemInfoList);
}
void PartyRankCfg::Init() {
  ReadRange(Level, LevelMin, LevelMax);
  ReadRange(Rank, RankMin, RankMax);
  ConfigParseUtil::SplitItemInfo(Item, itemInfoList);
}

// ---- lookups

static bool CountsAt(const auto& row, int level) { return row.LevelMin <= level && level <= row.LevelMax; }

Row<PartyChargeCfg> PartyChargeCfgLoader::GetCfgByLevel(int level) const {
  for (auto& [id, row] : GetData())
    if (CountsAt(row, level)) return &row;
  return nullptr;
}
std::vector<ItemInfo> PartyChargeCfgLoader::GetRewardBySexAndLevel(int sex, int level) const {
  auto row = GetCfgByLevel(level);
  return row ? ForSex(row->itemInfoList, sex) : std::vector<ItemInfo>();
}

Row<std::deque<PartyDrawCfg>> PartyDrawCfgLoader::GetCfgByLevel(int level) const {
  // The first row speaks for its group, so the rows of a group need the same level range.
  for (auto& [id, group] : GetData())
    if (CountsAt(group.front(), level)) return &group;
  return nullptr;
}
std::vector<ItemInfo> PartyDrawCfgLoader::GetRewardBySexAndLevel(int sex, int level) const {
  std::vector<ItemInfo> prizes;
  if (auto group = GetCfgByLevel(level))
    for (const PartyDrawCfg& row : *group) prizes.push_back(row.item_info);
  return ForSex(prizes, sex);
}

void PartyQuestCfgLoader::OnLoad() {
  // Loading again must not add the rows a second time.
  tasks_.clear();
  rewards_.clear();
  ReadAs<TableFormat::MessagePack, PartyQuestCfg>("party_quest_cfg", {this, [this](PartyQuestCfg& row) {
    // Rows of other types are dropped.
    if (row.TypeID == 1) tasks_.push_back(std::move(row));
    else if (row.TypeID == 2) rewards_.push_back(std::move(row));
  }});
}
std::vector<Row<PartyQuestCfg>> PartyQuestCfgLoader::GetRewardList(int level) const {
  std::vector<Row<PartyQuestCfg>> rewards;
  for (const PartyQuestCfg& row : rewards_)
    if (CountsAt(row, level)) rewards.push_back(&row);
  return rewards;
}

static Row<PartyRankCfg> FirstOf(const PartyRankCfgLoader& ranks, int level, auto fits) {
  for (auto& [id, group] : ranks.GetData()) {
    // The first group for the level decides alone: if none of its rows fits, later groups aren't
    // tried.
    if (!CountsAt(group.front(), level)) continue;
    for (const PartyRankCfg& row : group)
      if (fits(row)) return &row;
    return nullptr;
  }
  return nullptr;
}
Row<PartyRankCfg> PartyRankCfgLoader::GetCfgByLevelAndRank(int level, int rank) const {
  return FirstOf(*this, level, [&](const PartyRankCfg& row) { return row.RankMin <= rank && rank <= row.RankMax; });
}
Row<PartyRankCfg> PartyRankCfgLoader::PrizeFor(int level, int rank, int64_t gold) const {
  // RankMin isn't checked, so a player with too little gold falls to a later row: with rank 1 from
  // 1000 gold and ranks 2 to 5 from 500, rank 1 with 600 gets the second row. This needs rows that
  // run from the best rank down.
  return FirstOf(*this, level, [&](const PartyRankCfg& row) { return rank <= row.RankMax && gold >= row.CostMin; });
}
