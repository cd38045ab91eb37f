/*
 * Fills one of two layouts with the facts of a skill, using the data that the opener passes.
 * OnStart reads the arguments as both kinds of request, and the face number decides which of them
 * counts. It switches the layout on, then ShowSkill or ShowHeart looks up the tables and writes
 * the texts. If the skill has no row, they return early and leave their widgets unchanged.
 */
#include "features/skills/player_styles.h"
#include "tables/heart_methods.h"
#include "tables/skills.h"
#include "ui/openings/skills.h"
#include "ui/panel.h"

struct SkillTipsManifest {
  WIDGET(SImage, SkillImage);
  WIDGET(Text, SkillName);
  WIDGET(Text, SkillPower);    // the skill's level
  WIDGET(Text, SkillTaolu);    // the skill's fighting style
  WIDGET(Text, SkillWeapon);
  WIDGET(Text, SkillOrder);
  WIDGET(Text, SkillConsume);
  WIDGET(Text, SkillCool);
  WIDGET(Text, SkillEffect);
  WIDGET(Text, skillB);        // shown for passive skills
  WIDGET(SImage, CittaImage);
  WIDGET(Text, CittaName);
  WIDGET(Text, CittaState);
  WIDGET(Text, CittaLabel);    // the styles that the passive needs
  WIDGET(Text, CittaEffect);
};

// The tips of a style's skill, or of a passive. See PlayerStyles::OpenTips. Each has its own layout: the panel's
// children 1 and 2, in front of "bg".
class SkillTipsPanel : public UIBase {
  HANDLER(Close_Click);

  SkillTipsManifest ui;

  void Init() override { ReadManifest(ui); }
  void OnStart() override {
    if (Data().Count() == 0) return;
    const auto skill = Given<TellAboutSkill>();
    const auto heart = Given<TellAboutHeart>();
    const bool isOfStyle = skill.face == TellAboutSkill().face, isOfHeart = heart.face == TellAboutHeart().face;
    // The first argument is the index of the layout to show: 2 shows child 2 and hides child 1,
    // while "bg" stays visible either way.
    for (auto& child : node->Children())
      child->SetActive(child->name == "bg" || child->SiblingIndex() == Data().GetInt(0));
    // Without a style name nothing is filled in. Level 0 is raised to 1, so that the description
    // has a level to describe.
    if (isOfStyle && skill.styleName) ShowSkill(skill.style, skill.place, std::max(1, skill.level), *skill.styleName);
    if (isOfHeart && heart.isActive) ShowHeart(heart.method, *heart.isActive);
  }
  void Close_Click() { Close(); }

  void ShowSkill(int style, int place, int level, const std::string& styleName) {
    auto main = ConfigManager::Get<TricksMainCfgLoader>()->GetConfig(style);
    auto skills = ConfigManager::Get<TricksPropCfgLoader>()->GetConfig(style);
    // The place counts from 0 in the style's list of skills: with 4 skills, 0 to 3 pass and 4 is
    // refused.
    if (!main || !skills || place < 0 || place >= int(skills->size())) return;
    const TricksPropCfg& row = (*skills)[size_t(place)];
    auto skill = FindSkill(row.SkillID);
    if (!skill) return;
    SetPhoto(ui.SkillImage, skill->SkillIcon);
    SetText(ui.SkillName, SkillFactionUtil::SkillName(row.SkillID));
    // Level 3 of at most 10 gives "3/10", followed by the translated word.
    SetText(
        ui.SkillPower, Format("{0}/{1}{2}", {level, PlayerStyles::MostLevel(row), GetLanguageText("text_level_1")}));
    SetText(ui.SkillTaolu, GetLanguageText(styleName));
    SetText(ui.SkillWeapon, GetLanguageText(Format("WeaponType_{0}", {main->TricksProp})));
    SetText(ui.SkillOrder, main->TricksStar);
    SetText(ui.SkillConsume, std::to_string(skill->ExpendMP) + GetLanguageText("text_mp_1"));
    SetText(ui.SkillCool, std::to_string(skill->CoolDownTime / 1000) + GetLanguageText("text_secend_1"));
    SetText(ui.SkillEffect, SkillFactionUtil::SetDes(row.SkillID, level));
    SetActive(ui.skillB, row.passive == 1);
    // Each step holds a skill ID in x and that skill's amount in y. As x is compared as a float,
    // the ID is cast first; a skill without a step counts as 0.
    const auto step = std::ranges::find(main->stepList, float(row.SkillID), &TricksMainCfg::Step::x);
    const float more = step == main->stepList.end() ? 0 : step->y;
    if (row.passive == 1) SetLanguageTextFormat(ui.skillB, "text_new_add_0765", {NumberText(more)});
  }

  void ShowHeart(int method, bool isActive) {
    auto skill = FindSkill(method);
    if (!skill) return;
    SetPhoto(ui.CittaImage, skill->SkillIcon);
    SetText(ui.CittaName, SkillFactionUtil::SkillName(method));
    SetText(ui.CittaState, GetLanguageText(isActive ? "PetMainPanel_text_2" : "PetMainPanel_text_1"));
    SetText(ui.CittaEffect, GetLanguageText(Format("skill_description_{0}", {method})));
    std::string styles;
    if (auto row = ConfigManager::Get<HeartMethodCfgLoader>()->GetConfig(method))
      for (int style : row->TrickList) {
        const std::string name = GetLanguageText(ConfigManager::Get<TricksMainCfgLoader>()->GetLanguage(style));
        // Skipped before the comma is added, so that an ID of 0 or a style without a name leaves
        // no gap in the list.
        if (style <= 0 || name.empty()) continue;
        // Only later names get a comma in front, so styles A and B give "A,B". Those that the
        // player has are coloured.
        styles +=
            (styles.empty() ? "" : ",") + (PlayerStyles::Has(style) ? "<color=#0BFF72FF>" + name + "</color>" : name);
      }
    // Set even if the method has no row or no styles; the empty text then replaces that of the
    // passive shown before.
    SetText(ui.CittaLabel, styles);
  }
};
REGISTER(SkillTipsPanel);
