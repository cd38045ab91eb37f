#include "net/network_manager.h"
#include "records/activities.h"
#include "services/activities/activity_hub.h"
#include "services/activities/new_activity_manage.h"

// What is going on for some days: a tab an activity.
class TimeLimitactivityPanel : public ActivityHub {
 public:
  TimeLimitactivityPanel() : ActivityHub(ActivityPos::TimeLimteTool) {
    locked = Locked::Grey;
    isNamedAfterPage = keepsPlace = true;
  }

 private:
  static constexpr int ofPromises = 10009;  // it goes when all that it promised has been claimed

  bool Lists(int activity) const override {
    return activity != ofPromises || !NewActivityManage::IsActivityOpen(activity) ||
        std::ranges::any_of(*NewActivityManage::GetSubActivityInfoS(ofPromises),
            [](auto& part) { return part->ActivityData.empty() && part->Status != NewActivityStatus::Completed; });
  }
  bool HasNews(int activity) const override {
    return NewActivityManage::IsNeedShowRedPoint(ActivityPos::TimeLimteTool, activity);
  }
};
REGISTER(TimeLimitactivityPanel);

// The same of this server alone. It keeps in mind what its players have looked at.
class LocalTimeLimitactivityPanel : public ActivityHub {
 public:
  LocalTimeLimitactivityPanel() : ActivityHub(ActivityPos::TimeLimteLocal) {
    locked = Locked::Plain;
    isNamedAfterPage = keepsPlace = true;
  }

 private:
  void OnLook(const Tab& tab) override { Send(LookAtActivity{tab.activity}); }
};
REGISTER(LocalTimeLimitactivityPanel);
