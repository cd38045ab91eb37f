/*
 * Answers questions about items by their number: names, pictures, amounts held, whether the player
 * can pay, and the kind of a piece of equipment. Table rows, the player's properties and the views
 * of bags and worn equipment supply the data, and nothing is stored here between calls. Buying and
 * taking off only send a request to the server; the views are not changed here.
 */
#include "features/items/item_helpers.h"

#include "core/panels.h"
#include "core/texts/language.h"
#include "entity/registry/entity_default_prop_manager.h"
#include "net/net_object_manager.h"
#include "net/network_manager.h"
#include "tables/equipment.h"
#include "tables/shops.h"
#include "tables/souls.h"

namespace GameItemUtil {
static std::string KindOf(int equipment) {
  auto row = ConfigManager::Get<EquipMainCfgLoader>()->GetValue(equipment);
  return row ? row->EquipType : "";
}
static int PropOfPlayer(std::string_view name) { return MainPlayer() ? MainPlayer()->GetPropInt(name) : 0; }

std::string GetItemName(int item) {
  const std::string name = GetLanguage("name_" + std::to_string(item));
  const Variant color = EntityDefaultPropManager::GetDefaultProperty(item, "Color");
  // The colour value is itself part of a language key: with Color 3, the text of color_3 goes into
  // the tag.
  return color.IsEmpty() ? name : Format("<color={0}>{1}</color>", {GetLanguage("color_" + color.ToString()), name});
}
std::string GetItemPhoto(int item) {
  // The tables are tried in this order, and the first one with a row for the number decides.
  if (auto row = GetItemMainCfg(item)) return row->SmallPhoto;
  if (auto row = ConfigManager::Get<EquipMainCfgLoader>()->GetValue(item)) return row->Photo;
  auto soul = ConfigManager::Get<SoulMainCfgLoader>()->GetConfig(item);
  return soul ? soul->Photo : "";
}
int GetItemAmountByConfigID(int item) {
  auto row = GetItemMainCfg(item);
  if (!row) return LogError("没有配置:" + std::to_string(item)), 0;
  // The row's Script picks the one bag to count in. Another script, or a bag whose view doesn't
  // exist, gives 0.
  for (auto [script, bag] : {std::pair("ToolItem", VIEW_ID_EQUIP_BAG), {"Jewel", VIEW_ID_JEWEL_BAG}, {"GrowthEquip", VIEW_ID_GROWTH_BOX}})
    if (row->Script == script) return NetObjectManager::GetView(bag) ? NetObjectManager::GetView(bag)->CountViewObjectConfigID(item) : 0;
  return 0;
}

// ---- currencies

Row<CapitalCfg> GetCapitalCfg(int currency) { return ConfigManager::Get<CapitalCfgLoader>()->GetValue(currency); }
int GetCapitalNum(int currency) {
  auto row = GetCapitalCfg(currency);
  return row ? PropOfPlayer(row->CapitalProp) : 0;
}
std::string GetCapitalPhoto(int currency) {
  auto row = GetCapitalCfg(currency);
  return row ? row->Photo : "";
}

static void OfferGold() { OpenPanel("RechargePromptUIPanel"); }
bool ifNeedPopupRecharge(int gold, bool boundFirst) {
  if (!MainPlayer()) return true;
  // The two sorts of gold are not added up: with 60 of each, a price of 100 opens the panel.
  if (PropOfPlayer("GoldCoin") >= gold || (boundFirst && PropOfPlayer("BindGoldCoin") >= gold)) return false;
  OfferGold();
  return true;
}

bool TryAutoBuyItem(int item, int count) {
  Ref<NetView> bag = NetObjectManager::GetView(VIEW_ID_EQUIP_BAG);
  // False here means that nothing needs buying. Otherwise the full count is requested, not the
  // shortfall: with 3 in the bag and 5 wanted, the message asks for 5.
  if (bag && bag->CountViewObjectConfigID(item) >= count) return false;
  auto store = ConfigManager::Get<StoreCfgLoader>();
  auto buys = [&](const Row<StoreCfg>& offer, std::string_view currency) {
    // The price must be above 0 before it divides. Dividing avoids the overflow of price times
    // count: 100 coins at 30 each give 3, enough for 3 items but not for 4.
    if (!offer || offer->SellValue <= 0 || PropOfPlayer(currency) / offer->SellValue < count) return false;
    NetworkManager::SendCustom(CLIENT_CUSTOMMSG_STORE_BUY, {offer->ID, count});
    return true;
  };
  constexpr int forBoundGold = 4, forGold = 2, alsoForGold = 3;
  if (buys(store->GetValueWithItemIDAndShopType(item, forBoundGold), "BindGoldCoin")) return true;
  // Shop type 3 replaces a missing offer of type 2, not one that costs too much.
  auto offer = store->GetValueWithItemIDAndShopType(item, forGold);
  if (buys(offer ? offer : store->GetValueWithItemIDAndShopType(item, alsoForGold), "GoldCoin")) return true;
  OfferGold();
  return false;
}

// ---- lists of items

bool SerializeItemString(std::string_view item, int& id, int& count) {
  // Cleared first, so that malformed text leaves zeros instead of the caller's old values.
  id = count = 0;
  const auto parts = Split(item, ',');
  if (item.empty() || parts.size() != 2) return false;
  id = ParseInt(parts[0]), count = ParseInt(parts[1]);
  return true;
}
bool SerializeItemString(std::string_view items, std::vector<DropItem>& list) {
  list.clear();
  // Entries that aren't a pair are dropped without ending the loop, so 1001,2;7;1002,5 gives two
  // items.
  for (std::string_view entry : Split(items, ';'))
    if (DropItem item; SerializeItemString(entry, item.ItemID, item.Count)) list.push_back(item);
  return true;
}
std::vector<std::pair<int, int>> AnalyseItemString(std::string_view items) {
  std::vector<std::pair<int, int>> sums;
  std::vector<DropItem> list;
  SerializeItemString(items, list);
  for (const DropItem& item : list) {
    auto known = std::ranges::find(sums, item.ItemID, &std::pair<int, int>::first);
    // Repeated items are added to their first entry: 1001,2;1002,5;1001,3 becomes 1001 with 5 and
    // 1002 with 5.
    if (known == sums.end()) sums.emplace_back(item.ItemID, item.Count);
    else known->second += item.Count;
  }
  return sums;
}

// ---- what is worn

Ref<QuickVarList> PutDownEquip(const Ref<NetObject>& equipment) {
  Ref<NetView> bag = NetObjectManager::GetView(VIEW_ID_EQUIP_BAG), worn = NetObjectManager::GetView(VIEW_ID_EQUIP);
  const int from = worn ? worn->IndexOf(equipment) : 0;
  for (int slot = 1; bag && slot <= bag->Capacity(); ++slot) {
    if (bag->GetViewObject(slot)) continue;
    // The order of the numbers is source view, source slot, target view, target slot.
    Ref<QuickVarList> request = New<QuickVarList>(int(VIEW_ID_EQUIP), from, int(VIEW_ID_EQUIP_BAG), slot);
    NetworkManager::SendCustom(CLIENT_CUSTOMMSG_MOVEITEM, *request);
    return request;
  }
  LogWarning("没有找到正确的空位置");
  return nullptr;
}
int GetIDforEquipType(std::string_view type) {
  auto row = ConfigManager::Get<EquipBoxLoader>()->GetConfigInfo(type);
  return row ? row->Pos : 0;
}
bool EquipJudge(const Ref<NetObject>& equipment) {
  for (const char* gem : {"Jewel0", "Jewel1", "Jewel2", "Jewel3"}) if (equipment->GetPropInt(gem) > 0) return true;
  return false;
}

// Gives the place of the equipment's type in the list, so Anitooth, third among the beast kinds,
// becomes 3. The order matters to GetBeastEquipPos, while the other callers just test for more
// than 0.
static int PlaceIn(std::initializer_list<std::string_view> kinds, int equipment) {  // from 1 on
  const std::string kind = KindOf(equipment);
  auto found = std::ranges::find(kinds, kind);
  return found == kinds.end() ? 0 : int(found - kinds.begin()) + 1;
}
int GetBeastEquipPos(int equipment) { return PlaceIn({"Anihorn", "Anieye", "Anitooth", "Anipaw", "Anishell"}, equipment); }
bool IsFashion(int equipment) { return PlaceIn({"FashionWeapon", "FashionCloth", "FashionFoot", "FashionWing"}, equipment) > 0; }
bool IsPlayerEquip(int equipment) {
  return PlaceIn({"Weapon", "Armguards", "Hat", "Cloth", "Belt", "Trousers", "Shoe", "Necklace", "Earrings", "Ring", "Wing", "Spirit"}, equipment) > 0;
}
int GetActiveNumByFashionId(int fashion) {
  Ref<NetObject> player = MainPlayer();
  // Column 0 is compared with the fashion and column 1 is returned. The first matching row wins; 0
  // also stands for no match or no player.
  for (int row = 0; player && row < player->GetRecordRowNum("fashion_rec"); ++row)
    if (player->GetRecordValue("fashion_rec", row, 0).GetInt() == fashion) return player->GetRecordValue("fashion_rec", row, 1).GetInt();
  return 0;
}
}  // namespace GameItemUtil
