#include "sandbox/answers/contests/standings.h"
#include "sandbox/answers/events/course.h"
#include "sandbox/answers/forge/luck.h"
#include "sandbox/answers/guild/guilds.h"
#include "sandbox/answers/open_lists.h"
#include "sandbox/answers/talk/news.h"
#include "sandbox/answers/talk/red_packets.h"
#include "sandbox/world/errors.h"
#include "tables/guild.h"
#include "tables/named.h"
#include "tables/tasks.h"

namespace sandbox {

// The beast of a guild. Members feed it, the leader or the aide wakes it, and everybody who helps to defeat it gets a
// reward. Also the quests that members do for their guild.

namespace {
constexpr int Beast = 18001, Asleep = 0, Awake = 1;

Row<GuildBossCfg> BeastRules() { return ConfigManager::Get<GuildBossCfgLoader>()->GetValue(1); }
int& WakingsOf(World& world, GuildHouse& guild) {  // this week
  if (std::exchange(guild.beastWeek, WeekNow(world)) != WeekNow(world)) guild.beastCount = 0;
  return guild.beastCount;
}
void TellBeast(World& world, int64_t id) {
  if (GuildHouse* guild = GuildOf(world, id))
    TellMembers(world, id, GuildBeast{WakingsOf(world, *guild), guild->food, guild->beastFlag});
}

void Feed(Player& p) {  // gives all that the player has
  GuildHouse* guild = GuildOf(p);
  const int count = p.HomeOf(Named::BeastHam).Count(Named::BeastHam);
  if (!guild || count < 1 || !Pay(p, {{Named::BeastHam, count}})) return p.Error(NotPossibleNow);
  guild->food += count;
  Contribute(p, count);
  TellBeast(p.world, p.Get(prop::GuildGuid));
}
void Wake(Player& p) {
  GuildHouse* guild = LeadsGuild(p) ? GuildOf(p) : nullptr;
  if (!guild) return p.Error(OnlyForLeaders);
  if (guild->beastFlag != Asleep) return;  // somebody else was quicker, and everybody has been told
  if (guild->food < BeastRules()->NeedBOSSFood) return p.Notice("guild_beast_hungry");
  if (WakingsOf(p.world, *guild) >= BeastRules()->JoinCntLimit) return p.Notice("guild_beast_tired");
  guild->food -= BeastRules()->NeedBOSSFood;
  ++guild->beastCount;
  guild->beastFlag = Awake;
  TellBeast(p.world, p.Get(prop::GuildGuid));
  std::vector<Ref<Player>> others = MembersOf(p.world, p.Get(prop::GuildGuid));
  std::erase_if(others, [&](auto& other) { return other.get() == &p || !other->client; });
  TellNews(others, "guild_beast_awake", {p.name});
}
Amounts BeastPrizes(Scene&, Player& p, const RuleCfg& event, bool won) {
  if (!won) return {};
  Amounts prizes = PrizesOf(p, event);
  const std::vector<int>& pieces = BeastRules()->AwardsAt(p.Get(prop::WorldAverageLevel));
  if (!pieces.empty()) prizes.push_back({OneOf(pieces), 1});
  return prizes;
}
bool IsFought(World& world, int64_t guild) {
  return std::ranges::any_of(world.Scenes(), [&](auto& scene) {
    const Ref<RuleCfg> event = EventOf(*scene);
    return event && event->ID == Beast && scene->template State<Course>().whose == guild && !IsOver(*scene) &&
        !scene->Players().empty();
  });
}
}  // namespace

ANSWERS {
  OnList<SeeGuildBeast>([](Player& p) {
    if (GuildHouse* guild = GuildOf(p)) p.Send(GuildBeast{WakingsOf(p.world, *guild), guild->food, guild->beastFlag});
  });
  On<FeedGuildBeast>(Feed);
  On<WakeGuildBeast>([](Player& p) { Wake(p); });
  On<FightGuildBeast>([](Player& p) { EnterEvent(p, Beast); });
  Event(Beast, {.way = Way::Shared, .mayCome = [](Player& p, const RuleCfg&) {
    if (GuildOf(p) && GuildOf(p)->beastFlag == Awake) return true;
    p.Notice("guild_beast_sleeps");
    return false;
  }, .whose = [](Player& p) { return GuildOf(p) ? p.Get(prop::GuildGuid) : 0; }, .came = [](Player& p, const RuleCfg&) {
    constexpr int helpers = 4;  // so that small guilds can fight it, too
    FillUp(p, helpers);
  }, .prizes = BeastPrizes, .ended = [](Scene&, Player& p, const RuleCfg&, bool won) {
    if (GuildHouse* guild = GuildOf(p); won && guild && guild->beastFlag == Awake) {
      constexpr int goldForEach = 5;
      guild->beastFlag = Asleep;
      TellBeast(p.world, p.Get(prop::GuildGuid));
      LeaveForGuild(p.world, p.Get(prop::GuildGuid), goldForEach);
    }
  }});
  When(Midnight, [](World& world) {
    for (auto& [id, guild] : world.State<Guilds>().all) {
      if (IsFought(world, id)) continue;  // a fight goes on, so it stays awake for another day
      if (std::exchange(guild.beastFlag, Asleep) == Awake) {  // nobody has defeated it, so the guild gets the food back
        guild.food += BeastRules()->NeedBOSSFood;
        guild.beastCount = std::max(0, WakingsOf(world, guild) - 1);
      }
      TellBeast(world, id);
    }
  });

  When(TaskFinished, [](Player& p, int task) {
    constexpr int merit = 10;
    auto row = FindTask(task);
    if (row && TaskLineType(row->Line) == TaskLineType::TASK_LINE_GUILDLINE) Contribute(p, merit);
  });
}

}  // namespace sandbox
