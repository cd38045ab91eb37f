#pragma once  // To know who is in the team, who invites and who asks: TeamMembers, TeamInvitations, TeamRequests
#include "records/rows.h"

// The player's team, the leader first.
struct TeamMembers : RecordOf<TeamMembers> {
  int64_t role = 0;
  std::string name;
  int32_t roleKey = 0, level = 0;
  int32_t distance = 0;  // Team::Place
  int32_t unused = 0, profession = 0, transferStage = 0, unused2 = 0;
  int32_t scene = 0;
  RECORD("team_rec", role, name, roleKey, level, distance, unused, profession, transferStage, unused2, scene);
};

// Who would have the player in his team.
struct TeamInvitations : RecordOf<TeamInvitations> {
  int32_t invitation = 0, event = 0, unused = 0;
  std::string name;
  int32_t unused2 = 0, level = 0, unused3 = 0, unused4 = 0, profession = 0, transferStage = 0;
  RECORD(
      "team_invite_rec", invitation, event, unused, name, unused2, level, unused3, unused4, profession, transferStage);
};

// Who would like to come into the team that he leads.
struct TeamRequests : RecordOf<TeamRequests> {
  int32_t unused = 0;
  std::string name;
  int32_t roleKey = 0, level = 0, unused2 = 0, profession = 0, transferStage = 0;
  RECORD("team_request_rec", unused, name, roleKey, level, unused2, profession, transferStage);
};
