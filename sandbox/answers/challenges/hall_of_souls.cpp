/*
 * Runs the event in two phases, which the scene property BlusterBegun separates. Before the fight,
 * CallGuardian adds calm guardians for arriving players, raised springs and purchases. BeginHall,
 * started by a timer or a button, makes them angry and allows the lord to be called. After each
 * fall, LookAround checks whether the fight is won. HasBossOccurred holds a value of LordOf and
 * decides whether CallLord may bring the lord and whether the event may end.
 */
#include "properties/challenges.h"
#include "records/challenges.h"
#include "records/events.h"
#include "records/scenes.h"
#include "sandbox/answers/bag/boxes.h"
#include "sandbox/answers/bag/drops.h"
#include "sandbox/answers/events/events.h"
#include "sandbox/answers/fight/fights.h"
#include "sandbox/answers/fight/strength.h"
#include "sandbox/answers/role/growth.h"
#include "sandbox/answers/springs.h"
#include "sandbox/world/errors.h"
#include "sandbox/world/fallen.h"
#include "tables/challenges.h"
#include "tables/event_prizes.h"

// The hall of souls: two guardians are there, and players call more by the bells. The fight begins later. Each guardian
// drops souls. Their lord comes for gold.
namespace sandbox {
namespace {
// Calm and Angry are values of the guardians' Camp: they get the first when they are called and
// the second when the fight begins.
constexpr int HallEvent = 20451, Guardian = 6242, LordOfHall = 6243, FirstGuardians = 2, AllGuardians = 10, Calm = 3,
              Angry = 0;
// CannotCome holds before the fight as well as after the lord's fall. CallLord only works in
// NotCalled, which BeginHall sets.
enum LordOf { NotCalled, IsHere, CannotCome };

struct SoulHall {
  using EndsWithServer = void;
  // Fallen guardians stay in the list, since its length gives the number and the place of the next
  // one.
  std::vector<Ref<SceneObject>> guardians;
  bool isGolden = false;
  int lordsFallen = 0;
};
struct AlwaysLord {
  FIELD(int, isOn);
};

// False once the event is over, so late timers and requests do nothing. Check this before StepFor,
// which needs the scene to have an event.
bool IsHall(Scene& scene) { return EventOf(scene) && EventOf(scene)->ID == HallEvent && !IsOver(scene); }
int HighestLevel(Scene& scene) {
  int level = 1;
  for (auto& player : scene.Players()) level = std::max(level, player->Get(prop::Level));
  return level;
}

// Does nothing once ten have been called or the fight has begun. The level is set at this moment,
// two below the highest player: 38 for a player of level 40, but at least 1. Players who come
// later don't change it.
void CallGuardian(Scene& scene) {
  SoulHall& hall = scene.State<SoulHall>();
  const int number = int(hall.guardians.size()) + 1;
  if (number > AllGuardians || scene.Get(prop::BlusterBegun)) return;
  const Place::Spot& spot = scene.place.Spawn("guardian_" + std::to_string(number));
  hall.guardians.push_back(scene.Add(Guardian, spot.at, ToOrient(spot.turn),
      {{"Level", std::max(1, HighestLevel(scene) - 2)}, {"Camp", Calm}, {"HPRatio", 100}}));
  scene.Set(prop::BlusterGuardian, number);
}
void CallLord(Player& p, const RuleCfg& step) {
  Scene& scene = *p.scene.Get();
  const int price = RuleUtils::GetBlusterTempleBossCost(step);
  if (scene.Get(prop::HasBossOccurred) != NotCalled)
    return p.Notice(scene.Get(prop::HasBossOccurred) == IsHere ? "BlusterTemplePanel_4" : "PaoxiaoClonePanel_5");
  constexpr int seconds = 60;  // the fight with the lord takes as long
  // Payment comes before the lord. If it fails, HasBossOccurred stays NotCalled, and the lord can
  // still be called.
  if (!SellForFight(p, {GoldFor(p, price)}, "a fight with the lord", seconds)) return;
  const Place::Spot& spot = scene.place.Spawn("boss");
  scene.Add(LordOfHall, spot.at, ToOrient(spot.turn), {{"Level", HighestLevel(scene)}, {"HPRatio", 100}});
  scene.Set(prop::HasBossOccurred, int(IsHere));
}
const RuleCfg* StepFor(Scene& scene, std::string_view button) {
  for (auto& step : EventOf(scene)->RecursiveFindChildByExecute("op_client_raise"))
    if (step->GetProp("path").find(button) != std::string::npos) return step.get();
  return nullptr;
}

// Calls the lord automatically, for players who have chosen that.
void BringLord(Scene& scene) {
  const RuleCfg* step = StepFor(scene, "bossBtn");
  // The state is read again for each player: the first whose call succeeds brings the lord and the
  // others don't pay. If one call fails, the next player with that choice is tried.
  for (auto& player : scene.Players())
    if (step && player->State<AlwaysLord>().isOn && scene.Get(prop::HasBossOccurred) == NotCalled)
      CallLord(*player, *step);
}

// Both the timer and the start button lead here, and BlusterBegun lets only the first of them
// through. From then on CallGuardian adds nobody.
void BeginHall(Scene& scene) {
  if (!IsHall(scene) || scene.Get(prop::BlusterBegun)) return;
  scene.Set({{"BlusterBegun", 1}, {"HasBossOccurred", int(NotCalled)}});
  for (auto& guardian : scene.State<SoulHall>().guardians) guardian->Set(prop::Camp, int(Angry));
  constexpr int moment = 10;  // seconds in which the player can still change that choice
  const RuleCfg* step = StepFor(scene, "bossBtn");
  for (auto& player : scene.Players())
    if (step && player->State<AlwaysLord>().isOn)
      player->Notice("hall_lord_comes", {moment, RuleUtils::GetBlusterTempleBossCost(*step)});
  scene.After(moment, [](Scene& later) {
    // The event may have ended during these seconds, so the hall is checked again.
    if (IsHall(later)) BringLord(later);
  });
}
// Returns the souls that a player gets without a fight, once the player has won here before.
Amounts Fetched(Player& p, const RuleCfg& event, int lords) {
  constexpr int ofGuardian = 20042, ofLord = 20043;
  std::map<int, int64_t> souls;
  auto add = [&](int drop, int times) {
    for (int i = 0; i < times; ++i)
      for (auto [thing, count] : OpenBox(p, drop)) souls[thing] += count;
  };
  // Half of the ten guardians count, so their drop is opened 5 times, and that of the lord once
  // for each of `lords`. The map adds up equal things from several openings.
  if (Victories(p, event.ID) > 0) {
    add(ofGuardian, AllGuardians / 2);
    add(ofLord, lords);
  }
  return {souls.begin(), souls.end()};
}
// Ends the event as won once all guardians are dead and no lord is left to fight. If BringLord
// succeeds here, the state is IsHere and the fight goes on until the lord falls.
void LookAround(Scene& scene) {
  const auto& guardians = scene.State<SoulHall>().guardians;
  if (!std::ranges::all_of(guardians, [](auto& each) { return each->Get(prop::Dead) != 0; })) return;
  BringLord(scene);  // if the guardians have fallen before the lord was called
  if (scene.Get(prop::HasBossOccurred) == IsHere) return;
  scene.Set(prop::HasBossOccurred, int(CannotCome));
  EndEvent(scene, true);
}
}  // namespace

ANSWERS {
  Event(HallEvent,
      {
          .began =
              [](Scene& scene, const RuleCfg& event) {
    scene.Set(prop::HasBossOccurred, int(CannotCome));
    // The table has the interval in milliseconds, and After takes seconds: 60000 becomes 60.
    for (auto& timer : event.FindChildByExecute("op_timer"))
      if (timer->GetProp("key") == "AutoRefreshCountdown") scene.After(timer->Int("interval") / 1000.0, BeginHall);
  },
          .came =
              [](Player& p, const RuleCfg&) {
    p.scene->Set(prop::BlusterAutoBoss, p.State<AlwaysLord>().isOn);
    // Only fills up to two guardians: the first player brings both, and those who come later bring
    // none.
    for (int i = p.scene->Get(prop::BlusterGuardian); i < FirstGuardians; ++i) CallGuardian(*p.scene.Get());
  },
          .ended =
              // At least as much experience as players get without a fight.
          [](Scene& scene, Player& p, const RuleCfg& event, bool won) {
    if (won)
      GainExperience(p, RuleUtils::SweptExperience(event, scene.State<SoulHall>().lordsFallen, p.Get(prop::Level)));
  },
          .swept = Fetched,
      });
  When(SpringRaised, [](Player& p, const RuleCfg&) {
    if (IsHall(*p.scene.Get())) CallGuardian(*p.scene.Get());
  });
  On<RaiseEvent>(HallEvent, [](Player& p, const RaiseEvent& wish) {
    Ref<Scene> here = p.scene.Get();
    if (!here || !IsHall(*here)) return;
    const RuleCfg *start = StepFor(*here, "startBtn"), *lord = StepFor(*here, "bossBtn");
    if (start && wish.step == start->ID) BeginHall(*here);
    if (lord && wish.step == lord->ID) CallLord(p, *lord);
  });
  On<CallLordAlways>([](Player& p, const CallLordAlways& wish) {
    const bool isInHall = p.scene && IsHall(*p.scene.Get());
    // Clients turn it on together with a call. It only counts if the lord has come.
    if (wish.isOn && !(isInHall && p.scene->Get(prop::HasBossOccurred) == IsHere)) return;
    p.State<AlwaysLord>().isOn = wish.isOn;
    if (isInHall) p.scene->Set(prop::BlusterAutoBoss, p.State<AlwaysLord>().isOn);
  });
  On<CallGuardians>([](Player& p, const CallGuardians& wish) {  // one guardian, all that are missing, or golden ones
    Ref<Scene> here = p.scene.Get();
    const auto help = GuardianHelp(wish.help);
    if (wish.help < 0 || help > GuardianHelp::Golden || !here || !IsHall(*here) || here->Get(prop::BlusterBegun) ||
        here->Get(prop::BlusterGuardian) >= AllGuardians)
      return p.Error(NotPossibleNow);
    const int missing = AllGuardians - here->Get(prop::BlusterGuardian);
    // The price for all is never higher than that of the missing ones bought singly. If one costs
    // 10 and all cost 60, the last 3 cost 30. Golden ones have their full price, however many are
    // missing.
    const int price =
        help == GuardianHelp::All ? std::min(PriceOf(help), missing * PriceOf(GuardianHelp::One)) : PriceOf(help);
    if (price < 1) return p.Error(NotPossibleNow);  // the table has no price
    if (!SellForFight(p, {GoldFor(p, price)}, "guardians")) return;
    // Stays set for the rest of the event, and counts for all guardians of the hall, including
    // those called before.
    here->State<SoulHall>().isGolden |= help == GuardianHelp::Golden;
    // With a help of 0 this runs once, otherwise until there are ten. It ends because each call
    // raises BlusterGuardian, which CallGuardian does only before the fight; the check of
    // BlusterBegun above is therefore needed.
    do CallGuardian(*here);
    while (wish.help > 0 && here->Get(prop::BlusterGuardian) < AllGuardians);
  });
  When(HasFallen, [](SceneObject& who, SceneObject*) {
    Ref<Scene> here = who.scene.Get();
    if (!here || !IsHall(*here) || who.configId == 0) return;
    if (who.configId == LordOfHall) {
      // Has to precede LookAround, which would still find the lord here and not end the event.
      here->Set(prop::HasBossOccurred, int(CannotCome));
      ++here->State<SoulHall>().lordsFallen;
    }
    LookAround(*here);
  });
  When(ThingsLeft, [](Player& p, SceneObject& who, const Amounts& things) {  // golden guardians drop twice as much
    if (who.configId != Guardian || !p.scene || !p.scene->State<SoulHall>().isGolden) return;
    // Puts the same things down a second time, a little aside from the guardian.
    for (auto [thing, count] : things) Drop(*p.scene.Get(), who.at + Vec3(0.6f, 0, 0.6f), thing, int(count), p.guid);
  });
  When(ThingPickedUp, [](Player& p, int thing, int count) {
    // Compares the event itself instead of asking IsHall, so that souls picked up after the end of
    // the fight are counted too.
    if (!p.scene || !EventOf(*p.scene.Get()) || EventOf(*p.scene.Get())->ID != HallEvent) return;
    PickedUpInHall found = *PickedUpInHall::Find(*p.scene.Get(), thing);
    found.count += count;
    PickedUpInHall::Of(*p.scene.Get()).Put(found);
  });
}

}  // namespace sandbox
