#include "core/open_with.h"
#include "features/season_pass/season_pass.h"
#include "records/season_pass.h"
#include "ui/pages/tab_host.h"

// The season pass: prizes for its levels, tasks that raise them, and a shop. What any of them brings is shown here.
class TongxingzhengSelectUIPanel : public TabHost {
  PAGE(tab1, TongxingzhengRewardUIPanel);
  PAGE(tab2, TongxingzhengTaskUIPanel);
  PAGE(tab3, TongxingzhengExchangeUIPanel);

  void Register() override { Listen<SeasonPrizes>({this, &TongxingzhengSelectUIPanel::OnBoxOpenUIPanel}); }
  void OnBoxOpenUIPanel(const SeasonPrizes& prizes) {
    OpenWith("BoxOpenUIPanel", "SetGetItems", {0, GameItemUtil::AnalyseItemString(prizes.things).Text()});
  }
};
REGISTER(TongxingzhengSelectUIPanel);
