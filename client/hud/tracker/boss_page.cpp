// The bosses of the scene: their level, and when they appear again. A tap leads to the boss.
#include "behaviour/links/hyperlink_manager.h"
#include "hud/tracker/city_task_ui_panel.h"
#include "play/state/scene_data_manager.h"
#include "records/scenes.h"

static Ref<BossInfo> InfoOf(const BossCloneCfg& boss) { return BossInfo::CreateBossInfo(FindRule(boss.ID)); }

// The page type follows the scene. The boss scene and a scene that fits none of the tests both get
// 1. The tests run in order, so the first that fits decides.
void CityTaskUIPanel::FindBosses() {
  const int page = SceneDataManager::IsBossScene() ? 1
      : SceneDataManager::IsBossHomeScene()        ? 2
      : SceneDataManager::IsXuwu()                 ? 4
                                                   : 1;
  bossInfos_ = ConfigManager::Get<BossCloneLoader>()->GetConfigByPageType(page);
  auto level = [](const Row<BossCloneCfg>& boss) {
    Ref<BossInfo> info = InfoOf(*boss);
    return info ? info->Level() : 0;
  };
  // A boss without info counts as level 0 and comes first. Equal levels keep the order of the
  // table: 30, none, 30, 20 becomes none, 20, 30, 30.
  std::ranges::stable_sort(bossInfos_, {}, level);
}

void CityTaskUIPanel::ShowBoss(Ref<LoopViewPoolCell> cell, int index) {
  const BossCloneCfg& boss = *bossInfos_[size_t(index)];
  Ref<BossInfo> info = InfoOf(boss);
  // A boss of another scene keeps its row, hidden, so that a row's index is still the index in
  // bossInfos_.
  const bool livesHere = info && info->Scene() == NetObjectManager::Scene()->Get(prop::SceneID);
  cell->node->SetActive(livesHere);
  cell->node->name = std::to_string(index);
  if (!livesHere) return;
  Ref<CityPanelBossCell> row = cell.As<CityPanelBossCell>();
  row->bossID = info->BossConfigID();
  SetText(row->ui.bossName, GetLanguageText("name_" + std::to_string(row->bossID)));
  SetText(row->ui.bossLevel, Format("Lv.{0}", {info->Level()}));
  SetActive(row->ui.bossSelect, boss.ID == selectedBoss_);
}

void CityTaskUIPanel::ClickBossCell(int, Ref<Node> row) {
  const int index = ui.bossView->GetIndex(row);
  if (index < 0 || size_t(index) >= bossInfos_.size()) return;
  // Stored before Refresh, because ShowBoss compares each boss with selectedBoss_ to set the mark.
  selectedBoss_ = bossInfos_[size_t(index)]->ID;
  ui.bossView->Refresh();
  HyperlinkManager::OnClickHref("5," + std::to_string(selectedBoss_));
}

void CityTaskUIPanel::OnBossExitClick() {
  constexpr int wayOut = 10;
  // Outside such an area the switch is sent at once, without a question.
  if (!SceneDataManager::ForArea()) return NetworkManager::SendSwitchScene(wayOut);
  GameItemUtil::CommonMessage({this, [] { Send(GoToSceneBefore{}); }}, {}, GetLanguageText("system_91000190"));
}
