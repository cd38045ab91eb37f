#include <cmath>

#include "core/config/system_cfg.h"
#include "net/network_manager.h"
#include "records/role.h"
#include "tables/potential.h"
#include "tables/roles.h"
#include "ui/panel.h"

struct RolePotentialPanelManifest {
  WIDGET(Text, strengthText);
  WIDGET(Text, agileText);
  WIDGET(Text, physiqueText);
  WIDGET(Text, intelligenceText);
  WIDGET(Text, propPoint);                              // the player's free points
  // The points still to be distributed; some sheets use one text for both.
  WIDGET(Text, price, "potency_select/residue/price");
  WIDGET(Rect, phyAtk);
  WIDGET(Rect, magicAtk);
  WIDGET(Text, attackAddText);
  WIDGET(Text, lifeAddText);
  WIDGET(Text, defenceAddText);
  WIDGET(Text, attackSpeedAddText);
  WIDGET(Text, hitTargetAddText);
  WIDGET(Text, magicAddText);
  WIDGET(TriggerListener, adviceBtn);
};

// Distributes the player's free points over four values, and shows what they add. The points are spent when the player
// confirms.
class RolePotentialPanel : public UIBase {
  HANDLER(ShowPropertyAddValue);  // for the buttons "plus" and "reduce", whose parent is named after the value
  HANDLER(OnclickEvent);

  RolePotentialPanelManifest ui;
  Ref<NetObject> player_ = MainPlayer();
  TableOf<std::string, Row<RolePropertyConversionCfg>> gains_;
  std::map<std::string, int> points_;  // distributed points, by value
  int totalPoint_ = 0;               // the free points when the panel was opened

  void Init() override {
    ReadManifest(ui);
    SetBtnClick(ui.adviceBtn, {this, [this] { Advise(); }});
  }
  void OnStart() override {
    gains_ = ConfigManager::Get<RolePropertyConversionCfgLoader>()->GetValueForPropId(player_->Get(prop::Prof));
    auto role = ConfigManager::Get<RoleKeyCfgLoader>()->GetConfig(player_->Get(prop::RoleKey));
    SetActive(ui.phyAtk, role && role->AttackType == 0);
    SetActive(ui.magicAtk, role && role->AttackType != 0);
    totalPoint_ = player_->Get(prop::PropPoint);
    Reset();
  }

  void Reset() {
    points_ = {{"Agi", 0}, {"Phy", 0}, {"Str", 0}, {"Wit", 0}};
    Show();
  }
  int Given() const {
    int sum = 0;
    for (auto& [value, count] : points_) sum += count;
    return sum;
  }
  int Left() const { return totalPoint_ - Given(); }

  std::string Attack() const { return player_->Get(prop::Prof) == 2 ? "MagAtk" : "PhyAtk"; }
  void Show() {
    for (auto& [value, field] : {std::pair("Str", ui.strengthText), {"Agi", ui.agileText}, {"Phy", ui.physiqueText},
             {"Wit", ui.intelligenceText}})
      SetText(field, points_[value]);
    SetText(ui.propPoint, totalPoint_);
    SetText(ui.price, Left());

    const float most = GainOf("Max" + Attack());
    SetActive(ui.attackAddText, most > 0);
    SetTextFormat(
        ui.attackAddText, "+{0}-{1}", {int(std::nearbyint(GainOf("Min" + Attack()))), int(std::nearbyint(most))});
    ShowGain(ui.lifeAddText, "MaxHP", "+{0:F0}");
    ShowGain(ui.defenceAddText, "Def", "+{0:F0}");
    ShowGain(ui.attackSpeedAddText, "AtkSpeed", "+{0:F1}");
    ShowGain(ui.hitTargetAddText, "Hit", "+{0:F0}");
    ShowGain(ui.magicAddText, "MaxMP", "+{0:F0}");
  }
  float GainOf(const std::string& property) const {
    auto row = gains_.Find(property);
    auto given = row ? points_.find((*row)->Base) : points_.end();
    return given == points_.end() ? 0 : (*row)->Mul * float(given->second);
  }
  void ShowGain(const Ref<Text>& text, const std::string& property, const std::string& format) {
    const float gain = GainOf(property);
    SetActive(text, gain > 0);
    SetTextFormat(text, format, {gain});
  }

  void ShowPropertyAddValue(int, Ref<Node> button) {
    auto value = FindAround(points_, button);
    if (value == points_.end()) return;
    if (button->name == "plus" && Left() > 0) ++value->second;
    if (button->name == "reduce" && value->second > 0) --value->second;
    Show();
  }

  // Distributes the free points by the pattern of the player's profession. For example, 2110 gives two to strength, one
  // to agility and one to intelligence in each round. Larger shares come first.
  void Advise() {
    const int pattern = ParseInt(SystemValue("Automatically_add", Format("prof{0}", {player_->Get(prop::Prof)})));
    std::array<std::pair<const char*, int>, 4> shares{
        {{"Str", pattern / 1000}, {"Agi", pattern % 1000 / 100}, {"Wit", pattern % 100 / 10}, {"Phy", pattern % 10}}};
    std::ranges::stable_sort(shares, std::greater(), &std::pair<const char*, int>::second);
    if (shares[0].second <= 0) return;
    while (Left() > 0)
      for (auto& [value, share] : shares) points_[value] += std::clamp(share, 0, std::max(0, Left()));
    Show();
  }

  void OnclickEvent(int, Ref<Node> button) {
    if (button->name == "Exit") Close();
    else if (button->name == "reset") Reset();
    else if (button->name == "confirm") Confirm();
  }
  void Confirm() {
    if (Given() < 1 || player_->Get(prop::PropPoint) < Given())
      return GameItemUtil::ShowSystemMessageByLanguage("system_91000027");
    SpendPoints request;
    for (auto& [value, count] : points_)
      if (count > 0) request.points.push_back({value + "Add", count});
    Send(request);
    Close();
  }
};
REGISTER(RolePotentialPanel);
