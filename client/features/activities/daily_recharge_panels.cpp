// Rewards for the payments of a day, in stages. The left side lists the rows of the current stage, the right side shows
// the selected row's rewards.
#include "net/server_time_manager.h"
#include "records/activities.h"
#include "services/activities/new_activity_manage.h"
#include "tables/activity_rewards.h"
#include "ui/items/quality.h"
#include "ui/items/tips_util.h"
#include "ui/openings/shop.h"
#include "ui/panel.h"
#include "ui/text/time_left.h"
#include "ui/widgets/node_looks.h"

struct DailyRechargeCellManifest {
  WIDGET(Text, MenuName);
  WIDGET(Text, SelectMenuName);  // the same text while the row is selected
};
class DailyRechargeCell : public CellOf<DailyRechargeCellManifest> {};
REGISTER(DailyRechargeCell);

struct DailyRechargeManifest {
  WIDGET(LoopVerticalScrollView, m_verticalView, DailyRechargeCell);
  WIDGET(Text, m_rechargeDes);
  WIDGET(TriggerListener, m_rechargBtn);
  WIDGET(TriggerListener, m_getBtn);
  WIDGET(Rect, m_finish);
  WIDGET(TriggerListener, m_exitBtn);
  WIDGET(Rect, m_itemList);
  WIDGET(Text, m_time);
};

// Holds the list, the selection and the buttons, while the derived panels supply the rows, the
// progress text and the prizes from their own table. StageRows fills stage_ once per opening,
// SortRows derives rowList_ from it, and SelectaActivity draws the right side for one key. Changes
// of the player's records run through OnDailyRecharge, which sorts and draws again.
class DailyRecharge : public UIBase {
  HANDLER(OnSelectActivity);
  HANDLER(OnClickItemIconButton);

 protected:
  struct StageRow {
    int id = 0;
    std::string amount;  // to be paid
  };
  explicit DailyRecharge(ActivityPos place) : place_(place) {}
  // In the order of the document; empty if there is no current stage.
  virtual std::vector<StageRow> StageRows() const = 0;
  virtual std::string Progress(const ActivityParts& part) const = 0;
  virtual std::vector<ItemInfo> PrizesOf(int row) const = 0;
  template <class Loader>
  Ref<Loader> Table() const {
    // menu_ is empty while no activity is open at place_, so the result has to be tested before
    // use.
    return menu_.As<Loader>();
  }
  // The first row of the current stage. Its rows are marked with 0.
  template <class Loader>
  auto Present() const {
    // A part counts only if the table has a row for its key and its ActivityData parses to 0.
    // Parts without a row are passed over and don't end the search.
    const Ref<Loader> table = Table<Loader>();
    for (auto& part : *NewActivityManage::GetSubActivityInfoS(currentActivityID_))
      if (auto row = table ? table->GetActivityRow(part->ActivityKey) : nullptr;
          row && ParseInt(part->ActivityData) == 0)
        return row;
    // decltype only takes the type of the call and doesn't run it, so a null table is not touched
    // here. The result is an empty row, which StageRows tests for.
    return decltype(table->GetActivityRow(0))();
  }

 private:
  const ActivityPos place_;
  DailyRechargeManifest ui;
  Ref<NetObject> player_ = MainPlayer();
  Ref<INewActivityXmlLoader> menu_;
  // currentIndex_ is a place in rowList_, activitySonID_ the key of the row on the right side.
  // Sorting can put another row at the same place; OptionButtonShow then sets the key to match
  // when it draws that place.
  int currentActivityID_ = 0, activitySonID_ = 0, currentIndex_ = 0;
  std::vector<StageRow> stage_;  // the stage when the panel was opened; the next stage needs another opening
  std::vector<StageRow> rowList_;  // in the order of the list

