#pragma once  // To know a guild's card, members, applicants, store and log: SeeGuild
// To know the guild skills of a player: GuildSkills
#include "base/text.h"
#include "net/wire/said.h"
#include "records/rows.h"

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

// The length of a name or notice. Square characters, such as Chinese ones, count twice.
inline int GuildTextLength(std::string_view text) {
  int length = CharCount(text);
  for (size_t at = 0; at < text.size();)
    if (const char32_t sign = NextCharacter(text, at); sign >= 0x4E00 && sign <= 0x9FBB) ++length;
  return length;
}
constexpr int GuildNameLength = 12, GuildNoticeLength = 90;

// ---- parts of the answers; the fields are in the order in which they are sent

struct GuildBaseInfo {
  std::string m_guildName;
  int32_t m_guildRank = 0, m_guildLevel = 0, m_guildCurNum = 0, m_guildMaxNum = 0;
  std::string m_guildCapName;  // the leader
  std::string m_guildCteName;
  std::string m_guildNotice;
  int32_t m_guildWeekContrb = 0;
  int64_t m_guildGUID = 0;
  int32_t m_guildJoin = 0;  // 0: applicants are accepted automatically
  Variant unused = 0;
  WIRE(m_guildName, m_guildRank, m_guildLevel, m_guildCurNum, m_guildMaxNum, m_guildCapName, m_guildCteName,
      m_guildNotice, m_guildWeekContrb, m_guildGUID, unused, unused, m_guildJoin);
};

struct GuildMemItemInfo {
  static constexpr size_t Least = 1;
  int64_t m_roleGUID = 0;
  std::string m_roleName;
  int32_t m_roleLevel = 0, m_rolePosition = 0, m_roleWeekContrb = 0;
  int32_t m_roleOnline = 0;  // 1: online
  double m_roleOffLineTime = 0;  // the time of the last logout, in days since 30 December 1899
  int32_t m_roleKey = 0, m_roleProf = 0;
  // how often the member has given strength to others, and received it
  int32_t m_contributionNum = 0, m_contributionedNum = 0;
  WIRE(m_roleGUID, m_roleName, m_roleLevel, m_rolePosition, m_roleWeekContrb, m_roleOnline, m_roleOffLineTime,
      m_roleKey, m_roleProf, m_contributionNum, m_contributionedNum);
};
struct GuildMemberLine : GuildMemItemInfo {  // the same without the card
  Variant unused = 0;
  WIRE(m_roleName, m_roleLevel, unused, m_rolePosition, m_roleWeekContrb, m_roleOnline, m_roleOffLineTime, unused,
      m_roleGUID, unused, unused, unused, unused, m_contributionNum, m_contributionedNum);
};

struct GuildListItemInfo {
  static constexpr size_t Least = 1;
  std::string m_guildName;
  int32_t m_guildRank = 0, m_guildLevel = 0, m_guildCurNum = 0, m_guildMaxNum = 0;
  std::string m_guildCapName;
  int64_t m_guildGUID = 0;
  std::optional<int32_t> m_guildGrade;  // a GUILD_GRADE
  std::string m_guildFlag;
  WIRE(m_guildName, m_guildRank, m_guildLevel, m_guildCurNum, m_guildMaxNum, m_guildCapName, m_guildGUID, m_guildGrade,
      m_guildFlag);
};

struct GuildApplyItemInfo {
  static constexpr size_t Least = 1;
  std::string m_roleName;
  int32_t m_roleVIPLevel = 0, m_roleLevel = 0, m_roleFightPower = 0;
  int64_t m_roleGUID = 0;
  WIRE(m_roleName, m_roleVIPLevel, m_roleLevel, m_roleFightPower, m_roleGUID);
};

struct GuildStoreItemInfo {
  static constexpr size_t Least = 1;
  int32_t m_itemPos = 0, m_itemConfigID = 0;
  std::string m_itemInfo;  // the data of this particular piece, for its tips
  int32_t m_itemValue = 0;
  WIRE(m_itemPos, m_itemConfigID, m_itemInfo, m_itemValue);
};

