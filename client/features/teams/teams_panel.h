#pragma once
#include <set>

#include "features/teams/portraits.h"
#include "records/guild.h"
#include "tables/teams.h"
#include "ui/lists/list_rows.h"
#include "ui/panel.h"

// What there is to do together, who looks for people, and the player's own team. The server owns all teams: the panel
// shows what it says, and asks.
//
//   OpenPanel(SeeTeamsFor{.event = event});  // with that target
//   CallPanel("TeamsPanel", "StartEcruit");  // looks for people in a moment
//
// Files: teams_panel.cpp has the targets and both panes, teams_people.cpp whom to invite and who asks, teams_calls.cpp
// how the team finds people and sets out.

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
  WIDGET(Rect, targets);  // a button for each group, and for each target of those with several
  WIDGET(Text, timeDown);

  WIDGET(Rect, begin);  // the teams that want the same
  WIDGET(LoopVerticalScrollView, teams, TeamsItemCell);
  WIDGET(Rect, without);  // nobody looks for people
  WIDGET(TriggerListener, establish_button);
  WIDGET(TriggerListener, qiehuan);
  WIDGET(TriggerListener, AutoPipei);

  WIDGET(Rect, troops);  // the player's own
  WIDGET(LoopVerticalScrollView, members, TeamsMemberCell);
  WIDGET(Text, target);
  WIDGET(Text, exp);
  WIDGET(Rect, marks);  // of the members
  WIDGET(Rect, consentOn);
  WIDGET(TriggerListener, Invite_Apply);
  WIDGET(TriggerListener, Invite_world);
  WIDGET(TriggerListener, recruit);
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
    m_recordNameSet.clear();
  }
  void OnUpdate() override { ShowTimeDown(); }

  static constexpr int m_teamMemberCount = 3, HrefOfTeam = 4;  // the latter: of links in texts
  bool IsInTeam() const { return player_->Get(prop::TeamID) > 0; }
  bool Leads() const { return IsInTeam() && Team::Leads(); }
  bool LeadsToTarget() const { return Leads() && Team::Target() > 0; }

  // ---- the targets
  struct Button {
    Ref<Node> node;
    int event = -1;            // none: a group
    std::vector<size_t> rows;  // the buttons of its targets
  };
  void ShowClassify();
  void Select(size_t button);

  // ---- the panes
  void OnPlayerChanged(Ref<NetObject>, const std::string& name, const Variant&, const Variant& now);
  void OnMembers();
  void OnRequests(Ref<NetObject>, const std::string&, NetObjectRecordChangeTypes change, int, int, const Variant&);
  void OnSceneTeams(
      Ref<NetObject>, const std::string& record, NetObjectRecordChangeTypes change, int, int, const Variant&);
  void ShowTeams(bool mayCreate);
  void ShowTeam();
  void ShowItem(Ref<LoopViewPoolCell> cell, int index);
  void ShowMember(Ref<LoopViewPoolCell> cell, int index);
  void AskForTeams() { Send(SeeTeams{m_selectEventID}); }
  void OnClickEvent(int, Ref<Node> button);
  void TeamRequest(int, Ref<Node> button);
  void Create();
  void Join(const Ref<Node>& button);
  std::string SceneTeams() const { return "vir_scene_team_rec_" + std::to_string(m_selectEventID); }

  // ---- people
  void IncreaseTeam();
  void CloseInvite() { SetActive(ui.InviteOpen, false); }
  void InviteTeam(int, Ref<Node> button);
  void ShowPerson(const Ref<LoopViewPoolCell>& cell, const PlayerInfo& who, const char* format);
  void ShowAround();
  void ShowFriends();
  void ShowGuild();
  void OnAround(Ref<NetObject>, const std::string&, NetObjectRecordChangeTypes change, int, int, const Variant&);
  void OnGuild(const GuildInfo& guild);
  void ShowRequests();
  void Agree(const Ref<Node>& button);
  Row<GameTargetData> Target() const { return targets_->GetTagetData(m_curEventID); }

  // ---- finding people, and setting out
  void StartEcruit();
  void StartOrStopecruit();
  void Match();
  void CallWorld();
  void Enter();
  void ShowTimeDown();

  TeamsPanelManifest ui;
  Ref<GameTargetLoader> targets_ = ConfigManager::Get<GameTargetLoader>();
  Ref<NetObject> player_ = MainPlayer();
  std::vector<Button> buttons_;
  int m_curEventID = -1, m_selectEventID = -1;  // what the team is for, and what is chosen; -1: nothing, or a group
  int m_playerLevel = 0;                        // when it was opened
  bool IsCreatTeam = false;                     // it begins with m_curEventID
  bool isSwitch = false;                        // another target was asked for
  Subscriptions changes_;                       // heard while it is open
  std::set<std::string> m_recordNameSet;        // what of them came later
  ListRows<PlayerInfo, &PlayerInfo::name> m_playerInfoList;        // who may be invited
  ListRows<PlayerInfo, &PlayerInfo::name> requests_;               // who asks
};
