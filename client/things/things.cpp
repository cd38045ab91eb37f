/*
 * Finds names, pictures, qualities and amounts by a single number. A negative one leads to the
 * currency tables, while others are tried in one item table after another until a row turns up.
 * Amounts of currencies are properties of the player; those of things are counted in a view.
 */
#include "things/things.h"

#include <climits>

#include "core/texts/language.h"
#include "net/net_object_manager.h"
#include "net/network_manager.h"
#include "tables/homes.h"
#include "tables/equipment.h"
#include "tables/runes.h"
#include "tables/skills.h"
#include "tables/souls.h"

template <class Loader>
static auto RowIn(int thing) {
  return ConfigManager::Get<Loader>()->GetConfig(thing);
}

ItemLook FindLook(int thing) {
  if (thing < 0) {
    // The picture comes from the currency, but the quality from the item that stands for it, or -1
    // without such an item.
    auto item =
        GameItemUtil::GetItemMainCfg(ConfigManager::Get<ItemMainCfgLoader>()->GetCapitalIdByType(CurrencyOf(thing)));
    return {thing, GameItemUtil::GetCapitalPhoto(CurrencyOf(thing)), item ? item->Color : -1};
  }
  // The order matters, as the first table with a row wins. Only equipment fills in star and rank.
  if (auto row = GameItemUtil::GetItemMainCfg(thing)) return {thing, row->Photo, row->Color};
  if (auto row = RowIn<EquipMainCfgLoader>(thing)) return {thing, row->Photo, row->Color, row->Star, row->Rank};
  if (auto row = RowIn<SoulMainCfgLoader>(thing)) return {thing, row->Photo, row->Color};
  if (auto row = RowIn<RuneMainCfgLoader>(thing)) return {thing, row->Photo, row->Color};
  auto skills = ConfigManager::Get<SkillMainCfgLoader>();
  // Skills come last and have no quality; a number that no table knows ends here with an empty
  // photo.
  return {thing, skills->Has(thing) ? skills->GetValue(thing)->SkillIcon : ""};
}
ItemLook FindDropLook(int thing) {
  // Here 0 is treated as a currency too, unlike in FindLook, and the quality is a plain 0.
  if (thing < 1) return {thing, GameItemUtil::GetCapitalPhoto(CurrencyOf(thing)), 0};
  ItemLook look = FindLook(thing);
  if (auto row = GameItemUtil::GetItemMainCfg(thing)) look.photo = row->SmallPhoto;
  return look;
}
ItemLook FindGoodsLook(int thing) {
  return GameItemUtil::GetItemMainCfg(thing) || FindPiece(thing) ? FindDropLook(thing) : ItemLook{thing};
}
ItemLook FindLook(const Ref<NetObject>& thing) {
  return {thing->ConfigID(), thing->Get(prop::Photo), thing->Get(prop::Color), thing->Get(prop::Star),
      thing->Get(prop::Rank)};
}

static int64_t MoneyOf(int currency) {
  auto row = GameItemUtil::GetCapitalCfg(currency);
  return row && MainPlayer() ? MainPlayer()->GetPropLong(row->CapitalProp) : 0;
}
// For a currency the bag named here is not looked at, since the overload below returns first; it
// only keeps negative numbers away from HomeOf.
int64_t CountOf(int thing) { return CountOf(thing, thing < 0 ? VIEW_ID_EQUIP_BAG : HomeOf(thing)); }
int64_t CountOf(int thing, E_VIEW_ID_DEF bag) {
  if (thing < 0) return MoneyOf(CurrencyOf(thing));
  Ref<NetView> view = NetObjectManager::GetView(bag);
  return view ? view->CountViewObjectConfigID(thing) : 0;
}

ThingCount GoldFor(int64_t price) {
  using enum CapitalType;
  // The purses are never mixed: with 79 bound gold a price of 80 is all put on gold, with 80 all
  // on bound gold. Whether the gold suffices is left to the caller.
  return {CountOf(BoundGold) >= price ? BoundGold : Gold, price};
}

namespace GameItemUtil {
std::string GetItemName(int thing) {
  if (thing < 0) {
    auto row = GetCapitalCfg(CurrencyOf(thing));
    return row ? GetLanguage(row->language) : "";
  }
  const std::string name = GetLanguage("name_" + std::to_string(thing));
  const Variant color = NetworkManager::World()->GetDefaultProperty(thing, "Color");
  // Without a default quality the name stays without a colour tag.
  return color.IsEmpty() ? name : "<color=" + GetLanguage("color_" + color.ToString()) + ">" + name + "</color>";
}

std::string GetItemPhoto(int thing) {
  if (thing < 0) return GetCapitalPhoto(CurrencyOf(thing));
  if (auto row = GetItemMainCfg(thing)) return row->SmallPhoto;
  if (auto row = FindPiece(thing)) return row->Photo;
  auto soul = ConfigManager::Get<SoulMainCfgLoader>()->GetConfig(thing);
  return soul ? soul->Photo : "";
}

int GetItemAmountByConfigID(int item) {
  auto row = GetItemMainCfg(item);
  if (!row) {
    LogError("没有配置:" + std::to_string(item));
    return 0;
  }
  // The row's script picks the bag; an item with any other script counts as 0, even if he has
  // some.
  for (auto [script, bag] :
      {std::pair("ToolItem", VIEW_ID_EQUIP_BAG), {"Jewel", VIEW_ID_JEWEL_BAG}, {"GrowthEquip", VIEW_ID_GROWTH_BOX}})
    if (row->Script == script) return int(CountOf(item, bag));
  return 0;
}

// Capped before the conversion: a balance of 3000000000 becomes INT_MAX instead of a wrong,
// possibly negative number.
int GetCapitalNum(int currency) { return int(std::min<int64_t>(MoneyOf(currency), INT_MAX)); }
std::string GetCapitalPhoto(int currency) {
  auto row = GetCapitalCfg(currency);
  return row ? row->Photo : "";
}
}  // namespace GameItemUtil
