/*
 * Keeps up the health and energy of the main player. Update() hands each kind to Use(), which
 * compares the remaining percent with the limit, then either sends the use of a potion from the
 * bags or leaves the rest to Buy(). The time of the last attempt is kept for each kind, so one
 * doesn't delay the other.
 */
#include "entity/players/player_drugs.h"

#include "core/config/system_cfg.h"
#include "core/texts/language.h"
#include "entity/players/player_entity.h"
#include "net/for_role.h"
#include "net/network_manager.h"
#include "net/things_in.h"
#include "platform/scene/manager.h"
#include "records/shop.h"
#include "records/things.h"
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
  // A scene that forbids recovery only holds back the health potions.
  if (NetObjectManager::Scene()->Get(prop::ForbidRecover) < 1) Use(health_);
  Use(strength_);
}

void PlayerDrugs::Use(Kind& kind) {
  Ref<NetObject> player = MainPlayer();
  // The first attempt needn't wait, because last begins at -1000: at a clock of 0 and with an
  // interval of 5, 1000 seconds seem to have passed.
  if (FrameClock::Now() - kind.last <= kind.interval ||
      player->GetPropInt(kind.ratio) >= player->GetPropInt(kind.limit))
    return;
  // Set before the search, so that an attempt without a potion also has to wait. Otherwise each
  // frame would buy or offer potions again.
  kind.last = FrameClock::Now();
  if (Ref<NetObject> potion = SearchItem(kind.item)) return Send(UseThing{.bag = int(potion->ID()), .thing = potion});
  Buy(kind.item);
}

bool PlayerDrugs::Has(int type) { return bool(SearchItem(type)); }

static Ref<NetObject> BestIn(E_VIEW_ID_DEF view, int type) {
  Ref<NetObject> best;
  int bestColor = -1;
  for (auto& thing : ThingsIn(view)) {
    auto row = GameItemUtil::GetItemMainCfg(thing->ConfigID());
    // The first of several equal colours wins: of 2, 3 and 3 the second thing is taken. Starting
    // from -1 lets a colour of 0 win too.
    if (row && row->Type == type && row->NeedLevel <= MainPlayer()->Get(prop::Level) && row->Color > bestColor) {
      best = thing;
      bestColor = row->Color;
    }
  }
  return best;
}
Ref<NetObject> PlayerDrugs::SearchItem(int type) {
  Ref<NetObject> potion = BestIn(VIEW_ID_EQUIP_BAG, type);
  // The second bag only counts when the first has no fitting potion, even if it holds a better
  // one.
  return potion ? potion : BestIn(VIEW_ID_CROSS_BAG, type);
}

void PlayerDrugs::Buy(int type) {
  auto item = ConfigManager::Get<ItemMainCfgLoader>()->FindItemByTypeMaxLevel(type, MainPlayer()->Get(prop::Level));
  if (!item) return;
  if (MainPlayer()->Get(prop::OffLineAutoBuy) != 1) {
    PooledList offered{New<Box<Row<ItemMainCfg>>>(item)};
    return GameEventManager::RaiseEvent(GameEventTypes::OpenDrug, offered);
  }
  auto offer = ConfigManager::Get<BackShopCfgLoader>()->GetStoreID(item->ID);
  if (offer) Send(BuyFromPedlar{offer->ID, offer->Number});
}
