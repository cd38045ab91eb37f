#pragma once  // What a guild says about itself, for screen and server: its card, members, applicants, store and log; the skills that it teaches a player
#include "base/text.h"
#include "records/rows.h"

// All that is asked of a guild travels in CLIENT_CUSTOMMSG_GUILD, and all that it answers in SERVER_CUSTOMMSG_GUILD;
// the first value says what it is, see SUB_CUSTOMMSG_... and SUB_SERVERMSG_... among the messages.

enum FACTION_POS : int {
  guild_pos_none = 0,
  guild_pos_leader = 1,
  guild_pos_aide = 2,
  guild_pos_elite = 3,
  guild_pos_member = 4
};
enum GUILD_GRADE : int {
  guild_grade_unknow = 0,
  guild_grade_a = 1,
  guild_grade_b = 2,
  guild_grade_c = 3,
  guild_grade_d = 4
};
constexpr int GuildStorePlaces = 100;

// How long a name or notice is: signs that are as wide as high count twice.
inline int GuildTextLength(std::string_view text) {
  int length = CharCount(text);
  for (size_t at = 0; at < text.size();)
    if (const char32_t sign = NextCharacter(text, at); sign >= 0x4E00 && sign <= 0x9FBB) ++length;
  return length;
}
constexpr int GuildNameLength = 12, GuildNoticeLength = 90;

// ---- what the answers are made of, in the order in which they travel

struct GuildBaseInfo {
  std::string m_guildName;
  int32_t m_guildRank = 0, m_guildLevel = 0, m_guildCurNum = 0, m_guildMaxNum = 0;
  std::string m_guildCapName;  // its leader
  std::string m_guildCteName;
  std::string m_guildNotice;
  int32_t m_guildWeekContrb = 0;
  int64_t m_guildGUID = 0;
  int32_t m_guildJoin = 0;  // 0: whoever asks is taken in at once
  int32_t unused = 0;
  static constexpr int First = 1;
  WIRE(m_guildName, m_guildRank, m_guildLevel, m_guildCurNum, m_guildMaxNum, m_guildCapName, m_guildCteName,
      m_guildNotice, m_guildWeekContrb, m_guildGUID, unused, unused, m_guildJoin);
};

struct GuildMemItemInfo {
  int64_t m_roleGUID = 0;
  std::string m_roleName;
  int32_t m_roleLevel = 0, m_rolePosition = 0, m_roleWeekContrb = 0;
  int32_t m_roleOnline = 0;      // 1: he is there
  double m_roleOffLineTime = 0;  // since when he isn't, in days since 30 December 1899
  int32_t m_roleKey = 0, m_roleProf = 0;
  // how often he has passed on his strength, and been given some
  int32_t m_contributionNum = 0, m_contributionedNum = 0;
  static constexpr int First = 14;
  WIRE(m_roleGUID, m_roleName, m_roleLevel, m_rolePosition, m_roleWeekContrb, m_roleOnline, m_roleOffLineTime,
      m_roleKey, m_roleProf, m_contributionNum, m_contributionedNum);
};
struct GuildMemberLine : GuildMemItemInfo {  // the same without the card
  int32_t unused = 0;
  static constexpr int First = 2;
  WIRE(m_roleName, m_roleLevel, unused, m_rolePosition, m_roleWeekContrb, m_roleOnline, m_roleOffLineTime, unused,
      m_roleGUID, unused, unused, unused, unused, m_contributionNum, m_contributionedNum);
};

struct GuildListItemInfo {
  std::string m_guildName;
  int32_t m_guildRank = 0, m_guildLevel = 0, m_guildCurNum = 0, m_guildMaxNum = 0;
  std::string m_guildCapName;
  int64_t m_guildGUID = 0;
  int32_t m_guildGrade = 0;
  std::string m_guildFlag;
  static constexpr int First = 1;
  WIRE(m_guildName, m_guildRank, m_guildLevel, m_guildCurNum, m_guildMaxNum, m_guildCapName, m_guildGUID, m_guildGrade,
      m_guildFlag);
};

