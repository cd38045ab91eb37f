#include "devtools/script/command.h"
#include "devtools/script/on_screen.h"
#include "net/subscriptions.h"
#include "ui/panels/panel_manager.h"

// quiet, and quiet off: meanwhile no card, hint, show or gift that opens by itself gets in a script's way. It is closed in
// the frame in which it comes; the cards beside the fight buttons wait, unseen.
class Quiet : public ManagerTemplate<Quiet> {
 public:
  void Keep(bool quiet) {
    offersWait = quiet;
    ShowCards(!quiet);
  }

 private:
  static constexpr const char* comeByThemselves[] = {"AchievementReachUIPanel", "ChaptersPromptPanel",
      "FunctionOpenUIPanel", "FunctionShowUIPanel", "GuidePanel", "HangupExpUIPanel", "InitialResetUIPanel",
      "OnlineRewardPanel", "PromptInitialRechargeUIPanel", "ReceivingFlowersPanel", "SkillOpenUIPanel", "StartTaskPanel",
      "TaskSectionPanel", "VIPExperienceUIPanel", "VIPExpiredUIPanel"};

  static void ShowCards(bool shown) {
    if (Ref<UIBase> cards = PanelManager::GetPanel("CityPromptUIPanel")) cards->node->SetActive(shown);
  }
  void OnLateUpdate() override {
    if (!offersWait || !PanelManager::Existing()) return;
    ShowCards(false);
    for (const char* panel : comeByThemselves) if (PanelManager::IsOpen(panel)) PanelManager::ClosePanel(panel);
  }
};
REGISTER(Quiet);

struct QuietCommand : ScriptCommand {
  Routine Run() override {
    Quiet::Instance()->Keep(words.size() < 2 || words[1] != "off");
    co_return;
  }
};
REGISTER_AS(QuietCommand, "script quiet");
