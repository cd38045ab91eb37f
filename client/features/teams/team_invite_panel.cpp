#include "net/network_manager.h"
#include "services/team.h"
#include "tables/teams.h"
#include "ui/panel.h"
#include "ui/widgets/node_looks.h"

struct TeamAgreeCellManifest {
  WIDGET(Text, name);
  WIDGET(Text, level);
  WIDGET(Text, teamAim);
  WIDGET(Text, prof);
  WIDGET(Rect, levelIcon);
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
  HANDLER(OnCloseButtonClick);
  TeamInvitePanelManifest ui;
  Ref<NetObject> m_player = MainPlayer();
  int selectIndex = -1;

  auto Invitations() const { return TeamInvitations::Of(m_player); }

  void Init() override {
    ReadManifest(ui);
    ui.inviteTable->SetHandler({this, &TeamInvitePanel::ShowRow});
    SetBtnClick(ui.m_teamInivate, {this, [this] { DoInvite(); }});
  }
  void OnStart() override {
    const int count = Invitations().Count();
    selectIndex = -1;
    if (count == 0) return ClosePanel(node->name);
    ui.inviteTable->Resume(count);
  }
  void Register() override {
    Listen(m_player, prop::TeamID, {this, [this] { ClosePanel(node->name); }});
  }
  void ShowRow(Ref<LoopViewPoolCell> cell, int index) {
    auto& row = cell.As<TeamAgreeCell>()->ui;
    const TeamInvitations team = Invitations()[index];
    SetText(row.name, PlainText(team.name));
    SetText(row.teamAim,
        GetLanguageText(
            team.event < 1 ? "public_16" : ConfigManager::Get<GameTargetLoader>()->GetTargetName(team.event)));
    SetText(row.prof, Team::Profession(team.profession, team.transferStage));
    Team::ShowLevel(row.level, row.levelIcon, team.level);
    SetSelected(cell->node->GetBelow<TriggerListener>(), index == selectIndex);
  }
  void ChooseTeam(int, Ref<Node> row) {
    selectIndex = ui.inviteTable->GetIndex(row);
    ui.inviteTable->Refresh();
  }
  void DoInvite() {
    if (Invitations().Count() == 1) selectIndex = 0;
    if (selectIndex < 0) return GameItemUtil::ShowSystemMessageByLanguage("system_91000081");
    Send(AcceptTeamInvitation{Invitations()[selectIndex].invitation});
  }
  void OnCloseButtonClick() {
    Send(RefuseTeamInvitations{});
    Close();
  }
};
REGISTER(TeamInvitePanel);
