/*
 * Applies the effects of items that players use, rolls the contents of boxes, and fills jades with
 * experience. A request goes to Use, which makes all checks, lowers the count to what is of use,
 * takes gold and items, and hands over to Work; ThingUsed then informs other features. Work gives
 * each effect of the item's row, and adds what boxes held to OpenedChests in the player's state
 * until TellOpened shows it. Jades don't take this path: they fill when monsters fall, and their
 * full ones are counted anew whenever one changes, comes or leaves.
 */
#include "properties/role.h"
#include "records/buffs.h"
#include "records/gains.h"
#include "records/things.h"
#include "sandbox/answers/answers.h"
#include "sandbox/answers/bag/boxes.h"
#include "sandbox/answers/fight/at_ease.h"
#include "sandbox/answers/fight/buffs.h"
#include "sandbox/answers/fight/felled.h"
#include "sandbox/answers/fight/strength.h"
#include "sandbox/answers/forge/luck.h"
#include "sandbox/answers/tasks/quests.h"
#include "sandbox/world/bag_moments.h"
#include "tables/drops.h"
#include "tables/equipment.h"
#include "tables/named.h"
#include "tables/npcs.h"
#include "tables/properties.h"
#include "tables/property_texts.h"
#include "tables/rules.h"

namespace sandbox {

// Using items. Their effects stand in "item_main_cfg". Features with more effects use When(ThingUsed, ...).

static bool HasPoints(const Player& p, int need) {
  // One number holds both the property and the points needed. A need of 0, or of an unknown
  // property, is met. Points come from two properties, the second with Add after its name, so 40
  // and 15 meet a need of 55.
  const auto row =
      need > 0 ? ConfigManager::Get<RolePropCfgLoader>()->GetConfigInfo(GameItemUtil::GetPropertyType(need)) : nullptr;
  return !row || p.Int(row->Property) + p.Int(row->Property + "Add") >= GameItemUtil::GetPropertyValue(need);
}
// Boxes give no gear that the player can't wear yet, if there is anything else.
static bool CanWearAll(const Player& p, const DropListCfg& entry) {
  // One piece that is too high rules out the whole entry. Things that aren't gear never do.
  return std::ranges::none_of(entry.dropItems, [&](const DropItem& item) {
    const auto piece = FindPiece(item.ItemID);
    return piece &&
        (piece->NeedLevel > p.Get(prop::Level) || !HasPoints(p, piece->NeedProp0) || !HasPoints(p, piece->NeedProp1));
  });
}
// Each list of the drop is rolled on its own, and equal items are added up, so an item appears
// only once in the result. An unknown drop throws, while a list without entries is skipped.
Amounts OpenBox(Player& p, int drop) {
  std::mt19937& chance = BoxRandom();
  std::map<int, int> won;
  auto lists = ConfigManager::Get<DropMainCfgLoader>()->GetConfig(drop);
  if (!lists) throw std::runtime_error("drop_main_cfg has no " + std::to_string(drop));
  for (const DropMainCfg& list : *lists) {
    auto entries = ConfigManager::Get<DropListCfgLoader>()->GetConfig(list.ListID);
    if (!entries) continue;
    std::vector<const DropListCfg*> his;
    for (const DropListCfg& entry : *entries)
      if (entry.Prof == 0 || entry.Prof == p.Get(prop::Prof)) his.push_back(&entry);
    // Entries are removed only if a wearable one remains. Otherwise the list would become empty
    // and the box would give nothing from it.
    if (std::ranges::any_of(his, [&](auto* entry) { return CanWearAll(p, *entry); }))
      std::erase_if(his, [&](auto* entry) { return !CanWearAll(p, *entry); });
    // ListProp is a chance from 0 to 1, rolled anew each time: with 4 cycles and 0.25, one win is
    // expected on average. A win gives all items of one entry, picked at random. A CyclesNum of 0
    // still rolls once.
    for (int time = 0; time < std::max(1, list.CyclesNum) && !his.empty(); ++time)
      if (std::uniform_real_distribution()(chance) < list.ListProp)
        for (const DropItem& item : his[chance() % his.size()]->dropItems) won[item.ItemID] += item.Count;
  }
  return {won.begin(), won.end()};
}

// Food and potions: restores health or energy.
static void Refresh(Player& p, const ItemMainCfg& thing, int64_t amount) {
  const std::string& property = thing.PropName;
  const bool isHealth = property == prop::HP;
  // Only what is missing is restored: at 900 of 1000, a potion of 300 gives 100.
  const int64_t before = p.Long(property), most = int64_t(Total(p, isHealth ? "MaxHP" : "MaxMP")),
                gained = std::min(amount, most - before);
  if (gained < 1) return;
  Gets(p, "new strength");
  if (isHealth) {
    p.Send(GainsHealth{gained});  // sent first, because clients show nothing once health is full
    Gain(p, gained);
  } else {
    p.Send(GainsEnergy{gained});
    p.Set(property, before + gained);
  }
  p.Notice("refreshed_" + property, {std::to_string(gained), "name_" + std::to_string(thing.ID)});
}
// How many of `count` to use. Stops when health or energy is full, unless a quest asks for the item.
static int Wanted(Player& p, const ItemMainCfg& thing, int count) {
  // An item with any other effect is used as often as the player wants, even at full health.
  const bool onlyRefreshes = (thing.PropName == "HP" || thing.PropName == "MP") && thing.OfferExp == 0 &&
      thing.BufferID == 0 && thing.DropIndex == 0;
  if (!onlyRefreshes || thing.PropValue < 1 || IsToBeUsed(p, thing.ID)) return count;
  const int64_t missing = std::max<int64_t>(0, int64_t(Total(p, "Max" + thing.PropName)) - p.Long(thing.PropName));
  // Rounded up, so that the last potion may be used in part: if 250 are missing, potions of 100
  // give (250 + 99) / 100 = 3. If nothing is missing the result is 0, and Use refuses.
  return int(std::min<int64_t>(count, (missing + thing.PropValue - 1) / thing.PropValue));
}
// At least 1, because CupsLeft divides by it.
static int64_t SecondsOf(int buff) { return std::max(1, FindRule(buff)->Int("Seconds")); }
// Returns the whole cups that are left of another strength of this potion, which it replaces.
static Amounts CupsLeft(Player& p, int buff) {
  Amounts cups;
  for (const Buffs& running : Buffs::Of(p)) {
    // The same strength isn't paid back, since Strengthen adds its remaining time to the new one.
    if (running.buff == buff || !TakesThePlaceOf(buff, running.buff)) continue;
    // Milliseconds become seconds and then whole cups: 1500 seconds left of cups of 600 seconds
    // give 2 cups back, and the last 300 seconds are lost.
    const int64_t left = (running.start + running.duration - p.world.Now()) / 1000 / SecondsOf(running.buff);
    for (auto& [id, thing] : ConfigManager::Get<ItemMainCfgLoader>()->GetData())
      if (thing.BufferID == running.buff && left > 0) {
        // Several items may carry the same buff. The first one found stands for the cup, and going
        // on would give the cups more than once.
        cups.Add({id, left});
        break;
      }
  }
  return cups;
}
// Several cups add up their time.
static void Strengthen(Player& p, int buff, double seconds) {
  // Counted before AddBuff, while the buff that gives way is still among the player's buffs.
  Give(p, CupsLeft(p, buff));
  const auto running = Buffs::Find(p, &Buffs::buff, buff);
  // In milliseconds, unlike the seconds of the new cups: 120,000 left and a cup of 600 seconds
  // make 720 seconds.
  const int64_t left = running ? running->start + running->duration - p.world.Now() : 0;
  AddBuff(p, buff, seconds + double(std::max<int64_t>(0, left)) / 1000);
  Gets(p, "a blessing");
}

// The player's choice is a place in this list, counted from 0.
static std::vector<DropItem> ChoicesIn(const ItemMainCfg& thing) {
  std::vector<DropItem> choices;
  GameItemUtil::SerializeItemString(thing.CustomArgs, choices);
  return choices;
}

// What was in the latest chests. It is shown later, because the window would cover a fight, and the next one of an
// auto-fight.
struct OpenedChests {
  using EndsWithServer = void;
  // The chest opened last; 0 means that no TellOpened is due.
  int latest = 0;
  // Counts by item, added up over all chests since the last message.
  std::map<int, int64_t> things;
};
static void TellOpened(Player& p) {
  // Emptying the state sets latest back to 0, so the next chest asks for a new message.
  const OpenedChests opened = std::exchange(p.State<OpenedChests>(), {});
  const Amounts things(opened.things.begin(), opened.things.end());
  p.Send(OpensBox{.box = std::to_string(opened.latest), .things = things.Text()});
}

// The items are already gone when this runs, so whatever could refuse them belongs in Use. The
// effects don't exclude each other, and each one counts for all items used.
static void Work(Player& p, const ItemMainCfg& thing, int count, int choice) {
  constexpr int isChoice = 12;
  if (thing.CapitalType > 0) Give(p, {{CapitalType(thing.CapitalType), thing.CapitalValue * count}});
  if (thing.PropName == "HP" || thing.PropName == "MP") Refresh(p, thing, int64_t(thing.PropValue) * count);
  else if (!thing.PropName.empty()) {
    p.Add(thing.PropName, int64_t(thing.PropValue) * count);
    Gets(p, thing.PropName);
  }
  if (thing.OfferExp > 0) GainExperience(p, int64_t(thing.OfferExp) * count);
  if (Ref<RuleCfg> buff = thing.BufferID > 0 ? FindRule(thing.BufferID) : nullptr)
    Strengthen(p, thing.BufferID, count * std::max(1.0, ParseDouble(buff->GetProp("Seconds"))));
  if (thing.CustomType == isChoice) {
    // Use has checked the range of the choice; at() would throw otherwise, after the item was
    // taken.
    const DropItem chosen = ChoicesIn(thing).at(size_t(choice));
    Reward(p, {{chosen.ItemID, int64_t(chosen.Count) * count}});
  }
  if (thing.DropIndex > 0) {
    std::map<int, int64_t> won;
    // Every box is rolled separately, but the player gets the sum in one go.
    for (int i = 0; i < count; ++i)
      for (auto [item, number] : OpenBox(p, thing.DropIndex)) won[item] += number;
    Give(p, Amounts(won.begin(), won.end()));
    OpenedChests& opened = p.State<OpenedChests>();
    // Must be read before latest is set below. Only the first chest asks for the message, and
    // later ones just add to it.
    const bool isToldLater = opened.latest > 0;
    opened.latest = thing.ID;
    for (auto [item, number] : won) opened.things[item] += number;
    if (!isToldLater) AfterHunt(p, TellOpened);
  }
}

// The order matters: all refusals come before Pay, so a refused item costs neither gold nor the
// item itself. Take comes before Work, so gains can use a place that becomes free.
static void Use(Player& p, View& bag, int slot, int count, int choice) {
  Ref<Item> thing = bag.At(slot);
  if (!thing || thing->KnownAmount() < 1) return;  // the item came there after the player's tap
  auto row = GameItemUtil::GetItemMainCfg(thing->configId);
  if (!row) return p.Error(NotPossibleNow);  // such as learned skills
  if (row->IsUse != 1 || p.Get(prop::Level) < row->NeedLevel) return p.Error(NotPossibleNow);
  if (FindPiece(thing->configId)) return p.Error(NotPossibleNow);  // gear is worn, not used
  if (row->PropName == "HP" && p.Get(prop::Dead)) return p.Notice("too_late_for_potions");
  constexpr int isChoice = 12;
  if (row->CustomType == isChoice && (choice < 0 || size_t(choice) >= ChoicesIn(*row).size())) return;
  if (count > thing->Amount()) return;
  if (row->PropName == "Density") return p.Error(NotPossibleNow);  // gifts for a friend, whom the player chooses first
  if (!row->ExpJadeInfoList.empty()) return p.Error(NotPossibleNow);  // handled by UseFullJade
  // Can only lower the count, so the check against the amount above still holds.
  count = Wanted(p, *row, count);
  // This also stops a count of 0 or less sent by the client, before it reaches Pay and Take.
  if (count < 1) return p.Notice("not_needed_" + row->PropName);
  std::string refusal;
  // Other features may refuse the item here by filling in the name of a notice.
  ThingTried(p, thing->configId, refusal);
  if (!refusal.empty()) return p.Notice(refusal);
  if (!Pay(p, {{Gold, int64_t(row->UseNeedGold) * count}})) return p.Error(NotPossibleNow);
  if (!bag.Take(slot, count)) return;
  Work(p, *row, count, choice);
  ThingUsed(p, thing->configId, count);
}

static bool IsFull(const Item& jade) { return jade.Get(prop::CurExp) >= jade.Get(prop::MaxExp); }
// Jades fill one after the other, since this returns the first that isn't full.
static Ref<Item> JadeToFill(Player& p) {
  for (auto& [slot, thing] : p.Bag().Items())
    if (thing->configId == Named::JadeOfExperience && !IsFull(*thing)) return thing;
  return nullptr;
}
static void CountFullJades(Player& p) {  // the button for them does nothing below that level
  constexpr int fromLevel = 55;
  int full = 0;
  if (p.Get(prop::Level) >= fromLevel)
    for (auto& [slot, thing] : p.Bag().Items()) full += thing->configId == Named::JadeOfExperience && IsFull(*thing);
  // This runs after each monster that fills a jade, so the property is touched only when the
  // number changes.
  if (full != p.Get(prop::ExpJadeRed)) p.Set(prop::ExpJadeRed, full);
}

ANSWERS {
  On<UseThing>([](Player& p, const UseThing& wish) {
    Use(p, p.Bag(wish.bag), wish.thing, wish.count.value_or(1), wish.choice.value_or(0));
  });
  On<UseThings>([](Player& p, const UseThings& wish) {
    Use(p, p.Bag(wish.bag), wish.thing, wish.count, wish.choice.value_or(0));
  });

  // A jade collects experience from fights until it is full.
  When(ThingMade, [](Player&, Item& thing) {
    // New jades start at 0 of 20,000. IsFull compares these two values.
    if (thing.configId == Named::JadeOfExperience) thing.Set({{"CurExp", int64_t(0)}, {"MaxExp", int64_t(20'000)}});
  });
  When(BroughtDown, [](Player& p, SceneObject& who, double share) {
    Ref<Item> jade = JadeToFill(p);
    auto kind = jade ? FindNpc(who.configId) : nullptr;
    if (!kind || kind->Exp <= 0) return;
    // At least 1, even for a small share of a weak monster: 3 experience at a share of 0.25 would
    // otherwise round down to 0.
    const int64_t learned = std::max<int64_t>(1, int64_t(double(kind->Exp) * share));
    // What goes beyond the maximum is lost and doesn't pass to the next jade: 19,990 and 30 make
    // 20,000.
    jade->Set(prop::CurExp, std::min(jade->Get(prop::MaxExp), jade->Get(prop::CurExp) + learned));
    CountFullJades(p);
  });
  When(ThingLeft, [](Player& p, int thing) {
    if (thing == Named::JadeOfExperience) CountFullJades(p);
  });
  When(ThingCame, [](Player& p, int thing) {
    if (thing == Named::JadeOfExperience) CountFullJades(p);
  });
}

}  // namespace sandbox
