/*
 * Keeps the index of the selected relic and draws the list, the model, the name and the skill
 * around it, leaving the rest to ShowChosen of the derived panel. A child's place in
 * m_GodThingsList is also its index in the configured list and in the player's records, so the
 * three must keep the same order. A click on another relic changes the index and redraws the page.
 * A derived panel that overrides Init or OnStart has to call the one here, which reads the
 * manifest and draws the page for the first time.
 */
#pragma once  // To build a panel about relics: RelicPage
#include "effects/effect_manager.h"
#include "figures/ui_model.h"
#include "records/relics.h"
#include "tables/relics.h"
#include "ui/items/tips_util.h"
#include "ui/panel.h"

// Shows a relic, which turns by itself.
inline void ShowRelic(const Ref<UIModel>& stage, const GodThingsMainCfg& relic) {
  // One name serves twice, as the model and as the part that completes the path of its bundle.
  stage->ChangeObjectModel(relic.ModelName, Format(EffectManager::effectBundlePath, {relic.ModelName}));
  stage->objPos({0, 1.22f, 0});
  stage->cameraOrthographicSize(1.4f);
  stage->IsSwitch = true;
}

struct RelicPageManifest {
  WIDGET(TriggerListener, m_Exit);
  WIDGET(Rect, m_GodThingsList);  // contains "select" and "no_select", each with "name", "level_label" and "Lock_label"
  WIDGET(UIModel, m_model);
  WIDGET(Text, m_NameText);
  WIDGET(Rect, m_skill);
};

// Shows the three relics, and the selected one with its skill.
class RelicPage : public UIBase {
 protected:
  RelicPageManifest page_;
  // Counts from 0. OnStart doesn't reset it, so an object that is started again keeps its last
  // selection.
  int curGodIndex_ = 0;
  Ref<NetObject> player_ = MainPlayer();

  static std::vector<Row<GodThingsMainCfg>> All() { return ConfigManager::Get<GodThingsMainCfgLoader>()->GetList(); }
  // at() throws for an index outside the list, where [] would read past its end.
  Row<GodThingsMainCfg> Chosen() const { return All().at(size_t(curGodIndex_)); }
  Relics Own(int relic) const { return Relics::Of(player_)[relic]; }
  Relics Own() const { return Own(curGodIndex_); }
  // Looks the level up under the formula of the selected relic, so a level of another relic would
  // give wrong stats. The result can be null, and callers test it before use.
  Row<GodThingsPropCfg> LevelOf(int level) const {
    return ConfigManager::Get<GodThingsPropCfgLoader>()->GetConfig(Chosen()->FormulaID, level);
  }

  // Called last by ShowPage, after the index and the common parts are up to date.
  virtual void ShowChosen() = 0;
  void Init() override {
    ReadManifest(page_);
    SetBtnClick(page_.m_Exit, {this, [this] { Close(); }});
    OnClick({page_.m_skill->node, "skill_icon/icon"}, {this, &RelicPage::ShowSkillTips});
    for (auto& relic : page_.m_GodThingsList->node->Children()) OnClick(relic, {this, &RelicPage::DoGodThingsClick});
  }
  // Works for buttons and for mere pictures.
  static void OnClick(WidgetOf<Node> node, TriggerListener::Action action) {
    // A missing node is skipped, so a layout may leave it out.
    if (node) TriggerListener::Get(node)->AddListener(PointerKind::Click, std::move(action));
  }
  void OnStart() override {
    // Each relic has two looks, and both get the name here. Names don't change with the selection,
    // so ShowLeftList needn't write them again.
    for (auto& relic : page_.m_GodThingsList->node->Children())
      for (const char* name : {"select/name", "no_select/name"})
        SetText({relic, name}, NameOf(*All().at(size_t(relic->SiblingIndex()))));
    ShowPage();
  }
  void ShowPage() {
    ShowLeftList();
    ShowRelic(page_.m_model, *Chosen());
    SetText(page_.m_NameText, NameOf(*Chosen()));
    ShowChosen();
  }
  std::string NameOf(const GodThingsMainCfg& relic) const {
    return GetLanguageText("name_" + std::to_string(relic.ID));
  }
  void ShowLeftList() {
    for (auto& relic : page_.m_GodThingsList->node->Children()) {
      const bool isChosen = relic->SiblingIndex() == curGodIndex_;
      SetActive({relic, "select"}, isChosen);
      SetActive({relic, "no_select"}, !isChosen);
      const Relics own = Own(relic->SiblingIndex());
      // The level and the lock are written only to the look that is visible now, so this function
      // has to run again after each change of the selection.
      const std::string shown = isChosen ? "select/" : "no_select/";
      SetActive({relic, shown + "level_label"}, own.active != 0);
      SetActive({relic, shown + "Lock_label"}, own.active == 0);
      SetText({relic, shown + "level_label"}, std::to_string(own.level) + GetLanguageText("god_things_level"));
    }
  }
  void ShowSkill(bool tellsMore) {
    const auto level = LevelOf(Own().level);
    // Skill level 0 means locked, and a missing level row counts as 0 too: the icon turns grey
    // under a lock and reads "Lv.0". Without a row the description is hidden as well.
    const int skill = level ? level->SkillLevel : 0;
    const Ref<Node>& place = page_.m_skill->node;
    SetPhoto({place, "skill_icon/icon"}, Chosen()->SkillPic);
    SetGrey({place, "skill_icon/icon"}, skill == 0);
    SetActive({place, "skill_icon/lock"}, skill == 0);
    SetText({place, "skill_icon/num"}, "Lv." + std::to_string(skill));
    SetActive({place, "prompt_label"}, bool(level));
    if (!level) return;
    std::string about = GetLanguageText(level->SkillMess);
    // The longer text has the same key with "_1" added, and follows after an empty line.
    if (tellsMore) about += "\n\n" + GetLanguageText(level->SkillMess + "_1");
    SetText({place, "prompt_label"}, about);
  }
  void ShowSkillTips() {
    if (const auto level = LevelOf(Own().level)) TipsUtil::OnlyShowTipsByID(level->SkillID);
  }
  void DoGodThingsClick(int, Ref<Node> relic) {
    const int place = PlaceInRow(page_.m_GodThingsList, relic);
    // Stores the new index and compares the old one with it, so a click on the selected relic
    // doesn't load its model again.
    if (std::exchange(curGodIndex_, place) != place) ShowPage();
  }
};
