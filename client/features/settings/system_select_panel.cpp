#include "login/platform/platform_manager.h"
#include "ui/pages/tab_host.h"

// The chat page, where the player selects the visible channels.
class SystemChatPanel : public UIBase {};
REGISTER(SystemChatPanel);

// The settings window, with a tab for each page.
class SystemSelectPanel : public TabHost {
  TABS(TriggerListenerGroup, tabGroup);
  PAGE(guajiTab, SystemGuajiPanel);
  PAGE(systemTab, SystemSettingPanel);
  PAGE(reminderTab, SystemPushPanel);
  PAGE(chatTab, SystemChatPanel);
  PAGE(subscribeTab, SystemSubscription);
  WAY_OUT(closeBtn);

 public:
  SystemSelectPanel() { left_ = Left::Hidden; }

 private:
  void Init() override {
    TabHost::Init();
    const bool maySubscribe = PlatformManager::Instance()->platformName == "ios";
    SetActive(subscribeTab.tab, maySubscribe);
    if (!maySubscribe) subscribeTab.tab = nullptr;
  }
};
REGISTER(SystemSelectPanel);
