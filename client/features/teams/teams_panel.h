#pragma once
#include "features/teams/portraits.h"
#include "records/guild.h"
#include "tables/teams.h"
#include "ui/panel.h"

// What there is to do together, who looks for people, and the player's own team. The server owns all teams: the panel
// shows what it says, and asks.
//
//   OpenPanel("TeamsPanel", UILAYER::NORMAL, {event});   // with that target; -1 and the event: the same
//   CallPanel("TeamsPanel", "StartEcruit");              // looks for people in a moment
//
// Files: teams_panel.cpp has the targets and both panes, teams_people.cpp whom to invite and who asks, teams_calls.cpp
// how the team finds people and sets out.

struct TeamListContentCellManifest {
  WIDGET(TriggerListener, select);
  WIDGET(Rect, chosen);
  WIDGET(Text, outer_no);   // a group, or a target that stands by itself
  WIDGET(Text, within_no);  // a target of a group
  WIDGET(Text, opens);      // from which level on, while it is shut for the player
  WIDGET(Rect, collect);    // the group is open
  WIDGET(Rect, release);    // it is closed
};
class TeamListContentCell : public CellOf<TeamListContentCellManifest> {};

struct TeamsItemCellManifest {
  WIDGET(Text, name);
  WIDGET(Text, level);
  WIDGET(Text, quantity);
  WIDGET(TriggerListener, join);
};
class TeamsItemCell : public CellOf<TeamsItemCellManifest> {};

struct TeamsMemberCellManifest {
  WIDGET(Rect, member);
  WIDGET(Text, name);
  WIDGET(Text, level);
  WIDGET(Text, distance);
  WIDGET(SImage, photo);
  WIDGET(Rect, captain);
  WIDGET(TriggerListener, increase_button);  // in the place of a member who is missing
  WIDGET(TriggerListener, quit);
  WIDGET(TriggerListener, kick);
};
class TeamsMemberCell : public CellOf<TeamsMemberCellManifest> {
 public:
  void ShowOrHide(bool isSomebody) {
    SetActive(ui.member, isSomebody);
    SetActive(ui.increase_button, !isSomebody);
  }
};

struct TeamsInviteCellManifest {
  WIDGET(Text, name);
  WIDGET(Text, level);
  WIDGET(SImage, photo);
};
class TeamsInviteCell : public CellOf<TeamsInviteCellManifest> {};
class TeamsRequestCell : public TeamsInviteCell {};  // somebody who asks

struct TeamsPanelManifest {
  WIDGET(LoopVerticalScrollView, targets, TeamListContentCell);
  WIDGET(Text, timeDown);

  WIDGET(Rect, choose);  // while only a group is chosen

  WIDGET(Rect, begin);  // the teams that want the same
  WIDGET(LoopVerticalScrollView, teams, TeamsItemCell);
  WIDGET(Text, without);  // nobody looks for people, or it is shut for the player
  WIDGET(TriggerListener, establish_button);
  WIDGET(TriggerListener, qiehuan);
  WIDGET(TriggerListener, AutoPipei);

  WIDGET(Rect, troops);  // the player's own
  WIDGET(LoopVerticalScrollView, members, TeamsMemberCell);
  WIDGET(Text, target);
  WIDGET(Text, exp);
  WIDGET(Text, takes);   // what setting out costs each of them, or when it opens
  WIDGET(Rect, marks);   // of the members
  WIDGET(Rect, consent);
  WIDGET(Rect, consentOn);
  WIDGET(TriggerListener, Invite_Apply);
  WIDGET(TriggerListener, Invite_world);
  WIDGET(TriggerListener, recruit);
  WIDGET(TriggerListener, invite);  // instead of a wanderer
  WIDGET(TriggerListener, urge);
  WIDGET(TriggerListener, enter);

  WIDGET(Rect, InviteOpen);  // whom to invite
  WIDGET(LoopVerticalScrollView, people, TeamsInviteCell);
  WIDGET(TriggerListener, around);

  WIDGET(Rect, ApplyList);  // who wants to join
  WIDGET(LoopVerticalScrollView, requests, TeamsRequestCell);
};

