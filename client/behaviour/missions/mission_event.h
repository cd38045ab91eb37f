#pragma once
#include "base/enum_names.h"
#include "tables/rules.h"

ENUM(EVENT_TYPE, EVENT_COMMON, EVENT_STORY, EVENT_EREA, EVENT_ENCOUNTER, EVENT_WAR, EVENT_EREA_PLAYER,
    EVENT_EREA_TOTAL = 99, EVENT_TYPE_COUNT);
ENUM(EVENT_TYPE_SHOW, EVENT_NONE, EVENT_STORY, EVENT_EREA, EVENT_ENCOUNTER);
ENUM(EVENT_HOST_TYPE, EVENT_HOST_PLAYER, EVENT_HOST_SCENE, EVENT_HOST_PUB, EVENT_HOST_CLONE, EVENT_HOST_GROUP);

// What a step waits for. Only these kinds change the text for the player.
enum COMMAND_CODE { COMMAND_TAKE_EVENT = 508, COMMAND_KILL_TARGET = 604, COMMAND_BE_KILL = 605 };

struct CollectEventParam : Object {  // an item to gather
  Vec3 position{0};
  int configID = 0;  // the object that has it; 0: it is at the position
  float range = 0;
  int time = 0, count = 0;
  bool autoGather = false;
};
struct TakeEventParam : Object {  // joins the event of another rule
  int ruleID = 0;
};

class MissionEvent;

// A step of an event: a node of its rule that the server waits for, such as monsters to defeat, a person to talk to or
// a place to reach.
class MissionExecute : public Object {
 public:
  using MissionCompletedDelegate = Callback<void(Ref<MissionExecute>)>;
  MissionExecute(int exe, int command, int rest, MissionEvent& event);

  int m_exeID() const { return exe_; }
  void m_exeID(int exe);  // also finds its node
  int GetNeedCount() const { return m_needCount; }
  Ref<CollectEventParam> IsCollectEvent() const { return collectEventParam_; }  // none for other kinds
  Ref<TakeEventParam> IsTakeJoinEvent() const { return takeEventParam_; }
  std::string GetConfigID() const;  // the person or monster
  std::string GetExeText() const;
  // lasting
  void RegistMissionCompletedCallback(MissionCompletedDelegate callback) { completed_.Add(std::move(callback)); }
  // lasting
  void UnRegistMissionCompletedCallback(const MissionCompletedDelegate& callback) { completed_.RemoveFirst(callback); }
  void MissionComplete();

  int m_cmdID = 0, m_restCount = 0;
  int m_needCount = -1;  // -1: no count
  bool isComplete = false;
  Weak<MissionEvent> m_missionEvent;
  Ref<RuleCfg> m_exeElement;

 private:
  int exe_ = 0;
  Ref<CollectEventParam> collectEventParam_;
  Ref<TakeEventParam> takeEventParam_;
  CallbackList<Ref<MissionExecute>> completed_;
};

// A running event as this client knows it: its rule, and its steps.
class MissionEvent : public Object {
 public:
  explicit MissionEvent(int rule);
  MissionEvent(int rule, int exe, int command, int rest) : MissionEvent(rule) { AddExecute(exe, command, rest); }

  int m_ruleID() const { return rule_; }
  EVENT_TYPE EventType() const { return eventType_; }
  EVENT_TYPE_SHOW EventTypeShow() const { return eventTypeShow_; }
  EVENT_HOST_TYPE GetHostType() const;
  std::string GetRuleText() const;
  std::string GetExeText() const;  // the texts of all steps, the last one first, separated by ";"
  virtual float GetEventSchedule() const = 0;  // the progress, from 0 to 1

  void AddExecute(int exe, int command, int rest) { AddExecute(New<MissionExecute>(exe, command, rest, *this)); }
  void AddExecute(const Ref<MissionExecute>& execute);  // does nothing if the event has the step
  Ref<MissionExecute> FindExecute(int exe) const;
  bool RemoveExecute(int exe);  // completes the step; returns true if there is none left
  void MissionComplete();

  Ref<RuleCfg> m_ruleElement;  // none for an unknown rule
  std::vector<Ref<MissionExecute>> m_missionExecutes;

 private:
  const int rule_;
  EVENT_TYPE eventType_{};
  EVENT_TYPE_SHOW eventTypeShow_{};
};

class NormalMissionEvent : public MissionEvent {
 public:
  using MissionEvent::MissionEvent;
  float GetEventSchedule() const override { return -1; }  // this kind has no progress
};
class PushMissionEvent : public MissionEvent {
 public:
  using MissionEvent::MissionEvent;
  float GetEventSchedule() const override;
  int m_curSchedule = 0;
};
