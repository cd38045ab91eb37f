#include "features/activities/showcase.h"
#include "services/activities/activity_page.h"
#include "tables/activity_deals.h"
#include "ui/items/spend_on_click.h"

struct FashionActiveCellManifest {
  WIDGET(RenderRotation, render);
  WIDGET(Text, name);
  WIDGET(Rect, item);
  WIDGET(Rect, price);
  WIDGET(Text, power);  // the price before
  WIDGET(TriggerListener, buyBtn);
};
class FashionActiveCell : public CellOf<FashionActiveCellManifest> {};
REGISTER(FashionActiveCell);

// Clothes for gold, for some days. They pass by in a circle; who touches them stops them for a moment.
class FashionActivePanel : public ActivityPage<activity_template_6Loader, FashionActiveCell> {
  static constexpr float speed = 48, pause = 3;  // canvas units a second; seconds after a touch
  Ref<LoopScrollView> strip_;
  Showcase showcase_;
  double restsUntil_ = 0;

  int Chosen() override {
    for (auto& activity : ConfigManager::Get<PloyMenuLoader>()->GetData())
      if (activity->ShowInActivityList == ActivityPos::FashionActive && NewActivityManage::IsActivityOpen(activity->ActivityId)) return activity->ActivityId;
    return 0;
  }
  void Init() override {
    isEndless = true;
    ActivityPage::Init();
    strip_ = node->GetBelow<LoopScrollView>();
    strip_->canDrag = [this](Vec2) { return Rest(), true; };
  }
  void OnStart() override {
    ActivityPage::OnStart();
    Rest();
  }
  void Rest() { restsUntil_ = FrameClock::Now() + pause; }
  void OnUpdate() override {
    ActivityPage::OnUpdate();
    if (FrameClock::Now() >= restsUntil_) strip_->velocity = {-speed, 0};
  }

  // "1:3,10": three of ten have been sold. Without it there are enough.
  static bool IsSoldOut(const INewActvity& part) {
    const auto halves = Split(Split(part.ActivityData, ';')[0], ':');
    const auto counts = Split(halves.back(), ',');
    return halves.size() == 2 && counts.size() == 2 && ParseInt(counts[0]) >= ParseInt(counts[1]);
  }
  std::string Obstacle(const INewActvity& part, const ShopOffer& offer) const {
    const int level = offer.limiteShopGrade.Number(0), vip = offer.limiteShopGrade.Number(1);
    if (part.Status == NewActivityStatus::Completed || part.Cur_step == part.Total_step) return GetLanguageText("text_bought");
    if (IsSoldOut(part)) return GetLanguageText("offer_sold_out");
    const bool isAllowed = MainPlayer()->GetPropInt("Level") >= level || MainPlayer()->GetPropInt("VIPLevel") >= vip;  // either will do
    return isAllowed ? "" : GameItemUtil::GetLanguageThenFormat("offer_needs", {level, vip});
  }

  void ShowRow(FashionActiveCell& cell, const INewActvity& part, const ShopOffer& offer) override {
    auto& its = cell.ui;
    const auto goods = ForPlayer(offer.itemInfoList);
    if (!goods.empty()) ShowItem(its.item, goods[0].configid, goods[0].number);
    SetText(its.name, goods.empty() ? "" : GameItemUtil::GetItemName(goods[0].configid));
    SetText(its.power, offer.limiteShopPrice.size() > 1 ? offer.limiteShopPrice[1] : "");
    showcase_.Show(its.render, offer.model, uiName);
    SetCaption(its.buyBtn, GetLanguageText(part.Status == NewActivityStatus::Completed ? "text_bought" : "market_7"));
    SpendOnClick(its.buyBtn, its.price, {{-1, offer.limiteShopPrice.Number(0)}}, {this, [activity = Activity(), key = part.ActivityKey] {
      NewActivityManage::GetNewActivityGift(activity, key);
    }}, Obstacle(part, offer));
  }
};
REGISTER(FashionActivePanel);
