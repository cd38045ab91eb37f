/*
 * Keeps the guilds of a world and answers what clients ask about them. Guilds holds the data of
 * each guild by ID, but no list of members: a player belongs to a guild through the property
 * GuildGuid, and MembersOf searches all roles for it. Joining goes through Join and leaving
 * through Leave, which also refresh red points, open lists and the other members. The contribution
 * of a week lies in InGuild and has to be read with WeekOf, which clears an old one. A guild
 * without members is deleted, either by Leave or by GuildsByRank.
 */
#include "properties/guild.h"
#include "sandbox/answers/guild/guilds.h"

#include <cstring>

#include "records/friends.h"
#include "records/red_packets.h"
#include "sandbox/answers/daily/daily.h"
#include "sandbox/answers/events/events.h"
#include "sandbox/answers/marriage/couples.h"
#include "sandbox/answers/open_lists.h"
#include "sandbox/answers/red_points.h"
#include "sandbox/answers/talk/flood.h"
#include "sandbox/answers/talk/inform.h"
#include "sandbox/answers/talk/letters.h"
#include "sandbox/answers/talk/red_packets.h"
#include "sandbox/answers/tasks/quests.h"
#include "sandbox/world/endless.h"
#include "sandbox/world/errors.h"
#include "sandbox/world/client_knows.h"
#include "sandbox/world/today.h"
#include "tables/guild.h"

