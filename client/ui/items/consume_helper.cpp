#include "ui/items/consume_helper.h"

#include "core/texts/markup.h"
#include "core/texts/numbers.h"
#include "net/net_object_manager.h"
#include "net/network_manager.h"
#include "records/shop.h"
#include "tables/shops.h"
#include "things/gold_in_words.h"
#include "things/store_limits.h"
#include "ui/buttons/begun.h"
#include "ui/buttons/one_request.h"
#include "ui/items/offers.h"
#include "ui/items/spend_on_click.h"
#include "ui/items/tips_util.h"

// ---- shown

static std::string Number(int64_t number) { return GameItemUtil::FormatMoneyToString(number, 1); }
std::string HaveAndNeed(int64_t have, int64_t need) {
  return Format(have < need ? "<color=seal>{0}</color>/{1}" : "{0}/{1}", {Number(have), Number(need)});
}
static std::string PriceText(int64_t have, int64_t need) {
  return Format(have < need ? "<color=seal>{0}</color>" : "{0}", {Number(need)});
}

// A coin that stands right before a price tells out of which purse it goes.
static Ref<SImage> CoinBefore(const Node& price) {
  const auto& row = price.Parent()->Children();
  const auto place = std::ranges::find(row, &price, [](auto& each) { return each.get(); });
  const Ref<Image> icon = place == row.begin() || place == row.end() ? nullptr : (*std::prev(place))->Get<Image>();
  if (!icon || !icon->sprite) return nullptr;
  for (auto& [id, purse] : ConfigManager::Get<CapitalCfgLoader>()->GetData())
    if (purse.Photo == icon->sprite->name) return SImage::On(icon->node);
  return nullptr;
}

// Looks every frame how much there is: cheaper than to follow every place where it may lie.
class CostView : public Component {
 public:
  void Start(const Things& cost, const Ref<Node>& button, const Purpose& purpose) {
    cost_ = cost;
    button_ = button;
    PricedAt(button, purpose, cost);
    Show();
  }

 private:
  void OnUpdate() override { if (Counts() != shown_) Show(); }
  std::vector<int64_t> Counts() const {
    std::vector<int64_t> counts;
    for (const ThingCount& need : cost_) counts.push_back(CountOf(need.thing));
    return counts;
  }
  void Show() {
    shown_ = Counts();
    auto number = [&](size_t i) {
      return cost_[i].thing < 0 ? PriceText(shown_[i], cost_[i].count) : HaveAndNeed(shown_[i], cost_[i].count);
    };
    if (Ref<Text> text = node->Get<Text>()) {
      text->SetText(cost_.empty() ? "" : number(0));
      if (!cost_.empty() && cost_[0].thing < 0) SetPhoto(CoinBefore(*node), GameItemUtil::GetItemPhoto(cost_[0].thing));
    } else if (auto slots = SlotsOf(node, int(cost_.size())); true)
      for (size_t i = 0; i < slots.size() && i < cost_.size(); ++i)
        ShowItem(slots[i], FindLook(cost_[i].thing), number(i));
    if (button_) SetGrey(button_, !ConsumeHelper::Has(cost_));
  }

  Things cost_;
  std::vector<int64_t> shown_;
  Ref<Node> button_;
};
REGISTER(CostView);

void ShowCost(WidgetOf<Node> slotsOrText, const Things& cost, WidgetOf<Node> button, const Purpose& purpose) {
  if (slotsOrText) static_cast<const Ref<Node>&>(slotsOrText)->GetOrAdd<CostView>()->Start(cost, button, purpose);
}
void ShowCost(WidgetOf<Node> slotsOrText, const Things& cost) { ShowCost(slotsOrText, cost, Ref<Node>(), sameAgain); }

// ---- bought

static bool IsMissing(const ThingCount& need) { return CountOf(need.thing) < need.count; }
static int GoldOfPlayer(std::string_view name) { return MainPlayer() ? MainPlayer()->GetPropInt(name) : 0; }

