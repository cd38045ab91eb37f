#include "base/log.h"
#include "kits/activities/showcase.h"
#include "platform/scene/scene.h"
#include "platform/widgets/scroll_rect.h"
#include "services/activities/activity_time.h"
#include "services/activities/followed_activity.h"
#include "services/activities/limited_offer.h"
#include "ui/items/reward_slot.h"
#include "ui/items/tips_util.h"
#include "ui/look/narrow_layout.h"
#include "ui/panel.h"
#include "ui/widgets/node_looks.h"

struct FashionActiveCellManifest {
  WIDGET(RenderRotation, render);
  WIDGET(Text, name);
  WIDGET(Rect, item);
  WIDGET(Text, price);
  WIDGET(Text, power);  // the old price
  WIDGET(TriggerListener, buyBtn);
  WIDGET(Rect, bg1);  // the backgrounds alternate
  WIDGET(Rect, bg2);
  WIDGET(Rect, bg3);
};
class FashionActiveCell : public CellOf<FashionActiveCellManifest> {};
REGISTER(FashionActiveCell);

struct FashionActivePanelManifest {
  WIDGET(Text, m_time);
  WIDGET(Rect, content, "Scroll View/Viewport/Content");
};

// Clothes for gold, on sale for some days. The panel makes three equal strips with all cards and places them in a row
// that scrolls endlessly. The player can drag it. After a touch it starts scrolling by itself.
class FashionActivePanel : public UIBase {
  FIELD(Ref<Node>, Pool);          // contains the template of the strips
  FIELD(float, MoveSpeed, 0.8f);   // canvas units; it moves by this thirty times per second
  FIELD(float, waittime, 3);       // seconds from the end of a touch until the row moves by itself
  FIELD(float, spacing, 15);       // between two strips
  FIELD(bool, IsAutoMove);
  FIELD(bool, IsTimer);  // the waiting time after a touch is running
  HANDLER(OnExitClick);
  HANDLER(OnBuyItemClick);
  HANDLER(OnItemClick);
  HANDLER(_OnDown);
  HANDLER(_OnUp);

  static constexpr int strips = 3;
  FashionActivePanelManifest ui;
  Showcase showcase_;
  FollowedActivity followed_;
  int activityID_ = 0;
  Ref<activity_template_6Loader> loader_;
  NewActivityManage::Activities activityList_;
  int cards_ = 0, filled_ = 0;  // the number of cards on one strip, and of those filled on all strips
  float width_ = 0;              // the distance from strip to strip
  float last_x_ = 0;
  float timer_ = 0;
  bool hasBought_ = false;

  void Init() override {
    ReadManifest(ui);
    if (!Pool) Pool = node->FindBelow("Pool");
  }
  void OnStart() override {
    activityID_ = NewActivityManage::FirstAt(ActivityPos::FashionActive);
    loader_ = activityID_ == 0 ? nullptr : FindActivity<activity_template_6Loader>(activityID_);
    activityList_ = loader_ ? *NewActivityManage::GetSubActivityInfoS(activityID_) : NewActivityManage::Activities();
    hasBought_ = false;
    last_x_ = 0;
    LetDrag(false);
    ui.content->SetAnchoredPosition({0, 0});
    ClearRenderTexture();
    showcase_ = Showcase();  // the player may hold another weapon now
    while (ui.content->node->ChildCount() > 0) Scene::DestroyNow(ui.content->node->Child(0));
    filled_ = cards_ = 0;
    ShowActivityTime(ui.m_time, activityID_);
    if (activityList_.empty()) return;
    constexpr int least = 4, gap = 30, overlap = 100;
    cards_ = std::max(least, int(activityList_.size()));
    const Ref<Node> card = ShowChildren(Pool->Child(0), cards_).front();
    width_ = std::floor(card->GetRect()->Width() * float(cards_) + spacing + float(gap * (cards_ - 1) - overlap));
  }
  void Register() override {
    if (activityID_ == 0) return;
    followed_.Begin(activityID_, {this, [this](ActivityUpdateType change, Ref<INewActvity> part, int) {
      const auto place = std::ranges::find(activityList_, part);
      if (change != ActivityUpdateType::Update || !hasBought_ || place == activityList_.end()) return;
      for (auto& strip : ui.content->node->Children()) ShowCard(strip, int(place - activityList_.begin()));
    }});
  }
  void UnRegister() override { followed_.Stop(); }

  // ---- the strips

