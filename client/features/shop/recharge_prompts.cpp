#include "core/open_with.h"
#include "figures/show_models.h"
#include "ui/motion/simple_tween.h"
#include "ui/openings/shop.h"
#include "ui/panel.h"

static void OpenRecharge() {
  ClosePanel("RechargeSelectUIPanel");  // the window may already be open below the panel that has asked
  OpenWith("RechargeSelectUIPanel", "SelectRecharge");
}

// The player has too little gold. Leads to the purchase of gold.
class RechargePromptUIPanel : public UIBase {
  HANDLER(OnClickRecharge);
  HANDLER(OnclickClose);
  void OnClickRecharge() {
    Close();
    OpenRecharge();
  }
  void OnclickClose() { Close(); }
};
REGISTER(RechargePromptUIPanel);

// The player has too little silver. Leads to the shop.
class RechargeSilverPromptUIPanel : public UIBase {
  HANDLER(OnClickRecharge);
  HANDLER(OnclickClose);
  void OnClickRecharge() {
    Close();
    OpenPanel(SeeShop{.tab = "store_1"});
  }
  void OnclickClose() { Close(); }
};
REGISTER(RechargeSilverPromptUIPanel);

struct InitialResetUIPanelManifest {
  WIDGET(TriggerListener, enter);
};

// Tells the player that the first payment will bring gifts again.
class InitialResetUIPanel : public UIBase {
  InitialResetUIPanelManifest ui;
  void Init() override {
    ReadManifest(ui);
    SetBtnClick(ui.enter, {this, [this] {
      Close();
      OpenRecharge();
    }});
  }
};
REGISTER(InitialResetUIPanel);

struct PromptInitialRechargeUIPanelManifest {
  WIDGET(RenderRotation, weaponModel);
};

// Invites the player to the first payment, and shows its gifts.
class PromptInitialRechargeUIPanel : public UIBase {
  HANDLER(OpenRechargePanel);
  HANDLER(ClosePanel);
  PromptInitialRechargeUIPanelManifest ui;

  void Init() override { ReadManifest(ui); }
  void OnStart() override {
    ShowGift(ui.weaponModel, "45000122", uiName);
    if (const auto tween = node->Get<SimpleTween>()) {
      tween->SetTweenScale({Vec2(0), Vec2(1)});
      tween->Play();
    }
  }
  void OnClose() override {
    if (const auto tween = node->Get<SimpleTween>()) tween->ReversePlay();
    ClearRenderTexture();
  }
  void OpenRechargePanel() {
    Close();
    OpenRecharge();
  }
  void ClosePanel() { Close(); }
};
REGISTER(PromptInitialRechargeUIPanel);
