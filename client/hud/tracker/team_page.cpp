// The player's team: who is in it, and how far away.
#include "core/config/system_cfg.h"
#include "hud/tracker/city_task_ui_panel.h"
#include "play/state/scene_data_manager.h"

namespace {
constexpr const char *team = "team_rec", *invitations = "team_invite_rec";
constexpr int mostMembers = 3;

std::string Setting(std::string_view domain, std::string_view key) { return ConfigManager::Get<SystemCfgLoader>()->GetSystemConfig(domain, key); }

struct MemberPlace { const char *text, *color; bool isSeen, isFar; };
MemberPlace PlaceOfMember(const RecordRow& member) {
  constexpr int present = 1;
  const MemberPlace near{"public_10", "line_state1", true, false};
  if (member[0].GetInt64() < 1) return near;
  if (member[4].GetInt() != present) return {"public_12", "line_state2", false, false};
  return member[9].GetInt() == NetObjectManager::Scene()->ConfigID() ? near : MemberPlace{"public_11", "line_state3", true, true};
}
}  // namespace

Ref<Node> CityTaskUIPanel::Marker(int index) const {
  const Ref<Rect> markers[] = {ui.m_teamMember1, ui.m_teamMember2, ui.m_teamMember3};
  return index >= 0 && index < mostMembers && markers[index] ? Ref<Node>(markers[index]->node) : nullptr;
}

void CityTaskUIPanel::ShowMembers() {
  UnBindingRecordToView(m_player, team);
  BindingRecordToView(ui.m_teamList, m_player, team, {this, &CityTaskUIPanel::OnTeamRecordCallback}, mostMembers);
  ui.m_createTeamBtn->AddEventListener(PointerKind::Click, {this, &CityTaskUIPanel::OnTreamCreateClick});
  ui.m_leaveTeamBtn->AddEventListener(PointerKind::Click, {this, &CityTaskUIPanel::OnCustomClick});
  ShowTeamCount();
}
void CityTaskUIPanel::OnTreamCreateClick(int, Ref<Node>) { OpenPanel("TeamsPanel"); }
void CityTaskUIPanel::OnCustomClick(int, Ref<Node>) { NetworkManager::SendCustom(CLIENT_CUSTOMMSG_TEAM_LEAVE); }

void CityTaskUIPanel::OnTeamRecordCallback(Ref<LoopViewPoolCell> cell, int index, const RecordRow& values) {
  if (!cell) return;
  auto& row = cell.As<CityPanelTeamCell>()->ui;
  const bool isSomebody = values.size() > 9;
  for (auto& text : {row.name, row.level, row.distance}) SetActive(text, isSomebody);
  cell.As<CityPanelTeamCell>()->HideHint();
  SetActive(row.levelIcon, false);
  if (Ref<Node> marker = Marker(index); marker && !isSomebody) SetActive({marker, "show"}, false), SetActive({marker, "far"}, false);
  if (!isSomebody) return;
  const int level = values[3].GetInt(), top = ParseInt(Setting("teamplayer", "levelicon"));
  const bool isAbove = top > 0 && level > top;
  SetText(row.name, values[1].GetString());
  SetText(row.level, Format("Lv.{0}", {isAbove ? level - top : level}));
  SetActive(row.levelIcon, isAbove);
  const MemberPlace place = PlaceOfMember(values);
  SetText(row.distance, GetLanguageText(place.text));
  Color color;
  Parse(Setting("teamplayer", place.color), color);
  SetTextColor(row.distance, color);
  SetActive({Marker(index), "show"}, place.isSeen), SetActive({Marker(index), "far"}, place.isFar);
  if (SceneDataManager::IsFBScene(NetObjectManager::Scene()))
    cell.As<CityPanelTeamCell>()->ShowHint(GameItemUtil::GetLanguageThenFormat("text_in_clone", {GetLanguageText("TeamsPanel_19")}));
}

void CityTaskUIPanel::ShowTeamCount() {
  const int count = m_player->GetRecordRowNum(team);
  const std::string number = count > 0 ? "X" + std::to_string(count) : "";
  SetText({ui.taskTab->node, "Text/num"}, number), SetText({ui.teamTab->node, "Text (1)/num"}, number);
  SetActive(ui.m_createTeamBtn, count == 0);
  for (const WidgetOf<Node>& part : {WidgetOf<Node>(ui.m_leaveTeamBtn), WidgetOf<Node>(ui.m_teamMember), WidgetOf<Node>(ui.m_teamList)}) SetActive(part, count > 0);
  const std::string bonus = count >= 2 && count <= 4 ? std::to_string(int(ParseDouble(Setting("exp", "team" + std::to_string(count))) * 100 + 0.5)) : "0";
  SetText(ui.m_teamExp, GameItemUtil::GetLanguageThenFormat("TeamsPanel_text_12", {bonus}));
}
void CityTaskUIPanel::ShowInvitations() { SetActive(ui.m_teamRed, m_player->GetRecordRowNum(invitations) > 0); }
