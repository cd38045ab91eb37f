#include "features/souls/worn_souls.h"
#include "kits/treasures/dissolve_panel.h"
#include "platform/text/dropdown.h"
#include "platform/widgets/toggle.h"
#include "properties/souls.h"
#include "records/souls.h"
#include "tables/named.h"

struct SoulResolvePanelManifest {
  WIDGET(Toggle, m_auto_toggle);
  WIDGET(Dropdown, m_Dropdown);  // up to which quality
};

// Plain souls part all at once, and from now on by themselves if the player likes. The server keeps both settings.
class SoulResolvePanel : public DissolvePanel {
  HANDLER(ClickDropDown);

 public:
  SoulResolvePanel() : DissolvePanel(VIEW_ID_SOUL_BAG) {}

 private:
  SoulResolvePanelManifest ui;
  static int MostColor() { return MainPlayer()->Get(prop::AutoResolveSoulMaxColor); }

  void Init() override {
    DissolvePanel::Init();
    ReadManifest(ui);
    ui.m_auto_toggle->changed.Add({this, [](bool on) {
      if (on != (MainPlayer()->Get(prop::AutoResolveSoul) > 0)) Send(SwitchSoulResolving());
    }});
  }
  void OnStart() override {
    ShowSettings();
    DissolvePanel::OnStart();
  }
  void Register() override {
    Listen(MainPlayer(), prop::AutoResolveSoul, {this, &SoulResolvePanel::ShowSettings});
    Listen(MainPlayer(), prop::AutoResolveSoulMaxColor, {this, [this] {
      ShowSettings();
      DissolvePanel::OnStart();
    }});
  }
  void ShowSettings() {
    ui.m_auto_toggle->SetSilently(MainPlayer()->Get(prop::AutoResolveSoul) > 0);
    std::vector<std::string> names;
    for (int colour = 1; colour <= 4; ++colour)
      names.push_back(GetLanguageText("Decompose_1" + std::to_string(colour)));
    ui.m_Dropdown->options = names;
    ui.m_Dropdown->SetSilently(std::max(0, MostColor() - 1));
  }
  void ClickDropDown(int, Ref<Node>) {
    if (const int colour = ui.m_Dropdown->value + 1; colour != MostColor()) Send(ResolveSoulsUpTo{colour});
  }

  static Row<SoulMainCfg> SoulOf(const Thing& thing) {
    return ConfigManager::Get<SoulMainCfgLoader>()->GetConfig(thing->ConfigID());
  }
  void Resolve(BagChoice& choice) override { choice.Send<ResolveSouls>(); }
  bool Offers(const Thing& thing) const override {
    auto soul = SoulOf(thing);
    return soul && (soul->Type == Named::Powder || (soul->AddProp1 == 0 && soul->Color <= MostColor()));
  }
  Things WorthOf(const Thing& thing) const override {
    auto soul = SoulOf(thing);
    const int amount = soul->Type == Named::Powder ? std::max(1, thing->Get(prop::Amount)) : 1;
    return {{CapitalType(soul->DecomposeCapitalType), int64_t(soul->DecomposeValue) * amount},
        {CapitalType(soul->UpCapitalType), thing->Get(prop::UpgradeCoin)}};
  }
  bool AsksFor(const Thing& thing) const override { return thing->Get(prop::Color) >= 3; }
  void OnSent() override { Close(); }
};
REGISTER(SoulResolvePanel);
