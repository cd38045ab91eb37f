#include <gtest/gtest.h>

#include "platform/text/text.h"
#include "platform/widgets/image.h"
#include "tests/trace.h"
#include "ui/lists/loop_view_pool.h"
#include "ui/panels/ui_base.h"

struct ShelfPanelManifest {
  WIDGET(Text, title);
  WIDGET(Image, frame);
  WIDGETS(Text, lines);
};
class ShelfPanel : public UIBase {
 public:
  ShelfPanelManifest ui;
  std::function<void()> atStart;
  void Init() override { ReadManifest(ui); }
  void OnStart() override {
    if (atStart) std::exchange(atStart, nullptr)();
  }
  void Register() override {
    Listen(GameEventTypes::ClickWidget, {this, &ShelfPanel::OnClick});
    Listen(GameEventTypes::ClickWidget, {this, &ShelfPanel::OnClickShown});
  }
  void OnClick(GameEventTypes, QuickVarList&) { trace += "click "; }
  void OnClickShown(GameEventTypes, QuickVarList&) { trace += "shown "; }
};
REGISTER(ShelfPanel);

struct PanelTest : testing::Test {
  PanelTest() { trace.clear(); }
  ~PanelTest() override {
    ManifestScope::Forget();
    Scene::Stop();
  }
  static Ref<ShelfPanel> Panel() {
    Ref<ShelfPanel> panel = Scene::Add("ShelfPanel")->Add<ShelfPanel>();
    Scene::AddRect("Title", Scene::AddRect("Top", panel->node))->Add<Text>();
    panel->panelData =
        R"({"title": {"path": "Top/Title", "name": "Text"}, "frame": {"path": "Top/Title", "name": "Text"},
        "lines": [{"path": "Top", "name": "Rect"}, {"path": "Gone", "name": "Text"}], "other": 5})";
    return panel;
  }
};

TEST_F(PanelTest, WidgetsAreBoundByNameAndWhatDoesNotFitIsNone) {
  Ref<ShelfPanel> panel = Panel();
  panel->Refresh();
  EXPECT_EQ(panel->ui.title, panel->node->Find("Top/Title")->Get<Text>());
  EXPECT_EQ(panel->ui.frame, nullptr);
  ASSERT_EQ(panel->ui.lines.size(), 2u);
  EXPECT_EQ(panel->ui.lines[0], panel->ui.title);
  EXPECT_EQ(panel->ui.lines[1], nullptr);

  std::string offers;
  for (auto& widget : FindClass("ShelfPanel")->Declared().widgets)
    offers += std::string(widget.kind) + " " + std::string(widget.name) + " ";
  EXPECT_EQ(offers, "Text title Image frame Text lines ");
}

TEST_F(PanelTest, EveryOpeningRegistersOnceAndClosedPanelsGoOnHearing) {
  Ref<ShelfPanel> panel = Panel();
  auto click = [] {
    GameEventManager::RaiseEvent(GameEventTypes::ClickWidget);
    return Trace();
  };
  panel->Refresh();
  EXPECT_EQ(click(), "click shown ");
  panel->node->SetActive(false);
  EXPECT_EQ(click(), "click shown ");
  panel->node->SetActive(true);
  panel->atStart = [&] { panel->Refresh(); };  // refreshes again while it opens
  panel->Refresh();
  EXPECT_EQ(click(), "click shown ");
  Scene::DestroyNow(panel->node);
  EXPECT_EQ(click(), "");
}
