#include "login/platform/platform_manager.h"
#include "ui/pages/tab_host.h"

// The settings, a tab each.
class SystemSelectPanel : public TabHost {
  PAGE(guajiTab, SystemGuajiPanel);
  PAGE(systemTab, SystemSettingPanel);
  PAGE(reminderTab, SystemPushPanel);
  PAGE(chatTab, SystemChatPanel);
  PAGE(subscribeTab, SystemSubscription);

 public:
  SystemSelectPanel() { left = Left::Hidden; }

 private:
  void Init() override {
    TabHost::Init();
    SetActive(subscribeTab.tab, PlatformManager::Instance()->platformName == "ios");
  }
};
REGISTER(SystemSelectPanel);
