// What real money brings on top: by what was paid altogether, shown in two places.
#include "figures/show_models.h"
#include "services/activities/activity_page.h"
#include "tables/activity_rewards.h"
#include "ui/items/item_slot.h"
#include "ui/items/tips_util.h"
#include "ui/openings/shop.h"

struct ExtremePackPanelCellManifest {
  WIDGET(Text, giftText);
  WIDGET(Text, conditionText);  // how much of it has been paid
  WIDGET(Rect, itemList);
  WIDGET(TriggerListener, rechargebutton);
  WIDGET(TriggerListener, getbutton);
  WIDGET(Rect, hasGet);
};
class ExtremePackPanelCell : public CellOf<ExtremePackPanelCellManifest> {};
REGISTER(ExtremePackPanelCell);

class AccumulativeRechargeUIPanel : public ActivityPage<activity_template_15Loader, ExtremePackPanelCell> {
  HANDLER(Claim);
  HANDLER(OnClickRecharge);
  int Chosen() override { return 21017; }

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
  void OnClickRecharge(int, Ref<Node>) { OpenPanel(SeeRecharge{}); }
};
REGISTER(AccumulativeRechargeUIPanel);

struct ExtremePackPanelManifest {
  WIDGET(RenderRotation, wing);
  WIDGET(RenderRotation, mount);
};

// The same with what one looks forward to.
class ExtremePackPanel : public AccumulativeRechargeUIPanel {
  FIELD(int, wingShown, 20000041);
  FIELD(int, mountShown, 20402001);
  ExtremePackPanelManifest ui;

  void Init() override {
    AccumulativeRechargeUIPanel::Init();
    ReadManifest(ui);
    TriggerListener::Get(ui.wing->node)->AddEventListener(PointerKind::Click, {this, &ExtremePackPanel::TryWings});
    TriggerListener::Get(ui.mount->node)->AddEventListener(PointerKind::Click, {this, &ExtremePackPanel::ShowMount});
  }
  void ShowMount(int, Ref<Node>) { TipsUtil::OnlyShowTipsByID(mountShown); }
  void TryWings(int, Ref<Node>) {  // the player sees himself with them, and comes back
    constexpr int style = 1005;
    CallPanel("ModelGetPanel", "FactionShow", {style});
    Close();
  }
  void OnStart() override {
    AccumulativeRechargeUIPanel::OnStart();
    ShowWing(ui.wing, wingShown, uiName);
    ShowNpc(ui.mount, mountShown, uiName);
  }
  bool ComesBefore(const INewActvity& a, const INewActvity& b) const override { return WhatWaitsFirst(a, b); }
};
REGISTER(ExtremePackPanel);
