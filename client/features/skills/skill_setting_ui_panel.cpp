/*
 * Shows a style's name and description with a short row of its skills. OnStart looks up the skills
 * and gives the scroll view their number; the handler set in Init then fills each cell from
 * skills_.
 */
#include "login/announcements/announcement_item_cell.h"
#include "tables/skills.h"
#include "tables/style_growth.h"
#include "ui/panel.h"

struct SkillSettingUiPanelManifest {
  WIDGET(Text, factionName);
  WIDGET(Text, factionDes);
  WIDGET(LoopHorizontalScrollView, skillView, AnnouncementItemCell);
};

// A summary of a fighting style: its name, a description, and its first four skills. Opened with the style's ID.
class SkillSettingUiPanel : public UIBase {
  SkillSettingUiPanelManifest ui;
  Row<TricksPropCfgLoader::Skills> skills_;

  void Init() override {
    ReadManifest(ui);
    ui.skillView->SetHandler({this, [this](Ref<LoopViewPoolCell> cell, int index) {
      const int skill = (*skills_)[size_t(index)].SkillID;
      auto& its = cell.As<AnnouncementItemCell>()->ui;
      SetPhoto(Ref<Node>(its.img->node), SkillIcon(skill));
      SetText(its.headLine, SkillFactionUtil::SkillName(skill));
    }});
  }
  void OnStart() override {
    if (Data().Count() == 0) return;
    constexpr int most = 4;
    const auto [style] = Given<int>();
    // Must be set before Resume, because the cell handler reads skills_. A style without a row
    // gives 0 cells, and one with 6 skills gives min(4, 6) = 4, which also keeps the handler's
    // index in range.
    skills_ = ConfigManager::Get<TricksPropCfgLoader>()->GetConfig(style);
    ui.skillView->Resume(skills_ ? std::min(most, int(skills_->size())) : 0);
    SetText(ui.factionName, GetLanguageText(ConfigManager::Get<TricksMainCfgLoader>()->GetLanguage(style)));
    SetText(ui.factionDes, GetLanguageText(Format("Skill_description_{0}", {style})));
  }
};
REGISTER(SkillSettingUiPanel);
