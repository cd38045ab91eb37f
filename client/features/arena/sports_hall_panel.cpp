// Where players meet as opponents: a tab for each contest that there is.
#include "net/network_manager.h"
#include "net/subscriptions.h"
#include "records/scenes.h"
#include "tables/scene_kind.h"
#include "ui/openings/fights.h"
#include "ui/pages/tab_host.h"

static bool IsAfterDuel() {  // it was opened where that was fought, and is over
  constexpr int duel = 2014301;
  const Ref<NetObject> scene = NetObjectManager::Scene();
  return scene && scene->Get(prop::EventID) == duel && scene->Get(prop::FinishTime) > 0;
}

// Who looks for his next duel there is led home after a while, and finds the page open again that he was reading.
class NextDuel : public ManagerTemplate<NextDuel> {
 public:
  bool isSought = false;

 private:
  void InitManager() override { events_.Listen(GameEventTypes::MainUIReady, {this, &NextDuel::GoOn}); }
  void OnUpdate() override {
    const Ref<TabHost> hall = isSought ? GetPanel("SportsHallPanel").As<TabHost>() : nullptr;
    if (hall && !hall->Shown().empty()) page_ = hall->Shown().front();
  }
  void GoOn(GameEventTypes, QuickVarList&) {
    if (std::exchange(isSought, false) && !IsFBScene()) OpenPanel(SeeArenas{.page = page_});
  }
  Subscriptions events_;
  std::string page_;
};
REGISTER(NextDuel);

class SportsHallPanel : public TabHost {
  PAGE(arean_tab, ArenaMainPanel);
  PAGE(moba_tab, MakinoBattleMainPanel);
  PAGE(huenduen_tab, PVPhuenduenPanel);
  PAGE(shuiyu_tab, PVPshuiyuPanel);
  PAGE(songliao_tab, FairyMagicComBatMainPanel);
  PAGE(kuafu_tab, CrossServerLadderMatchingPanel);

  void OnStart() override {
    NextDuel::Instance()->isSought = IsAfterDuel();
    takesOneName = true;
    TabHost::OnStart();
  }
  void OnCloseEvent() override {
    TabHost::OnCloseEvent();
    if (std::exchange(NextDuel::Instance()->isSought, false)) Send(LeaveInstance{});
  }
};
REGISTER(SportsHallPanel);
