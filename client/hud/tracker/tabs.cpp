// The pages of the tracker. The first tab has the quests. In scenes with bosses it has those instead, and in scenes for
// a short stay a text about the place. A second tap on a tab opens the full screen for its page.
#include "core/ask.h"
#include "core/panels.h"
#include "hud/tracker/city_task_ui_panel.h"
#include "play/state/scene_data_manager.h"
#include "records/team.h"
#include "ui/openings/tasks.h"
#include "ui/widgets/node_looks.h"

static bool HasBosses() { return SceneDataManager::IsBossScene() || SceneDataManager::IsBossHomeScene(); }

Ref<TriggerListener> CityTaskUIPanel::OwnTab() const {
  return HasBosses() ? ui.bossTab : SceneDataManager::XuWuDeal() ? ui.promptTab : ui.taskTab;
}

void CityTaskUIPanel::Show(Page page) {
  page_ = page;
  struct {
    Page page;
    Ref<TriggerListener> tab;
    WidgetOf<Node> mark;
  } tabs[] = {{Page::Task, ui.taskTab, ui.taskSelect}, {Page::Team, ui.teamTab, ui.teamSelect},
      {Page::Boss, ui.bossTab, ui.bossSelect}, {Page::Prompt, ui.promptTab, ui.promptSelect}};
  for (auto& entry : tabs) {
    SetActive(entry.tab, !isFolded_ && (entry.tab == ui.teamTab || entry.tab == OwnTab()));
    SetActive(entry.mark, entry.page == page);
    SetSelected(entry.tab, entry.page == page && page != Page::Boss);  // the boss page uses only its mark
  }
  auto isShown = [&](Page wanted) { return !isFolded_ && page == wanted; };
  SetActive({ui.m_taskTracker->node, "taskView"}, isShown(Page::Task));
  SetActive({ui.promptTab->node, "prompt_bg"}, isShown(Page::Prompt));
  SetActive(ui.bossView, isShown(Page::Boss));
  SetActive(ui.bossViewContent, isShown(Page::Boss));
  SetActive(ui.bossExitBtn, isShown(Page::Boss));
  SetActive(ui.m_teamView, isShown(Page::Team));
  if (isShown(Page::Boss)) ui.bossView->Resume(int(bossInfos_.size()));
  if (isShown(Page::Team)) {
    if (TeamInvitations::Of(player_).Count() > 0) OpenPanel("TeamInvitePanel");
    ShowMembers();
  } else UnBindingRecordToView(player_, TeamMembers::Record);
}

void CityTaskUIPanel::OnSelectTaskTab() {
  if (page_ == Page::Task) OpenPanel(SeeTasks{.page = "Main"});
  else Show(Page::Task);
}
void CityTaskUIPanel::OnSelectTeamTab() {
  if (page_ != Page::Team) Show(Page::Team);
  else OpenPanel(TeamInvitations::Of(player_).Count() > 0 ? "TeamInvitePanel" : "TeamsPanel");
}
void CityTaskUIPanel::OnSelectBossTab() {
  if (page_ == Page::Boss) OpenPanel("BossPanel");
  else Show(Page::Boss);
}
void CityTaskUIPanel::OnSelectPromptTab() { Show(Page::Prompt); }

void CityTaskUIPanel::DoTaskTrackerHide() {
  // The tracker stays open while a guide points at something in it.
  if (AskPanel<bool>("GuidePanel", "is_have_city_guide")) return;
  isFolded_ = true;
  SetActive(ui.m_taskTrackerShow, true);
  SetActive(ui.m_taskTrackerHide, false);
  Show(page_);
}
void CityTaskUIPanel::DoTaskTrackerShow() {
  isFolded_ = false;
  SetActive(ui.m_taskTrackerShow, false);
  SetActive(ui.m_taskTrackerHide, OwnTab() != ui.promptTab);
  Show(page_);
}
