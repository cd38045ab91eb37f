#include "kits/activities/showcase.h"
#include "platform/input/input.h"
#include "platform/widgets/pointer.h"
#include "services/activities/activity_rows.h"
#include "services/activities/limited_offer.h"
#include "ui/items/item_slot.h"

struct FashionActiveCellManifest {
  WIDGET(RenderRotation, render);
  WIDGET(Text, name);
  WIDGET(Rect, item);
  WIDGET(Text, price);
  WIDGET(Text, power);  // the price before
  WIDGET(TriggerListener, buyBtn);
};
class FashionActiveCell : public CellOf<FashionActiveCellManifest> {};
REGISTER(FashionActiveCell);

struct FashionActivePanelManifest {
  WIDGET(TriggerListener, exitBtn);
  WIDGET(Text, m_time);
};

// Clothes for gold, for some days. They stand in a circle, which goes round by itself once somebody has touched it and
// let go.
class FashionActivePanel : public ActivityRows<activity_template_6Loader> {
  HANDLER(OnBuyItemClick);
  static constexpr float MoveSpeed = 48, waittime = 3;  // canvas units a second; seconds after a touch
  FashionActivePanelManifest ui;
  Ref<LoopScrollView> strip_;
  Showcase showcase_;
  double movesFrom_ = 0;  // 0: nobody has touched it

  void Init() override {
    ReadManifest(ui);
    SetBtnClick(ui.exitBtn, {this, [this](int, Ref<Node>) { OnDestroyEvent(); }});
    strip_ = node->GetBelow<LoopScrollView>();
    UseRows(strip_);
  }
  void OnStart() override {
    movesFrom_ = 0;
    const int activity = NewActivityManage::FirstAt(ActivityPos::FashionActive);
    if (activity == 0) return strip_->Resume(0);
    ShowRowsOf(activity);
    strip_->Resume(-1);  // without end
    ShowActivityTime(ui.m_time, activity);
  }
  void OnUpdated(int) override { ShowRowsAgain(); }  // it may be seen twice

  bool IsTouched() const {
    return std::ranges::any_of(Input::Touches(), [this](const Input::Touch& touch) {
      const Ref<Node> under = Pointers::At(touch.position);
      return under && under->IsBelow(strip_->node);
    });
  }
  void OnUpdate() override {
    if (IsTouched()) movesFrom_ = FrameClock::Now() + waittime;
    if (movesFrom_ > 0 && FrameClock::Now() >= movesFrom_) strip_->velocity = {-MoveSpeed, 0};
  }

  void ShowRow(const Ref<LoopViewPoolCell>& cell, const INewActvity& part, const ShopOffer& offer) override {
    const auto& its = cell.As<FashionActiveCell>()->ui;
    SetText(its.price, offer.limiteShopPrice.Number(0));
    SetText(its.power, offer.limiteShopPrice.size() > 1 ? offer.limiteShopPrice[1] : "");
    const auto goods = ForPlayer(offer.itemInfoList);
    ShowFirst(its.item, nullptr, goods);
    SetText(its.name, goods.empty() ? "" : GetLanguageText(Format("name_{0}", {goods[0].configid})));
    showcase_.Show(its.render, offer.model, uiName);
    SetCaption(its.buyBtn, GetLanguageText(part.Status == NewActivityStatus::Completed ? "text_bought" : "market_7"));
    SetGrey(its.buyBtn, !CanBuy(part, offer));
  }
  void OnBuyItemClick(int, Ref<Node> button) {
    const auto offer = loader ? loader->GetActivityRow(KeyAt(button)) : nullptr;
    if (!offer || IsGrey(button)) return;
    if (MainPlayer()->Get(prop::GoldCoin) < offer->limiteShopPrice.Number(0)) OpenPanel("RechargePromptUIPanel");
    else Claim(button);
  }
};
REGISTER(FashionActivePanel);
