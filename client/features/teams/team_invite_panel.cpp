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

  const Variant& Value(int row, int column) const { return m_player->GetRecordValue(Team::Invitations, row, column); }
  int Count() const { return m_player->GetRecordRowNum(Team::Invitations); }

  void Init() override {
    ReadManifest(ui);
    ui.inviteTable->SetHandler({this, &TeamInvitePanel::ShowRow});
    SetBtnClick(ui.m_teamInivate, {this, [this](int, Ref<Node>) { DoInvite(); }});
  }
  void OnStart() override { chosen = 0, ShowRows(); }
  void Register() override {
    Listen(m_player, "TeamID", {this, [this] { ClosePanel(node->name); }}, Hears::WhileShown);
    Listen(m_player, Team::Invitations, {this, [this](Ref<NetObject>, const std::string&, NetObjectRecordChangeTypes, int, int, const Variant&) { ShowRows(); }}, Hears::WhileShown);
  }
  void ShowRows() {
    if (Count() == 0) return void(ClosePanel(node->name));
    ui.inviteTable->Resume(Count());
  }
  void ShowRow(Ref<LoopViewPoolCell> cell, int index) {
    auto& row = cell.As<TeamAgreeCell>()->ui;
    const int event = Value(index, 1).GetInt();
    const std::string target = ConfigManager::Get<GameTargetLoader>()->GetTargetName(event);
    SetText(row.name, PlainText(Value(index, 3).GetString()));
    SetText(row.teamAim, GetLanguageText(event < 1 || target.empty() ? "public_16" : target));
    SetText(row.prof, Team::Profession(Value(index, 8).GetInt(), Value(index, 9).GetInt()));
    Team::ShowLevel(row.level, row.levelIcon, Value(index, 5).GetInt());
    SetActive(row.chosen, Count() == 1 || Value(index, 0).GetInt() == chosen);
  }
  void ChooseTeam(int, Ref<Node> row) {
    chosen = Value(ui.inviteTable->GetIndex(row), 0).GetInt();
    ui.inviteTable->Refresh();
  }
  void DoInvite() {
    if (Count() == 1) chosen = Value(0, 0).GetInt();
    if (chosen == 0) return GameItemUtil::ShowSystemMessageByLanguage("system_91000081");
    NetworkManager::SendCustom(CLIENT_CUSTOMMSG_TEAM_INVITE_ACCEPT, {chosen});
  }
  void OnCloseEvent() override {
    NetworkManager::SendCustom(CLIENT_CUSTOMMSG_TEAM_INVITE_CLEAR);
    UIBase::OnCloseEvent();
  }
};
REGISTER(TeamInvitePanel);
