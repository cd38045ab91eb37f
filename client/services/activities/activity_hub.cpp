#include "services/activities/activity_hub.h"

#include "core/config/config_manager.h"
#include "services/open_functions.h"
#include "ui/buttons/locked_functions.h"
#include "ui/look/book_frame.h"
#include "ui/pages/below_windows.h"
#include "ui/widgets/node_looks.h"

// The pages of activities: some of those for everybody have one of their own, all others that of their template.
static constexpr struct PageOf {
  int activity, type;
  const char* panel;
} pages[] = {
    {1001, 0, "LevelRawardUIPanel"},         // levels
    {1002, 0, "SevenDayRewardUIPanel"},      // the first week
    {1003, 0, "RegistrationRawardUIPanel"},  // signing in
    {1004, 0, "SupplicationUIPanel"},        // prayers
    {1006, 0, "CollectTextUIPanel"},         // things to collect
    {0, 1, "RedeemActivityUIPanel"},
    {0, 2, "TimeRawardUIPanel"},
    {0, 3, "TimeLimitRechargeRankPanel"},
    {0, 4, "ProductConsumeUIPanel"},
    {0, 5, "BugRewardUIPanel"},
    {0, 6, "TimeLimitShopUIPanel"},
    {0, 7, "ConditionActivityUIPanel"},
    {0, 8, "ProductDayUIPanel"},
    {0, 9, "GrowthFundPanel"},
    {0, 11, "TimeLimitDrawUIPanel"},
    {0, 12, "TimeLimitDrawPanel"},
    {0, 14, "DailyDealPanel"},
    {0, 17, "FestivalActivityPanel"},  // only among those of this server
    {0, 50, "OnlineTimeRewardPanel"},
};
static std::string PanelOf(const INewActivityXmlLoader& activity) {  // none for what nobody can show
  const ActivityPos place = activity.ShowInActivityList;
  auto page = std::ranges::find_if(pages, [&](const PageOf& one) {
    if (one.activity > 0) return one.activity == activity.ActivityId && place == ActivityPos::Welfare;
    return one.type == activity.ModelStyle && (one.type != 17 || place == ActivityPos::TimeLimteLocal);
  });
  return page != std::end(pages) ? page->panel : "";
}

static bool IsOpenToPlayer(const std::string& tab, bool tell = false) {
  return ButtonControllerManager::IsButtonUnlock(tab, tell);
}

void ActivityHub::Init() {
  TabHost::Init();
  ReadManifest(ui_);
}

// ---- what it lists

void ActivityHub::Add(const INewActivityXmlLoader& activity) {
  const int id = activity.ActivityId;
  listed_.push_back({std::to_string(id), activity.MenuName, PanelOf(activity), id});
}

void ActivityHub::OnStart() {
  ShowLocks(uiName);
  Unfollow();
  listed_.clear();
  for (auto& activity : ConfigManager::Get<PloyMenuLoader>()->GetData()) {
    const int id = activity->ActivityId;
    if (activity->ShowInActivityList != place_ || !NewActivityManage::IsActivityOpen(id) || !Lists(id)) continue;
    Add(*activity);
    followed_.push_back(id);
    NewActivityManage::RegActivityUpdateCallBack(id, {this, &ActivityHub::OnActivity});
  }
  wanted_ = ParseInt(Data().GetVariant(0).ToString());  // an event of the day gives it as a text
  ShowTabs();
}
void ActivityHub::OnClose() {
  TabHost::OnClose();
  Unfollow();
  shown_.clear();
}
void ActivityHub::Unfollow() {
  for (int activity : std::exchange(followed_, {}))
    NewActivityManage::UnRegActivityUpdateCallBack(activity, {this, &ActivityHub::OnActivity});
}

void ActivityHub::OnActivity(ActivityUpdateType change, Ref<INewActvity>, int activity) {
  const auto place = std::ranges::find(listed_, shown_, &Tab::name) - listed_.begin();
  if (change == ActivityUpdateType::Delete)
    std::erase_if(listed_, [&](const Tab& tab) { return tab.activity == activity; });
  else if (change != ActivityUpdateType::Add) return;
  else if (auto known = ConfigManager::Get<PloyMenuLoader>()->GetActivityXMLLoader(activity)) Add(*known);
  BelowWindows stay(*this, Shown());
  ShowTabs(keepsPlace ? place : -1);
}

