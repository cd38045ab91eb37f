#pragma once  // To know who is in the team, who invites and who asks: TeamMembers, TeamInvitations, TeamRequests; what is said about teams: CreateTeam
#include "net/wire/said.h"
#include "records/rows.h"

// The player's team, the leader first.
struct TeamMembers : RecordOf<TeamMembers> {
  int64_t role = 0;
  std::string name;
  int32_t roleKey = 0, level = 0;
  int32_t distance = 0;  // Team::Place
  int32_t unused = 0, profession = 0, transferStage = 0;
  RECORD("team_rec", role, name, roleKey, level, distance, unused, profession, transferStage);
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

// Who is near, and in no team: what SeePlayersAround brings.
struct PlayersAround : RecordOf<PlayersAround> {
  int64_t role = 0;
  std::string name;
  int32_t roleKey = 0, level = 0, unused = 0, profession = 0, transferStage = 0;
  RECORD("around_players_rec", role, name, roleKey, level, unused, profession, transferStage);
};

// Who has agreed to set out, in the order of the team.
struct TeamAnswers : RecordOf<TeamAnswers> {
  std::array<int32_t, 2> unused{};
  int32_t confirmed = 0;
  RECORD("event_team_check_rec", unused, confirmed);
};

// ---- what players say

struct CreateTeam {
  int32_t event = 0;  // that it is for; 0: nothing in particular
  COMMAND(CLIENT_CUSTOMMSG_TEAM_CREATE, event);
};
struct QuitTeam {
  COMMAND(CLIENT_CUSTOMMSG_TEAM_LEAVE);
};
struct AskToJoinTeam {
  int32_t team = 0;
  COMMAND(CLIENT_CUSTOMMSG_TEAM_REQUEST, team);
};
struct InviteMate {  // or let somebody in who asks
  Variant who;  // his name, or the number of his role
  COMMAND(CLIENT_CUSTOMMSG_TEAM_INVITE, who);
};
struct AcceptTeamInvitation {
  int32_t invitation = 0;
  COMMAND(CLIENT_CUSTOMMSG_TEAM_INVITE_ACCEPT, invitation);
};
struct RefuseTeamInvitations {
  COMMAND(CLIENT_CUSTOMMSG_TEAM_INVITE_CLEAR);
};
struct SeeTeams {  // in "vir_scene_team_rec_EVENT"
  int32_t event = 0;
  COMMAND(CLIENT_CUSTOMMSG_TEAM_REFRESH_SCENE, event);
};
struct SeePlayersAround {
  int32_t level = 0;  // that they have at least
  COMMAND(CLIENT_CUSTOMMSG_TEAM_AROUND_PLAYERS, level);
};
struct LookForTeam {
  int32_t event = 0;
  COMMAND(CLIENT_CUSTOMMSG_TEAM_MATCH_START, event);
};
struct StopLookingForTeam {
  int32_t event = 0;
  COMMAND(CLIENT_CUSTOMMSG_TEAM_MATCH_FINISH, event);
};
struct UrgeLeader {
  COMMAND(CLIENT_CUSTOMMSG_TEAM_HURRY_UP);
};

// ---- what only the leader may say

struct ChangeTeamTarget {
  int32_t event = 0;
  COMMAND(CLIENT_CUSTOMMSG_TEAM_CHANGE_TARGET, event);
};
struct SendOffMate {
  int64_t role = 0;
  COMMAND(CLIENT_CUSTOMMSG_TEAM_KICKOUT, role);
};
struct RefuseTeamRequests {
  COMMAND(CLIENT_CUSTOMMSG_TEAM_REQUEST_CLEAR);
};
struct OpenTeam {  // to everybody who asks
  bool isOpen = false;
  COMMAND(CLIENT_CUSTOMMSG_TEAM_SET_IMMEDIATELY, isOpen);
};
struct LookForMates {
  int32_t event = 0;
  COMMAND(CLIENT_CUSTOMMSG_TEAM_RECRUIT_START, event);
};
struct StopLookingForMates {
  int32_t event = 0;
  COMMAND(CLIENT_CUSTOMMSG_TEAM_RECRUIT_FINISH, event);
};
struct CallForMates {  // in the chat
  int32_t event = 0;
  std::string text;
  COMMAND(CLIENT_CUSTOMMSG_TEAM_INVITE_WORLD, event, text);
};

// ---- setting out: everybody is asked

struct TeamVote {
  enum Kind : int32_t { MayFoundTeam, MayGoAlone, Asks, IsDecided };
  struct Leader {
    int32_t seconds = 0;  // that there are for an answer
    int32_t roleKey = 0;
    std::string name;
    int32_t level = 0;
    WIRE(seconds, roleKey, name, level);
  };
  Kind kind = MayFoundTeam;
  int32_t event = 0;
  std::optional<Leader> leader;  // who asks
  MESSAGE(SERVER_CUSTOMMSG_CLONE_TEAM_RESULT, kind, event, leader);
};
struct AnswerTeamVote {
  int32_t event = 0;
  bool comes = false;
  COMMAND(CLIENT_CUSTOMMSG_CLONE_TEAM_CONFIRM, event, comes);
};
struct MateComes {
  int64_t role = 0;
  int32_t event = 0;
  MESSAGE(SERVER_CUSTOMMSG_CLONE_TEAM_CONFIRM_INFO, role, event);
};
struct SetOutTogether {
  int32_t event = 0;
  bool haveAllAgreed = true;
  COMMAND(CLIENT_CUSTOMMSG_CLONE_PLAYER_TEAM_CONFIRM, event, haveAllAgreed);
};