struct GuildStoreLogItemInfo {
  static constexpr size_t Least = 1;
  std::string m_roleName;
  int64_t m_roleGUID = 0;
  std::string m_optDate;
  int32_t m_itemCfg = 0;
  std::string m_itemInfo;
  int32_t m_itemGral = 0;
  int32_t m_type = 0;  // 1: given; otherwise taken
  int32_t m_rolePosition = 0;
  WIRE(m_roleName, m_roleGUID, m_optDate, m_itemCfg, m_itemInfo, m_itemGral, m_type, m_rolePosition);
};

// ---- requests about any guild

struct SeeGuilds {
  SUBCOMMAND(CLIENT_CUSTOMMSG_GUILD, SUB_CUSTOMMSG_REQUEST_GUILD_RANK_LIST);
};
struct SearchGuild {
  std::string name;  // the name or a part of it
  SUBCOMMAND(CLIENT_CUSTOMMSG_GUILD, SUB_CUSTOMMSG_SEARCH_GUILD, name);
};
struct SeeGuild {
  int64_t guild = 0;
  SUBCOMMAND(CLIENT_CUSTOMMSG_GUILD, SUB_CUSTOMMSG_REQUEST_BASIC_GUILD_INFO, guild);
};
struct CreateGuild {
  std::string name;
  SUBCOMMAND(CLIENT_CUSTOMMSG_GUILD, SUB_CUSTOMMSG_CREATE_GUILD, name);
};
struct JoinGuild {
  int64_t guild = 0;
  SUBCOMMAND(CLIENT_CUSTOMMSG_GUILD, SUB_CUSTOMMSG_REQUEST_JOIN_GUILD, guild);
};
struct JoinAnyGuild {
  SUBCOMMAND(CLIENT_CUSTOMMSG_GUILD, SUB_CUSTOMMSG_REQUEST_JOIN_GUILD_ALL_SELECT);
};

// ---- requests about the player's own guild

struct QuitGuild {
  SUBCOMMAND(CLIENT_CUSTOMMSG_GUILD, SUB_CUSTOMMSG_REQUEST_QUIT_GUILD);
};
struct SeeGuildLevel {
  SUBCOMMAND(CLIENT_CUSTOMMSG_GUILD, SUB_CUSTOMMSG_REQUEST_LEGION_LEVEL);
};
struct SeeGuildMembers {
  SUBCOMMAND(CLIENT_CUSTOMMSG_GUILD, SUB_CUSTOMMSG_REQUEST_MEMBER_LIST);
};
struct ClaimGuildReward {
  SUBCOMMAND(CLIENT_CUSTOMMSG_GUILD, SUB_CUSTOMMSG_REQUEST_DAY_WELFARE);
};
struct LearnGuildSkill {
  int32_t skill = 0;
  SUBCOMMAND(CLIENT_CUSTOMMSG_GUILD, SUB_CUSTOMMSG_REQUEST_UPGRADE_PROP, skill);
};
struct InviteToJoinGuild {
  std::string name;
  SUBCOMMAND(CLIENT_CUSTOMMSG_GUILD, SUB_CUSTOMMSG_INVITE_JOIN_GUILD, name);
};

struct SeeGuildStore {
  SUBCOMMAND(CLIENT_CUSTOMMSG_GUILD, SUB_CUSTOMMSG_REQUEST_STORAGE_INFO);
};
struct SeeGuildStoreLog {
  SUBCOMMAND(CLIENT_CUSTOMMSG_GUILD, SUB_CUSTOMMSG_REQUEST_STORAGE_LOG);
};
struct DonatePieces {
  std::vector<ThingPlace> pieces;  // in the bag
  SUBCOMMAND(CLIENT_CUSTOMMSG_GUILD, SUB_CUSTOMMSG_REQUEST_DONATE_EQUIP, pieces);
};
struct ExchangePiece {
  int32_t place = 0;  // in the store
  int32_t item = 0;  // the item at that place
  SUBCOMMAND(CLIENT_CUSTOMMSG_GUILD, SUB_CUSTOMMSG_REQUEST_EXCHANGE_EQUIP, place, item);
};

