#include "figures/show_models.h"
#include "kits/companions/growth_panel.h"
#include "net/network_manager.h"
#include "net/things_in.h"
#include "records/companions.h"
#include "ui/panel.h"

// Wings that grow with the player. One pair of them is seen on him.
class WingMainPanel : public GrowthPanel {
 public:
  WingMainPanel() : GrowthPanel({VIEW_ID_GROWTH_BOX}, Fed::Nobody) {}

 private:
  void OnStart() override { Choose(0); }
  void Register() override {
    GrowthPanel::Register();
    Listen(MainPlayer(), prop::Wing, {this, [this] { Refresh(); }});
  }

  std::vector<Ref<NetObject>> Roster() const override {
    constexpr int wings = 3;
    return ThingsIn(VIEW_ID_GROWTH_BOX, [](auto& thing) {
      const Companion its(thing);
      return its && its.model->NPCType == wings;
    });
  }
  void ShowMore(const Companion& wings) override {
    if (!wings.IsActive()) SetCaption(ui.button_litre, GetLanguageText("wings_get"));
    SetActive(ui.button_combat, wings.IsActive());
    SetActive(ui.combating, false);
    SetCaption(ui.button_combat, GetLanguageText(GoesAlong(wings) ? "wings_take_off" : "wings_wear"));
  }
  void ShowFigure(const Companion& wings) override { ShowWing(ui.RawImage, wings.model->ID, uiName); }
  bool GoesAlong(const Companion& wings) const override { return MainPlayer()->Get(prop::Wing) == wings.model->ID; }
  void TakeAlong(const Companion& wings) override { Send(BringCompanion{wings.Slot()}); }
};
REGISTER(WingMainPanel);
