#include "tables/transfers.h"
#include "ui/openings/transfer.h"
#include "ui/pages/tab_host.h"
#include "ui/panel.h"

// The stages of the player's profession, a page for each: past stages and the next one. When the server has raised the
// player, the panel celebrates that and closes. The next opening begins with the next stage.
class TransferSelectPanel : public TabHost {
  TABS(Rect, selectItems);
  PAGE(stage_1, TransferFirstPanel);
  PAGE(stage_2, TransferSecondPanel);
  PAGE(stage_3, TransferThirdPanel);
  PAGE(stage_4, TransferFourthPanel);

  HANDLER(SelectObj);

  Ref<NetObject> player = MainPlayer();
  int curIndex = 0;  // the selected stage

  void Init() override {
    left = Left::Destroyed;
    TabHost::Init();
    for (const Page* stage : {&stage_1, &stage_2, &stage_3, &stage_4})
      if (stage->tab && !stage->tab->selectTrans) {
        stage->tab->selectTrans = stage->tab->node->FindChild("show");
        stage->tab->deselectTrans = stage->tab->node->FindChild("hide");
      }
  }
  void SelectObj(int, Ref<Node> tab) {
    curIndex = KeyOf(tab);
    ChooseTab(tab);
  }
  void OnStart() override {
    Page* stages[] = {&stage_1, &stage_2, &stage_3, &stage_4};
    curIndex = std::min(
        player->Get(prop::TransferProfessionLevel) + 1, ConfigManager::Get<TransferProfessionCfgLoader>()->MaxLevel);
    for (int stage = 1; stage <= 4; ++stage)
      if (stages[stage - 1]->tab) SetActive(stages[stage - 1]->tab, stage <= curIndex);
    if (curIndex >= 1 && curIndex <= 4 && stages[curIndex - 1]->tab) ShowPage(stages[curIndex - 1]->panels.front());
  }
  void Register() override { Listen(player, prop::TransferProfessionLevel, {this, &TransferSelectPanel::OnRaised}); }

  void OnRaised() {
    if (!node->IsActive()) return;
    if (player->Get(prop::TransferProfessionLevel) >= curIndex) OpenPanel(TellTransfer{.stage = curIndex});
    OnDestroyEvent();
  }
};
REGISTER(TransferSelectPanel);