  void Init() override {
    ReadManifest(ui);
    ui.m_verticalView->SetHandler({this, &DailyRecharge::OptionButtonShow});
    SetBtnClick(
        ui.m_getBtn, {this, [this] { NewActivityManage::GetNewActivityGift(currentActivityID_, activitySonID_); }});
    SetBtnClick(ui.m_rechargBtn, {this, [this] {
      OpenPanel(SeeRecharge{});
      Close();
    }});
    SetBtnClick(ui.m_exitBtn, {this, [this] { Close(); }});
  }
  void OnStart() override {
    const auto open = NewActivityManage::OpenAt(place_);
    menu_ = open.empty() ? nullptr : open.front();
    currentActivityID_ = menu_ ? menu_->ActivityId : 0;
    // menu_ and currentActivityID_ must be set before this, because StageRows goes through
    // Present, which reads both. SortRows in turn needs stage_.
    stage_ = menu_ ? StageRows() : std::vector<StageRow>();
    SortRows();
    ui.m_verticalView->Resume(int(rowList_.size()));
    // SelectaActivity writes this text only if the player has a record for the selected row, so
    // text from an earlier opening has to be removed first.
    SetText(ui.m_rechargeDes, "");
    SelectaActivity(rowList_.empty() ? 0 : rowList_.front().id);
    // With an empty list no new countdown starts, so an earlier one must be stopped here and not
    // just replaced.
    StopTime(ui.m_time);
    if (!rowList_.empty()) ShowTimeToReset();
  }
  void ShowTimeToReset() {  // each midnight begins the next day's countdown
    // Date() drops the time of day. At 22:15 server time the target is 00:00 of the next day, 1
    // hour 45 minutes away. When that is over, onOver calls this method again and the target is
    // worked out from the new day.
    const DateTime midnight = ServerTimeManager::GetCurrDateTime().Date() + TimeSpan::FromDays(1);
    TimeLook look = ActivityTime;
    look.text = "activity_Cumulative_05";
    look.over = "";
    look.onOver = {this, &DailyRecharge::ShowTimeToReset};
    ShowTimeLeft(ui.m_time, midnight, look);
  }
  void Register() override { Listen<ActivityParts>(player_, {this, &DailyRecharge::OnDailyRecharge}); }
  void OnDailyRecharge(
      Ref<NetObject>, const std::string&, NetObjectRecordChangeTypes change, int row, int, const Variant&) {
    if (change != NetObjectRecordChangeTypes::SetValue) return;
    const ActivityParts part = ActivityParts::Of(player_)[row];
    if (part.activity != currentActivityID_) return;
    SortRows();
    ui.m_verticalView->Refresh();
    // Refresh can lead to OptionButtonShow, which selects whatever row now stands at
    // currentIndex_. If the changed row is the selected one after that, its progress and buttons
    // are drawn with the new values here.
    if (part.key == activitySonID_) SelectaActivity(activitySonID_);
  }

  // Rewards that can be claimed come first, claimed ones last.
  void SortRows() {
    // Starting from stage_ each time lets a row come back that an earlier call dropped because its
    // part was not there yet.
    rowList_ = stage_;
    auto part = [this](
                    const StageRow& row) { return NewActivityManage::GetSubActivityInfo(currentActivityID_, row.id); };
    // This must come before the sort, which reads the status through part(row) without testing it.
    std::erase_if(rowList_, [&](auto& row) { return !part(row); });
    // The sort is stable, so rows of equal rank keep the order of stage_. If rows 1 to 4 are
    // Completed, Init, Suc and Init, the list becomes 3, 2, 4, 1.
    std::ranges::stable_sort(rowList_, {}, [&](auto& row) {
      const NewActivityStatus status = part(row)->Status;
      return status == NewActivityStatus::Suc ? 0 : status == NewActivityStatus::Init ? 1 : 2;
    });
  }
  void OptionButtonShow(Ref<LoopViewPoolCell> cell, int index) {
    const bool isListed = index >= 0 && index < int(rowList_.size());
    SetActive(cell, isListed);
    if (!isListed) return;
    const StageRow& row = rowList_[size_t(index)];
    const Ref<TriggerListener> button = cell->node->GetBelow<TriggerListener>();
    // A pooled cell may have shown the selected row before, so it is deselected first and selected
    // again only if it now stands at currentIndex_.
    button->DoDeselect();
    cell->node->name = std::to_string(row.id);
    const std::string text = GameItemUtil::GetLanguageThenFormat("text_ui_acitvity_16", {row.amount});
    auto& its = cell.As<DailyRechargeCell>()->ui;
    SetText(its.MenuName, text);
    SetText(its.SelectMenuName, text);
    if (index != currentIndex_) return;
    button->DoSelect();
    // This is how a tap reaches the right side: OnSelectActivity only moves currentIndex_ and
    // refreshes, and drawing the row at that place selects its key.
    SelectaActivity(row.id);
  }
  void OnSelectActivity(int, Ref<Node> cell) {
    const int index = ui.m_verticalView->GetIndex(cell);
    if (index < 0 || index == currentIndex_) return;
    currentIndex_ = index;
    ui.m_verticalView->Refresh();
  }

