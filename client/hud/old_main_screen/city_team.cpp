/*
 * Draws the team tab and the list of members from the player's records. Begin subscribes to
 * members and invitations, and either change runs Draw, which sets all widgets again and gives the
 * list its length. The list then calls ShowMember for its cells. SetUp has to come first, since
 * Draw uses the widgets and the tab.
 */
#include "hud/old_main_screen/city_team.h"

#include "core/panels.h"

static constexpr int Most = 4;

void CityTeam::SetUp(const Manifest& widgets, const Ref<Node>& tab) {
  ui = widgets;
  tab_ = tab;
  ui.m_teamList->SetHandler({this, &CityTeam::ShowMember});
  SetBtnClick(ui.m_createTeamBtn, {this, [] { OpenPanel("TeamsPanel"); }});
  SetBtnClick(ui.m_leaveTeamBtn, {this, [] { Send(QuitTeam{}); }});
}
void CityTeam::Begin() {
  // Old subscriptions end first, so a second Begin doesn't make Draw run twice for one change.
  changes_.EndAll();
  changes_.Listen<TeamMembers>(MainPlayer(), {this, &CityTeam::Draw});
  changes_.Listen<TeamInvitations>(MainPlayer(), {this, &CityTeam::Draw});
  Draw();
}
bool CityTeam::IsInvited() const { return TeamInvitations::Of(MainPlayer()).Count() > 0; }
void CityTeam::Show(bool show) {
  SetActive(ui.m_teamView, show);
  SetActive(ui.m_teamList, show);
  if (show) Draw();
}

void CityTeam::Draw() {
  // With 2 members the tab reads "X2", marks 1 and 2 get the members' places, marks 3 and 4 get
  // Away, and the list has 2 rows. With 0 the number is blank and the button to create a team
  // replaces the one to leave.
  const int count = Team::Count();
  const std::string number = count > 0 ? "X" + std::to_string(count) : "";
  SetActive(ui.m_teamRed, IsInvited());
  for (const char* path : {"Text/num", "Text (1)/num"}) {
    SetActive({tab_, path}, true);
    SetText({tab_, path}, number);
  }
  SetActive(ui.m_createTeamBtn, count == 0);
  SetActive(ui.m_leaveTeamBtn, count > 0);
  SetActive(ui.m_teamMember, count > 0);
  SetActive(ui.m_teamExp, count > 0);
  SetActive({ui.m_teamList->node, "Content"}, count > 0);
  SetLanguageTextFormat(ui.m_teamExp, "TeamsPanel_text_12", {Team::Bonus(count)});
  const Ref<Rect> marks[Most] = {ui.m_teamMember1, ui.m_teamMember2, ui.m_teamMember3, ui.m_teamMember4};
  for (int i = 0; i < Most; ++i) {
    const Ref<Node> mark = marks[i] ? Ref<Node>(marks[i]->node) : nullptr;
    ShowTeamMark(mark, i < count ? Team::PlaceOf(TeamMembers::Of(MainPlayer())[i]) : Team::Away);
  }
  // The list stops at four rows, as many as there are marks, even if Count() were higher.
  ui.m_teamList->Resume(std::min(count, Most));
}

void CityTeam::ShowMember(Ref<LoopViewPoolCell> cell, int index) {
  cell.As<CityPanelTeamCell>()->Show(TeamMembers::Of(MainPlayer())[index]);
}
