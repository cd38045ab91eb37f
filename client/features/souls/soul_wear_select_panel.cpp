#include "features/souls/worn_souls.h"
#include "kits/treasures/choice_panel.h"
#include "tables/named.h"

// The souls that may go into a place of the soul box.
class SoulWearSelectPanel : public TreasureChoicePanel {
 public:
  SoulWearSelectPanel() : TreasureChoicePanel(VIEW_ID_SOUL_BAG, VIEW_ID_SOUL_BOX) {}

 private:
  static Row<SoulMainCfg> SoulOf(const Treasure& soul) {
    return ConfigManager::Get<SoulMainCfgLoader>()->GetConfig(soul->ConfigID());
  }
  bool Fits(const Treasure& soul, int place) const override {
    auto row = SoulOf(soul);
    return row && row->Type != Named::Powder && (row->MSType == lifeStar) == (place == LIFE_STAR_POS);
  }
  bool IsOpen(int place) const override {
    if (IsSoulPlaceOpen(place)) return true;
    GameItemUtil::ShowSystemMessageByLanguage("soul_place_opens", {SoulPlaceOpensAt(place)});
    return false;
  }
  int OrderOf(const Treasure& soul) const override { return soul->ConfigID(); }
  bool IsKindWorn(const Treasure& soul, int) const override { return ::IsKindWorn(SoulOf(soul)->MSType); }
};
REGISTER(SoulWearSelectPanel);
