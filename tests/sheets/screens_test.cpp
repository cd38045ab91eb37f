#include <cstdlib>

#include "tests/sheets/judge.h"

#include "figures/render_rotation.h"
#include "platform/text/dropdown.h"
#include "platform/text/input_field.h"
#include "platform/widgets/toggle.h"
#include "ui/look/book_frame.h"
#include "ui/panel.h"
#include "ui/widgets/node_looks.h"

struct ErrandCellManifest {
  WIDGET(SImage, icon);
  WIDGET(SImage, frame);
  WIDGET(SImage, ground);
  WIDGET(Text, name);
  WIDGET(Text, note);
  WIDGET(Text, level);
  WIDGET(TriggerListener, take);
};
class ErrandCell : public CellOf<ErrandCellManifest> {};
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
    static const char* rows[][7] = {{"3", "wood", "The late ferry", "Old Peng · 15 min", "Lv 30", "Take"},
        {"2", "herbs", "Pine resin for the lamps", "Aunt Hua · 8 min", "Lv 28", "Taken"},
        {"3", "tied scroll", "A letter north", "Post house · 20 min", "Lv 32", "Take"},
        {"4", "wolf", "Shadow at the well", "Headman Luo · 25 min", "Lv 36", "Look"},
        {"1", "bread", "Bread for the watch", "Baker Shi · 5 min", "Lv 20", "Take"},
        {"2", "thread", "Mend the weir", "Old Peng · 12 min", "Lv 30", "Take"}};
    auto& widgets = cell.As<ErrandCell>()->ui;
    auto& row = rows[index % 6];
    SetPhoto(widgets.frame, "quality_" + std::string(row[0]));
    SetPhoto(widgets.ground, "quality_bg_" + std::string(row[0]));
    SetPhoto(widgets.icon, row[1]);
    SetText(widgets.name, row[2]);
    SetText(widgets.note, row[3]);
    SetText(widgets.level, row[4]);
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
  EXPECT_EQ(panel->ui.story->text.Get(),
      "The evening boat has not come back. Ask Old Peng, then walk the bank to the second bend.");
  Frame(30);
  ScreenTest::Tap({1756, 964});
  EXPECT_FALSE(PanelManager::IsOpen("ErrandPanel"));
}

class NotePanel : public UIBase {};
REGISTER(NotePanel);

TEST_F(ScreensTest, ShortBooksAreAsWideAsTheySayAndHaveRoomForTheirTabs) {
  for (auto [width, height, bookWidth] : {std::tuple(1280, 720, 1500.0f), {1024, 768, 1344.0f}}) {
    Open(width, height);
    Ref<UIBase> panel = PanelManager::OpenPanel("NotePanel");
    Frame(30);
    const Ref<BookFrame> book = panel->node->GetBelow<BookFrame>();
    const Rect& cover = *book->cover->GetRect();
    EXPECT_NEAR(cover.Width(), bookWidth, 1) << width << "x" << height;
    EXPECT_LT(cover.Height(), 700);
    const Ref<Node> last = book->tabs->FindChild("four");
    EXPECT_GT(last->ToWorld({0, last->GetRect()->Area().y, 0}).y, cover.node->ToWorld({0, cover.Area().y, 0}).y);
  }
}

struct PlainPanelManifest {
  WIDGET(TriggerListener, leave);
  WIDGET(Rect, call);
  WIDGET(Rect, picture_row);
  WIDGET(Text, note);
  WIDGET(Rect, pattern);
  WIDGET(Rect, copies);
};
class PlainPanel : public UIBase {
 public:
  PlainPanelManifest ui;
  int calls = 0;
  void Init() override {
    ReadManifest(ui);
    SetBtnClick(ui.leave, {this, [this] { Close(); }});
    SetBtnClick(ui.call, {this, [this] { ++calls; }});
    TriggerListener::Get(ui.picture_row->node)->AddListener(PointerKind::Click, {this, [this] { calls += 10; }});
  }
};
REGISTER(PlainPanel);

TEST_F(ScreensTest, WhatTheClassTapsIsAButtonWhateverTheSheetPutsThere) {
  Open(1280, 720);
  auto panel = PanelManager::OpenPanel<PlainPanel>("PlainPanel");
  Frame(2);
  ScreenTest::Tap({450, 150});
  EXPECT_EQ(panel->calls, 1);
  ScreenTest::Tap({850, 150});
  EXPECT_EQ(panel->calls, 11);
  ScreenTest::Tap({150, 150});
  EXPECT_FALSE(PanelManager::IsOpen("PlainPanel"));
}

