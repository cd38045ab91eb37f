/*
 * Browses the catalogue of the four places and tries the pressed piece on a figure made on the
 * client, so the player's own properties stay untouched. ShowPlace sets position_ and refills the
 * list. IconClick stores the pressed piece and calls Dress, which relies on position_ to know the
 * property to change. The see button passes on the stored piece, whichever tab is open.
 */
#include "figures/show_models.h"
#include "kits/wardrobe/fashion.h"
#include "ui/items/quality.h"
#include "ui/lists/list_rows.h"
#include "ui/openings/wardrobe.h"
#include "ui/panel.h"
#include "ui/widgets/node_looks.h"

struct FashionShowCellManifest {
  WIDGET(SImage, m_fashion_photo);
  WIDGET(SImage, m_fashion_frame);
  WIDGET(SImage, m_fashion_bg);
  WIDGET(Text, m_equip_name);
};
class FashionShowCell : public CellOf<FashionShowCellManifest> {};
REGISTER(FashionShowCell);

struct FashionShowPanelManifest {
  WIDGET(RenderRotation, m_model);
  WIDGET(TriggerListener, m_clothes_button);
  WIDGET(TriggerListener, m_weapon_button);
  WIDGET(TriggerListener, m_foot_button);
  WIDGET(TriggerListener, m_wing_button);
  WIDGET(TriggerListener, m_see_button);
  WIDGET(Text, m_panel_title_text);
  WIDGET(LoopVerticalScrollView, m_fashionScrollView, FashionShowCell);
  WIDGET(TriggerListener, closeBtn);
};

// The whole collection of fashion, shown on a figure that looks like the player. Trails are not visible on it.
class FashionShowPanel : public UIBase {
  HANDLER(IconClick);
  FashionShowPanelManifest manifest_;
  ListRows<Row<EquipMainCfg>> pieces_;
  Ref<NetObject> netobject_ = NetObjectManager::CreateClientObject(0);
  int position_ = 0;                   // an index into Fashion::Places
  int curSelectFashionID_ = 0;      // kept while the player looks at another slot

  void Init() override {
    ReadManifest(manifest_);
    SetBtnClick(manifest_.closeBtn, {this, [this] { Close(); }});
    pieces_.Use(manifest_.m_fashionScrollView, {this, &FashionShowPanel::FashionHandler});
    for (size_t which = 0; which < Tabs().size(); ++which)
      SetBtnClick(Tabs()[which], {this, [this, which] { ShowPlace(int(which)); }});
    SetBtnClick(manifest_.m_see_button, {this, [this] { OpenPanel(TellAboutFashion{.piece = curSelectFashionID_}); }});
  }
  void OnStart() override {
    // Copies the player's looks to the figure before it is shown; 0 adds no piece.
    Dress(0);
    ShowFigure(manifest_.m_model, netobject_, uiName);
    ShowPlace(position_);
    Tabs()[size_t(position_)]->DoSelect();
  }
  std::array<Ref<TriggerListener>, 4> Tabs() const {  // in the order of Fashion::Places
    return {manifest_.m_clothes_button, manifest_.m_weapon_button, manifest_.m_foot_button, manifest_.m_wing_button};
  }
  void OnClose() override { ClearRenderTexture(); }

  void Dress(int fashion) {  // dresses the figure in this piece only; trails change nothing
    // The empty name belongs to the third place, the trails. With position_ at 2 a pressed piece
    // ends the call on the next line, and the figure keeps what it wore.
    const std::string worn = std::array{"Body", "Weapon", "", "Wing"}[size_t(position_)];
    if (fashion > 0 && worn.empty()) return;
    // The player's own values go first and undo the piece tried before: after a weapon and then
    // wings, only the wings differ from the player.
    for (const char* own : {"RoleKey", "Prof", "Weapon", "Wing", "Body"})
      netobject_->SetPropInt(own, MainPlayer()->GetPropInt(own));
    if (fashion > 0) netobject_->SetPropInt(worn, fashion);
  }
  void ShowPlace(int which) {
    position_ = which;
    SetText(manifest_.m_panel_title_text, Fashion::TitleOf(Fashion::Places[size_t(position_)]));
    const std::vector<Row<EquipMainCfg>> all = Fashion::Catalogue(Fashion::Places[size_t(position_)]);
    // Gives the see button a piece before anything is pressed. This happens only while none is
    // chosen, and the piece is neither put on the figure nor marked in the list.
    if (curSelectFashionID_ < 1 && !all.empty()) curSelectFashionID_ = all.front()->ID;
    pieces_.Open(all);
  }
  void FashionHandler(Ref<LoopViewPoolCell> cell, const Row<EquipMainCfg>& piece) {
    auto& its = cell.As<FashionShowCell>()->ui;
    cell->node->name = std::to_string(piece->ID);
    FillSlot({its.m_fashion_photo, its.m_fashion_bg, its.m_fashion_frame}, piece->ID);
    SetText(its.m_equip_name, GameItemUtil::GetItemName(piece->ID));
    // Clears whatever mark a reused cell still has; only IconClick sets one.
    SetSelected(Ref<Node>(cell->node), false);
  }
  void IconClick(int, Ref<Node> pressed) {
    auto piece = pieces_.At(pressed);
    if (!piece) return;
    Dress(curSelectFashionID_ = (*piece)->ID);
    // The redraw runs FashionHandler, which clears the marks, so the pressed cell has to be marked
    // after it. The press may come from a node inside the cell, hence the search upwards.
    pieces_.Show();
    SetSelected(Ref<Node>(pressed->GetAbove<LoopViewPoolCell>()->node), true);
  }
};
REGISTER(FashionShowPanel);
