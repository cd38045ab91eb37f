/*
 * Gives the growth panel the wings found in the growth box, and marks as going along the pair
 * whose ID the player's "Wing" property holds.
 */
#include "kits/companions/growth_panel.h"
#include "net/network_manager.h"
#include "ui/panel.h"

// Wings that grow. One pair of them may be seen on the player, over those that he wears.
class WingMainPanel : public GrowthPanel {
 public:
  WingMainPanel() : GrowthPanel({VIEW_ID_GROWTH_BOX}, Fed::Nobody) {}

 private:
  void OnStart() override { Choose(0); }
  void Register() override {
    GrowthPanel::Register();
    Listen(MainPlayer(), "Wing", {this, &WingMainPanel::Refresh}, Hears::WhileShown);
  }
  std::vector<Ref<NetObject>> Roster() const override {
    constexpr int ofWings = 3;
    std::vector<Ref<NetObject>> wings;
    if (Ref<NetView> box = NetObjectManager::GetView(VIEW_ID_GROWTH_BOX))
      box->EnumerateOcuppied([&](int, const Ref<NetObject>& thing) { if (const Companion each(thing); each && each.model->NPCType == ofWings) wings.push_back(thing); return true; });
    return wings;
  }
  bool GoesAlong(const Companion& wings) const override { return MainPlayer()->GetPropInt("Wing") == wings.model->ID; }
  // Merely asks the server. The mark moves once the "Wing" property changes, which Register
  // listens for; the request names the slot, while GoesAlong compares config IDs.
  void TakeAlong(const Companion& wings) override { NetworkManager::SendCustom(CLIENT_CUSTOMMSG_GROWTH_BATTLE, {wings.Slot()}); }
};
REGISTER(WingMainPanel);
