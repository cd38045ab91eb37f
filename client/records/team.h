#pragma once  // To know the members, invitations and requests of a team: TeamMembers, TeamInvitations, TeamRequests
// To create and lead a team: CreateTeam
#include "net/wire/said.h"
#include "records/rows.h"

// The player's team, the leader first.
struct TeamMembers : RecordOf<TeamMembers> {
  int64_t role = 0;
  std::string name;
  int32_t roleKey = 0, level = 0;
  int32_t distance = 0;  // a Team::Place
  int32_t unused = 0, profession = 0, transferStage = 0;
  RECORD("team_rec", role, name, roleKey, level, distance, unused, profession, transferStage);
};

// The teams that have invited the player.
struct TeamInvitations : RecordOf<TeamInvitations> {
  int32_t invitation = 0, event = 0, unused = 0;
  std::string name;
  int32_t unused2 = 0, level = 0, unused3 = 0, unused4 = 0, profession = 0, transferStage = 0;
  RECORD(
      "team_invite_rec", invitation, event, unused, name, unused2, level, unused3, unused4, profession, transferStage);
};

// Players who want to join the team that this player leads.
struct TeamRequests : RecordOf<TeamRequests> {
  int32_t unused = 0;
  std::string name;
  int32_t roleKey = 0, level = 0, unused2 = 0, profession = 0, transferStage = 0;
  RECORD("team_request_rec", unused, name, roleKey, level, unused2, profession, transferStage);
};

// Players near this one who have no team. SeePlayersAround asks for them.
struct PlayersAround : RecordOf<PlayersAround> {
  int64_t role = 0;
  std::string name;
  int32_t roleKey = 0, level = 0, unused = 0, profession = 0, transferStage = 0;
  RECORD("around_players_rec", role, name, roleKey, level, unused, profession, transferStage);
};

// The members who have agreed to start, in the order of the team.
struct TeamAnswers : RecordOf<TeamAnswers> {
  std::array<int32_t, 2> unused{};
  int32_t confirmed = 0;
  RECORD("event_team_check_rec", unused, confirmed);
};

// ---- requests

struct CreateTeam {
  int32_t event = 0;  // the team's goal; 0: none
  COMMAND(CLIENT_CUSTOMMSG_TEAM_CREATE, event);
};
struct QuitTeam {
  COMMAND(CLIENT_CUSTOMMSG_TEAM_LEAVE);
};
struct AskToJoinTeam {
  int32_t team = 0;
  COMMAND(CLIENT_CUSTOMMSG_TEAM_REQUEST, team);
};
struct InviteMate {  // invites a player, or accepts a request
  Variant who;  // the name or the ID of the role
  COMMAND(CLIENT_CUSTOMMSG_TEAM_INVITE, who);
};
struct AcceptTeamInvitation {
  int32_t invitation = 0;
  COMMAND(CLIENT_CUSTOMMSG_TEAM_INVITE_ACCEPT, invitation);
};
struct RefuseTeamInvitations {
  COMMAND(CLIENT_CUSTOMMSG_TEAM_INVITE_CLEAR);
};
struct SeeTeams {  // answered in the record "vir_scene_team_rec_EVENT"
  int32_t event = 0;
  COMMAND(CLIENT_CUSTOMMSG_TEAM_REFRESH_SCENE, event);
};
struct SeePlayersAround {
  int32_t level = 0;  // the lowest level to list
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

// ---- requests of the leader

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
struct OpenTeam {  // true: everybody can join without a request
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
struct CallForMates {  // writes to the chat
  int32_t event = 0;
  std::string text;
  COMMAND(CLIENT_CUSTOMMSG_TEAM_INVITE_WORLD, event, text);
};

// ---- start: all members must agree

struct TeamVote {
  enum Kind : int32_t { MayFoundTeam, MayGoAlone, Asks, IsDecided };
  struct Leader {
    int32_t seconds = 0;  // the time for the answer
    int32_t roleKey = 0;
    std::string name;
    int32_t level = 0;
    WIRE(seconds, roleKey, name, level);
  };
  Kind kind = MayFoundTeam;
  int32_t event = 0;
  std::optional<Leader> leader;  // the leader who asks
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
