// The player's team: its members, and how far away they are.
#include "hud/tracker/city_task_ui_panel.h"
#include "tables/scene_kind.h"

// Null for an index outside 0 to 2, or if the widget is missing.
Ref<Node> CityTaskUIPanel::Marker(int index) const {
  const Ref<Rect> markers[] = {ui.m_teamMember1, ui.m_teamMember2, ui.m_teamMember3};
  return index >= 0 && index < int(std::size(markers)) && markers[index] ? Ref<Node>(markers[index]->node) : nullptr;
}

// Equals the number of markers, so that each row shown has one.
static constexpr int shownMembers = 3;

void CityTaskUIPanel::ShowMembers() {
  // This runs again whenever the team page is shown, so the previous binding is removed before a
  // new one is made.
  UnBindingRecordToView(player_, TeamMembers::Record);
  BindingRecordToView(
      ui.m_teamList, player_, TeamMembers::Record, {this, &CityTaskUIPanel::OnTeamRecordCallback}, shownMembers);
  ui.m_createTeamBtn->AddEventListener(PointerKind::Click, {this, &CityTaskUIPanel::OpenTeams});
  ui.m_leaveTeamBtn->AddEventListener(PointerKind::Click, {this, &CityTaskUIPanel::OnCustomClick});
  ShowTeamCount();
}
void CityTaskUIPanel::OpenTeams() { OpenPanel("TeamsPanel"); }
void CityTaskUIPanel::OnCustomClick() { Send(QuitTeam{}); }

// Called for each row of the list. Empty values stand for a place without a member: its texts are
// hidden and its marker is set to Away.
void CityTaskUIPanel::OnTeamRecordCallback(Ref<LoopViewPoolCell> cell, int index, const RecordRow& values) {
  if (!cell) return;
  auto& row = cell.As<CityPanelTeamCell>()->ui;
  const bool isSomebody = !values.empty();
  for (auto& text : {row.name, row.level, row.distance}) SetActive(text, isSomebody);
  // Cells come from a pool and may carry a hint from earlier use. It is cleared here and set again
  // below only in an FB scene.
  cell.As<CityPanelTeamCell>()->HideHint();
  SetActive(row.levelIcon, false);
  if (!isSomebody) return ShowTeamMark(Marker(index), Team::Away);
  const TeamMembers member = TeamMembers::From(values);
  const Team::Place place = Team::PlaceOf(member);
  cell.As<CityPanelTeamCell>()->Show(member);
  ShowTeamMark(Marker(index), place);
  if (IsFBScene())
    cell.As<CityPanelTeamCell>()->ShowHint(
        GameItemUtil::GetLanguageThenFormat("text_in_clone", {GetLanguageText("TeamsPanel_19")}));
}

// Switches the page between its two states: without a team only the create button is shown, with
// one the leave button, the list and the bonus.
void CityTaskUIPanel::ShowTeamCount() {
  const int count = Team::Count();
  if (count == 0)  // the rows are hidden, so they don't reset the marks
    for (int index = 0; index < shownMembers; ++index) ShowTeamMark(Marker(index), Team::Away);
  // Three members give "X3" on both the quest tab and the team tab. Without a team the text is
  // empty, though its node stays active.
  const std::string number = count > 0 ? "X" + std::to_string(count) : "";
  for (const Ref<Node>& text : {ui.taskTab->node->Find("Text/num"), ui.teamTab->node->Find("Text (1)/num")}) {
    SetActive(text, true);
    SetText(text, number);
  }
  SetActive(ui.m_createTeamBtn, count == 0);
  for (const WidgetOf<Node>& part : {WidgetOf<Node>(ui.m_leaveTeamBtn), WidgetOf<Node>(ui.m_teamMember),
           WidgetOf<Node>(ui.m_teamList), WidgetOf<Node>(ui.m_teamExp)})
    SetActive(part, count > 0);
  SetText(ui.m_teamExp, GameItemUtil::GetLanguageThenFormat("TeamsPanel_text_12", {Team::Bonus(count)}));
  ShowInvitations();
}
void CityTaskUIPanel::ShowInvitations() { SetActive(ui.m_teamRed, TeamInvitations::Of(player_).Count() > 0); }
