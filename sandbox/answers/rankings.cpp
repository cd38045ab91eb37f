/*
 * Answers requests for ranking pages. Answer registers one handler per ranking, and each of them
 * calls Tell, which takes the full list from AllRanked, cuts out the wished rows and sends them
 * along with the player's own place. AllRanked asks MeritOf for the sort key of every role, except
 * for the arena, whose order comes ready from ArenaPlaces. No list is kept between requests, so a
 * page shows the properties of that moment and costs a pass over all roles.
 */
#include "properties/rankings.h"
#include "records/rankings.h"

#include "records/skills.h"
#include "sandbox/answers/answers.h"
#include "sandbox/answers/arena/arena.h"
#include "sandbox/answers/companions/companions.h"
#include "sandbox/answers/events/regulars.h"
#include "sandbox/world/containers.h"
#include "sandbox/world/seen_on.h"
#include "tables/mounts.h"

// Rankings of all roles.
namespace sandbox {
namespace {
// Regulars with another ServerID are left out of Ladder, but still appear in AllLadders.
constexpr int HomeServer = 1;

// `rank` only sorts, while `value` and `kind` are sent to the client. They differ for mounts,
// where the rank mixes two numbers.
struct Merit {
  int64_t rank = 0;  // the higher the better; 0: not in the ranking
  int value = 0, kind = 0;
};
int64_t PowerIn(Player& p, std::initializer_list<int> views) {
  int64_t sum = 0;
  for (int view : views)
    for (auto& [slot, companion] : p.Bag(view).Items()) sum += companion->Get(prop::FightPower);
  return sum;
}
// Adds the styles' own power to 30 per skill level: styles of 500 and 300 with skills of level 4
// and 6 give 800 + 300 = 1100.
int64_t PowerOfSkills(Player& p) {
  constexpr int each = 30;
  int64_t sum = 0;
  for (const KnownStyles& style : KnownStyles::Of(p)) sum += style.fightPower;
  for (const StyleSkills& skill : StyleSkills::Of(p)) sum += each * skill.level;
  return sum;
}
Merit MeritOf(Player& p, Ranking ranking) {
  auto plain = [](int64_t value) { return Merit{value, int(value)}; };
  switch (ranking) {
    case Ranking::Power: return plain(p.Get(prop::FightPower));
    case Ranking::Level: return plain(p.Get(prop::Level));
    case Ranking::Skills: return plain(PowerOfSkills(p));
    case Ranking::Allies: return plain(PowerIn(p, {Fighting, AtRest}));
    case Ranking::Pets: return plain(PowerOfPets(p));
    case Ranking::Mounts: {
      // Only the mount in position 1 counts. Its RankLevel outweighs its level as long as levels
      // stay below 1000: RankLevel 3 at level 25 gives 3025. The level counts as at least 1.
      // Without a mount, or without a row for it, the player isn't ranked.
      Ref<Item> mount = p.Bag(Mounts).At(1);
      auto row = mount ? ConfigManager::Get<MountAttributeCfgLoader>()->GetConfig(mount->configId) : nullptr;
      const int level = mount ? std::max(1, mount->Get(prop::Level)) : 0;
      return row ? Merit{row->RankLevel * 1000 + level, level, mount->configId} : Merit{};
    }
    case Ranking::RuneTower: return plain(p.Get(prop::RuneSchedule));
    case Ranking::TeamBattle: return plain(p.Get(prop::MoBaScore));
    case Ranking::Ladder:
      return !IsRegular(p) || p.Get(prop::ServerID) == HomeServer ? plain(p.Get(prop::LadderScore)) : Merit{};
    case Ranking::AllLadders: return plain(p.Get(prop::LadderScore));
    case Ranking::Arena: return {};  // the arena has a ranking of its own
  }
  return {};
}

struct Ranked {
  Ref<Player> who;
  Merit merit;
};
std::vector<Ranked> AllRanked(World& world, Ranking ranking) {
  std::vector<Ranked> all;
  if (ranking == Ranking::Arena) {
    // All get rank 1 and the list is returned unsorted, because the order of ArenaPlaces is the
    // ranking. Sorting would reorder it by power.
    for (auto& who : ArenaPlaces(world)) all.push_back({who, {1, who->Get(prop::Level)}});
    return all;
  }
  auto add = [&](const Ref<Player>& who) {
    if (const Merit merit = MeritOf(*who, ranking); merit.rank > 0) all.push_back({who, merit});
  };
  for (auto& [name, role] : world.accounts.AllRoles()) Guarded(*role, [&] { add(role); });
  for (auto& regular : Regulars(world)) add(regular);
  // Highest rank first, then highest power. Roles equal in both stay in the order they were added,
  // so those of accounts come before regulars.
  std::ranges::stable_sort(all, std::greater(),
      [](const Ranked& each) { return std::pair(each.merit.rank, each.who->Get(prop::FightPower)); });
  return all;
}

// `first` and `last` count from 0, and both are included: 0 and 9 ask for places 1 to 10.
void Tell(Player& p, Ranking ranking, int first, int last) {
  constexpr int most = 50;  // entries in a message
  const RankingInfo& info = RankingInfo::Of(ranking);
  if (ranking == Ranking::Skills) p.Set(prop::SkillPower, int(PowerOfSkills(p)));
  const std::vector<Ranked> all = AllRanked(p.world, ranking);
  auto own = std::ranges::find(all, &p, [](const Ranked& each) { return each.who.get(); });
  // 0 tells that the player isn't in the ranking, for example with a merit of 0.
  const int place = own == all.end() ? 0 : int(own - all.begin()) + 1;
  // With 120 entries, a wish for 0 to 99 is cut to 0 to 49, and 100 to 199 ends at 119. If `last`
  // lies before `first`, the page is empty.
  const int from = std::clamp(first, 0, int(all.size())),
            to = std::clamp(last + 1, from, std::min(int(all.size()), from + most));
  // The message starts with the own place and the bounds of the page, where `to` is one past the
  // last row. The place follows once more after the rows.
  std::vector<Variant> values{place, from, to};
  for (int i = from; i < to; ++i) {
    Player& who = *all[size_t(i)].who;
    info.Write({.place = i + 1,
                   .name = who.name,
                   .guild = who.Get(prop::GuildName),
                   .power = who.Int(prop::FightPower),
                   .sex = who.Get(prop::Sex),
                   .body = SeenOn(who, "Body"),
                   .head = who.Get(prop::Head),
                   .weapon = SeenOn(who, "Weapon"),
                   .wing = SeenOn(who, "Wing"),
                   .grade = who.Get(prop::GradeID),
                   .style = who.Get(prop::Faction),
                   .value = all[size_t(i)].merit.value,
                   .kind = all[size_t(i)].merit.kind},
        values);
  }
  values.push_back(place);
  p.Player::Send(p.world.write.Custom(info.answer, values));
}

// Each ranking is a template argument, so its handler knows it without a capture.
template <Ranking... rankings>
void Answer() {
  (On(RankingInfo::Of(rankings).asks, [](Player& p, Args a) { Tell(p, rankings, a.Int(0), a.Int(1)); }), ...);
}
}  // namespace

ANSWERS {
  using enum Ranking;
  Answer<Power, Level, Skills, Ranking::Arena, Ranking::Allies, Ranking::Pets, Ranking::Mounts, RuneTower, TeamBattle,
      Ladder, AllLadders>();
  On<AskEmptyRankings>([](Player& p) {
    std::vector<std::string> none;
    // Builds each of these lists just to see whether anyone is in it, and reports the record names
    // of the empty ones.
    for (Ranking ranking :
        {Power, Level, Ranking::Allies, Ranking::Pets, Ranking::Mounts, RuneTower, TeamBattle, Ladder})
      if (AllRanked(p.world, ranking).empty()) none.push_back(RankingInfo::Of(ranking).record);
    p.Send(EmptyRankings{none});
  });
}

}  // namespace sandbox
