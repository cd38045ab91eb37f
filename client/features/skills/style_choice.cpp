/*
 * Lists the styles that can go into one slot and sends the player's pick. OnStart gathers the
 * style numbers for styles_, which has ShowStyle fill the cells. A tap reaches SetEvent, which
 * finds the style by its cell and sends it with the slot from pos_.
 */
#include "features/skills/player_styles.h"
#include "kits/companions/beauty_panel_cell.h"
#include "tables/skills.h"
#include "net/network_manager.h"
#include "records/skills.h"
#include "ui/lists/list_rows.h"
#include "ui/openings/skills.h"
#include "ui/panel.h"

struct SkillUseFactionPanelManifest {
  WIDGET(LoopVerticalScrollView, desSkill, BeautyPanelCell);
};

// Lets the player choose a style for a slot. Opened with the slot, from 0 on.
class SkillUseFactionPanel : public UIBase {
  HANDLER(SetEvent);

  SkillUseFactionPanelManifest ui;
  int pos_ = 0;
  ListRows<int> styles_;

  void Init() override {
    ReadManifest(ui);
    styles_.Use(ui.desSkill, {this, &SkillUseFactionPanel::ShowStyle});
  }
  void OnStart() override {  // styles in use come first
    if (Data().Count() > 0) pos_ = Given<ChooseFightStyle>().place;
    constexpr int flight = 1000;
    std::vector<int> all;
    for (int style : PlayerStyles::InSlots())
      if (style > 0) all.push_back(style);
    // Skips styles that a slot has already added: slots 1003, 0, 1005 and active styles 1003, 1007
    // give 1003, 1005, 1007.
    for (int style : PlayerStyles::Active())
      if (style != flight && std::ranges::find(all, style) == all.end()) all.push_back(style);
    styles_.Open(all);
  }
  void ShowStyle(Ref<LoopViewPoolCell> cell, const int& style) {
    const auto its = ConfigManager::Get<TricksMainCfgLoader>()->GetConfig(style);
    if (!its) return;
    const auto slots = PlayerStyles::InSlots();
    auto row = cell.As<BeautyPanelCell>();
    SetActive(row->beautyIcon, true);
    SetPhoto(row->beautyIcon, SkillIcon(SkillFactionUtil::GetNormalSkillIcon(style)));
    SetActive(row->equip, std::ranges::find(slots, style) != slots.end());
    row->node->name = std::to_string(style);
    SetActive(row->select, true);
    SetText(row->select, GetLanguageText(its->Language));
  }
  void SetEvent(int, Ref<Node> cell) {
    // Slots count from 0 here but from 1 in the message, so slot 2 is sent as 3. If the cell has
    // no style, the panel just closes.
    if (const int* style = styles_.At(cell)) Send(ChooseStyle{pos_ + 1, *style});
    Close();
  }
};
REGISTER(SkillUseFactionPanel);
