#include <gtest/gtest.h>

#include "platform/text/text.h"
#include "platform/widgets/image.h"
#include "tests/trace.h"
#include "ui/lists/loop_view_pool.h"
#include "ui/panels/ui_base.h"

struct LampPanelManifest {
  WIDGET(Text, title);
  WIDGET(Image, frame);
  WIDGETS(Text, lines);
};
class LampPanel : public UIBase {
 public:
  LampPanelManifest ui;
  std::function<void()> atStart;
  void Init() override { trace += "init ", ReadManifest(ui); }
  void OnStart() override {
    trace += "start" + Data().GetValueToString(0) + " ";
    if (atStart) std::exchange(atStart, nullptr)();
  }
  void Register() override { trace += "register ", Listen(GameEventTypes::ClickWidget, {this, &LampPanel::OnClick}); }
  void UnRegister() override { trace += "unregister "; }
  void OnClose() override { trace += "close "; }
  void Destroy() override { trace += "destroy "; }
  void OnClick(GameEventTypes, QuickVarList&) { trace += "click "; }
};
REGISTER(LampPanel);

struct PanelTest : testing::Test {
  PanelTest() { trace.clear(); }
  ~PanelTest() override { ManifestScope::Forget(), Scene::Stop(); }
  static Ref<LampPanel> Panel() {
    Ref<LampPanel> panel = Scene::Add("LampPanel")->Add<LampPanel>();
    Scene::AddRect("Title", Scene::AddRect("Top", panel->node))->Add<Text>();
    panel->panelData = R"({"title": {"path": "Top/Title", "name": "Text"}, "frame": {"path": "Top/Title", "name": "Text"},
        "lines": [{"path": "Top/Title", "name": "Text"}, {"path": "Gone", "name": "Text"}], "other": 5})";
    return panel;
  }
};

TEST_F(PanelTest, WidgetsAreBoundByNameAndWhatDoesNotFitIsNone) {
  Ref<LampPanel> panel = Panel();
  panel->Initialization(nullptr);
  EXPECT_EQ(panel->ui.title, panel->node->Find("Top/Title")->Get<Text>());
  EXPECT_EQ(panel->ui.frame, nullptr);
  ASSERT_EQ(panel->ui.lines.size(), 2u);
  EXPECT_EQ(panel->ui.lines[0], panel->ui.title);
  EXPECT_EQ(panel->ui.lines[1], nullptr);

  std::string offers;
  for (auto& widget : FindClass("LampPanel")->Declared().widgets) offers += std::string(widget.kind) + " " + std::string(widget.name) + " ";
  EXPECT_EQ(offers, "Text title Image frame Text lines ");
}

TEST_F(PanelTest, EveryOpeningRegistersOnce) {
  Ref<LampPanel> panel = Panel();
  auto click = [] { GameEventManager::RaiseEvent(GameEventTypes::ClickWidget); };
  panel->Initialization(nullptr);
  panel->UIClose();
  click();  // a closed panel goes on hearing
  panel->atStart = [&] { panel->Refresh(nullptr); };
  panel->Refresh(nullptr);
  click();
  Scene::DestroyNow(panel->node);
  click();
  EXPECT_EQ(trace, "init start register close click unregister start unregister start register click unregister destroy ");
}
