#include "records/gains.h"
#include "sandbox/answers/answers.h"
#include "sandbox/answers/bag/boxes.h"
#include "sandbox/answers/fight/strength.h"
#include "tables/daily_activities.h"
#include "tables/drops.h"
#include "tables/equipment.h"
#include "tables/maps.h"
#include "tables/npcs.h"
#include "tables/properties.h"
#include "tables/scenes.h"

// A role that may hunt on the map goes on hunting while the player is offline, for up to "OffLineTime" minutes. The
// player is offered the experience after each login until taking it. The gear lies in the bag at once.
namespace sandbox {
namespace {
struct Away {
  FIELD(int64_t, since);  // when the player went offline; 0 while online
  FIELD(int, minutes);    // time offline whose experience wasn't taken yet
  FIELD(int, isUntold);   // the player is back, but hasn't been told yet
  FIELD(int, plain);      // new pieces of gear by colour, until the player has read of them
  FIELD(int, fine);
  FIELD(int, rare);
};
constexpr int AtFirst = 8 * 60;

bool Hunts(const Player& p) {
  constexpr int hunting = 8001012;
  auto row = ConfigManager::Get<ActiveMainCfgLoader>()->GetConfig(hunting);
  return row && p.Get(prop::Level) >= row->NeedLevel;
}

// Eight hours offline are worth two levels.
int64_t LearnedIn(const Player& p, int64_t minutes) {
  return int64_t(
      ConfigManager::Get<LevelExpUpgradeLoader>()->GetUpgradeExp(p.Get(prop::Level)) * double(minutes) / 240);
}

void Learn(Player& p, int minutes, int64_t experience) {
  p.State<Away>().minutes += minutes;
  p.Set(prop::OffLineExp, p.Get(prop::OffLineExp) + experience);
}
bool LeavesGear(const NpcCfg& beast) {
  return std::ranges::any_of(beast.dropIDList, [](int drop) {
    const auto finds = ConfigManager::Get<DropMainCfgLoader>()->GetDropItems(drop);
    return finds && std::ranges::any_of(*finds, [](const DropItem& find) { return bool(FindPiece(find.ItemID)); });
  });
}
// Returns the strongest monster of the map for the player's level that drops gear.
Row<NpcCfg> PreyOf(const Player& p) {
  Row<NpcCfg> best;
  int highest = 0;
  for (int scene : ConfigManager::Get<SceneListCfgLoader>()->GetKeys())
    if (auto beasts = ConfigManager::Get<MapUICfgLoader>()->GetConfig(scene))
      for (auto& [id, row] : beasts->Entries()) {
        const int level = ParseInt(row.MinLevel);
        if (level > p.Get(prop::Level) || (best && level <= highest)) continue;
        const auto beast = FindNpc(ParseInt(row.MonsterID));
        if (!beast || !LeavesGear(*beast)) continue;
        best = beast;
        highest = level;
      }
  return best;
}
// Gives the gear that one such monster drops every ten minutes. Potions and money count as used up on the way.
void FindGear(Player& p, int minutes) {
  // MostPlain and mostFine are the highest colours of their kind.
  constexpr int pause = 10, mostPlain = 2, mostFine = 3;
  const auto prey = PreyOf(p);
  if (!prey) return;
  Away& away = p.State<Away>();
  Amounts gear;
  for (int looks = minutes / pause; looks > 0; --looks)
    for (int drop : prey->dropIDList)
      for (auto& thing : OpenBox(p, drop))
        if (auto piece = FindPiece(thing.thing)) {
          ++(piece->Color <= mostPlain ? away.plain : piece->Color <= mostFine ? away.fine : away.rare);
          gear.push_back(thing);
        }
  Give(p, gear);
  if (away.plain + away.fine + away.rare < 1) return;
  p.Set(prop::OffLineEquip, Format("{0}_{1}_{2}", {away.plain, away.fine, away.rare}));
}
void TellWhatHeLearned(Player& p) {
  if (p.Get(prop::OffLineExp) > 0 || !p.Get(prop::OffLineEquip).empty())
    p.Send(LearnedAway{.minutes = p.State<Away>().minutes, .level = p.Get(prop::Level)});
}

// Players who come back in a trial or a contest are told once they are outside.
void ComeBack(Player& p) {
  Away& away = p.State<Away>();
  if (const int64_t since = std::exchange(away.since, 0)) {  // none if the player only changed places
    const int64_t minutes = std::clamp<int64_t>((p.world.Now() - since) / 60'000, 0, p.Get(prop::OffLineTime));
    if (minutes > 0 && Hunts(p)) {
      p.Set(prop::OffLineTime, p.Get(prop::OffLineTime) - int(minutes));
      Learn(p, int(minutes), LearnedIn(p, minutes));
      FindGear(p, int(minutes));
    }
    away.isUntold = 1;
  }
  if (!p.scene || p.scene->row.IsVisited() || !std::exchange(away.isUntold, 0)) return;
  TellWhatHeLearned(p);
}

void Take(Player& p, bool half) {  // `half` leaves the rest until the next login
  const int64_t learned = p.Get(prop::OffLineExp), taken = half ? learned / 2 : learned;
  p.Set(prop::OffLineExp, learned - taken);
  p.Set(prop::OffLineEquip, "");
  p.State<Away>() = {.minutes = half ? p.State<Away>().minutes : 0};
  if (taken > 0) GainExperience(p, taken);
  p.Send(LearnedTaken{});
}
}  // namespace

ANSWERS {
  When(NewRole, [](Player& p) { p.Set(prop::OffLineTime, AtFirst); });
  When(WentAway, [](Player& p) { p.State<Away>().since = p.world.Now(); });
  When(WasCutOff, [](Player& p, int64_t at) { p.State<Away>().since = at; });
  On<AskWhatWasLearned>([](Player& p) { ComeBack(p); });
  On<TakeWhatWasLearned>([](Player& p, const TakeWhatWasLearned& wish) { Take(p, wish.isHalf); });
  Word("offline MINUTES [EXP]: as if the player had been offline for so long and gained the experience",
      [](Player& p, Args a) {
    Learn(p, a.Int(0), a.Count() > 1 ? a.Long(1) : LearnedIn(p, a.Int(0)));
    p.Set(prop::OffLineEquip, "2_1_0");
    TellWhatHeLearned(p);
  });
}

}  // namespace sandbox
