#include "entity/players/player_drugs.h"

#include <map>

#include "core/config/system_cfg.h"
#include "core/texts/language.h"
#include "core/texts/markup.h"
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
#include "things/beside_bag.h"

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
  if (Ref<NetObject> potion = SearchItem(kind.item))
    return Send(UseThing{.bag = int(potion->ID()), .thing = potion});
  Buy(kind.item);
}

bool PlayerDrugs::Has(int type) { return bool(SearchItem(type)); }

static Ref<NetObject> BestIn(E_VIEW_ID_DEF view, int type) {
  Ref<NetObject> best;
  int bestColor = -1;
  for (auto& thing : ThingsIn(view)) {
    auto row = GameItemUtil::GetItemMainCfg(thing->ConfigID());
    if (row && row->Type == type && row->NeedLevel <= MainPlayer()->GetPropInt("Level") && row->Color > bestColor) {
      best = thing;
      bestColor = row->Color;
    }
  }
  return best;
}
Ref<NetObject> PlayerDrugs::SearchItem(int type) {
  Ref<NetObject> potion = BestIn(VIEW_ID_EQUIP_BAG, type);
  return potion ? potion : BestIn(VIEW_ID_CROSS_BAG, type);
}

// What he had when something was last bought for him: as long as nothing has changed, it was in vain, and would be so
// again.
struct Means {
  int64_t money = -1;
  int things = 0;  // in the bag
  bool operator==(const Means&) const = default;
};
class MeansAtPurchases : public ManagerTemplate<MeansAtPurchases> {
 public:
  static bool HaveChanged(int type, const Means& now) { return std::exchange((*Instance()->last_)[type], now) != now; }

 private:
  ForRole<std::map<int, Means>> last_;
};
REGISTER(MeansAtPurchases);

void PlayerDrugs::Buy(int type) {
  auto item = ConfigManager::Get<ItemMainCfgLoader>()->FindItemByTypeMaxLevel(type, MainPlayer()->GetPropInt("Level"));
  if (!item) return;
  if (MainPlayer()->GetPropInt("OffLineAutoBuy") != 1) {
    PooledList offered{New<Box<Row<ItemMainCfg>>>(item)};
    return GameEventManager::RaiseEvent(GameEventTypes::OpenDrug, offered);
  }
  auto offer = ConfigManager::Get<BackShopCfgLoader>()->GetStoreID(item->ID);
  auto currency = offer ? ConfigManager::Get<CapitalCfgLoader>()->GetConfig(offer->CapitalType) : nullptr;
  const Ref<NetView> bag = NetObjectManager::GetView(VIEW_ID_EQUIP_BAG);
  const int64_t money = currency ? MainPlayer()->GetPropLong(currency->CapitalProp) : 0;
  if (!offer || !bag || !MeansAtPurchases::HaveChanged(type, {money, bag->ChildCount()})) return;
  if (!Fetch(item->ID)) Send(BuyFromPedlar{offer->ID, offer->Number});
}

bool PlayerDrugs::Fetch(int item) {
  const std::vector<BesideBag::Stack> stacks = BesideBag::StacksFor({{item, 1}});
  if (stacks.empty() || !stacks.front().stored) return false;  // prizes he takes himself
  stacks.front().bring();
  GameItemUtil::ShowSystemMessageByLanguage("out_of_store", {Markup(GameItemUtil::GetItemName(item))});
  return true;
}
