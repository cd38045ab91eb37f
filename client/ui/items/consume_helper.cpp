/*
 * Shows costs next to what the player has, checks whether they can be paid, and sends purchases.
 * ShowCost puts a CostView on the widget, which compares its counts each frame and redraws only on
 * a change. The checks only answer whether the cost is covered and take nothing away.
 */
#include "ui/items/consume_helper.h"

#include "net/net_object_manager.h"
#include "net/network_manager.h"
#include "records/shop.h"
#include "tables/shops.h"

// ---- costs on the screen

std::string HaveAndNeed(int64_t have, int64_t need) {
  // Having 3 of 5 gives "3/5" with the 3 in red; 5 of 5 has no colour.
  return Format(have < need ? "<color=#ff0000>{0}</color>/{1}" : "{0}/{1}", {have, need});
}
static std::string PriceText(int64_t have, int64_t need) {
  return Format(have < need ? "<color=#ff0000>{0}</color>" : "{0}", {need});
}

// Returns the coin right before a price, if there is one. It shows which currency is charged.
static Ref<SImage> CoinBefore(const Node& price) {
  const auto& row = price.Parent()->Children();
  const auto place = std::ranges::find(row, &price, [](auto& each) { return each.get(); });
  // `begin` means that nothing stands before the price, and `end` that it wasn't found.
  const Ref<Image> icon = place == row.begin() || place == row.end() ? nullptr : (*std::prev(place))->Get<Image>();
  if (!icon || !icon->sprite) return nullptr;
  // Only a picture that belongs to a currency counts as the coin, so any other image beside the
  // price is left alone.
  for (auto& [id, purse] : ConfigManager::Get<CapitalCfgLoader>()->GetData())
    if (purse.Photo == icon->sprite->name) return SImage::On(icon->node);
  return nullptr;
}

// Counts every frame what the player has. That is cheaper than following every container that may hold the items.
class CostView : public Component {
 public:
  void Start(const Things& cost) {
    cost_ = cost;
    Show();
  }

 private:
  void OnUpdate() override {
    if (Counts() != shown_) Show();
  }
  std::vector<int64_t> Counts() const {
    std::vector<int64_t> counts;
    for (const ThingCount& need : cost_) counts.push_back(CountOf(need.thing));
    return counts;
  }
  void Show() {
    // Set first, because `number` reads the counts from here and OnUpdate compares with them to
    // notice a change.
    shown_ = Counts();
    auto number = [&](size_t i) {
      // A thing below 0 is a currency and shows the price alone, red if the player can't pay it;
      // others show what is there and what is needed.
      return cost_[i].thing < 0 ? PriceText(shown_[i], cost_[i].count) : HaveAndNeed(shown_[i], cost_[i].count);
    };
    // A text has room for the first cost only, and an empty list clears it. Without a text, the
    // node's slots show one cost each.
    if (Ref<Text> text = node->Get<Text>()) {
      text->SetText(cost_.empty() ? "" : number(0));
      if (!cost_.empty() && cost_[0].thing < 0) SetPhoto(CoinBefore(*node), GameItemUtil::GetItemPhoto(cost_[0].thing));
    } else if (auto slots = SlotsOf(node, int(cost_.size())); true)
      for (size_t i = 0; i < slots.size() && i < cost_.size(); ++i)
        ShowItem(slots[i], FindLook(cost_[i].thing), number(i));
  }

  Things cost_;
  std::vector<int64_t> shown_;
};
REGISTER(CostView);

void ShowCost(WidgetOf<Node> slotsOrText, const Things& cost) {
  // A widget that already shows a cost keeps its CostView and gets the new list.
  if (slotsOrText) static_cast<const Ref<Node>&>(slotsOrText)->GetOrAdd<CostView>()->Start(cost);
}

// ---- ConsumeHelper: does the player have enough?

bool ConsumeHelper::Has(const Things& cost) {
  return std::ranges::none_of(cost, [](const ThingCount& need) { return CountOf(need.thing) < need.count; });
}
bool ConsumeHelper::CheckItems(const std::vector<ItemInfo>& items) {
  // Asking for nothing succeeds even without a bag; otherwise a missing bag counts as lacking the
  // items.
  if (items.empty()) return true;
  const Ref<NetView> bag = NetObjectManager::GetView(VIEW_ID_EQUIP_BAG);
  return bag && std::ranges::none_of(items, [&](const ItemInfo& item) {
    return bag->CountViewObjectConfigID(item.configid) < item.number;
  });
}
// An unknown row gives an empty cost, which Has regards as met, whereas CheckConsume refuses it.
Things ConsumeHelper::CostOf(int consume) {
  if (auto row = GetConsume(consume)) return *row;
  LogWarning(Format("common_consume has no row {0}", {consume}));
  return Things();
}
bool ConsumeHelper::CheckConsume(int consume) {
  auto row = GetConsume(consume);
  if (!row) return false;
  // Money is checked before items, so if both are lacking only the money is logged.
  if (!CheckCapitals(row->capitals)) {
    LogInfo("Lack of money!");
    return false;
  }
  if (!CheckItems(row->items)) {
    LogInfo("Lack of props!");
    return false;
  }
  return true;
}

// ---- the shop

namespace GameItemUtil {
// True means that the caller should not go on. Without a player it is true too, but no window
// opens.
bool ifNeedPopupRecharge(int gold, bool boundFirst) {
  if (!MainPlayer()) return true;
  // The two kinds of gold aren't added up: 60 of each doesn't cover 100.
  if (CountOf(CapitalType::Gold) >= gold || (boundFirst && CountOf(CapitalType::BoundGold) >= gold)) return false;
  OpenPanel("RechargePromptUIPanel");
  return true;
}

// Tries bound gold first, then gold. True means that a request was sent, not that the item has
// arrived.
bool BuyItem(int item, int count) {
  constexpr int forBoundGold = 4, forGold = 2, alsoForGold = 3;
  auto store = ConfigManager::Get<StoreCfgLoader>();
  const auto buy = [&](const Row<StoreCfg>& offer, CapitalType purse) {
    // Dividing avoids a product of price and count that could overflow: 250 gold at 100 each
    // allows 2, so a count of 3 fails. The check for a price below 1 must come first, since it
    // keeps 0 out of the division.
    if (!offer || offer->SellValue < 1 || CountOf(purse) / offer->SellValue < count) return false;
    Send(BuyFromStore{offer->ID, count});
    return true;
  };
  if (buy(store->GetValueWithItemIDAndShopType(item, forBoundGold), CapitalType::BoundGold)) return true;
  auto offer = store->GetValueWithItemIDAndShopType(item, forGold);
  // Shop type 3 is used only if type 2 has no offer for the item, not if its offer is too
  // expensive.
  if (buy(offer ? offer : store->GetValueWithItemIDAndShopType(item, alsoForGold), CapitalType::Gold)) return true;
  OpenPanel("RechargePromptUIPanel");
  return false;
}
// False means either that the player already has enough or that nothing could be bought.
bool TryAutoBuyItem(int item, int count) { return CountOf(item) < count && BuyItem(item, count); }
}  // namespace GameItemUtil
