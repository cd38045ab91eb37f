#include "login/platform/platform_manager.h"
#include "ui/pages/tab_host.h"

// The settings, a tab each. Opened with the name of a page, it begins there; with a name that it doesn't know, with
// none.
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
  void OnStart() override { if (HasWantedPage()) TabHost::OnStart(); }
};
REGISTER(SystemSelectPanel);