// ---- its tabs

void ActivityHub::ShowTabs(std::ptrdiff_t place) {
  tabs_ = listed_;
  for (Tab& tab : MoreTabs()) tabs_.push_back(std::move(tab));
  SetActive(ui_.nothing, tabs_.empty());
  buttons_ = ShowChildren(ui_.activityTab->node->Parent(), int(tabs_.size()));
  for (size_t i = 0; i < tabs_.size(); ++i) {
    const std::string name = tabs_[i].name;
    buttons_[i]->name = name;
    SetCaption(buttons_[i], tabs_[i].caption);
    if (locked == Locked::Grey) SetGrey(buttons_[i], !IsOpenToPlayer(name));
    Ref<TriggerListener> button = TriggerListener::Get(buttons_[i]);
    button->mayBeSelected = [name] { return IsOpenToPlayer(name, true); };
    button->AddEventListener(PointerKind::Select, {this, &ActivityHub::OnSelect});
    button->AddEventListener(PointerKind::Click, {this, &ActivityHub::OnClick});
  }
  ShowNews();

  auto first = listed_.begin() + std::clamp<std::ptrdiff_t>(place, 0, std::ssize(listed_));
  if (wanted_ > 0 && place < 0)
    first = std::ranges::find_if(listed_, [&](auto& tab) { return tab.activity == wanted_ && IsShown(tab); });
  const bool isOpen = first != listed_.end() && IsOpenToPlayer(first->name, true);
  const auto chosen = std::ranges::find(tabs_, isOpen ? first->name : shown_, &Tab::name);
  if (chosen != tabs_.end()) TriggerListener::Get(buttons_[size_t(chosen - tabs_.begin())])->DoSelect();
  else  // it has gone, and its page stays until he chooses another
    for (auto& button : buttons_) TriggerListener::Get(button)->DoDeselect();
  isFresh_ = false;
}

void ActivityHub::OnSelect(int, Ref<Node> button) {
  const Tab tab = tabs_.at(size_t(button->SiblingIndex()));
  if (std::exchange(shown_, tab.name) == tab.name) return;
  isFresh_ = true;
  OnLook(tab);
  if (isNamedAfterPage) SetText(node->GetBelow<BookFrame>()->title, tab.caption);
  if (tab.panel.empty()) ClosePages();
  else ShowPage(tab.panel, tab.activity > 0 ? PooledList{tab.activity} : PooledList());
  OnPage(tab);
}
void ActivityHub::OnClick(int, Ref<Node> button) {  // comes after the selection
  const Tab tab = tabs_.at(size_t(button->SiblingIndex()));
  if (!std::exchange(isFresh_, false) && shown_ == tab.name) OnLookAgain(tab);
}

// ---- what there is to see

bool ActivityHub::IsShown(const Tab& tab) const {
  return (tab.activity == 0 || Lists(tab.activity)) && (locked != Locked::Hidden || IsOpenToPlayer(tab.name));
}
bool ActivityHub::HasNews(int activity) const {
  return NewActivityManage::IsNeedShowRedPoint(place_, activity) || NewActivityManage::IsNewActivity(activity);
}
void ActivityHub::ShowNews() {
  nextNews_ = FrameClock::Now() + 0.3;
  for (size_t i = 0; i < tabs_.size(); ++i) {
    SetActive(buttons_[i], IsShown(tabs_[i]));
    SetActive({buttons_[i], "redPoint"}, tabs_[i].activity > 0 && HasNews(tabs_[i].activity));
  }
}

void ActivityHub::Register() {
  TabHost::Register();
  Listen(GameEventTypes::ActivityStatusChange, {this, [this](GameEventTypes, QuickVarList&) { ShowNews(); }});
}
// What time or money bring about, no record tells.
void ActivityHub::OnUpdate() {
  TabHost::OnUpdate();
  if (FrameClock::Now() >= nextNews_) ShowNews();
}