struct ShelfPanelManifest {
  WIDGET(Rect, shelf);
};
class ShelfPanel : public UIBase {
 public:
  HANDLER(Take);
  ShelfPanelManifest ui;
  std::string taken;
  void Init() override { ReadManifest(ui); }
  void Take(int, Ref<Node> pressed) {
    taken += Format("{0} at {1} in {2}, ", {KeyOf(pressed), PlaceInRow(ui.shelf, pressed), pressed->Above()->name});
  }
};
REGISTER(ShelfPanel);

TEST_F(ScreensTest, AButtonBelongsToTheRowAroundItHoweverDeepItStands) {
  Open(1280, 720);
  auto panel = PanelManager::OpenPanel<ShelfPanel>("ShelfPanel");
  for (auto& button : panel->ui.shelf->node->GetAllBelow<TriggerListener>()) Pointers::Click(button->node);
  EXPECT_EQ(panel->taken, "1 at 0 in shelf, 2 at 1 in 2, 3 at 2 in 3, ");
  EXPECT_EQ(panel->ui.shelf->node->FindChild("3"), panel->ui.shelf->node->Find("3"));
  EXPECT_EQ(PlaceInRow(panel->ui.shelf, panel->node), -1);
  EXPECT_EQ(KeyOf(panel), 0);
}

TEST_F(ScreensTest, AWidgetIsHiddenWithAllThatTheSheetCallsSo) {
  Open(1280, 720);
  auto panel = PanelManager::OpenPanel<PlainPanel>("PlainPanel");
  const Ref<Node> ground = panel->node->Find("note");
  ASSERT_NE(ground, Ref<Node>(panel->ui.note->node));
  SetActive(panel->ui.note, false);
  EXPECT_FALSE(ground->IsActiveSelf());
  SetActive(panel->ui.note, true);
  EXPECT_TRUE(panel->ui.note->node->IsActive());
}

TEST_F(ScreensTest, ACopyInAColumnIsAsHighAsItsPattern) {
  Open(1280, 720);
  auto panel = PanelManager::OpenPanel<PlainPanel>("PlainPanel");
  const Refs<Node> rows = ShowCopies(panel->ui.copies->node, panel->ui.pattern->node, 2);
  Frame(2);
  EXPECT_EQ(rows[1]->GetRect()->Height(), 100);
}

// ---- panels without sheets

struct AutoListPanelManifest {
  WIDGET(TriggerListener, tab_village);
  WIDGET(TriggerListener, tab_escort);
  WIDGET(Text, title);
  WIDGET(Text, m_coins);
  WIDGET(LoopVerticalScrollView, list, AutoCell);
  WIDGET(SImage, m_bgPicture);
  WIDGET(Text, m_name);
  WIDGET(Text, m_desc);
  WIDGET(Text, m_level);
  WIDGET(SImage, rewardIcon1);
  WIDGET(SImage, rewardIcon2);
  WIDGET(TriggerListener, m_shareBtn);
  WIDGET(TriggerListener, m_sellBtn);
  WIDGET(TriggerListener, m_startBtn);
  WIDGET(TriggerListener, m_closeBtn);
};
struct AutoCellManifest {
  WIDGET(SImage, icon);
  WIDGET(SImage, frame);
  WIDGET(Text, nameText);
  WIDGET(Text, time);
  WIDGET(Text, level);
  WIDGET(TriggerListener, takeBtn);
};
class AutoCell : public CellOf<AutoCellManifest> {};
REGISTER(AutoCell);
class AutoListPanel : public UIBase {
  AutoListPanelManifest ui;
  void Init() override {
    ReadManifest(ui);
    ui.list->SetHandler({this, [](Ref<LoopViewPoolCell> cell, int index) {
      auto& widgets = cell.As<AutoCell>()->ui;
      SetText(widgets.nameText, "Errand " + std::to_string(index));
      SetText(widgets.time, "15 min");
      SetText(widgets.level, "Lv 30");
    }});
  }
  void OnStart() override { ui.list->Resume(20); }
};
REGISTER(AutoListPanel);

