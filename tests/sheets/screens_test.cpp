#include "tests/sheets/screens.h"

#include "platform/text/text.h"
#include "ui/panel.h"

struct ErrandCellManifest {
  WIDGET(SImage, icon);
  WIDGET(SImage, frame);
  WIDGET(Text, name);
  WIDGET(Text, note);
  WIDGET(Text, level);
  WIDGET(TriggerListener, take);
};
class ErrandCell : public LoopViewPoolCell {
 public:
  ErrandCellManifest ui;
  void Init() override { ReadManifest(ui); }
};
REGISTER(ErrandCell);

struct ErrandPanelManifest {
  WIDGET(Text, story);
  WIDGET(LoopVerticalScrollView, list, ErrandCell);
};
class ErrandPanel : public UIBase {
 public:
  ErrandPanelManifest ui;
  void Init() override {
    ReadManifest(ui);
    ui.list->SetHandler({this, &ErrandPanel::Show});
    GetTargetComponent<TriggerListener>("Tabs/village")->DoSelect();
  }
  void OnStart() override { ui.list->Resume(20); }
  void Show(Ref<LoopViewPoolCell> cell, int index) {
    static const char* rows[][7] = {{"rare", "wood", "The late ferry", "Old Peng · 15 min", "Lv 30", "Take"},
                                    {"fine", "herbs", "Pine resin for the lamps", "Aunt Hua · 8 min", "Lv 28", "Taken"},
                                    {"rare", "tied scroll", "A letter north", "Post house · 20 min", "Lv 32", "Take"},
                                    {"storied", "wolf", "Shadow at the well", "Headman Luo · 25 min", "Lv 36", "Look"},
                                    {"plain", "bread", "Bread for the watch", "Baker Shi · 5 min", "Lv 20", "Take"},
                                    {"fine", "thread", "Mend the weir", "Old Peng · 12 min", "Lv 30", "Take"}};
    auto& widgets = cell.As<ErrandCell>()->ui;
    auto& row = rows[index % 6];
    SetPhoto(widgets.frame, "slot_" + std::string(row[0]));
    SetPhoto(widgets.icon, row[1]);
    SetText(widgets.name, row[2]), SetText(widgets.note, row[3]), SetText(widgets.level, row[4]);
    SetCaption(widgets.take, row[5]);
    widgets.take->disabled = index == 1;
  }
};
REGISTER(ErrandPanel);

TEST_F(ScreensTest, OpenWithTheirWidgetsAndClose) {
  Open(1280, 720);
  auto panel = PanelManager::OpenPanel<ErrandPanel>("ErrandPanel");
  ASSERT_TRUE(panel);
  ASSERT_TRUE(panel->ui.story);
  EXPECT_EQ(panel->ui.story->text.Get(), "The evening boat has not come back. Ask Old Peng, then walk the bank to the second bend.");
  ScreenTest::Tap({1756, 964});
  EXPECT_FALSE(PanelManager::IsOpen("ErrandPanel"));
}

TEST_F(ScreensTest, Pictures) {
  for (auto [width, height] : {std::pair(1920, 1080), {1280, 720}, {2436, 1125}, {960, 720}}) {
    Open(width, height);
    for (const char* panel : {"ErrandPanel"}) {
      ASSERT_TRUE(PanelManager::OpenPanel(panel)) << panel;
      Take(panel + ("_" + std::to_string(width)));
      PanelManager::DestroyPanel(panel);
    }
  }
}
