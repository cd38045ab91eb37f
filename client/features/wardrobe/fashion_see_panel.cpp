/*
 * Lists the catalogue of one slot and marks for each piece how often it was given, whether it is
 * worn, whether its tips were opened last and whether it has a red point. OnStart picks the slot
 * and sets the rows, and ShowPiece fills a cell from its row. ShowPiece looks these states up each
 * time, so one refresh callback can answer every change listened to in Register.
 */
#include "figures/render_rotation.h"
#include "figures/render_texture_manager.h"
#include "kits/wardrobe/fashion.h"
#include "ui/items/quality.h"
#include "ui/lists/list_rows.h"
#include "ui/openings/wardrobe.h"
#include "ui/panel.h"
#include "ui/red_points/red_points.h"
#include "ui/widgets/node_looks.h"

struct FashionCellManifest {
  WIDGET(SImage, m_fashion_photo);
  WIDGET(SImage, m_fashion_frame);
  WIDGET(SImage, m_fashion_bg);
  WIDGET(Text, m_equip_name);
  WIDGET(Rect, m_gem_1);
  WIDGET(Rect, m_gem_2);
  WIDGET(Rect, m_gem_3);
  WIDGET(Rect, m_used);  // shown if the player wears it
};
class FashionCell : public CellOf<FashionCellManifest> {};
REGISTER(FashionCell);

struct FashionSeePanelManifest {
  WIDGET(RenderRotation, m_model);
  WIDGET(Text, m_panel_title_text);
  WIDGET(LoopVerticalScrollView, m_fashionScrollView, FashionCell);
  WIDGET(TriggerListener, closeBtn);
};

// All fashion pieces for a slot, beside the player's current look. Opened with the slot.
class FashionSeePanel : public UIBase {
  HANDLER(IconClick);
  FashionSeePanelManifest manifest_;
  ListRows<Row<EquipMainCfg>> pieces_;
  std::string fashion_type_;
  int seen_ = 0;  // the piece whose tips were opened last

  void Init() override {
    ReadManifest(manifest_);
    SetBtnClick(manifest_.closeBtn, {this, [this] { Close(); }});
    pieces_.Use(manifest_.m_fashionScrollView, {this, &FashionSeePanel::ShowPiece});
  }
  void OnStart() override {
    // Otherwise the mark from an earlier opening would still be drawn.
    seen_ = 0;
    // If no place is given, the last one is kept.
    fashion_type_ = Given<SeeFashion>().place.value_or(fashion_type_);
    if (const std::string title = Fashion::TitleOf(fashion_type_); !title.empty())
      SetText(manifest_.m_panel_title_text, title);
    manifest_.m_model->SetRenderObject(RenderTextureManager::RenderPlayerEntity(MainPlayer(), {0, 0.12f, 0}));
    pieces_.Open(Fashion::Catalogue(fashion_type_));
  }
  void Register() override {
    // Show() without rows redraws the ones set in OnStart; the catalogue isn't read again.
    const Callback<void()> refresh{this, [this] { pieces_.Show(); }};
    Listen<Fashions>(MainPlayer(), refresh);
    Listen(GameEventTypes::RedPointRefresh, refresh);
    for (const char* place : Fashion::Places) Listen(MainPlayer(), place, refresh);
  }
  void ShowPiece(Ref<LoopViewPoolCell> cell, const Row<EquipMainCfg>& piece) {
    auto& its = cell.As<FashionCell>()->ui;
    const int fashion = piece->ID;
    cell->node->name = std::to_string(fashion);
    FillSlot({its.m_fashion_photo, its.m_fashion_bg, its.m_fashion_frame}, fashion);
    SetText(its.m_equip_name, GameItemUtil::GetItemName(fashion));
    Fashion::ShowTimes({its.m_gem_1, its.m_gem_2, its.m_gem_3}, fashion);
    SetActive(its.m_used, Fashion::IsWorn(fashion));
    // Set for both outcomes, because a pooled cell may still carry the mark of the row it showed
    // before.
    SetSelected(Ref<Node>(cell->node), fashion == seen_);
    // The ids come from the red points kept under FashionMainPanel, not under this panel's own
    // name.
    SetActive(
        {cell->node, "redPoint"}, std::ranges::count(GameItemUtil::GetRedPointDic("FashionMainPanel"), fashion) > 0);
  }
  void IconClick(int, Ref<Node> cell) {
    auto piece = pieces_.At(cell);
    if (!piece) return;
    // Has to change before the redraw, as ShowPiece compares with it: the same Show() then clears
    // the old mark and sets the new one.
    seen_ = (*piece)->ID;
    pieces_.Show();
    OpenPanel(TellAboutFashion{.piece = seen_, .buttons = FASHION_BUTTON_TYPE::Normal});
  }
};
REGISTER(FashionSeePanel);
