#pragma once  // To know what a scene has for its players: SceneEvents, SpringPlaces, AirWalls, SceneLines; to leave an event, or raise a step of one: LeaveInstance, RaiseEvent, RaiseSpring
#include "net/wire/said.h"
#include "records/rows.h"

// ---- what it has for those who are there

struct SceneEvents : RecordOf<SceneEvents> {  // that all share
  int32_t rule = 0, unused = 0;
  int32_t schedule = 0;  // how far they are
  RECORD("scene_event_rec", rule, unused, schedule);
};
struct EventSteps : RecordOf<EventSteps> {  // of those events
  int32_t command = 0, unused = 0, execute = 0, left = 0, rule = 0;
  RECORD("scene_command_rec", command, unused, execute, left, rule);
};
struct SceneGroups : RecordOf<SceneGroups> {  // and the event that is a group's own
  int32_t group = 0;
  std::array<int32_t, 2> unused{};
  int32_t rule = 0;
  RECORD("group_info_rec", group, unused, rule);
};
struct SpringPlaces : RecordOf<SpringPlaces> {  // places that answer whoever comes near
  int64_t key = 0;
  std::array<int32_t, 2> unused{};
  int32_t group = 0, unused2 = 0, rule = 0, execute = 0, unused3 = 0;
  std::string text;
  RECORD("scene_simple_rec", key, unused, group, unused2, rule, execute, unused3, text);
};
struct AirWalls : RecordOf<AirWalls> {  // that stand
  int32_t wall = 0;
  RECORD("clone_air_wall_rec", wall);
};
struct SceneLines : RecordOf<SceneLines> {  // copies of the scene, and how many are there
  int32_t scene = 0, count = 0;
  RECORD("scene_distri_rec", scene, count);
};
struct CampRelations : RecordOf<CampRelations> {
  int32_t unused = 0, camp = 0, otherCamp = 0, relation = 0;
  RECORD("camp_relation_rec", unused, camp, otherCamp, relation);
};

// Of a player: the scene's events that he is told of, and the steps of his own.
struct ToldEvents : RecordOf<ToldEvents> {
  int32_t rule = 0;
  RECORD("event_push_rec", rule);
};
struct OwnSteps : RecordOf<OwnSteps> {
  int32_t rule = 0, execute = 0, command = 0, left = 0;
  RECORD("event_record_rec", rule, execute, command, left);
};

// ---- what he does there

struct LeaveInstance {
  std::optional<int32_t> event;  // which he has lost, and begins again
  COMMAND(CLIENT_CUSTOMMSG_CLONE_QUIT, event);
};
struct GoToSceneBefore {
  COMMAND(CLIENT_CUSTOMMSG_SWITCH_BEFORE_SCENE);
};
struct FollowLinkOut {  // of an instance, to where the link leads
  int32_t scene = 0;
  COMMAND(CLIENT_CUSTOMMSG_CLONE_HYPERLINK, scene);
};

// A step of the rule of an event is done by the player.
struct RaiseEvent {
  int32_t event = 0, step = 0;
  std::optional<int64_t> who;  // he has talked with
  COMMAND(CLIENT_CUSTOMMSG_EVENT_RAISE, event, step, who);
};
// He is at a place that answers whoever comes near: one of SpringPlaces.
struct RaiseSpring {
  int64_t key = 0;
  COMMAND(CLIENT_CUSTOMMSG_SIMPLE_RAISE, key);
};

// ---- what is shown there

struct CutsceneBegins {
  std::string name;
  MESSAGE(SERVER_CUSTOMMSG_CUT_SCENES, name);
};
struct RunStep {  // of a rule, for him alone
  int32_t rule = 0, step = 0;
  std::vector<Variant> values;  // as the step takes them
  MESSAGE(SERVER_CUSTOMMSG_RUNNING_EXECUTE_ONLY, rule, step, values);
};
struct TellPlayer {
  std::string key;
  MESSAGE(SERVER_CUSTOMMSG_SERVER_MESSAGE, key);
};

struct SwitchLine {  // to another copy of the scene
  int32_t line = 0;
  COMMAND(CLIENT_CUSTOMMSG_SWITCH_LINE, line);
};

// ---- what the server says of events and their steps

struct SpringLeft {  // he is no longer at that place
  int32_t rule = 0, step = 0;
  MESSAGE(SERVER_CUSTOMMSG_SPRING_OUT_RANGE, rule, step);
};
struct SomebodyKilled {  // by him
  int64_t who = 0;
  MESSAGE(SERVER_CUSTOMMSG_KILL_ENTITY, who);
};
