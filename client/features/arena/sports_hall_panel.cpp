// Where players meet as opponents: a tab for each contest that there is.
#include "net/network_manager.h"
#include "records/scenes.h"
#include "ui/pages/tab_host.h"

class SportsHallPanel : public TabHost {
  PAGE(arean_tab, ArenaMainPanel);
  PAGE(moba_tab, MakinoBattleMainPanel);
  PAGE(huenduen_tab, PVPhuenduenPanel);
  PAGE(shuiyu_tab, PVPshuiyuPanel);
  PAGE(songliao_tab, FairyMagicComBatMainPanel);
  PAGE(kuafu_tab, CrossServerLadderMatchingPanel);

  void OnStart() override {
    takesOneName = true;
    TabHost::OnStart();
  }
  void OnCloseEvent() override {
    TabHost::OnCloseEvent();
    constexpr int duel = 2014301;  // he looked for his next one where that was fought
    const Ref<NetObject> scene = NetObjectManager::Scene();
    if (scene && scene->Get(prop::EventID) == duel) Send(LeaveInstance{});
  }
};
REGISTER(SportsHallPanel);