// ---- requests of the guild's leaders

struct BuildUpGuild {
  SUBCOMMAND(CLIENT_CUSTOMMSG_GUILD, SUB_CUSTOMMSG_REQUEST_UPGRADE_LEGION);
};
struct WriteGuildNotice {
  std::string text;
  SUBCOMMAND(CLIENT_CUSTOMMSG_GUILD, SUB_CUSTOMMSG_REQUEST_GUILD_SET_NOTICE, text);
};
struct SeeGuildAskers {
  SUBCOMMAND(CLIENT_CUSTOMMSG_GUILD, SUB_CUSTOMMSG_REQUEST_GUILD_CANDIDATE);
};
struct AcceptMember {
  int64_t role = 0;
  SUBCOMMAND(CLIENT_CUSTOMMSG_GUILD, SUB_CUSTOMMSG_REQUEST_ACCEPT_GUILD_MEMBER, role);
};
struct RejectMember {
  int64_t role = 0;
  SUBCOMMAND(CLIENT_CUSTOMMSG_GUILD, SUB_CUSTOMMSG_REQUEST_REJECT_GUILD_MEMBER, role);
};
struct AcceptAllMembers {
  SUBCOMMAND(CLIENT_CUSTOMMSG_GUILD, SUB_CUSTOMMSG_REQUEST_ACCEPT_ALL_GUILD_MEMBER);
};
struct RejectAllMembers {
  SUBCOMMAND(CLIENT_CUSTOMMSG_GUILD, SUB_CUSTOMMSG_REQUEST_REJECT_ALL_GUILD_MEMBER);
};
struct ToggleAutoAccept {
  SUBCOMMAND(CLIENT_CUSTOMMSG_GUILD, SUB_CUSTOMMSG_REQUEST_CHANGE_AUTO_AGREE);
};
struct SetGuildPosition {
  int64_t role = 0;
  int32_t position = 0;  // a FACTION_POS
  SUBCOMMAND(CLIENT_CUSTOMMSG_GUILD, SUB_CUSTOMMSG_REQUEST_CHANGE_POSITION, role, position);
};
struct SendAwayMember {
  int64_t role = 0;
  SUBCOMMAND(CLIENT_CUSTOMMSG_GUILD, SUB_CUSTOMMSG_REQUEST_DEL_MEMBER, role);
};
struct DestroyPieces {
  Listed<int32_t> places;  // in the store
  SUBCOMMAND(CLIENT_CUSTOMMSG_GUILD, SUB_CUSTOMMSG_REQUEST_DELETE_EQUIP, places);
};

// ---- answers

