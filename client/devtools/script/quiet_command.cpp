#include "devtools/script/command.h"
#include "devtools/script/on_screen.h"
#include "net/subscriptions.h"
#include "ui/panels/panel_manager.h"

// quiet: until `quiet off`, cards, hints, shows and gifts that open by themselves don't disturb the script. Most are
// closed in the same frame. The cards next to the fight buttons are hidden, and wait. "quiet but PANEL" allows one
// panel.
class Quiet : public ManagerTemplate<Quiet> {
 public:
  void Keep(bool quiet, const std::string& spared) {
    offersWait = quiet;
    spared_ = spared;
    ShowCards(!quiet);
  }

 private:
  static constexpr const char* comeByThemselves[] = {"AchievementReachUIPanel", "ChaptersPromptPanel", "GuidePanel",
      "HangupExpUIPanel", "InitialResetUIPanel", "OnlineRewardPanel", "PromptInitialRechargeUIPanel",
      "ReceivingFlowersPanel", "SkillOpenUIPanel", "StartTaskPanel", "TaskSectionPanel", "VIPExperienceUIPanel",
      "VIPExpiredUIPanel"};

  void ShowCards(bool shown) {
    static constexpr const char* panel = "CityPromptUIPanel";
    if (Ref<UIBase> cards = PanelManager::GetPanel(panel)) cards->node->SetActive(shown || spared_ == panel);
  }
  // Ends the show of a new function at once, like a player's taps: folds the menu again, and tells the server.
  static void EndNewFunction() {
    constexpr const char *show = "FunctionShowUIPanel", *flight = "FunctionOpenUIPanel";
    if (!PanelManager::IsOpen(flight)) return;
    if (PanelManager::IsOpen(show)) CallPanel(show, "OnExitBtnClick");
    else CallPanel(flight, "OnClickFuncBtn");
    CallPanel("CityFunctionIconUIPanel", "OnFunctionFinished");
  }
  void OnLateUpdate() override {
    if (!offersWait || !PanelManager::Existing()) return;
    if (spared_ != "FunctionOpenUIPanel" && spared_ != "FunctionShowUIPanel") EndNewFunction();
    ShowCards(false);
    for (const char* panel : comeByThemselves)
      if (panel != spared_ && PanelManager::IsOpen(panel)) PanelManager::ClosePanel(panel);
  }
  std::string spared_;
};
REGISTER(Quiet);

struct QuietCommand : ScriptCommand {
  Routine Run() override {
    Quiet::Instance()->Keep(words.size() < 2 || words[1] != "off", words.size() > 2 ? words[2] : "");
    co_return;
  }
};
REGISTER_AS(QuietCommand, "script quiet");
