/*
 * Lists the open activities of one place in a menu and opens the page for the chosen one. OnStart
 * gathers them from the menu table and follows each for changes; derived classes fill the entries
 * through At and ShowEntry. ShowActivity finds the page in the two tables below and hands it the
 * activity's number. Red points are renewed by an event and by a timer.
 */
#include "services/activities/activity_hub.h"

#include <span>

#include "core/config/config_manager.h"
#include "ui/buttons/locked_functions.h"

REGISTER(OptionsButtonCell);

// The panel for an activity or template, and the operation that gets the activity's number.
struct PageOf {
  // A template's number in `ofTemplates`, an activity's number in `ofWelfare`.
  int number;
  const char *panel, *entry;
};
static constexpr PageOf ofTemplates[] = {
    {1, "RedeemActivityUIPanel", "GetTimeLimitList"},
    {2, "TimeRawardUIPanel", "GetTimeLimitList"},
    {3, "TimeLimitRechargeRankPanel", "GetActivityList"},
    {4, "ProductConsumeUIPanel", "GetActivityList"},
    {5, "BugRewardUIPanel", "GetTimeLimitList"},
    {6, "TimeLimitShopUIPanel", "GetTimeLimitList"},
    {7, "ConditionActivityUIPanel", "GetActivityList"},
    {8, "ProductDayUIPanel", "GetActivityList"},
    {9, "GrowthFundPanel", "GetTimeLimitList"},
    {11, "TimeLimitDrawUIPanel", "GetTimeLimitList"},
    {12, "TimeLimitDrawPanel", "GetTimeLimitList"},
    {14, "DailyDealPanel", "GetActivityList"},
    {17, "FestivalActivityPanel", "GetActivityList"},  // only in the panel for activities of this server
    {50, "OnlineTimeRewardPanel", "GetTimeLimitList"},
};
// Activities that have their own panel among the welfare activities, whatever their template.
static constexpr PageOf ofWelfare[] = {
    {1001, "LevelRawardUIPanel", "GetActivityList"},
    {1002, "SevenDayRewardUIPanel", nullptr},  // always shows this activity
    {1003, "RegistrationRawardUIPanel", "initData"},
    {1004, "SupplicationUIPanel", "InitData"},
    {1006, "CollectTextUIPanel", "InitData"},
};

static const PageOf* Find(std::span<const PageOf> pages, int number) {
  const auto page = std::ranges::find(pages, number, &PageOf::number);
  // The pointer stays valid because the tables are static; the span only refers to them.
  return page == pages.end() ? nullptr : &*page;
}
static const PageOf* FindPage(const INewActivityXmlLoader& activity, ActivityPos place) {
  // An own page wins over the template: activity 1003 with template 1 opens
  // RegistrationRawardUIPanel among the welfare activities, but RedeemActivityUIPanel elsewhere.
  const PageOf* own = place == ActivityPos::Welfare ? Find(ofWelfare, activity.ActivityId) : nullptr;
  if (own) return own;
  const bool isElsewhere = activity.ModelStyle == 17 && place != ActivityPos::TimeLimteLocal;
  return isElsewhere ? nullptr : Find(ofTemplates, activity.ModelStyle);
}

void ActivityHub::ShowActivity(const INewActivityXmlLoader& activity) {
  const PageOf* page = FindPage(activity, position_);
  // Without a page the old one still closes, so it doesn't stay beside an entry it doesn't belong
  // to.
  if (!page) return ClosePages();
  OpenPage(page->panel);
  // The number can only be passed once the page has been opened. A null entry means that the page
  // needs none.
  if (page->entry) CallPanel(page->panel, page->entry, {activity.ActivityId});
}
void ActivityHub::OpenPage(const std::string& panel) {
  ClosePages();
  ShowPage(panel);
}

// ---- the menu

void ActivityHub::Init() {
  TabHost::Init();
  OptionsButtonLVSV_ = node->GetBelow<LoopScrollView>();
  OptionsButtonLVSV_->SetHandler({this, &ActivityHub::OptionsButtonShow});
}

