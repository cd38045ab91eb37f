/*
 * Fills a scroll list with the rows of one activity and keeps its cells current. UseRows must run
 * first, because it stores the list and the handler that ShowRowsOf relies on. ShowRowsOf then
 * finds the table, copies the rows and follows the activity's updates. The handler, PartAt and the
 * update callback work on that copy, so an index is a place in it.
 */
#include "services/activities/activity_rows.h"

#include "base/log.h"

void ActivityRowsBase::UseRows(const Ref<LoopScrollView>& list) {
  list_ = list;
  list_->SetHandler({this, [this](Ref<LoopViewPoolCell> cell, int index) {
    const int count = int(activityList_.size());
    // With 5 rows, index -1 becomes 4 and index 7 becomes 2. The count is added because % keeps
    // the minus sign.
    if (list_->totalCount < 0 && count > 0) index = (index % count + count) % count;  // the list repeats endlessly
    const Ref<INewActvity> part = index < count ? activityList_[size_t(index)] : nullptr;
    if (part) cell->node->name = std::to_string(part->ActivityKey);
    SetActive(cell, part && Fill(cell, *part));  // hidden, because the reused cell would show another row
  }});
}

void ActivityRowsBase::Read() {
  const auto parts = NewActivityManage::GetSubActivityInfoS(shownActivity_);
  // A copy, so that Arrange can sort or remove rows without changing the manager's list. The parts
  // in it are shared.
  activityList_ = parts ? *parts : NewActivityManage::Activities();
  Arrange(activityList_);
}
void ActivityRowsBase::ShowRowsOf(int activity) {
  shownActivity_ = activity;
  FindTable(ConfigManager::Get<PloyMenuLoader>()->GetActivityXMLLoader(activity));
  Read();
  if (activityList_.empty()) LogError("activity list count <= 0");
  list_->Resume(int(activityList_.size()));
  followed_.Begin(activity, {this, [this](ActivityUpdateType change, Ref<INewActvity> part, int) {
    // Compares refs, not keys. This works because the manager updates a part in place.
    const auto place = std::ranges::find(activityList_, part);
    if (change == ActivityUpdateType::Update)
      OnUpdated(place == activityList_.end() ? -1 : int(place - activityList_.begin()));
  }});
}
void ActivityRowsBase::ShowRowsAgain() {
  Read();
  list_->Refresh();
}
void ActivityRowsBase::OnUpdated(int index) {
  if (index >= 0) list_->Change(index);
}

void ActivityRowsBase::ShowMenu() {
  const auto menu = ConfigManager::Get<PloyMenuLoader>()->GetActivityXMLLoader(shownActivity_);
  if (!menu) return;
  SetPhoto({node, "bg"}, menu->Photo);
  for (size_t i = 0; i < menu->TextWord.size(); ++i)
    SetText({node, "label" + std::to_string(i + 1)}, menu->TextWord[i]);
}

void ActivityRowsBase::ShowClaim(const INewActvity& part, WidgetOf<Node> button, WidgetOf<Node> taken) {
  SetActive(button, part.Status != NewActivityStatus::Completed);
  SetActive(taken, part.Status == NewActivityStatus::Completed);
  SetGrey(button, part.Status != NewActivityStatus::Suc);
}
Ref<INewActvity> ActivityRowsBase::PartAt(const Ref<Node>& button) const {
  // Searches the page's copy, which keeps its parts when the manager empties its own list.
  const auto part = std::ranges::find(activityList_, KeyAt(button), [](auto& each) { return each->ActivityKey; });
  return part == activityList_.end() ? nullptr : *part;
}
void ActivityRowsBase::Claim(const Ref<Node>& button) const {
  if (!IsGrey(button)) NewActivityManage::GetNewActivityGift(shownActivity_, KeyAt(button));
}