namespace sandbox {

// Guilds: creating, joining, leaving and running them, and what others can see of them.

namespace {
struct Inviter {  // limits how often a player can invite others
  FIELD(int64_t, since);
  FIELD(int, lines);
};
struct InGuild {
  FIELD(int64_t, awayAt);  // when the player went offline last
  FIELD(int64_t, week);
  FIELD(int, contribution);
  FIELD(int64_t, guild);  // the guild that the contribution belongs to
};

Row<guild_config> Rules() { return ConfigManager::Get<GuildCfgLoader>()->GetValue(1); }
Row<GuildLevelCfg> LevelOf(const GuildHouse& guild) {
  return ConfigManager::Get<GuildLevelCfgLoader>()->GetValue(guild.level);
}
// A level without a row in the table gives no room, so HasRoom refuses everybody.
int RoomIn(const GuildHouse& guild) { return LevelOf(guild) ? LevelOf(guild)->MaxMember : 0; }

int RankOf(World& world, int64_t guild) {
  const auto ranking = GuildsByRank(world);
  return int(std::ranges::find(ranking, guild) - ranking.begin()) + 1;
}

// ---- lists for clients

std::vector<GuildListItemInfo> GuildsLike(Player& p, std::string_view wanted = {}) {
  std::vector<GuildListItemInfo> guilds;
  int rank = 0;
  for (int id : GuildsByRank(p.world)) {
    // GuildsByRank has just removed the guilds without members, so GuildOf and LeaderOf both find
    // something here.
    const GuildHouse& guild = *GuildOf(p.world, id);
    // Counted before the name is compared, so a search shows the place among all guilds: the third
    // one keeps rank 3 even if it is the only match.
    ++rank;
    if (LowerCase(guild.name).find(LowerCase(wanted)) == std::string::npos) continue;
    guilds.push_back({.m_guildName = guild.name,
        .m_guildRank = rank,
        .m_guildLevel = guild.level,
        .m_guildCurNum = int(MembersOf(p.world, id).size()),
        .m_guildMaxNum = RoomIn(guild),
        .m_guildCapName = LeaderOf(p.world, id)->name,
        .m_guildGUID = id,
        .m_guildGrade = GradeOf(p.world, id),
        .m_guildFlag = {}});
  }
  return guilds;
}

GuildMemItemInfo Describe(Player& who) {
  return {.m_roleGUID = who.guid,
      .m_roleName = who.name,
      .m_roleLevel = who.Get(prop::Level),
      .m_rolePosition = who.Get(prop::GuildPosition),
      .m_roleWeekContrb = WeekOf(who),
      .m_roleOnline = IsThere(who),
      .m_roleOffLineTime = DaysOf(who.world.Local(who.State<InGuild>().awayAt)),
      .m_roleKey = who.Get(prop::RoleKey),
      .m_roleProf = who.Get(prop::Prof),
      .m_contributionNum = Today(who, "strength given"),
      .m_contributionedNum = Today(who, "strength taken")};
}
void TellCard(Player& p, int64_t id) {
  const GuildHouse* guild = GuildOf(p.world, id);
  Ref<Player> leader = guild ? LeaderOf(p.world, id) : nullptr;
  if (!leader) return;
  const auto members = MembersOf(p.world, id);
  GuildBaseInfo card{.m_guildName = guild->name,
      .m_guildRank = RankOf(p.world, id),
      .m_guildLevel = guild->level,
      .m_guildCurNum = int(members.size()),
      .m_guildMaxNum = RoomIn(*guild),
      .m_guildCapName = leader->name,
      .m_guildCteName = {},
      .m_guildNotice = guild->notice,
      .m_guildGUID = id,
      .m_guildJoin = guild->joinFlag};
  // WeekOf counts 0 for members whose last contribution is from an earlier week, so 30, 12 and an
  // old 50 add up to 42.
  for (auto& who : members) card.m_guildWeekContrb += WeekOf(*who);
  GuildInfo info{.card = card};
  for (auto& who : members) info.members.push_back(Describe(*who));
  p.Send(info);
}
void TellMemberList(Player& p) {
  GuildMembersNow now;
  for (auto& who : MembersOf(p.world, p.Get(prop::GuildGuid))) now.members.push_back({Describe(*who)});
  p.Send(now);
}
void TellAskers(Player& p) {
  GuildHouse* guild = LeadsGuild(p) ? GuildOf(p) : nullptr;
  GuildAskers askers;
  if (guild)
    for (int64_t role : guild->askers)
      if (Ref<Player> who = p.world.accounts.WithGuid(role))
        askers.people.push_back(
            {who->name, who->Get(prop::VIPLevel), who->Get(prop::Level), int(who->Get(prop::FightPower)), role});
  if (askers.people.empty()) p.Send(NoGuildAskers());
  else p.Send(FirstOf(p.world.write, askers));
}
void ShowWhatWaits(Player& p) {
  enum { OnIcon = 18001, OnHouse = 18002, OnRequests = 18003, OnShare = 18004 };
  const GuildHouse* guild = GuildOf(p);
  // The role may have been deleted meanwhile.
  auto exists = [&](int64_t role) { return bool(p.world.accounts.WithGuid(role)); };
  // Without a guild all three are false, so calling this after leaving puts the four lights out.
  // Requests count only for the leader and the aides, and the share counts until it has been
  // claimed.
  const bool asks = guild && LeadsGuild(p) && std::ranges::any_of(guild->askers, exists),
             share = guild && p.Get(prop::GuildDayWelfareState) == 0,
             purse = guild && HasPurse(p, int(TaskLineType::TASK_LINE_GUILDLINE));
  Light(p, OnIcon, asks || share || purse);
  Light(p, OnHouse, asks || share || purse);
  Light(p, OnRequests, asks);
  Light(p, OnShare, share);
}
template <IsMessage Message>
void TellGrowth(Player& p) {
  if (const GuildHouse* guild = GuildOf(p))
    p.Send(Message{{guild->level, guild->funds, GradeOf(p.world, p.Get(prop::GuildGuid))}});
}

// ---- joining and leaving

void MembersChanged(World& world, int64_t guild) {
  TellMembers(world, guild, GuildMembersChanged());
  ListChanged<SeeGuild>(world);  // the list has the contributions of all members
  ListChanged<SeeGuilds>(world);
}
void TellLeaders(World& world, int64_t guild) {
  for (auto& who : MembersOf(world, guild)) {
    if (!LeadsGuild(*who)) continue;
    ShowWhatWaits(*who);
    if (who->client) TellAskers(*who);
  }
}

// The guild must exist and the player must not be in another one, because nothing here takes leave
// of an old guild.
void Join(Player& p, int64_t id, int position) {
  // Whoever joins gives up his invitations and requests everywhere, and the leaders who still had
  // a request from him see it vanish.
  for (auto& [other, guild] : p.world.State<Guilds>().all) {
    std::erase(guild.invited, p.guid);
    if (std::erase(guild.askers, p.guid) > 0) TellLeaders(p.world, other);
  }
  // Players who return to the same guild keep their contribution of this week.
  if (InGuild& its = p.State<InGuild>(); its.guild != id)
    its = {.awayAt = its.awayAt, .guild = id};  // the player may be offline when joining
  p.Set({{"GuildName", GuildOf(p.world, id)->name}, {"GuildPosition", position}, {"GuildTime", p.world.LocalDate()}});
  // From here on MembersOf finds the player. A new guild has no member before this line, so
  // nothing that comes earlier may call GuildsByRank, which would delete it.
  p.Set(prop::GuildGuid, id);
  ShowWhatWaits(p);
  ShowEventsOfDay(p);
  OfferLoops(p);
  MembersChanged(p.world, id);
  GuildChanged(p);
}
void Leave(Player& p) {
  const int64_t id = p.Get(prop::GuildGuid);
  // Copied now, because GuildOf(p) finds nothing once GuildGuid is 0, and the guild itself may be
  // gone by the end.
  const std::string name = GuildOf(p)->name;
  const std::vector<int64_t> askers = GuildOf(p)->askers;  // copied, because the guild may end now
  LeavePackets(p);
  // True if nobody but villagers would stay behind, in which case the guild ends below. EmptyStore
  // is called while the player still belongs to the guild.
  if (std::ranges::none_of(MembersOf(p.world, id), [&](auto& who) { return who.get() != &p && !IsOfVillage(*who); }))
    EmptyStore(p);
  p.Set({{"GuildName", ""}, {"GuildPosition", int(guild_pos_none)}});
  p.Set(prop::GuildGuid, 0);
  LeaveUnlessHis(p);
  ShowWhatWaits(p);
  ShowEventsOfDay(p);
  const auto left = MembersOf(p.world, id);
  // Each call takes out one villager and then calls itself for the next. With two villagers left,
  // the second finds nobody behind him, so his call reaches the branch below that deletes the
  // guild and informs the askers.
  if (!left.empty() && std::ranges::all_of(left, [](auto& who) { return IsOfVillage(*who); })) {
    Leave(*left.front());  // villagers alone can't keep a guild: they leave, and it ends
    return GuildChanged(p);
  }
  // Another member may be the leader now.
  if (LeaderOf(p.world, id)) {
    MembersChanged(p.world, id);
    // LeaderOf in the condition has already appointed a new leader if the old one left, so he is
    // among those who get the requests.
    TellLeaders(p.world, id);
  } else {
    // Pointers to this GuildHouse are invalid from here on, so callers must not use one across
    // Leave.
    p.world.State<Guilds>().all.erase(int(id));
    ListChanged<SeeGuilds>(p.world);
    for (int64_t asker : askers)
      if (Ref<Player> who = p.world.accounts.WithGuid(asker)) Inform(*who, "guild_ended", {name});
  }
  GuildChanged(p);
}

ServerError MayBeCalled(World& world, std::string_view name) {
  // Spaces are taken out only for the check of the accounts. The other checks see the name as
  // written and refuse spaces at its ends and double ones.
  std::string letters(name);  // single spaces are allowed between words
  std::erase(letters, ' ');
  if (world.accounts.IsRefused(letters) || Trim(name) != name || name.find("  ") != name.npos ||
      GuildTextLength(name) > GuildNameLength || world.tables.IsRefused(name))
    return NameRefused;
  return std::ranges::any_of(
             world.State<Guilds>().all, [&](auto& entry) { return LowerCase(entry.second.name) == LowerCase(name); })
      ? NameTaken
      : NoError;
}
ServerError Found(Player& p, const std::string& name) {
  if (const ServerError problem = MayBeCalled(p.world, name)) return problem;
  Guilds& guilds = p.world.State<Guilds>();
  // Counted up instead of filling gaps, so that the number of an ended guild, which a role may
  // still hold in InGuild, doesn't come back for another guild.
  const int id = ++guilds.last;
  guilds.all[id].name = name;
  Join(p, id, guild_pos_leader);
  return NoError;
}

bool HasRoom(World& world, int64_t id) { return int(MembersOf(world, id).size()) < RoomIn(*GuildOf(world, id)); }
bool IsOldEnough(Player& p) {  // tells the player if not
  const int level = Rules()->NeedLevel;
  if (p.Get(prop::Level) < level) p.Notice("guild_from_level", {level});
  return p.Get(prop::Level) >= level;
}
bool AskToJoin(Player& p, int64_t id) {  // returns false if the player neither joined nor asked
  GuildHouse* guild = GuildOf(p.world, id);
  // Refuses without a message, so callers have to tell the player. A full guild turns away even
  // those it has invited.
  if (!guild || GuildOf(p) || p.Get(prop::Level) < Rules()->NeedLevel || !HasRoom(p.world, id)) return false;
  // With joinFlag 0 everybody gets in at once. Otherwise only the invited do, and the others
  // become askers.
  if (guild->joinFlag == 0 || std::ranges::count(guild->invited, p.guid) > 0) {
    Join(p, id, guild_pos_member);
    for (auto& who : MembersOf(p.world, id))
      if (LeadsGuild(*who)) who->Notice("guild_comes", {p.name});
    return true;
  }
  if (std::ranges::count(guild->askers, p.guid) == 0) guild->askers.push_back(p.guid);
  TellLeaders(p.world, id);
  return true;
}
void AnswerAsker(Player& p, int64_t role, bool agrees) {
  GuildHouse* guild = LeadsGuild(p) ? GuildOf(p) : nullptr;
  Ref<Player> who = p.world.accounts.WithGuid(role);
  if (!guild) return;
  if (std::ranges::count(guild->askers, role) == 0) {
    // The request is gone, for example because Join removes it from every guild. The leader hears
    // of it only if the player is in another guild now.
    if (agrees && who && GuildOf(*who) && GuildOf(*who) != guild) p.Notice("guild_has_one", {who->name});
    return;
  }
  if (agrees && who && !GuildOf(*who)) {
    // The request stays in the list, so the leader can agree later. AnswerAll recognises a full
    // guild by that.
    if (!HasRoom(p.world, p.Get(prop::GuildGuid))) return p.Notice("guild_full", {guild->name});
    Join(*who, p.Get(prop::GuildGuid), guild_pos_member);
    Inform(*who, "guild_joined", {guild->name});
  }
  if (!agrees && who) Inform(*who, "guild_refused", {guild->name});
  std::erase(guild->askers, role);
  TellLeaders(p.world, p.Get(prop::GuildGuid));
}
void AnswerAll(Player& p, bool agrees) {
  GuildHouse* guild = GuildOf(p);
  if (!guild) return;
  // Works on a copy, because AnswerAsker and Join erase from the list during the loop.
  for (int64_t role : std::vector(guild->askers)) {
    AnswerAsker(p, role, agrees);
    // Also ends the loop for a member who doesn't lead the guild, since AnswerAsker then leaves
    // all requests alone.
    if (std::ranges::count(guild->askers, role) > 0) return;  // the guild is full
  }
}

// ---- running a guild

// Returns another member with a lower rank, or tells the player why not.
Ref<Player> MateOrWord(Player& p, int64_t role) {
  Ref<Player> who = p.world.accounts.WithGuid(role);
  if (!who || who->Get(prop::GuildGuid) != p.Get(prop::GuildGuid)) {
    p.Notice("guild_member_gone");
  } else if (LeadsGuild(p) && who->Get(prop::GuildPosition) > p.Get(prop::GuildPosition)) {
    // A larger position is a lower rank. An aide therefore reaches elites and members, but neither
    // the leader, nor another aide, nor himself.
    return who;
  } else {
    p.Notice("guild_above_you");
  }
  return nullptr;
}
void GiveRank(Player& p, int position) {
  p.Set(prop::GuildPosition, position);
  ShowWhatWaits(p);
  Inform(p, position == guild_pos_leader ? "guild_lead_now" : Format("guild_rank_{0}", {position}));
}
void ChangePosition(Player& p, int64_t role, int position) {
  Ref<Player> who = MateOrWord(p, role);
  if (!who) return;
  const bool isLeader = p.Get(prop::GuildPosition) == guild_pos_leader;
  if (position < guild_pos_leader || position > guild_pos_member || (!isLeader && position <= guild_pos_aide))
    return p.Notice("guild_above_you");
  const int64_t id = p.Get(prop::GuildGuid);
  auto elites = std::ranges::count_if(
      MembersOf(p.world, id), [](auto& other) { return other->Get(prop::GuildPosition) == guild_pos_elite; });
  if (position == guild_pos_elite && who->Get(prop::GuildPosition) != guild_pos_elite &&
      elites >= LevelOf(*GuildOf(p))->MaxEliteMember)
    return p.Notice("guild_elites", {int(elites)});
  if (position == who->Get(prop::GuildPosition)) return;
  // Only the leader gets this far with guild_pos_leader. He steps down to aide first, so the guild
  // doesn't have two leaders for a moment.
  if (position == guild_pos_leader) GiveRank(p, guild_pos_aide);
  GiveRank(*who, position);
  MembersChanged(p.world, id);
}
void WriteNotice(Player& p, const std::string& text) {
  GuildHouse* guild = LeadsGuild(p) ? GuildOf(p) : nullptr;
  if (!guild) return p.Error(OnlyForLeaders);
  if (GuildTextLength(text) > GuildNoticeLength) return p.Notice("FactionNotice_23");
  if (text == guild->notice) return p.Notice("guild_notice_stands");
  // Comes last, so that a refused or unchanged text costs nothing. With a ChangeFreeCount of 2,
  // the counts 0 and 1 are free, and the third notice has to be paid. The count belongs to the
  // player, not to the guild.
  if (p.Get(prop::GuildSetNoticeNum) >= Rules()->ChangeFreeCount && !Pay(p, MoneyIn(Rules()->ChangeAnnounce)))
    return p.Error(NotPossibleNow);
  p.Add(prop::GuildSetNoticeNum, 1);
  guild->notice = text;
  Gets(p, "a notice");
  TellMembers(p.world, p.Get(prop::GuildGuid), GuildNotice{text});
}
void BuildUp(Player& p) {
  GuildHouse* guild = LeadsGuild(p) ? GuildOf(p) : nullptr;
  if (!guild) return p.Error(OnlyForLeaders);
  auto level = LevelOf(*guild), next = ConfigManager::Get<GuildLevelCfgLoader>()->GetValue(guild->level + 1);
  if (!next || guild->funds < level->Buildup) return p.Notice(next ? "guild_funds" : "guild_highest");
  const std::string what = "guild level " + std::to_string(p.Get(prop::GuildGuid));
  if (!HasSeenPrice(p, p.world, what, level->Buildup)) return;
  guild->funds -= level->Buildup;
  ++guild->level;
  for (auto& who : MembersOf(p.world, p.Get(prop::GuildGuid)))
    if (who->client) {
      TellGrowth<GuildRaised>(*who);
      TellCard(*who, p.Get(prop::GuildGuid));
    }
  ListChanged<SeeGuilds>(p.world);
  constexpr int goldOfLevel = 5;
  // The level is already the new one: a rise from 2 to 3 leaves 5 * 3 = 15.
  LeaveForGuild(p.world, p.Get(prop::GuildGuid), goldOfLevel * guild->level);
}
void ClaimReward(Player& p) {
  constexpr int least = 60, more = 20;
  const GuildHouse* guild = GuildOf(p);
  if (!guild || p.Get(prop::GuildDayWelfareState) != 0) return p.Error(NotPossibleNow);
  p.Set(prop::GuildDayWelfareState, 1);
  ShowWhatWaits(p);
  Reward(p, {{GuildCoin, least + more * guild->level}});
}
}  // namespace

// ---- for other files

void ShowGuildNews(Player& p) { ShowWhatWaits(p); }

// Returns the leader. If the leader's role was deleted, the member with the highest rank becomes leader.
Ref<Player> LeaderOf(World& world, int64_t guild) {
  auto members = MembersOf(world, guild);
  // The smallest tuple wins: the highest rank, then players before villagers, as false sorts
  // before true, then the largest contribution of this week. Of two elites with 40 and 90 the
  // second leads, because -90 is less than -40.
  auto first = std::ranges::min_element(members, {},
      [](auto& who) { return std::tuple(who->Get(prop::GuildPosition), IsOfVillage(*who), -WeekOf(*who)); });
  if (first == members.end()) return nullptr;
  // Past this line a mere question for the leader changes a role and informs its player, so every
  // caller may cause a promotion.
  if ((*first)->Get(prop::GuildPosition) == guild_pos_leader) return *first;
  (*first)->Set(prop::GuildPosition, int(guild_pos_leader));
  Inform(**first, "guild_lead_now");
  return *first;
}

std::vector<int> GuildsByRank(World& world) {
  Guilds& guilds = world.State<Guilds>();
  // Guilds without members are dropped whenever somebody asks for the ranking. Pointers to them
  // don't survive this call.
  std::erase_if(guilds.all, [&](auto& entry) { return MembersOf(world, entry.first).empty(); });
  std::vector<int> ranking;
  for (auto& [id, guild] : guilds.all) ranking.push_back(id);
  // Level counts before funds: level 3 with no funds stands above level 2 with 9000. Equal guilds
  // keep the order they have in the table of guilds.
  std::ranges::stable_sort(
      ranking, std::greater(), [&](int id) { return std::pair(guilds.all[id].level, guilds.all[id].funds); });
  return ranking;
}

GuildHouse* GuildOf(World& world, int64_t id) {
  auto& all = world.State<Guilds>().all;
  auto found = all.find(int(id));
  return found == all.end() ? nullptr : &found->second;
}
GuildHouse* GuildOf(Player& p) { return GuildOf(p.world, p.Get(prop::GuildGuid)); }
std::vector<Ref<Player>> MembersOf(World& world, int64_t guild) {
  std::vector<Ref<Player>> members;
  // Goes through all roles, present or not, so the absent count as members and take up room.
  // Without the check for guild > 0, everybody without a guild would be a member of guild 0.
  for (auto& [name, who] : world.accounts.AllRoles())
    if (guild > 0 && who->Get(prop::GuildGuid) == guild) members.push_back(who);
  return members;
}
bool LeadsGuild(Player& p) {
  return GuildOf(p) && (p.Get(prop::GuildPosition) == guild_pos_leader || p.Get(prop::GuildPosition) == guild_pos_aide);
}

// Weeks begin on Monday: day 3, a Sunday, gives 6 / 7 = 0, and day 4 gives 7 / 7 = 1.
int64_t WeekNow(const World& world) { return (world.day + 3) / 7; }  // 1 January 1970 was a Thursday
int WeekOf(Player& p) {
  InGuild& its = p.State<InGuild>();
  if (std::exchange(its.week, WeekNow(p.world)) != WeekNow(p.world)) its.contribution = 0;
  return its.contribution;
}
void Contribute(Player& p, int amount) {
  if (GuildHouse* guild = GuildOf(p)) {
    guild->funds += amount;
    // Called for what it clears. Without it, 10 added to 50 from last week would make 60, and the
    // next WeekOf would set all of it to 0.
    WeekOf(p);
    p.State<InGuild>().contribution += amount;
    Gets(p, "merit in his guild");
    ListChanged<SeeGuild>(p.world);
    ListChanged<SeeGuildLevel>(p.world);
  }
}

// Stricter than LeadsGuild: an aide may help to run the guild but not rename it.
bool IsGuildLeader(Player& p) { return GuildOf(p) && p.Get(prop::GuildPosition) == guild_pos_leader; }
ServerError MayRenameGuild(Player& p, std::string_view name) {
  return IsGuildLeader(p) ? MayBeCalled(p.world, name) : OnlyForLeaders;
}
void RenameGuild(Player& p, const std::string& name) {
  GuildOf(p)->name = name;
  // Each role has its own copy of the name, so the absent are changed, too.
  for (auto& who : MembersOf(p.world, p.Get(prop::GuildGuid))) who->Set(prop::GuildName, name);
  ListChanged<SeeGuilds>(p.world);
}

ANSWERS {
  On<CreateGuild>([](Player& p, const CreateGuild& wish) {
    const Amounts price = MoneyIn(Rules()->NeedCapital);
    if (GuildOf(p) || !IsOldEnough(p)) return;
    if (!CanPay(p, price)) return p.Notice("guild_price", {price.front().count});
    // The guild is founded before the price is taken, so a refused name costs nothing. CanPay
    // above makes sure that the money is there.
    if (const ServerError problem = Found(p, wish.name)) return p.Error(problem);
    PayAtOnce(p, price);
    Gets(p, "a guild");
  });
  OnList<SeeGuilds>([](Player& p, const SeeGuilds&) {
    const auto guilds = GuildsLike(p);
    if (guilds.empty()) p.Send(NoGuilds());
    else p.Send(FirstOf(p.world.write, GuildList{guilds}));
  });
  On<SearchGuild>([](Player& p, const SearchGuild& wanted) {
    p.State<OpenList<SeeGuilds>>().tell = nullptr;  // the results stay until the player asks for all guilds again
    p.Send(FirstOf(p.world.write, GuildsFound{GuildsLike(p, Trim(wanted.name))}));
  });
  On<JoinGuild>([](Player& p, const JoinGuild& wish) {
    if (const GuildHouse* guild = GuildOf(p.world, wish.guild); guild && !GuildOf(p) && !HasRoom(p.world, wish.guild))
      return p.Notice("guild_full", {guild->name});
    if (!GuildOf(p.world, wish.guild)) return p.Notice("guild_gone");
    if (!IsOldEnough(p) || !AskToJoin(p, wish.guild)) return;
    if (!GuildOf(p)) p.Notice("guild_asked");
  });
  On<JoinAnyGuild>([](Player& p) {
    if (!IsOldEnough(p) || GuildOf(p)) return;
    bool asked = false;
    // Once a guild has accepted, AskToJoin returns false for the rest, and Join withdraws the
    // requests made before. If the first two guilds only take requests and the third is open, he
    // ends up in the third with no request left.
    for (int id : GuildsByRank(p.world)) asked |= AskToJoin(p, id);  // stops at the first guild that accepts at once
    if (!asked) return p.Notice("guild_none_has_room");
    if (!GuildOf(p)) p.Notice("guild_asked");
  });
  OnList<SeeGuildAskers>(TellAskers);
  On<AcceptMember>([](Player& p, const AcceptMember& who) { AnswerAsker(p, who.role, true); });
  On<RejectMember>([](Player& p, const RejectMember& who) { AnswerAsker(p, who.role, false); });
  On<AcceptAllMembers>([](Player& p) { AnswerAll(p, true); });
  On<RejectAllMembers>([](Player& p) { AnswerAll(p, false); });
  On<QuitGuild>([](Player& p) {
    if (GuildOf(p)) Leave(p);
  });

  On<SeeGuildMembers>([](Player& p) {
    if (GuildOf(p)) TellMemberList(p);
  });
  OnList<SeeGuild>([](Player& p, const SeeGuild& wish) { TellCard(p, wish.guild); });
  OnList<SeeGuildLevel>(TellGrowth<GuildLevel>);
  On<BuildUpGuild>(BuildUp);
  On<WriteGuildNotice>([](Player& p, const WriteGuildNotice& notice) { WriteNotice(p, notice.text); });
  On<ClaimGuildReward>(ClaimReward);
  On<ToggleAutoAccept>([](Player& p) {
    GuildHouse* guild = LeadsGuild(p) ? GuildOf(p) : nullptr;
    if (!guild) return p.Error(OnlyForLeaders);
    guild->joinFlag = guild->joinFlag == 0 ? 1 : 0;
    TellMembers(p.world, p.Get(prop::GuildGuid), GuildEntryChanged{guild->joinFlag});
  });
  On<SetGuildPosition>([](Player& p, const SetGuildPosition& his) { ChangePosition(p, his.role, his.position); });
  On<SendAwayMember>([](Player& p, const SendAwayMember& member) {
    Ref<Player> who = MateOrWord(p, member.role);
    if (!who) return;
    if (PlaysForGuild(*who)) return p.Notice("team_not_now", {who->name});  // the player has paid to enter this event
    const std::string name = who->Get(prop::GuildName);
    Leave(*who);
    Inform(*who, "guild_sent_away", {name});
  });
  On<InviteToJoinGuild>([](Player& p, const InviteToJoinGuild& wish) {
    Ref<Player> who = p.world.accounts.Role(wish.name);
    GuildHouse* guild = GuildOf(p);
    if (!guild) return p.Notice("text_sell_guild");
    if (!who || who == &p) return p.Notice("chat_nobody", {wish.name});
    if (!IsThere(*who)) return p.Notice("team_away", {who->name});
    if (GuildOf(*who)) return p.Notice("guild_has_one", {who->name});
    if (Blacklist::Has(who, p.name)) return p.Notice("chat_refused", {who->name});
    if (who->Get(prop::Level) < Rules()->NeedLevel) return p.Notice("team_too_low", {who->name});
    if (IsFlood<Inviter>(p)) return p.Notice("chat_too_fast");
    p.Notice("guild_has_asked", {who->name});
    if (IsOfVillage(*who)) {
      // An invitation from the leader or an aide lets the villager join at once. Without it,
      // AskToJoin only leaves a request, unless the guild is open to all.
      if (LeadsGuild(p)) guild->invited.push_back(who->guid);
      return p.world.After(UntilYes, {who.get(), [who, id = p.Get(prop::GuildGuid)] { AskToJoin(*who, id); }});
    }
    who->Notice(LeadsGuild(p) ? "guild_invited" : "guild_invites", {p.name, guild->name});
    // An ordinary member's invitation is only a message and lets nobody in. Somebody who is still
    // on the list gets no second letter.
    if (!LeadsGuild(p) || std::ranges::count(guild->invited, who->guid) > 0) return;
    guild->invited.push_back(who->guid);
    // a letter as well, because the floating text is easily missed
    SendLetter(*who, "letter_guild", Format("letter_guild_text#{0}#{1}", {p.name, guild->name}));
  });

  When(WentAway, [](Player& p) {
    p.State<InGuild>().awayAt = p.world.Now();
    if (GuildOf(p)) MembersChanged(p.world, p.Get(prop::GuildGuid));
  });
  When(SceneEntered, [](Player& p) {  // the player is online again
    ShowWhatWaits(p);
    // The old time is found only once, because 0 takes its place. Members therefore hear of a
    // return but not of each further change of scene.
    if (std::exchange(p.State<InGuild>().awayAt, 0) != 0 && GuildOf(p)) MembersChanged(p.world, p.Get(prop::GuildGuid));
  });
  When(Deleted, [](Player& p) {
    if (GuildOf(p)) Leave(p);
  });
  When(Renamed, [](Player& p, const std::string&) {
    if (GuildOf(p)) MembersChanged(p.world, p.Get(prop::GuildGuid));
  });
  When(LevelReached, [](Player& p, int) {
    if (GuildOf(p)) ListChanged<SeeGuild>(p.world);
  });
  When(WasCutOff, [](Player& p, int64_t at) { p.State<InGuild>().awayAt = at; });
  When(ClockSetBack, [](Player& p) {
    NotLater(p, {"GuildTime"});
    int64_t& awayAt = p.State<InGuild>().awayAt;
    awayAt = std::min(awayAt, p.world.Now());
  });
  When(DaysPassed, [](Player& p, int days) {  // pays for the last day on which the player was there
    // If 3 days have passed and it is day 20 now, the day in question is 17: he must be connected
    // or have gone away on day 17 or later.
    const bool wasThere = p.client || p.world.Local(p.State<InGuild>().awayAt) / LengthOfDay >= p.world.day - days;
    if (GuildOf(p) && wasThere)
      SendEarned(p, "guild_share", [&] {
        // The state of the old day must still be there, so this has to run before NewDay below
        // sets it to 0; afterwards those who had claimed would be paid again.
        if (p.Get(prop::GuildDayWelfareState) == 0) ClaimReward(p);
      }, "letter_earned_yesterday");
  });
  When(NewDay, [](Player& p) {
    p.Set(prop::GuildDayWelfareState, 0);
    ShowWhatWaits(p);
  });
  Word("guild NAME: creates a guild for the player, or joins it if it exists", [](Player& p, Args a) {
    // Join expects a player without a guild. Price, level and room don't matter for this word. If
    // he was alone in the guild he names, Leave ends it and Found creates it anew.
    if (GuildOf(p)) Leave(p);
    for (auto& [id, guild] : p.world.State<Guilds>().all)
      if (guild.name == a.Text(0)) return Join(p, id, guild_pos_member);
    if (Found(p, a.Text(0))) throw std::runtime_error("no guild can be called " + a.Text(0));
  });
  Word("guildfunds N: adds to the funds of the player's guild", [](Player& p, Args a) {
    if (GuildHouse* guild = GuildOf(p)) {
      guild->funds += a.Int(0);
      TellGrowth<GuildLevel>(p);
    }
  });
}

}  // namespace sandbox
