#pragma once
#include <set>

#include "features/teams/portraits.h"
#include "records/guild.h"
#include "tables/teams.h"
#include "ui/lists/list_rows.h"
#include "ui/panel.h"

// Events for teams, teams that look for members, and the player's own team. The server manages the teams. The panel
// shows its data and sends requests.
//
//   OpenPanel(SeeTeamsFor{.event = event});  // selects that target
//   CallPanel("TeamsPanel", "StartEcruit");  // looks for members after a moment
//
// Files: teams_panel.cpp has the targets and both parts of the panel, teams_people.cpp has invitations and requests to
// join, teams_calls.cpp finds members and enters the event.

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
  WIDGET(TriggerListener, increase_button);  // shown in an empty slot for a member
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
class TeamsRequestCell : public TeamsInviteCell {};  // a player who asks to join

struct TeamsPanelManifest {
  WIDGET(Rect, targets);  // contains a button for each group, and for each target of groups with several
  WIDGET(Text, timeDown);

  WIDGET(Rect, begin);  // the teams for the selected target
  WIDGET(LoopVerticalScrollView, teams, TeamsItemCell);
  WIDGET(Rect, without);  // shown if there are none
  WIDGET(TriggerListener, establish_button);
  WIDGET(TriggerListener, qiehuan);
  WIDGET(TriggerListener, AutoPipei);

  WIDGET(Rect, troops);  // the player's own team
  WIDGET(LoopVerticalScrollView, members, TeamsMemberCell);
  WIDGET(Text, target);
  WIDGET(Text, exp);
  WIDGET(Rect, marks);  // contains marks for the members
  WIDGET(Rect, consentOn);
  WIDGET(TriggerListener, Invite_Apply);
  WIDGET(TriggerListener, Invite_world);
  WIDGET(TriggerListener, recruit);
  WIDGET(TriggerListener, urge);
  WIDGET(TriggerListener, enter);

  WIDGET(Rect, InviteOpen);  // players to invite
  WIDGET(LoopVerticalScrollView, people, TeamsInviteCell);
  WIDGET(TriggerListener, around);

  WIDGET(Rect, ApplyList);  // players who want to join
  WIDGET(LoopVerticalScrollView, requests, TeamsRequestCell);
};

class TeamsPanel : public UIBase {
  HANDLER(OnClickEvent);  // for the buttons, told apart by name
  HANDLER(TeamRequest);
  HANDLER(InviteTeam);
  HANDLER(CloseInvite);
  HANDLER(IncreaseTeam);
  HANDLER(ShowClassify);
  HANDLER(ShowTimeDown);
  OPERATION(StartEcruit);

 public:
  struct PlayerInfo {
    std::string name;
    int roleKey = 0, prof = 0, transfer = 0, level = 0;
    int64_t rguid = 0;
  };

 private:
  void Init() override;
  void OnStart() override;
  void Register() override;
  void UnRegister() override { OnClose(); }
  void OnClose() override {
    changes_.EndAll();
    recordNameSet_.clear();
  }
  void OnUpdate() override { ShowTimeDown(); }

  static constexpr int m_teamMemberCount = 3, HrefOfTeam = 4;  // HrefOfTeam: the type of links to teams in texts
  bool IsInTeam() const { return player_->Get(prop::TeamID) > 0; }
  bool Leads() const { return IsInTeam() && Team::Leads(); }
  bool LeadsTeamWithTarget() const { return Leads() && Team::Target() > 0; }

  // ---- the targets
  struct Button {
    Ref<Node> node;
    int event = -1;            // -1: the button is a group
    std::vector<size_t> rows;  // for a group, the indices of its targets' buttons
  };
  void ShowClassify();
  void Select(size_t button);

  // ---- the two parts
  void OnPlayerChanged(Ref<NetObject>, const std::string& name, const Variant&, const Variant& now);
  void OnMembers();
  void OnRequests(Ref<NetObject>, const std::string&, NetObjectRecordChangeTypes change, int, int, const Variant&);
  void OnSceneTeams(
      Ref<NetObject>, const std::string& record, NetObjectRecordChangeTypes change, int, int, const Variant&);
  void ShowTeams(bool mayCreate);
  void ShowTeam();
  void ShowItem(Ref<LoopViewPoolCell> cell, int index);
  void ShowMember(Ref<LoopViewPoolCell> cell, int index);
  void AskForTeams();
  void OnClickEvent(int, Ref<Node> button);
  void TeamRequest(int, Ref<Node> button);
  void Create();
  void Join(const Ref<Node>& button);
  std::string SceneTeams() const { return "vir_scene_team_rec_" + std::to_string(selectEventID_); }

  // ---- inviting players, and requests to join
  void IncreaseTeam();
  void CloseInvite() { SetActive(ui.InviteOpen, false); }
  void InviteTeam(int, Ref<Node> button);
  void ShowPerson(const Ref<LoopViewPoolCell>& cell, const PlayerInfo& who, const char* format);
  enum class Whom { Around, Friends, Guild } whom_ = Whom::Around;  // the selected tab
  void ShowAround();
  void ShowFriends();
  void ShowGuild();
  void OnAround(Ref<NetObject>, const std::string&, NetObjectRecordChangeTypes change, int, int, const Variant&);
  void OnGuild(const GuildInfo& guild);
  void ShowRequests();
  void Agree(const Ref<Node>& button);
  Row<GameTargetData> Target() const { return targets_->GetTagetData(curEventID_); }

  // ---- finding members, and entering the event
  void StartEcruit();
  void TurnSearch();
  void ToggleTeamSearch();
  void CallWorld();
  void Enter();
  void ShowTimeDown();

  TeamsPanelManifest ui;
  Ref<GameTargetLoader> targets_ = ConfigManager::Get<GameTargetLoader>();
  Ref<NetObject> player_ = MainPlayer();
  std::vector<Button> buttons_;
  int curEventID_ = -1, selectEventID_ = -1;  // the team's target, and the selected one; -1: none, or a group
  int playerLevel_ = 0;                        // when the panel was opened
  bool IsCreatTeam_ = false;                     // the panel begins with curEventID_
  bool isSwitch_ = false;                        // the player has asked for another target
  Subscriptions changes_;                       // active while the panel is open
  std::set<std::string> recordNameSet_;        // records that changes_ listens to
  ListRows<PlayerInfo, &PlayerInfo::name> playerInfoList_;        // players to invite
  ListRows<PlayerInfo, &PlayerInfo::name> requests_;               // players who want to join
};
