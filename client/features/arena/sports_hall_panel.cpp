// Where players meet as opponents: a tab for each contest that there is.
#include "net/network_manager.h"
#include "ui/pages/tab_host.h"

// Opened with the name of a page, it begins there; with a name that it doesn't know, with none.
class SportsHallPanel : public TabHost {
  PAGE(arean_tab, ArenaMainPanel);
  PAGE(moba_tab, MakinoBattleMainPanel);
  PAGE(huenduen_tab, PVPhuenduenPanel);
  PAGE(shuiyu_tab, PVPshuiyuPanel);
  PAGE(songliao_tab, FairyMagicComBatMainPanel);
  PAGE(kuafu_tab, CrossServerLadderMatchingPanel);
  std::vector<Page*> Pages() { return {&arean_tab, &moba_tab, &huenduen_tab, &shuiyu_tab, &songliao_tab, &kuafu_tab}; }

  void Init() override {
    TabHost::Init();
    for (Page* page : Pages()) SetActive(page->tab, FindClass(page->panels.front()));
  }
  void OnStart() override {
    const std::string wanted = Data().GetString(0);
    if (wanted.empty() || std::ranges::any_of(Pages(), [&](Page* page) { return page->panels.front() == wanted; }))
      TabHost::OnStart();
  }
  void OnCloseEvent() override {
    constexpr int duel = 2014301;  // it was opened after one, where that was fought
    TabHost::OnCloseEvent();
    if (Ref<NetObject> scene = NetObjectManager::Scene(); scene && scene->GetPropInt("EventID") == duel)
      NetworkManager::SendCustom(CLIENT_CUSTOMMSG_CLONE_QUIT);
  }
};
REGISTER(SportsHallPanel);
