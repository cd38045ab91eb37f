#include "features/mounts/mounts.h"
#include "kits/companions/gear_panel.h"
#include "net/network_manager.h"
#include "records/things.h"
#include "tables/companion_gear.h"
#include "ui/dialogs/text_panels.h"
#include "things/bag_requests.h"
#include "ui/items/tips_util.h"
#include "ui/panel.h"

struct RidingEquipPanelManifest {
  WIDGET(TriggerListener, m_help_button);
  WIDGET(Rect, m_mountEquip);
  WIDGET(UIModel, mount);  // in the middle of them
  WIDGET(LoopVerticalScrollView, m_mountEquipScrollView, BackItemCell);
};

// What the player's mount wears: a collar, a blanket, a saddle and shoes.
class RidingEquipPanel : public GearPanel {
  HANDLER(DoShowInfoPanel);
  HANDLER(ClickMountEquip);
  RidingEquipPanelManifest ui;
  FigureFrame frame;

 public:
  RidingEquipPanel() : GearPanel(VIEW_ID_MOUNT_EQUIP_BOX) {}

 private:
  void Init() override {
    ReadManifest(ui);
    Follow(ui.m_mountEquip, ui.m_mountEquipScrollView);
    ExplainOnClick(ui.m_help_button, "horseequip_tip");
  }
  void OnStart() override {
    GearPanel::OnStart();
    Ref<NetObject> mount = CurrentMount();
    SetActive(ui.mount, bool(mount));
    if (!mount) return;
    ui.mount->ChangeNetObjModel(mount, false);
    frame.Fit(ui.mount, mount->ConfigID(), 1.2f);
  }
  int PlaceOf(int equipment) const override { return GetEquipPos<MountEquipType>(equipment); }

  void DoShowInfoPanel(int, Ref<Node> cell) { TapInBag(cell); }
  void ClickMountEquip(int, Ref<Node> place) { TapWorn(place); }

  void Offer(const Ref<NetObject>& piece) override {
    TipsUtil::ShowTipsByOneCallback(piece, BUTTON_CONTENT::Equip, {this, [this, piece] { DoWearEquip(piece); }});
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
