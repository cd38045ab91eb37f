// The hall of contests between players, with a tab for each contest.
#include "net/network_manager.h"
#include "records/scenes.h"
#include "ui/buttons/locked_functions.h"
#include "ui/pages/tab_host.h"

struct SportsHallPanelManifest {
  WIDGET(TriggerListener, closeBtn);
};

class SportsHallPanel : public TabHost {
  TABS(TriggerListenerGroup, tabGroup);
  PAGE(arean_tab, ArenaMainPanel);
  PAGE(moba_tab, MakinoBattleMainPanel);
  PAGE(huenduen_tab, PVPhuenduenPanel);
  PAGE(shuiyu_tab, PVPshuiyuPanel);
  PAGE(songliao_tab, FairyMagicComBatMainPanel);
  PAGE(kuafu_tab, CrossServerLadderMatchingPanel);
  SportsHallPanelManifest ui;

  void Init() override {
    TabHost::Init();
    ReadManifest(ui);
    SetBtnClick(ui.closeBtn, {this, [this] { OnClickCloseBtn(); }});
  }
  void OnStart() override {
    takesOneName_ = true;
    ShowLocks(uiName);
    for (const Page* page : {&arean_tab, &moba_tab, &huenduen_tab, &shuiyu_tab, &songliao_tab, &kuafu_tab})
      if (page->tab) page->tab->disabled = IsLocked(uiName, page->tab->node->name, false);
    TabHost::OnStart();
  }
  void OnClickCloseBtn() {
    FinishPages();
    Close();
    constexpr int duel = 2014301;  // the player opened the panel after a duel there, so leaves the instance
    const Ref<NetObject> scene = NetObjectManager::Scene();
    if (scene && scene->Get(prop::EventID) == duel) Send(LeaveInstance{});
  }
};
REGISTER(SportsHallPanel);
