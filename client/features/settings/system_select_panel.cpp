#include "login/platform/platform_manager.h"
#include "ui/pages/tab_host.h"

// The page of the chat: which channels are shown is chosen there.
class SystemChatPanel : public UIBase {};
REGISTER(SystemChatPanel);

struct SystemSelectPanelManifest {
  WIDGET(TriggerListener, closeBtn);
};

// The settings, a tab each.
class SystemSelectPanel : public TabHost {
  TABS(TriggerListenerGroup, tabGroup);
  PAGE(guajiTab, SystemGuajiPanel);
  PAGE(systemTab, SystemSettingPanel);
  PAGE(reminderTab, SystemPushPanel);
  PAGE(chatTab, SystemChatPanel);
  PAGE(subscribeTab, SystemSubscription);
  SystemSelectPanelManifest ui;

 public:
  SystemSelectPanel() { left = Left::Hidden; }

 private:
  void Init() override {
    TabHost::Init();
    ReadManifest(ui);
    SetBtnClick(ui.closeBtn, {this, [this](int, Ref<Node>) {
      FinishPages();
      Close();
    }});
    const bool maySubscribe = PlatformManager::Instance()->platformName == "ios";
    SetActive(subscribeTab.tab, maySubscribe);
    if (!maySubscribe) subscribeTab.tab = nullptr;
  }
};
REGISTER(SystemSelectPanel);
