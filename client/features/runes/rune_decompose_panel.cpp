#include "features/runes/runes.h"
#include "kits/treasures/dissolve_panel.h"
#include "platform/widgets/toggle.h"
#include "records/runes.h"
#include "ui/effects/ui_effect.h"

struct RuneDecomposePanelManifest {
  WIDGET(Toggle, m_quality1);
  WIDGET(Toggle, m_quality2);
  WIDGET(Toggle, m_quality3);
  WIDGET(Toggle, m_quality4);
};

// Runes turn into coins that others grow with. Chips go at once; which runes are chosen say their colours, and whoever
// wants to part with the best has to choose them himself.
class RuneDecomposePanel : public DissolvePanel {
 public:
  RuneDecomposePanel() : DissolvePanel(VIEW_ID_STAMP_BAG) {}

 private:
  RuneDecomposePanelManifest ui;
  std::array<Ref<Toggle>, 4> qualities;
  std::vector<Ref<Node>> leaving;  // cells

  void Init() override {
    DissolvePanel::Init();
    ReadManifest(ui);
    qualities = {ui.m_quality1, ui.m_quality2, ui.m_quality3, ui.m_quality4};
    for (auto& quality : qualities) quality->changed.Add({this, [this](bool) { ChooseAgain(); }});
  }
  void OnStart() override {
    for (int quality = 1; quality <= 4; ++quality) qualities[size_t(quality - 1)]->SetSilently(quality <= 2);
    DissolvePanel::OnStart();
    constexpr int begins = 8000045;
    PlayUIEffect(begins, dissolving().effect, SortTypeEnum::FRONT, true);
  }
  // Once the server has done it, each that is seen goes up in light, a frame after the other, and then the list is new.
  void Resolve(BagChoice& choice) override {
    leaving.clear();
    for (int i = 0; i < int(choice.Offered().size()); ++i)
      if (Ref<Node> cell = choice.Has(i) ? dissolving().goods->GetRect(i) : nullptr) leaving.push_back(cell);
    choice.Send<ResolveRunes>();
  }
  void Register() override {
    Listen<RunesResolved>({this, [this] {
      if (node->IsActive()) StartRoutine(GoUp(), "go up");
    }});
  }
  Routine GoUp() {
    constexpr int goes = 8000049, resolved = 8000050;
    for (const Ref<Node>& cell : std::exchange(leaving, {})) {
      PlayUIEffect(goes, {cell, "item"}, SortTypeEnum::FRONT, true);
      co_await NextFrame();
    }
    PlayUIEffect(resolved, dissolving().effect, SortTypeEnum::FRONT, true);
  }

  bool Offers(const Thing& thing) const override { return bool(RuneOf(thing)); }
  bool Chooses(const Thing& thing) const override {
    auto row = RuneOf(thing);
    return row->Type != stampedRune || (row->Color >= 1 && row->Color <= 4 && qualities[size_t(row->Color - 1)]->isOn);
  }
  Things WorthOf(const Thing& thing) const override {
    auto row = RuneOf(thing);
    return {{CapitalType(row->DecomposeCapitalType),
        thing->Get(prop::UpgradeCoin) + int64_t(row->DecomposeValue) * std::max(1, thing->Get(prop::Amount))}};
  }
};
REGISTER(RuneDecomposePanel);
