/*
 * Shows what the mount wears beside the pieces in the bag that fit it, and moves pieces between
 * the two. Clicks open tips whose buttons send a move or a sale; the slots and the list aren't
 * touched at that point. They are redrawn by the listeners on the two views when the contents
 * change. PlaceOf links both sides: its number is the slot in the mount's box, and a number above
 * 0 marks a thing as mount equipment.
 */
#include "base/log.h"
#include "net/net_object_manager.h"
#include "net/network_manager.h"
#include "net/things_in.h"
#include "records/things.h"
#include "tables/companion_gear.h"
#include "things/bag_requests.h"
#include "things/worn_things.h"
#include "ui/dialogs/text_panels.h"
#include "ui/items/back_item_cell.h"
#include "ui/items/quality.h"
#include "ui/items/tips_util.h"
#include "ui/lists/list_rows.h"
#include "ui/panel.h"

struct RidingEquipPanelManifest {
  WIDGET(TriggerListener, m_help_button);
  // Slots "1" to "4", each with "icon", "frame" and "JieNum"; the node itself is the background.
  WIDGET(Rect, m_mountEquip);
  WIDGET(LoopVerticalScrollView, m_mountEquipScrollView, BackItemCell);
  WIDGET(TriggerListener, m_close_button);
};

// The equipment of the player's mount: collar, blanket, saddle and shoes.
class RidingEquipPanel : public UIBase {
  HANDLER(DoShowInfoPanel);
  HANDLER(ClickMountEquip);
  RidingEquipPanelManifest ui;
  ListRows<Ref<NetObject>> mountEquipList_;

  void Init() override {
    ReadManifest(ui);
    SetBtnClick(ui.m_close_button, {this, [this] { Close(); }});
    ExplainOnClick(ui.m_help_button, "horseequip_tip");
    mountEquipList_.Use(ui.m_mountEquipScrollView, {this, &RidingEquipPanel::OnItemShow});
  }
  void OnStart() override {
    ShowMountEquipBoxInfo();
    // Opened empty, then filled by the same method that later changes in the bag use.
    mountEquipList_.Open({});
    ShowMountEquipBagInfo();
  }
  void Register() override {
    Listen(VIEW_ID_MOUNT_EQUIP_BOX, {this, &RidingEquipPanel::ShowMountEquipBoxInfo});
    Listen(VIEW_ID_EQUIP_BAG, {this, &RidingEquipPanel::ShowMountEquipBagInfo});
  }
  static int PlaceOf(const Ref<NetObject>& piece) { return GetEquipPos<MountEquipType>(piece->ConfigID()); }

  // ---- worn pieces

  void ShowMountEquipBoxInfo() {
    const Ref<NetView> box = NetObjectManager::GetView(VIEW_ID_MOUNT_EQUIP_BOX);
    // Slots count from 1 and are also the names of their nodes. Without a box nothing is drawn.
    for (int slot = 1; box && slot <= box->Capacity(); ++slot) {
      const Ref<NetObject> piece = box->GetViewObject(slot);
      const Ref<Node> place = ui.m_mountEquip->node->Find(std::to_string(slot));
      SetActive({place, "icon"}, bool(piece));
      FillSlot({place, "icon", "", "frame", {}, "JieNum"}, piece);
      SetActive({place, "label"}, !piece);
    }
  }
  void ClickMountEquip(int, Ref<Node> inPlace) {
    if (Ref<NetObject> piece = NetObjectManager::GetNetObject(VIEW_ID_MOUNT_EQUIP_BOX, KeyOf(inPlace)))
      TipsUtil::ShowTipsByOneCallback(piece, BUTTON_CONTENT::Unload, {this, [piece] { PutDownEquip(piece); }});
  }
  static void PutDownEquip(const Ref<NetObject>& piece) {
    // The move needs a definite target place. Below 1 there is none, so nothing is sent and the
    // mount keeps the piece.
    const int free = BagRequests::FreePlace(VIEW_ID_EQUIP_BAG);
    if (free < 1) return LogInfo("the bag has no free place for what the mount wears");
    Send(MoveThing{.from = VIEW_ID_MOUNT_EQUIP_BOX, .thing = piece, .to = VIEW_ID_EQUIP_BAG, .place = free});
  }

  // ---- pieces in the bag

  void ShowMountEquipBagInfo() {
    mountEquipList_.Show(ThingsIn(VIEW_ID_EQUIP_BAG, [](auto& thing) { return PlaceOf(thing) > 0; }));
  }
  void OnItemShow(Ref<LoopViewPoolCell> cell, const Ref<NetObject>& piece) {
    const auto place = cell.As<BackItemCell>();
    const auto& its = place->cellmanifest();
    place->Show(piece);
    if (auto row = FindPiece(piece->ConfigID())) place->ShowRank(*row);
    SetEquipRankNum(its.equipJieNum, piece->Get(prop::Rank));
    const Ref<NetObject> worn = NetObjectManager::GetNetObject(VIEW_ID_MOUNT_EQUIP_BOX, PlaceOf(piece));
    // An empty slot counts as grade 0. Grade 5 against a worn 3 gives 2 and shows rise, 3 against
    // 5 shows fall, and equal grades show neither. With nothing worn, rise is on whatever the
    // grade.
    const int better = piece->Get(prop::Grade) - (worn ? worn->Get(prop::Grade) : 0);
    SetActive(its.rise, !worn || better > 0);
    SetActive(its.fall, worn && better < 0);
  }
  void DoShowInfoPanel(int, Ref<Node> cell) {
    const Ref<NetObject>* listed = mountEquipList_.At(cell);
    if (!listed) return;
    // Copied out of the list's entry, so the actions hold the piece itself even if the list is
    // refilled while the tips are open.
    const Ref<NetObject> piece = *listed;
    TipsUtil::Buttons buttons{BUTTON_CONTENT::Equip};
    TipsUtil::Actions actions{{this, [this, piece] { DoWearEquip(piece); }}};
    // Sell goes to the front of both lists, so that each button keeps the same position as its
    // action.
    if (piece->GetPropInt("CanSell") == 1 && !GameItemUtil::EquipJudge(piece)) {
      buttons.insert(buttons.begin(), BUTTON_CONTENT::Sell);
      actions.insert(actions.begin(), {this, [piece] { BagRequests::Sell(piece); }});
    }
    TipsUtil::ShowTipsByButtons(piece, buttons, actions);
  }
  void DoWearEquip(const Ref<NetObject>& piece) {
    Send(MoveThing{.from = VIEW_ID_EQUIP_BAG, .thing = piece, .to = VIEW_ID_MOUNT_EQUIP_BOX, .place = PlaceOf(piece)});
    ClosePanel("EquipContrastPanel");
  }
};
REGISTER(RidingEquipPanel);