struct GuildList {
  std::vector<GuildListItemInfo> guilds;
  SUBMESSAGE(SERVER_CUSTOMMSG_GUILD, SUB_SERVERMSG_REFRESH_GUILD_LIST, guilds);
};
struct NoGuilds {
  SUBMESSAGE(SERVER_CUSTOMMSG_GUILD, SUB_SERVERMSG_EMPTY_GUILD_LIST);
};
struct GuildsFound {
  std::vector<GuildListItemInfo> guilds;
  SUBMESSAGE(SERVER_CUSTOMMSG_GUILD, SUB_SERVERMSG_SEARCH_GUILD_RECEIVE, guilds);
};
struct GuildInfo {  // about any guild
  GuildBaseInfo card;
  std::vector<GuildMemItemInfo> members;
  SUBMESSAGE(SERVER_CUSTOMMSG_GUILD, SUB_SERVERMSG_BASIC_GUILD_INFO, card, members);
};
struct GuildMembersNow {
  Variant unused = 0;
  std::vector<GuildMemberLine> members;
  SUBMESSAGE(SERVER_CUSTOMMSG_GUILD, SUB_SERVERMSG_REFRESH_MEMBER_LIST, unused, members);
};
struct GuildMembersChanged {
  SUBMESSAGE(SERVER_CUSTOMMSG_GUILD, SUB_SERVERMSG_REQ_REFRESH_MEMBER_LIST);
};
struct GuildNotice {
  std::string text;
  SUBMESSAGE(SERVER_CUSTOMMSG_GUILD, SUB_SERVERMSG_REFRESH_GUILD_NOTICE, text);
};
struct GuildAskers {
  std::vector<GuildApplyItemInfo> people;
  SUBMESSAGE(SERVER_CUSTOMMSG_GUILD, SUB_SERVERMSG_REFRESH_CANDIDATE_LIST, people);
};
struct NoGuildAskers {
  SUBMESSAGE(SERVER_CUSTOMMSG_GUILD, SUB_SERVERMSG_EMPTY_CANDIDATE_LIST);
};
struct GuildGrowth {
  int32_t level = 0, funds = 0;
  int32_t grade = 0;  // a GUILD_GRADE
  WIRE(level, funds, grade);
};
struct GuildLevel {
  GuildGrowth growth;
  SUBMESSAGE(SERVER_CUSTOMMSG_GUILD, SUB_SERVERMSG_ACK_LEGION_LEVEL, growth);
};
struct GuildRaised {
  GuildGrowth growth;
  SUBMESSAGE(SERVER_CUSTOMMSG_GUILD, SUB_SERVERMSG_ACK_GUILD_UPGRADE_SUCCESS, growth);
};
struct GuildEntryChanged {
  int32_t join = 0;  // 0: applicants are accepted automatically
  SUBMESSAGE(SERVER_CUSTOMMSG_GUILD, SUB_SERVERMSG_CHANGE_AUTO_AGREE_ACK, join);
};
struct GuildSkillLearned {
  SUBMESSAGE(SERVER_CUSTOMMSG_GUILD, SUB_SERVERMSG_REFRESH_GUILD_PROP);
};
struct GuildStore {
  int32_t points = 0;  // the player's points
  Variant unused = 0;
  std::vector<GuildStoreItemInfo> pieces;
  SUBMESSAGE(SERVER_CUSTOMMSG_GUILD, SUB_SERVERMSG_REFRESH_STORAGE_INFO, points, unused, pieces);
};
struct GuildStoreLog {
  Variant unused = 0;
  std::vector<GuildStoreLogItemInfo> lines;  // the latest last
  SUBMESSAGE(SERVER_CUSTOMMSG_GUILD, SUB_SERVERMSG_REFRESH_STORAGE_LOG, unused, lines);
};
struct PieceDonated {
  SUBMESSAGE(SERVER_CUSTOMMSG_GUILD, SUB_SERVERMSG_ACK_DONATE_INFO);
};  // a member has donated pieces
struct PieceExchanged {
  SUBMESSAGE(SERVER_CUSTOMMSG_GUILD, SUB_SERVERMSG_ACK_EXCHANGE_INFO);
};

// ---- the guild's monster

struct SeeGuildBeast {
  COMMAND(CLIENT_CUSTOMMSG_GUILD_BOSS_INFO);
};
struct FeedGuildBeast {
  COMMAND(CLIENT_CUSTOMMSG_GUILD_BOSS_FOOD);
};  // feeds it all suitable items of the player
struct WakeGuildBeast {
  COMMAND(CLIENT_CUSTOMMSG_OPEN_GUILD_BOSS);
};
struct FightGuildBeast {
  COMMAND(CLIENT_CUSTOMMSG_FIGHT_GUILD_BOSS);
};
struct GuildBeast {
  int32_t wakings = 0;  // this week
  int32_t food = 0;  // how much food it has had
  int32_t isAwake = 0;
  MESSAGE(SERVER_CUSTOMMSG_GUILD_BOSS_INFO, wakings, food, isAwake);
};

// ---- strength that members and couples give each other

