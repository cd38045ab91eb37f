/*
 * Shows the pieces an ally wears beside the ally pieces in the bag, and offers to put them on or
 * take them off through tips. OnStart stores the ally and the wanted kind first, because the bag
 * list is sorted by that kind and the figure is made from that ally. The list works on bag slots
 * in display order, and a cell's index is turned into a piece through them. Clicks end in commands
 * to the server; the lists change when the bag or the equipment box reports a change.
 */
#include "features/beauties/beauty_equip_cell.h"
#include "figures/render_rotation.h"
#include "figures/render_texture_manager.h"
#include "kits/companions/companion.h"
#include "net/network_manager.h"
#include "records/companions.h"
#include "tables/bosses.h"
#include "tables/companion_gear.h"
#include "ui/items/quality.h"
#include "ui/items/tips_util.h"
#include "ui/openings/companions.h"

REGISTER(BeautyEquipCell);
// A pooled cell may still show an earlier piece. This gives it the look of an empty slot, which
// OnItemShow leaves in place for rows without a piece.
void BeautyEquipCell::Reset() {
  LoopViewPoolCell::Reset();
  FillSlot({ui_.photo, ui_.bg, ui_.frame, {}, ui_.rankLevel}, {.photo = "backpack_icon_bg"});
}

struct BeautyEquipPanelManifest {
  WIDGET(TriggerListener, exitBtn);
  WIDGET(Rect, equipList);  // slots "1" to "4", each with "bg" and "icon"
  WIDGET(LoopVerticalScrollView, equipLVSV, BeautyEquipCell);
  WIDGET(RenderRotation, image);
  WIDGET(TriggerListener, keepsakes);  // opens the accessories, which only this ally can wear
};

// The equipment of the player's allies. Opened with an ally and optionally the kind of pieces to list first.
class BeautyEquipPanel : public UIBase {
  HANDLER(ClickShowBagEquipInfo);
  HANDLER(ClickShowWearEquipInfo);
  BeautyEquipPanelManifest ui;
  Ref<NetObject> currentBeauty_;
  // The kind of piece to list first; 1 if the opener names none.
  int selectIndex_ = 1;
  // Holds slot numbers of the bag rather than pieces, so it has to be rebuilt whenever the bag
  // changes.
  std::vector<int> beautyEquipPosInBagList_;

 public:
  // Closing runs the destroy event as well.
  void OnCloseEvent() override { OnDestroyEvent(); }

 private:
  void Init() override {
    ReadManifest(ui);
    SetBtnClick(ui.exitBtn, {this, [this] { Close(); }});
    ui.equipLVSV->SetHandler({this, &BeautyEquipPanel::OnItemShow});
    SetBtnClick(ui.keepsakes, {this, [this] { OpenPanel(SeeKeepsakes{.ally = currentBeauty_}); }});
  }
  void OnStart() override {
    if (Data().Count() == 0) return;
    const auto given = Given<EquipAlly>();
    currentBeauty_ = given.ally;
    selectIndex_ = given.place.value_or(1);
    // Without a valid ally nothing is drawn; ShowModel would need its ID.
    if (!Companion(currentBeauty_)) return;
    ui.equipLVSV->Resume(0);
    GetAllBeautyEquipFromBag();
    ShowEquipBox();
    ShowModel();
  }
  void Register() override {
    if (Ref<NetView> box = NetObjectManager::GetView(VIEW_ID_PET_EQUIP_BOX))
      Listen(box, {this, [this](Ref<NetView>, NetViewChangeTypes change, int, int, Ref<NetObject> piece) {
        // ShowEquipBox turns places on but never off, so a removed piece must have its place
        // hidden here. The place is found from the piece's kind.
        if (change == NetViewChangeTypes::Remove) Show(PlaceOf(piece), false);
        if (change == NetViewChangeTypes::Add) ShowEquipBox();
      }});
    if (Ref<NetView> bag = NetObjectManager::GetView(VIEW_ID_EQUIP_BAG))
      Listen(bag,
          {this, [this](Ref<NetView>, NetViewChangeTypes, int, int, Ref<NetObject>) { GetAllBeautyEquipFromBag(); }});
  }
  void OnClose() override { ClearRenderTexture(); }

  void ShowModel() {
    const int id = currentBeauty_->ConfigID();
    const Vec3 place = ConfigManager::Get<BossCloneLoader>()->GetRenderPos(id);
    // The former render texture is released before the new figure is rendered.
    ClearRenderTexture();
    ui.image->SetRenderObject(RenderTextureManager::RenderMultiEntity(
        NetObjectManager::CreateClientObject(id), place, Vec3(0), uiName, place == Vec3(0)));
  }

