#include "login/attribution/adjust_manager.h"
#include "login/platform/platform_manager.h"
#include "platform/device/preferences.h"
#include "platform/widgets/toggle.h"
#include "ui/panel.h"

// The terms of service: two texts, to be agreed to before the first login through a channel.

struct TermsUIPanelManifest {
  WIDGET(Toggle, agreeToggleOne);
  WIDGET(Toggle, agreeToggleSecond);
  WIDGET(TriggerListener, YesBtn);
};

class TermsUIPanel : public UIBase {
  TermsUIPanelManifest ui;

  void Init() override {
    ReadManifest(ui);
    SetBtnClick(ui.YesBtn, {this, &TermsUIPanel::Agree});
  }
  void Agree(int, Ref<Node>) {
    if (!ui.agreeToggleOne->isOn || !ui.agreeToggleSecond->isOn) return;
    PlatformManager::LoginAtStore();
    Preferences::SetInt("IsReadTerms", 1);
    AdjustManager::AdjustTrackEvent(AdjustEventType::Install);
    Close();
  }
};
REGISTER(TermsUIPanel);
