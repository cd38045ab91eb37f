// Exchanges of items for other items. Each has a limit per day and in total.
#include "services/activities/activity_rows.h"
#include "tables/activity_deals.h"
#include "ui/dialogs/text_panels.h"
#include "ui/effects/play_effect_by_color.h"
#include "ui/items/quality.h"
#include "ui/items/tips_util.h"
#include "ui/widgets/node_looks.h"

// An item to hand in, with the sign behind it, or the item that the player gets.
class CollectItemCell : public Component {
 public:
  void OnItemShow(const ItemInfo& item, const std::string& operate = {}) {
    const ItemLook look = FindLook(item.configid);
    const Ref<NetView> bag = NetObjectManager::GetView(VIEW_ID_EQUIP_BAG);
    // Without a bag view the player counts as owning none.
    const int owned = bag ? bag->CountViewObjectConfigID(item.configid) : 0;
    thing_ = item.configid;
    node->SetActive(true);
    // An item to hand in shows owned and needed, so 2 owned of 5 reads "2/5". Without a sign it is
    // the item that the player gets, and only its number appears.
    FillSlot({icon, bg, frame, countText}, look,
        operate.empty() ? std::to_string(item.number) : Format("{0}/{1}", {owned, item.number}));
    TransformUtil::PlayEffectByColor(effect, look.color);
    SetActive(operatorText, !operate.empty());
    SetText(operatorText, operate);
  }

 private:
  FIELD(Ref<SImage>, icon);
  FIELD(Ref<SImage>, frame);
  FIELD(Ref<SImage>, bg);
  FIELD(Ref<Text>, countText);
  FIELD(Ref<Text>, operatorText);
  FIELD(Ref<Node>, effect);
  HANDLER(ShowTips);
  void ShowTips() { TipsUtil::OnlyShowTipsByID(thing_); }
  int thing_ = 0;
};
REGISTER(CollectItemCell);

struct CollectActCellManifest {
  WIDGET(Image, exchangeBtn);
};
struct RedeemActivityUICellManifest : CollectActCellManifest {
  WIDGET(Text, des1Text);
  WIDGET(Text, des2Text);
  WIDGET(Text, des3Text);
  WIDGET(Rect, reachTrans);
};

// A row with the items to hand in and the reward. While its button is grey, a tap does nothing.
template <class Manifest>
class ExchangeCell : public CellOf<Manifest> {
 public:
  // Fills a cell that may have shown another exchange before, so everything that depends on the
  // row is set again, including the ids that GetAward sends later.
  void ShowRow(const CollectAct& act, const INewActvity& part) {
    // Cells are added if the exchange needs more than there are. Surplus ones from a longer
    // exchange stay and are hidden in the loop.
    AddMissing(items, act.CollectItems.size());
    for (size_t i = 0; i < items.size(); ++i) {
      SetActive(items[i], i < act.CollectItems.size());
      if (i < act.CollectItems.size())
        items[i]->OnItemShow(act.CollectItems[i], i + 1 < act.CollectItems.size() ? "+" : "=");
    }
    const auto rewards = ForPlayer(act.RewardItems);
    SetActive(rewardItem, !rewards.empty());
    // One cell stands for the reward, so only the first item that ForPlayer returns is shown. With
    // none the cell is hidden.
    if (rewardItem && !rewards.empty()) rewardItem->OnItemShow(rewards[0]);
    activity_ = part.ActivityID;
    key_ = part.ActivityKey;
    // Both conditions are needed: at 3 of 3 steps the button is grey even if the status is Suc.
    CanExchange_ = part.Cur_step < part.Total_step && part.Status == NewActivityStatus::Suc;
    // The base class depends on the template parameter, so ui is found only through this->.
    SetGrey(this->ui.exchangeBtn, !CanExchange_);
  }

