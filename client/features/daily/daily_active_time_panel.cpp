/*
 * Lists the activities with a fixed hour and sends the player to a running one. InitActiveTrace
 * copies the player's event records into activeData_, adjusts and sorts them, and restarts the
 * scroll view, which has OnActiveContentItemShow fill its cells by index. A tap on a start button
 * turns the button back into that index, tells the server and the city screen that the notice is
 * dealt with, and then goes to the event. Vitality, offline time and the explanations come from
 * the shared base page.
 */
#include "core/managers.h"
#include "features/daily/daily_page.h"
#include "net/network_manager.h"
#include "net/server_time_manager.h"
#include "services/events/go_to_event.h"
#include "ui/red_points/red_points.h"
#include "world/instance_entry.h"

class DailyActiveTimeCell : public CellOf<DailyCellManifest> {};
REGISTER(DailyActiveTimeCell);

struct DailyActiveTimePanelManifest {
  WIDGET(LoopVerticalScrollView, m_activeLVSV, DailyActiveTimeCell, "VerticalScrollView");
};

// Activities with a fixed hour. Those that are running come first.
class DailyActiveTimePanel : public DailyPage {
  FIELD(Ref<Text>, offlineTime);
  HANDLER(DoStartActive);
  HANDLER(OnClickActiveTimeIntroduce);

  DailyActiveTimePanelManifest ui;
  std::vector<DailyEvents> activeData_;  // in the list's order

  void Init() override {
    DailyPage::Init();
    ReadManifest(ui);
    ui.m_activeLVSV->SetHandler({this, &DailyActiveTimePanel::OnActiveContentItemShow});
  }
  void OnStart() override {
    InitActiveTrace();
    InitActiveAward();
    RefreshOffLineTime();
  }
  void Register() override {
    DailyPage::Register();
    Listen<DailyEvents>(MainPlayer(), {this, &DailyActiveTimePanel::InitActiveTrace});
    Listen(MainPlayer(), prop::OffLineTime, {this, &DailyActiveTimePanel::RefreshOffLineTime});
  }
  void RefreshOffLineTime() { SetText(offlineTime, OffLineTime()); }
  void OnUpdate() override { GameItemUtil::ShowOrHideRedPoint(int(activeData_.size()), ui.m_activeLVSV, node->name); }

  void InitActiveTrace() {
    activeData_.clear();
    // `row` is a copy on purpose: the flag may be overwritten below for display, and the player's
    // record must stay as it is.
    for (DailyEvents row : DailyEvents::Of(MainPlayer())) {
      const auto event = FindDailyEvent(row.event);
      // Unknown events are dropped here, so the code that draws or starts a row can use
      // FindDailyEvent without a check.
      if (!event) continue;
      // Must come before the sort, which places rows by flag. An event that is always shown thus
      // stands among those to do, even if its record says done.
      if (event->AlwaysShow >= 1) row.flag = ToDo;
      activeData_.push_back(row);
    }
    std::ranges::sort(activeData_, {}, [](const DailyEvents& row) {
      return std::tuple(-row.unlocked, row.unlocked == 1 ? PlaceOfFlag(row.flag) : 0, row.event);
    });
    ui.m_activeLVSV->Resume(int(activeData_.size()));
  }

  void OnActiveContentItemShow(Ref<LoopViewPoolCell> item, int index) {
    const Ref<DailyActiveTimeCell> cell = item.As<DailyActiveTimeCell>();
    if (!cell || index < 0 || index >= int(activeData_.size())) return;
    const DailyEvents& row = activeData_[size_t(index)];
    const ActiveTimeCfg& event = *FindDailyEvent(row.event);
    auto& its = cell->ui;
    cell->node->name = std::to_string(row.event);
    HideDot(its.redpoint);
    SetPhoto(its.icon, event.Photo);
    SetText(its.name, GetLanguageText(Format("event_active_time_{0}", {event.Type})));

    // A total of 0 means no limit, so the row shows a fixed text in place of a count such as
    // "1/3", and hides the vitality.
    const bool isEndless = event.TotalCount == 0;
    SetText({its.time->node, "Value"},
        isEndless ? GetLanguageText("event_active_50") : Format("{0}/{1}", {row.done, event.TotalCount}));
    SetActive(its.active, !isEndless);
    SetText({its.active->node, "Value"},
        VitalityOf(event.ActiveStyle, event.ActiveValue, event.TotalCount, row.done, row.flag));

    const bool isOpen = row.unlocked == 1, isGrown = MainPlayer()->Get(prop::Level) >= event.NeedLevel;
    // openDays uses the numbers of DayOfWeek as they are, with Sunday as 0, not the calendar's
    // count from Monday.
    const bool isToday = std::ranges::count(event.openDays, ServerTimeManager::GetCurrDateTime().DayOfWeek()) > 0;
    // A locked row explains its lock. An unlocked one shows its hour on a day when it is open, and
    // another text on the other days.
    SetText(its.hint, GetLanguageText(!isOpen ? event.LockTitle : isToday ? event.TimeTitle : event.UnLockTitle));
    SetActive(its.lockt, !isOpen);
    // Some events can be entered again after they count as done. With IsContinue 1, goesOn 1 and
    // the row unlocked, a done event keeps its start button and doesn't show as finished.
    const bool goesOn = event.IsContinue >= 1 && row.goesOn == 1 && isOpen;
    SetActive(its.start, (row.flag == ToDo && isOpen && isGrown) || (row.flag == DoneForToday && goesOn));
    SetActive(its.finish, row.flag == DoneForToday && !goesOn);
  }
  void OnClickActiveTimeIntroduce(int, Ref<Node> button) { Explain(button); }

  void DoStartActive(int, Ref<Node> button) {
    const int index = ui.m_activeLVSV->GetIndex(button);
    if (index < 0 || index >= int(activeData_.size())) return;
    const ActiveTimeCfg& event = *FindDailyEvent(activeData_[size_t(index)].event);
    // Leaves before the notice is closed, so a refused tap changes nothing.
    if (!GameItemUtil::IsSceneExsitByEventID(event.EventID)) return;
    Send(CloseEventNotice{event.ID});
    CallPanel("CityUIPanel", "ResetActiveNotice");
    // The player must walk to the carts; the other activities open above this window.
    constexpr int carts = 15, watch = 23;
    // The type decides when the window closes: for carts before the way begins, for `watch` only
    // after GoToEvent. For other types it stays open.
    if (event.Type == carts) ClosePanel("DailyActiveSelectPanel");
    GoToEvent(event);
    if (event.Type == watch) ClosePanel("DailyActiveSelectPanel");
  }
};
REGISTER(DailyActiveTimePanel);
