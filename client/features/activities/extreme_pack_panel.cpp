// What real money brings on top, by what was paid altogether, beside what one looks forward to.
#include "effects/effect_manager.h"
#include "features/activities/extreme_pack_cell.h"
#include "figures/render_texture_manager.h"
#include "figures/show_models.h"
#include "services/activities/activity_page.h"
#include "tables/activity_rewards.h"
#include "ui/items/item_slot.h"
#include "ui/motion/simple_tween.h"
#include "ui/openings/shop.h"

REGISTER(ExtremePackPanelCell);

struct ExtremePackPanelManifest {
  WIDGET(TriggerListener, exitBtn);
  WIDGET(RenderRotation, wing);
  WIDGET(RenderRotation, mount);
};

class ExtremePackPanel : public ActivityPage<activity_template_15Loader, ExtremePackPanelCell> {
  HANDLER(ClickGetButton);
  ExtremePackPanelManifest ui;

  int Chosen() override { return 21017; }
  void Init() override {
    ActivityPage::Init();
    ReadManifest(ui);
    SetBtnClick(ui.exitBtn, {this, [this](int, Ref<Node>) { OnDestroyEvent(); }});
    SetBtnClick(TriggerListener::Get(ui.wing->node), {this, &ExtremePackPanel::OnClickFaction});
  }
  void OnStart() override {
    ShowModels();
    ActivityPage::OnStart();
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
  void ShowRow(ExtremePackPanelCell& cell, const INewActvity& part, const RechargeSum& row) override {
    auto& its = cell.ui;
    SetText(its.giftText, GetLanguageText("text_activity_" + std::to_string(part.ActivityKey)));
    SetText(its.conditionText,
        GameItemUtil::GetLanguageThenFormat("text_ui_acitvity_13", {part.Cur_step, part.Total_step}));
    ShowItems(its.itemList, ForPlayer(row.itemInfoList));
    SetActive(its.rechargebutton, part.Status == NewActivityStatus::Init);
    SetActive(its.getbutton, part.Status == NewActivityStatus::Suc);
    SetActive(its.hasGet, part.Status == NewActivityStatus::Completed);
  }
  void ClickGetButton(int, Ref<Node> button) {
    const Ref<INewActvity> part = PartOf(button);
    if (part && part->Status == NewActivityStatus::Init) OpenPanel(SeeRecharge{});
    else ClaimRow(button);
  }
};
REGISTER(ExtremePackPanel);
