/*
 * Copies the player's invitations into a list when opened, and sends the acceptance of the one he
 * marks. selectIndex_ holds the mark: ChooseTeam sets it, ShowRow compares each row with it, and
 * DoInvite looks up the invitation by it. Accepting doesn't close the panel; a change of the
 * player's TeamID does.
 */
#include "net/network_manager.h"
#include "services/team.h"
#include "tables/teams.h"
#include "ui/lists/list_rows.h"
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

// Teams that have invited the player, who can join one or refuse all.
class TeamInvitePanel : public UIBase {
  HANDLER(ChooseTeam);
  HANDLER(OnCloseButtonClick);
  TeamInvitePanelManifest ui;
  Ref<NetObject> player_ = MainPlayer();
  ListRows<TeamInvitations, &TeamInvitations::invitation> teams_;
  int selectIndex_ = -1;

  void Init() override {
    ReadManifest(ui);
    teams_.Use(ui.inviteTable, {this, &TeamInvitePanel::ShowRow});
    SetBtnClick(ui.m_teamInivate, {this, [this] { DoInvite(); }});
  }
  void OnStart() override {
    std::vector<TeamInvitations> all;
    for (const TeamInvitations& team : TeamInvitations::Of(player_)) all.push_back(team);
    // An index from an earlier opening could point to another team, or behind the end of the new
    // list.
    selectIndex_ = -1;
    if (all.empty()) return ClosePanel(node->name);
    teams_.Open(std::move(all));
  }
  void Register() override {
    Listen(player_, prop::TeamID, {this, [this] { ClosePanel(node->name); }});
  }
  void ShowRow(Ref<LoopViewPoolCell> cell, const TeamInvitations& team, int index) {
    auto& row = cell.As<TeamAgreeCell>()->ui;
    SetText(row.name, PlainText(team.name));
    SetText(row.teamAim,
        GetLanguageText(
            team.event < 1 ? "public_16" : ConfigManager::Get<GameTargetLoader>()->GetTargetName(team.event)));
    SetText(row.prof, Team::Profession(team.profession, team.transferStage));
    Team::ShowLevel(row.level, row.levelIcon, team.level);
    SetSelected(cell->node->GetBelow<TriggerListener>(), index == selectIndex_);
  }
  void ChooseTeam(int, Ref<Node> row) {
    selectIndex_ = ui.inviteTable->GetIndex(row);
    // Draws the rows again, so that the old mark disappears along with the new one appearing.
    teams_.Show();
  }
  void DoInvite() {
    // A single invitation needs no choice. With several and none marked, the player gets a message
    // and nothing is sent.
    if (teams_.Count() == 1) selectIndex_ = 0;
    if (selectIndex_ < 0) return GameItemUtil::ShowSystemMessageByLanguage("system_91000081");
    Send(AcceptTeamInvitation{teams_.Rows()[size_t(selectIndex_)].invitation});
  }
  void OnCloseButtonClick() {
    // Refuses all invitations at once, whichever is marked.
    Send(RefuseTeamInvitations{});
    Close();
  }
};
REGISTER(TeamInvitePanel);
