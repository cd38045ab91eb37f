#include "sandbox/answers/arena/arena.h"

#include "records/arena.h"
#include "sandbox/answers/answers.h"
#include "sandbox/answers/events/regulars.h"
#include "sandbox/answers/fight/fights.h"
#include "sandbox/answers/talk/letters.h"
#include "sandbox/world/seen_on.h"
#include "tables/arena.h"

// The arena: a player who beats somebody of a higher rank takes that rank. The server controls the opponent, even if it
// is the role of another player.
namespace sandbox {
namespace {
constexpr int Offered = 5;

struct ArenaLadder {
  FIELD(std::vector<int64_t>, places);  // guids by rank, the best first
};
struct ArenaFight {
  using EndsWithServer = void;
  int64_t rival = 0;  // the opponent that the player has challenged
  int gained = 0;  // ranks won
  std::map<int, int64_t> offered;  // opponents that the player was shown, by rank
  int place = 0;  // the player's own rank at that time
  bool goesOn = false;  // the player has been in another scene since; the page then opens again with the same opponents
};

std::vector<int64_t>& Places(World& world) {
  auto& places = world.State<ArenaLadder>().places;
  if (places.empty())
    for (auto& regular : Regulars(world)) places.push_back(regular->guid);
  std::erase_if(places, [&](int64_t guid) { return !SomebodyWith(world, guid); });  // roles that were deleted
  return places;
}
int PlaceOf(World& world, int64_t guid) {
  auto& places = Places(world);
  auto found = std::ranges::find(places, guid);
  return found == places.end() ? 0 : int(found - places.begin()) + 1;
}
int Enrol(Player& p) {  // adds new players at the end
  if (const int place = PlaceInArena(p)) return place;
  Places(p.world).push_back(p.guid);
  return PlaceInArena(p);
}

Amounts AwardOf(World& world, int place) {
  auto band = ConfigManager::Get<ArenaRankAwardCfgLoader>()->GetConfig(place);
  return band ? band->For<Amounts>(world.DaysOpen()) : Amounts();
}

int HighestFor(int own) { return std::max(1, own - Offered - 1); }  // the best rank that the player may challenge

// Returns the opponents of the last time, if all ranks are as they were.
std::vector<int> RivalsBefore(Player& p, int own) {
  ArenaFight& fight = p.State<ArenaFight>();
  std::vector<int> before;
  if (!std::exchange(fight.goesOn, false) || fight.place != own) return before;
  for (auto [place, guid] : fight.offered)
    if (PlaceOf(p.world, guid) == place) before.push_back(place);
  return before.size() == fight.offered.size() ? before : std::vector<int>();
}
// Returns the five ranks above the player, out of six, chosen at random. The leader gets players below.
std::vector<int> RivalsFor(Player& p, int own) {
  const int count = int(Places(p.world).size()), first = HighestFor(own),
            last = std::min(count, std::max(own - 1, Offered + 1));
  std::vector<int> rivals;
  for (int place = first; place <= last; ++place)
    if (place != own) rivals.push_back(place);
  if (int(rivals.size()) > Offered)
    rivals.erase(rivals.begin() + int(FightsIn(*p.scene.Get()).Share() * double(rivals.size())));
  return rivals;
}

void TellRivals(Player& p) {
  const int own = Enrol(p);
  ArenaRivals told;
  std::vector<int> rivals = RivalsBefore(p, own);
  if (rivals.empty()) rivals = RivalsFor(p, own);
  // Higher ranks first, the nearest before the others, and then those below the player.
  std::ranges::sort(rivals, {}, [own](int place) { return place < own ? own - place : own + place; });
  p.State<ArenaFight>().place = own;
  auto& offered = p.State<ArenaFight>().offered;
  offered.clear();
  for (int place : rivals) {
    Ref<Player> who = SomebodyWith(p.world, Places(p.world)[size_t(place) - 1]);
    offered[place] = who->guid;
    told.rivals.push_back({.place = place,
        .isComputer = IsRegular(*who),
        .name = who->name,
        .fightPower = who->Int(prop::FightPower),
        .sex = who->Get(prop::Sex),
        .level = who->Get(prop::Level),
        .grade = who->Get(prop::GradeID),
        .vipLevel = who->Get(prop::VIPLevel),
        .body = SeenOn(*who, "Body"),
        .weapon = SeenOn(*who, "Weapon"),
        .wing = SeenOn(*who, "Wing"),
        .head = who->Get(prop::Head),
        .style = who->Get(prop::Faction)});
  }
  p.Send(told);
  ArenaAward award{.place = own, .time = "00:00"};
  for (auto [thing, count] : AwardOf(p.world, own))
    award.prizes.push_back({std::to_string(thing), std::to_string(count)});
  p.Send(award);
}

void TellPlaces(Player& p) {  // the best players, and the next goal of this player
  constexpr int shown = 30;
  auto& places = Places(p.world);
  const int own = Enrol(p);
  auto bands = ConfigManager::Get<ArenaRankAwardCfgLoader>();
  int target = std::max(1, own - 1);
  for (auto& [last, band] : bands->GetData())
    if (last < own) target = last;
  ArenaPlaceList told{p.world.DaysOpen(), own, target};
  for (int place = 1; place <= std::min(shown, int(places.size())); ++place)
    told.best.push_back({place, SomebodyWith(p.world, places[size_t(place) - 1])->name});
  p.Send(told);
}

std::optional<Wanderer> RivalOf(Player& p, int wanted) {  // `wanted` is the rank of the challenged player
  auto& places = Places(p.world);
  const int own = Enrol(p);
  const int place = wanted >= HighestFor(own) && wanted <= int(places.size()) && wanted != own ? wanted
      : own > 1                                                                                ? own - 1
                                                                                               : 2;
  ArenaFight& fight = p.State<ArenaFight>();
  auto read = fight.offered.find(wanted);  // others have fought meanwhile; the player still meets the chosen opponent
  Ref<Player> who = read == fight.offered.end() ? nullptr : SomebodyWith(p.world, read->second);
  // A victory would no longer win the rank that the player wants.
  if (who && wanted < own && PlaceInArena(*who) != wanted) {
    p.Notice("arena_others_there");
    TellRivals(p);
    return {};
  }
  if (!who || who == &p || PlaceInArena(*who) < HighestFor(own)) who = SomebodyWith(p.world, places[size_t(place) - 1]);
  fight.rival = who->guid;
  return DoubleOf(*who);
}
Amounts Prize(bool won) { return won ? Amounts{{Reputation, 30}, {Silver, 500}} : Amounts{{Reputation, 10}}; }

void Finish(Player& p, bool won) {
  auto& places = Places(p.world);
  const int64_t other = p.State<ArenaFight>().rival;
  const int before = Enrol(p), above = PlaceOf(p.world, other);
  if (won && above > 0 && above < before) {
    std::swap(places[size_t(before) - 1], places[size_t(above) - 1]);
    Ref<Player> loser = SomebodyWith(p.world, other);
    if (loser->client) loser->Notice("arena_place_lost", {p.name, before});
    else if (!IsRegular(*loser))
      SendLetter(*loser, "letter_arena", Format("letter_arena_lost#{0}#{1}", {before, p.name}));
  }
  p.State<ArenaFight>().gained = before - PlaceInArena(p);
}
}  // namespace

std::vector<Ref<Player>> ArenaPlaces(World& world) {
  std::vector<Ref<Player>> all;
  for (int64_t guid : Places(world)) all.push_back(SomebodyWith(world, guid));
  return all;
}
int PlaceInArena(const Player& who) { return PlaceOf(who.world, who.guid); }

ANSWERS {
  Event(EventDefine::RankArena,
      {
          .way = Way::Duel,
          .sides = Sides::Two,
          .rival = RivalOf,
          .prizes = [](Scene&, Player&, const RuleCfg&, bool won) { return Prize(won); },
          .ended = [](Scene&, Player& p, const RuleCfg&, bool won) { Finish(p, won); },
          .told =
              [](Scene&, Player& p, const RuleCfg&, bool won) {
    p.Send(ArenaResult{p.State<ArenaFight>().gained, won, PlaceInArena(p), Prize(won).Text()});
  },
      });
  On<SeeRivals>(TellRivals);
  On<SeeArenaPlaces>(TellPlaces);
  When(SceneEntered, [](Player& p) { p.State<ArenaFight>().goesOn = true; });
  When(DaysPassed, [](Player& p, int days) {
    const int place = PlaceInArena(p);
    Amounts award = AwardOf(p.world, place);
    for (auto& [thing, count] : award) count *= days;
    if (place > 0 && !award.empty())
      SendLetter(p, "letter_arena",
          Format(days > 1 ? "letter_arena_days#{0}#{1}" : "letter_arena_text#{0}", {place, days}), award);
  });
  Word("arena PLACE: puts the player at that rank of the arena", [](Player& p, Args a) {
    auto& places = Places(p.world);
    std::erase(places, p.guid);
    places.insert(places.begin() + std::clamp(a.Int(0) - 1, 0, int(places.size())), p.guid);
  });
}

}  // namespace sandbox