  void OnClickItemIconButton(int, Ref<Node> icon) {
    const auto prizes = PrizesOf(activitySonID_);
    // The cast turns a negative place into a huge number, so the one comparison rejects both an
    // icon that has no place and one beyond the prizes.
    if (const auto place = size_t(PlaceInRow(ui.m_itemList, icon)); place < prizes.size())
      TipsUtil::OnlyShowTipsByID(prizes[place].configid);
  }
  void SelectaActivity(int id) {
    activitySonID_ = id;
    // Without a part both buttons and the finish mark are hidden. Otherwise at most one of the
    // three shows, as each stands for a different status.
    const auto part = NewActivityManage::GetSubActivityInfo(currentActivityID_, id);
    SetActive(ui.m_rechargBtn, part && part->Status == NewActivityStatus::Init);
    SetActive(ui.m_getBtn, part && part->Status == NewActivityStatus::Suc);
    SetActive(ui.m_finish, part && part->Status == NewActivityStatus::Completed);
    for (const ActivityParts& row : ActivityParts::Of(player_))
      if (row.activity == currentActivityID_ && row.key == id) SetText(ui.m_rechargeDes, Progress(row));
    ShowPrizes(PrizesOf(id));
  }
  void ShowPrizes(const std::vector<ItemInfo>& prizes) {
    const auto slots = ShowChildren(ui.m_itemList->node, int(prizes.size()));
    // The loop counts slots but also indexes prizes, so ShowChildren must not return more slots
    // than it was asked for.
    for (size_t i = 0; i < slots.size(); ++i) {
      const ItemLook look = FindLook(prizes[i].configid);
      FillSlot({slots[i], "equip_icon", "equip_bg", "equip_frame", "num", nullptr, "star"}, look, prizes[i].number);
      SetEquipRankNum({slots[i], "JieNum"}, look.rank, look.thing);
    }
  }
};

class DailyFirstRechargePanel : public DailyRecharge {
  using Loader = activity_template_16Loader;
  std::vector<StageRow> StageRows() const override {
    std::vector<StageRow> rows;
    // Present finds a row only through the table, so the table needs no test of its own in the
    // loop. A stage of 0 gives no rows.
    if (const auto present = Present<Loader>(); present && present->recgargeStage != 0)
      for (auto& row : Table<Loader>()->GetActivityStateRows(present->recgargeStage))
        rows.push_back({row->activityId, std::to_string(row->rechargeNum)});
    return rows;
  }
  std::string Progress(const ActivityParts& part) const override {
    const auto row = Table<Loader>() ? Table<Loader>()->GetActivityRow(part.key) : nullptr;
    // rechargeType only picks the wording; the numbers are the same for both. With 30 reached of a
    // rechargeNum of 100, either text gets 30 and 100.
    return !row ? ""
                : GameItemUtil::GetLanguageThenFormat(row->rechargeType == 1 ? "chargereward_001" : "chargereward_002",
                      {part.progress, row->rechargeNum});
  }
  std::vector<ItemInfo> PrizesOf(int row) const override {
    return Table<Loader>() ? Table<Loader>()->GetRewardByProf(row) : std::vector<ItemInfo>();
  }

 public:
  DailyFirstRechargePanel() : DailyRecharge(ActivityPos::firsrRecharge) {}
};
REGISTER(DailyFirstRechargePanel);

class DailyRechargePanel : public DailyRecharge {
  using Loader = activity_template_7Loader;
  static std::string Amount(const ConditionRow& row) {
    // The amount is the second field: "3,60" gives "60". Without a comma there is no second field
    // and the result is empty.
    const auto data = Split(row.actvityData, ',');
    return data.size() > 1 ? std::string(data[1]) : "";
  }
  std::vector<StageRow> StageRows() const override {
    std::vector<StageRow> rows;
    if (const auto present = Present<Loader>(); present && !present->actvityData.empty())
      for (auto& row : Table<Loader>()->GetActivityStateRows()) rows.push_back({row->activityId, Amount(*row)});
    return rows;
  }
  // The server only tells whether the amount is reached.
  std::string Progress(const ActivityParts& part) const override {
    const auto row = Table<Loader>() ? Table<Loader>()->GetActivityRow(part.key) : nullptr;
    const std::string whole = row ? Amount(*row) : "";
    // For an amount of 60, a progress of 1 shows 60 of 60 and any other value shows 0 of 60.
    return GameItemUtil::GetLanguageThenFormat("chargereward_001", {part.progress == 1 ? whole : "0", whole});
  }
  std::vector<ItemInfo> PrizesOf(int row) const override {
    return Table<Loader>() ? Table<Loader>()->GetRewardByProf(row) : std::vector<ItemInfo>();
  }

 public:
  DailyRechargePanel() : DailyRecharge(ActivityPos::DailyRecharge) {}
};
REGISTER(DailyRechargePanel);