void ActivityHub::OnStart() {
  ShowLocks(uiName);
  activityXmlLoaderData_.clear();
  for (auto& activity : ConfigManager::Get<PloyMenuLoader>()->GetData()) {
    const int id = activity->ActivityId;
    if (activity->ShowInActivityList != position_ || !NewActivityManage::IsActivityOpen(id) || !Lists(id)) continue;
    activityXmlLoaderData_.push_back(activity);
    // Kept apart from the entries, because a Delete removes an entry while its callback still has
    // to be unregistered.
    followed_.push_back(id);
    NewActivityManage::RegActivityUpdateCallBack(id, {this, &ActivityHub::UpdateCallBack});
  }
  // Count and First are virtual, so a derived menu may have more entries than there are
  // activities.
  OptionsButtonLVSV_->Resume(Count(), First());
}
void ActivityHub::UnRegister() {
  // The exchange empties the list while handing it over, so a second call unregisters nothing
  // twice.
  for (int activity : std::exchange(followed_, {}))
    NewActivityManage::UnRegActivityUpdateCallBack(activity, {this, &ActivityHub::UpdateCallBack});
}

void ActivityHub::UpdateCallBack(ActivityUpdateType change, Ref<INewActvity>, int activity) {
  // Other changes leave the set of entries as it is; red points are renewed elsewhere.
  if (change != ActivityUpdateType::Delete && change != ActivityUpdateType::Add) return;
  const Ref<INewActivityXmlLoader> known = ConfigManager::Get<PloyMenuLoader>()->GetActivityXMLLoader(activity);
  if (!known) return;
  // An added activity goes to the end, whatever its place in the table.
  if (change == ActivityUpdateType::Add) activityXmlLoaderData_.push_back(known);
  else if (std::erase_if(activityXmlLoaderData_, [&](auto& each) { return each->ActivityId == activity; }) == 0) return;
  OptionsButtonLVSV_->Resume(Count());
}

Ref<INewActivityXmlLoader> ActivityHub::At(int index) const {
  // With 3 activities, the indices -1 and 3 give none, so callers must test the result.
  return index >= 0 && index < int(activityXmlLoaderData_.size()) ? activityXmlLoaderData_[size_t(index)] : nullptr;
}
void ActivityHub::ShowEntry(
    const Ref<LoopViewPoolCell>& cell, const std::string& name, const std::string& caption, bool isChosen) {
  cell->node->name = name;
  const auto& its = cell.As<OptionsButtonCell>()->ui;
  SetText(its.MenuName, caption);
  SetText(its.SelectMenuName, caption);
  const Ref<TriggerListener> button = ButtonOn(cell->node);
  // Both states are set explicitly, because a refilled cell may still look like its previous
  // entry.
  isChosen ? button->DoSelect() : button->DoDeselect();
  // Entries whose key isn't above 0 get no red point, and HasNews isn't asked about them.
  SetActive({cell->node, "redPoint"}, KeyOf(cell) > 0 && HasNews(KeyOf(cell)));
}
void ActivityHub::Choose(const Ref<Node>& entry) {
  // Reaches just the cells that exist now. Those filled later get their state from `isChosen` in
  // ShowEntry, so derived classes must remember the choice themselves.
  for (const Ref<Node>& each : entry->Parent()->Children()) {
    const Ref<TriggerListener> button = ButtonOn(each);
    each == entry ? button->DoSelect() : button->DoDeselect();
  }
}

// ---- red points

bool ActivityHub::HasNews(int activity) const {
  return NewActivityManage::IsNeedShowRedPoint(position_, activity) || NewActivityManage::IsNewActivity(activity);
}
void ActivityHub::ShowRedPoints() {
  for (auto& entry : OptionsButtonLVSV_->content->node->Children())
    SetActive({entry, "redPoint"}, KeyOf(entry) > 0 && HasNews(KeyOf(entry)));
}
void ActivityHub::Register() {
  TabHost::Register();
  // Shows a status change at once instead of at the next turn of the timer in OnUpdate.
  Listen(GameEventTypes::ActivityStatusChange, {this, [this](GameEventTypes, QuickVarList&) { ShowRedPoints(); }});
}
void ActivityHub::OnUpdate() {
  constexpr double updateRedPointSpace = 0.3;
  TabHost::OnUpdate();
  // TabHost is updated in each frame, the red points only every 0.3 seconds: at 60 frames a
  // second, about one frame in 18.
  if (FrameClock::Now() - updateRedPointTime_ < updateRedPointSpace) return;
  updateRedPointTime_ = FrameClock::Now();
  ShowRedPoints();
}