  // ---- pieces in the bag, the wanted kind first, then the newest

  void GetAllBeautyEquipFromBag() {
    const Ref<NetView> bag = NetObjectManager::GetView(VIEW_ID_EQUIP_BAG);
    if (!bag) return;
    beautyEquipPosInBagList_.clear();
    for (int slot = 1; slot <= bag->Capacity(); ++slot) {
      const Ref<NetObject> piece = bag->GetViewObject(slot);
      const int kind = piece ? GetEquipPos<BeautyEquipType>(piece->ConfigID()) : 0;
      auto& slots = beautyEquipPosInBagList_;
      // The wanted kind goes to the front, the rest to the end. If kind 2 is wanted and slots 3, 5
      // and 7 hold kinds 2, 1 and 2, the list grows from 3 to 3, 5 and then 7, 3, 5. Empty slots
      // and other items have kind 0 and are left out.
      if (kind > 0) slots.insert(kind == selectIndex_ ? slots.begin() : slots.end(), slot);
    }
    // There are as many rows as the bag has slots, not as there are pieces; the surplus rows show
    // empty cells.
    ui.equipLVSV->ResumeInPlace(bag->Capacity());
  }
  // Gives null for an index outside the list, which covers both the surplus rows and a cell
  // without an index.
  Ref<NetObject> PieceAt(int index) const {
    return index >= 0 && index < int(beautyEquipPosInBagList_.size())
        ? NetObjectManager::GetNetObject(VIEW_ID_EQUIP_BAG, beautyEquipPosInBagList_[size_t(index)])
        : nullptr;
  }
  void OnItemShow(Ref<LoopViewPoolCell> cell, int index) {
    cell->Reset();
    const Ref<NetObject> piece = PieceAt(index);
    if (!piece) return;
    auto& its = cell.As<BeautyEquipCell>()->cellmanifest();
    FillSlot({its.photo, its.bg, its.frame, {}, its.rankLevel}, piece);
  }
  void ClickShowBagEquipInfo(int, Ref<Node> cell) {
    const Ref<NetObject> piece = PieceAt(ui.equipLVSV->GetIndex(cell));
    if (!piece) return;
    // The ally's view and slot are looked up when the button in the tip is pressed, not when the
    // tip opens, because the ally may have moved by then.
    TipsUtil::ShowTipsByOneCallback(piece, BUTTON_CONTENT::Wear, {this, [this, piece] {
      const Companion beauty(currentBeauty_);
      Send(DressCompanion{beauty.View(), beauty.Slot(), piece});
    }});
  }

  // ---- worn pieces

  Ref<Node> PlaceOf(const Ref<NetObject>& piece) const {
    // A place is named after the kind of piece it holds, so the kind alone finds it. Null comes
    // back for a missing piece or one that isn't for allies.
    const int kind = piece ? GetEquipPos<BeautyEquipType>(piece->ConfigID()) : 0;
    return kind > 0 ? ui.equipList->node->Find(std::to_string(kind)) : nullptr;
  }
  static void Show(const Ref<Node>& place, bool piece) {
    for (const char* part : {"bg", "icon"}) SetActive({place, part}, piece);
  }
  void ShowEquipBox() {
    const Ref<NetView> box = NetObjectManager::GetView(VIEW_ID_PET_EQUIP_BOX);
    // Without a box the loop doesn't start.
    for (int slot = 1; box && slot <= box->Capacity(); ++slot) {
      const Ref<NetObject> piece = box->GetViewObject(slot);
      const Ref<Node> place = PlaceOf(piece);
      if (!place) continue;
      Show(place, true);
      FillSlot({place, "icon", "bg"}, piece);
    }
  }
  void ClickShowWearEquipInfo(int, Ref<Node> place) {
    const int clickPos = KeyOf(place);
    // The number of the clicked place is also used as the slot in the equipment box. An empty slot
    // opens no tip.
    if (const Ref<NetObject> piece = NetObjectManager::GetNetObject(VIEW_ID_PET_EQUIP_BOX, clickPos))
      TipsUtil::ShowTipsByOneCallback(piece, BUTTON_CONTENT::Unload, {this, [this, clickPos] {
        const Companion beauty(currentBeauty_);
        Send(UndressCompanion{beauty.View(), beauty.Slot(), clickPos});
      }});
  }
};
REGISTER(BeautyEquipPanel);
