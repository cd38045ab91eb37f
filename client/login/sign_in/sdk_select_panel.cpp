#include "login/attribution/adjust_manager.h"
#include "platform/device/host_bridge.h"
#include "ui/panel.h"

// At a store the player chooses whose account to sign in with. The host does the rest.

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

  // The login button behind it would open it once more.
  void OnStart() override { CallPanel("LoginPanel", "SetLoginBtnActive", {false}); }
  void OnClose() override { CallPanel("LoginPanel", "SetLoginBtnActive", {true}); }
  void Destroy() override { OnClose(); }
};
REGISTER(SDKSelectUIPanel);
