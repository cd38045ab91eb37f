/*
 * Keeps what a couple shares as properties of both players, so a change by one is also written to
 * the other. Each lock's level is repeated as the partner's lover_lol, and the child's step, level
 * and experience stand with both parents. The actions check the tables, take the payment, store
 * the result and call Grow, while the Growing handler turns the stored levels into gains. Box
 * gifts are flags that GiveBox sets and OpenBoxOf clears, with EndDays renewing the daily one. The
 * ThingOffered handler reads the same properties to tell how many of a thing a player can still
 * use.
 */
#include "properties/marriage.h"
#include "records/weddings.h"
#include "sandbox/answers/marriage/couples.h"
#include "sandbox/answers/red_points.h"
#include "sandbox/answers/role/growth.h"
#include "sandbox/answers/talk/letters.h"
#include "sandbox/world/needs.h"
#include "tables/marriage.h"
#include "tables/named.h"

// What a couple has together: a heart lock each, treasure boxes for each other, and children.
namespace sandbox {
namespace {
constexpr int EachTime = 10;  // experience for a stone or a bottle of milk
constexpr int BoxDays = 30, ReadyLock = 20;

// what children learn, and what each lesson gives
const std::map<int, int64_t> Lessons{{2601011, 108200}, {2601021, 105300}, {2601031, 10420}};

// Rounds up: 25 gives 34 / 10 = 3 and 20 gives 29 / 10 = 2. Zero or less gives 0, which happens
// when experience carried over already covers a level.
int Times(int exp) { return std::max(0, exp + EachTime - 1) / EachTime; }  // how many are needed for that experience

// ---- heart locks

void RaiseLock(Player& p) {
  auto levels = ConfigManager::Get<MarryHeartLockCfgLoader>();
  int level = p.Get(prop::love_lock), exp = p.Get(prop::llock_exp) + EachTime;
  auto row = levels->GetItemInfoByID(level);
  // The payment comes last in the condition, so a lock on its last level or without a row costs no
  // stone.
  if (!row || !levels->GetItemInfoByID(level + 1) || !Pay(p, {{ParseInt(row->PropID), 1}}))
    return p.Error(NotPossibleNow);
  // What is left over counts for the next level: 15 and a stone make 25, and if 20 are needed, the
  // lock rises and keeps 5.
  if (exp >= row->UpgradeExp) {
    level += 1;
    exp -= row->UpgradeExp;
  }
  p.Set({{"love_lock", level}, {"llock_exp", exp}});
  Ref<Player> partner = PartnerOf(p);
  // A villager never turns a lock, so theirs follows the player's, and the player gets the shared
  // gains of that level too.
  if (partner && IsOfVillage(*partner)) {
    partner->Set(prop::love_lock, level);
    p.Set(prop::lover_lol, level);
  }
  if (partner) {
    partner->Set(prop::lover_lol, level);
    Grow(*partner);
  }
  Grow(p);
}
// Returns how many stones of each kind the lock needs up to its last level.
std::map<int, int64_t> StonesLeft(Player& p) {
  const auto levels = ConfigManager::Get<MarryHeartLockCfgLoader>();
  std::map<int, int64_t> stones;
  int exp = p.Get(prop::llock_exp);
  // Levels count from 1, and the walk ends at the first ID without a row.
  for (int level = 1; auto row = levels->GetItemInfoByID(level); ++level) {
    // Makes an entry even for levels that are done, so their stones show up with a count of 0. The
    // ThingOffered handler can then say that they aren't needed, instead of not knowing them as
    // stones.
    int64_t& count = stones[ParseInt(row->PropID)];
    if (level < p.Get(prop::love_lock) || !levels->GetItemInfoByID(level + 1)) continue;
    const int times = Times(row->UpgradeExp - exp);
    count += times;
    // Carries the excess on, as RaiseLock does. From 0 with levels that need 25 and 20, the first
    // takes 3 stones and leaves 5, and the second takes Times(15) = 2.
    exp += times * EachTime - row->UpgradeExp;
  }
  return stones;
}
void OpenLock(Player& p) {
  if (p.Get(prop::love_lock) > 0) {  // each player has only one lock
    // Using the thing has cost the player one, so it is handed back.
    Give(p, {{Named::HeartLock, 1}});
    return p.Notice("lock_is_needed_once");
  }
  p.Set({{"love_lock", 1}, {"llock_exp", 0}});
  p.Notice("lock_is_open");
  if (Ref<Player> partner = PartnerOf(p)) {
    partner->Set(prop::lover_lol, 1);
    Grow(*partner);
  }
  Grow(p);
}

// ---- children

void SetChild(Player& p, int step, int level, int exp) {
  // Without a partner only this player's values change. Writing both sides together is what lets
  // either parent feed the child next.
  for (const Ref<Player>& parent : {Ref<Player>(&p), PartnerOf(p)})
    if (parent) {
      parent->Set({{"baby_step", step}, {"baby_level", level}, {"baby_exp", exp}});
      Grow(*parent);
    }
}
bool ComesFree(Player& p, Player& partner) {  // true if the first child needs no basket
  // The lower lock decides: with 20 and 19 the couple still needs a basket.
  return std::min(p.Get(prop::love_lock), partner.Get(prop::love_lock)) >= ReadyLock;
}
void OpenChild(Player& p) {
  Ref<Player> partner = PartnerOf(p);
  if (!partner) return p.Notice("basket_is_for_couples");
  if (p.Get(prop::baby_step) > 0) return p.Error(NotPossibleNow);
  // If the child comes free, the payment isn't tried at all, and a basket in the bag stays there.
  if (!ComesFree(p, *partner) && !Pay(p, {{Named::BabyBasket, 1}})) return p.Notice("system_92002004");
  SetChild(p, 1, 1, 0);
}
void FeedChild(Player& p) {
  auto child = ConfigManager::Get<MarryBabyCfgLoader>()->GetCurrentStepChild(p.Get(prop::baby_step));
  auto levels = child ? ConfigManager::Get<MarryBabyPopCfgLoader>()->GetBabyLevelsList(child->ActiveID) : nullptr;
  // The experience already includes this bottle, though it isn't paid for yet. Nothing is stored
  // before the next condition has passed.
  const int step = p.Get(prop::baby_step), level = p.Get(prop::baby_level), exp = p.Get(prop::baby_exp) + EachTime;
  // The level is tested against the list because it serves as an index below, and milk is taken
  // only when all else holds.
  if (step < 1 || !levels || level < 1 || level > int(levels->size()) || !Pay(p, {{Named::BabyMilk, 1}}))
    return p.Error(NotPossibleNow);
  const int need = (*levels)[size_t(level - 1)].UpgradeExp;
  if (exp < need) return SetChild(p, step, level, exp);
  // The child's next level. After the last one it is grown up, and the next child comes.
  if (level < int(levels->size())) {
    SetChild(p, step, level + 1, exp - need);
  } else {
    // The experience starts at 0 here, so what was left over from the last level isn't passed to
    // the next child.
    SetChild(p, step + 1, 1, 0);
  }
}
int64_t MilkFor(Player& p) {  // until all children are grown up
  int64_t bottles = 0;
  int exp = p.Get(prop::baby_exp);
  const auto children = ConfigManager::Get<MarryBabyCfgLoader>();
  // Before the first child the step is 0, and counting then starts with child 1. Once the step is
  // past the last child, the loop doesn't run and the result is 0.
  const int first = std::max(1, p.Get(prop::baby_step));
  for (int step = first; auto child = children->GetCurrentStepChild(step); ++step)
    for (const MarryBabyPropCfg& level :
        *ConfigManager::Get<MarryBabyPopCfgLoader>()->GetBabyLevelsList(child->ActiveID)) {
      // Only the present child has levels behind it. Later children count from their first.
      if (step == first && level.Level < p.Get(prop::baby_level)) continue;
      const int times = Times(level.UpgradeExp - exp);
      bottles += times;
      exp += times * EachTime - level.UpgradeExp;
    }
  return bottles;
}
void AddChildren(Player& p, Gains& gains) {
  auto children = ConfigManager::Get<MarryBabyCfgLoader>();
  for (int step = 1; step <= p.Get(prop::baby_step); ++step) {
    auto child = children->GetCurrentStepChild(step);
    if (!child) return;
    // The step names the child that is growing now, so the ones before it are grown up. At step 2
    // and level 3, child 1 gives the lessons of all its levels and child 2 those up to level 3.
    const bool hasGrownUp = step < p.Get(prop::baby_step);
    if (auto now = ConfigManager::Get<MarryBabyPopCfgLoader>()->GetChildPropByStepAndLevel(
            child->ActiveID, p.Get(prop::baby_level), hasGrownUp))
      gains.Add(now->addPropList);
    for (const MarryBabyPropCfg& level :
        *ConfigManager::Get<MarryBabyPopCfgLoader>()->GetBabyLevelsList(child->ActiveID))
      if (auto lesson = Lessons.find(ParseInt(level.Skill));
          lesson != Lessons.end() && (hasGrownUp || level.Level <= p.Get(prop::baby_level)))
        gains.Add(std::vector{lesson->second});
  }
}

// ---- boxes

bool HasBox(const Player& p) {
  // The day of purchase counts as the first: a box from day 100 holds through day 129 and is over
  // on day 130. A day of 0 means that there was none.
  return p.Get(prop::lovebox_day) > 0 && p.world.Today() - p.Get(prop::lovebox_day) < BoxDays;
}
constexpr const char* waiting[] = {"lbox_now", "lbox_self", "lbox_get"};  // properties for the three kinds of gifts
void OpenBoxOf(Player& p, int kind) {
  constexpr int daily = 2;
  // The kind can come straight from the client, so its range is tested before it serves as an
  // index. The flag must be 1, which keeps a gift from being taken twice.
  if (kind < 0 || kind > daily || p.Int(waiting[kind]) != 1) return p.Error(NotPossibleNow);
  Give(p, {{Named::BoxGift, 1}});
  auto box = ConfigManager::Get<MarryLoveCfgLoader>()->GetItemInfoByID(1);
  if (kind == daily && box) Give(p, GameItemUtil::AnalyseItemString(box->Item));
  p.Set(waiting[kind], 0);  // set last, because the client then shows the gifts
  ShowGifts(p);
}
void SendFormer(Player& p, int kind) {  // sends a gift that waits before a new one replaces it
  SendEarned(p, "lovebox_gifts", [&] {
    if (p.Int(waiting[kind]) == 1) OpenBoxOf(p, kind);
  });
}
void EndDays(Player& p, int days) {  // sends daily gifts that weren't taken, also for days when the server was off
  constexpr int daily = 2;
  if (p.Get(prop::lovebox_day) < 1) return;
  const int today = p.world.Today();
  SendEarned(p, "lovebox_gifts", [&, day = today - days]() mutable {
    for (; day < std::min(today, p.Get(prop::lovebox_day) + BoxDays); ++day) {
      // The first of these days keeps its flag, as the player may have taken that gift. The flag
      // is set again for each later day, because OpenBoxOf has just cleared it. With 3 days passed
      // on day 105, day 102 is sent if it still waits, and days 103 and 104 in any case.
      if (day > today - days) p.Set(waiting[daily], 1);
      if (p.Int(waiting[daily]) == 1) OpenBoxOf(p, daily);
    }
  });
  // Today's gift becomes ready if the box still runs. Otherwise the flag is cleared.
  p.Set(waiting[daily], int(HasBox(p)));
  ShowGifts(p);
}
void GiveBox(Player& from, Player& to) {
  // These three must come before the flags are set below, since a flag can't show that two gifts
  // wait.
  SendFormer(to, 0);
  SendFormer(from, 1);
  SendFormer(to, 2);
  // The receiver gets a gift at once and a daily one, the giver a single gift of their own. The
  // day stored here starts the 30 days.
  to.Set({{"lovebox_day", to.world.Today()}, {"lbox_now", 1}, {"lbox_get", 1}});
  from.Set({{"lover_lb_day", to.world.Today()}, {"lbox_self", 1}});
  ShowGifts(from);
  ShowGifts(to);
}
void BuyBox(Player& p) {
  Ref<Player> partner = PartnerOrWord(p);
  if (!partner) return;
  auto row = ConfigManager::Get<MarryLoveCfgLoader>()->GetItemInfoByID(1);
  const Amounts price = row ? MoneyIn(row->Coin) : Amounts();
  if (price.empty()) return p.Error(NotPossibleNow);
  // The box is bought for the partner, so it is the partner's box that must have run out, not the
  // buyer's.
  if (HasBox(*partner)) return p.Notice("lovebox_has");
  if (!Pay(p, price)) return p.Notice(CannotPay);
  GiveBox(p, *partner);
  // A villager returns the present, unless the player still has a box that runs.
  if (IsOfVillage(*partner) && !HasBox(p)) GiveBox(*partner, p);
}
}  // namespace

void ShareChild(Player& one, Player& other) {
  const auto childOf = [](const Player& p) {
    return std::array{p.Get(prop::baby_step), p.Get(prop::baby_level), p.Get(prop::baby_exp)};
  };
  // Arrays compare from the first value on, so the step decides before the level and the level
  // before experience: {2, 1, 0} wins over {1, 9, 50}.
  const auto [step, level, exp] = std::max(childOf(one), childOf(other));
  for (Player* parent : {&one, &other}) parent->Set({{"baby_step", step}, {"baby_level", level}, {"baby_exp", exp}});
}
void SendGifts(Player& p) {
  SendEarned(p, "lovebox_gifts", [&] {
    // OpenBoxOf clears each flag as it goes, so a second call finds nothing to send.
    for (int kind = 0; kind < int(std::size(waiting)); ++kind)
      if (p.Int(waiting[kind]) == 1) OpenBoxOf(p, kind);
  });
}
void ShowGifts(Player& p) {
  // Others can't open the page. Their gifts come by letter.
  const bool waits =
      p.Get(prop::lover_id) > 0 && p.Get(prop::lbox_now) + p.Get(prop::lbox_self) + p.Get(prop::lbox_get) > 0;
  constexpr int onMenu = 26001, onTab = 26002;
  for (int point : {onMenu, onTab}) Light(p, point, waits);
}

ANSWERS {
  constexpr int weddings = 45;  // ID of the function
  When(ThingOffered, [](Player& p, int thing, Need& need) {  // players need only one basket and one lock
    if (thing == Named::BabyBasket) {
      Ref<Player> partner = PartnerOf(p);
      // Sets the most that the player can use, which the two lines below read. Their reasons apply
      // only while a basket could still be used.
      need.Takes(weddings, p.Get(prop::baby_step) > 0 ? 0 : 1, "basket_is_needed_once");
      if (need.most > 0 && !partner) need.notYet = "basket_is_for_couples";
      if (need.most > 0 && partner && ComesFree(p, *partner)) need.notYet = "child_comes_free";
    }
    if (thing == Named::HeartLock) need.Takes(weddings, p.Get(prop::love_lock) > 0 ? 0 : 1, "lock_is_needed_once");
    if (thing == Named::BabyMilk) {
      need.Takes(weddings, MilkFor(p), "children_are_grown");
      // The count above already covers the children to come, but before the first one there is
      // nobody to feed.
      if (p.Get(prop::baby_step) < 1) need.notYet = "milk_is_for_children";
    }
    const auto stones = StonesLeft(p);
    // Things that no level of the lock asks for aren't in the map, and this handler leaves their
    // need as it is.
    if (auto its = stones.find(thing); its != stones.end()) need.Takes(weddings, its->second, "lock_is_turned");
  });
  On<RaiseHeartLock>(RaiseLock);
  On<WakeChild>(OpenChild);
  On<RaiseChild>(FeedChild);
  On<BuyLoveBox>(BuyBox);
  On<OpenLoveBox>([](Player& p, const OpenLoveBox& wish) { OpenBoxOf(p, wish.gift); });
  When(ThingUsed, [](Player& p, int thing, int) {
    if (thing == Named::HeartLock) OpenLock(p);
  });
  When(DaysPassed, EndDays);
  When(SceneEntered, StayInTable<MarryHeartLockCfgLoader, prop::lover_lol>);
  When(Growing, [](Player& p, Gains& gains) {
    auto locks = ConfigManager::Get<MarryHeartLockCfgLoader>();
    // A lock gives its owner one list and the partner another, shared one. A level without a row,
    // on either side, adds nothing.
    if (auto own = locks->GetItemInfoByID(p.Get(prop::love_lock)))
      gains.Add(std::vector<int64_t>(own->PropList.begin(), own->PropList.end()));
    if (auto theirs = locks->GetItemInfoByID(p.Get(prop::lover_lol)))
      gains.Add(std::vector<int64_t>(theirs->SharePropList.begin(), theirs->SharePropList.end()));
    AddChildren(p, gains);
  });
}

}  // namespace sandbox
