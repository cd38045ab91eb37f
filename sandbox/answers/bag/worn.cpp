#include "sandbox/answers/bag/worn.h"

#include "sandbox/answers/answers.h"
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

static bool LiesInBags(const Item& thing) {
  return PieceOf(thing) || GameItemUtil::GetItemMainCfg(thing.configId);
}

bool Fits(Player& p, const Item& thing, int view, int slot) {
  constexpr int Fighting = 16, Allies = 17;
  auto piece = PieceOf(thing);
  if (view == Fighting || view == Allies) return thing.view && (thing.view->id == Fighting || thing.view->id == Allies);
  if (view == Bag || view == Store) return LiesInBags(thing);
  if (view == OfMount)
    return piece && p.Int("Level") >= piece->NeedLevel && GetEquipPos<MountEquipType>(thing.configId) == slot;
  auto isAlone = [&](auto kindOf) {  // no other there shares a bit of its kind
    return kindOf(thing) > 0 && std::ranges::none_of(p.Bag(view).Items(), [&](auto& worn) {
      return worn.first != slot && worn.second.get() != &thing && (kindOf(*worn.second) & kindOf(thing));
    });
  };
  if (view == SoulBox) {
    constexpr int placeOfStar = 7;
    auto place = ConfigManager::Get<SoulBoxCfgLoader>()->GetConfig(slot);
    auto row = ConfigManager::Get<SoulMainCfgLoader>()->GetConfig(thing.configId);
    return place && p.Int("Level") >= place->OpenLevel && row &&
        (row->Position == placeOfStar) == (slot == placeOfStar) && isAlone([](const Item& soul) {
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
  if ((view != Worn && view != Weapons) || !piece || p.Int("Level") < piece->NeedLevel ||
      (piece->Prof != 99 && piece->Prof != p.Int("Prof")))
    return false;
  if (view == Weapons) return piece->EquipType == "Weapon" && piece->WeaponType == slot;
  auto kind = ConfigManager::Get<EquipBoxLoader>()->GetConfigInfo(piece->EquipType);
  return kind && kind->Pos == slot;
}

int WeaponTypeOf(const Item& weapon) {
  auto piece = FindPiece(weapon.configId);
  return piece ? piece->WeaponType : 0;
}

static std::map<std::string, int64_t> StrengthOf(const EquipMainCfg& piece) {  // by property
  std::map<std::string, int64_t> strength;
  for (int64_t packed :
      {piece.AddProp0, piece.AddProp1, piece.AddProp2, piece.AddProp3, piece.AddProp4, piece.AddProp5})
    if (auto property = ConfigManager::Get<RolePropCfgLoader>()->GetConfigInfo(GameItemUtil::GetPropertyType(packed)))
      strength[property->Property] += GameItemUtil::GetPropertyValue(packed);
  return strength;
}

// What he holds goes with his fighting style: the worn weapon, the one he keeps for that style, or a plain one.
static int HeldWeapon(Player& p, int worn) {
  auto style = ConfigManager::Get<TricksMainCfgLoader>()->GetConfig(p.Int("Faction"));
  auto role = ConfigManager::Get<RoleKeyCfgLoader>()->GetConfig(p.Int("RoleKey"));
  if (!style) return worn || !role ? worn : ParseInt(role->ShowWeapon);
  auto piece = FindPiece(worn);
  if (piece && piece->WeaponType == style->WeaponType) return worn;
  auto& kept = p.Bag(Weapons).Items();
  auto found = kept.find(style->WeaponType);
  return found == kept.end() ? style->GiveWeapon : found->second->configId;
}

// His own head, or the same one under a hat: outfits/change_head_cfg.tsv.
static int HeadUnder(Player& p, int hat) {
  constexpr int heads = 100;
  auto role = ConfigManager::Get<RoleKeyCfgLoader>()->GetConfig(p.Int("RoleKey"));
  const int shown = p.Int("Head") % heads, own = shown || !role ? shown : ParseInt(Split(role->ShowHead, ',').front());
  auto piece = FindPiece(hat);
  return own + (piece ? ParseInt(piece->HeadSkinID) : 0);
}

bool HasRunOut(Player& p, const Item& piece) {
  const int64_t until = piece.Long("EnableTime");
  return until > 0 && until <= p.world.Now();
}
struct LentPieces {
  int64_t next = 0;  // when one of those that he wears gives nothing more
};

void Dress(Player& p) {
  int64_t next = 0;
  std::map<std::string, int> seen{{"Weapon", 0}, {"Hat", 0}, {"Cloth", 0}, {"Wing", 0}};
  std::map<std::string, int64_t> strength;
  int64_t power = 20 * p.Int("Level") + PowerOfGrowth(p);
  for (auto& [slot, thing] : p.Bag(Worn).Items()) {
    auto piece = PieceOf(*thing);
    if (!piece) continue;
    if (auto place = seen.find(piece->EquipType); place != seen.end()) place->second = piece->ID;
    if (HasRunOut(p, *thing)) continue;
    if (const int64_t until = thing->Long("EnableTime"); until > 0) next = next > 0 ? std::min(next, until) : until;
    const double share = 1 + ForgedShare(p, slot);
    for (auto& [property, amount] : StrengthOf(*piece)) strength[property] += int64_t(double(amount) * share);
    power += int64_t(piece->EquipScore * share);
  }
  TellWhatPlacesAdd(p);
  const std::vector<int64_t> forged = ForgedGains(p);
  for (int64_t packed : forged)
    if (auto property = ConfigManager::Get<RolePropCfgLoader>()->GetConfigInfo(GameItemUtil::GetPropertyType(packed)))
      strength[property->Property] += GameItemUtil::GetPropertyValue(packed);
  power += GameItemUtil::GetFightPowerByPropList(forged);
  p.Set({{"Weapon", HeldWeapon(p, seen["Weapon"])}, {"Head", HeadUnder(p, seen["Hat"])}, {"Body", seen["Cloth"]},
      {"Wing", ShownWings(p, seen["Wing"])}, {"FightPower", power}, {"TotalAtkAdd", strength["Atk"]},
      {"TotalDefAdd", strength["Def"]}, {"TotalMaxHPAdd", strength["MaxHP"]}, {"TotalMaxMPAdd", strength["MaxMP"]}});
  for (auto [has, most] : {std::pair("HP", "MaxHP"), {"MP", "MaxMP"}})  // what was taken off no longer holds it up
    if (const auto limit = int64_t(Total(p, most)); p.Long(has) > limit) p.Set(has, limit);
  ClothesChanged(p);
  if (std::exchange(p.State<LentPieces>().next, next) != next && next > 0)
    p.world.After(double(next - p.world.Now()) / 1000, {&p, [&p] { Dress(p); }});
}

ANSWERS {
  When(NewRole, [](Player& p) {  // nobody takes to the road with empty hands
    constexpr int hand = 1, sword = 20000001, fan = 20000002, fans = 2;
    if (Ref<Item> weapon = p.Bag(Worn).PutAt(hand, p.Int("Prof") == fans ? fan : sword)) ThingMade(p, *weapon);
    Dress(p);
  });

  // How good this very piece is. The client looks at a new one when that is told after the piece.
  When(ThingMade, [](Player& p, Item& thing) {
    constexpr int64_t Day = 86'400'000;
    auto piece = PieceOf(thing);
    if (piece && piece->IsAddTime) thing.Set("EnableTime", p.world.Now() + Day);
    if (piece) thing.Set({{"Grade", piece->EquipScore}, {"FightPower", int64_t(piece->EquipScore)}});
  });
  When(LevelReached, [](Player& p, int level) {
    if (level == p.Int("Level")) Dress(p);
  });
  When(SceneEntered, [](Player& p) {  // its time may have ended while no server was there
    const auto& worn = p.Bag(Worn).Items();
    if (std::ranges::any_of(worn, [](auto& piece) { return piece.second->Long("EnableTime") > 0; })) Dress(p);
  });
}

}  // namespace sandbox
