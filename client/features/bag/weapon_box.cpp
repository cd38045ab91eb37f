/*
 * Weapons are shown on fixed places, one for each weapon type, next to a model of the player.
 * OnStart clears the places and fills them from the weapon box and from the weapon in hand. After
 * that the listeners add or remove single cells. The weapon type ties it together, as Put and Take
 * both find their place through PlaceOf.
 */
#include "features/bag/bag_pages.h"
#include "features/bag/worn_cells.h"
#include "figures/render_rotation.h"
#include "figures/render_texture_manager.h"

struct WeaponsCartridgePanelManifest {
  WIDGET(RenderRotation, Model);
  WIDGET(LoopViewPool, pool);
  WIDGET(Rect, weapon_none);  // slots of the weapons, by weapon type from 1 on
  WIDGET(Rect, weapon_sword);
  WIDGET(Rect, weapon_crossbow);
  WIDGET(Rect, weapon_fan);
  WIDGET(Rect, weapon_knife);
  WIDGET(Rect, weapon_count);
  WIDGET(Rect, weapon_qin);
};

// The weapon box: one weapon of each type, and the one that the player wears.
class WeaponsCartridgePanel : public UIBase {
  HANDLER(Close_Weapon);
  WeaponsCartridgePanelManifest ui;
  Refs<Rect> places_;

  void Init() override {
    ReadManifest(ui);
    // The order is that of the weapon types: index 0 is type 1, so weapon_sword belongs to type 2.
    // Another order would show weapons in the wrong places.
    places_ = {ui.weapon_none, ui.weapon_sword, ui.weapon_crossbow, ui.weapon_fan, ui.weapon_knife, ui.weapon_count,
        ui.weapon_qin};
  }
  // Slot 1 of the worn equipment holds the weapon. The result is null if there is no view or
  // nothing in that slot.
  static Ref<NetObject> InHand() {
    Ref<NetView> worn = NetObjectManager::GetView(VIEW_ID_EQUIP);
    return worn ? worn->GetViewObject(1) : nullptr;
  }
  void OnStart() override {
    // Cells from an earlier opening would otherwise stay below the new ones. The loop runs over a
    // copy of the children, because destroying them changes the list itself.
    for (auto& place : places_)
      for (auto& shown : std::vector(place->node->Children())) Scene::DestroyNow(shown);
    if (Ref<NetView> kept = NetObjectManager::GetView(VIEW_ID_WEAPON_BOX))
      for (int slot = 1; slot <= kept->Capacity(); ++slot) Put(kept->GetViewObject(slot), false);
    Put(InHand(), false);
    ui.Model->SetRenderObject(RenderTextureManager::RenderPlayerEntity(MainPlayer(), {0, 0.12f, 0}));
  }
  void Register() override {
    if (Ref<NetView> kept = NetObjectManager::GetView(VIEW_ID_WEAPON_BOX))
      Listen(kept, NetView::ViewCallback{this, &WeaponsCartridgePanel::OnKeptChanged});
    if (Ref<NetView> worn = NetObjectManager::GetView(VIEW_ID_EQUIP))
      Listen(worn, NetView::ViewCallback{this, &WeaponsCartridgePanel::OnWornChanged});
  }
  void OnKeptChanged(Ref<NetView>, NetViewChangeTypes change, int, int, Ref<NetObject> weapon) {
    if (change == NetViewChangeTypes::Add) Put(weapon, true);
    else if (change == NetViewChangeTypes::Remove) Take(TypeOf(weapon));
  }
  // Other worn pieces are reported here too. Only a piece with the type of the weapon now in hand
  // is passed on.
  void OnWornChanged(Ref<NetView> view, NetViewChangeTypes change, int slot, int other, Ref<NetObject> piece) {
    if (Ref<NetObject> inHand = InHand(); inHand && TypeOf(inHand) == TypeOf(piece))
      OnKeptChanged(view, change, slot, other, piece);
  }

  // No weapon gives -1, for which PlaceOf finds no place, so Put and Take can be called with an
  // empty slot.
  static int TypeOf(const Ref<NetObject>& weapon) { return weapon ? weapon->Get(prop::WeaponType) : -1; }
  // With seven places, types 1 to 7 have one. Type 0, 8 or -1 gives null.
  Ref<Node> PlaceOf(int type) const {
    return type >= 1 && type <= int(places_.size()) ? places_[size_t(type - 1)]->node : nullptr;
  }
  void Put(const Ref<NetObject>& weapon, bool shines) {
    const Ref<Node> place = PlaceOf(TypeOf(weapon));
    if (!place) return;
    Ref<WeaponCartridgeCell> cell = ui.pool->FetchItem<WeaponCartridgeCell>();
    cell->setNetObj(weapon);
    cell->node->SetParent(place);
    // The position is relative to the parent, so it is reset after the cell has been put into its
    // place.
    cell->node->SetLocalPosition({});
    cell->node->SetActive(true);
    if (shines) cell->ShowWearEffect();
  }
  void Take(int type) {
    const Ref<Node> place = PlaceOf(type);
    // The cell goes back to the pool that Put fetched it from. An empty place is left as it is.
    if (place && !place->Children().empty()) ui.pool->PutItem(place->Children().front());
  }
  void Close_Weapon() { ExchangePages(uiName, "RoleBackpackPanel"); }
};
REGISTER(WeaponsCartridgePanel);