// What a shop sells and the player can pay.
struct Affordable {
  Row<StoreCfg> row;
  CapitalType currency = CapitalType::Gold;
  explicit operator bool() const { return bool(row); }
};
static Affordable FindOffer(int item, int count, bool mustPay = true) {  // else also what he can't pay
  auto store = ConfigManager::Get<StoreCfgLoader>();
  auto canPay = [&](const Row<StoreCfg>& offer, std::string_view gold) {
    return offer && offer->SellValue > 0 && GoldOfPlayer(gold) / offer->SellValue >= count;
  };
  constexpr int forBoundGold = 4, forGold = 2, alsoForGold = 3;
  const Affordable bound{store->GetValueWithItemIDAndShopType(item, forBoundGold), CapitalType::BoundGold};
  if (canPay(bound.row, "BindGoldCoin")) return bound;
  auto offer = store->GetValueWithItemIDAndShopType(item, forGold);
  if (!offer) offer = store->GetValueWithItemIDAndShopType(item, alsoForGold);
  if (auto other = offer ? nullptr : store->GetValueWithItemID(item); other &&
      other->CapitalType == int(CapitalType::Gold) && other->VIPLevel + other->DayLimit + other->WeekLimit == 0)
    offer = other;
  if (canPay(offer, "GoldCoin")) return {offer, CapitalType::Gold};
  return mustPay ? Affordable{} : offer ? Affordable{offer, CapitalType::Gold} : bound;
}
Things OfferFor(int item, int need) {
  const int lacking = std::max(1, int(need - CountOf(item)));
  const Affordable offer = FindOffer(item, lacking, false);
  return offer ? Things{{offer.currency, int64_t(lacking) * offer.row->SellValue}} : Things();
}
void ShowOffer(WidgetOf<SImage> coin, WidgetOf<Text> price, int item, int need) {
  const Things offer = item > 0 ? OfferFor(item, need) : Things();
  SetPhoto(coin, offer.empty() ? "" : GameItemUtil::GetCapitalPhoto(-offer.front().thing));
  if (offer.empty()) return SetText(price, "");
  constexpr int64_t plenty = 100'000;  // who has that much needn't see how much it is
  const int64_t has = CountOf(offer.front().thing);
  const std::string cost = PriceText(has, offer.front().count);
  SetText(price,
      has >= plenty ? cost : GameItemUtil::GetLanguageThenFormat("price_of_purse", {Markup(cost), Number(has)}));
}
// Of some things the market has a few for less each day or week. Whoever is asked gets those first, if they are enough.
static Affordable FindCheapest(int item, int count) {
  constexpr int forLess = 1;
  const auto offer = ConfigManager::Get<StoreCfgLoader>()->GetValueWithItemIDAndShopType(item, forLess);
  const auto period = offer && offer->VIPLevel < 1 && offer->SellValue > 0 ? StoreLimits::Of(*offer) : std::nullopt;
  const auto currency = CapitalType(offer ? offer->CapitalType : 0);
  const bool isThere = period && period->left >= count && CountOf(currency) / offer->SellValue >= count;
  return isThere ? Affordable{offer, currency} : FindOffer(item, count);
}
static void Buy(const Affordable& offer, int count) {
  Send(BuyFromStore{offer.row->ID, count});
}

// One purchase until its answer: until then nobody knows what is still missing.
class Purchases : public ManagerTemplate<Purchases> {
 public:
  static bool AreUnderWay() { return Instance()->open_.IsWaiting(); }
  static bool Begin() { return Instance()->open_.Begin(); }
  static void Make(const Affordable& offer, int count) { if (offer && Begin()) Buy(offer, count); }
  // What he had tapped goes on once he has what it needs of the thing.
  static void MakeFor(const Begun& begun, const ThingCount& need) {
    const int lacking = int(need.count - CountOf(need.thing));
    Make(FindCheapest(need.thing, lacking), lacking);
    Instance()->next_ = Next{begun.Agreed(), need};
  }

