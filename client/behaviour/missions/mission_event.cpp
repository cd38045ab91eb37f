/*
 * Keeps the client's picture of running events: a MissionEvent owns its steps, and each
 * MissionExecute points back to it weakly and reads its details from the node of the event's rule.
 * Choosing the node through m_exeID derives the counts and the parameters for gathering or
 * joining, which the texts and the manager then use. Completing a step tells its listeners once,
 * and the event drops steps as they complete.
 */
#include "behaviour/missions/mission_event.h"

#include <ranges>

#include "core/texts/language.h"

// ---- steps

MissionExecute::MissionExecute(int exe, int command, int rest, MissionEvent& event)
    : m_cmdID(command),
      m_restCount(rest),
      m_missionEvent(&event) {
  // Comes after m_missionEvent is set, because the node is looked up in the rule of that event.
  m_exeID(exe);
}

static float Number(const RuleCfg& node, std::string_view attribute) {
  return float(ParseDouble(node.GetProp(attribute)));
}

// Also used when a step turns into the next one, so everything derived from the old node is
// replaced or reset before the new node is read. Without a node the count is -1 and there are no
// parameters.
void MissionExecute::m_exeID(int exe) {
  exe_ = exe;
  Ref<MissionEvent> event = m_missionEvent.Get();
  m_exeElement = event && event->m_ruleElement ? event->m_ruleElement->RecursiveFindChildByExecute(exe) : nullptr;
  collectEventParam_ = nullptr;
  takeEventParam_ = nullptr;
  m_needCount = m_exeElement ? m_exeElement->Int("count", -1) : -1;
  if (!m_exeElement) return;
  const RuleCfg& node = *m_exeElement;
  // Without a rule_id it remains an ordinary step.
  if (node.NodeName == "op_take_event" && !node.GetProp("rule_id").empty()) {
    takeEventParam_ = New<TakeEventParam>();
    takeEventParam_->ruleID = node.Int("rule_id");
  }
  if (node.NodeName != "op_spring_npc_gather" && node.NodeName != "op_spring_gather") return;
  CollectEventParam& gather = *(collectEventParam_ = New<CollectEventParam>());
  if (node.GetProp("config").empty()) gather.position = {Number(node, "x"), Number(node, "y"), Number(node, "z")};
  else gather.configID = node.Int("config");
  // If this is 0 for an object with a config, the manager takes the range from the object itself.
  gather.range = Number(node, "range");
  gather.time = node.Int("time");
  gather.count = node.Int("count");
  gather.autoGather = ParseBool(node.GetProp("auto_gather"));
}

std::string MissionExecute::GetConfigID() const {
  if (!m_exeElement) return "";
  if (m_exeElement->NodeName == "op_class_listener") return m_exeElement->GetProp("config");
  if (m_exeElement->NodeName != "op_object_listener") return "";
  const RuleList whom = m_exeElement->RecursiveFindChildByExecute("condi_is_config");
  return whom.empty() ? "" : whom.front()->GetProp("config");
}

std::string MissionExecute::GetExeText() const {
  const RuleList texts = m_exeElement ? m_exeElement->RecursiveFindChildByExecute("exe_text") : RuleList();
  const std::string key = texts.empty() ? "" : texts.front()->GetProp("text");
  if (key.empty()) return "";
  const std::string text = GameItemUtil::GetLanguage(key);
  // The server sends what is left, the player reads what is done: with a count of 10 and 3 left
  // this is 7.
  const int done = GetNeedCount() - m_restCount;
  if (m_cmdID == COMMAND_TAKE_EVENT) return text;
  if (m_cmdID != COMMAND_KILL_TARGET && m_cmdID != COMMAND_BE_KILL)
    return GameItemUtil::FormatStringByLanguage(text, {done, GetNeedCount()});
  return GameItemUtil::FormatStringByLanguage(text, {GameItemUtil::GetLanguage(GetConfigID()), done, GetNeedCount()});
}

void MissionExecute::MissionComplete() {
  isComplete = true;
  m_restCount = 0;
  // The list is taken out before the calls, so a second completion tells nobody again, and
  // callbacks may register or unregister meanwhile.
  auto told = std::exchange(completed_, {});
  told.CallEach(Ref<MissionExecute>(this));
}

// ---- events

MissionEvent::MissionEvent(int rule) : m_ruleElement(FindRule(rule)), rule_(rule) {
  if (!m_ruleElement) return;
  eventType_ = EVENT_TYPE(m_ruleElement->Int("EventType"));
  eventTypeShow_ = EVENT_TYPE_SHOW(m_ruleElement->Int("EventTypeShow"));
}
EVENT_HOST_TYPE MissionEvent::GetHostType() const {
  return EVENT_HOST_TYPE(m_ruleElement ? m_ruleElement->Int("HostType") : 0);
}
std::string MissionEvent::GetRuleText() const {
  const std::string key = m_ruleElement ? m_ruleElement->GetProp("Text") : "";
  return key.empty() ? "" : GameItemUtil::GetLanguage(key);
}
std::string MissionEvent::GetExeText() const {
  std::string all;
  // Steps without a text leave no separator behind: of A, B and C with B empty this makes "C;A".
  for (auto& execute : m_missionExecutes | std::views::reverse)
    if (const std::string text = execute->GetExeText(); !text.empty()) all += (all.empty() ? "" : ";") + text;
  return all;
}

void MissionEvent::AddExecute(const Ref<MissionExecute>& execute) {
  if (!FindExecute(execute->m_exeID())) m_missionExecutes.push_back(execute);
}
Ref<MissionExecute> MissionEvent::FindExecute(int exe) const {
  auto found = std::ranges::find_if(m_missionExecutes, [&](auto& execute) { return execute->m_exeID() == exe; });
  return found == m_missionExecutes.end() ? nullptr : *found;
}
// An unknown step returns false. True means that no unfinished step remains, also when the list is
// now empty, and the manager then forgets the event.
bool MissionEvent::RemoveExecute(int exe) {
  Ref<MissionExecute> execute = FindExecute(exe);
  if (!execute) return false;
  execute->MissionComplete();
  std::erase(m_missionExecutes, execute);
  return std::ranges::all_of(m_missionExecutes, [](auto& left) { return left->isComplete; });
}
void MissionEvent::MissionComplete() {
  // The steps are taken out first, so a callback that looks into the event finds none of them.
  for (auto& execute : std::exchange(m_missionExecutes, {})) execute->MissionComplete();
}

float PushMissionEvent::GetEventSchedule() const {
  const int total = m_ruleElement ? m_ruleElement->Int("TotalSchedule") : 0;
  // 30 of 120 gives 0.25. The conversion comes before the division, which would otherwise cut this
  // to 0. Without a total the progress is 0, not the -1 of events that have none.
  return total > 0 ? float(m_curSchedule) / float(total) : 0;
}
