#include "core/open_with.h"
#include "figures/show_models.h"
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
  void OnClickRecharge(int, Ref<Node>) {
    Close();
    OpenRecharge();
  }
  void OnclickClose(int, Ref<Node>) { Close(); }
};
REGISTER(RechargePromptUIPanel);

// Short of silver: the shop has some.
class RechargeSilverPromptUIPanel : public UIBase {
  HANDLER(OnClickRecharge);
  HANDLER(OnclickClose);
  void OnClickRecharge(int, Ref<Node>) {
    Close();
    OpenPanel(SeeShop{.tab = "store_1"});
  }
  void OnclickClose(int, Ref<Node>) { Close(); }
};
REGISTER(RechargeSilverPromptUIPanel);

// The first purchase brings its gifts once more.
class InitialResetUIPanel : public UIBase {
  HANDLER(OnClickEnter);
  void OnClickEnter(int, Ref<Node>) {
    Close();
    OpenRecharge();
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
  void OnStart() override { ShowWorn(ui.weaponModel, "45000122", uiName); }
  void OnClose() override { ClearRenderTexture(); }
  void OpenRechargePanel(int, Ref<Node>) {
    Close();
    OpenRecharge();
  }
  void ClosePanel(int, Ref<Node>) { Close(); }
};
REGISTER(PromptInitialRechargeUIPanel);
