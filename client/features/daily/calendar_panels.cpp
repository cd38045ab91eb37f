#include "core/config/system_cfg.h"
#include "net/server_time_manager.h"
#include "platform/widgets/scroll_rect.h"
#include "tables/daily_activities.h"
#include "ui/items/item_slot.h"
#include "ui/openings/daily.h"
#include "ui/panel.h"
#include "ui/widgets/node_looks.h"

struct CalendarMainUIPanelManifest {
  WIDGET(ScrollRect, days);
  WIDGET(Rect, time);  // a text for each hour
  WIDGET(Rect, monday);
  WIDGET(Rect, tuesday);
  WIDGET(Rect, wednesday);
  WIDGET(Rect, thursday);
  WIDGET(Rect, friday);
  WIDGET(Rect, saturday);
  WIDGET(Rect, sunday);
};

// What begins when: a column for each day of the week, today's marked. It opens at what comes next. A tap tells about
// an event.
class CalendarMainUIPanel : public UIBase {
  HANDLER(OnActiveCellClick);

  CalendarMainUIPanelManifest ui;
  std::vector<Ref<Rect>> week;
  std::vector<std::string> activeTimes;
  bool isNew = false;
  int shownToday = 0;

  void Init() override {
    ReadManifest(ui);
    week = {ui.monday, ui.tuesday, ui.wednesday, ui.thursday, ui.friday, ui.saturday, ui.sunday};
    const std::string times = SystemValue("ActiveOverview", "ShowTime");
    for (std::string_view time : SplitList(times, ',')) activeTimes.emplace_back(time);
  }
  void OnStart() override {
    isNew = true;
    const auto hours = ShowChildren(ui.time->node, int(activeTimes.size()));
    for (size_t i = 0; i < hours.size() && i < activeTimes.size(); ++i) SetText(hours[i], activeTimes[i]);
    shownToday = Today();
    for (int day = 0; day < int(week.size()); ++day) {
      const Ref<Node> column = week[size_t(day)]->node;
      SetActive(column->FindBelow("select"), day == shownToday);
      ShowDay(
          column->FindBelow("function_list"), ConfigManager::Get<ActiveOverviewCfgLoader>()->GetActivities(day + 1));
    }
  }
  static int Today() { return (ServerTimeManager::GetCurrDateTime().DayOfWeek() + 6) % 7; }  // from Monday on
  void OnUpdate() override {
    if (Today() != shownToday) OnStart();
  }
  void OnLateUpdate() override {  // once it has its size
    if (!std::exchange(isNew, false) || activeTimes.empty()) return;
    const std::string now = ServerTimeManager::GetCurrDateTime().ToString("HH:mm");
    const float height = ui.days->content->Height(), beyond = height - ui.days->node->GetRect()->Height();
    const float passed =
        float(std::ranges::count_if(activeTimes, [&](const std::string& time) { return time < now; })) /
        float(activeTimes.size());
    if (beyond > 0) ui.days->SetNormalizedPosition(std::max(0.0f, 1 - passed * height / beyond), 1);
  }
  // An hour at which nothing begins is an empty cell.
  void ShowDay(const Ref<Node>& list, const Row<std::vector<std::string>>& events) {
    const auto cells = ShowChildren(list, int(activeTimes.size()));
    for (size_t i = 0; i < cells.size() && i < activeTimes.size(); ++i) {
      const auto event = events && i < events->size() ? FindDailyEvent(ParseInt((*events)[i])) : nullptr;
      cells[i]->name = event ? std::to_string(event->ID) : "empty";
      SetActive(cells[i]->FindBelow("event"), bool(event));
      if (event) SetText(cells[i]->FindBelow("Text"), GetLanguageText(Format("event_active_time_{0}", {event->Type})));
    }
  }
  void OnActiveCellClick(int, Ref<Node> cell) {
    const int event = KeyOf(cell->Parent());
    if (ConfigManager::Get<ActiveShowCfgLoader>()->GetConfig(event)) OpenPanel(TellAboutActivity{.activity = event});
  }
};
REGISTER(CalendarMainUIPanel);

struct ActivityTipsPanelManifest {
  WIDGET(Text, activeName);
  WIDGET(Text, activeInformation);
  WIDGET(Rect, rewardTips);
  WIDGET(Rect, rewards);
};

// What something of the day is about, and what one may win there. Opened with its number.
class ActivityTipsPanel : public UIBase {
  ActivityTipsPanelManifest ui;

  void Init() override { ReadManifest(ui); }
  void OnStart() override {
    const auto row = ConfigManager::Get<ActiveShowCfgLoader>()->GetConfig(Given<TellAboutActivity>().activity);
    if (!row) return Close();
    SetText(ui.activeName, GetLanguageText(row->ShowTitle));
    SetText(ui.activeInformation, GameItemUtil::GetLanguageThenFormat(row->ShowText, {row->NeedLevel}));
    const auto rewards = SplitList(row->ShowIcon, ';');
    SetActive(ui.rewardTips, !rewards.empty());
    const auto places = ShowChildren(ui.rewards->node, int(rewards.size()));
    for (size_t i = 0; i < rewards.size(); ++i) {
      ShowItem({places[i], "slot"}, ParseInt(rewards[i]));
      SetText({places[i], "name"}, GameItemUtil::GetItemName(ParseInt(rewards[i])));
    }
  }
};
REGISTER(ActivityTipsPanel);
