/*
 * Shows the running events as entries in one list and switches them on and off by tab. Register
 * subscribes to MissionEventManager, which at once reports the events already running, so the
 * groups, tabs and entries exist before the first tab is selected. Later changes come through
 * MissionInfoChangedCallback and are matched to their entry by rule number. eventMissionDic_ holds
 * the entries by kind, and selectedType_ decides whether a new one is visible.
 */
#include "behaviour/missions/mission_event_manager.h"
#include "ui/look/narrow_layout.h"
#include "ui/panel.h"

// The events around the player, with a tab for each kind. Events of the player's own story are on all tabs.
class EventMainPanel : public UIBase {
  using Show = EVENT_TYPE_SHOW;
  struct Group {
    Show type;
    std::vector<std::pair<int, Ref<Node>>> entries;  // by rule
  };

  Ref<NetObject> player_;
  Ref<Node> closeBtn_, eventTag_, eventInfo_, eventTagList_, eventInfoList_;
  std::vector<Group> eventMissionDic_;
  Show selectedType_ = Show::EVENT_NONE;

  void Init() override {
    closeBtn_ = GetTargetNode("close");
    eventTag_ = GetTargetNode("eventtag/tag");
    eventTagList_ = GetTargetNode("eventtag/Viewport/list");
    eventInfo_ = GetTargetNode("mapevent/eventinfo");
    eventInfoList_ = GetTargetNode("mapevent/Viewport/list");
    player_ = MainPlayer();
    SetBtnClick(closeBtn_, {this, &EventMainPanel::DoPanelClose});
  }
  void Register() override {
    if (player_) MissionEventManager::RegisterMissionChanged({this, &EventMainPanel::MissionInfoChangedCallback});
    auto first = std::ranges::find_if(eventMissionDic_, [](auto& group) { return group.type != Show::EVENT_STORY; });
    if (first != eventMissionDic_.end()) DoTagSelected(first->type);
  }
  void UnRegister() override {
    // Unregistering goes through Instance(), so it is done only while there is a manager.
    if (MissionEventManager::Existing())
      MissionEventManager::UnRegisterMissionChanged({this, &EventMainPanel::MissionInfoChangedCallback});
  }
  void Destroy() override { MissionClear(); }
  void DoPanelClose() { Close(); }

  Group* Find(Show type) {
    auto found = std::ranges::find(eventMissionDic_, type, &Group::type);
    return found == eventMissionDic_.end() ? nullptr : &*found;
  }
  static Ref<Node> EntryOf(const Group& group, int rule) {
    auto found = std::ranges::find(group.entries, rule, &std::pair<int, Ref<Node>>::first);
    return found == group.entries.end() ? nullptr : found->second;
  }

  // The manager passes an empty mission only for RemoveMission, so that case works with the rule
  // alone and the others may dereference it.
  void MissionInfoChangedCallback(MissionEventChangedType change, int rule, Ref<MissionEvent> mission) {
    switch (change) {
      case MissionEventChangedType::AddMission: return MissionAdd(*mission);
      case MissionEventChangedType::RemoveMission: return MissionRemove(rule);
      case MissionEventChangedType::ClearMission: return MissionClear();
      case MissionEventChangedType::ChangeMission: return MissionChange(*mission);
    }
  }

  // The number of the kind is part of the text key: EVENT_EREA is 2 and reads "public_2".
  std::string TextOf(Show type) const { return GetLanguageText(Format("public_{0}", {int(type)})); }
  void AddTab(Show type) {
    Ref<Node> tab = NarrowLayout::CopyInto(eventTagList_, eventTag_);
    // DoTagSelected finds the tab to light up by this name.
    tab->name = NameOf(type);
    tab->SetActive(true);
    SetText({tab, "Text"}, TextOf(type));
    SetBtnClick(tab, {this, [this, type] { DoTagSelected(type); }});
  }

  void MissionAdd(const MissionEvent& mission) {
    const Show type = mission.EventTypeShow();
    // An event whose rule is unknown keeps the kind EVENT_NONE as well, so it gets no entry.
    if (type == Show::EVENT_NONE) return;
    if (!Find(type)) {
      eventMissionDic_.push_back({type, {}});
      if (type != Show::EVENT_STORY) AddTab(type);
    }
    // Looked up again, because push_back may have moved the groups in memory.
    Group& group = *Find(type);
    // A registration elsewhere repeats AddMission for all running events, so a known rule must not
    // get a second entry.
    if (EntryOf(group, mission.m_ruleID())) return MissionChange(mission);  // the event may have continued meanwhile
    Ref<Node> entry = NarrowLayout::CopyInto(eventInfoList_, eventInfo_);
    SetMissionInfo(entry, mission);
    group.entries.push_back({mission.m_ruleID(), entry});
    entry->SetActive(type == selectedType_);
  }
  void MissionChange(const MissionEvent& mission) {
    Group* group = Find(mission.EventTypeShow());
    if (Ref<Node> entry = group ? EntryOf(*group, mission.m_ruleID()) : nullptr) SetMissionInfo(entry, mission);
  }
  // The kind is not known here, so all groups are searched. An emptied group keeps its place and
  // its tab, and a later event of that kind uses them again.
  void MissionRemove(int rule) {
    for (Group& group : eventMissionDic_)
      if (Ref<Node> entry = EntryOf(group, rule)) {
        std::erase_if(group.entries, [&](auto& each) { return each.first == rule; });
        return Scene::Destroy(entry);
      }
  }
  // The groups leave the member before their nodes are destroyed, so Find cannot return a group
  // with dead entries.
  void MissionClear() {
    for (Group& group : std::exchange(eventMissionDic_, {}))
      for (auto& [rule, entry] : group.entries)
        if (entry) Scene::Destroy(entry);
  }

  // Hides everything, then shows the story events followed by those of the chosen kind. SetAsLast
  // on each entry in turn puts them in that order, whatever the order in which they were added.
  void DoTagSelected(Show type) {
    selectedType_ = type;
    for (auto& tab : eventTagList_->Children()) SetActive({tab, "On"}, tab->name == NameOf(type));
    for (Group& group : eventMissionDic_)
      for (auto& [rule, entry] : group.entries) entry->SetActive(false);
    for (Show shown : {Show::EVENT_STORY, type})
      if (Group* group = Find(shown))
        for (auto& [rule, entry] : group->entries) {
          entry->SetActive(true);
          entry->SetAsLast();
        }
  }
  void SetMissionInfo(const Ref<Node>& entry, const MissionEvent& mission) {
    SetText({entry, "event_name"}, mission.GetRuleText());
    SetText({entry, "tag_name"}, TextOf(mission.EventTypeShow()));
    // A negative value means a kind without progress, and its text is hidden. Otherwise the
    // fraction is cut to a whole percentage: 1 of 3 gives 0.333 and shows 33.
    const float schedule = mission.GetEventSchedule();
    SetActive({entry, "jindu"}, schedule >= 0);
    if (schedule >= 0) SetLanguageTextFormat({entry, "jindu"}, "stringui_1", {int(schedule * 100)});
  }
};
REGISTER(EventMainPanel);