struct StrengthOffers : RecordOf<StrengthOffers> {  // offers from others to the player
  int32_t type = 0;  // the same values as in OfferStrength::kind
  int64_t role = 0;
  std::string name;
  int32_t level = 0, roleKey = 0, relation = 0;
  RECORD("transmittal_list_rec", type, role, name, level, roleKey, relation);
};
struct OfferStrength {
  int32_t kind = 0;  // 1: the player gives strength, 2: the player asks for it
  int64_t role = 0;
  COMMAND(CLIENT_CUSTOMMSG_REQUEST_TRANSMIT, kind, role);
};
struct AcceptStrength {
  int32_t relation = 0;
  int64_t role = 0;
  COMMAND(CLIENT_CUSTOMMSG_ACCEPT_TRANSMITTAL, relation, role);
};
struct RefuseStrength {
  int64_t role = 0;
  COMMAND(CLIENT_CUSTOMMSG_CANCEL_TRANSMITTAL, role);
};
struct ShareStrength {
  COMMAND(CLIENT_CUSTOMMSG_REQUEST_TRANSMIT_MARRIAGE);
};  // gives strength to the partner

// A record of the player: a row for each guild skill.
struct GuildSkills : RecordOf<GuildSkills> {
  int32_t skill = 0, property = 0, value = 0, level = 0, learned = 0, unlocked = 0, valueNow = 0;
  RECORD("GuildPropertyRec", skill, property, value, level, learned, unlocked, valueNow);
};

// ---- the league: sent on request, see Player::SendVirtualRecord

struct LeagueGuilds : RecordOf<LeagueGuilds> {  // in the order of the league; the first one may hold the title
  int64_t guild = 0;
  std::string name;
  int32_t streak = 0, winner = 0, unused = 0;
  // The days between which members can claim their reward, counted from 30 December 1899.
  int32_t firstDay = 0, lastDay = 0;
  RECORD("vir_league_guild_rec", guild, name, streak, winner, unused, firstDay, lastDay);
};
struct LeagueMatches : RecordOf<LeagueMatches> {
  int64_t guildA = 0;
  std::string nameA;
  int64_t guildB = 0;
  std::string nameB;
  int32_t result = 0;  // 0: A has won, 1: B has won, -1: no match; otherwise undecided
  RECORD("vir_league_match_rec", guildA, nameA, guildB, nameB, result);
};
// A record of the scene where two guilds fight, and of the players who were there.
struct LeagueInfo : RecordOf<LeagueInfo> {
  int32_t camp = 0, players = 0, places = 0, resources = 0;
  std::string guild;
  RECORD("league_info_rec", camp, players, places, resources, guild);
};
struct LeagueFlags : RecordOf<LeagueFlags> {
  int32_t unused = 0, holder = 0;  // `holder` is a camp; 3: nobody
  float x = 0, z = 0;
  RECORD("league_flag_rec", unused, holder, x, z);
};
struct LeagueRanks : RecordOf<LeagueRanks> {
  int32_t kills = 0, deaths = 0;
  std::string guild;
  int32_t flags = 0;
  RECORD("league_rank", kills, deaths, guild, flags);
};

struct SeeLeague {
  COMMAND(CLIENT_CUSTOMMSG_REQUEST_LEAGUE_GUILD_REC);
};
struct SeeLeagueMatches {
  COMMAND(CLIENT_CUSTOMMSG_REQUEST_LEAGUE_MATCH_REC);
};
struct LeagueDay {
  int32_t day = 0;  // the day of the week, from 0 for Sunday
  MESSAGE(SERVER_CUSTOMSG_NOTICE_GUILD_LEAGUE, day);
};
struct SeeKing {
  COMMAND(CLIENT_CUSTOMMSG_REQUEST_KING_MODEL);
};  // asks for the looks of the champions' leader
struct KingLooks {
  int32_t profession = 0, roleKey = 0, weapon = 0, body = 0, wing = 0, sex = 0, style = 0, head = 0;
  Variant unused = 0;
  MESSAGE(SERVER_CUSTOMMSG_PLAYER_GUILD_INFO, unused, unused, profession, unused, unused, roleKey, unused, weapon, body,
      wing, unused, unused, unused, sex, style, head);
};
struct ClaimLeaguePrize {
  COMMAND(CLIENT_CUSTOMMSG_REQUEST_MEMBER_PRIZE);
};
struct GiveLeaguePrize {  // the leader of the champions gives a reward to a member
  int64_t role = 0;
  COMMAND(CLIENT_CUSTOMMSG_REQUEST_WINNER_PRIZE, role);
};
