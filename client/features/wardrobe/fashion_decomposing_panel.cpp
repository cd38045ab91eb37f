#include "kits/treasures/dissolve_panel.h"
#include "kits/wardrobe/fashion.h"
#include "records/wardrobe.h"
#include "tables/wardrobe.h"

struct FashionDecomposingPanelManifest {
  WIDGET(Text, fashionValue);
};

// Silk, patterns and pieces that the wardrobe has no more use for turn into taste.
class FashionDecomposingPanel : public DissolvePanel {
 public:
  FashionDecomposingPanel() : DissolvePanel(VIEW_ID_EQUIP_BAG) {}

 private:
  FashionDecomposingPanelManifest ui;

  void Init() override {
    DissolvePanel::Init();
    ReadManifest(ui);
    SetActive(dissolving().worth->node->Child(0), false);  // taste is no thing
  }
  void Resolve(BagChoice& choice) override { choice.Send<ResolveFashions>(); }
  bool Offers(const Thing& thing) const override { return Fashion::MayResolve(thing); }
  static int TasteOf(const Thing& thing) { return FindPiece(thing->ConfigID())->FashionExp; }
  Things WorthOf(const Thing&) const override { return {}; }
  void ShowWorth(const std::vector<Thing>& chosen) override {
    int sum = 0;
    for (const Thing& thing : chosen) sum += TasteOf(thing);
    SetLanguageTextFormat(ui.fashionValue, "fashion_taste", {sum});
  }
  std::string NoteOf(const Thing& thing) const override {
    return GameItemUtil::GetLanguageThenFormat("fashion_taste", {TasteOf(thing)});
  }
  void OnSent() override { Close(); }
};
REGISTER(FashionDecomposingPanel);
