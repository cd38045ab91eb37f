#include "features/daily/daily_page.h"
#include "net/network_manager.h"
#include "net/server_time_manager.h"
#include "records/daily.h"
#include "services/events/go_to_event.h"
#include "world/instance_entry.h"

class DailyActiveTimeCell : public CellOf<DailyCellManifest> {};
REGISTER(DailyActiveTimeCell);

struct DailyActiveTimePanelManifest {
  WIDGET(LoopVerticalScrollView, VerticalScrollView, DailyActiveTimeCell);
};

// What begins at its hour: what runs now stands first.
class DailyActiveTimePanel : public DailyPage {
  HANDLER(DoStartActive);
  HANDLER(OnClickActiveTimeIntroduce);
  HANDLER(AddGuaJiTime);

  DailyActiveTimePanelManifest ui;
  ChosenRows<DailyEvents, &DailyEvents::event> rows;

  void Init() override {
    DailyPage::Init();
    ReadManifest(ui);
    rows.Use(ui.VerticalScrollView, {this, &DailyActiveTimePanel::ShowRow});
  }
  void OnStart() override {
    rows.Open(InOrder());
    RefreshOffLineTime();
  }
  void Register() override {
    DailyPage::Register();
    Listen<DailyEvents>(MainPlayer(), {this, [this] { rows.Show(InOrder()); }});
  }

  static std::vector<DailyEvents> InOrder() {
    std::vector<DailyEvents> all;
    for (DailyEvents row : DailyEvents::Of(MainPlayer())) {
      auto event = FindDailyEvent(row.event);
      if (!event) continue;
      if (event->AlwaysShow >= 1) row.flag = ToDo;
      all.push_back(row);
    }
    std::ranges::sort(all, {}, [](const DailyEvents& row) {
      const int flag = row.unlocked != 1 ? 0 : row.flag == ToDo ? 0 : row.flag == NotNow ? 1 : 2;
      return std::tuple(-row.unlocked, flag, row.event);
    });
    return all;
  }

  void ShowRow(Ref<LoopViewPoolCell> cell, const DailyEvents& row) {
    auto& its = cell.As<DailyActiveTimeCell>()->ui;
    const ActiveTimeCfg& event = *FindDailyEvent(row.event);
    const DateTime now = ServerTimeManager::GetCurrDateTime();
    const bool isOpen = row.unlocked == 1, isToday = std::ranges::count(event.openDays, now.DayOfWeek()) > 0;
    SetPhoto(its.icon, event.Photo);
    SetActive(its.lockt, !isOpen);
    SetText(its.name, GetLanguageText(Format("event_active_time_{0}", {event.Type})));
    const auto windows = event.Windows();
    const auto running = row.flag == ToDo
        ? std::ranges::find_if(windows, [time = now.ToString("HH:mm")](auto& window) { return time < window.second; })
        : windows.end();
    const std::string when = !isToday ? GetLanguageText(event.UnLockTitle)
        : running == windows.end()    ? GetLanguageText(event.TimeTitle)
                                      : GameItemUtil::GetLanguageThenFormat("daily_until", {running->second});
    SetText(its.hint,
        !isOpen                      ? GameItemUtil::GetLanguageThenFormat(event.LockTitle, {event.NeedLevel})
            : event.Language.empty() ? when
                                     : Format("{0} · {1}", {when, GetLanguageText(event.Language)}));
    const std::string times = event.TotalCount == 0
        ? GetLanguageText("event_active_50")
        : GameItemUtil::GetLanguageThenFormat("daily_times", {row.done, event.TotalCount});
    SetText(its.active,
        event.TotalCount == 0
            ? times
            : VitalityOf(event.ActiveStyle, event.ActiveValue, event.TotalCount, row.done, row.flag) + "\n" + times);
    const bool goesOn = row.flag == DoneForToday && event.IsContinue >= 1 && row.goesOn == 1;
    SetActive(its.start, isOpen && (row.flag == ToDo || goesOn));
    SetActive({its.start->node, "redPoint"}, row.flag == ToDo);
    const bool isDone = event.TotalCount > 0 && row.done >= event.TotalCount;
    SetActive(its.finish, row.flag == DoneForToday && !goesOn);
    SetActive({its.finish->node, "tick"}, isDone);
    SetText({its.finish->node, "state"},
        GetLanguageText(isDone ? "daily_done"
                : isToday      ? "daily_over"
                               : "daily_not_today"));
  }
  void OnClickActiveTimeIntroduce(int, Ref<Node> cell) {
    if (const auto* row = rows.At(cell)) Explain(row->event);
  }
  void AddGuaJiTime(int, Ref<Node>) { LengthenOffLineTime(); }

  void DoStartActive(int, Ref<Node> button) {
    const auto* row = rows.At(button);
    const auto event = row ? FindDailyEvent(row->event) : nullptr;
    if (!event || !GameItemUtil::IsSceneExsitByEventID(event->EventID)) return;
    Send(CloseEventNotice{event->ID});
    CallPanel("CityUIPanel", "ResetActiveNotice");
    constexpr int carts = 15, watch = 23;  // he walks there; screens of the others open above this one
    if (event->Type == carts || event->Type == watch) ClosePanel("DailyActiveSelectPanel");
    GoToEvent(*event);
  }
};
REGISTER(DailyActiveTimePanel);
