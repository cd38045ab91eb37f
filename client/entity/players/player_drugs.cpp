#include "entity/players/player_drugs.h"

#include "core/config/system_cfg.h"
#include "entity/players/player_entity.h"
#include "net/network_manager.h"
#include "tables/item_kinds.h"
#include "tables/items.h"
#include "tables/shops.h"

static float Interval(std::string_view domain) {
  return float(ParseInt(ConfigManager::Get<GlobalCfgLoader>()->GetValue(domain, "Interval"), 5));
}
PlayerDrugs::PlayerDrugs()
    : health_{"HPRatio", "OffLineHP", ItemKinds::HealthPotion, Interval("BalanceHP")},
      strength_{"MPRatio", "OffLineMP", ItemKinds::EnergyPotion, Interval("BalanceMP")} {}

void PlayerDrugs::Update(PlayerEntity& player) {
  if (player.IsDead()) return;
  if (NetObjectManager::Scene()->GetPropInt("ForbidRecover") < 1) Use(health_);
  Use(strength_);
}

void PlayerDrugs::Use(Kind& kind) {
  Ref<NetObject> player = MainPlayer();
  if (FrameClock::Now() - kind.last <= kind.interval ||
      player->GetPropInt(kind.ratio) >= player->GetPropInt(kind.limit))
    return;
  kind.last = FrameClock::Now();
  for (int view : {VIEW_ID_EQUIP_BAG, VIEW_ID_CROSS_BAG})
    if (Ref<NetObject> potion = SearchItem(view, kind.item))
      return NetworkManager::SendCustom(CLIENT_CUSTOMMSG_USEITEM, {view, potion});
  Buy(kind.item);
}

Ref<NetObject> PlayerDrugs::SearchItem(int view, int type) {
  Ref<NetView> bag = NetObjectManager::GetView(view);
  Ref<NetObject> best;
  int bestColor = -1;
  if (bag) bag->EnumerateOcuppied([&](int, const Ref<NetObject>& thing) {
    auto row = GameItemUtil::GetItemMainCfg(thing->ConfigID());
    if (row && row->Type == type && row->NeedLevel <= MainPlayer()->GetPropInt("Level") && row->Color > bestColor) {
      best = thing;
      bestColor = row->Color;
    }
    return true;
  });
  return best;
}

void PlayerDrugs::Buy(int type) {
  auto item = ConfigManager::Get<ItemMainCfgLoader>()->FindItemByTypeMaxLevel(type, MainPlayer()->GetPropInt("Level"));
  if (!item) return;
  if (MainPlayer()->GetPropInt("OffLineAutoBuy") != 1) {
    PooledList offered{New<Box<Row<ItemMainCfg>>>(item)};
    return GameEventManager::RaiseEvent(GameEventTypes::OpenDrug, offered);
  }
  if (auto offer = ConfigManager::Get<BackShopCfgLoader>()->GetStoreID(item->ID))
    NetworkManager::SendCustom(CLIENT_CUSTOMMSG_SUISHEN_STORE_BUY, {offer->ID, offer->Number});
}
