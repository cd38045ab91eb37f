#pragma once
#include "ui/pages/tab_host.h"

// The window for skills and fighting styles. The page of a single style fills the whole window. Closing it returns to
// the list.
class SkillSelectPanel : public TabHost {
 public:
  FIELD(Ref<Node>, selectTrans);  // its children are the tabs
  FIELD(Ref<Node>, skillTitle);
  PAGE(own_tab, SkillOwnPanel);
  PAGE(recruit_tab, SkillWithRecruitPanel);
  PAGE(citta_tab, CittaPanel);
  PAGE(upgrade_tab, SkillUpgradePanel);
  PAGE(shield_tab, ShieldMainPanel);

  // Opens a page without a tab. If this window is open, the page is shown inside it.
  static void OpenAlone(const std::string& panel, const PooledList& args);
  void SetSelect(bool show);  // shows or hides the tabs
  void OnCloseEvent() override;

 protected:
  void Init() override;
  void OnStart() override;
  void OnLateUpdate() override;

 private:
  HANDLER(OnDsRoutineClick);
  HANDLER(OnDsWithRecruitClick);
  HANDLER(OnDsCittaClick);
  HANDLER(OnDsWithUpgradeClick);
  HANDLER(OnShieldBtnClick);
  HANDLER(OnclickEvent);
  void OnDsRoutineClick(int, Ref<Node> tab) { ChooseTab(tab); }
  void OnDsWithRecruitClick(int, Ref<Node> tab) { ChooseTab(tab); }
  void OnDsCittaClick(int, Ref<Node> tab) { ChooseTab(tab); }
  void OnDsWithUpgradeClick(int, Ref<Node> tab) { ChooseTab(tab); }
  void OnShieldBtnClick(int, Ref<Node> tab) { ChooseTab(tab); }
  void OnclickEvent(int, Ref<Node> button) {
    if (button->name == "CloseBtn") OnCloseEvent();
  }
  void Register() override;
  std::string before_;  // the page to return to
};