struct GuildApplyItemInfo {
  std::string m_roleName;
  int32_t m_roleVIPLevel = 0, m_roleLevel = 0, m_roleFightPower = 0;
  int64_t m_roleGUID = 0;
  static constexpr int First = 1;
  WIRE(m_roleName, m_roleVIPLevel, m_roleLevel, m_roleFightPower, m_roleGUID);
};

struct GuildStoreItemInfo {
  int32_t m_itemPos = 0, m_itemConfigID = 0;
  std::string m_itemInfo;  // of this very piece, for its tips
  int32_t m_itemValue = 0;
  static constexpr int First = 3;
  WIRE(m_itemPos, m_itemConfigID, m_itemInfo, m_itemValue);
};

struct GuildStoreLogItemInfo {
  std::string m_roleName;
  int64_t m_roleGUID = 0;
  std::string m_optDate;
  int32_t m_itemCfg = 0;
  std::string m_itemInfo;
  int32_t m_itemGral = 0;
  int32_t m_type = 0;  // 1: given; else taken
  int32_t m_rolePosition = 0;
  static constexpr int First = 2;
  WIRE(m_roleName, m_roleGUID, m_optDate, m_itemCfg, m_itemInfo, m_itemGral, m_type, m_rolePosition);
};

// Of an answer: all of one kind, from their first place on. What a last one lacks is 0 or "".
template <class Entry> std::vector<Entry> GuildEntries(const QuickVarList& answer) {
  std::vector<Entry> entries;
  for (int at = Entry::First; at < answer.Count();) {
    record_columns::ForEach(entries.emplace_back(), [&](int, auto& field) {
      if (const Variant& value = answer.GetVariant(at++); !value.IsEmpty()) record_columns::Read(value, field);
    });
  }
  return entries;
}
inline GuildBaseInfo GuildCard(const QuickVarList& answer) {
  GuildBaseInfo card;
  record_columns::ForEach(card, [&](int column, auto& field) {
    if (const Variant& value = answer.GetVariant(GuildBaseInfo::First + column); !value.IsEmpty())
      record_columns::Read(value, field);
  });
  return card;
}
template <class Entry> void AddEntry(std::vector<Variant>& answer, Entry entry) {
  record_columns::ForEach(entry, [&](int, auto& field) { answer.emplace_back(field); });
}

// What the guild has taught a player, a row for each of its skills.
struct GuildSkills : RecordOf<GuildSkills> {
  int32_t skill = 0, property = 0, value = 0, level = 0, learned = 0, unlocked = 0, valueNow = 0;
  RECORD("GuildPropertyRec", skill, property, value, level, learned, unlocked, valueNow);
};

// ---- the league: sent to whoever asks, see Player::SendVirtualRecord

struct LeagueGuilds : RecordOf<LeagueGuilds> {  // in the order of the league; the first may hold the title
  int64_t guild = 0;
  std::string name;
  int32_t streak = 0, winner = 0, unused = 0;
  int32_t firstDay = 0, lastDay = 0;  // between which its members fetch their prize, since 30 December 1899
  RECORD("vir_league_guild_rec", guild, name, streak, winner, unused, firstDay, lastDay);
};
struct LeagueMatches : RecordOf<LeagueMatches> {
  int64_t guildA = 0;
  std::string nameA;
  int64_t guildB = 0;
  std::string nameB;
  int32_t result = 0;  // 0: A has won, 1: B has, -1: nobody meets here; else it is open
  RECORD("vir_league_match_rec", guildA, nameA, guildB, nameB, result);
};
// Of the scene where two guilds meet, and of a player who was there.
struct LeagueInfo : RecordOf<LeagueInfo> {
  int32_t camp = 0, players = 0, places = 0, resources = 0;
  std::string guild;
  RECORD("league_info_rec", camp, players, places, resources, guild);
};
struct LeagueFlags : RecordOf<LeagueFlags> {
  int32_t unused = 0, holder = 0;  // 3: nobody, or a camp
  float x = 0, z = 0;
  RECORD("league_flag_rec", unused, holder, x, z);
};
struct LeagueRanks : RecordOf<LeagueRanks> {
  int32_t kills = 0, deaths = 0;
  std::string guild;
  int32_t flags = 0;
  RECORD("league_rank", kills, deaths, guild, flags);
};
