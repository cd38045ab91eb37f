/*
 * Fills a panel with one skill's icon, name and level 1 description, plays two effects and a
 * sound, and reports back on exit. Init(QuickVarList&) keeps the caller's object in info_, and
 * DoExit calls DoFinish on that same object before it destroys the panel.
 */
#include "hud/skills/add_skill_info.h"
#include "tables/skills.h"
#include "tables/rules.h"
#include "tables/style_growth.h"
#include "ui/effects/ui_effect.h"
#include "ui/motion/on_show.h"
#include "ui/panel.h"

struct SkillOpenUIPanelManifest {
  WIDGET(SImage, skillImage);
  WIDGET(Text, skillNameText);
  WIDGET(Text, skillDescText);
  WIDGET(TriggerListener, exitBtn);
  WIDGET(Rect, uieffect);
  WIDGET(Rect, titleEffect);
};

// Shows a skill that the player has just learned. The caller passes it with Init(AddSkillInfo), and is called back when
// the player has seen it.
class SkillOpenUIPanel : public UIBase {
  using UIBase::Init;
  OPERATION(Init);

  static constexpr int shine = 8000043, title = 8000047, fanfare = 30000098;
  SkillOpenUIPanelManifest ui;
  Ref<AddSkillInfo> info_;

  void Init() override {
    ReadManifest(ui);
    SetBtnClick(ui.exitBtn, {this, [this] { DoExit(); }});
  }
  void OnStart() override {
    PlayUIEffect(shine, ui.uieffect, SortTypeEnum::FRONT, true);
    PlayUIEffect(title, ui.titleEffect, SortTypeEnum::FRONT, true);
    PlayAudio(fanfare);
  }
  void Init(QuickVarList& args) {
    std::tie(info_) = ArgumentsAs<Ref<AddSkillInfo>>(args);
    if (!info_) return;
    Ref<RuleCfg> rule = FindRule(info_->skillID);
    // The ID may belong to a rule or to a skill; with neither, the widgets stay as they are.
    if (!rule && !FindSkill(info_->skillID)) return;
    const std::string icon = rule ? rule->GetProp("SkillIcon") : "";
    // A rule's own icon wins. An empty one, or an ID without a rule, falls back to the skill's
    // icon.
    SetPhoto(ui.skillImage, icon.empty() ? SkillIcon(info_->skillID) : icon);
    SetText(ui.skillNameText, SkillFactionUtil::SkillName(info_->skillID));
    SetText(ui.skillDescText, SkillFactionUtil::SetDes(info_->skillID, 1));
  }
  void DoExit() {
    if (info_) info_->DoFinish();
    DestroyPanel(uiName);
  }
};
REGISTER(SkillOpenUIPanel);
