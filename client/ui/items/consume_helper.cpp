#include "ui/items/consume_helper.h"

#include "core/texts/markup.h"
#include "core/texts/numbers.h"
#include "net/net_object_manager.h"
#include "net/network_manager.h"
#include "records/shop.h"
#include "records/things.h"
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

// Currencies that go for something else already.
using SpokenFor = std::map<CapitalType, int64_t>;
static bool CanPay(const StoreCfg& offer, CapitalType currency, int count, const SpokenFor& spokenFor) {
  const auto other = spokenFor.find(currency);
  const int64_t left = CountOf(currency) - (other == spokenFor.end() ? 0 : other->second);
  return offer.SellValue > 0 && left / offer.SellValue >= count;
}

// What a shop sells and the player can pay.
struct Affordable {
  Row<StoreCfg> row;
  CapitalType currency = CapitalType::Gold;
  explicit operator bool() const { return bool(row); }
};
static Affordable FindOffer(int item, int count, const SpokenFor& spokenFor = {}, bool mustPay = true) {
  auto store = ConfigManager::Get<StoreCfgLoader>();
  auto canPay = [&](const Row<StoreCfg>& offer, CapitalType currency) {
    return offer && CanPay(*offer, currency, count, spokenFor);
  };
  constexpr int forBoundGold = 4, forGold = 2, alsoForGold = 3;
  const Affordable bound{store->GetValueWithItemIDAndShopType(item, forBoundGold), CapitalType::BoundGold};
  if (canPay(bound.row, CapitalType::BoundGold)) return bound;
  auto offer = store->GetValueWithItemIDAndShopType(item, forGold);
  if (!offer) offer = store->GetValueWithItemIDAndShopType(item, alsoForGold);
  if (auto other = offer ? nullptr : store->GetValueWithItemID(item); other &&
      other->CapitalType == int(CapitalType::Gold) && other->VIPLevel + other->DayLimit + other->WeekLimit == 0)
    offer = other;
  if (canPay(offer, CapitalType::Gold)) return {offer, CapitalType::Gold};
  return mustPay ? Affordable{} : offer ? Affordable{offer, CapitalType::Gold} : bound;
}
Things OfferFor(int item, int need) {
  const int lacking = std::max(1, int(need - CountOf(item)));
  const Affordable offer = FindOffer(item, lacking, {}, false);  // also what he can't pay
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
static Affordable FindCheapest(int item, int count, const SpokenFor& spokenFor = {}) {
  constexpr int forLess = 1;
  const auto offer = ConfigManager::Get<StoreCfgLoader>()->GetValueWithItemIDAndShopType(item, forLess);
  const bool isForHim = offer && offer->SellValue > 0 && StoreLimits::IsForHim(*offer);
  const auto period = isForHim ? StoreLimits::Of(*offer) : std::nullopt;
  const auto currency = CapitalType(offer ? offer->CapitalType : 0);
  const bool isThere = period && period->left >= count && CanPay(*offer, currency, count, spokenFor);
  return isThere ? Affordable{offer, currency} : FindOffer(item, count, spokenFor);
}
static void Buy(const Affordable& offer, int count) {
  Send(BuyFromStore{offer.row->ID, count});
}

// All that is missing of a cost, to be bought together: a part of it would be of no use to him.
struct Shopping {
  struct Part {
    ThingCount thing;  // as many as are missing
    Affordable offer;  // none: no shop has it
  };
  std::vector<Part> parts;
  Things price;  // of all, out of each purse
  bool canPay = true;

  // What the cost itself takes of his money is kept.
  explicit Shopping(const Things& cost) {
    SpokenFor kept;
    for (const ThingCount& need : cost) if (need.thing < 0) kept[CapitalType(-need.thing)] += need.count;
    SpokenFor spokenFor = kept;
    for (const ThingCount& need : cost) {
      if (need.thing < 1 || !IsMissing(need)) continue;
      const int count = int(need.count - CountOf(need.thing));
      Affordable offer = FindCheapest(need.thing, count, spokenFor);
      canPay &= bool(offer);
      if (!offer) offer = FindOffer(need.thing, count, {}, false);
      if (offer) spokenFor[offer.currency] += int64_t(count) * offer.row->SellValue;
      parts.push_back({{need.thing, count}, offer});
    }
    for (auto& [currency, sum] : spokenFor)
      if (const int64_t taken = sum - kept[currency]; taken > 0) price.emplace_back(currency, taken);
  }
  std::string Words(std::string_view text) const {  // "6 × Practice Page and 1 × Master's Note", and what they cost
    std::string things;
    for (const Part& part : parts)
      things = WithAnother(things, GameItemUtil::GetLanguageThenFormat("so_many_of",
          {part.thing.count, Markup(GameItemUtil::GetItemName(part.thing.thing))}));
    return GameItemUtil::GetLanguageThenFormat(text, {Markup(things), GoldInWords(price)});
  }
};

// One purchase until its answer: until then nobody knows what is still missing.
class Purchases : public ManagerTemplate<Purchases> {
 public:
  static bool Begin() { return Instance()->open_.Begin(); }
  static void Make(const Affordable& offer, int count) { if (offer && Begin()) Buy(offer, count); }
  // What he had tapped goes on once he has what it needs.
  static void MakeFor(const Begun& begun, const Things& cost) {
    const Shopping missing(cost);
    if (missing.canPay && Begin())
      for (const Shopping::Part& part : missing.parts) Buy(part.offer, int(part.thing.count));
    Instance()->next_ = Next{begun.Agreed(), cost};
  }

 private:
  struct Next {
    Begun begun;
    Things cost;
    int framesLeft = 2;  // until the screen shows what has come
  };
  void OnUpdate() override {
    if (!next_ || open_.IsWaiting() || next_->framesLeft-- > 0) return;
    const Next next = *std::exchange(next_, {});
    if (ConsumeHelper::Has(next.cost) && !GetPanel("CommonMessagePanel")) next.begun.GoOn();
  }

  OneRequest open_;
  std::optional<Next> next_;
};
REGISTER(Purchases);

// Some may come meanwhile.
static void AskToBuy(const Things& cost) {
  Object* player = MainPlayer().get();
  GameItemUtil::CommonMessage({player, [cost, begun = Begun::Now()] {
    Purchases::MakeFor(begun, cost);
  }}, {}, {player, [cost] {
    const Shopping missing(cost);
    return missing.parts.empty() || !missing.canPay ? "" : missing.Words("buy_missing");
  }, "question_has_come"});
}

// ---- asked

static void OfferGold() {
  if (!OpenPanel("RechargePromptUIPanel")) GameItemUtil::ShowSystemMessageByLanguage("capital_type_1");
}

bool ConsumeHelper::Has(const Things& cost) { return std::ranges::none_of(cost, IsMissing); }
bool ConsumeHelper::IsWithinReach(const Things& cost) {
  const auto isMoneyMissing = [](const ThingCount& need) { return need.thing < 0 && IsMissing(need); };
  return std::ranges::none_of(cost, isMoneyMissing) && (Has(cost) || Shopping(cost).canPay);
}
bool ConsumeHelper::AskFor(const Things& cost) {
  if (Has(cost)) return true;
  for (const ThingCount& need : cost) {  // nothing is bought for what he can't pay then
    if (need.thing > 0 || !IsMissing(need)) continue;
    if (need.thing == ThingOf(CapitalType::Gold)) {
      OfferGold();
    } else {
      TipsUtil::OnlyShowTipsByID(need.thing);
      GameItemUtil::ShowSystemMessageByLanguage("capital_type_" + std::to_string(-need.thing));
    }
    return false;
  }
  const Shopping missing(cost);
  const auto unsold = std::ranges::find_if(missing.parts, [](const Shopping::Part& part) { return !part.offer; });
  if (missing.canPay) {
    AskToBuy(cost);
  } else if (unsold == missing.parts.end() && missing.parts.size() > 1) {
    GameItemUtil::ShowSystemMessage(missing.Words("missing_in_all"));
  } else {
    const int thing = (unsold == missing.parts.end() ? missing.parts.front() : *unsold).thing.thing;
    TipsUtil::OnlyShowTipsByID(thing);
    GameItemUtil::ShowSystemMessageByLanguage("system_91000177", {Markup(GameItemUtil::GetItemName(thing))});
  }
  return false;
}
bool ConsumeHelper::BuyFor(const Things& cost) {
  if (Has(cost) || !Shopping(cost).canPay) return AskFor(cost);
  Purchases::MakeFor(Begun::Now(), cost);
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
    Purchases::Begin();  // for others; who repeats a step buys for each, sooner than a second tap would count
    Buy(offer, lacking);
    return true;
  }
  OfferGold();
  return false;
}

bool BuyMissing(int item, int need) {
  const int lacking = int(need - CountOf(item));
  if (lacking <= 0) return true;
  if (const Affordable offer = FindOffer(item, lacking)) Purchases::Make(offer, lacking);
  else ConsumeHelper::AskFor({{item, need}});
  return false;
}
}  // namespace GameItemUtil
