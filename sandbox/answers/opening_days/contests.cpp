/*
 * Scores players and guilds in daily contests and pays those whose day has passed. The answers at
 * the end bind a scoring function to each contest's ID, and a run at midnight sends the prizes.
 * Guilds take a path of their own: GuildsByRank orders them, and their table is stored at payment,
 * so that the list stands still afterwards while guilds go on changing.
 */
#include "core/config/config_manager.h"
#include "records/activities.h"
#include "records/skills.h"
#include "sandbox/answers/activities/contests.h"
#include "sandbox/answers/bag/worn.h"
#include "sandbox/answers/companions/companions.h"
#include "sandbox/answers/forge/forged.h"
#include "sandbox/answers/guild/guilds.h"
#include "sandbox/answers/role/gains.h"
#include "sandbox/world/endless.h"
#include "tables/items.h"
#include "tables/mounts.h"
#include "tables/property_texts.h"

namespace sandbox {

// Rankings of the first days: each day something else counts. The prizes come by letter the next morning.

namespace {
constexpr int bestGuild = 21016, mounts = 15, back = 11;

struct PaidContests {
  FIELD(int, until);
};  // of the world: the latest day whose prizes were sent

// Adds up gem levels over four grooves in each worn piece. A groove without a known gem adds
// nothing.
int64_t GemLevels(Player& p) {
  int64_t levels = 0;
  for (auto& [slot, piece] : p.Bag(Worn).Items())
    for (int groove = 0; groove < 4; ++groove)
      if (ServerObject* owner = OwnerAt(p, slot))
        if (auto gem = GameItemUtil::GetItemMainCfg(owner->Int(Format("Jewel{0}", {groove}))))
          levels += gem->JewelLevel;
  return levels;
}
constexpr int64_t Grade = 1000;  // a mount of a higher grade is always better, whatever its level
int64_t GradeAndLevel(Player& p) {
  Ref<Item> mount = p.Bag(mounts).At(1);
  auto row = mount ? ConfigManager::Get<MountAttributeCfgLoader>()->GetConfig(mount->configId) : nullptr;
  // Grade 3 at level 20 scores 3020 and grade 4 at level 1 scores 4001, so levels must stay below
  // 1000. A mount without a level counts as level 1; no mount, or one without a row, scores 0.
  return row ? row->RankLevel * Grade + std::max(1, mount->Get(prop::Level)) : 0;
}
int64_t PowerOfWings(Player& p) { return p.Bag(Worn).At(back) ? p.Bag(Worn).At(back)->Get(prop::FightPower) : 0; }
int64_t PowerOfStyles(Player& p) {
  int64_t power = 0;
  for (const KnownStyles& style : KnownStyles::Of(p)) power += style.fightPower;
  return power;
}

struct GuildPlace {
  FIELD(int, guild);
  FIELD(std::string, name);
  FIELD(int, grade);
  FIELD(int64_t, funds);
};
struct BestGuilds {
  FIELD(std::vector<GuildPlace>, atEnd);
};  // of the world; empty while the contest goes on
std::vector<GuildPlace> GuildsNow(World& w) {
  std::vector<GuildPlace> places;
  for (int id : GuildsByRank(w)) {
    const GuildHouse& guild = *GuildOf(w, id);
    GuildPlace& place = places.emplace_back();
    place.guild = id;
    place.name = guild.name;
    // Turns the guild's level round: level 1 gives 4, level 4 gives 1, and higher levels stay at
    // 1.
    place.grade = std::clamp(5 - guild.level, 1, 4);
    place.funds = guild.funds;
  }
  return places;
}
void TellGuildContest(Player& p) {
  const std::vector<GuildPlace>& atEnd = p.world.State<BestGuilds>().atEnd;
  // A stored table wins over the live one. Grade and funds are then those at payment, while names
  // are still looked up.
  const std::vector<GuildPlace> places = atEnd.empty() ? GuildsNow(p.world) : atEnd;
  LeadingGuilds leading{.activity = bestGuild};
  int number = 0;
  for (const GuildPlace& place : places) {
    const GuildHouse* guild = GuildOf(p.world, place.guild);  // the guild may have a new name
    leading.guilds.push_back({++number, guild ? guild->name : place.name, place.grade, place.funds});
  }
  p.Send(FirstOf(p.world.write, leading.Number, ValuesOf(leading), 4));
  if (Ref<Player> leader = places.empty() ? nullptr : LeaderOf(p.world, places.front().guild)) ShowLeader(p, *leader);
}
void PrizesForGuilds(World& w, const activity_template_3Loader& contest) {
  int place = 0;
  for (int guild : GuildsByRank(w)) {
    ++place;
    for (auto& member : MembersOf(w, guild))
      Guarded([&] { SendPrize(*member, contest, place, GuildOf(w, guild)->funds); });
  }
}
void SendYesterdaysPrizes(World& w) {
  PaidContests& paid = w.State<PaidContests>();
  const int yesterday = w.DaysOpen() - 1;
  for (auto& activity : ConfigManager::Get<PloyMenuLoader>()->GetOpenServerActInfo()) {
    auto contest = activity.As<activity_template_3Loader>();
    // With 3 as the latest paid day and 6 days open, yesterday is 5, so the contests of days 4 and
    // 5 are paid now: a missed midnight is made up for.
    if (!contest || contest->GoingDay <= paid.until || contest->GoingDay > yesterday) continue;
    Guarded([&] {
      if (contest->ActivityId == bestGuild) {
        PrizesForGuilds(w, *contest);
        w.State<BestGuilds>().atEnd = GuildsNow(w);
      } else {
        EndContest(w, contest->ActivityId);
        SendPrizes(w, *contest);
      }
    });
  }
  // Set only after the loop, since several contests may share a day. The maximum keeps paid days
  // paid if the count of open days falls.
  paid.until = std::max(paid.until, yesterday);
}
}  // namespace

ANSWERS {
  AddContest(21011, [](Player& p) -> int64_t { return p.Get(prop::FightPower); });
  AddContest(21012, [](Player& p) -> int64_t { return p.Get(prop::Level); });
  AddContest(21013, [](Player& p) -> int64_t { return int64_t(p.Real(prop::TotalRecharge)); });
  AddContest(21014, GradeAndLevel, Grade, PowerOfMount);
  AddContest(21015, GemLevels);
  AddContest(21020, PowerOfPets);
  AddContest(21021, PowerOfWings);
  AddContest(21022, PowerOfStyles);
  On<AskWhoLeads>(bestGuild, TellGuildContest);
  When(ClothesChanged, [](Player& p) {
    // These totals come from the same functions as the scores for gems, pets and wings.
    p.Set({{"TotalJewelLevel", GemLevels(p)}, {"TotalPetFightpower", PowerOfPets(p)},
        {"TotalWingFightpower", PowerOfWings(p)}});
  });
  When(Midnight, SendYesterdaysPrizes);
}

}  // namespace sandbox
