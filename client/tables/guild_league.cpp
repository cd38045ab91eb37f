/*
 * Answers queries for the settings and rewards of the guild league. Settings are texts found by
 * key. Prize rows are checked and turned into numbers as they are read, then searched by their
 * three conditions through all groups. Rewards for streaks are found by walking up the IDs.
 */
#include "tables/guild_league.h"

#include "base/text.h"

REGISTER(GuildLeagueCfgLoader);
REGISTER(GuildLeaguePrizeCfgLoader);
REGISTER(LeaguePriceCfgLoader);

std::string GuildLeagueCfgLoader::Setting(const std::string& key) {
  auto row = ConfigManager::Get<GuildLeagueCfgLoader>()->GetValue(key);
  return row ? row->Value : "";
}
int GuildLeagueCfgLoader::Event() { return ParseInt(Setting("EventID")); }

Row<GuildLeaguePrizeCfg> GuildLeaguePrizeCfgLoader::GetValue(int group, int won, int rank) const {
  for (auto& [id, rows] : GetData())
    for (auto& row : rows)
      if (row.Condition1 == group && row.Condition2 == won && row.Condition3 == rank) return &row;
  return nullptr;
}
void GuildLeaguePrizeCfgLoader::ReadRow(GuildLeaguePrizeCfg& row) {
  // The three conditions must be unique across all IDs, because GetValue returns just the first
  // match.
  if (GetValue(row.Condition1, row.Condition2, row.Condition3)) throw DuplicateKey();
  for (std::string_view part : SplitList(row.Prize, ',')) {
    const auto number = ToNumber<int>(part);
    if (!number) throw std::invalid_argument("\"" + row.Prize + "\" is no prize: a thing and a count");
    row.PrizeArray.push_back(*number);
  }
  // Comes last, so that a row refused above is not stored and a stored one has its PrizeArray
  // filled.
  GroupsOf::ReadRow(row);
}

void LeaguePriceCfg::Init() {
  Parse(Prize, priceItems);
  Parse(KillerPrize, killerPriceItems);
}
Row<LeaguePriceCfg> LeaguePriceCfgLoader::OfStreak(int wins) const {
  Row<LeaguePriceCfg> found;
  // The walk ends at the first missing ID, and the last fitting row counts, so WinNum must rise
  // with the ID. With 3 and 5, four wins give the first row.
  for (int id = 1; auto row = GetConfig(id); ++id)
    if (wins >= row->WinNum) found = row;
  return found;
}
