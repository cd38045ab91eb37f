#include "kits/companions/gear_panel.h"
#include "net/network_manager.h"
#include "records/things.h"
#include "tables/companion_gear.h"
#include "ui/dialogs/text_panels.h"
#include "things/bag_requests.h"
#include "things/worn_things.h"
#include "ui/items/tips_util.h"
#include "ui/panel.h"

struct RidingEquipPanelManifest {
  WIDGET(TriggerListener, m_help_button);
  WIDGET(Rect, m_mountEquip);
  WIDGET(LoopVerticalScrollView, m_mountEquipScrollView, BackItemCell);
  WIDGET(TriggerListener, m_close_button);
};

// What the player's mount wears: a collar, a blanket, a saddle and shoes.
class RidingEquipPanel : public GearPanel {
  HANDLER(DoShowInfoPanel);
  HANDLER(ClickMountEquip);
  RidingEquipPanelManifest ui;

 public:
  RidingEquipPanel() : GearPanel(VIEW_ID_MOUNT_EQUIP_BOX) {}

 private:
  void Init() override {
    ReadManifest(ui);
    SetBtnClick(ui.m_close_button, {this, [this](int, Ref<Node>) { Close(); }});
    Follow(ui.m_mountEquip, ui.m_mountEquipScrollView);
    ExplainOnClick(ui.m_help_button, "horseequip_tip");
  }
  int PlaceOf(int equipment) const override { return GetEquipPos<MountEquipType>(equipment); }

  void DoShowInfoPanel(int, Ref<Node> cell) { TapInBag(cell); }
  void ClickMountEquip(int, Ref<Node> place) { TapWorn(place); }

  void Offer(const Ref<NetObject>& piece) override {
    TipsUtil::Buttons buttons{BUTTON_CONTENT::Equip};
    TipsUtil::Actions actions{{this, [this, piece] { DoWearEquip(piece); }}};
    if (piece->GetPropInt("CanSell") == 1 && !GameItemUtil::EquipJudge(piece)) {
      buttons.insert(buttons.begin(), BUTTON_CONTENT::Sell);
      actions.insert(actions.begin(), {this, [piece] { BagRequests::Sell(piece); }});
    }
    TipsUtil::ShowTipsByButtons(piece, buttons, actions);
  }
  void DoWearEquip(const Ref<NetObject>& piece) {
    if (BagRequests::PlaceOf(piece) > 0)
      Send(MoveThing{.from = VIEW_ID_EQUIP_BAG,
          .thing = piece,
          .to = VIEW_ID_MOUNT_EQUIP_BOX,
          .place = PlaceOf(piece->ConfigID())});
    ClosePanel("EquipContrastPanel");
  }
  void OfferToTakeOff(const Ref<NetObject>& piece) override {
    TipsUtil::ShowTipsByOneCallback(piece, BUTTON_CONTENT::Unload, {this, [this, piece] { PutDownEquip(piece); }});
  }
  void PutDownEquip(const Ref<NetObject>& piece) {
    const int place = PlaceOf(piece->ConfigID());
    if (Worn(place) != piece) return;
    const int free = BagRequests::FreePlace(VIEW_ID_EQUIP_BAG);
    if (free > 0)
      Send(MoveThing{.from = VIEW_ID_MOUNT_EQUIP_BOX, .thing = place, .to = VIEW_ID_EQUIP_BAG, .place = free});
  }
};
REGISTER(RidingEquipPanel);
