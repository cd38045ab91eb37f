#pragma once  // To raise a worn treasure by a level for money: RaisePanel, the part raising
#include "tables/property_texts.h"
#include "ui/panel.h"

struct RaisingManifest {
  WIDGET(Rect, treasure);          // its slot
  WIDGET(Text, treasureName);
  WIDGET(Rect, gains);             // lines: what it gives, and what the next level makes of that
  WIDGET(Rect, price);
  WIDGET(Text, cost);
  WIDGET(SImage, currency);
  WIDGET(Text, highest);           // instead of the price at the top
  WIDGET(TriggerListener, raise);
  WIDGET(Rect, effect);
};

// Base of the screens on which a worn treasure gets its next level for money: the part `raising`. A screen says what
// the level takes and gives, and shows its treasure when it is chosen and when the server answers.
class RaisePanel : public UIBase {
 protected:
  struct Level {
    int highest = 0, currency = 0;
    std::string cost;               // a formula over "Level"
    std::vector<std::string> more;  // for each line of what it gives, at the next level
    int effect = 0;                 // that plays when it has risen
  };
  virtual Level LevelOf(const Ref<NetObject>& treasure) const = 0;
  template <class Formulas>
  static Level LevelOf(const auto& row) {  // a rune or a soul
    constexpr int rises = 8000064;
    auto more = row ? ConfigManager::Get<Formulas>()->GetConfig(row->FormulaID) : nullptr;
    return more ? Level{row->MaxLevel, row->UpCapitalType, row->UpgradeExp, more->UpgradeAddProp(), rises} : Level();
  }
  virtual std::vector<GameItemUtil::Gain> GainsOf(const Ref<NetObject>& treasure) const {
    return GameItemUtil::GainsOf(treasure);
  }

  void Init() override { ReadManifest(raising_); }
  virtual void Ask() = 0;  // the server, for the next level
  virtual void TellLack(int /*currency*/) {}
  void OnRisen();          // it has answered
  void ShowTreasure(const Ref<NetObject>& treasure);
  Ref<NetObject> treasure;

 private:
  RaisingManifest raising_;
};
