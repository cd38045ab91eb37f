/*
 * Improves pieces and gives back what was put into them. Refine and CastSoul raise a level stored
 * on the object that OwnerForGood returns, while WashLines and OpenLine work on the piece from
 * WashedPiece, which may be a weapon that isn't worn. Each of these checks first, then takes the
 * price, then makes the change. New pieces get their random properties from AddLuck and
 * AddWingLuck. WorkedInto goes through the same levels and price tables to add up a refund, so a
 * change in how a step is priced must be made there too.
 */
#include <optional>
#include <ranges>

#include "core/config/system_cfg.h"
#include "properties/forge.h"
#include "properties/wings.h"
#include "records/equipment.h"
#include "records/forge.h"
#include "sandbox/answers/answers.h"
#include "sandbox/answers/bag/worn.h"
#include "sandbox/answers/forge/forged.h"
#include "sandbox/answers/forge/luck.h"
#include "sandbox/answers/role/growth.h"
#include "sandbox/world/bag_moments.h"
#include "sandbox/world/errors.h"
#include "sandbox/world/needs.h"
#include "tables/equipment.h"
#include "tables/forge.h"
#include "tables/formula_parser.h"
#include "tables/property_texts.h"
#include "tables/suits.h"
#include "tables/wing_making.h"

namespace sandbox {

// Refining, which may fail; enchanting, which always succeeds; and rerolling, with random results.

namespace {
bool IsGoodEnough(Player& p, int slot) {
  constexpr int fromRank = 7;
  const auto piece = BestAt(p, slot, &EquipMainCfg::Rank);
  return piece && piece->Rank >= fromRank;
}

// The same as OwnerAt. Returns none if the work would be lost with a lent piece, or if the piece has come there unseen.
ServerObject* OwnerForGood(Player& p, int slot) {
  Ref<Item> worn = p.Bag(Worn).At(slot);
  ServerObject* owner = OwnerAt(p, slot);
  // Being unseen matters only if the work would go into the worn piece itself, not if the owner is
  // another object.
  const bool isUnseen = worn.get() == owner && !p.Bag(Worn).SeenAt(slot);
  return isUnseen || (worn && IsLent(*worn)) ? nullptr : owner;
}

bool HasGem(Player& p, int slot, const ServerObject& owner) {  // a gem that works now; its place may be closed
  for (int groove = 0; groove <= VipGroove; ++groove)
    if (owner.Int("Jewel" + std::to_string(groove)) > 0 && IsOpen(p, slot, groove)) return true;
  return false;
}

// The property that holds the level. TakeWorkOut resets both by these names.
const char* LevelOf(int part) { return part == 2 ? "stone_lvl" : "godw_lvl"; }

void Refine(Player& p, const RefinePiece& wish) {
  const char* name = LevelOf(wish.part);
  ServerObject* owner = OwnerForGood(p, wish.place);
  auto row = ConfigManager::Get<RefineMainCfgLoader>()->GetCfg(wish.place, wish.part);
  auto levels = ConfigManager::Get<RefinePropCfgLoader>();
  const int level = owner ? owner->Int(name) : 0;
  auto step = owner && row ? levels->GetCfg(row->PropList, level) : nullptr;
  // The row of the next level must exist as well, so the last row marks the highest level: with
  // rows 0 to 10, a piece at 10 is refused.
  if (!step || !IsGoodEnough(p, wish.place) || !levels->GetCfg(row->PropList, level + 1))
    return p.Error(NotPossibleNow);
  if (wish.part == 2 && !HasGem(p, wish.place, *owner)) return p.Notice("refine_no_gem");
  Amounts price = AmountsOf(step->Use);
  // Keeping the level is charged only where a failure could lower it.
  const bool isKept = wish.keepsLevel && step->CanFall();
  if (isKept) price.emplace_back(Gold, step->MoneyUse);
  if (!Pay(p, price)) return p.Error(NotPossibleNow);
  const bool succeeds = Succeeds(p, step->SuccessRate);
  // From 6 a success leads to 7 and a failure to 5, or the level stays at 6 if it is kept or the
  // step can't fall.
  if (succeeds) owner->Set(name, level + 1);
  else if (!isKept && step->CanFall()) owner->Set(name, level - 1);
  Grow(p);
  p.Send(PieceRefined{succeeds});
}

std::optional<int> BreathFor(int slot, int level) {  // the price of the next level; none if this place can't be cast
  auto band = ConfigManager::Get<InspiritMainCfgLoader>()->GetCfg(slot, level);
  auto row = band ? ConfigManager::Get<InspiritPropCfgLoader>()->GetCfg(band->PropID) : nullptr;
  if (!row) return std::nullopt;
  return int(FormulaParserManager::CalcFormula({{"Level", float(level)}}, row->Exp));
}
void CastSoul(Player& p, const CastSoulInto& wish) {
  ServerObject* owner = OwnerForGood(p, wish.place);
  const int level = owner ? owner->Get(prop::insp_level) : 0;
  auto next = owner ? ConfigManager::Get<InspiritMainCfgLoader>()->GetCfg(wish.place, level + 1) : nullptr;
  // The price is that of the current level, but the limit checked below is that of the next: at
  // level 4 the formula gets 4, and the row for 5 sets the limit. A cost of -1 stands for no
  // price, so one check refuses all these cases.
  const int cost = next ? BreathFor(wish.place, level).value_or(-1) : -1;
  if (cost < 0 || p.Get(prop::LaoJunSchedule) < next->Limit || p.Get(prop::SprintCoin) < cost)
    return p.Error(NotPossibleNow);
  p.Add(prop::SprintCoin, -cost);
  owner->Set(prop::insp_level, level + 1);
  Grow(p);
}

// ---- rerolling

int FreeWashes() { return ParseInt(SystemValue("ResetEquip", "FreeCount")); }  // for each day

Ref<Item> WashedPiece(Player& p, int place, int weaponType) {  // weapons are found by their kind
  Ref<Item> worn = p.Bag(Worn).SeenAt(place);
  // At place 1 the player may mean another kind of weapon than the worn one. It is looked up in
  // the Weapons bag, where the slot is the kind.
  if (place == 1 && (!worn || WeaponTypeOf(*worn) != weaponType)) worn = p.Bag(Weapons).SeenAt(weaponType);
  return worn && IsLent(*worn) ? nullptr : worn;
}

void WashLines(Player& p, const WashPiece& wish) {
  Ref<Item> thing = WashedPiece(p, wish.place, wish.weaponType);
  if (!thing) return p.Error(NotPossibleNow);
  auto lines = WashedLines::Of(thing);
  // Has at least one entry, because a piece without stored lines still has its first line.
  // Repeated line numbers count once, and those out of range are ignored.
  std::vector<bool> washed(size_t(std::max(1, lines.Count())));
  for (int line : wish.lines)
    if (line >= 0 && line < int(washed.size())) washed[size_t(line)] = true;
  const int kept = int(std::ranges::count(washed, false));
  auto way = ::Wash(wish.way);
  const bool isPlain = way == ::Wash::Gold || way == ::Wash::Material;
  // The free rerolls may have come at midnight; the result is the same.
  if (isPlain && p.Get(prop::wash_count) > 0) way = ::Wash::Free;
  auto costs = ConfigManager::Get<ShopisticaCfgLoader>();
  // The price depends on how many lines are kept. A free reroll looks up the Material row too, but
  // only to learn that such a reroll exists.
  auto price = costs->Find(wish.place, wish.weaponType, way == ::Wash::Free ? ::Wash::Material : way, kept);
  if (!price || kept == int(washed.size())) return p.Error(NotPossibleNow);
  if (way == ::Wash::Free ? p.Get(prop::wash_count) < 1 : !Pay(p, {price->Price()})) return p.Error(NotPossibleNow);
  if (way == ::Wash::Free) p.Add(prop::wash_count, -1);

  auto values = ConfigManager::Get<RestEquipPropCfgLoader>();
  const int group = costs->GetResetEquip(wish.place, wish.weaponType)->front().Rprop;
  const auto properties = values->Properties(group);
  if (lines.Count() == 0) lines.Add({});
  Gets(p, "other lines");
  for (int line = 0; line < lines.Count(); ++line) lines.Set(line, &WashedLines::locked, !washed[size_t(line)]);
  for (int line = 0; line < lines.Count(); ++line) {
    if (washed[size_t(line)]) {
      const int property = OneOf(properties);
      auto bands = values->GetCfgList(group, property);
      // With 8 bands the indexes are 0 to 7: RedStone draws from 6 to 7, OrangeStone from 5 to 7
      // and the other ways from 0 to 7.
      const int best = int(bands->size()) - 1,
                least = way == ::Wash::RedStone ? best - 1
          : way == ::Wash::OrangeStone          ? best - 2
                                                : 0;
      // The lower of two rolls counts, which makes the last bands rarer: with RedStone and 8
      // bands, 7 needs both rolls and comes once in four times. The clamp is for short lists,
      // where the lower limit falls below 0.
      const RestEquipPropCfg& band =
          bands->at(size_t(std::clamp(std::min(Roll(least, best), Roll(least, best)), 0, best)));
      lines.Set(line, &WashedLines::property, property);
      lines.Set(line, &WashedLines::value, Roll(band.ValueMin, band.ValueMax));
    }
  }
  Grow(p);
}

void OpenLine(Player& p, const OpenWashLine& wish) {
  Ref<Item> thing = WashedPiece(p, wish.place, wish.weaponType);
  if (!thing || wish.line != std::max(1, WashedLines::Of(thing).Count()) || wish.line >= OpenWashLine::most)
    return p.Error(NotPossibleNow);
  if (!Pay(p, {GoldFor(p, OpenWashLine::price)})) return p.Error(NotPossibleNow);
  while (WashedLines::Of(thing).Count() <= wish.line) WashedLines::Of(thing).Add({});  // the first one is always there
}

// Materials are sold once the player has a piece that can use them.
void TellNeeds(Player& p, int thing, Need& need) {
  constexpr int places = 8, suits = 112;
  const auto isPaidIn = [thing](
                            const Amounts& price) { return std::ranges::count(price, thing, &ThingCount::thing) > 0; };
  for (auto& [list, levels] : ConfigManager::Get<RefinePropCfgLoader>()->GetData())
    for (const RefinePropCfg& level : levels) {
      if (!isPaidIn(AmountsOf(level.Use))) continue;
      need.Takes(0, Need::Always);
      const auto slots = std::views::iota(1, places + 1);
      if (std::ranges::none_of(slots, [&](int slot) { return IsGoodEnough(p, slot); })) need.notYet = "refine_later";
    }
  for (auto& [step, row] : ConfigManager::Get<ForgingCfgLoader>()->GetData())
    if (isPaidIn(CostOf(row.ConsumeID))) need.Takes(suits, Need::Always);
}

// Rolls the random properties of a new piece, the best ones last.
void AddLuck(Player&, Item& thing) {
  auto piece = FindPiece(thing.configId);
  if (!piece || PieceLuck::Of(thing).Count() > 0) return;
  constexpr int blue = 2;
  int quality = blue;
  for (int count : {piece->BlueProp, piece->VioletProp, piece->OrangeProp, piece->RedProp}) {
    // The quality goes up on each pass, even if the count is 0, so that each count keeps its own
    // list: counts of 1, 0, 2 and 0 draw once from the list for 2 and twice from the list for 4.
    // An empty list is skipped because OneOf needs an entry.
    const auto rolls = ConfigManager::Get<RandomCfgLoader>()->GetConfig(piece->RandomID, quality++);
    for (int i = 0; i < count && !rolls.empty(); ++i) {
      const RandomCfg& roll = OneOf(rolls);
      PieceLuck::Of(thing).Add({.quality = roll.RandomColor, .property = roll.RandomPorp0});
    }
  }
}
// Replaces the random values of wings and leaves other things alone. The function gets both limits
// of a value: new wings roll between them, and TakeWorkOut goes back to the lower one.
void SetWingLuck(Item& thing, int (*choose)(int least, int most)) {
  auto piece = FindPiece(thing.configId);
  auto luck = piece && piece->EquipType == "Wing"
      ? ConfigManager::Get<WingRandomPropCfgLoader>()->GetConfig(piece->RandomProp)
      : nullptr;
  if (!luck) return;
  WingLuck::Of(thing).Clear();
  for (auto [least, most] : luck->Ranges())
    WingLuck::Of(thing).Add({.property = GameItemUtil::GetPropertyType(least),
        .value = choose(GameItemUtil::GetPropertyValue(least), GameItemUtil::GetPropertyValue(most))});
}
void AddWingLuck(Player&, Item& thing) {
  if (WingLuck::Of(thing).Count() == 0) SetWingLuck(thing, [](int least, int most) { return Roll(least, most); });
}
}  // namespace

// What the player gets back when a piece is sold or used up. Failed attempts and rerolls are not refunded.
static Amounts WorkedInto(Item& piece) {
  auto row = FindPiece(piece.configId);
  auto place = row ? ConfigManager::Get<EquipBoxLoader>()->GetConfigInfo(row->EquipType) : nullptr;
  if (!place) return {};
  Amounts work = GemsIn(piece);
  for (int level = piece.Get(prop::SuitLevel); level > 0; --level) work.Add(SuitPrice(piece, level));
  // The first line was never paid for, so 4 lines refund 3.
  if (const int opened = WashedLines::Of(piece).Count() - 1; opened > 0)
    work.Add({BoundGold, opened * OpenWashLine::price});
  // Talent is a real number that is counted down step by step. The 0.01 keeps a rounding remainder
  // from being refunded as one more step.
  if (auto wings = ConfigManager::Get<WingRefineCfgLoader>()->GetConfig(row->Refine))
    for (double talent = piece.Real(prop::WingTalent); talent > 0.01; talent -= TalentStep)
      work.Add(AmountsOf(wings->NeedItem));
  for (int part : {1, 2}) {
    auto list = ConfigManager::Get<RefineMainCfgLoader>()->GetCfg(place->Pos, part);
    // Steps are priced by the level they start from, so a piece at 3 gets back those from 2, 1 and
    // 0. Gold paid to keep a level is not included.
    for (int level = list ? piece.Int(LevelOf(part)) : 0; level-- > 0;)
      if (auto step = ConfigManager::Get<RefinePropCfgLoader>()->GetCfg(list->PropList, level))
        work.Add(AmountsOf(step->Use));
  }
  for (int level = piece.Get(prop::insp_level); level-- > 0;)
    work.Add({BattleBreath, BreathFor(place->Pos, level).value_or(0)});
  return work;
}
void TakeWorkOut(Player& p, Item& piece) {
  // Must come before the reset below, since the refund is worked out from the levels that it
  // clears. The same holds for the talent check.
  const Amounts work = WorkedInto(piece);
  if (work.empty()) return;
  if (piece.Real(prop::WingTalent) > 0)
    SetWingLuck(piece, [](int least, int) { return least; });  // as if never refined
  piece.Set({{LevelOf(1), 0}, {LevelOf(2), 0}, {"insp_level", 0}, {"SuitLevel", 0}, {"WingTalent", 0.0}});
  TellGrade(piece);
  Give(p, work);
}

ANSWERS {
  When(ThingMade, AddLuck);
  When(ThingMade, AddWingLuck);
  When(ThingMade, [](Player&, Item& thing) { TellGrade(thing); });  // set before clients show the new piece
  When(ThingEnded, [](Player& p, Item& thing) { Give(p, WorkedInto(thing)); });
  When(ThingOffered, TellNeeds);
  On<RefinePiece>(Refine);
  On<CastSoulInto>(CastSoul);
  On<WashPiece>(WashLines);
  On<OpenWashLine>(OpenLine);
  When(NewRole, [](Player& p) { p.Set(prop::wash_count, FreeWashes()); });
  When(NewDay, [](Player& p) { p.Set(prop::wash_count, FreeWashes()); });
}

}  // namespace sandbox
