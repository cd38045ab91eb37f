#include <map>

#include "behaviour/links/hyperlink_manager.h"
#include "behaviour/missions/mission_event_manager.h"
#include "records/daily.h"
#include "tables/daily_activities.h"
#include "ui/panel.h"

// The events that run around the player, by kinds: a tab for each, and on all of them those of his own story.
class EventMainPanel : public UIBase {
  using Show = EVENT_TYPE_SHOW;
  struct Group {
    Show type;
    std::vector<std::pair<int, Ref<Node>>> entries;  // by their rules
  };

  Ref<NetObject> m_player;
  Ref<Node> m_closeBtn, m_eventTag, m_eventInfo, m_eventTagList, m_eventInfoList;
  std::vector<Group> eventMissionDic;
  Show selectedType = Show::EVENT_NONE;

  void Init() override {
    m_closeBtn = GetTargetNode("close");
    m_eventTag = GetTargetNode("eventtag/tag");
    m_eventTagList = GetTargetNode("eventtag/Viewport/list");
    m_eventInfo = GetTargetNode("mapevent/eventinfo");
    m_eventInfoList = GetTargetNode("mapevent/Viewport/list");
    m_player = MainPlayer();
    SetBtnClick(m_closeBtn, {this, &EventMainPanel::DoPanelClose});
  }
  void Register() override {
    if (!m_player) return;
    MissionEventManager::RegisterMissionChanged({this, &EventMainPanel::MissionInfoChangedCallback});
    ShowWatch();
    Listen<DailyEvents>(m_player, {this, &EventMainPanel::ShowWatch});
    auto first = std::ranges::find_if(eventMissionDic, [](auto& group) { return group.type != Show::EVENT_STORY; });
    if (first != eventMissionDic.end()) DoTagSelected(first->type);
  }
  void UnRegister() override {
    if (MissionEventManager::Existing())
      MissionEventManager::UnRegisterMissionChanged({this, &EventMainPanel::MissionInfoChangedCallback});
  }
  void Destroy() override { MissionClear(); }
  void DoPanelClose(int, Ref<Node>) { Close(); }

  // While the watch of the meadow is held, whoever has come for it reads what to do.
  void ShowWatch() {
    constexpr int watch = 23, meadow = 1002;
    const auto event = ConfigManager::Get<ActiveTimeCfgLoader>()->GetConfig(watch);
    const auto today = event ? DailyEvents::Find(m_player, event->ID) : std::nullopt;
    const bool isHeld = today && today->flag == ToDo && NetObjectManager::Scene()->ConfigID() == meadow;
    SetActive({node, "watch"}, isHeld);
    if (isHeld) SetLanguageTextFormat({node, "watch"}, "event_watch_held", {today->done, event->TotalCount});
  }

  Group* Find(Show type) {
    auto found = std::ranges::find(eventMissionDic, type, &Group::type);
    return found == eventMissionDic.end() ? nullptr : &*found;
  }
  static Ref<Node> EntryOf(const Group& group, int rule) {
    auto found = std::ranges::find(group.entries, rule, &std::pair<int, Ref<Node>>::first);
    return found == group.entries.end() ? nullptr : found->second;
  }

  void MissionInfoChangedCallback(MissionEventChangedType change, int rule, Ref<MissionEvent> mission) {
    switch (change) {
      case MissionEventChangedType::AddMission: return MissionAdd(*mission);
      case MissionEventChangedType::RemoveMission: return MissionRemove(rule);
      case MissionEventChangedType::ClearMission: return MissionClear();
      case MissionEventChangedType::ChangeMission: return MissionChange(*mission);
    }
  }

