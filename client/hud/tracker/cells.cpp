/*
 * Fills in what the tracker's rows show of the player's escort, the team members and the time of a
 * boss. A pooled quest cell goes back to its plain view in Reset. ShowEscort turns it into an
 * escort row, and the player's changes then redraw it while task_id names an escort. A member's
 * row changes when Show is called, whereas a boss's row reads its time again at every update.
 */
#include "hud/tracker/cells.h"

#include "entity/players/player_entity.h"
#include "entity/registry/entity_manager.h"
#include "net/network_manager.h"
#include "play/state/scene_data_manager.h"
#include "properties/trials.h"
#include "records/player_records.h"
#include "records/tasks.h"
#include "tables/escort.h"
#include "tables/task_steps.h"
#include "ui/items/quality.h"

REGISTER(CityPanelTaskCell);
REGISTER(CityPanelTeamCell);
REGISTER(CityPanelBossCell);
REGISTER(CityPanelTaskTipsCell);

// ---- quests

void CityPanelTaskCell::Init() {
  ReadManifest(ui);
  // Both subscriptions belong to the cell and not to its quest. A pooled cell may show another
  // quest by the time a change arrives, so the handlers ask IsEscort first.
  player_.Listen(MainPlayer(), {this, &CityPanelTaskCell::OnPlayerChanged});
  player_.Listen<TaskTimes>(MainPlayer(), {this, [this] {
    if (IsEscort()) ShowEscort();
  }});
}
void CityPanelTaskCell::Reset() {
  LoopViewPoolCell::Reset();
  // With 0, IsEscort is false, so a change of the player can't bring the escort view back into a
  // cell that has no quest yet.
  task_id = 0;
  SetActive(ui.task_info, true);
  SetActive(ui.escort_info, false);
  SetActive(ui.escort_game, false);
  SetActive(ui.powerShow, false);
}

bool CityPanelTaskCell::IsEscort() const {
  Row<TaskMainCfg> task = task_id > 0 ? FindTask(task_id) : nullptr;
  return task && TaskLineType(task->Line) == TaskLineType::TASK_LINE_ESCORT;
}
void CityPanelTaskCell::OnPlayerChanged(Ref<NetObject>, const std::string& name, const Variant&, const Variant&) {
  if (name.starts_with("Escort") && IsEscort()) ShowEscort();
}

void CityPanelTaskCell::ShowEscort() {
  using GameItemUtil::GetLanguage;
  Ref<NetObject> player = MainPlayer();
  SetActive(ui.escort_info, true);
  SetActive(ui.task_info, false);
  SetActive(ui.m_hpSlider, player->Get(prop::EscortScene) == NetObjectManager::Scene()->Get(prop::SceneID));
  const int64_t most = player->Get(prop::EscortMaxHP);
  // A maximum below 1 gives an empty bar and avoids a division by zero. 150 of 600 gives 0.25.
  SetSlider(ui.m_hpSlider, most < 1 ? 0 : float(player->Get(prop::EscortHP)) / float(most));
  if (auto limits = ConfigManager::Get<TaskHighDefinePackCfgLoader>()->GetConfig(task_id))
    SetText(ui.escort_title,
        Format("{0}{1} ({2}/{3})",
            {GetLanguage("stringui_86"), GetLanguage("event_name_600"), TaskTimes::Find(player, task_id)->times,
                limits->MaxEveryDayNum}));
  const bool isOnItsWay = player->Get(prop::EscortState) >= 1;
  SetActive(ui.escort_game, isOnItsWay);
  SetText(ui.escort_text, GetLanguage(isOnItsWay ? "event_task_600_2" : "event_task_600"));
  auto cart =
      isOnItsWay ? ConfigManager::Get<EscortLevelCfgLoader>()->GetConfig(player->Get(prop::EscortLevel)) : nullptr;
  if (!cart) return;
  SetPhoto(ui.escort_icon, cart->Picture);
  // The quality is one above the cart's level: level 1 is drawn with quality 2.
  ShowQuality(ui.escort_bg, ui.escort_frame, cart->Level + 1);
}

void CityPanelTaskCell::DropTask() {
  if (task_id <= 0 || !FindTask(task_id)) return;
  // The ID is copied into the answer's handler, because the cell may hold another quest when the
  // player answers.
  GameItemUtil::CommonMessage({this,
                                  [task = task_id] {
    Send(GiveUpTask{.task = task});
    if (Ref<PlayerEntity> player = EntityManager::MainPlayer()) player->StopSmart();
  }},
      {}, GameItemUtil::GetLanguage("system_92000638"));
}

// ---- team members and bosses

void CityPanelTeamCell::Show(const TeamMembers& member) {
  SetText(ui.name, PlainText(member.name));
  Team::ShowLevel(ui.level, ui.levelIcon, member.level, "Lv.{0}");
  // The texts' colours are in another order than on the team's own screen.
  const Team::Place place = Team::PlaceOf(member);
  Team::ShowPlace(ui.distance, place, place == Team::Away ? 2 : place == Team::Elsewhere ? 3 : 1);
}
void ShowTeamMark(const Ref<Node>& mark, Team::Place place) {
  // A member elsewhere has both nodes on, one who is away has neither, and otherwise "show" is on
  // alone.
  SetActive({mark, "show"}, place != Team::Away);
  SetActive({mark, "far"}, place == Team::Elsewhere);
}
void CityPanelTeamCell::ShowHint(const std::string& message) {
  SetActive(ui.sceneHint, true);
  if (ui.sceneHint && ui.sceneHint->node->ChildCount() > 0) SetText(ui.sceneHint->node->Children()[0], message);
}

void CityPanelBossCell::OnUpdate() {
  const std::string time = SceneDataManager::GetBossNextTime(bossID);
  SetText(ui.bossTime, time.empty() ? GameItemUtil::GetLanguage("system_ui_auto_2928") : time);
}