  void LetDrag(bool may) { ui.content->node->GetAbove<ScrollRect>()->horizontal = may; }
  void OnUpdate() override {
    if (filled_ < cards_ * strips) FillNext();
    else if (cards_ > 0) GoRound();
  }
  void FillNext() {  // fills one card per frame, but the visible ones at once
    const int place = filled_ / cards_;
    if (filled_ % cards_ == 0) {
      const Ref<Node> strip = NarrowLayout::CopyInto(ui.content->node, Pool->Child(0));
      strip->name = std::to_string(place);
      strip->SetActive(true);
      strip->GetRect()->SetAnchoredPosition({width_ * float(place + 1), 98});
      for (auto& card : strip->GetAllBelow<FashionActiveCell>()) card->Begin();
    }
    for (int left = filled_ == 0 ? 3 : 1; left > 0; --left)
      ShowCard(ui.content->node->Child(place), filled_++ % cards_);
  }
  void GoRound() {
    if (IsTimer && (timer_ += FrameClock::FrameTime()) > waittime) {
      IsAutoMove = true;
      IsTimer = false;
      LetDrag(false);
    }
    Vec2 at = ui.content->AnchoredPosition();
    if (IsAutoMove) at.x -= MoveSpeed * 30 * FrameClock::FrameTime();
    ui.content->SetAnchoredPosition(at);
    const bool toLeft = at.x < std::exchange(last_x_, at.x);
    // The strips go round: one that has slid out at an edge comes back in at the opposite one.
    const Rect& view = *ui.content->node->Parent()->GetRect();
    const float left = view.WorldCorners()[0].x, right = view.WorldCorners()[2].x;
    for (int i = 0; i < strips; ++i) {
      Rect& strip = *ui.content->node->Child(i)->GetRect();
      const auto corners = strip.WorldCorners();
      if (toLeft ? corners[2].x >= left : corners[0].x <= right) continue;
      const Rect& next = *ui.content->node->Child((i + (toLeft ? strips - 1 : 1)) % strips)->GetRect();
      strip.SetAnchoredPosition(next.AnchoredPosition() + Vec2(toLeft ? width_ : -width_, 0));
    }
  }
  void _OnDown() {
    IsAutoMove = IsTimer = false;
    LetDrag(true);
  }
  void _OnUp() {
    IsTimer = true;
    timer_ = 0;
  }

  // ---- the cards

  void ShowCard(const Ref<Node>& strip, int index) {
    const INewActvity& part = *activityList_[std::min(size_t(index), activityList_.size() - 1)];
    const auto offer = loader_->GetActivityRow(part.ActivityKey);
    const Ref<FashionActiveCell> card = strip->Child(index)->Get<FashionActiveCell>();
    if (!card || !offer) return;
    card->node->name = std::to_string(part.ActivityKey);
    const auto& its = card->ui;
    SetText(its.price, offer->limiteShopPrice.Number(0));
    SetText(its.power, offer->limiteShopPrice.size() > 1 ? offer->limiteShopPrice[1] : "");
    if (const auto goods = ForPlayer(offer->itemInfoList); !goods.empty()) {
      const int thing = goods[0].configid;
      const ItemLook look = FindLook(thing);
      if (look.photo.empty()) {
        LogError("No ID: " + std::to_string(thing));
      } else {
        ShowReward(its.item->node, thing, AmountOf(goods[0]));
        SetEquipRankNum({its.item->node, "JieNum"}, look.rank, thing);  // only equipment has a rank
      }
      its.item->node->Child(0)->name = std::to_string(thing);
      SetText(its.name, GetLanguageText(Format("name_{0}", {thing})));
    }
    ShownModel model = offer->model;
    if (model.showType == UIMODEL_SHOWTYPE::FACTION) model.showType = UIMODEL_SHOWTYPE::NONE;
    showcase_.Show(its.render, model, uiName);
    SetActive(its.buyBtn, true);
    SetCaption(its.buyBtn, GetLanguageText(part.Status == NewActivityStatus::Completed ? "text_bought" : "market_7"));
    SetGrey(its.buyBtn, !CanBuy(part, *offer));
    SetActive(its.bg1, index % 3 == 0);
    SetActive(its.bg2, index % 3 == 1);
    SetActive(its.bg3, index % 3 == 2);
  }
  void OnItemClick(int, Ref<Node> slot) {
    TipsUtil::OnlyShowTipsByID(KeyOf(slot->GetAbove<FashionActiveCell>()->ui.item->node->Child(0)));
  }
  void OnBuyItemClick(int, Ref<Node> button) {
    if (IsGrey(button)) return;
    hasBought_ = true;
    const int key = KeyOf(button->GetAbove<FashionActiveCell>());
    const auto offer = loader_->GetActivityRow(key);
    if (!offer) return;
    if (MainPlayer()->Get(prop::GoldCoin) < offer->limiteShopPrice.Number(0)) OpenPanel("RechargePromptUIPanel");
    else NewActivityManage::GetNewActivityGift(activityID_, key);
  }
  void OnExitClick() { OnDestroyEvent(); }
};
REGISTER(FashionActivePanel);
