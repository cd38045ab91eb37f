/*
 * Shows the worn pieces in fixed places around the figure and keeps them up to date. OnStart
 * empties all places and fills them from the view of worn equipment; afterwards the callbacks from
 * Register add or remove single pieces and refresh the name. The cells are borrowed from
 * equipPool, so a place has to give its cell back before it takes another.
 */
#include "features/bag/bag_pages.h"
#include "features/bag/worn_cells.h"
#include "figures/render_rotation.h"
#include "figures/render_texture_manager.h"
#include "tables/roles.h"
#include "things/worn_things.h"

struct RoleBackpackPanelManifest {
  WIDGET(RenderRotation, model);
  WIDGET(Text, nameText);
  WIDGET(Rect, topLevelImage);
  WIDGET(LoopViewPool, equipPool);
  WIDGET(Rect, Armguards);  // slots of the worn pieces; "label" is shown while one is empty
  WIDGET(Rect, Hat);
  WIDGET(Rect, Cloth);
  WIDGET(Rect, Belt);
  WIDGET(Rect, Trousers);
  WIDGET(Rect, Shoe);
  WIDGET(Rect, Necklace);
  WIDGET(Rect, Earrings);
  WIDGET(Rect, Ring);
  WIDGET(Rect, Wing);
};

// The player's figure with the worn equipment around it. A tap on a piece opens its tips, where the player can take it
// off.
class RoleBackpackPanel : public UIBase {
  HANDLER(Open_Weapon);
  HANDLER(OnEquipUpGradeClick);
  HANDLER(OnEquipStarClick);
  RoleBackpackPanelManifest ui;
  struct Place {
    Ref<Rect> anchor;
    Ref<RoleBackpackCell> cell;
  };
  std::vector<Place> places_;

  void Init() override {
    ReadManifest(ui);
    // The order is part of the logic: PlaceOf turns the number of an equipment type into an index
    // here. A new slot has to stand where its number puts it.
    for (auto& anchor :
        {ui.Armguards, ui.Hat, ui.Cloth, ui.Belt, ui.Trousers, ui.Shoe, ui.Necklace, ui.Earrings, ui.Ring, ui.Wing})
      places_.push_back({anchor});
  }
  void OnStart() override {
    // Cells from the last time the panel was open go back to the pool first. Slots in the view
    // count from 1.
    for (Place& place : places_) Empty(place);
    if (Ref<NetView> worn = NetObjectManager::GetView(VIEW_ID_EQUIP))
      for (int slot = 1; slot <= worn->Capacity(); ++slot) Put(worn->GetViewObject(slot), false);
    ui.model->SetRenderObject(RenderTextureManager::RenderPlayerEntity(MainPlayer(), {0, 0.12f, 0}));
    ShowName();
  }
  void Register() override {
    if (Ref<NetView> worn = NetObjectManager::GetView(VIEW_ID_EQUIP))
      Listen(worn, NetView::ViewCallback{this, &RoleBackpackPanel::OnWornChanged});
    for (const char* value : {"Name", "Level"}) Listen(MainPlayer(), value, {this, &RoleBackpackPanel::ShowName});
  }
  void ShowName() {
    Ref<NetObject> player = MainPlayer();
    const int level = player->Get(prop::Level);
    auto role = ConfigManager::Get<RoleKeyCfgLoader>()->GetConfig(player->Get(prop::RoleKey));
    // If TopLevel were 300, a player of level 320 with a TransferProfessionLevel of 4 would see
    // the image and "Lv.20"; with 3 it would be "Lv.320" without the image.
    const bool isBeyondTop = role && level >= role->TopLevel && player->Get(prop::TransferProfessionLevel) > 3;
    SetActive(ui.topLevelImage, isBeyondTop);
    SetText(ui.nameText,
        Format("Lv.{0} {1}", {isBeyondTop ? level - role->TopLevel : level, PlainText(player->Get(prop::Name))}));
  }

  void OnWornChanged(Ref<NetView>, NetViewChangeTypes change, int, int, Ref<NetObject> piece) {
    if (change == NetViewChangeTypes::Add) Put(piece, true);
    else if (Place* place = change == NetViewChangeTypes::Remove ? PlaceOf(piece) : nullptr) Empty(*place);
  }
  Place* PlaceOf(const Ref<NetObject>& piece) {
    constexpr int first = 2;  // the weapon has place 1
    // Type number 3 gives index 1, the hat. The weapon gives -1, as does a null piece, and so has
    // no place here. The pointer stays valid because places_ grows only in Init.
    const int at = piece ? GameItemUtil::GetIDforEquipType(piece->Get(prop::EquipType)) - first : -1;
    return at >= 0 && at < int(places_.size()) ? &places_[size_t(at)] : nullptr;
  }
  void Put(const Ref<NetObject>& piece, bool shines) {
    Place* place = PlaceOf(piece);
    if (!place) return;
    // Without this, the cell of a piece that is being replaced would stay on the anchor and never
    // return to the pool.
    Empty(*place);
    place->cell = ui.equipPool->FetchItem<RoleBackpackCell>();
    place->cell->setNetObj(piece);
    place->cell->node->SetParent(place->anchor->node);
    place->cell->node->SetLocalPosition({});
    place->cell->node->SetActive(true);
    SetActive({place->anchor->node, "label"}, false);
    if (shines) place->cell->ShowWearEffect();
  }
  void Empty(Place& place) {
    // The exchange clears the place as it takes the cell, so emptying twice can't return the same
    // cell twice.
    if (Ref<RoleBackpackCell> cell = std::exchange(place.cell, nullptr)) ui.equipPool->PutItem(cell->node);
    SetActive({place.anchor->node, "label"}, true);
  }

  // Closes this panel and opens the other, unless BackSelectPanel reports that it has already made
  // the exchange.
  void Open_Weapon() { ExchangePages(uiName, "WeaponsCartridgePanel"); }
  void OnEquipStarClick() { OpenPanel("EquipStarPanel", UILAYER::NORMAL, {1}); }
  void OnEquipUpGradeClick() { OpenPanel("EquipStarPanel", UILAYER::NORMAL, {2}); }
};
REGISTER(RoleBackpackPanel);
