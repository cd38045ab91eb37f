#include "features/runes/runes.h"
#include "kits/treasures/choice_panel.h"
#include "net/things_in.h"
#include "services/open_functions.h"

// Which rune is to be set into a place.
class SelectPublicPanel : public TreasureChoicePanel {
  HANDLER(FindMore);

 public:
  SelectPublicPanel() : TreasureChoicePanel(VIEW_ID_STAMP_BAG, VIEW_ID_STAMP_BOX) {}

 private:
  void OnStart() override {
    TreasureChoicePanel::OnStart();
    ShowCount();
  }
  void Register() override {
    TreasureChoicePanel::Register();
    Listen(VIEW_ID_STAMP_BAG, {this, &SelectPublicPanel::ShowCount});
  }
  void ShowCount() {
    const Ref<NetView> bag = NetObjectManager::GetView(VIEW_ID_STAMP_BAG);
    const int count = int(ThingsIn(VIEW_ID_STAMP_BAG, [](auto& thing) { return bool(RuneOf(thing)); }).size());
    SetLanguageTextFormat(ui.hint, "PanelTextTools_41", {count, bag ? bag->Capacity() : 0});
  }
  bool Fits(const Treasure& rune, int) const override { return RuneOf(rune) && RuneOf(rune)->Type == stampedRune; }
  bool IsKindWorn(const Treasure& rune, int place) const override {
    for (int other = 1; other <= 8; ++other)
      if (auto row = other == place ? nullptr : RuneOf(SetRune(other)); row && (row->MSType & RuneOf(rune)->MSType))
        return true;
    return false;
  }
  std::string GainsOf(const Treasure& rune) const override {
    std::string text;
    constexpr size_t most = 2;
    const auto gains = RuneGains(rune);
    for (size_t i = 0; i < std::min(gains.size(), most); ++i)
      text += (i > 0 ? "      " : "") + gains[i].name + "   +   " + gains[i].amount;
    return text;
  }
  void FindMore() {
    if (ButtonControllerManager::IsButtonUnlock("Fuwenta", true)) {
      OpenPanel("FuwentaPanel");
      Close();
    }
  }
};
REGISTER(SelectPublicPanel);
