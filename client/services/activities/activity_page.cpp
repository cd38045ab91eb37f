/*
 * Shows one activity as a page with a list of rows. OnStart settles which activity it is,
 * subscribes to its changes and calls ShowRows, which rebuilds `parts_` from the server's data.
 * The list's handler then turns each index into a part and lets the derived class fill the cell.
 * Clicks take the reverse way, from a node through PartOf to its part.
 */
#include "services/activities/activity_page.h"

#include "core/config/config_manager.h"
#include "core/managers.h"
#include "ui/pages/tab_host.h"

// Cells with several grounds take turns: the part grounds_in_turn.
static void ShowGround(const Ref<Node>& grounds, int row) {
  if (!grounds) return;
  const int count = int(grounds->Children().size());
  // Also right for negative rows: with 3 grounds, row -1 shows ground 2. Without grounds the loop
  // never divides.
  for (int i = 0; i < count; ++i) grounds->Children()[size_t(i)]->SetActive((row % count + count) % count == i);
}

void ActivityPageBase::Init() {
  ReadManifest(head_);
  if (hasList) list_ = node->GetBelow<LoopScrollView>();
  if (list_)
    list_->SetHandler({this, [this](Ref<LoopViewPoolCell> cell, int index) {
      const Ref<INewActvity> part = PartAt(index);
      SetActive(cell, bool(part));
      ShowGround(cell->node->Find("grounds"), index);
      if (!part) return;
      cell->node->name = std::to_string(part->ActivityKey);
      Fill(cell, *part);
    }});
}

// Runs again whenever a hub passes a number through GetActivityList, so it has to replace all that
// an earlier activity left.
void ActivityPageBase::OnStart() {
  activity_ = Chosen();
  menu_ = activity_ > 0 ? ConfigManager::Get<PloyMenuLoader>()->GetActivityXMLLoader(activity_) : nullptr;
  Hear(activity_);
  SetPhoto(head_.bg, menu_ && !menu_->Photo.empty() ? menu_->Photo : "clear");
  SetText(head_.label1, "");
  for (size_t i = 0; menu_ && i < menu_->TextWord.size(); ++i)
    SetText({node, "label" + std::to_string(i + 1)}, menu_->TextWord[i]);
  parts_.clear();
  // Emptied first, so that ShowRows sees a changed count and starts the list anew instead of just
  // refreshing it.
  if (list_) list_->Resume(0);
  ShowRows();
  if (list_ && parts_.empty() && NewActivityManage::IsActivityOpen(activity_)) LogError("activity list count <= 0");
}

void ActivityPageBase::Hear(int activity) {
  const NewActivityManage::ActivityUpdateCallBack callback{this, &ActivityPageBase::OnActivity};
  // The old subscription goes first, so repeated starts don't pile up callbacks. An activity of 0
  // only unsubscribes.
  if (heard_ > 0) NewActivityManage::UnRegActivityUpdateCallBack(heard_, callback);
  if (activity > 0) NewActivityManage::RegActivityUpdateCallBack(activity, callback);
  heard_ = activity;
}

void ActivityPageBase::ShowRows() {
  const size_t before = parts_.size();
  parts_.clear();
  if (NewActivityManage::IsActivityOpen(activity_)) {
    const Parts parts = Listed(*NewActivityManage::GetSubActivityInfoS(activity_));
    // Parts without a row must be dropped here: Fill in ActivityPage dereferences the row without
    // a test.
    std::ranges::copy_if(parts, std::back_inserter(parts_), [&](auto& part) { return HasRow(*part); });
  }
  // Stable, so parts that ComesBefore doesn't tell apart keep the order of Listed.
  std::ranges::stable_sort(parts_, [&](auto& a, auto& b) { return ComesBefore(*a, *b); });
  // An equal count only refreshes the cells; another count restarts the list, with -1 for an
  // endless one.
  if (list_ && parts_.size() == before) list_->Refresh();
  else if (list_) list_->Resume(isEndless && !parts_.empty() ? -1 : int(parts_.size()));
  // ShowTime and ShowMore run inside ShowRows, so an override that calls ShowRows directly would
  // never return.
  ShowTime();
  ShowMore();
}

Ref<INewActvity> ActivityPageBase::Untold(int key) const {
  Ref<INewActvity> part = New<INewActvity>();
  part->ActivityID = activity_;
  part->ActivityKey = key;
  return part;
}

bool ActivityPageBase::WhatWaitsFirst(const INewActvity& a, const INewActvity& b) {
  auto place = [](const INewActvity& part) { return part.Status == NewActivityStatus::Suc ? -2 : int(part.Status); };
  return place(a) < place(b);
}

bool ActivityPageBase::WhatIsNextFirst(const INewActvity& a, const INewActvity& b) {
  auto place = [](const INewActvity& part) {
    // False sorts before true: if 1 is completed, the keys 1, 2, 3 become 2, 3, 1.
    return std::pair(part.Status == NewActivityStatus::Completed, part.ActivityKey);
  };
  return place(a) < place(b);
}

void ActivityPageBase::ShowTime() { ShowActivityTime(head_.m_time, activity_, {this, &ActivityPageBase::ShowRows}); }

Ref<INewActvity> ActivityPageBase::PartAt(int row) const {
  const int count = int(parts_.size());
  // With 5 parts, row -1 becomes 4 and row 7 becomes 2.
  if (isEndless && count > 0) row = (row % count + count) % count;
  return row >= 0 && row < count ? parts_[size_t(row)] : nullptr;
}
Ref<INewActvity> ActivityPageBase::PartOf(const Ref<Node>& inCell) const {
  const int row = list_ ? list_->GetIndex(inCell) : -1;
  // Tested here because PartAt would wrap -1 to the last part of an endless list.
  return row >= 0 ? PartAt(row) : nullptr;
}

void ActivityPageBase::ShowClaim(const INewActvity& part, WidgetOf<Node> button, WidgetOf<Node> taken) {
  SetActive(button, part.Status != NewActivityStatus::Completed);
  SetActive(taken, part.Status == NewActivityStatus::Completed);
  SetGrey(static_cast<const Ref<Node>&>(button), part.Status != NewActivityStatus::Suc);
}
void ActivityPageBase::ClaimRow(const Ref<Node>& inCell) const {
  Ref<INewActvity> part = PartOf(inCell);
  // A grey button may still be pressed; only Suc sends a request.
  if (part && part->Status == NewActivityStatus::Suc)
    NewActivityManage::GetNewActivityGift(activity_, part->ActivityKey);
}

void ActivityPageBase::Follow(const std::string& link) {
  // Inside a hub the whole hub closes, not just this page.
  const Ref<TabHost> around = TabHost::Around(uiName);
  if (around) {
    around->Close();
  } else {
    Close();
  }
  CallManager("HyperlinkManager", "BeginHyperlink", {ParseInt(link)});
}
