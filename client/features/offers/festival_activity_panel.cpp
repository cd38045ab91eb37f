/*
 * Runs a festival page with two lists that are filled from the same activity: quests that earn
 * points, and goods that cost them. GetActivityList is the entry; it follows the activity, finds
 * its table and sorts each part into one of the lists by its row. Both lists draw their cells from
 * a part, for status and progress, and from its row, for texts and prices. Updates of the activity
 * redraw both lists, and a change of the points rewrites the total. Claiming a quest and buying an
 * item send the same request, told apart only by the key.
 */
#include "behaviour/links/hyperlink_manager.h"
#include "records/festivals.h"
#include "services/activities/activity_time.h"
#include "services/activities/new_activity_manage.h"
#include "tables/activity_deals.h"
#include "ui/items/reward_slot.h"
#include "ui/items/tips_util.h"
#include "ui/lists/list_rows.h"

struct FestivalActivityRewardCellManifest {
  WIDGET(SImage, icon1);    // the picture of the points
  WIDGET(Text, valueText);  // the price in points
  WIDGET(Text, buyLimitText);
  WIDGET(Text, nameText);
  WIDGET(TriggerListener, discountTran);
  WIDGET(Rect, hotSellTran);  // the item
};
class FestivalActivityRewardCell : public CellOf<FestivalActivityRewardCellManifest> {
 public:
  void Reset() override {
    CellOf::Reset();
    // Cells are used again for other items, so the effect is switched off whenever a cell is
    // reset.
    SetActive(node->FindBelow("hotEffect"), false);
  }
};
REGISTER(FestivalActivityRewardCell);

struct FestivalActivityDoCellManifest {
  WIDGET(Text, language);
  WIDGET(Text, time);
  WIDGET(Text, value);  // the points for the quest
  WIDGET(TriggerListener, buttonGet);
  WIDGET(TriggerListener, buttonGo);
  WIDGET(Rect, finish);
  WIDGET(SImage, bg);
  WIDGET(SImage, active);
};
class FestivalActivityDoCell : public CellOf<FestivalActivityDoCellManifest> {};
REGISTER(FestivalActivityDoCell);

struct FestivalActivityPanelManifest {
  WIDGET(LoopVerticalScrollView, reward, FestivalActivityRewardCell);
  WIDGET(LoopVerticalScrollView, doTask, FestivalActivityDoCell);
  WIDGET(Text, point);
  WIDGET(SImage, bg);
  WIDGET(Text, text);
  WIDGET(Text, time);
  WIDGET(SImage, bg1);
  WIDGET(SImage, bg3);
  WIDGET(SImage, bg4);
  WIDGET(SImage, bgName);
  WIDGET(TriggerListener, TIPButton);
  WIDGET(Rect, TIPTrans);  // explains the festival
};

// A festival with quests that give points, and items that only points can buy. The caller passes the activity.
class FestivalActivityPanel : public UIBase {
  OPERATION(GetActivityList);
  HANDLER(OnClickExchange);
  HANDLER(OnClickItemButton);
  FestivalActivityPanelManifest ui;
  int curActivityID_ = 0;
  Ref<activity_template_17Loader> loader_;
  ListRows<Ref<INewActvity>> goods_, quests_;  // items for points, and quests

  void Init() override {
    ReadManifest(ui);
    goods_.Use(ui.reward, {this, &FestivalActivityPanel::ShowOffer});
    quests_.Use(ui.doTask, {this, &FestivalActivityPanel::ShowQuest});
    SetBtnClick(ui.TIPButton, {this, [this] { SetActive(ui.TIPTrans, false); }});
  }
  void Register() override {
    Listen(MainPlayer(), prop::GoldCoin, {this, [this] { goods_.Show(); }});
    Listen<FestivalPoints>(MainPlayer(), {this, &FestivalActivityPanel::SetCurPoint});
  }
  void UnRegister() override { Follow(0); }
  // Moves the subscription from the current activity to another; 0 just ends it. Follow(7) after
  // Follow(5) unregisters 5 and registers 7. The old number is needed for unregistering, so
  // curActivityID_ changes last. Following the same activity again first removes its callback, so
  // it isn't registered twice.
  void Follow(int activity) {
    const NewActivityManage::ActivityUpdateCallBack callback{this, &FestivalActivityPanel::LimitShopUpdateCallBack};
    if (curActivityID_ > 0) NewActivityManage::UnRegActivityUpdateCallBack(curActivityID_, callback);
    if (activity > 0) NewActivityManage::RegActivityUpdateCallBack(activity, callback);
    curActivityID_ = activity;
  }

