#include "net/network_manager.h"
#include "services/team.h"
#include "tables/teams.h"
#include "ui/panel.h"

struct TeamAgreeCellManifest {
  WIDGET(Text, name);
  WIDGET(Text, level);
  WIDGET(Text, teamAim);
  WIDGET(Text, prof);
  WIDGET(Rect, levelIcon);
  WIDGET(Rect, chosen);
};
class TeamAgreeCell : public CellOf<TeamAgreeCellManifest> {};
REGISTER(TeamAgreeCell);

struct TeamInvitePanelManifest {
  WIDGET(LoopVerticalScrollView, inviteTable, TeamAgreeCell);
  WIDGET(TriggerListener, m_teamInivate);
};

// The teams that have invited the player: he joins one, or refuses them all.
class TeamInvitePanel : public UIBase {
  HANDLER(ChooseTeam);
  TeamInvitePanelManifest ui;
  Ref<NetObject> m_player = MainPlayer();
  int chosen = 0;  // the number of an invitation

  auto Invitations() const { return TeamInvitations::Of(m_player); }
  int Count() const { return Invitations().Count(); }

  void Init() override {
    ReadManifest(ui);
    ui.inviteTable->SetHandler({this, &TeamInvitePanel::ShowRow});
    SetBtnClick(ui.m_teamInivate, {this, [this](int, Ref<Node>) { DoInvite(); }});
  }
  void OnStart() override {
    chosen = 0;
    ShowRows();
  }
  void Register() override {
    const Callback<void()> look{this, [this] {
      if (!Team::MayJoin()) ClosePanel(node->name);
    }};
    Listen(m_player, prop::TeamID, look);
    Listen<TeamMembers>(m_player, look);
    Listen<TeamInvitations>(m_player, {this, &TeamInvitePanel::ShowRows});
  }
  void ShowRows() {
    if (Count() == 0) {
      ClosePanel(node->name);
      return;
    }
    bool isThere = false;
    for (int row = 0; row < Count(); ++row) isThere |= Invitations()[row].invitation == chosen;
    if (!isThere) chosen = Invitations()[0].invitation;
    ui.inviteTable->Resume(Count());
  }
  void ShowRow(Ref<LoopViewPoolCell> cell, int index) {
    auto& row = cell.As<TeamAgreeCell>()->ui;
    const TeamInvitations team = Invitations()[index];
    const std::string target = ConfigManager::Get<GameTargetLoader>()->GetTargetName(team.event);
    SetText(row.name, PlainText(team.name));
    SetText(row.teamAim, GetLanguageText(team.event < 1 || target.empty() ? "public_16" : target));
    SetText(row.prof, Team::Profession(team.profession, team.transferStage));
    Team::ShowLevel(row.level, row.levelIcon, team.level);
    SetActive(row.chosen, team.invitation == chosen);
  }
  void ChooseTeam(int, Ref<Node> row) {
    chosen = Invitations()[ui.inviteTable->GetIndex(row)].invitation;
    ui.inviteTable->Refresh();
  }
  void DoInvite() { Send(AcceptTeamInvitation{chosen}); }
  void OnCloseEvent() override {
    Send(RefuseTeamInvitations{});
    UIBase::OnCloseEvent();
  }
};
REGISTER(TeamInvitePanel);
