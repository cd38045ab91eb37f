#include "kits/activities/showcase.h"
#include "platform/input/input.h"
#include "platform/widgets/pointer.h"
#include "services/activities/activity_page.h"
#include "services/activities/limited_offer.h"
#include "ui/items/item_slot.h"

struct FashionActiveCellManifest {
  WIDGET(RenderRotation, render);
  WIDGET(Text, name);
  WIDGET(Rect, item);
  WIDGET(Text, price);
  WIDGET(Text, power);  // the price before
  WIDGET(TriggerListener, buyBtn);
  WIDGET(Rect, bg1);    // grounds, which take turns
  WIDGET(Rect, bg2);
  WIDGET(Rect, bg3);
};
class FashionActiveCell : public CellOf<FashionActiveCellManifest> {};
REGISTER(FashionActiveCell);

struct FashionActivePanelManifest {
  WIDGET(TriggerListener, exitBtn);
};

// Clothes for gold, for some days. They stand in a circle, which goes round by itself once somebody has touched it and
// let go.
class FashionActivePanel : public ActivityPage<activity_template_6Loader, FashionActiveCell> {
  HANDLER(OnBuyItemClick);
  static constexpr float MoveSpeed = 48, waittime = 3;  // canvas units a second; seconds after a touch
  FashionActivePanelManifest ui;
  Ref<LoopScrollView> strip_;
  Showcase showcase_;
  double movesFrom_ = 0;  // 0: nobody has touched it

  int Chosen() override { return NewActivityManage::FirstAt(ActivityPos::FashionActive); }
  void Init() override {
    isEndless = true;
    ActivityPage::Init();
    ReadManifest(ui);
    SetBtnClick(ui.exitBtn, {this, [this](int, Ref<Node>) { OnDestroyEvent(); }});
    strip_ = node->GetBelow<LoopScrollView>();
  }
  void OnStart() override {
    ActivityPage::OnStart();
    movesFrom_ = 0;
  }
  bool IsTouched() const {
    return std::ranges::any_of(Input::Touches(), [this](const Input::Touch& touch) {
      const Ref<Node> under = Pointers::At(touch.position);
      return under && under->IsBelow(strip_->node);
    });
  }
  void OnUpdate() override {
    ActivityPage::OnUpdate();
    if (IsTouched()) movesFrom_ = FrameClock::Now() + waittime;
    if (movesFrom_ > 0 && FrameClock::Now() >= movesFrom_) strip_->velocity = {-MoveSpeed, 0};
  }

  void ShowRow(FashionActiveCell& cell, const INewActvity& part, const ShopOffer& offer) override {
    auto& its = cell.ui;
    SetText(its.price, offer.limiteShopPrice.Number(0));
    SetText(its.power, offer.limiteShopPrice.size() > 1 ? offer.limiteShopPrice[1] : "");
    const auto goods = ForPlayer(offer.itemInfoList);
    ShowFirst(its.item, nullptr, goods);
    SetText(its.name, goods.empty() ? "" : GetLanguageText(Format("name_{0}", {goods[0].configid})));
    showcase_.Show(its.render, offer.model, uiName);
    SetCaption(its.buyBtn, GetLanguageText(part.Status == NewActivityStatus::Completed ? "text_bought" : "market_7"));
    SetGrey(its.buyBtn, !CanBuy(part, offer));
    const auto place = std::ranges::find(Shown(), part.ActivityKey, [](auto& one) { return one->ActivityKey; });
    const auto ground = (place - Shown().begin()) % 3;
    SetActive(its.bg1, ground == 0);
    SetActive(its.bg2, ground == 1);
    SetActive(its.bg3, ground == 2);
  }
  void OnBuyItemClick(int, Ref<Node> button) {
    const Ref<INewActvity> part = PartOf(button);
    if (!part || IsGrey(button)) return;
    if (MainPlayer()->Get(prop::GoldCoin) < RowOf(*part)->limiteShopPrice.Number(0)) OpenPanel("RechargePromptUIPanel");
    else NewActivityManage::GetNewActivityGift(Activity(), part->ActivityKey);
  }
};
REGISTER(FashionActivePanel);
