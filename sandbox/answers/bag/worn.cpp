/*
 * Decides which places an item may go to, which worn pieces count at the moment, and what they
 * give and look like. PiecesInUse is the shared base: it drops pieces whose time is over and puts
 * the weapon of the highest grade in the hand's place, and both AddWorn and TakeUpBestWeapon build
 * on it. Looks take another path: ShowClothes reads the worn view and prefers a weapon of the
 * fighting style. AddWorn also sets a timer that calls Grow when the next limited piece ends.
 */
#include "sandbox/answers/bag/worn.h"

#include "records/equipment.h"
#include "sandbox/answers/answers.h"
#include "sandbox/answers/bag/may_part.h"
#include "sandbox/answers/fight/strength.h"
#include "sandbox/answers/forge/forged.h"
#include "sandbox/answers/role/growth.h"
#include "sandbox/answers/treasures/treasures.h"
#include "tables/companion_gear.h"
#include "tables/homes.h"
#include "tables/properties.h"
#include "tables/property_texts.h"
#include "tables/roles.h"
#include "tables/runes.h"
#include "tables/souls.h"
#include "tables/tricks.h"

namespace sandbox {

static Row<EquipMainCfg> PieceOf(const Item& thing) { return FindPiece(thing.configId); }

static bool LiesInBags(const Item& thing) { return PieceOf(thing) || GameItemUtil::GetItemMainCfg(thing.configId); }

bool Fits(Player& p, const Item& thing, int view, int slot) {
  auto piece = PieceOf(thing);
  // An item already in one of these two views may move between them. Nothing else gets in, and the
  // slot isn't checked.
  if (view == Fighting || view == AtRest) return thing.view && (thing.view->id == Fighting || thing.view->id == AtRest);
  if (view == Bag || view == Store) return LiesInBags(thing);
  if (view == OfMount)
    return piece && p.Get(prop::Level) >= piece->NeedLevel && GetEquipPos<MountEquipType>(thing.configId) == slot;
  auto isAlone = [&](auto kindOf) {  // true if no other item there shares a bit of its kind
    // An item of kind 0, such as one without a row, doesn't fit. The item now in the slot is
    // ignored, and so is the moved one, so swaps and moves within the box work. Kinds 6 and 4
    // share a bit and clash; 2 and 4 don't.
    return kindOf(thing) > 0 && std::ranges::none_of(p.Bag(view).Items(), [&](auto& worn) {
      return worn.first != slot && worn.second.get() != &thing && (kindOf(*worn.second) & kindOf(thing));
    });
  };
  if (view == SoulBox) {
    auto place = ConfigManager::Get<SoulBoxCfgLoader>()->GetConfig(slot);
    auto row = ConfigManager::Get<SoulMainCfgLoader>()->GetConfig(thing.configId);
    // The comparison of positions works both ways: a life star fits only its own place, and that
    // place takes nothing else.
    return place && p.Get(prop::Level) >= place->OpenLevel && row &&
        (row->Position == LIFE_STAR_POS) == (slot == LIFE_STAR_POS) && isAlone([](const Item& soul) {
      auto row = ConfigManager::Get<SoulMainCfgLoader>()->GetConfig(soul.configId);
      return row ? row->MSType : 0;
    });
  }
  if (view == RuneBox)
    return slot <= OpenRunePlaces(p) && isAlone([](const Item& rune) {
      auto row = ConfigManager::Get<RuneMainCfgLoader>()->GetConfig(rune.configId);
      return row ? row->MSType : 0;
    });
  if (std::ranges::count(std::array<int, 4>{SoulBag, RuneBag, OfBeasts, Pictures}, view))
    return HomeOf(thing.configId) == view;
  if ((view != Worn && view != Weapons) || !piece || p.Get(prop::Level) < piece->NeedLevel ||
      (piece->Prof != 99 && piece->Prof != p.Get(prop::Prof)))
    return false;
  // Here the slot is the weapon type itself. WeaponInUse and TakeUpBestWeapon rely on that to find
  // a weapon's place.
  if (view == Weapons) return piece->EquipType == "Weapon" && piece->WeaponType == slot;
  auto kind = ConfigManager::Get<EquipBoxLoader>()->GetConfigInfo(piece->EquipType);
  return kind && kind->Pos == slot;
}

bool MayPart(Item& piece) {
  auto row = FindPiece(piece.configId);
  return row && !piece.HasGem() && WashedLines::Of(piece).Count() == 0 &&
      !(row->SuitID > 1 && piece.Get(prop::SuitLevel) > 0);
}
int WeaponTypeOf(const Item& weapon) {
  auto piece = FindPiece(weapon.configId);
  return piece ? piece->WeaponType : 0;
}

// Returns the weapon that fits the fighting style: the worn one, or the one that is kept for the style.
static Ref<Item> WeaponInUse(Player& p) {
  constexpr int hand = 1;
  Ref<Item> worn = p.Bag(Worn).At(hand);
  auto style = ConfigManager::Get<TricksMainCfgLoader>()->GetConfig(p.Get(prop::Faction));
  if (!style || (worn && WeaponTypeOf(*worn) == style->WeaponType)) return worn;
  Ref<Item> kept = p.Bag(Weapons).At(style->WeaponType);
  // The result can be null or a weapon of another style, so callers check for both.
  return kept && !HasRunOut(p, *kept) ? kept : worn;
}
std::map<int, Ref<Item>> PiecesInUse(Player& p) {
  constexpr int hand = 1;
  std::map<int, Ref<Item>> pieces(p.Bag(Worn).Items().begin(), p.Bag(Worn).Items().end());
  // The best weapon counts for the player's strength, whatever its style and wherever it is kept. Among equal ones, the
  // one of the current style counts.
  std::vector<Ref<Item>> weapons{WeaponInUse(p), p.Bag(Worn).At(hand)};
  for (auto& [kind, kept] : p.Bag(Weapons).Items()) weapons.push_back(kept);
  std::erase_if(weapons, [&](auto& weapon) { return !weapon || HasRunOut(p, *weapon); });
  // max_element returns the first of equal grades, so the order of the list settles ties. If the
  // weapon in use has grade 5, and the one in hand and a kept one have 7, the one in hand counts.
  const auto best = std::ranges::max_element(weapons, {}, [](auto& weapon) { return GradeOf(*weapon); });
  if (best != weapons.end()) pieces[hand] = *best;
  // Items without a row go too, which lets AddWorn read each row without a test.
  std::erase_if(pieces, [&](auto& each) { return !PieceOf(*each.second) || HasRunOut(p, *each.second); });
  return pieces;
}
void TakeUpBestWeapon(Player& p) {
  constexpr int hand = 1;
  View &worn = p.Bag(Worn), &kept = p.Bag(Weapons);
  const Ref<Item> inHand = worn.At(hand);
  const auto pieces = PiecesInUse(p);
  const auto best = pieces.find(hand);
  if (best == pieces.end() || best->second->view.Get() != &kept) return;
  // An empty hand makes both places equal, so there is no second move below.
  const int from = best->second->slot, home = inHand ? WeaponTypeOf(*inHand) : from;
  // The place is taken by a weapon of that kind that waits for room in the bag.
  if (home != from && kept.At(home)) return;
  // The old weapon first lands where the new one was. With type 1 in hand and the best of type 2,
  // it lands in place 2, and the next line moves it to place 1.
  kept.Exchange(from, worn, hand);
  if (home != from) kept.Exchange(from, kept, home);
}

// Returns the weapon that others see: the one in use, or a plain one of the style.
static int ShownWeapon(Player& p) {
  auto style = ConfigManager::Get<TricksMainCfgLoader>()->GetConfig(p.Get(prop::Faction));
  auto role = ConfigManager::Get<RoleKeyCfgLoader>()->GetConfig(p.Get(prop::RoleKey));
  const Ref<Item> weapon = WeaponInUse(p);
  if (weapon && (!style || WeaponTypeOf(*weapon) == style->WeaponType)) return weapon->configId;
  return style ? style->GiveWeapon : role ? ParseInt(role->ShowWeapon) : 0;
}

// Returns the player's own head, or the same one under a hat: content/tables/outfits/change_head_cfg.tsv.
static int HeadUnder(Player& p, int hat) {
  constexpr int heads = 100;
  auto role = ConfigManager::Get<RoleKeyCfgLoader>()->GetConfig(p.Get(prop::RoleKey));
  // The stored head may already include a hat, and the remainder takes it off again; otherwise
  // hats would add up with each call. This needs hats to add whole hundreds: 203 gives 3, and a
  // new hat of 300 makes it 303.
  const int shown = p.Get(prop::Head) % heads,
            own = shown || !role ? shown : ParseInt(Split(role->ShowHead, ',').front());
  auto piece = FindPiece(hat);
  return own + (piece ? ParseInt(piece->HeadSkinID) : 0);
}

bool HasRunOut(Player& p, const Item& piece) {
  const int64_t until = piece.Get(prop::EnableTime);
  // 0 means no limit. The last moment itself counts as over, so a timer set for exactly that time
  // finds the piece ended.
  return until > 0 && until <= p.world.Now();
}
struct LentPieces {
  using EndsWithServer = void;
  int64_t next = 0;  // when the time of the next worn piece is over
};

int64_t AddWorn(Player& p, Gains& gains) {
  double power = 0;
  int64_t next = 0;
  for (auto& [slot, thing] : PiecesInUse(p)) {
    auto piece = PieceOf(*thing);
    if (const int64_t until = thing->Get(prop::EnableTime); until > 0) next = next > 0 ? std::min(next, until) : until;
    const double share = 1 + ForgedShare(p, slot);
    // Rounding to float before the floor keeps a product like 65.99999999999999 from losing a
    // whole point: it becomes 66.
    for (PropInfo each :
        Unpack({piece->AddProp0, piece->AddProp1, piece->AddProp2, piece->AddProp3, piece->AddProp4, piece->AddProp5}))
      gains.all.push_back({each.propName, std::floor(float(each.propValue * share))});
    power += std::floor(piece->EquipScore * share);
  }
  // Grow leads back here, so a timer is set only if the moment has changed; otherwise each call
  // would add another. Times are in milliseconds, the delay in seconds.
  if (std::exchange(p.State<LentPieces>().next, next) != next && next > 0)
    p.world.After(double(next - p.world.Now()) / 1000, {&p, [&p] { Grow(p); }});
  const std::vector<int64_t> forged = ForgedGains(p);
  gains.Add(forged);
  return int64_t(power) + GameItemUtil::GetFightPowerByPropList(forged);
}

void ShowClothes(Player& p) {
  TellOfPieces(p);
  // Both start at 0, so that a hat or cloth taken off also disappears from the looks.
  std::map<std::string, int> seen{{"Hat", 0}, {"Cloth", 0}};
  for (auto& [slot, thing] : p.Bag(Worn).Items())
    if (auto piece = PieceOf(*thing); piece && seen.contains(piece->EquipType)) seen[piece->EquipType] = piece->ID;
  p.Set({{"Weapon", ShownWeapon(p)}, {"Head", HeadUnder(p, seen["Hat"])}, {"Body", seen["Cloth"]},
      {"Wing", ShownWings(p)}});
  ClothesChanged(p);
}

ANSWERS {
  When(NewRole, [](Player& p) {  // so that new players don't begin unarmed
    constexpr int hand = 1, sword = 20000001, fan = 20000002, fans = 2;
    // ThingMade is raised by hand here, so that the first weapon gets the same treatment as other
    // new things, such as the time limit below.
    if (Ref<Item> weapon = p.Bag(Worn).PutAt(hand, p.Get(prop::Prof) == fans ? fan : sword)) ThingMade(p, *weapon);
  });

  When(ThingMade, [](Player& p, Item& thing) {
    constexpr int64_t Day = 86'400'000;
    auto piece = PieceOf(thing);
    if (piece && piece->IsAddTime) thing.Set(prop::EnableTime, p.world.Now() + Day);
  });
}

}  // namespace sandbox
