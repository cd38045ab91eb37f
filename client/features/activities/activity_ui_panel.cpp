#include "core/panels.h"
#include "net/network_manager.h"
#include "records/activities.h"
#include "services/activities/activity_hub.h"

// What is going on for everybody: a tab an activity, then gifts that the player is owed, and codes.
class ActivityUIPanel : public ActivityHub {
 public:
  ActivityUIPanel() : ActivityHub(ActivityPos::Welfare) {}

 private:
  static constexpr int ofWholeServer = 10005;  // it has a screen of its own

  bool Lists(int activity) const override { return activity != ofWholeServer; }
  std::vector<Tab> MoreTabs() const override {
    return {{"special", GameItemUtil::GetLanguage("special_awards"), "SpecialAwardUIPanel"},
        {"gift", GameItemUtil::GetLanguage("text_ui_acitvity_12"), "GiftExchangeUIPanel"}};
  }
  void OnStart() override {
    Send(AskForGifts());
    ActivityHub::OnStart();
  }
  void Register() override {
    ActivityHub::Register();
    Listen<WaitingGifts>({this, [this](const WaitingGifts& waiting) {
      gifts_ = waiting.gifts;
      ShowGifts();
    }});
  }
  void ShowGifts() {
    PooledList gifts;
    for (const std::string& gift : gifts_) gifts->Add(gift);
    if (GetPanel("SpecialAwardUIPanel")) CallPanel("SpecialAwardUIPanel", "ShowSpecialAwardInfo", gifts);
  }
  void OnPage(const Tab& tab) override {
    if (tab.name == "special") ShowGifts();
  }
  void OnLook(const Tab& tab) override { Send(LookAtActivity{tab.activity}); }
  void OnLookAgain(const Tab& tab) override { OnLook(tab); }

  std::vector<std::string> gifts_;  // that he is owed, as the server last told them
};
REGISTER(ActivityUIPanel);
