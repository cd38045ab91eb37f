#pragma once  // To use a skill: AskForSkill
// To change the fighting style: ChangeToStyle
// To revive after a defeat: ReviveHere
#include "net/wire/said.h"


struct SkillSpot {
  double x = 0, y = 0, z = 0;
  WIRE(x, y, z);
};
struct AskForSkill {
  int32_t skill = 0;
  double orient = 0;  // in radians
  SkillSpot at;            // the player's position
  std::optional<SkillSpot> aim;
  COMMAND(CLIENT_CUSTOMMSG_USE_SKILL, skill, orient, at, aim);
};
struct SkillRefused {
  enum Reason : int32_t {
    Nothing,
    Failed,
    Fallen,
    Stunned = 10,
    CoolingDown,
    Busy,
    NoTarget,
    NoEnergy = 20,
    Unknown,
    NotHere,
    Unbroken,
    TooFar = 40,
    TooNear,
    WrongGround,
    WrongHeight,
    OutOfReach,
    BesideReach,
    NoReach,
    WhileHeld = 70,
    OnlyPlayers,
    NoPlayers
  };
  int64_t who = 0;
  int32_t skill = 0;
  Reason reason = Failed;
  MESSAGE(SERVER_CUSTOMMSG_SKILL_ERROR, who, skill, reason);
};
struct BreakOffSkill {
  COMMAND(CLIENT_CUSTOMMSG_BREAK_SKILL);
};
struct LowerGuard {
  COMMAND(CLIENT_CUSTOMMSG_STOP_HOLD);
};
struct TurnWithSkill {
  double orient = 0, speed = 0;  // in radians, and radians per second
  COMMAND(CLIENT_CUSTOMMSG_SKILL_ROTATE, orient, speed);
};
struct BulletGone {
  int64_t bullet = 0;
  MESSAGE(SERVER_CUSTOMMSG_BUTTLE_REMOVE, bullet);
};


struct ChangeToStyle {
  int32_t slot = 0;  // one of the styles in use, from 1
  COMMAND(CLIENT_CUSTOMMSG_FACTION_SWITCH, slot);
};
struct TryStyle {
  std::optional<int32_t> style;
  COMMAND(CLIENT_CUSTOMMSG_START_CLONE_FACTION_SWITCH, style);
};
struct ChooseFirstStyle {
  int32_t style = 0;
  COMMAND(CLIENT_CUSTOMMSG_CREATE_ROLE_REQUEST_USE_FACTION, style);
};

// ---- after a defeat

struct ReviveHere {  // for gold
  int32_t kind = 0;
  COMMAND(CLIENT_CUSTOMMSG_RELIVE, kind);
};
struct ReviveForFree {
  COMMAND(CLIENT_CUSTOMMSG_RELIVE_FREE);
};
