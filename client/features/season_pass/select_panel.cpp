#include "core/open_with.h"
#include "features/season_pass/season_pass.h"
#include "tables/things.h"
#include "ui/pages/tab_host.h"

struct TongxingzhengSelectUIPaneManifest {
  WIDGET(TriggerListener, add);  // opens the purchase of gold
};

// The window of the season pass: rewards for levels, quests that give levels, and a shop. It also shows what they give.
class TongxingzhengSelectUIPanel : public TabHost {
  TABS(TriggerListenerGroup, tabGroup);
  PAGE(tab1, TongxingzhengRewardUIPanel);
  PAGE(tab2, TongxingzhengTaskUIPanel);
  PAGE(tab3, TongxingzhengExchangeUIPanel);
  WAY_OUT(closeBtn);
  TongxingzhengSelectUIPaneManifest ui;

  void Init() override {
    TabHost::Init();
    ReadManifest(ui);
    SetBtnClick(ui.add, {this, [] { SeasonPass::OpenRecharge(); }});
  }
  void Register() override { whileOpen_.Listen<SeasonPrizes>({this, &TongxingzhengSelectUIPanel::OnBoxOpenUIPanel}); }
  void OnClose() override {
    // Closes the pages, even if another panel has opened them.
    for (const Page* page : {&tab1, &tab2, &tab3}) DestroyPanel(page->panels.front());
    TabHost::OnClose();
  }
  void OnBoxOpenUIPanel(const SeasonPrizes& prizes) {
    Things sum;
    for (const SeasonPass::Prize& prize : SeasonPass::PrizesIn(prizes.things))
      sum.Add(ThingCount(prize.thing, ParseInt(prize.count)));
    OpenWith("BoxOpenUIPanel", "SetGetItems", {0, sum.Text()});
  }
};
REGISTER(TongxingzhengSelectUIPanel);
