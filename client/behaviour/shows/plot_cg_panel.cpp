/*
 * Prepares the monster's name while it is still hidden, and shows it one second after
 * ShowPanelAnim. The end screen's flag is kept from the opening until that call, whereas the start
 * screen appears at once.
 */
#include "behaviour/shows/plot_cg_panel.h"

#include "behaviour/shows/monster_born_plot_manager.h"

REGISTER(PlotCgPanel);

void PlotCgPanel::Init() {
  ReadManifest(manifest_);
  SetBtnClick(manifest_.exitBtn, {this, &PlotCgPanel::OnExitClick});
}

void PlotCgPanel::OnStart() {
  ShowBossName(false);
  SetText(manifest_.nameText, "");
  for (auto& black : {manifest_.startBlack, manifest_.endBlack}) SetActive(black, false);
  startBlackShow_ = endBlackShow_ = false;
  // Opened without arguments, the panel shows neither name nor black screen.
  if (Data().Count() == 0) return;
  int boss = 0;
  std::tie(boss, startBlackShow_, endBlackShow_) = Given<int, bool, bool>();
  SetText(manifest_.nameText, GetLanguageText(Format("name_{0}", {boss})));
  SetActive(manifest_.startBlack, startBlackShow_);
}

void PlotCgPanel::ShowPanelAnim() {
  SetActive(manifest_.endBlack, endBlackShow_);
  StartRoutine(ShowNameSoon());
}
Routine PlotCgPanel::ShowNameSoon() {
  co_await RealSeconds(1);
  ShowBossName(true);
}

void PlotCgPanel::OnExitClick() { MonsterBornPlotManager::Stop(); }
