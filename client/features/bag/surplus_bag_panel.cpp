#include "net/network_manager.h"
#include "ui/bindings/view_binding.h"
#include "ui/items/item_slot.h"
#include "ui/panel.h"

class TemporarilyBackItemCell : public LoopViewPoolCell {};
REGISTER(TemporarilyBackItemCell);

struct TemporarilyBackpackPanelManifest {
  WIDGET(TriggerListener, m_exit_button);
  WIDGET(TriggerListener, m_extract_button);
  WIDGET(LoopVerticalScrollView, ScrollView, TemporarilyBackItemCell);
};

// What did not fit into the bag. The player takes all of it or one thing after the other; with the last one
// the panel closes.
class TemporarilyBackpackPanel : public UIBase {
  HANDLER(DoExtractOne);  // for the button of each place
  TemporarilyBackpackPanelManifest ui;
  Ref<NetView> surplus = NetObjectManager::GetView(VIEW_ID_SURPLUS_BAG);
  Ref<ViewBinding> places;

  void Init() override {
    ReadManifest(ui);
    SetBtnClick(ui.m_exit_button, {this, [this](int, Ref<Node>) { Leave(); }});
    SetBtnClick(ui.m_extract_button, {this, &TemporarilyBackpackPanel::DoExtract});
    places = New<ViewBinding>(ui.ScrollView, surplus, ViewBindingCallback{this, &TemporarilyBackpackPanel::ShowPlace});
  }
  void OnStart() override {
    ui.ScrollView->Resume(surplus->Capacity());
    SetGrey(ui.m_extract_button, surplus->ChildCount() == 0);
  }
  void Register() override { Listen(surplus, {this, &TemporarilyBackpackPanel::OnChanged}); }

  void ShowPlace(Ref<LoopViewPoolCell> cell, int, Ref<NetObject> thing) { ShowItem(cell, thing); }

  void DoExtract(int, Ref<Node>) {
    Ref<NetView> bag = NetObjectManager::GetView(VIEW_ID_EQUIP_BAG);
    if (bag->ChildCount() == bag->Capacity()) return GameItemUtil::ShowSystemMessageByLanguage("system_91000099");
    NetworkManager::SendCustom(CLIENT_CUSTOMMSG_GET_SURPLUS_BAG);
  }
  void DoExtractOne(int, Ref<Node> button) {
    const int slot = ui.ScrollView->GetIndex(button) + 1;
    if (surplus->GetViewObject(slot)) NetworkManager::SendCustom(CLIENT_CUSTOMMSG_GET_SURPLUS_BAG_ONE_PART, {slot});
  }

  void OnChanged(Ref<NetView>, NetViewChangeTypes, int, int, Ref<NetObject>) {
    if (surplus->ChildCount() == 0 && PanelManager::IsOpen(uiName)) Leave();
  }
  void Leave() {
    Close();
    NetworkManager::SendCustom(CLIENT_CUSTOMMSG_ARANGEITEM, {int(VIEW_ID_SURPLUS_BAG), 1, surplus->Capacity()});
  }
};
REGISTER(TemporarilyBackpackPanel);
