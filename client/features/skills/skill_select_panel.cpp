/*
 * Runs a window of tabs that can also show a page without a tab. OpenAlone remembers the current
 * page in before_, hides the tabs and shows the new page. OnCloseEvent undoes this, or closes as
 * TabHost does if no page is remembered.
 */
#include "features/skills/skill_select_panel.h"

#include "net/cross_controller.h"
#include "records/skills.h"
#include "ui/look/open_window.h"
#include "ui/panel.h"

REGISTER(SkillSelectPanel);

void SkillSelectPanel::OpenAlone(const std::string& panel, const PooledList& args) {
  auto host = ::GetPanel("SkillSelectPanel").As<SkillSelectPanel>();
  if (!host) {
    OpenPanel(panel, UILAYER::NORMAL, args);
    return;
  }
  // Read before ShowPage, which replaces the page shown.
  host->before_ = host->Shown().empty() ? "" : host->Shown().front();
  host->SetSelect(false);
  host->ShowPage(panel, args);
}

void SkillSelectPanel::Init() {
  CrossControllerManager::CheckCrossController(node);
  row_ = selectTrans;
  if (const Ref<WindowTitle> title = node->GetBelow<WindowTitle>(); title && !skillTitle) skillTitle = title->node;
  TabHost::Init();
}

void SkillSelectPanel::OnStart() {
  before_.clear();
  SetSelect(true);
  opensAny_ = true;
  handsOn_ = Data().GetInt(1) >= 1;
  TabHost::OnStart();
}

// Hides the title on the shield's page, because the shield isn't a skill.
void SkillSelectPanel::OnLateUpdate() { SetActive(skillTitle, Shown() != shield_tab.panels); }

void SkillSelectPanel::SetSelect(bool show) { SetActive(selectTrans, show); }

void SkillSelectPanel::OnCloseEvent() {
  SetSelect(true);
  // The exchange empties before_, so the next close doesn't return to the same page again.
  if (const std::string before = std::exchange(before_, ""); !before.empty()) ShowPage(before);
  else TabHost::OnCloseEvent();
}

// Leaves the page when a style is taken away, because the page may show that style.
void SkillSelectPanel::Register() {
  Listen<KnownStyles>(MainPlayer(),
      {this, [this](Ref<NetObject>, const std::string&, NetObjectRecordChangeTypes change, int, int, const Variant&) {
    // Other changes to the record leave the page open. This takes the normal way out, so a
    // remembered page comes back first.
    if (change == NetObjectRecordChangeTypes::RemoveRow) OnCloseEvent();
  }});
}
