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

  Ref<NetObject> player_ = MainPlayer();
  int curIndex_ = 0;  // the selected stage

  void Init() override {
    left_ = Left::Destroyed;
    TabHost::Init();
    for (const Page* stage : {&stage_1, &stage_2, &stage_3, &stage_4})
      if (stage->tab && !stage->tab->selectTrans) {
        stage->tab->selectTrans = stage->tab->node->FindChild("show");
        stage->tab->deselectTrans = stage->tab->node->FindChild("hide");
      }
  }
  void SelectObj(int, Ref<Node> tab) {
    curIndex_ = KeyOf(tab);
    ChooseTab(tab);
  }
  void OnStart() override {
    Page* stages[] = {&stage_1, &stage_2, &stage_3, &stage_4};
    curIndex_ = std::min(
        player_->Get(prop::TransferProfessionLevel) + 1, ConfigManager::Get<TransferProfessionCfgLoader>()->MaxLevel);
    for (int stage = 1; stage <= 4; ++stage)
      if (stages[stage - 1]->tab) SetActive(stages[stage - 1]->tab, stage <= curIndex_);
    if (curIndex_ >= 1 && curIndex_ <= 4 && stages[curIndex_ - 1]->tab) ShowPage(stages[curIndex_ - 1]->panels.front());
  }
  void Register() override { Listen(player_, prop::TransferProfessionLevel, {this, &TransferSelectPanel::OnRaised}); }

  void OnRaised() {
    if (!node->IsActive()) return;
    if (player_->Get(prop::TransferProfessionLevel) >= curIndex_) OpenPanel(TellTransfer{.stage = curIndex_});
    OnDestroyEvent();
  }
};
REGISTER(TransferSelectPanel);
