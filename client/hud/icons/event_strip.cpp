/*
 * Goes over the player's daily events twice a second and shows a button with a countdown for those
 * whose notice or running time is on. Check finds the node named after the event's ID and decides
 * whether the event applies; TimeOf picks the current window, records its status in
 * activeShowStatus_ and returns the time left, which ShowTime writes. GoTo answers a tap from that
 * recorded status, so it does nothing for an event that has had no window yet. told_ limits the
 * effect to the first check of a showing.
 */
#include "hud/icons/event_strip.h"

#include "base/text.h"
#include "core/open_with.h"
#include "core/texts/language.h"
#include "core/texts/numbers.h"
#include "net/network_manager.h"
#include "net/server_time_manager.h"
#include "records/daily.h"
#include "services/events/go_to_event.h"
#include "services/open_functions.h"
#include "ui/effects/ui_effect.h"
#include "ui/widgets/shortcuts.h"
#include "world/instance_entry.h"

REGISTER(EventStrip);

namespace {
enum Status { Announced = 0, Running = 1 };

struct Window {
  // References into the table row, so a Window must not outlive it.
  const std::string &start, &end;
  Status status;
};
std::vector<Window> WindowsOf(const ActiveTimeCfg& event) {
  return {{event.BeginInform, event.BeginTime, Announced}, {event.BeginTime, event.EndTime, Running},
      {event.BeginInform2, event.BeginTime2, Announced}, {event.BeginInform3, event.BeginTime3, Announced},
      {event.BeginTime2, event.EndTime2, Running}, {event.BeginTime3, event.EndTime3, Running}};
}
int SecondsOf(std::string_view time) {  // "19:30" as seconds since midnight
  const auto parts = Split(time, ':');
  // "19:30" gives 19 * 3600 + 30 * 60 = 70200; a text without a colon gives 0.
  return parts.size() < 2 ? 0 : ParseInt(parts[0]) * 3600 + ParseInt(parts[1]) * 60;
}
}  // namespace

void EventStrip::OnUpdate() {
  if (FrameClock::Now() - lastCheckTime_ < 0.5) return;
  lastCheckTime_ = FrameClock::Now();
  Check();
}

void EventStrip::Check() {
  Ref<NetObject> player = MainPlayer();
  for (const DailyEvents& its : DailyEvents::Of(player)) {
    const int id = its.event;
    const Ref<Node> button = node->Find(std::to_string(id));
    if (!button) continue;
    const auto event = FindDailyEvent(id);
    const bool isValid = EventsToday::Has(player, id), isDone = its.flag == DoneForToday;
    const bool isOn = event && its.unlocked != 0 && !isDone && event->IsNeedInform > 0 &&
        player->Get(prop::Level) >= event->NeedLevel &&
        ButtonControllerManager::CheckFunctionOpenByID(event->NeedBtnCtlID) &&
        (isValid || std::ranges::count(event->openDays, ServerTimeManager::GetCurrDateTime().DayOfWeek()) > 0);
    const std::string time = isOn ? TimeOf(*event, id) : "";
    if (!time.empty()) ShowTime(button, id, time);
    // An event due by weekday alone gets its text and status, but its button stays hidden unless
    // EventsToday has it.
    const bool invites = !time.empty() && isValid;
    button->SetActive(invites);
    // Forgetting the event lets the effect play again at its next showing.
    if (!invites) told_.erase(id);
    else if (told_.insert(id).second) PlayUIEffect(8000096, {button, "effect"}, SortTypeEnum::FRONT, true);
  }
}

std::string EventStrip::TimeOf(const ActiveTimeCfg& event, int id) {
  const DateTime now = ServerTimeManager::GetCurrDateTime();
  const std::string time = now.ToString("HH:mm:ss");
  for (auto& [start, end, status] : WindowsOf(event)) {
    // Compared as text, which needs two-digit hours. "19:30:00" sorts after "19:30", so at that
    // second the window ending there is over and the one starting there is on.
    if (start.empty() || end.empty() || time <= start || time >= end) continue;
    activeShowStatus_[id] = status;
    // At 19:25:10 an end of "19:30" leaves 70200 - 69910 = 290 seconds.
    const int left = SecondsOf(end) - int(now.OfDay().TotalSeconds());
    if (left >= 1) return GameItemUtil::FormatSecondToString(left);
  }
  return "";
}
void EventStrip::ShowTime(const Ref<Node>& button, int id, const std::string& time) {
  const bool isRunning = activeShowStatus_[id] == Running;
  SetTextColor({button, "Text"}, isRunning ? Color(0, 1, 0, 1) : Color(1, 1, 1, 1));
  SetText({button, "Text"}, time);
  SetActive({button, "head/starts"}, !isRunning);
  SetActive({button, "head/ends"}, isRunning);
}

// ---- a tap

void EventStrip::GoTo(const Ref<Node>& button) {
  const int id = KeyOf(button);
  const auto event = FindDailyEvent(id);
  const auto status = activeShowStatus_.find(id);
  if (!event || status == activeShowStatus_.end()) return;
  if (status->second == Announced) return GameItemUtil::ShowSystemMessageByLanguage("system_91000248");
  if (!GameItemUtil::IsSceneExsitByEventID(event->EventID)) return;
  Send(CloseEventNotice{id});
  constexpr int ofGuild = 10;
  if (event->Type == ofGuild) return OpenWith("FactionSelectPanel", "OnClickActivityBtn_");
  GoToEvent(*event);
}