 private:
  FIELD(Refs<CollectItemCell>, items);
  FIELD(Ref<CollectItemCell>, rewardItem);
  HANDLER(GetAward);
  void GetAward() {
    if (CanExchange_) NewActivityManage::GetNewActivityGift(activity_, key_);
  }
  int activity_ = 0, key_ = 0;
  bool CanExchange_ = false;
};
class CollectActCell : public ExchangeCell<CollectActCellManifest> {};
REGISTER(CollectActCell);
class RedeemActivityUICell : public ExchangeCell<RedeemActivityUICellManifest> {};
REGISTER(RedeemActivityUICell);

struct RedeemActivityUIPanelManifest {
  WIDGET(Text, m_time);
  WIDGET(LoopVerticalScrollView, m_NewActivityLVSV, RedeemActivityUICell);
};
// Adds the limits, the required levels and the remaining time to the exchange rows. The shared
// ExchangeCell fills the items and the button, and this panel's ShowRow does the rest.
class RedeemActivityUIPanel : public ActivityRows<activity_template_1Loader> {
  OPERATION(GetTimeLimitList);

  void Init() override {
    ReadManifest(ui);
    UseRows(ui.m_NewActivityLVSV);
  }
  void GetTimeLimitList(int activity) {
    ShowRowsOf(activity);
    ShowActivityTime(ui.m_time, activity);
    ShowMenu();
  }
  // The argument is ignored: whatever was updated, the activity shown last is listed again.
  void OnUpdated(int) override { ShowRowsOf(shownActivity_); }

  void ShowRow(const Ref<LoopViewPoolCell>& cell, const INewActvity& part, const CollectAct& act) override {
    const Ref<RedeemActivityUICell> own = cell.As<RedeemActivityUICell>();
    own->ShowRow(act, part);
    const bool isOver = part.Status == NewActivityStatus::Completed;
    // The button gives way to the mark only when the exchange is Completed. In other states that
    // don't allow an exchange it stays visible but grey, as the cell's ShowRow left it.
    SetActive(own->ui.exchangeBtn, !isOver);
    SetActive(own->ui.reachTrans, isOver);
    SetText(own->ui.des1Text,
        GameItemUtil::GetLanguageThenFormat("text_ui_exchange_01", {act.DailyPerson(), act.AllPerson()}));
    SetText(own->ui.des2Text,
        GameItemUtil::GetLanguageThenFormat("text_ui_exchange_02", {act.DailyAllServer(), act.AllServer()}));
    SetText(own->ui.des3Text, Format("{0}{1} VIP:{2}", {GetLanguageText("offline_3"), act.level(), act.vipLevel()}));
  }

  RedeemActivityUIPanelManifest ui;
};
REGISTER(RedeemActivityUIPanel);

struct CollectTextUIManifest {
  WIDGET(LoopVerticalScrollView, ItemsScorllView, CollectActCell);
  WIDGET(Text, RemainHint);
};
// Shows the same kind of exchanges as RedeemActivityUIPanel, but the cell's ShowRow does all the
// work, as these rows have no texts for limits or levels.
class CollectTextUIPanel : public ActivityRows<activity_template_1Loader> {
  OPERATION(InitData);
  HANDLER(SeekForHelpBtnClick);

  void Init() override {
    ReadManifest(ui);
    UseRows(ui.ItemsScorllView);
  }
  void InitData(int activity) {
    ShowRowsOf(activity);
    // The days are read from the table itself, so there must be one; with no rows listed the hint
    // is left as it is.
    if (loader_ && !activityList_.empty()) ShowActivityDays(ui.RemainHint, *loader_);
  }
  void OnUpdated(int) override { ShowRowsOf(shownActivity_); }
  void ShowRow(const Ref<LoopViewPoolCell>& cell, const INewActvity& part, const CollectAct& act) override {
    cell.As<CollectActCell>()->ShowRow(act, part);
  }
  void SeekForHelpBtnClick() { Explain(GetLanguageText("test_ui_activity_1")); }

  CollectTextUIManifest ui;
};
REGISTER(CollectTextUIPanel);