  std::string NameOfType(Show type) const { return GetLanguageText(Format("public_{0}", {int(type)})); }
  void AddTab(Show type) {
    const std::string name = Format("tab_{0}", {int(type)});
    if (m_eventTagList && m_eventTagList->FindChild(name)) return;  // it has stayed when all events were gone
    Ref<Node> tab = Scene::Copy(m_eventTag, m_eventTagList);
    tab->name = name;
    tab->SetActive(true);
    SetCaption(tab, NameOfType(type));
    SetBtnClick(tab, {this, [this, type](int, Ref<Node>) { DoTagSelected(type); }});
  }

  void MissionAdd(const MissionEvent& mission) {
    const Show type = mission.EventTypeShow();
    if (type == Show::EVENT_NONE || !m_eventInfo || !m_eventTag) return;
    if (!Find(type)) {
      eventMissionDic.push_back({type, {}});
      if (type != Show::EVENT_STORY) AddTab(type);
    }
    Group& group = *Find(type);
    if (EntryOf(group, mission.m_ruleID())) return MissionChange(mission);
    Ref<Node> entry = Scene::Copy(m_eventInfo, m_eventInfoList);
    SetMissionInfo(entry, mission);
    SetBtnClick(entry, {this, [this, rule = mission.m_ruleID()](int, Ref<Node>) { GoTo(rule); }});
    group.entries.push_back({mission.m_ruleID(), entry});
    DoTagSelected(selectedType == Show::EVENT_NONE && type != Show::EVENT_STORY ? type : selectedType);
  }
  void MissionChange(const MissionEvent& mission) {
    Group* group = Find(mission.EventTypeShow());
    if (Ref<Node> entry = group ? EntryOf(*group, mission.m_ruleID()) : nullptr) SetMissionInfo(entry, mission);
  }
  void MissionRemove(int rule) {
    for (Group& group : eventMissionDic)
      if (Ref<Node> entry = EntryOf(group, rule)) {
        std::erase_if(group.entries, [&](auto& each) { return each.first == rule; });
        return Scene::Destroy(entry);
      }
  }
  void MissionClear() {
    for (Group& group : std::exchange(eventMissionDic, {}))
      for (auto& [rule, entry] : group.entries)
        if (entry) Scene::Destroy(entry);
  }

  // Leads him to those whom the event is about, and into the fight where they are to fall.
  void GoTo(int rule) {
    Ref<MissionEvent> mission = MissionEventManager::FindMissionByRuleID(rule);
    if (!mission) return;
    for (auto& execute : mission->m_missionExecutes) {
      if (execute->isComplete || !execute->m_exeElement) continue;
      const int foe = ParseInt(execute->GetConfigID());
      const int who = foe > 0 ? foe : ParseInt(execute->m_exeElement->GetProp("config"));
      if (who <= 0) continue;
      Close();
      return HyperlinkManager::AutoHrefevent(
          NetObjectManager::Scene()->ConfigID(), who, foe > 0 ? HEventEnum::RUN_SMART : HEventEnum::OTHER);
    }
  }

  void DoTagSelected(Show type) {
    selectedType = type;
    if (m_eventTagList)
      for (auto& tab : m_eventTagList->Children()) SetActive({tab, "On"}, tab->name == Format("tab_{0}", {int(type)}));
    int place = 0;
    for (Group& group : eventMissionDic)
      for (auto& [rule, entry] : group.entries) {
        const bool isStory = group.type == Show::EVENT_STORY;
        entry->SetActive(isStory || group.type == type);
        if (isStory) entry->SetSiblingIndex(place++);
      }
  }
  void SetMissionInfo(const Ref<Node>& entry, const MissionEvent& mission) {
    SetText({entry, "event_name"}, mission.GetRuleText());
    SetText({entry, "tag_name"}, NameOfType(mission.EventTypeShow()));
    const float schedule = mission.GetEventSchedule();
    SetActive({entry, "jindu"}, schedule >= 0);
    if (schedule >= 0) SetLanguageTextFormat({entry, "jindu"}, "stringui_1", {int(schedule * 100)});
  }
};
REGISTER(EventMainPanel);