struct AutoFormPanelManifest {
  WIDGET(TriggerListener, tab_hero);
  WIDGET(TriggerListener, tab_comfort);
  WIDGET(Slider, music);
  WIDGET(Slider, stepsAndBlades);
  WIDGET(Slider, voices);
  WIDGET(Toggle, quietInTheBackground);
  WIDGET(Dropdown, language);
  WIDGET(Toggle, walkToTasks);
  WIDGET(Toggle, shakeWhenHit);
  WIDGET(InputField, greeting);
  WIDGET(Text, homeVillage);
  WIDGET(Slider, expProgress);
};
class AutoFormPanel : public UIBase {
  AutoFormPanelManifest ui;
  void Init() override {
    ReadManifest(ui);
    SetText(ui.homeVillage, "Willow Ford");
    ui.language->options = {"English", "中文"};
    ui.walkToTasks->isOn = true;
    ui.music->value = 0.7f;
    ui.expProgress->value = 0.4f;
  }
  HANDLER(OnClickLogout);
  HANDLER(OnClickReset);
  HANDLER(OnClickSave);
  void OnClickLogout() {}
  void OnClickReset() {}
  void OnClickSave() {}
};
REGISTER(AutoFormPanel);

struct AutoFigurePanelManifest {
  WIDGET(TriggerListener, tab_self);
  WIDGET(TriggerListener, tab_skills);
  WIDGET(RenderRotation, model);
  WIDGET(Text, heroName);
  WIDGET(Text, level);
  WIDGET(Text, health);
  WIDGET(Text, attack);
  WIDGET(Text, guard);
  WIDGET(Text, tips);
  WIDGET(TriggerListener, changeLook);
  WIDGET(TriggerListener, compare);
  WIDGET(TriggerListener, upgrade);
};
class AutoFigurePanel : public UIBase {
  AutoFigurePanelManifest ui;
  void Init() override {
    ReadManifest(ui);
    ui.model->SetRenderObject(nullptr);
    SetText(ui.level, 34);
    SetText(ui.tips, "Next title: cross the river by night ten times.");
  }
};
REGISTER(AutoFigurePanel);

class AutoMenuPanel : public UIBase {
 public:
#define OFFER(name) \
  HANDLER(name);    \
  void name() {}
  OFFER(OnClickHero)
  OFFER(OnClickSkills)
  OFFER(OnClickMounts)
  OFFER(OnClickGuild)
  OFFER(OnClickFriends) OFFER(OnClickTeam) OFFER(OnClickMap) OFFER(OnClickMarket) OFFER(OnClickForge)
      OFFER(OnClickGathering) OFFER(OnClickFishing) OFFER(OnClickTasks) OFFER(OnClickRanking) OFFER(OnClickMail)
          OFFER(OnClickSettings)
};
REGISTER(AutoMenuPanel);

struct AutoQuestionPanelManifest {
  WIDGET(Text, message);
  WIDGET(Text, fare);
  WIDGET(TriggerListener, stayHere);
  WIDGET(TriggerListener, startJourney);
};
class AutoQuestionPanel : public UIBase {
  AutoQuestionPanelManifest ui;
  void Init() override {
    ReadManifest(ui);
    SetText(
        ui.message, "Old Peng rows you to Crane Pass. The crossing takes one hour, and the next boat leaves at dawn.");
    SetText(ui.fare, 120);
  }
};
REGISTER(AutoQuestionPanel);

TEST_F(ScreensTest, NobodyComplainsOfArrangedPanels) {
  for (auto [width, height] : {std::pair(1280, 720), {2436, 1125}, {960, 720}}) {
    Open(width, height);
    for (const char* name : {"SatchelPanel", "CompaniesPanel", "WareTipsPanel", "ParleyPanel", "TemperPanel",
             "GatewayPanel", "LettersPanel", "StallPanel", "SpoilsPanel", "StablePanel", "HearingPanel", "NewsPanel",
             "AutoListPanel", "AutoFormPanel", "AutoFigurePanel", "AutoMenuPanel", "AutoQuestionPanel"}) {
      Ref<UIBase> panel = PanelManager::OpenPanel(name);
      ASSERT_TRUE(panel) << name;
      Frame(2);
      EXPECT_EQ(SampleComplaints(panel->node), "") << name << " at " << width << "x" << height;
      if (std::getenv("PICTURES")) Take(Format("{0}_{1}x{2}", {name, width, height}));  // for people to look at
      PanelManager::DestroyPanel(name);
    }
  }
}