 private:
  struct Next {
    Begun begun;
    ThingCount need;
    int framesLeft = 2;  // until the screen shows what has come
  };
  void OnUpdate() override {
    if (!next_ || open_.IsWaiting() || next_->framesLeft-- > 0) return;
    const Next next = *std::exchange(next_, {});
    if (!IsMissing(next.need) && !GetPanel("CommonMessagePanel")) next.begun.GoOn();
  }

  OneRequest open_;
  std::optional<Next> next_;
};
REGISTER(Purchases);

// Some may come meanwhile.
static void AskToBuy(const ThingCount& need) {
  Object* player = MainPlayer().get();
  GameItemUtil::CommonMessage({player, [need, begun = Begun::Now()] {
    Purchases::MakeFor(begun, need);
  }}, {}, {player, [need]() -> std::string {
    const int count = int(need.count - CountOf(need.thing));
    if (count < 1) return "";
    const Affordable offer = FindCheapest(need.thing, count);
    return offer ? GameItemUtil::GetLanguageThenFormat("buy_missing",
                       {count, Markup(GameItemUtil::GetItemName(need.thing)),
                           GoldInWords({{offer.currency, int64_t(count) * offer.row->SellValue}})})
                 : "";
  }, "question_has_come"});
}

// ---- asked

static void OfferGold() {
  if (!OpenPanel("RechargePromptUIPanel")) GameItemUtil::ShowSystemMessageByLanguage("capital_type_1");
}

bool ConsumeHelper::Has(const Things& cost) { return std::ranges::none_of(cost, IsMissing); }
bool ConsumeHelper::IsWithinReach(const Things& cost) {
  return std::ranges::all_of(cost, [](const ThingCount& need) {
    return !IsMissing(need) || (need.thing > 0 && FindCheapest(need.thing, int(need.count - CountOf(need.thing))));
  });
}
bool ConsumeHelper::AskFor(const Things& cost) {
  auto missing = std::ranges::find_if(cost, IsMissing);
  if (missing == cost.end()) return true;
  if (missing->thing == ThingOf(CapitalType::Gold)) {
    OfferGold();
    return false;
  }
  if (missing->thing < 0) {
    TipsUtil::OnlyShowTipsByID(missing->thing);
    GameItemUtil::ShowSystemMessageByLanguage("capital_type_" + std::to_string(-missing->thing));
    return false;
  }
  if (Purchases::AreUnderWay()) return false;
  const int lacking = int(missing->count - CountOf(missing->thing));
  if (FindCheapest(missing->thing, lacking)) {
    AskToBuy(*missing);
    return false;
  }
  TipsUtil::OnlyShowTipsByID(missing->thing);
  GameItemUtil::ShowSystemMessageByLanguage("system_91000177", {Markup(GameItemUtil::GetItemName(missing->thing))});
  return false;
}

Things ConsumeHelper::CostOf(int consume) {
  if (auto row = GetConsume(consume)) return *row;
  LogWarning(Format("common_consume has no row {0}", {consume}));
  return Things();
}
bool ConsumeHelper::CheckConsume(int consume) {
  auto row = GetConsume(consume);
  if (!row) return false;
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

// ---- gold and the shop

namespace GameItemUtil {
bool ifNeedPopupRecharge(int gold, bool boundFirst) {
  if (!MainPlayer()) return true;
  if (GoldOfPlayer("GoldCoin") >= gold || (boundFirst && GoldOfPlayer("BindGoldCoin") >= gold)) return false;
  OfferGold();
  return true;
}

bool TryAutoBuyItem(int item, int count) {
  const int lacking = int(count - CountOf(item));
  if (lacking <= 0) return false;
  if (const Affordable offer = FindOffer(item, lacking)) {
    Purchases::Begin();
    Buy(offer, lacking);
    return true;
  }
  OfferGold();
  return false;
}

bool BuyMissing(int item, int need) {
  const int lacking = int(need - CountOf(item));
  if (lacking <= 0) return true;
  if (Purchases::AreUnderWay()) return false;
  if (const Affordable offer = FindOffer(item, lacking)) Purchases::Make(offer, lacking);
  else ConsumeHelper::AskFor({{item, need}});
  return false;
}
}  // namespace GameItemUtil
