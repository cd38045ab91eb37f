#include "kits/activities/showcase.h"
#include "platform/input/input.h"
#include "platform/widgets/pointer.h"
#include "services/activities/activity_page.h"
#include "services/activities/limited_offer.h"
#include "ui/items/consume_helper.h"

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

  int Chosen() override { return NewActivityManage::FirstAt(ActivityPos::FashionActive); }
  void Init() override {
    isEndless = true;
    ActivityPage::Init();
    strip_ = node->GetBelow<LoopScrollView>();
    strip_->canDrag = [this](Vec2) {
      Rest();
      return true;
    };
  }
  void OnStart() override {
    ActivityPage::OnStart();
    Rest();
  }
  void Rest() { restsUntil_ = FrameClock::Now() + pause; }
  bool IsTouched() const {
    return std::ranges::any_of(Input::Touches(), [this](const Input::Touch& touch) {
      const Ref<Node> under = Pointers::At(touch.position);
      return under && under->IsBelow(strip_->node);
    });
  }
  void OnUpdate() override {
    ActivityPage::OnUpdate();
    if (IsTouched()) Rest();
    if (FrameClock::Now() >= restsUntil_) strip_->velocity = {-speed, 0};
  }

  void ShowRow(FashionActiveCell& cell, const INewActvity& part, const ShopOffer& offer) override {
    auto& its = cell.ui;
    const auto goods = ForPlayer(offer.itemInfoList);
    ShowFirst(its.item, nullptr, goods);
    SetText(its.name, goods.empty() ? "" : GetLanguageText(Format("name_{0}", {goods[0].configid})));
    SetText(its.power, offer.limiteShopPrice.size() > 1 ? offer.limiteShopPrice[1] : "");
    showcase_.Show(its.render, offer.model, uiName);
    SetCaption(its.buyBtn, GetLanguageText(part.Status == NewActivityStatus::Completed ? "text_bought" : "market_7"));
    const int price = offer.limiteShopPrice.Number(0);
    ShowCost(its.price, {{CapitalType::Gold, price}});
    SetGrey(its.buyBtn, !CanBuy(part, offer));
    its.buyBtn->AddEventListener(
        PointerKind::Click, {this, [activity = part.ActivityID, key = part.ActivityKey, price](int, Ref<Node> button) {
      if (!IsGrey(button) && !GameItemUtil::ifNeedPopupRecharge(price, false))
        NewActivityManage::GetNewActivityGift(activity, key);
    }});
  }
};
REGISTER(FashionActivePanel);
