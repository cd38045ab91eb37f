/*
 * Shows the auto-fight settings kept in the player's properties and sends changes to the server.
 * Init fills the widgets from those properties. Switches and pick-up choices are sent as soon as
 * they change, while the two potion limits wait until OnDisable, so that dragging a slider doesn't
 * send a message for each step. The properties hold whole percentages and the sliders fractions;
 * Percent converts back.
 */
#include "behaviour/links/hyperlink_manager.h"
#include "net/network_manager.h"
#include "platform/widgets/toggle.h"
#include "records/settings.h"
#include "tables/picked_up.h"
#include "ui/panel.h"

struct SystemGuajiPanelManifest {
  WIDGET(Slider, hpSlider);
  WIDGET(Slider, mpSlider);
  WIDGET(Text, hpText);
  WIDGET(Text, mpText);
  WIDGET(Text, offlineTime);
  WIDGET(TriggerListener, autoPickup);
  WIDGET(TriggerListener, autoBuy);
  WIDGET(TriggerListener, autoSell);
  WIDGET(TriggerListener, autoRelive);
  WIDGET(TriggerListener, autoEat);
};

// Settings of auto-fight: when it uses potions, and what it picks up, buys and sells. The server stores them, because
// auto-fight goes on while the player is offline.
class SystemGuajiPanel : public UIBase {
  SystemGuajiPanelManifest ui;
  Ref<NetObject> player_ = MainPlayer();

  // The sliders are set silently, so the two change handlers are called by hand to fill in the
  // percentage texts. A stored 45 becomes 0.45 on the slider and "45%" beside it.
  void Init() override {
    ReadManifest(ui);
    ui.hpSlider->SetSilently(float(player_->Get(prop::OffLineHP)) / 100);
    ui.mpSlider->SetSilently(float(player_->Get(prop::OffLineMP)) / 100);
    OnHpSliderChange();
    OnMpSliderChange();
    const std::pair<Ref<TriggerListener>, const char*> switches[] = {{ui.autoPickup, "OffLineAutoPickUP"},
        {ui.autoBuy, "OffLineAutoBuy"}, {ui.autoSell, "OffLineAutoSell"}, {ui.autoRelive, "OffLineAutoRelive"},
        {ui.autoEat, "BeautyAutoEatEquip"}};
    for (auto& [button, property] : switches)
      if (player_->GetPropInt(property) == 1) button->DoSelectDontExcute();
    InitClasses();
  }
  void OnStart() override { ShowOfflineTime(); }
  void Register() override { Listen(player_, prop::OffLineTime, {this, &SystemGuajiPanel::ShowOfflineTime}); }

  // Sends the choices that are on again, so that the server has a row for each.
  void InitClasses() {
    using enum OFFLINE_PICKUP_ENUM;
    // The toggles are found by their position, 1 to 6, so the order of the kinds below must match
    // the order of the nodes. A toggle that isn't found still uses up its number.
    int place = 0;
    for (auto kind : {WHITE_EQUIP, BLUE_EQUIP, DRUG, NECKLACE, GOLD, OTHER}) {
      Ref<Toggle> toggle =
          GetTargetComponent<Toggle>(Format("insignificance/Settings_View/Viewport/Content/shielding/{0}", {++place}));
      if (!toggle) continue;
      // The order matters. The toggle is first turned off without notice, then gets its handler,
      // and then its real state. A choice that is on thus counts as a change and is sent; one that
      // is off sends nothing.
      toggle->SetSilently(false);
      toggle->changed.Add({this, [kind](bool on) { Send(PickUpKinds{{{.id = int(kind), .isOn = on}}}); }});
      toggle->isOn = IsPickedUp(int(kind));
    }
  }
  bool IsPickedUp(int kind) const { return PickUpChoices::Find(player_, kind)->on == 1; }

  void ShowOfflineTime() {
    const int minutes = player_->Get(prop::OffLineTime);
    SetText(ui.offlineTime,
        minutes > 0 ? GameTools::FormatTimeByMinute(minutes) : "0" + GetLanguageText("system_91000065"));
  }

  // ---- handlers for the sheet

  HANDLER(OnAutoPickupSliderChange);
  HANDLER(OnAutoBuySliderChange);
  HANDLER(OnAutoSellSliderChange);
  HANDLER(OnAutoReliveSliderChange);
  HANDLER(OnAutoEatEquipChange);
  void OnAutoPickupSliderChange() { Send(PickUpByItself{ui.autoPickup->Selected()}); }
  void OnAutoBuySliderChange() { Send(BuyByItself{ui.autoBuy->Selected()}); }
  void OnAutoSellSliderChange() { Send(SellByItself{ui.autoSell->Selected()}); }
  void OnAutoReliveSliderChange() { Send(ReviveByItself{ui.autoRelive->Selected()}); }
  void OnAutoEatEquipChange() { Send(FeedAlliesByItself{ui.autoEat->Selected()}); }

  HANDLER(OnHpSliderChange);
  HANDLER(OnMpSliderChange);
  void OnHpSliderChange() { SetText(ui.hpText, std::to_string(Percent(ui.hpSlider)) + "%"); }
  void OnMpSliderChange() { SetText(ui.mpText, std::to_string(Percent(ui.mpSlider)) + "%"); }
  // The small addition makes up for rounding in float: 28.9999 becomes 29.0009 and is cut to 29,
  // not 28. Without it, an untouched slider could differ from the stored value and be sent on
  // leaving.
  static int Percent(const Ref<Slider>& slider) { return int(slider->value * 100 + 0.001f); }

  HANDLER(AddGuaJiTime);
  void AddGuaJiTime() {
    constexpr int toMoreTime = 17000004;
    HyperlinkManager::BeginHyperlink(toMoreTime);
  }

  // ---- the limits for potions, sent when the player leaves the page

  void OnDisable() override {
    // Without widgets there is nothing to read, and without a connection nothing can be sent. Each
    // limit is then sent only if it differs from the player's property.
    if (!ui.hpSlider || !NetworkManager::Existing() || !NetworkManager::Connected()) return;
    const int health = Percent(ui.hpSlider), energy = Percent(ui.mpSlider);
    if (health != player_->Get(prop::OffLineHP)) Send(DrinkBelowHealth{health});
    if (energy != player_->Get(prop::OffLineMP)) Send(DrinkBelowEnergy{energy});
  }
};
REGISTER(SystemGuajiPanel);
