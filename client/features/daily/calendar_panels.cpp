/*
 * Builds a weekly timetable of events and the tips that open from it. On start the timetable marks
 * today's column and fills the days' cells from the config tables, writing each shown event's ID
 * into the name of its cell. A tap reads that name back as a key and opens the tips through
 * InitInformation, which fills the texts and the list of item IDs before it tells the scroll view
 * how many cells to show. The reward cells carry their item ID in the same way.
 */
#include "core/config/system_cfg.h"
#include "core/open_with.h"
#include "net/server_time_manager.h"
#include "tables/daily_activities.h"
#include "things/things.h"
#include "ui/items/back_item_cell.h"
#include "ui/items/quality.h"
#include "ui/items/tips_util.h"
#include "ui/panel.h"

struct CalendarMainUIPanelManifest {
  WIDGET(TriggerListener, closeBtn);
  WIDGET(Rect, time);  // contains a text for each hour
  WIDGET(Rect, monday);
  WIDGET(Rect, tuesday);
  WIDGET(Rect, wednesday);
  WIDGET(Rect, thursday);
  WIDGET(Rect, friday);
  WIDGET(Rect, saturday);
  WIDGET(Rect, sunday);
};

// The timetable of events: a column for each day of the week, with today marked. A tap opens the tips of an event.
class CalendarMainUIPanel : public UIBase {
  CalendarMainUIPanelManifest ui;
  std::vector<std::string> activeTimes_;
  Refs<Rect> week_;

  void Init() override {
    ReadManifest(ui);
    // Monday must stay first: the index marks today's column and, plus one, is the day number for
    // GetActivities, so Monday is 1 and Sunday 7.
    week_ = {ui.monday, ui.tuesday, ui.wednesday, ui.thursday, ui.friday, ui.saturday, ui.sunday};
    const std::string times = SystemValue("ActiveOverview", "ShowTime");
    for (std::string_view time : SplitList(times, ',')) activeTimes_.emplace_back(time);
    SetBtnClick(ui.closeBtn, {this, [this] { Close(); }});
  }
  void OnStart() override {
    for (size_t i = 0; i < activeTimes_.size(); ++i)
      SetText({ui.time->node, Format("time_list/open_time{0}/open_time/Text", {int(i)})}, activeTimes_[i]);
    // DayOfWeek counts Sunday as 0, so a Sunday gives (0 + 6) % 7 = 6, the last column, and a
    // Wednesday (3 + 6) % 7 = 2.
    const int today = (ServerTimeManager::GetCurrDateTime().DayOfWeek() + 6) % 7;  // 0 is Monday
    for (int day = 0; day < int(week_.size()); ++day) {
      const Ref<Node> column = week_[size_t(day)]->node;
      SetActive({column, "select"}, day == today);
      if (const auto events = ConfigManager::Get<ActiveOverviewCfgLoader>()->GetActivities(day + 1))
        ShowDay(column->Find("function_list"), *events);
    }
  }
  // events[i] belongs to the hour activeTimes_[i], so entries beyond the number of hours are
  // dropped. An ID without an event is skipped without moving the later ones up.
  void ShowDay(const Ref<Node>& list, const std::vector<std::string>& events) {
    for (size_t i = 0; i < activeTimes_.size() && i < events.size(); ++i) {
      const Ref<Node> cell = list->Child(int(i));
      const auto event = FindDailyEvent(ParseInt(events[i]));
      if (!cell || !event) continue;
      SetText({cell, "Text"}, GetLanguageText(Format("event_active_time_{0}", {event->Type})));
      // OnActiveCellClick knows the event only by this name.
      cell->name = events[i];
      SetBtnClick(cell, {this, &CalendarMainUIPanel::OnActiveCellClick});
    }
  }
  void OnActiveCellClick(int, Ref<Node> cell) {
    if (ConfigManager::Get<ActiveShowCfgLoader>()->GetConfig(KeyOf(cell)))
      OpenWith("ActivityTipsPanel", "InitInformation", {KeyOf(cell)});
  }
};
REGISTER(CalendarMainUIPanel);

struct ActivityTipsPanelManifest {
  WIDGET(Text, activeName, "tips_main/item_tips/tips_main/name");
  WIDGET(Text, activeInformation, "tips_main/item_tips/tips_main/information");
  WIDGET(Rect, rewardTips, "tips_main/item_tips/tips_main/reward");
  WIDGET(
      LoopHorizontalScrollView, m_rewardHSV, BackItemCell, "tips_main/item_tips/tips_main/reward/HorizontalScrollView");
  WIDGET(TriggerListener, Exit, "tips_main/item_tips/Exit");
};

// The tips of an event: a description, and the possible rewards.
class ActivityTipsPanel : public UIBase {
  OPERATION(InitInformation);  // takes an ID of "active_show_cfg"
  HANDLER(OnClickRewardItem);

  ActivityTipsPanelManifest ui;
  std::vector<int> RewardItemIDS_;

  void Init() override {
    ReadManifest(ui);
    SetBtnClick(ui.Exit, {this, [this] { Close(); }});
    ui.m_rewardHSV->SetHandler({this, &ActivityTipsPanel::OnRewardItemShow});
  }
  void InitInformation(int activity) {
    const auto row = ConfigManager::Get<ActiveShowCfgLoader>()->GetConfig(activity);
    // An unknown ID leaves before anything is changed, so texts and rewards never come from
    // different activities.
    if (!row) return;
    SetText(ui.activeName, GetLanguageText(row->ShowTitle));
    const std::string text = GameItemUtil::GetLanguageThenFormat(row->ShowText, {std::to_string(row->NeedLevel)});
    // The text may hold a line break as two characters, a backslash and an n; they become a real
    // line break here.
    SetText(ui.activeInformation, ReplaceAll(text, "\\n", "\n"));
    for (Node* shown : {ui.rewardTips->node, ui.m_rewardHSV->node}) shown->SetActive(!row->ShowIcon.empty());
    // Emptied first, or a second call would add to the earlier rewards. A ShowIcon of "11;12;13"
    // then gives three IDs and a list of three cells, with indexes 0 to 2.
    RewardItemIDS_.clear();
    for (std::string_view thing : SplitList(row->ShowIcon, ';')) RewardItemIDS_.push_back(ParseInt(thing));
    ui.m_rewardHSV->Resume(int(RewardItemIDS_.size()));
  }
  void OnRewardItemShow(Ref<LoopViewPoolCell> item, int index) {
    const Ref<BackItemCell> cell = item.As<BackItemCell>();
    if (!cell || index < 0 || index >= int(RewardItemIDS_.size())) return;
    const int thing = RewardItemIDS_[size_t(index)];
    auto& its = cell->cellmanifest();
    cell->node->name = std::to_string(thing);
    FillSlot({its.photo, its.photobj, its.photobg, its.itemval, its.equipJieNum}, FindDropLook(thing),
        GameItemUtil::GetItemName(thing));
  }
  void OnClickRewardItem(int, Ref<Node> cell) { TipsUtil::OnlyShowTipsByID(KeyOf(cell)); }
};
REGISTER(ActivityTipsPanel);