  void GetActivityList(int activity) {
    // Comes first because the points and the claims go by curActivityID_. The table has to be
    // found before the header is filled and before RowOf is used.
    Follow(activity);
    loader_ = FindActivity<activity_template_17Loader>(activity);
    ShowActivityTime(ui.time, activity);
    SetBgAndLable();
    const auto parts = NewActivityManage::GetSubActivityInfoS(activity);
    if (!parts) return LogError("activity list count <= 0");
    std::vector<Ref<INewActvity>> goods, tasks;
    for (auto& part : *parts) {
      // A part without a row counts as a quest, and ShowQuest then hides its cell. Goods therefore
      // have a row when they enter their list.
      const auto row = RowOf(*part);
      (row && row->conditionExchange == 1 ? goods : tasks).push_back(part);
    }
    goods_.Open(goods);
    quests_.Open(tasks);
    SetCurPoint();
  }
  Row<FestivalExchange> RowOf(const INewActvity& part) const {
    return loader_ ? loader_->GetActivityRow(part.ActivityKey) : nullptr;
  }
  void SetBgAndLable() {
    if (!loader_) return;
    SetPhoto(ui.bg, loader_->Photo);
    SetText(ui.text, loader_->TextWord.empty() ? "" : loader_->TextWord[0]);
    SetPhoto(ui.bg1, loader_->bg1);
    // The picture of the points is used here, for the price of each item and for the reward of
    // each quest.
    for (auto& icon : {ui.bg3, ui.bg4}) SetPhoto(icon, loader_->acAcitve);
    SetPhoto(ui.bgName, loader_->acEquipName);
  }
  void SetCurPoint() { SetText(ui.point, FestivalPoints::Find(MainPlayer(), curActivityID_)->points); }
  void LimitShopUpdateCallBack(ActivityUpdateType change, Ref<INewActvity>, int) {
    // Redraws the rows only; parts are divided into goods and quests in GetActivityList alone.
    if (change != ActivityUpdateType::Update) return;
    quests_.Show();
    goods_.Show();
  }

  void ShowOffer(Ref<LoopViewPoolCell> cell, const Ref<INewActvity>& part) {
    auto& its = cell.As<FestivalActivityRewardCell>()->ui;
    // Not checked for null, because GetActivityList puts only parts with a row among the goods.
    const auto row = RowOf(*part);
    // The second number of conditionType is the limit here, and the number of steps to do in a
    // quest.
    const int limit = row->conditionType.Number(1);
    if (!row->itemInfoList.empty()) {
      const int thing = row->itemInfoList.front().configid;
      // The cell is named after the item, which OnClickItemButton needs for the tips. A purchase
      // can't use that name and finds its part through goods_.At instead.
      cell->node->name = std::to_string(thing);
      ShowReward(its.hotSellTran->node, thing, "");
      SetText(its.nameText, GetLanguageText(Format("name_{0}", {thing})));
    }
    // With a limit of 3, the third purchase shows "3/3" and turns the button grey, which also
    // makes OnClickExchange ignore it.
    SetGrey(its.discountTran, part->Cur_step >= limit);
    SetText(its.buyLimitText, Format("{0}/{1}", {part->Cur_step, limit}));
    SetPhoto({cell->node}, loader_->acPre);
    SetPhoto(its.icon1, loader_->acAcitve);
    SetText(its.valueText, row->exchangeType);
  }
  void OnClickExchange(int, Ref<Node> button) {
    const auto part = goods_.At(button);
    if (part && !IsGrey(button)) NewActivityManage::GetNewActivityGift(curActivityID_, (*part)->ActivityKey);
  }
  void OnClickItemButton(int, Ref<Node> slot) {
    TipsUtil::OnlyShowTipsByID(KeyOf(Ref<Node>(slot->GetAbove<LoopViewPoolCell>()->node)));
  }

  void ShowQuest(Ref<LoopViewPoolCell> cell, const Ref<INewActvity>& part) {
    const auto row = RowOf(*part);
    SetActive(cell, bool(row));
    if (!row) return;
    auto& its = cell.As<FestivalActivityDoCell>()->ui;
    SetPhoto(its.bg, loader_->acBg1);
    SetPhoto(its.active, loader_->acAcitve);
    SetText(its.language, row->language);
    SetText(its.time, Format("{0}/{1}", {part->Cur_step, row->conditionType.Number(1)}));
    SetText(its.value, row->exchangeType);
    // At most one of the three is shown: buttonGo while the quest is open, buttonGet when its
    // points can be claimed, finish after that. An open quest without a hyperlink shows none of
    // them.
    const bool isToDo = part->Status == NewActivityStatus::Init, isDone = part->Status == NewActivityStatus::Suc;
    SetActive(its.buttonGo, isToDo && row->hyperlink != 0);
    SetActive(its.buttonGet, isDone);
    SetActive(its.finish, !isToDo && !isDone);
    its.buttonGo->AddEventListener(
        PointerKind::Click, {this, [link = row->hyperlink] { HyperlinkManager::BeginHyperlink(link); }});
    // The key is copied into the handler, while the activity is read on the click.
    its.buttonGet->AddEventListener(PointerKind::Click,
        {this, [this, key = part->ActivityKey] { NewActivityManage::GetNewActivityGift(curActivityID_, key); }});
  }
};
REGISTER(FestivalActivityPanel);
