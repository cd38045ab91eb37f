/*
 * Lists the bag's souls that suit one slot and sends a request to wear the one tapped. OnStart
 * takes the slot from the opening data, filters and sorts the bag, and hands the result to souls_,
 * which was tied to the list view in Init. ShowSoul then fills the cells, and OnCellClick finds
 * the tapped soul through the same souls_.
 */
#include "features/souls/worn_souls.h"
#include "net/network_manager.h"
#include "records/things.h"
#include "tables/named.h"
#include "tables/property_texts.h"
#include "ui/items/quality.h"
#include "ui/lists/list_rows.h"
#include "ui/openings/runes.h"
#include "ui/panel.h"

struct SoulWearSelectCellManifest {
  WIDGET(Rect, existingTran);  // shown if a soul of this kind is worn
  WIDGET(Text, nameText);
  WIDGET(SImage, iconImage);
  WIDGET(SImage, m_frame);
  WIDGET(SImage, m_bg);
  WIDGET(Rect, m_prop);  // contains the lines
};
class SoulWearSelectCell : public CellOf<SoulWearSelectCellManifest> {};
REGISTER(SoulWearSelectCell);

struct SoulWearSelectPanelManifest {
  WIDGET(LoopVerticalScrollView, m_LVSV, SoulWearSelectCell);
};

// Lets the player choose a soul for an empty slot.
class SoulWearSelectPanel : public UIBase {
  HANDLER(OnCellClick);
  HANDLER(OnExitClick);

  SoulWearSelectPanelManifest ui;
  ListRows<SoulAt, &SoulAt::soul> souls_;
  int curPos_ = 0;

  void Init() override {
    ReadManifest(ui);
    souls_.Use(ui.m_LVSV, {this, &SoulWearSelectPanel::ShowSoul});
  }
  void OnStart() override {
    curPos_ = Given<ChooseSoul>().place;
    std::vector<SoulAt> all = curPos_ > 0 ? SoulsIn(VIEW_ID_SOUL_BAG) : std::vector<SoulAt>();
    std::erase_if(all, [this](const SoulAt& its) {
      // Drops powder and souls on the wrong side of the life star rule: the slot LIFE_STAR_POS
      // keeps just life stars, and other slots keep just the rest. A soul goes when exactly one of
      // the two comparisons is true.
      return its.config->Type == Named::Powder || (its.config->MSType == lifeStar) != (curPos_ == LIFE_STAR_POS);
    });
    std::ranges::stable_sort(all, {}, [](const SoulAt& its) {
      // false sorts before true, so kinds that can still be worn come first; within each group the
      // highest Color leads, then the lowest ID.
      return std::tuple(IsKindWorn(its.config->MSType), -its.config->Color, its.config->ID);
    });
    souls_.Open(all);
  }
  void ShowSoul(Ref<LoopViewPoolCell> cell, const SoulAt& its) {
    auto& row = cell.As<SoulWearSelectCell>()->ui;
    SetActive(row.existingTran, IsKindWorn(its.config->MSType));
    SetText(row.nameText,
        GetLanguageText(Format("name_{0}", {its.config->ID})) + Format("Lv.{0}", {its.soul->Get(prop::Level)}));
    FillSlot({row.iconImage, row.m_bg, row.m_frame}, its.config->ID);
    const auto gains = GameItemUtil::GainsOf(its.soul);
    const auto& lines = row.m_prop->node->Children();
    for (size_t i = 0; i < lines.size(); ++i) {
      // Cells are reused for other souls, so a line has to be switched on as well as off. A soul
      // with two gains hides the third line and those after it.
      SetActive(lines[i], i < gains.size());
      if (i < gains.size()) SetText(lines[i], gains[i].Line());
    }
  }
  void OnCellClick(int, Ref<Node> cell) {
    const SoulAt* its = souls_.At(cell);
    // Souls of a kind already worn stay visible in the list but cannot be chosen. The test runs
    // again at the tap, as the worn souls may have changed since the cell was filled.
    if (!its || IsKindWorn(its->config->MSType)) return;
    Send(MoveThing{.from = VIEW_ID_SOUL_BAG, .thing = its->soul, .to = VIEW_ID_SOUL_BOX, .place = curPos_});
    Close();
  }
  void OnExitClick() { Close(); }
};
REGISTER(SoulWearSelectPanel);
