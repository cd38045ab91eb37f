/*
 * Runs the escort of a cart from the deposit to the payment. BeginEscort takes the deposit, adds
 * the cart and starts Go, which on each beat moves the cart, counts the time alone and keeps the
 * player's properties up to date. Each way out goes through End, which clears the journey, returns
 * the deposit or a part of it and settles the quest. The player's EscortState and the cart in
 * Journey must agree: a state without a cart means that the server was restarted, and the journey
 * is then forgotten at no cost.
 */
#include "platform/device/frame_time.h"
#include "properties/trials.h"
#include "records/tasks.h"
#include "sandbox/answers/answers.h"
#include "sandbox/answers/daily/daily.h"
#include "sandbox/answers/fight/fights.h"
#include "sandbox/answers/fight/sides.h"
#include "sandbox/answers/fight/strength.h"
#include "sandbox/answers/tasks/quests.h"
#include "sandbox/answers/vip/vip.h"
#include "sandbox/world/needs.h"
#include "sandbox/world/today.h"
#include "tables/daily_activities.h"
#include "tables/drops.h"
#include "tables/escort.h"
#include "tables/task_steps.h"

#include <random>
#include <ranges>

// Escorting carts: at certain hours a cart waits for players. It moves while its player is near, and pays at the end.
// If the player is away for a short time, the cart waits there. Other players can rob it once on the open road. It goes
// on, and both get half.
namespace sandbox {
namespace {
constexpr const char* Counted = "carts";
// 0 means no escort. The player's own EscortState is 1 during the whole journey, and only the
// cart's changes to Robbed.
enum State { OnItsWay = 1, Robbed = 2 };  // "EscortState" of a cart

struct Journey {  // of a player
  using EndsWithServer = void;
  Ref<SceneObject> cart;
  std::vector<Ref<SceneObject>> robbers;
  FIELD(int, paidWith);  // the currency of the deposit: gold or bound gold
};
// Keeps what Watch saw last, so that it can tell when the hours begin or end.
struct Hours {
  using EndsWithServer = void;
  bool areNow = false;
};  // of the world

Row<EscortMainCfg> Main() { return ConfigManager::Get<EscortMainCfgLoader>()->GetValue(1); }
Row<EscortLevelCfg> CartOf(Player& p) {
  return ConfigManager::Get<EscortLevelCfgLoader>()->GetConfig(p.Get(prop::EscortLevel));
}
CapitalType DepositIn(const EscortLevelCfg& cart) {
  return cart.DepositType == 0 ? Silver : CapitalType(cart.DepositType);
}

bool AreHours(World& world) {
  constexpr int carts = 15;
  auto event = ConfigManager::Get<ActiveTimeCfgLoader>()->GetConfig(carts);
  return event && IsHeldNow(world, *event);
}
void Watch(World& world) {
  Hours& hours = world.State<Hours>();
  // The exchange stores the new answer at once, so quests are offered again only when the hours
  // begin or end, however often this is called.
  if (const bool now = AreHours(world); std::exchange(hours.areNow, now) != now)
    for (auto& p : world.accounts.Playing()) Quests(*p).Offer();
}

int MostToday(Player& p) {
  auto limits = ConfigManager::Get<TaskHighDefinePackCfgLoader>()->GetConfig(Main()->TaskID);
  // Without a row in the table one cart is allowed. A limit of 3 and 1 more by VIP makes 4.
  return (limits ? limits->MaxEveryDayNum : 1) + AllowedByVip(p, ActionType::VIP_TYPE_EXTREME_DART);
}

std::vector<Vec3> WayOf(const Scene& scene) {  // reads "x,z;x,z"
  std::vector<Vec3> way;
  for (std::string_view point : SplitList(Main()->TargetPosition, ';')) {
    const auto at = Split(point, ',');
    // A point without exactly two numbers is left out, which moves the later ones up.
    // "10,20;30;40,50" gives two points.
    if (at.size() == 2) way.push_back(scene.place.OnGround(float(ParseDouble(at[0])), float(ParseDouble(at[1]))));
  }
  return way;
}

Amounts PrizesIn(int row) {  // a row of "common_eventdrop_cfg"
  return ConfigManager::Get<CommonEventDropCfgLoader>()->GetDropItems(row);
}

// A negative number gives a cart back. The quest's own record gets the same count, so change
// today's carts only through here.
void Count(Player& p, int more) {  // counts today's carts
  const int count = Today(p, Counted) += more;
  TaskTimes::Of(p).Put({.task = Main()->TaskID, .times = count});
}

// Hands out all prizes but names only the first three. Each one adds a count and a name, so two
// prizes make four values and the text "cart_home_2". Currencies have negative numbers: -3 becomes
// "capital_3".
void PayOut(Player& p, const Amounts& prizes) {
  constexpr size_t most = 3;  // places for items in the text
  if (prizes.empty()) return;
  Reward(p, prizes);
  std::vector<Variant> told;
  for (const ThingCount& prize : prizes | std::views::take(most)) {
    told.push_back(prize.count);
    told.push_back((prize.thing < 0 ? "capital_" : "name_") + std::to_string(std::abs(prize.thing)));
  }
  p.Notice("cart_home_" + std::to_string(told.size() / 2), told);
}

// Removes a robber for good, so that it doesn't return.
void Forget(Scene& here, const Ref<SceneObject>& robber) {
  FightsIn(here).monsters.erase(robber->id);
  here.Remove(robber);
}

enum class Outcome { Arrived, Lost, Forgotten };  // Forgotten: the server was restarted, which costs the player nothing
// Closes the journey. What depends on the cart and on EscortLevel is read first, because both are
// cleared before the deposit and the prizes are worked out.
void End(Player& p, Outcome outcome) {
  const bool hasArrived = outcome == Outcome::Arrived;
  Journey& journey = p.State<Journey>();
  const int task = Main()->TaskID;
  const bool isRobbed = journey.cart && journey.cart->Get(prop::EscortState) == Robbed;
  auto cart = CartOf(p);
  // Emptying the journey also stops Go, which ends when its cart is no longer the one in Journey.
  const Ref<SceneObject> gone = std::exchange(journey.cart, nullptr);
  const auto robbers = std::exchange(journey.robbers, {});
  if (Ref<Scene> here = gone ? gone->scene.Get() : nullptr) {
    for (auto& robber : robbers) Forget(*here, robber);
    here->Remove(gone);
  }
  p.Set(PropertyList{{"EscortState", 0}, {"EscortID", int64_t(0)}, {"EscortScene", 0}});
  // After a restart of the server the next cart is as good, because players pay for better ones.
  if (outcome != Outcome::Forgotten) p.Set(PropertyList{{"EscortLevel", 0}, {"EscortCount", 0}});
  if (cart) {
    // If no currency was noted, the one from the table is used.
    const int paidWith = std::exchange(journey.paidWith, 0);
    // Only a lost cart costs part of the deposit. With a deposit of 1000 and a FailedReturn of
    // 0.5, 500 come back; fractions are cut off.
    const float share = outcome == Outcome::Lost ? Main()->FailedReturn : 1;
    Give(p, {{paidWith ? CapitalType(paidWith) : DepositIn(*cart), int(float(cart->Deposit) * share)}});
    if (hasArrived) PayOut(p, PrizesIn(isRobbed ? cart->FailedPrize : cart->CompletePrize));
  }
  // The forgotten cart doesn't count for today. The check keeps the count from falling below zero
  // if none was counted today.
  if (outcome == Outcome::Forgotten && Today(p, Counted) > 0) Count(p, -1);
  if (!hasArrived) {
    p.Notice(outcome == Outcome::Lost ? "cart_lost" : "cart_forgotten");
    return Quests(p).GiveUp(task);
  }
  Quests(p).SetProgress(task, 1);
  Quests(p).Finish(task);
}

void CallForHelp(Player& p) {  // tells the player's guild
  if (p.Get(prop::GuildGuid))
    p.Send(CartNeedsHelp{.scene = p.scene->row.id, .owner = p.guid, .name = p.name, .texts = "cart_help,cart_help_go"});
}

// Somebody has defeated the guards. Nobody can attack the cart again.
void Rob(SceneObject& cart, Player& owner, SceneObject* by) {
  cart.Set({{"EscortState", int(Robbed)}, {"Dead", 0}, {"HP", cart.Get(prop::MaxHP)}, {"HPRatio", 100},
      {"CantBeAttack", 1}});
  // A count above zero also keeps HoldUp from sending wolves to a cart that was already robbed.
  owner.Add(prop::EscortRobCount, 1);
  // The blow may not come from a player. Then the owner's notice has an empty name and nobody gets
  // the robber's prize.
  Player* robber = by ? WhoseBlow(cart, by) : nullptr;
  owner.Notice("cart_robbed", {robber ? robber->name : ""});
  auto row = CartOf(owner);
  if (robber && row) Reward(*robber, PrizesIn(row->KillerPrize));
}

// Robbers attack half way, once.
void HoldUp(Scene& here, SceneObject& cart, Player& p) {
  constexpr int PaintedWolf = 6009;
  for (float side : {-5.0f, 5.0f}) {
    Ref<SceneObject> robber = here.Add(PaintedWolf, here.place.OnGround(cart.at.x + side, cart.at.z + 3, cart.at), 0,
        {{"Level", std::max(1, p.Get(prop::Level) - 4)}});
    p.State<Journey>().robbers.push_back(robber);
    Anger(*robber, p, 1);
  }
  // Without this, Go would call for new wolves on each beat until the cart reaches the next point.
  p.Set(prop::EscortRobCount, 1);
  p.Notice("cart_robbers");
  CallForHelp(p);
}
// Drops robbers that have left the scene, then tells whether one of the others is still alive.
// While one is, Go doesn't move the cart.
bool IsHeldUp(Scene& here, Player& p) {  // defeated robbers don't return
  std::erase_if(p.State<Journey>().robbers, [&](auto& robber) {
    const bool isGone = !robber->scene;
    if (isGone) Forget(here, robber);
    return isGone;
  });
  return std::ranges::any_of(p.State<Journey>().robbers, [](auto& robber) { return !robber->Get(prop::Dead); });
}

// Takes the owner, or a member of the same guild, to the cart. Two players without a guild both
// have 0, which doesn't count as the same guild.
void Help(Player& p, int64_t whom) {
  Ref<Player> owner = p.world.accounts.WithGuid(whom);
  const bool isHis = owner.get() == &p;
  if (!owner || (!isHis && (!p.Get(prop::GuildGuid) || p.Get(prop::GuildGuid) != owner->Get(prop::GuildGuid)))) return;
  const Ref<SceneObject> cart = owner->State<Journey>().cart;
  const Ref<Scene> there = cart ? cart->scene.Get() : nullptr;
  if (!there) return isHis ? p.Notice("cart_gone") : p.Notice("cart_no_help", {owner->name});
  // A helper with an escort of their own is refused, while owners can always return to theirs
  // under the other conditions.
  if (!p.scene || p.scene->row.IsVisited() || p.Get(prop::Dead) || (!isHis && p.Get(prop::EscortState) > 0))
    return p.Notice("system_92002147");
  p.Enter(*there, there->FreePlace(cart->at), cart->orient);
}

// Does one beat of the journey. `stage` is the index of the point the cart is heading for, and
// `alone` the seconds it has stood still; both belong to the caller and last from beat to beat.
bool Go(const Ref<SceneObject>& cart, Player& p, size_t& stage, double& alone) {  // false once the journey is over
  // Seconds: after `patience` the cart is lost; after `notices` the player is told that it waits.
  constexpr double patience = 600, notices = 5;
  Ref<Scene> here = cart->scene.Get();
  // Ends without End if the cart has left its scene or the journey already has no cart or another
  // one.
  if (!here || p.State<Journey>().cart != cart) return false;
  const auto way = WayOf(*here);
  if (!Quests(p).IsAccepted(Main()->TaskID)) return End(p, Outcome::Lost), false;  // the player has given up the quest
  if (stage >= way.size()) return End(p, Outcome::Arrived), false;
  // A player who has lost the connection counts as away, even if still in the scene.
  const bool isHere = p.client && p.scene.Get() == here,
             isNear = isHere && glm::distance(p.at, cart->at) <= Main()->MasterDistance;
  // With 7 points the robbers come on the way to way[3]. The player must be near, so the attack
  // waits for one who is behind.
  if (isNear && stage == way.size() / 2 && p.Get(prop::EscortRobCount) == 0) HoldUp(*here, *cart, p);
  // A fight with the robbers counts as time alone too, so the cart is also lost if they live for
  // more than 600 seconds.
  if (isNear && !IsHeldUp(*here, p)) {
    alone = 0;
    Step(*cart, way[stage], 0);
    // Height is ignored, because only the way along the ground matters for reaching a point.
    if (glm::length((cart->at - way[stage]) * Vec3(1, 0, 1)) < 0.8f) ++stage;
  } else {
    // Comparing the time before and after this beat gives the notice just once, when it passes 5
    // seconds, and again only after the cart has moved.
    const double before = std::exchange(alone, alone + Beat);
    if (alone > patience) return End(p, Outcome::Lost), false;
    if (isHere && !isNear && before < notices && alone >= notices) p.Notice("cart_waits");
  }
  // no attacks at the start, at the goal and while the cart waits
  const bool isSafe = !isHere || cart->Get(prop::EscortState) == Robbed || stage < 2 || stage + 1 >= way.size();
  // These properties are set only when they differ, which spares a change on each beat.
  if (cart->Get(prop::CantBeAttack) != int(isSafe)) cart->Set(prop::CantBeAttack, int(isSafe));
  if (cart->Get(prop::TeamID) != p.Get(prop::TeamID))
    cart->Set(prop::TeamID, p.Get(prop::TeamID));  // friends of the player are friends of the cart
  if (cart->Get(prop::GuildGuid) != p.Get(prop::GuildGuid)) cart->Set(prop::GuildGuid, p.Get(prop::GuildGuid));
  if (const int64_t health = cart->Get(prop::HPRatio); p.Get(prop::EscortHP) != health) p.Set(prop::EscortHP, health);
  // The position is passed on only after more than 3 metres, so the player's copy can be a little
  // behind the cart.
  if (glm::distance(Vec3(p.Real(prop::EscortX), 0, p.Real(prop::EscortZ)), cart->at * Vec3(1, 0, 1)) > 3)
    p.Set({{"EscortX", cart->at.x}, {"EscortZ", cart->at.z}});
  return true;
}

// Raises the level of the next cart by one at most. It is refused during an escort and at the
// highest level, so nobody pays for nothing there.
void Look(Player& p, bool isVip) {  // looks for a better cart
  static std::mt19937 chance{FrameTime::NewSeed()};
  const int best = int(ConfigManager::Get<EscortLevelCfgLoader>()->GetData().size()) - 1,
            level = p.Get(prop::EscortLevel);
  if (p.Get(prop::EscortState) > 0 || level >= best) return;
  if (!CartWaitsFor(p)) return p.Notice("cart_gone");
  auto prices = ConfigManager::Get<EscortRefreshCfgLoader>();
  // The price depends on how many looks were taken since the last cart. A price of 0 makes the
  // look free.
  const int need = prices->GetNeedCost(p.Get(prop::EscortCount));
  if (isVip && AllowedByVip(p, ActionType::VIP_TYPE_EXTREME_DART) < 1) return;
  const Amounts price = isVip ? Amounts{{Gold, ConfigManager::Get<EscortMainCfgLoader>()->GetVIPRefreshCost()}}
      : need > 0              ? Amounts{{prices->ItemCost(), need}}
                              : Amounts();
  if (!price.empty() && !Pay(p, price)) return p.Notice("system_91000049");
  Gets(p, "a look for a better cart");
  // A VIP look always succeeds; another one does so for 0 to 3 out of 0 to 9, in 4 of 10 cases. A
  // failed look still raises the count and so may change the next price.
  const bool isBetter = isVip || chance() % 10 < 4;
  p.Set({{"EscortLevel", level + int(isBetter)}, {"EscortCount", p.Get(prop::EscortCount) + 1}});
}
}  // namespace

bool HasCartsToday(Player& p) { return Today(p, Counted) < MostToday(p); }
bool CartWaitsFor(Player& p) {
  auto task = Main() ? FindTask(Main()->TaskID) : nullptr;
  return task && p.Get(prop::Level) >= task->MinJoinLevel && HasCartsToday(p) && AreHours(p.world);
}

// Checks everything that can be known beforehand, then takes the deposit, accepts the quest and
// only then counts and adds the cart.
void BeginEscort(Player& p, const TaskMainCfg& task) {
  auto row = CartOf(p);
  Ref<Scene> here = p.scene.Get();
  if (!row || !here || p.Get(prop::EscortState) > 0 || !CartWaitsFor(p)) return;
  const auto way = WayOf(*here);
  if (way.empty()) return;
  const CapitalType currency = DepositIn(*row);
  const ThingCount deposit = currency == BoundGold ? GoldFor(p, row->Deposit) : ThingCount(currency, row->Deposit);
  if (!HandOver(p, {deposit})) return p.Notice("system_91000049");
  if (!Quests(p).Accept(task.ID)) return p.Error(NotPossibleNow);
  Gets(p, "a cart");
  Count(p, 1);
  Ref<SceneObject> cart = here->Add(row->NPC, way.front(), 0,
      {{"Master", p.name}, {"Owner", p.name}, {"EscortState", int(OnItsWay)}, {"CantBeAttack", 1}, {"MoveSpeed", 2.4f},
          {"Level", p.Get(prop::Level)}, {"TeamID", p.Get(prop::TeamID)}, {"GuildGuid", p.Get(prop::GuildGuid)}});
  FightsIn(*here).monsters.erase(cart->id);  // the cart doesn't fight back
  p.State<Journey>().cart = cart;
  // GoldFor chooses the kind of gold, so the currency really paid is kept here for End to return.
  p.State<Journey>().paidWith = CurrencyOf(deposit.thing);
  // EscortRobCount must start at 0, or the robbers half way would not come.
  p.Set({{"EscortID", cart->id}, {"EscortScene", here->row.id}, {"EscortX", cart->at.x}, {"EscortZ", cart->at.z},
      {"EscortHP", int64_t(100)}, {"EscortMaxHP", int64_t(100)}, {"EscortRobCount", 0}, {"EscortState", 1}});
  ShowEventsOfDay(p);
  // The cart already stands on the first point, so it heads for the second. The lambda is mutable
  // because it keeps the stage and the time alone between beats.
  here->Every(
      Beat, {&p, [cart, &p, stage = size_t(1), alone = 0.0](Scene&) mutable { return Go(cart, p, stage, alone); }});
}

ANSWERS {
  On<HelpCart>([](Player& p, const HelpCart& wish) { Help(p, wish.owner); });
  On<LookForCart>([](Player& p, const LookForCart& wish) { Look(p, wish.isSure); });
  When(ThingOffered, [](Player& p, int thing, Need& need) {
    if (thing != ConfigManager::Get<EscortRefreshCfgLoader>()->ItemCost()) return;
    auto task = Main() ? FindTask(Main()->TaskID) : nullptr;
    if (task && p.Get(prop::Level) < task->MinJoinLevel) need.notYet = "Composite_3";
  });
  When(Deleted, [](Player& p) {
    if (p.State<Journey>().cart) End(p, Outcome::Lost);
  });
  When(StillUnderWay, [](World& world, bool& is) {
    // Both are needed: a state without a cart is left from before a restart and has nothing under
    // way.
    for (auto& [name, p] : world.accounts.AllRoles()) is |= p->Get(prop::EscortState) > 0 && p->State<Journey>().cart;
  });
  When(SceneEntered, [](Player& p) {
    const Ref<SceneObject> cart = p.State<Journey>().cart;
    if (cart && cart->scene.Get() != p.scene.Get())  // later, when the player sees the new place
      p.scene->After(2, {&p, [&p](Scene&) {
        // Asks again after the delay, because the journey may have ended meanwhile.
        if (p.Get(prop::EscortState) > 0) p.Notice("cart_waits");
      }});
    if (!cart && p.Get(prop::EscortState) > 0) End(p, Outcome::Forgotten);
    p.world.Every(20, Watch);
  });
  When(Killed, [](SceneObject& who, SceneObject* by) {
    // The owner's EscortState is 1 as well, so the state alone doesn't tell a cart from its
    // player.
    if (who.Get(prop::EscortState) != OnItsWay || who.configId == 0) return;
    auto* owner = dynamic_cast<Player*>(&MasterOf(who));
    // Only the cart of the current journey can be robbed, not another thing that has the same
    // master.
    if (owner && owner->State<Journey>().cart.get() == &who) Rob(who, *owner, by);
  });
  When(Hurt, [](SceneObject& who, SceneObject&, int64_t) {  // at the first hit
    if (who.configId == 0 || who.Get(prop::EscortState) != OnItsWay || who.Get(prop::HPRatio) < 100) return;
    auto* owner = dynamic_cast<Player*>(&MasterOf(who));
    if (owner) {
      owner->Notice("cart_attacked");
      CallForHelp(*owner);
    }
  });
  When(NewDay, [](Player& p) { TaskTimes::Of(p).Clear(); });
}

}  // namespace sandbox
