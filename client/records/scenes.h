#pragma once  // To know the events, triggers and walls of a scene: SceneEvents, SpringPlaces, AirWalls, SceneLines
// To leave an event, or raise one of its steps: LeaveInstance, RaiseEvent, RaiseSpring
#include "net/wire/said.h"
#include "records/rows.h"

// ---- records of the scene

struct SceneEvents : RecordOf<SceneEvents> {  // events that all players share
  int32_t rule = 0, unused = 0;
  int32_t schedule = 0;  // the progress of the event
  RECORD("scene_event_rec", rule, unused, schedule);
};
struct EventSteps : RecordOf<EventSteps> {  // the steps of these events
  int32_t command = 0, unused = 0, execute = 0, left = 0, rule = 0;
  RECORD("scene_command_rec", command, unused, execute, left, rule);
};
struct SceneGroups : RecordOf<SceneGroups> {  // groups of players, and the event of each group
  int32_t group = 0;
  std::array<int32_t, 2> unused{};
  int32_t rule = 0;
  RECORD("group_info_rec", group, unused, rule);
};
struct SpringPlaces : RecordOf<SpringPlaces> {  // places that trigger a step when a player comes near
  int64_t key = 0;
  std::array<int32_t, 2> unused{};
  int32_t group = 0, unused2 = 0, rule = 0, execute = 0, unused3 = 0;
  std::string text;
  RECORD("scene_simple_rec", key, unused, group, unused2, rule, execute, unused3, text);
};
struct AirWalls : RecordOf<AirWalls> {  // the walls that are up
  int32_t wall = 0;
  RECORD("clone_air_wall_rec", wall);
};
struct SceneLines : RecordOf<SceneLines> {  // copies of the scene, and the number of players in each
  int32_t scene = 0, count = 0;
  RECORD("scene_distri_rec", scene, count);
};
struct CampRelations : RecordOf<CampRelations> {
  int32_t unused = 0, camp = 0, otherCamp = 0, relation = 0;
  RECORD("camp_relation_rec", unused, camp, otherCamp, relation);
};

// Records of a player: the events of the scene that the server has announced, and the steps of the player's own events.
struct ToldEvents : RecordOf<ToldEvents> {
  int32_t rule = 0;
  RECORD("event_push_rec", rule);
};
struct OwnSteps : RecordOf<OwnSteps> {
  int32_t rule = 0, execute = 0, command = 0, left = 0;
  RECORD("event_record_rec", rule, execute, command, left);
};

// ---- requests

struct LeaveInstance {
  std::optional<int32_t> event;  // the lost event that the player begins again
  COMMAND(CLIENT_CUSTOMMSG_CLONE_QUIT, event);
};
struct GoToSceneBefore {
  COMMAND(CLIENT_CUSTOMMSG_SWITCH_BEFORE_SCENE);
};
struct FollowLinkOut {  // leaves the instance for the place of a link
  int32_t scene = 0;
  COMMAND(CLIENT_CUSTOMMSG_CLONE_HYPERLINK, scene);
};

// Tells the server that the player has done a step of an event's rule.
struct RaiseEvent {
  int32_t event = 0, step = 0;
  std::optional<int64_t> who;  // the person that the player has talked with
  COMMAND(CLIENT_CUSTOMMSG_EVENT_RAISE, event, step, who);
};
// Tells the server that the player is at one of the SpringPlaces.
struct RaiseSpring {
  int64_t key = 0;
  COMMAND(CLIENT_CUSTOMMSG_SIMPLE_RAISE, key);
};

// ---- cut-scenes and steps

struct CutsceneBegins {
  std::string name;
  MESSAGE(SERVER_CUSTOMMSG_CUT_SCENES, name);
};
struct RunStep {  // runs a step of a rule for this player only
  int32_t rule = 0, step = 0;
  std::vector<Variant> values;  // the arguments of the step
  MESSAGE(SERVER_CUSTOMMSG_RUNNING_EXECUTE_ONLY, rule, step, values);
};
struct TellPlayer {
  std::string key;
  MESSAGE(SERVER_CUSTOMMSG_SERVER_MESSAGE, key);
};

struct SwitchLine {  // moves the player to another copy of the scene
  int32_t line = 0;
  COMMAND(CLIENT_CUSTOMMSG_SWITCH_LINE, line);
};

// ---- steps and kills

struct SpringLeft {  // the player has left the place
  int32_t rule = 0, step = 0;
  MESSAGE(SERVER_CUSTOMMSG_SPRING_OUT_RANGE, rule, step);
};
struct SomebodyKilled {  // killed by this player
  int64_t who = 0;
  MESSAGE(SERVER_CUSTOMMSG_KILL_ENTITY, who);
};
