#include "kits/companions/companion.h"
#include "kits/companions/companion_figure.h"
#include "kits/companions/gear_panel.h"
#include "net/network_manager.h"
#include "records/companions.h"
#include "tables/companion_gear.h"
#include "things/bag_requests.h"
#include "ui/items/tips_util.h"
#include "ui/openings/companions.h"
#include "ui/panel.h"

struct BeautyEquipPanelManifest {
  WIDGET(Rect, equipList);
  WIDGET(LoopVerticalScrollView, equipLVSV, BackItemCell);
  WIDGET(RenderRotation, image);
  WIDGET(TriggerListener, keepsakes);  // what only this one wears
};

// What the player's allies wear. Opened with one of them and, if need be, the place that pieces are wanted for first.
class BeautyEquipPanel : public GearPanel {
  HANDLER(ClickShowBagEquipInfo);
  HANDLER(ClickShowWearEquipInfo);
  BeautyEquipPanelManifest ui;
  Ref<NetObject> currentBeauty;
  int selectIndex = 1;

 public:
  BeautyEquipPanel() : GearPanel(VIEW_ID_PET_EQUIP_BOX) {}
  void OnCloseEvent() override { OnDestroyEvent(); }

 private:
  void Init() override {
    ReadManifest(ui);
    Follow(ui.equipList, ui.equipLVSV);
    SetBtnClick(ui.keepsakes, {this, [this](int, Ref<Node>) { OpenPanel(SeeKeepsakes{.ally = currentBeauty}); }});
  }
  void OnStart() override {
    const auto given = Given<EquipAlly>();
    currentBeauty = given.ally;
    selectIndex = given.place.value_or(1);
    if (!Companion(currentBeauty)) return;
    GearPanel::OnStart();
    ShowCompanion(ui.image, currentBeauty->ConfigID(), uiName);
  }
  void OnClose() override { ClearRenderTexture(); }

  int PlaceOf(int equipment) const override { return GetEquipPos<BeautyEquipType>(equipment); }
  void Sort(std::vector<Ref<NetObject>>& pieces) override {  // the wanted ones first, the latest of them at the head
    auto others =
        std::ranges::stable_partition(pieces, [&](auto& piece) { return PlaceOf(piece->ConfigID()) == selectIndex; });
    std::reverse(pieces.begin(), others.begin());
  }

  int Cells() const override {
    const Ref<NetView> bag = NetObjectManager::GetView(VIEW_ID_EQUIP_BAG);
    return bag ? bag->Capacity() : 0;
  }
  bool Compares() const override { return false; }

  void ClickShowBagEquipInfo(int, Ref<Node> cell) { TapInBag(cell); }
  void ClickShowWearEquipInfo(int, Ref<Node> place) { TapWorn(place); }
  void Offer(const Ref<NetObject>& piece) override {
    TipsUtil::ShowTipsByOneCallback(piece, BUTTON_CONTENT::Wear, {this, [this, piece] {
      if (BagRequests::PlaceOf(piece) > 0) Ask<DressCompanion>(piece);
      ClosePanel("EquipContrastPanel");
    }});
  }
  void OfferToTakeOff(const Ref<NetObject>& piece) override {
    TipsUtil::ShowTipsByOneCallback(piece, BUTTON_CONTENT::Unload, {this, [this, piece] {
      const int place = PlaceOf(piece->ConfigID());
      if (Worn(place) == piece) Ask<UndressCompanion>(place);
    }});
  }
  template <IsCommand Command>
  void Ask(const auto& which) const {
    const Companion ally(currentBeauty);
    if (ally.Slot() < 0) return GameItemUtil::ShowSystemMessageByLanguage("companion_not_met");
    Send(Command{ally.View(), ally.Slot(), which});
  }
};
REGISTER(BeautyEquipPanel);
