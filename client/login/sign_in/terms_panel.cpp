/*
 * Collects the consent that LoginPanel::WelcomePlayer requires before it signs in at a store.
 * Agree then does the login that WelcomePlayer left undone, and the saved IsReadTerms makes later
 * starts skip this panel.
 */
#include "login/attribution/adjust_manager.h"
#include "login/platform/platform_manager.h"
#include "platform/device/preferences.h"
#include "platform/widgets/toggle.h"
#include "ui/panel.h"

// The terms of service. The player must accept both texts before the first login through a channel.

struct TermsUIPanelManifest {
  WIDGET(Toggle, agreeToggleOne);
  WIDGET(Toggle, agreeToggleSecond);
  WIDGET(Rect, agreeToggleOneCheckMark);
  WIDGET(Rect, agreeToggleSecondCheckMark);
  WIDGET(TriggerListener, YesBtn);
  WIDGET(Rect, message_1);
  WIDGET(Rect, message_2);
  WIDGET(Rect, message_3);
};

class TermsUIPanel : public UIBase {
  TermsUIPanelManifest ui;

  void Init() override {
    ReadManifest(ui);
    for (const Ref<Toggle>& box : {ui.agreeToggleOne, ui.agreeToggleSecond}) {
      box->isOn = false;
      box->interactable = true;
    }
    SetBtnClick(ui.YesBtn, {this, &TermsUIPanel::Agree});
  }
  // Places the texts below one another, because their heights vary.
  void OnUpdate() override {
    const float first = ui.message_1->Height(), second = ui.message_2->Height(), third = ui.message_3->Height();
    // Heights of 100 and 200 put the second text at -110 and the third at -310.
    ui.message_2->node->SetLocalPosition({0, -(first + 10), 0});
    ui.message_3->node->SetLocalPosition({0, -(first + second + 10), 0});
    ui.message_3->node->Parent()->GetRect()->SetSize({ui.message_3->Width(), first + second + third});
    // The marks follow the toggles on each update, so a change shows without a handler of its own.
    SetActive(ui.agreeToggleOneCheckMark, ui.agreeToggleOne->isOn);
    SetActive(ui.agreeToggleSecondCheckMark, ui.agreeToggleSecond->isOn);
  }
  void Agree() {
    // Has no effect until both boxes are on. Init turns them off, so neither text counts as
    // accepted beforehand.
    if (!ui.agreeToggleOne->isOn || !ui.agreeToggleSecond->isOn) return;
    PlatformManager::LoginAtStore();
    Preferences::SetInt("IsReadTerms", 1);
    AdjustManager::AdjustTrackEvent(AdjustEventType::Install);
    Close();
  }
};
REGISTER(TermsUIPanel);
