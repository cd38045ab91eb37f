// What the server of the ladder has to say, each by its name. The sheets are nearly all of them.
#include "net/cross_manager.h"
#include "net/network_manager.h"
#include "records/scenes.h"
#include "services/open_functions.h"
#include "ui/panel.h"

class CrossServerHonourRewardPanel : public UIBase {};
class CrossServerLadderPanel : public UIBase {};
class CrossServerLntroductionPanel : public UIBase {};
class CrossServerRankAwardpanel : public UIBase {};
class CrossServerWinPanel : public UIBase {
  HANDLER(OnLeave);
  void OnLeave() {
    Send(LeaveInstance{});
    Close();
  }
};
REGISTER(CrossServerHonourRewardPanel);
REGISTER(CrossServerLadderPanel);
REGISTER(CrossServerLntroductionPanel);
REGISTER(CrossServerRankAwardpanel);
REGISTER(CrossServerWinPanel);

// About the shore that all servers share; whoever reads it at home can go there.
struct CrossServerMessagePanelManifest {
  WIDGET(TriggerListener, over);
};
class CrossServerMessagePanel : public UIBase {
  HANDLER(GoOver);
  CrossServerMessagePanelManifest ui;
  void Init() override { ReadManifest(ui); }
  void OnStart() override { SetActive(ui.over, !CrossManager::isCross()); }
  void GoOver() {
    constexpr int otherShore = 3001;
    if (!ButtonControllerManager::IsButtonUnlock("SportsHall", true)) return;
    Close();
    NetworkManager::SendSwitchScene(otherShore);
  }
};
REGISTER(CrossServerMessagePanel);
