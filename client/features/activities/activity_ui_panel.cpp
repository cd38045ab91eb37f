#include "net/network_manager.h"
#include "records/activities.h"
#include "services/activities/activity_hub.h"

// What is going on for everybody: a tab an activity, then gifts that the player is owed, and codes.
class ActivityUIPanel : public ActivityHub {
 public:
  ActivityUIPanel() : ActivityHub(ActivityPos::Welfare) {}

 private:
  static constexpr int ofWholeServer = 10005;  // it has a screen of its own

  bool Lists(const INewActivityXmlLoader& activity) const override { return activity.ActivityId != ofWholeServer; }
  std::vector<Tab> MoreTabs() const override {
    return {{"special", GameItemUtil::GetLanguage("special_awards"), "SpecialAwardUIPanel"},
        {"gift", GameItemUtil::GetLanguage("text_ui_acitvity_12"), "GiftExchangeUIPanel"}};
  }
  void OnLook(const Tab& tab) override { Send(LookAtActivity{tab.activity}); }
};
REGISTER(ActivityUIPanel);
