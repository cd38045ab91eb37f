#include "login/attribution/adjust_manager.h"
#include "platform/device/host_bridge.h"
#include "ui/panel.h"

// Lets the player choose an account at a store. The host does the login.

struct SDKSelectUIPanelManifest {
  WIDGET(TriggerListener, LoginWithGoogle);
  WIDGET(TriggerListener, LoginWithNaver);
};

class SDKSelectUIPanel : public UIBase {
  SDKSelectUIPanelManifest ui;

  void Init() override {
    ReadManifest(ui);
    SetBtnClick(ui.LoginWithGoogle, {this, [this] { Choose("LoginWithGoogle"); }});
    SetBtnClick(ui.LoginWithNaver, {this, [this] { Choose("LoginWithNaver"); }});
  }
  void Choose(const char* login) {
    HostBridge::Call(login);
    AdjustManager::AdjustTrackEvent(AdjustEventType::CheckLogin);
    Close();
  }

  // Disables the login button behind it, which would open this panel again.
  void OnStart() override { CallPanel("LoginPanel", "SetLoginBtnActive", {false}); }
  void OnClose() override { CallPanel("LoginPanel", "SetLoginBtnActive", {true}); }
  void Destroy() override { OnClose(); }
};
REGISTER(SDKSelectUIPanel);
