#include "hud/prompts/offer_kind.h"
#include "net/things_in.h"
#include "tables/homes.h"
#include "tables/items.h"

// Things wait that did not fit into his bag.
class BackPackOffer : public OfferKind {
  void Follow() override { Look(); }
  bool IsStillMeant(const Offered&) override { return true; }  // it goes with the last thing there, see below
  // While nothing of it fits, the red point of the bag tells enough.
  bool IsOfNoUseYet(const Offered&) override {
    const auto surplus = ThingsIn(VIEW_ID_SURPLUS_BAG);
    return !surplus.empty() && std::ranges::none_of(surplus, [](auto& thing) { return HasRoom(thing->ConfigID()); });
  }
  static bool HasRoom(int thing) {
    const Ref<NetView> home = NetObjectManager::GetView(HomeOf(thing));
    const auto item = GameItemUtil::GetItemMainCfg(thing);
    if (!home || home->ChildCount() < home->Capacity()) return true;
    return item && item->MaxAmount > 1 && home->CountViewObjectConfigID(thing) % item->MaxAmount > 0;  // beside others
  }
  void Look() {
    const Ref<NetView> surplus = NetObjectManager::GetView(VIEW_ID_SURPLUS_BAG);
    if (surplus && surplus->ChildCount() > 0) Add();
  }

  OPERATION(ShowPlusBackpack);
  void ShowPlusBackpack() { Add(); }
  OPERATION(SurplusBagViewChange);
  void SurplusBagViewChange(Ref<NetView> view, NetViewChangeTypes change) {
    if (change == NetViewChangeTypes::Add) Add();
    else if (change == NetViewChangeTypes::Remove && view && view->ChildCount() == 0) Remove();
  }
  OPERATION(EquipBagViewChange);
  void EquipBagViewChange(Ref<NetView>, NetViewChangeTypes change, int, int, Ref<NetObject> thing) {
    if (thing && change == NetViewChangeTypes::Remove) Look();  // there is room for it now
  }

  void Show(const Offered&, OfferCard& card) override {
    card.Say("normal_ui_01", "Button_tips_11");
    SetPhoto(card.itemFrame, "quality_frame");
    SetActive(card.itemIcon, false);
    SetActive(card.backpackIcon, true);
  }
  void Accept(const Offered&) override { OpenPanel("TemporarilyBackpackPanel"); }
  bool StaysAccepted() override { return true; }
};
REGISTER(BackPackOffer);
