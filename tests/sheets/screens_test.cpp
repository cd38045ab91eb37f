#include "tests/sheets/screens.h"

#include "platform/text/text.h"

struct ErrandPanelManifest {
  WIDGET(Text, story);
};
class ErrandPanel : public UIBase {
 public:
  ErrandPanelManifest ui;
  void Init() override { ReadManifest(ui); }
};
REGISTER(ErrandPanel);

TEST_F(ScreensTest, OpenWithTheirWidgetsAndClose) {
  Open(1280, 720);
  auto panel = PanelManager::OpenPanel<ErrandPanel>("ErrandPanel");
  ASSERT_TRUE(panel);
  Take("errands");
  ASSERT_TRUE(panel->ui.story);
  EXPECT_EQ(panel->ui.story->text.Get(), "The evening boat has not come back.");
  ScreenTest::Tap({1756, 964});
  EXPECT_FALSE(PanelManager::IsOpen("ErrandPanel"));
}
