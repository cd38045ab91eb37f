/*
 * Turns what players have worked into their gear into packed properties, grades and the values
 * that clients show. ForgedGains walks over the pieces in use and adds bonuses for the whole gear,
 * while GradeOf runs the same helpers, AddGems, AddStages and AddOwn, on a single piece and leaves
 * out the levels of places. For a player's gains, gems and enchanting come from the object that
 * OwnerAt returns. Levels come from PartLevels, where the row of a slot is at slot - 1, so these
 * rows must exist before ForgedGains or TellOfPieces runs.
 */
#include "properties/forge.h"
#include "sandbox/answers/forge/forged.h"

#include <map>

#include "records/equipment.h"
#include "sandbox/answers/answers.h"
#include "sandbox/answers/bag/worn.h"
#include "sandbox/answers/role/gains.h"
#include "sandbox/answers/role/growth.h"
#include "sandbox/answers/vip/vip.h"
#include "tables/forge.h"
#include "tables/property_texts.h"
#include "tables/suits.h"

namespace sandbox {

ServerObject* OwnerAt(Player& p, int slot) {
  constexpr int hand = 1;
  Ref<Item> piece = p.Bag(Worn).At(slot);
  if (slot != hand) return piece.get();
  // The condition is the whole `||`, so the weapon box also answers when no weapon is worn but one
  // is in use. The plain pointer doesn't keep the object alive, so use it at once.
  return piece || PiecesInUse(p).contains(hand) ? &p.Bag(Weapons) : nullptr;
}

Row<EquipMainCfg> BestAt(Player& p, int slot, int EquipMainCfg::* column) {
  constexpr int hand = 1;
  std::vector<Ref<Item>> pieces{p.Bag(Worn).At(slot)};
  if (slot == hand)
    for (auto& [kind, weapon] : p.Bag(Weapons).Items()) pieces.push_back(weapon);
  Row<EquipMainCfg> best;
  for (const Ref<Item>& piece : pieces) {
    // A piece whose time has run out counts as missing, so a place with nothing else gives null.
    auto row = piece && !HasRunOut(p, *piece) ? FindPiece(piece->configId) : nullptr;
    // On a tie the earlier piece stays, and the worn one comes first in the list: with 5, 7 and 7
    // the second piece wins.
    if (row && (!best || (*row).*column > (*best).*column)) best = row;
  }
  return best;
}

bool IsLent(const Item& piece) {
  auto row = FindPiece(piece.configId);
  return row && row->IsAddTime == 1;
}

Amounts GemsIn(const ServerObject& piece) {
  Amounts gems;
  // Each filled groove gives its own entry, so two equal gems appear twice with a count of 1.
  for (int groove = 0; groove <= VipGroove; ++groove)
    if (const int gem = piece.Int("Jewel" + std::to_string(groove)); gem > 0) gems.emplace_back(gem, 1);
  return gems;
}
Amounts SuitPrice(const Item& piece, int level) {
  auto row = FindPiece(piece.configId);
  auto step = row ? ConfigManager::Get<ForgingCfgLoader>()->GetConfig(row->ForgingID, level) : nullptr;
  return step ? CostOf(step->ConsumeID) : Amounts();
}

// Takes a whole amount, so fractions are cut off before packing. A float holds whole numbers
// exactly only up to 16,777,216.
static int64_t Pack(int property, int64_t amount) { return Pack({property, float(amount)}); }

void TellOfPieces(Player& p) {
  constexpr std::string_view added[] = {"AddProp6", "AddProp7", "AddProp8"};
  auto places = PartLevels::Of(p);
  auto tell = [&](Item& thing, int slot) {
    auto piece = FindPiece(thing.configId);
    if (!piece) return;
    const int64_t own[] = {piece->AddProp0, piece->AddProp1, piece->AddProp2};
    for (int k = 0; k < 3; ++k) {
      // Things in the bag come with slot 0 and get 0, which clears what the place had added while
      // they were worn.
      const int64_t sum =
          slot > 0 ? Pack(GameItemUtil::GetPropertyType(own[k]), int64_t(places[slot - 1].prop[size_t(k)])) : 0;
      if (thing.Long(added[k]) != sum) thing.Set(added[k], sum);
    }
  };
  for (auto& [slot, thing] : p.Bag(Worn).Items()) tell(*thing, slot);
  for (auto& [slot, thing] : p.Bag().Items()) tell(*thing, 0);
  for (int view : {Worn, Weapons, Bag})
    for (auto& [slot, thing] : p.Bag(view).Items()) TellGrade(*thing);
}

bool IsOpen(Player& p, int slot, int groove) {
  const auto piece = BestAt(p, slot, &EquipMainCfg::GemGroove);
  if (!piece) return false;
  // The VIP groove depends on the VIP level alone. With a GemGroove of 2, grooves 0 and 1 are open
  // and 2 is closed.
  return groove == VipGroove ? IsVip(p, piece->VIPGemLevel) : groove >= 0 && groove < piece->GemGroove;
}

// Looks up the row for the place, then the share for its refining level. A missing row at either
// step means no bonus.
static double ShareOfGems(const ServerObject& owner, int slot) {
  constexpr int ofGems = 2;
  auto row = ConfigManager::Get<RefineMainCfgLoader>()->GetCfg(slot, ofGems);
  auto level =
      row ? ConfigManager::Get<RefinePropCfgLoader>()->GetCfg(row->PropList, owner.Get(prop::stone_lvl)) : nullptr;
  return level ? level->Prop : 0;
}
static Row<InspiritPropCfg> StageOf(const ServerObject& owner, int slot) {
  auto band = ConfigManager::Get<InspiritMainCfgLoader>()->GetCfg(slot, owner.Get(prop::insp_level));
  return band ? ConfigManager::Get<InspiritPropCfgLoader>()->GetCfg(band->PropID) : nullptr;
}
// Adds the properties of enchanting. The first one opens with the second stage.
static void AddStages(std::vector<int64_t>& gains, const ServerObject& owner, int slot) {
  // Rank 1 adds nothing and rank 3 adds entries 0 and 1; the size check keeps a high rank within
  // the list.
  if (auto stage = StageOf(owner, slot))
    for (int i = 0; i + 2 <= stage->Rank && i < int(stage->suitProp.size()); ++i)
      gains.push_back(ParseLong(stage->suitProp[size_t(i)]));
}

// A gem in a closed groove stays there but adds nothing. The share is applied before cutting to a
// whole number: 50 with a share of 0.25 gives 62.
static void AddGems(std::vector<int64_t>& gains, const ServerObject& owner, int slot, auto isOpen) {
  for (int groove = 0; groove <= VipGroove; ++groove)
    if (auto gem = GameItemUtil::GetItemMainCfg(owner.Int("Jewel" + std::to_string(groove))); gem && isOpen(groove))
      for (int64_t packed : {gem->AddProp0, gem->AddProp1, gem->AddProp2})
        gains.push_back(Pack(GameItemUtil::GetPropertyType(packed),
            int64_t(GameItemUtil::GetPropertyValue(packed) * (1 + ShareOfGems(owner, slot)))));
}
static void AddOwn(std::vector<int64_t>& gains, Item& piece) {
  for (const WashedLines& line : WashedLines::Of(piece)) gains.push_back(Pack(line.property, line.value));
  for (const WingLuck& roll : WingLuck::Of(piece)) gains.push_back(Pack(roll.property, roll.value));
  // Goes in as it stands because it is packed already, unlike the two kinds above.
  for (const PieceLuck& luck : PieceLuck::Of(piece)) gains.push_back(luck.property);
}

int GradeOf(Item& piece) {
  auto row = FindPiece(piece.configId);
  if (!row) return 0;
  auto place = ConfigManager::Get<EquipBoxLoader>()->GetConfigInfo(row->EquipType);
  // The slot follows from the kind of piece, not from where it lies, so moving the piece doesn't
  // change its grade.
  const int slot = place ? place->Pos : 0;
  std::vector<int64_t> gains;
  Player* owner = piece.Holder();
  // Without a holder, a gem in the VIP groove doesn't count.
  const bool isVip = owner && IsVip(*owner, row->VIPGemLevel);
  AddGems(gains, piece, slot, [isVip](int groove) { return groove != VipGroove || isVip; });
  AddStages(gains, piece, slot);
  AddOwn(gains, piece);
  const double share = 1 + SmithyShare(slot, piece.Get(prop::godw_lvl), piece.Get(prop::insp_level));
  return int(row->EquipScore * share) + GameItemUtil::GetFightPowerByPropList(gains);
}
void TellGrade(Item& piece) {
  // Only Grade is compared, so FightPower must always be set together with it.
  if (const int grade = GradeOf(piece); grade != piece.Get(prop::Grade))
    piece.Set({{"Grade", grade}, {"FightPower", int64_t(grade)}});
}

std::vector<int64_t> ForgedGains(Player& p) {
  std::vector<int64_t> gains;
  std::map<std::pair<int, int>, int> suits;
  int stars = 0, levels = 0;
  auto places = PartLevels::Of(p);
  for (auto& [slot, thing] : PiecesInUse(p)) {
    auto piece = FindPiece(thing->configId);
    stars += piece->Star;
    levels += places[slot - 1].level;
    const int64_t own[] = {
        piece->AddProp0, piece->AddProp1, piece->AddProp2, piece->AddProp3, piece->AddProp4, piece->AddProp5};
    // The gains of a place have no type of their own: number k raises whatever property the piece
    // has at k.
    for (int k = 0; k < 6; ++k)
      gains.push_back(Pack(GameItemUtil::GetPropertyType(own[k]), int64_t(places[slot - 1].prop[size_t(k)])));
    AddGems(gains, *OwnerAt(p, slot), slot, [&](int groove) { return IsOpen(p, slot, groove); });
    AddStages(gains, *OwnerAt(p, slot), slot);
    // Reads the piece itself rather than its owner, so weapons don't share these through the box.
    AddOwn(gains, *thing);
    // Suit and level together form the key: three pieces at level 1 and two at level 2 count as 3
    // and 2, not as 5.
    if (piece->SuitID && thing->Get(prop::SuitLevel)) ++suits[{piece->SuitID, thing->Get(prop::SuitLevel)}];
  }
  // Smaller steps add up with larger ones: four pieces get the rows for 2 and for 4, but not the
  // one for 6.
  for (auto& [suit, count] : suits)
    if (auto rows = ConfigManager::Get<EquipSuitCfgLoader>()->GetConfig(suit.first, suit.second))
      for (const EquipSuit& row : *rows)
        if (row.SuitCount <= count)
          for (int64_t packed : row.Props()) gains.push_back(packed);
  if (auto row = ConfigManager::Get<TotalStarCfgLoader>()->GetConfigByNowLevel(stars))
    gains.insert(gains.end(), row->PropList.begin(), row->PropList.end());
  if (auto row = ConfigManager::Get<TotalUpgradeCfgLoader>()->GetConfigByNowLevel(levels))
    gains.insert(gains.end(), row->PropList.begin(), row->PropList.end());
  std::erase(gains, 0);
  return gains;
}

double ForgedShare(Player& p, int slot) {
  ServerObject* owner = OwnerAt(p, slot);
  return owner ? SmithyShare(slot, owner->Get(prop::godw_lvl), owner->Get(prop::insp_level)) : 0;
}

}  // namespace sandbox
