/*
 * Celebrates the grade that the player has when the panel starts: it reads GradeID itself, so
 * whoever opens the panel passes no grade along.
 */
#include "figures/style_pose.h"
#include "figures/render_rotation.h"
#include "tables/honours.h"
#include "ui/effects/ui_effect.h"
#include "ui/panel.h"

struct PromotionSuccessUIPanelManifest {
  WIDGET(SImage, m_title_icon);
  WIDGET(Rect, TitleEffect);
  WIDGET(RenderRotation, PlayerRender);
  WIDGET(TriggerListener, m_determine_button);
};

// Shows the player's new grade: its badge, and the player in the pose of the fighting style.
class PromotionSuccessUIPanel : public UIBase {
  PromotionSuccessUIPanelManifest ui;

  void Init() override {
    ReadManifest(ui);
    SetBtnClick(ui.m_determine_button, {this, [this] { Close(); }});
  }
  void OnStart() override {
    constexpr int shine = 8000046;
    Ref<NetObject> player = MainPlayer();
    auto grade = ConfigManager::Get<GradeMainCfgLoader>()->GetConfig(player->Get(prop::GradeID));
    // Without a row there is no badge, effect or figure, but the button set in Init still closes
    // the panel.
    if (!grade) return;
    SetPhoto(ui.m_title_icon, grade->GradePhoto);
    PlayUIEffect(shine, ui.TitleEffect, SortTypeEnum::FRONT, true);
    ShowInPose(ui.PlayerRender, uiName);
  }
  // Also runs if OnStart returned early and showed no figure.
  void OnClose() override { ClearRenderTexture(); }
};
REGISTER(PromotionSuccessUIPanel);
