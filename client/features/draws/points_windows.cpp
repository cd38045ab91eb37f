/*
 * Shows rows of an activity's table in scrolling lists and lets the player claim what a row
 * offers. The base window keeps the rows, names each cell after its row's key and redraws a cell
 * when its part of the activity changes; the two panels fill the cells and handle the clicks. A
 * click finds its row again through that name. The list must be handed over before InitData runs,
 * since InitData fills it.
 */
#include "features/draws/points_windows.h"

#include "properties/draws.h"
#include "ui/items/reward_slot.h"
#include "ui/items/tips_util.h"

void PointsWindow::ShowRowsIn(const Ref<LoopScrollView>& list) {
  list_ = list;
  list_->SetHandler({this, [this](Ref<LoopViewPoolCell> cell, int index) {
    if (index < 0 || index >= int(rows_.size())) return;
    const PointsRow& row = *rows_[size_t(index)];
    // A cell may show another row later, so the name is set at each showing; KeyAt reads it back
    // after a click.
    cell->node->name = std::to_string(row.activityId);
    ShowRow(cell, row);
  }});
}
void PointsWindow::InitData(const PointsRows& rows, int activity) {
  // Set before the list is filled, because ShowRow looks up parts with it.
  activityID_ = activity;
  followed_.Begin(activity, {this, [this](ActivityUpdateType change, Ref<INewActvity> part, int) {
    if (change != ActivityUpdateType::Update) return;
    // Finds the row whose key the changed part carries and redraws just that cell, for example
    // index 2 for the third row. A part without a row here is ignored.
    const auto row = std::ranges::find(rows_, part->ActivityKey, [](auto& each) { return each->activityId; });
    if (row != rows_.end()) list_->Change(int(row - rows_.begin()));
  }});
  // Without new rows, the earlier rows and cells stay as they are.
  if (rows.empty()) return;
  rows_ = rows;
  list_->Resume(int(rows_.size()));
}

// ---- items for points

struct PointsRedeemCellManifest {
  WIDGET(TriggerListener, exchange);
  WIDGET(Rect, item);
  WIDGET(Text, desText);
  WIDGET(Text, needNum);
  WIDGET(Rect, finish);
};
class PointsRedeemCell : public CellOf<PointsRedeemCellManifest> {};
REGISTER(PointsRedeemCell);
REGISTER(PointsRedeemPanel);

static int Points() { return MainPlayer()->Get(prop::TotalRemainScore); }

void PointsRedeemPanel::Init() {
  ReadManifest(ui);
  ShowRowsIn(ui.m_loopView);
}
void PointsRedeemPanel::Register() {
  Listen(MainPlayer(), prop::TotalRemainScore, {this, &PointsRedeemPanel::ShowPoints});
}
void PointsRedeemPanel::ShowPoints() { SetText(ui.myNum, Points()); }
void PointsRedeemPanel::InitData(const PointsRows& rows, int activity) {
  // Done apart from the list, so the points appear even when there are no rows.
  ShowPoints();
  PointsWindow::InitData(rows, activity);
}

void PointsRedeemPanel::ShowRow(const Ref<LoopViewPoolCell>& cell, const PointsRow& row) {
  const auto& its = cell.As<PointsRedeemCell>()->ui;
  const Ref<INewActvity> part = NewActivityManage::GetSubActivityInfo(activityID_, row.activityId);
  // drawCount holds the price in points first, then the limit. With 50 and 3, and a Cur_step of 1,
  // the cell shows 1 and 3 as progress and 50 as the price.
  const int count = part ? part->Cur_step : 0, limit = row.drawCount.Number(1);
  if (!row.itemInfoList.empty()) ShowReward(its.item->node, row.itemInfoList[0]);
  // This takes effect for a row without a part; otherwise the status below sets the grey again.
  SetGrey(its.exchange, count >= limit);
  if (part) {
    SetActive(its.exchange, part->Status != NewActivityStatus::Completed);
    SetActive(its.finish, part->Status == NewActivityStatus::Completed);
    SetGrey(its.exchange, part->Status != NewActivityStatus::Suc);
  }
  // A limit of zero selects the text with the count alone, and drawCount[1] is not read.
  SetText(its.desText,
      limit != 0 ? GameItemUtil::GetLanguageThenFormat("text_activity_11_02", {count, row.drawCount[1]})
                 : GameItemUtil::GetLanguageThenFormat("text_ui_acitvity_6", {count}));
  SetText(its.needNum, row.drawCount.empty() ? "" : row.drawCount[0]);
}
void PointsRedeemPanel::ClickExcharge(int, Ref<Node> button) {
  if (IsGrey(button)) return;
  const int key = KeyAt(button);
  const auto table = FindActivity<activity_template_11Loader>(activityID_);
  const auto row = table ? table->GetActivityRow(key) : nullptr;
  // Null unless the row was found too, so checking the part is enough to use the row below.
  const Ref<INewActvity> part = row ? NewActivityManage::GetSubActivityInfo(activityID_, key) : nullptr;
  if (!part) return;
  // Having exactly the price is enough: 50 points buy an item for 50, while 49 bring up the
  // message.
  if (part->Cur_step < part->Total_step && Points() >= row->drawCount.Number(0))
    return NewActivityManage::GetNewActivityGift(activityID_, key);
  GameItemUtil::ShowSystemMessageByLanguage("text_activity_11_03");
}

void PointsRedeemPanel::ClickItemShowTips(int, Ref<Node> icon) { TipsUtil::OnlyShowTipsByID(KeyOf(icon)); }

// ---- rewards for the ranking

REGISTER(PrizeRankRecordsPanel);

void PrizeRankRecordsPanel::Init() {
  ReadManifest(ui);
  ShowRowsIn(ui.m_loopView);
}
void PrizeRankRecordsPanel::ShowRow(const Ref<LoopViewPoolCell>& cell, const PointsRow& row) {
  const auto& its = cell.As<LevelRewardCell>()->ui;
  ShowRewards(its.RewardItemList, row.itemInfoList);
  SetText(its.LevelText,
      GameItemUtil::GetLanguageThenFormat("text_activity_11_04", {row.drawGrade.Number(0), row.drawGrade.Number(1)}));
  const Ref<INewActvity> part = NewActivityManage::GetSubActivityInfo(activityID_, row.activityId);
  if (!part) return;
  SetActive(its.ReciveButton, part->Status != NewActivityStatus::Completed);
  SetActive(its.Success, part->Status == NewActivityStatus::Completed);
  // Grey for each status but Suc; ClickExcharge relies on this and does not check the status
  // itself.
  SetGrey(its.ReciveButton, part->Status != NewActivityStatus::Suc);
}
void PrizeRankRecordsPanel::ClickExcharge(int, Ref<Node> button) {
  if (!IsGrey(button)) NewActivityManage::GetNewActivityGift(activityID_, KeyAt(button));
}
void PrizeRankRecordsPanel::ClickItemShowTips(int, Ref<Node> slot) { TipsUtil::OnlyShowTipsByID(KeyOf(slot)); }