class TeamsPanel : public UIBase {
  HANDLER(OnClickEvent);  // of the buttons, by their names
  HANDLER(InviteTeam);
  HANDLER(CloseInvite);
  HANDLER(IncreaseTeam);
  OPERATION(StartEcruit);

 public:
  struct PlayerInfo {
    std::string name;
    int roleKey = 0, prof = 0, transfer = 0, level = 0;
    int64_t rguid = 0;
  };
  static void SetOut(int event);  // with the whole team

 private:
  void Init() override;
  void OnStart() override;
  void Register() override;
  void OnUpdate() override;
  void OnClose() override {
    SetActive(ui.InviteOpen, false);
    SetActive(ui.ApplyList, false);
  }

  static constexpr int HrefOfTeam = 4;          // of links in texts

  // ---- the targets
  struct Line {
    const GameTargetLoader::Group* group = nullptr;
    int row = -1;  // -1: the group itself
    bool operator==(const Line&) const = default;
  };
  void ReadTargets();
  bool IsOpen(const Row<GameTargetData>& target) const { return player_->Get(prop::Level) >= target->NeedLevel; }
  void ShowClassify(const Line& chosen);
  void ShowLine(Ref<LoopViewPoolCell> cell, int index);
  void SelectEvent(int event);
  void Select(const Line& line);

  // ---- the panes
  void Change() { isChanged_ = true; }  // shown in the next frame, however much comes at once
  void ShowPane();
  void ShowTeams();
  void ShowTeam();
  void ShowItem(Ref<LoopViewPoolCell> cell, int index);
  void ShowMember(Ref<LoopViewPoolCell> cell, int index);
  void AskForTeams();
  void OnClickEvent(int, Ref<Node> button);
  void Create(const Ref<Node>&);
  void Join(const Ref<Node>& button);
  void Quit(const Ref<Node>&);
  void Kick(const Ref<Node>& button);
  void SwitchTarget(const Ref<Node>&);
  void Consent(const Ref<Node>&);
  std::string SceneTeams() const { return "vir_scene_team_rec_" + std::to_string(m_selectEventID); }

  // ---- people
  void IncreaseTeam();
  void CloseInvite() { SetActive(ui.InviteOpen, false); }
  void InviteTeam(int, Ref<Node> button);
  void ShowAround(const Ref<Node>&);
  void ShowFriends(const Ref<Node>&);
  void ShowGuild(const Ref<Node>&);
  void ReadAround();
  void OnGuild(const GuildInfo& guild);
  void ShowPeople(std::vector<PlayerInfo> people);
  void ShowRequests(const Ref<Node>&);
  void Agree(const Ref<Node>& button);
  void Refuse(const Ref<Node>&);
  Row<GameTargetData> Target() const { return targets_->GetTagetData(Team::Target()); }

  // ---- finding people, and setting out
  void StartEcruit();
  Routine Recruit();
  bool IsSearchingHere() const {  // while he has no team, or as the leader of his own
    return player_->Get(prop::TeamAutoMatch) != 0 && m_selectEventID == Team::Target();
  }
  void StartOrStopecruit(const Ref<Node>&);
  void Match(const Ref<Node>&);
  void CallWorld(const Ref<Node>&);
  void Enter(const Ref<Node>&);
  void Urge(const Ref<Node>&);
  void ShowTimeDown();

  TeamsPanelManifest ui;
  Ref<GameTargetLoader> targets_ = ConfigManager::Get<GameTargetLoader>();
  std::vector<GameTargetLoader::Group> groups_;        // of targets, in each the lowest first
  Ref<NetObject> player_ = MainPlayer();
  std::vector<Line> lines_;                            // that are seen
  const GameTargetLoader::Group* openGroup_ = nullptr;
  int m_selectEventID = -1;                            // -1: a group, or nothing
  std::vector<PlayerInfo> m_playerInfoList;
  bool follows_ = false;  // the page goes to his team: he has just got it, or it has turned to something else
  bool isChanged_ = false, isStopped_ = false;         // the search for people, since the team is full
};
