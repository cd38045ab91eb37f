#include "features/bag/bag_pages.h"
#include "features/bag/worn_tips.h"
#include "figures/render_rotation.h"
#include "figures/render_texture_manager.h"
#include "ui/bindings/view_changes.h"
#include "ui/items/item_slot.h"
#include "ui/items/tips_util.h"
#include "things/worn_things.h"
#include "ui/panel.h"

struct WeaponsCartridgePanelManifest {
  WIDGET(RenderRotation, Model);
  WIDGET(Rect, places);  // one for each kind of weapon, named after its number
};

// The weapon box: of each kind the weapon that the player keeps, or has in hand.
class WeaponsCartridgePanel : public UIBase {
  HANDLER(ClickIcon);
  HANDLER(Close_Weapon);
  WeaponsCartridgePanelManifest ui;
  Ref<ViewChanges> worn, kept;
  Ref<NetObject> shown;  // its tips are open

  void Init() override {
    ReadManifest(ui);
    worn = New<ViewChanges>(VIEW_ID_EQUIP);
    kept = New<ViewChanges>(VIEW_ID_WEAPON_BOX);
  }
  void OnStart() override {
    ui.Model->SetRenderObject(RenderTextureManager::RenderPlayerEntity(MainPlayer(), {0, 0.12f, 0}));
    ShowWeapons();
  }
  void OnLateUpdate() override {
    const bool changes[] = {worn->Take(), kept->Take()};
    if (changes[0] || changes[1]) ShowWeapons();
  }

  static constexpr int hand = 1;
  Ref<NetObject> InHand() const { return worn->View() ? worn->View()->GetViewObject(hand) : nullptr; }
  Ref<NetObject> WeaponOf(int kind) const {
    Ref<NetObject> inHand = InHand();
    if (inHand && inHand->Get(prop::WeaponType) == kind) return inHand;
    return kept->View() ? kept->View()->GetViewObject(kind) : nullptr;
  }
  void ShowWeapons() {
    for (auto& place : ui.places->node->Children()) {
      Ref<NetObject> weapon = WeaponOf(KeyOf(place));
      ShowItem({place, "slot"}, weapon);
      SetText({place, "name"}, weapon ? GameItemUtil::GetItemName(weapon->ConfigID()) : "");
      SetActive({place, "held"}, weapon && weapon == InHand());
    }
  }

  void ClickIcon(int, Ref<Node> place) {
    shown = WeaponOf(KeyOf(place));
    if (shown) ShowWornTips(shown, {this, &WeaponsCartridgePanel::PutDownEquip});
  }
  void PutDownEquip() {
    if (WeaponOf(shown->Get(prop::WeaponType)) == shown && !GameItemUtil::PutDownEquip(shown))
      GameItemUtil::ShowSystemMessageByLanguage("system_91000099");
  }
  void Close_Weapon(int, Ref<Node>) { ExchangePages(uiName, "RoleBackpackPanel"); }
};
REGISTER(WeaponsCartridgePanel);
