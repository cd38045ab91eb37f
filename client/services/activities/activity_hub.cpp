#include "services/activities/activity_hub.h"

#include "core/config/config_manager.h"
#include "services/activities/new_activity_manage.h"
#include "services/open_functions.h"
#include "ui/buttons/locked_functions.h"
#include "ui/look/book_frame.h"
#include "ui/pages/below_windows.h"
#include "ui/widgets/node_looks.h"

// The pages of activities: some have one of their own, all others that of their template.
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
    {0, 17, "FestivalActivityPanel"},
    {0, 50, "OnlineTimeRewardPanel"},
};
// None, and no tab, for what nobody can show.
static std::string PanelOf(const INewActivityXmlLoader& activity) {
  auto page = std::ranges::find_if(pages, [&](const PageOf& one) {
    return one.activity > 0 ? one.activity == activity.ActivityId : one.type == activity.ModelStyle;
  });
  return page != std::end(pages) ? page->panel : "";
}

static bool IsOpenToPlayer(const std::string& tab, bool tell = false) {
  return ButtonControllerManager::IsButtonUnlock(tab, tell);
}

std::vector<ActivityHub::Tab> ActivityHub::Tabs() const {
  std::vector<Tab> tabs;
  for (auto& activity : ConfigManager::Get<PloyMenuLoader>()->GetData()) {
    const Tab tab{std::to_string(activity->ActivityId), activity->MenuName, PanelOf(*activity), activity->ActivityId};
    if (activity->ShowInActivityList != place_ || !NewActivityManage::IsActivityOpen(tab.activity) || !Lists(*activity))
      continue;
    if (!tab.panel.empty() && (locked != Locked::Hidden || IsOpenToPlayer(tab.name))) tabs.push_back(tab);
  }
  for (Tab& tab : MoreTabs()) tabs.push_back(std::move(tab));
  return tabs;
}

void ActivityHub::Init() {
  TabHost::Init();
  ReadManifest(ui_);
}

void ActivityHub::OnStart() {  // an event of the day names its activity as a text
  ShowLocks(uiName);
  if (Data().Count() > 0) std::tie(chosen_) = Given<std::string>();
  shown_.clear();
  ShowTabs();
  for (auto& activity : ConfigManager::Get<PloyMenuLoader>()->GetData()) {  // news that nobody can show count as seen
    const int id = activity->ActivityId;
    if (activity->ShowInActivityList == place_ && PanelOf(*activity).empty() && NewActivityManage::IsNewActivity(id))
      OnLook({.activity = id});
  }
}
void ActivityHub::OnClose() {
  TabHost::OnClose();
  chosen_.clear();
}
void ActivityHub::Register() {
  TabHost::Register();
  Listen(GameEventTypes::ActivityStatusChange, {this, &ActivityHub::OnChange});
}

void ActivityHub::OnChange(GameEventTypes, QuickVarList&) {
  BelowWindows stay(*this, Shown());
  ShowTabs();
}

// What time or money bring about, no record tells.
void ActivityHub::OnUpdate() {
  TabHost::OnUpdate();
  if (FrameClock::Now() >= nextNews_) ShowNews();
}

void ActivityHub::ShowTabs() {
  const auto before = std::ranges::find(tabs_, chosen_, &Tab::name);
  const auto place = before == tabs_.end() ? 0 : before - tabs_.begin();
  tabs_ = Tabs();
  SetActive(ui_.nothing, tabs_.empty() && shown_.empty());
  buttons_ = ShowChildren(ui_.activityTab->node->Parent(), int(tabs_.size()));
  for (size_t i = 0; i < tabs_.size(); ++i) {
    SetCaption(buttons_[i], tabs_[i].caption);
    if (locked == Locked::Grey) SetGrey(buttons_[i], !IsOpenToPlayer(tabs_[i].name));
    Ref<TriggerListener> button = TriggerListener::Get(buttons_[i]);
    button->mayBeSelected = [this, i] { return IsOpenToPlayer(tabs_[i].name, true); };
    button->AddEventListener(PointerKind::Select, {this, &ActivityHub::OnSelect});
    button->AddEventListener(PointerKind::Click, {this, [this](int, Ref<Node> button) {
      const Tab tab = tabs_.at(size_t(button->SiblingIndex()));
      if (IsOpenToPlayer(tab.name)) OnLook(tab);
    }});
  }
  ShowNews();

  auto mayShow = [](const Tab& tab) { return tab.activity > 0 && IsOpenToPlayer(tab.name); };
  auto shown = std::ranges::find(tabs_, chosen_, &Tab::name);  // or else what has come into its place, or the first
  if (shown == tabs_.end())
    shown = std::find_if(tabs_.begin() + std::min(place, std::ssize(tabs_)), tabs_.end(), mayShow);
  if (shown == tabs_.end()) shown = std::ranges::find_if(tabs_, mayShow);
  if (shown != tabs_.end()) Choose(std::string(shown->name));
}

void ActivityHub::Choose(const std::string& name) {
  auto tab = std::ranges::find(tabs_, name, &Tab::name);
  if (tab == tabs_.end()) return;
  const bool isNew = shown_ != name;
  TriggerListener::Get(buttons_[size_t(tab - tabs_.begin())])->DoSelect();
  if (isNew) OnLook(Tab(*tab));
}
void ActivityHub::OnSelect(int, Ref<Node> button) {
  const Tab tab = tabs_.at(size_t(button->SiblingIndex()));
  chosen_ = tab.name;
  if (std::exchange(shown_, tab.name) == tab.name) return;
  if (isNamedAfterPage) SetText(node->GetBelow<BookFrame>()->title, tab.caption);
  ShowPage(tab.panel, tab.activity > 0 ? PooledList{tab.activity} : PooledList());
}

bool ActivityHub::HasNews(int activity) const {
  return NewActivityManage::IsNeedShowRedPoint(place_, activity) || NewActivityManage::IsNewActivity(activity);
}
void ActivityHub::ShowNews() {
  nextNews_ = FrameClock::Now() + 0.3;
  for (size_t i = 0; i < tabs_.size(); ++i)
    SetActive({buttons_[i], "redPoint"}, tabs_[i].activity > 0 && HasNews(tabs_[i].activity));
}
