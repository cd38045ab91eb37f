// What real money brings on top, by what was paid altogether, beside what one looks forward to.
#include "effects/effect_manager.h"
#include "features/activities/recharge_tiers.h"
#include "figures/render_texture_manager.h"
#include "figures/show_models.h"
#include "ui/motion/simple_tween.h"

struct ExtremePackPanelManifest {
  WIDGET(TriggerListener, exitBtn);
  WIDGET(RenderRotation, wing);
  WIDGET(RenderRotation, mount);
};

class ExtremePackPanel : public RechargeTiers {
  ExtremePackPanelManifest ui;

  void Init() override {
    RechargeTiers::Init();
    ReadManifest(ui);
    SetBtnClick(ui.exitBtn, {this, [this](int, Ref<Node>) { OnDestroyEvent(); }});
    SetBtnClick(TriggerListener::Get(ui.wing->node), {this, &ExtremePackPanel::OnClickFaction});
  }
  void OnStart() override {
    ShowModels();
    RechargeTiers::OnStart();
  }
  void ShowModels() {
    constexpr int ridden = 20402001;
    const std::string wings = "45000142";
    RenderTextureManager::ClearMultiRender(uiName);
    ShowNpc(ui.mount, ridden, uiName);
    if (Ref<SimpleTween> tween = ui.wing->node->Get<SimpleTween>()) tween->SetEnabled(true);
    ui.wing->SetRenderObject(RenderTextureManager::RenderMultiTemplate(Format(EffectManager::effectBundlePath, {wings}),
        wings, {-0.24f, -0.47f, 2.37f}, {0, -180, 30}, uiName, false, true, true));
  }
  void OnClickFaction(int, Ref<Node>) {  // the player sees himself with them, and comes back
    constexpr int style = 1005;
    CallPanel("ModelGetPanel", "FactionShow", {style});
    OnDestroyEvent();
  }

  bool ComesBefore(const INewActvity& a, const INewActvity& b) const override { return WhatWaitsFirst(a, b); }
};
REGISTER(ExtremePackPanel);
