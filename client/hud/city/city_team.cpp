/*
 * Shows the main player's team: its size, the experience bonus, a mark for each place and a list
 * with level, name and whereabouts. SetUp must come first, because it stores the widgets that all
 * drawing uses. Begin then follows the records of members and invitations and draws once. Draw and
 * ShowMember read the records directly and keep no copy, and both get a member's whereabouts from
 * PlaceOf.
 */
#include "hud/city/city_team.h"

#include "core/config/system_cfg.h"
#include "core/panels.h"

static constexpr const char *Members = "team_rec", *Invitations = "team_invite_rec";
static constexpr int Most = 4;
static std::string Setting(std::string_view domain, std::string_view key) { return ConfigManager::Get<SystemCfgLoader>()->GetSystemConfig(domain, key); }

void CityTeam::SetUp(const Manifest& widgets, const Ref<Node>& tab) {
  ui = widgets, tab_ = tab;
  ui.m_teamList->SetHandler({this, &CityTeam::ShowMember});
  SetBtnClick(ui.m_createTeamBtn, {this, [](int, Ref<Node>) { OpenPanel("TeamsPanel"); }});
  SetBtnClick(ui.m_leaveTeamBtn, {this, [](int, Ref<Node>) { NetworkManager::SendCustom(CLIENT_CUSTOMMSG_TEAM_LEAVE); }});
}
void CityTeam::Begin() {
  // Ends the earlier subscriptions first, so that a second call does not leave each record with
  // two listeners.
  changes_.EndAll();
  for (const char* record : {Members, Invitations}) changes_.Listen(MainPlayer(), record, {this, &CityTeam::OnRecord});
  Draw();
}
int CityTeam::Count() const { return MainPlayer()->GetRecordRowNum(Members); }
bool CityTeam::IsInvited() const { return MainPlayer()->GetRecordRowNum(Invitations) > 0; }
void CityTeam::Show(bool show) {
  SetActive(ui.m_teamView, show);
  if (show) Draw();
}

void CityTeam::Draw() {
  const int count = Count();
  const std::string number = count > 0 ? "X" + std::to_string(count) : "";
  SetActive(ui.m_teamRed, IsInvited());
  for (const char* path : {"Text/num", "Text (1)/num"}) SetText({tab_, path}, number);
  SetActive(ui.m_createTeamBtn, count == 0), SetActive(ui.m_leaveTeamBtn, count > 0), SetActive(ui.m_teamMember, count > 0);
  // Teams of two to four have a bonus, stored as a fraction under team2 to team4; other sizes show
  // 0. Adding 0.5 rounds to the nearest percent: 0.29 * 100 comes out just below 29 and would
  // otherwise be cut to 28.
  const std::string bonus = count >= 2 && count <= Most ? std::to_string(int(ParseDouble(Setting("exp", Format("team{0}", {count}))) * 100 + 0.5)) : "0";
  SetLanguageTextFormat(ui.m_teamExp, "TeamsPanel_text_12", {bonus});
  const Ref<Rect> marks[Most] = {ui.m_teamMember1, ui.m_teamMember2, ui.m_teamMember3, ui.m_teamMember4};
  for (int i = 0; i < Most; ++i) {
    const Ref<Node> mark = marks[i] ? Ref<Node>(marks[i]->node) : nullptr;
    // Testing i against count first keeps PlaceOf from reading a row that does not exist. Empty
    // places count as Away, so their marks look like those of members who are offline.
    const Place place = i < count ? PlaceOf(i) : Away;
    SetActive({mark, "show"}, place != Away), SetActive({mark, "far"}, place == Elsewhere);
  }
  ui.m_teamList->Resume(std::min(count, Most));
}

// Whether the member is online is checked before the scene, so an offline member is Away even if
// the row names the player's own scene.
CityTeam::Place CityTeam::PlaceOf(int member) const {
  constexpr int online = 1;
  Ref<NetObject> player = MainPlayer();
  if (player->GetRecordValue(Members, member, 4).GetInt() != online) return Away;
  return player->GetRecordValue(Members, member, 9).GetInt() == NetObjectManager::Scene()->ConfigID() ? Here : Elsewhere;
}

void CityTeam::ShowMember(Ref<LoopViewPoolCell> cell, int index) {
  auto& row = cell.As<CityPanelTeamCell>()->ui;
  auto value = [&](int column) { return MainPlayer()->GetRecordValue(Members, index, column); };
  const int level = value(3).GetInt(), top = ParseInt(Setting("teamplayer", "levelicon"));
  // Levels above top start again from 1 and get an icon. With top 100, level 103 shows as Lv.3
  // with the icon and level 100 as Lv.100 without it. A top of 0 turns this off.
  const bool isAbove = top > 0 && level > top;
  SetActive(row.levelIcon, isAbove);
  SetText(row.level, Format("Lv.{0}", {isAbove ? level - top : level}));
  SetText(row.name, PlainText(value(1).GetString()));
  const Place place = PlaceOf(index);
  SetText(row.distance, GameItemUtil::GetLanguage(place == Here ? "public_10" : place == Elsewhere ? "public_11" : "public_12"));
  Color color;
  // The colour keys are not in the order of the texts above: line_state2 is for Away and
  // line_state3 for Elsewhere, while public_11 is for Elsewhere and public_12 for Away.
  Parse(Setting("teamplayer", place == Here ? "line_state1" : place == Away ? "line_state2" : "line_state3"), color);
  SetTextColor(row.distance, color);
}
