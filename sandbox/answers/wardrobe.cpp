#include "properties/wardrobe.h"
#include "records/wardrobe.h"

#include "sandbox/answers/answers.h"
#include "sandbox/answers/bag/worn.h"
#include "sandbox/answers/red_points.h"
#include "sandbox/answers/role/gains.h"
#include "sandbox/answers/role/growth.h"
#include "sandbox/world/errors.h"
#include "sandbox/world/needs.h"
#include "tables/equipment.h"
#include "tables/named.h"
#include "tables/tricks.h"
#include "tables/wardrobe.h"

namespace sandbox {

// Costumes: a player who puts a piece into the wardrobe can wear it over other gear. Up to three copies of a piece make
// the player stronger. Further copies turn into taste, which has levels of its own.

namespace {
struct HeldFashion {
  FIELD(ById<int>, weapons);  // by the kind of weapon, because each fighting style has its own
  FIELD(int, cloth);  // the hidden costume; others don't see it
  FIELD(int, wing);
};

Row<EquipMainCfg> FashionOf(int id) {
  constexpr std::array<std::string_view, 4> places{"FashionCloth", "FashionWeapon", "FashionFoot", "FashionWing"};
  auto piece = FindPiece(id);
  return piece && std::ranges::find(places, piece->EquipType) != places.end() ? piece : nullptr;
}
int KindHeld(Player& p) {
  auto style = ConfigManager::Get<TricksMainCfgLoader>()->GetConfig(p.Get(prop::Faction));
  return style ? style->WeaponType : 0;
}
Row<FashionUpgradeExpCfg> TasteLevel(int level) {
  return ConfigManager::Get<FashionUpgradeExpCfgLoader>()->GetConfig(level);
}

void AddFashion(Player& p, Gains& gains) {
  for (const Fashions& own : Fashions::Of(p))
    if (auto piece = FindPiece(own.fashion))
      gains.Add({piece->AddProp0, piece->AddProp1, piece->AddProp2}, float(own.times));
  if (auto level = TasteLevel(p.Get(prop::FashionLevel))) gains.Add(level->Props());
}
void TellFashion(Player& p) {
  Gains gains;
  AddFashion(p, gains);
  std::map<int, float> sums;
  for (const PropInfo& gain : gains.all) sums[gain.propName] += gain.propValue;
  std::vector<PropInfo> given;
  for (auto [property, sum] : sums)
    if (sum > 0) given.push_back({property, sum});
  SetGains(p, given, FashionGains::Record);
  Grow(p);
}
void GainTaste(Player& p, int experience) {
  int level = p.Get(prop::FashionLevel), has = p.Get(prop::FashionExp) + experience;
  while (TasteLevel(level + 1) && has >= TasteLevel(level)->UpgradeExp) has -= TasteLevel(level++)->UpgradeExp;
  auto row = TasteLevel(level);
  p.Set({{"FashionLevel", level}, {"FashionExp", row ? std::min(has, int(row->UpgradeExp)) : has},
      {"FashionUpgradeExp", row ? int(row->UpgradeExp) : 0}});
}
int TasteMissing(Player& p) {  // experience up to the highest taste level; 0 if that is reached
  int level = p.Get(prop::FashionLevel);
  if (!TasteLevel(level + 1)) return 0;
  int missing = -p.Get(prop::FashionExp);
  for (; TasteLevel(level + 1); ++level) missing += int(TasteLevel(level)->UpgradeExp);
  return std::max(1, missing);
}

void ShowHeldFashion(Player& p) {
  auto& held = p.State<HeldFashion>().weapons;
  auto found = held.find(KindHeld(p));
  const int shown = found == held.end() || p.Get(prop::IsShowFashion) < 1 ? 0 : found->second;
  if (p.Get(prop::FashionWeapon) != shown) p.Set(prop::FashionWeapon, shown);
}
void Show(Player& p, const ShowFashion& wish) {
  if (wish.isShown == (p.Get(prop::IsShowFashion) > 0)) return;
  // These clothes belong to the wedding, and not to the wardrobe.
  if (p.Get(prop::FashionCloth) == Named::WeddingClothes) return;
  auto& held = p.State<HeldFashion>();
  p.Set(prop::IsShowFashion, int(wish.isShown));
  auto change = [&](auto property, int& kept) {  // a costume that the player has put on meanwhile stays
    if (!wish.isShown) kept = p.Get(property);
    if (!wish.isShown || p.Get(property) == 0) p.Set(property, !wish.isShown ? 0 : std::exchange(kept, 0));
  };
  change(prop::FashionCloth, held.cloth);
  change(prop::FashionWing, held.wing);
  ShowHeldFashion(p);
}

int TasteOf(Player& p, const Item& thing) {  // 0 if the wardrobe can still use the piece
  auto piece = FindPiece(thing.configId);
  const bool isSpare =
      piece && (piece->EquipType == "FashionMaterial" || Fashions::Find(p, thing.configId)->times >= Fashions::Most);
  return isSpare ? piece->FashionExp : 0;
}
Parts PiecesToGive(Player& p) {
  Parts pieces;
  for (auto& [slot, thing] : p.Bag().Items())
    if (FashionOf(thing->configId) && TasteOf(p, *thing) == 0) pieces.push_back(thing->configId);
  return pieces;
}
void Resolve(Player& p, const ResolveFashions& wish) {
  const int missing = TasteMissing(p);
  if (missing == 0) return p.Notice("taste_highest");
  const std::vector<int> places(wish.things.begin(), wish.things.end());
  for (int place : places) {
    Ref<Item> thing = p.Bag().SeenAt(place);
    if (!thing || TasteOf(p, *thing) < 1 || std::ranges::count(places, place) > 1) return p.Error(NotPossibleNow);
  }
  int worth = 0;
  for (int place : places) {
    if (worth >= missing) break;  // the rest stays in the bag
    worth += TasteOf(p, *p.Bag().At(place));
    p.Bag().Take(place);
  }
  GainTaste(p, worth);
  TellFashion(p);
}
}  // namespace

// Moves a piece from the bag into the wardrobe.
static bool Keep(Player& p, const EquipMainCfg& piece) {
  const int times = Fashions::Find(p, piece.ID)->times;
  if (times >= Fashions::Most || !Pay(p, {{piece.ID, 1}})) return false;
  Fashions::Of(p).Put({.fashion = piece.ID, .times = times + 1});
  TellFashion(p);
  return true;
}

ANSWERS {
  constexpr int onClothes = 16003, clothes = 34, onWings = 16005, wings = 39;
  LightFor(onClothes, clothes, PiecesToGive);
  LightFor(onWings, wings, PiecesToGive);

  When(SceneEntered, StayInTable<FashionUpgradeExpCfgLoader, prop::FashionLevel>);
  When(SceneEntered, [](Player& p) { GainTaste(p, 0); });
  When(Growing, AddFashion);
  // Only pieces for the wardrobe count, because silk gives taste for a lower price.
  When(ThingOffered, [](Player& p, int thing, Need& need) {
    auto piece = FindPiece(thing);
    const int missing = piece ? TasteMissing(p) : 0, each = piece ? std::max(1, piece->FashionExp) : 1;
    if (piece && piece->EquipType == "FashionMaterial")
      need.Takes(clothes, (missing + each - 1) / each, "taste_highest");
    else if (FashionOf(thing))
      need.Takes(piece->EquipType == "FashionWing" ? wings : clothes, Fashions::Most - Fashions::Find(p, thing)->times,
          "fashion_complete");
  });
  When(ClothesChanged, ShowHeldFashion);

  On<WearFashion>([](Player& p, const WearFashion& wish) {
    auto piece = FashionOf(wish.fashion);
    // Clients also offer wings that are still in the bag.
    if (!piece || (!Fashions::Has(p, piece->ID) && (piece->EquipType != "FashionWing" || !Keep(p, *piece))))
      return p.Error(NotPossibleNow);
    if (piece->EquipType == "FashionWeapon") {
      if (piece->WeaponType != KindHeld(p)) return p.Error(NotPossibleNow);
      p.State<HeldFashion>().weapons[piece->WeaponType] = piece->ID;
    }
    Show(p, {.isShown = true});  // the player wants to see it
    p.Set(piece->EquipType, piece->ID);
  });
  On<TakeOffFashion>([](Player& p, const TakeOffFashion& wish) {
    auto piece = FashionOf(wish.fashion);
    if (!piece || p.Int(piece->EquipType) != piece->ID) return p.Error(NotPossibleNow);
    if (piece->EquipType == "FashionWeapon") p.State<HeldFashion>().weapons.erase(piece->WeaponType);
    p.Set(piece->EquipType, 0);
  });
  On<GiveToWardrobe>([](Player& p, const GiveToWardrobe& wish) {
    auto piece = FashionOf(wish.fashion);
    if (!piece || !Keep(p, *piece)) return p.Error(NotPossibleNow);
  });
  On<ResolveFashions>(Resolve);
  On<ShowFashion>(Show);
  When(NewRole, [](Player& p) { p.Set(prop::IsShowFashion, 1); });

  Word("fashion ID [TIMES]: puts a costume into the player's wardrobe", [](Player& p, Args a) {
    auto piece = FashionOf(a.Int(0));
    if (!piece) throw std::runtime_error("there is no fashion " + a.Text(0));
    Fashions::Of(p).Put({.fashion = piece->ID, .times = std::clamp(a.Int(1, 1), 1, Fashions::Most)});
    TellFashion(p);
  });
}

}  // namespace sandbox
