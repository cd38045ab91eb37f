#include "behaviour/shows/plot_cg_panel.h"

#include "behaviour/shows/monster_born_plot_manager.h"

REGISTER(PlotCgPanel);

void PlotCgPanel::Init() {
  ReadManifest(manifest);
  SetBtnClick(manifest.exitBtn, {this, &PlotCgPanel::OnExitClick});
}

void PlotCgPanel::OnStart() {
  ShowBossName(false);
  SetText(manifest.nameText, "");
  for (auto& black : {manifest.startBlack, manifest.endBlack}) SetActive(black, false);
  startBlackShow = endBlackShow = false;
  if (Data().Count() == 0) return;
  int boss = 0;
  std::tie(boss, startBlackShow, endBlackShow) = Given<int, bool, bool>();
  SetText(manifest.nameText, GetLanguageText(Format("name_{0}", {boss})));
  SetActive(manifest.startBlack, startBlackShow);
}

void PlotCgPanel::ShowPanelAnim() {
  SetActive(manifest.endBlack, endBlackShow);
  StartRoutine(ShowNameSoon());
}
Routine PlotCgPanel::ShowNameSoon() {
  co_await RealSeconds(1);
  ShowBossName(true);
}

void PlotCgPanel::OnExitClick() { MonsterBornPlotManager::Stop(); }
