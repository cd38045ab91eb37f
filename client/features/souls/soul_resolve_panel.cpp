#include "features/souls/soul_bag_cell.h"
#include "net/network_manager.h"
#include "platform/text/dropdown.h"
#include "platform/widgets/toggle.h"
#include "properties/souls.h"
#include "records/souls.h"
#include "tables/named.h"
#include "things/things.h"

struct SoulResolvePanelManifest {
  WIDGET(TriggerListener, m_Exit);
  WIDGET(TriggerListener, m_confirm_resolve);
  WIDGET(Toggle, m_auto_toggle);
  WIDGET(Dropdown, m_Dropdown);  // the highest quality to salvage
  WIDGET(Text, m_resolve_get_value);
  WIDGET(Text, m_own_value);
  WIDGET(LoopVerticalScrollView, m_goods_View, SoulBagCell);
};

// Salvages all souls up to a quality, now or automatically from now on. The server stores both settings. A tap excludes
// a soul.
class SoulResolvePanel : public UIBase {
  HANDLER(TriggerClick);

  SoulResolvePanelManifest ui;
  std::vector<SoulAt> souls_;
  std::vector<Ref<NetObject>> kept_;  // souls that the player has excluded; they stay excluded when the bag changes
  int wanted_ = 0;  // the quality that the player has chosen, until the server has stored it; 0: none

  static int MostColor() { return MainPlayer()->Get(prop::AutoResolveSoulMaxColor); }
  static bool PartsAlone() { return MainPlayer()->Get(prop::AutoResolveSoul) > 0; }

  void Init() override {
    ReadManifest(ui);
    SetBtnClick(ui.m_Exit, {this, [this] { Close(); }});
    SetBtnClick(ui.m_confirm_resolve, {this, [this] { Resolve(); }});
    ui.m_goods_View->SetHandler({this, [this](Ref<LoopViewPoolCell> cell, int index) {
      cell.As<SoulBagCell>()->Show(souls_.at(size_t(index)).soul);
    }});
    ui.m_auto_toggle->changed.Add({this, [](bool) { Send(SwitchSoulResolving()); }});
    std::vector<std::string> names;
    for (int colour = 1; colour <= 4; ++colour)
      names.push_back(GetLanguageText("Decompose_1" + std::to_string(colour)));
    ui.m_Dropdown->options = names;
    ui.m_Dropdown->changed.Add({this, [this](int option) {
      Send(ResolveSoulsUpTo{wanted_ = option + 1});
      Collect();
    }});
  }
  void OnStart() override {
    ui.m_goods_View->ClearCells();
    kept_.clear();
    wanted_ = 0;
    ShowSettings();
    ShowOwned();
  }
  void Register() override {
    Listen(VIEW_ID_SOUL_BAG, {this, &SoulResolvePanel::Collect});
    for (const char* setting : {"AutoResolveSoul", "AutoResolveSoulMaxColor"})
      Listen(MainPlayer(), setting, {this, &SoulResolvePanel::ShowSettings});
    Listen(MainPlayer(), prop::SoulCoin, {this, &SoulResolvePanel::ShowOwned});
  }
  void ShowOwned() { SetText(ui.m_own_value, std::to_string(MainPlayer()->GetPropLong(prop::SoulCoin))); }
  void ShowSettings() {  // as the server has stored them, unless the player has chosen another quality since
    if (wanted_ == MostColor()) wanted_ = 0;
    if (wanted_ == 0) ui.m_Dropdown->SetSilently(std::max(0, MostColor() - 1));
    ui.m_auto_toggle->SetSilently(PartsAlone());
    Collect();
  }

  void Collect() {
    const int most = wanted_ > 0 ? wanted_ : MostColor();  // the server may not have stored it yet
    souls_ = SoulsIn(VIEW_ID_SOUL_BAG);
    std::erase_if(souls_, [this, most](const SoulAt& its) {
      if (std::ranges::count(kept_, its.soul) > 0) return true;
      return its.config->Type != Named::Powder && (its.config->AddProp1 != 0 || its.config->Color > most);
    });
    std::ranges::stable_sort(souls_, {},
        [](const SoulAt& its) { return std::tuple(its.config->Type, -its.config->Color, -its.config->ID); });
    ui.m_goods_View->ResumeInPlace(int(souls_.size()));
    // Some souls give another currency. If their row names no currency, it is the souls' own.
    const auto sand = [](int currency, int amount) {
      return currency == 0 || currency == int(CapitalType::SoulSand) ? amount : 0;
    };
    int64_t sum = 0;
    for (const SoulAt& its : souls_) {
      const int64_t each = sand(its.config->DecomposeCapitalType, its.config->DecomposeValue) +
          sand(its.config->UpCapitalType, its.soul->Get(prop::UpgradeCoin));
      sum += its.config->Type == Named::Powder ? each * its.soul->Get(prop::Amount) : each;
    }
    SetText(ui.m_resolve_get_value, "+ " + std::to_string(sum));
  }
  void TriggerClick(int, Ref<Node> cell) {
    const int index = ui.m_goods_View->GetIndex(cell);
    if (index < 0 || index >= int(souls_.size())) return;
    kept_.push_back(souls_[size_t(index)].soul);
    Collect();
  }

  void Resolve() {
    if (souls_.empty()) return;
    ResolveSouls all;
    for (const SoulAt& its : souls_) all.things.emplace_back(its.soul);
    constexpr int good = 3;
    const auto asked =
        std::ranges::find_if(souls_, [](const SoulAt& its) { return its.soul->Get(prop::Color) >= good; });
    if (asked == souls_.end()) Send(all);
    else
      GameItemUtil::CommonMessage({this, [all] { Send(all); }}, {},
          GameItemUtil::GetLanguageThenFormat("system_91000075", {GameItemUtil::GetItemName(asked->soul->ConfigID())}));
    Close();
  }
};
REGISTER(SoulResolvePanel);
