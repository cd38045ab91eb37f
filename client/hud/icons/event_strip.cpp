#include "hud/icons/event_strip.h"

#include "base/text.h"
#include "core/managers.h"
#include "core/texts/language.h"
#include "core/texts/numbers.h"
#include "net/network_manager.h"
#include "net/server_time_manager.h"
#include "services/open_functions.h"
#include "tables/event_shows.h"
#include "tables/rules.h"
#include "ui/effects/ui_effect.h"
#include "ui/widgets/shortcuts.h"
#include "world/instance_entry.h"

REGISTER(EventStrip);

namespace {
enum Status { Announced = 0, Running = 1 };

struct Window { const std::string &start, &end; Status status; };
std::vector<Window> WindowsOf(const ActiveTimeCfg& event) {
  return {{event.BeginInform, event.BeginTime, Announced}, {event.BeginTime, event.EndTime, Running},
          {event.BeginInform2, event.BeginTime2, Announced}, {event.BeginInform3, event.BeginTime3, Announced},
          {event.BeginTime2, event.EndTime2, Running}, {event.BeginTime3, event.EndTime3, Running}};
}
int SecondsOf(std::string_view time) {  // "19:30", of the day
  const auto parts = Split(time, ':');
  return parts.size() < 2 ? 0 : ParseInt(parts[0]) * 3600 + ParseInt(parts[1]) * 60;
}
bool IsValidToday(const Ref<NetObject>& player, int event) {
  for (int row = 0; row < player->GetRecordRowNum("EventValidOpen"); ++row)
    if (player->GetRecordValue("EventValidOpen", row, 0).GetInt() == event) return true;
  return false;
}
Row<ActiveTimeCfg> FindEvent(int id) { return ConfigManager::Get<ActiveTimeCfgLoader>()->GetValue(id); }
}  // namespace

void EventStrip::OnUpdate() {
  if (FrameClock::Now() - lastCheckTime < 0.5) return;
  lastCheckTime = FrameClock::Now();
  Check();
}

void EventStrip::Check() {
  Ref<NetObject> player = MainPlayer();
  RecordRow row;
  for (int i = 0; player && i < player->GetRecordRowNum("ActiveTime"); ++i) {
    if (!player->GetRecordRow("ActiveTime", i, row) || row.size() < 4) continue;
    const int id = row[0].GetInt();
    const Ref<Node> button = node->FindChild(std::to_string(id));
    if (!button) continue;
    const auto event = FindEvent(id);
    const bool isValid = IsValidToday(player, id), isUnlocked = row[2].GetInt() != 0, isDone = row[3].GetInt() == 1;
    const bool isOn = event && isUnlocked && !isDone && event->IsNeedInform > 0 && player->GetPropInt("Level") >= event->NeedLevel &&
                      ButtonControllerManager::CheckFunctionOpenByID(event->NeedBtnCtlID) &&
                      (isValid || std::ranges::count(event->openDays, ServerTimeManager::GetCurrDateTime().DayOfWeek()) > 0);
    const std::string time = isOn ? TimeOf(*event, id) : "";
    if (!time.empty()) ShowTime(button, id, time);
    const bool wasShown = button->IsActiveSelf();
    button->SetActive(!time.empty() && isValid);
    if (!wasShown && button->IsActiveSelf()) PlayUIEffect(8000096, {button, "effect"}, SortTypeEnum::FRONT, true);
  }
}

std::string EventStrip::TimeOf(const ActiveTimeCfg& event, int id) {
  const DateTime now = ServerTimeManager::GetCurrDateTime();
  const std::string time = now.ToString("HH:mm:ss");
  for (auto& [start, end, status] : WindowsOf(event)) {
    if (start.empty() || end.empty() || time <= start || time >= end) continue;
    m_activeShowStatus[id] = status;
    const int left = SecondsOf(end) - int(now.OfDay().TotalSeconds());
    if (left >= 1) return GameItemUtil::FormatSecondToString(left);
  }
  return "";
}
void EventStrip::ShowTime(const Ref<Node>& button, int id, const std::string& time) {
  SetTextColor({button, "Text"}, m_activeShowStatus[id] == Running ? Color(0, 1, 0, 1) : Color(1, 1, 1, 1));
  SetText({button, "Text"}, time);
}

// ---- a tap

void EventStrip::LimitActivitieClick(int, Ref<Node> button) {
  const int id = KeyOf(button);
  const auto event = FindEvent(id);
  const auto status = m_activeShowStatus.find(id);
  if (!event || status == m_activeShowStatus.end()) return;
  if (status->second == Announced) return GameItemUtil::ShowSystemMessageByLanguage("system_91000248");
  if (!GameItemUtil::IsSceneExsitByEventID(event->EventID)) return;
  NetworkManager::SendCustom(CLIENT_CUSTOMMSG_ACTIVE_CLOSE_NOTICE, {id});
  Go(*event);
}

// Takes part in the first world challenge that is open now.
static void OnWorldChallengeGotoClick() {
  const TimeSpan now = ServerTimeManager::GetCurrDateTime().OfDay();
  const std::string events = ConfigManager::Get<CommonEventShowLoader>()->GetConfig("WorldChallengePanel");
  for (std::string_view event : SplitList(events, ',')) {
    const int id = ParseInt(event);
    const Ref<RuleCfg> rule = id > 0 ? ConfigManager::Get<RuleConfigCfgLoader>()->GetRuleCfgByID(id) : nullptr;
    if (!rule || rule->Times().FixTimes.empty()) continue;
    const auto& window = rule->Times().FixTimes.front();
    if (now < window.StartTime || now > window.FinishTime) continue;
    return NetworkManager::SendCustom(CLIENT_CUSTOMMSG_EVENT_ACCEPT, {id});
  }
}

void EventStrip::Go(const ActiveTimeCfg& event) {
  const std::string& args = event.BtnArgs;
  const auto openFaction = [](const char* operation, const PooledList& values) {
    if (OpenPanel("FactionSelectPanel")) CallPanel("FactionSelectPanel", operation, values);
  };
  switch (event.Type) {
    case 1: {
      const auto parts = Split(args, ',');
      if (parts.size() > 1) OpenPanel(parts[0], UILAYER::NORMAL, {std::string(parts[1])});
      else OpenPanel(parts[0]);
      break;
    }
    case 2: case 3: case 7: case 11: case 12: case 13: OpenPanel(args); break;
    case 4: NetworkManager::SendCustom(CLIENT_CUSTOMMSG_QUESTION_CLONE_APPLY); break;
    case 5: case 8: case 14: case 18: OpenPanel("SportsHallPanel", UILAYER::NORMAL, {args}); break;
    case 6: OpenPanel("AllCopiesPanel", UILAYER::NORMAL, {args}); break;
    case 9: NetworkManager::SendCustom(CLIENT_CUSTOMMSG_QUESTION_GUILD_APPLY); break;
    case 10: openFaction("OnClickActivityBtn", {}); break;
    case 15: OpenPanel("ExpressTaskPanel"); break;
    case 17: OnWorldChallengeGotoClick(); break;
    case 21: openFaction("ChangeSelect", {2}); break;  // the war of the cities
    case 23: CallManager("HyperlinkManager", "BeginHyperlink", {ParseInt(args)}); break;
    default: break;
  }
}
