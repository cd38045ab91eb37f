#include "core/open_with.h"
#include "figures/show_models.h"
#include "ui/motion/simple_tween.h"
#include "ui/openings/shop.h"
#include "ui/panel.h"

static void OpenRecharge() {
  ClosePanel("RechargeSelectUIPanel");  // it may lie below what has asked
  OpenWith("RechargeSelectUIPanel", "SelectRecharge");
}

// Short of gold: the way to more.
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

// Short of silver: the shop has some.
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

// The first purchase brings its gifts once more.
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

// An invitation to the first purchase, with what it brings.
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
