#include "behaviour/guides/guide_manager.h"

#include "hud/guide/guide_hint.h"
#include "platform/input/input.h"
#include "platform/widgets/canvas.h"
#include "platform/widgets/pointer.h"
#include "platform/widgets/scroll_rect.h"
#include "platform/window/window.h"
#include "tables/guides.h"
#include "tests/combat/fight.h"
#include "ui/panels/panel_manager.h"

TEST(GuideHints, NeverLieOnWhatTheyExplain) {
  const Box2 room{-960, -540, 1920, 1080};
  for (Vec2 size : {Vec2(490, 140), Vec2(96, 96)})
    for (float x = -960; x <= 840; x += 300)
      for (float y = -540; y <= 420; y += 240)
        for (int way = 0; way < 4; ++way) {
          const Box2 target{x, y, 120, 120};
          const Vec2 at = PlaceBeside(room, target, size, GuideWay(way), {0, 0}).center;
          const Vec2 apart = glm::abs(at - Vec2(x + 60, y + 60)) - (size + 120.0f) / 2.0f;
          EXPECT_GE(std::max(apart.x, apart.y), 0) << x << "," << y << " " << way;
          EXPECT_LE(std::abs(at.x) + size.x / 2, 960);
          EXPECT_LE(std::abs(at.y) + size.y / 2, 540);
        }
}

TEST(GuideHints, LeaveTheFigureFreeWhereAnotherSideIs) {
  const Box2 room{-960, -540, 1920, 1080}, tracker{-912, 130, 480, 100}, figure{-95, -200, 190, 500};
  EXPECT_EQ(PlaceBeside(room, tracker, {490, 160}, GuideWay::Left, {0, 0}).way, GuideWay::Left);
  const GuidePlace below = PlaceBeside(room, tracker, {490, 160}, GuideWay::Left, {0, 0}, std::array{figure});
  EXPECT_EQ(below.way, GuideWay::Up);
  EXPECT_LT(below.center.y + 80, tracker.y);
  const Box2 whole{-960, -540, 1920, 1080};  // no side is free of it
  EXPECT_EQ(
      PlaceBeside(room, tracker, {490, 160}, GuideWay::Left, {0, 0}, std::array{figure, whole}).way, GuideWay::Left);
}

// A guide that has the player answer a question; the server here only listens.
struct GuidesTest : FightTest {
  Window window{{.width = 1280, .height = 720, .headless = true}};

  GuidesTest() {
    PanelManager::CreateInstance();
    GuideManager::CreateInstance();
    ConfigManager::Get<SmartCfgLoader>()->Read(R"(
      <root>
        <SmartNodeSequence id="103">
          <SmartConditionOpenPanel panel_name="NpcDialogPanel"/>
          <SmartActionOpenGuide/>
          <SmartActionGuideShow guide_id="103" show_type="3" guide_obj_type="2" guide_obj_args="NpcDialogPanel/m_sure" content="guide_map" is_need_skip="1"/>
          <SmartActionStopGuide/>
        </SmartNodeSequence>
      </root>)");
    const_cast<ConditionCfg&>(*ConfigManager::Get<GuideFinishCoditionLoader>()->GetConditionCfgByKey(103))
        .ClickWidgetName = "NpcDialogPanel/m_sure";
    GameEventManager::RaiseEvent(GameEventTypes::MainUIReady);
    player->netObject->SetProperty(prop::GuideID, 103);
    Play(0.5f);
    EXPECT_FALSE(GetPanel("GuidePanel"));
    OpenPanel("NpcDialogPanel");
    Said();
  }
  static void Play(float seconds) {
    for (; seconds > 0; seconds -= 1 / 30.0f) {
      Frame();
      Canvases::LayOut();
    }
  }
  static Ref<Node> Button(const char* name) {
    return PanelManager::GetPanelTransform("NpcDialogPanel")->FindBelow(name);
  }
  static std::string Under(const char* name) {  // what a finger meets there
    const Box2 area = ScreenArea(*Button(name)->GetRect());
    Ref<Node> met = Pointers::At({area.x + area.width / 2, area.y + area.height / 2});
    return met ? met->name : "";
  }
};

TEST_F(GuidesTest, EndWithTheRightClickOnceTheyHaveBeenSeen) {
  Play(0.2f);
  EXPECT_EQ(Said(), "TRIGGER_GUIDE");
  Pointers::Click(Button("m_sure"));  // which closes the dialog, and the hints with it
  EXPECT_EQ(Said(), "") << "nobody has read it so fast";
  EXPECT_FALSE(GetPanel("GuidePanel"));

  player->netObject->SetProperty(prop::GuideID, 0);
  player->netObject->SetProperty(prop::GuideID, 103);
  OpenPanel("NpcDialogPanel");
  Play(1);
  Pointers::Click(Button("m_sure"));
  EXPECT_EQ(Said(), "TRIGGER_GUIDE; COMPLETE_GUIDE");
}

TEST_F(GuidesTest, LeaveOneWayOpenAndClickForWhoeverWaits) {
  Play(2);
  EXPECT_EQ(Under("m_dialogName"), "m_guideBg");
  EXPECT_NE(Under("m_sure"), "m_guideBg");
  Button("m_sure")->SetActive(false);
  Play(0.2f);
  EXPECT_NE(Under("m_dialogName"), "m_guideBg") << "nobody is locked in";
  Button("m_sure")->SetActive(true);
  EXPECT_EQ(Said(), "TRIGGER_GUIDE");
  Play(5.2f);
  EXPECT_EQ(Said(), "") << "he still reads";
  Play(2);
  EXPECT_EQ(Said(), "COMPLETE_GUIDE");
  player->netObject->SetProperty(prop::GuideID, 0);
  EXPECT_FALSE(GetPanel("GuidePanel"));
}

TEST_F(GuidesTest, OfAListEndWithATouch) {  // it raises no click
  Button("m_sure")->Add<ScrollRect>();
  Play(1);
  EXPECT_EQ(Said(), "TRIGGER_GUIDE");
  const Box2 area = ScreenArea(*Button("m_sure")->GetRect());
  for (float past : {2 * area.height, area.height / 2}) {
    Input::Finger(1, Input::Phase::Down, area.x + area.width / 2, area.y + past);
    Pointers::Deliver();
    Play(0.1f);
    EXPECT_EQ(Said(), past < area.height ? "COMPLETE_GUIDE" : "");
    Input::Finger(1, Input::Phase::Up, area.x, area.y + past);
    Pointers::Deliver();
  }
}

TEST_F(GuidesTest, OfAPanelShowWheneverItIsOpened) {
  ClosePanel("NpcDialogPanel");
  GuideManager::StopCurrentGuide();
  player->netObject->SetProperty(prop::CurGuideIsTrigger, 1);
  for (int again = 0; again < 2; ++again) {
    OpenPanel("NpcDialogPanel");
    Play(0.1f);
    EXPECT_FALSE(GetPanel("GuidePanel"));
    Play(0.3f);
    EXPECT_TRUE(GetPanel("GuidePanel"));
    EXPECT_FALSE(PanelManager::OpenPanel<UIBase>("TaskChatPanel", UILAYER::NORMAL, {})) << "nobody talks into it";
    ClosePanel("NpcDialogPanel");
    EXPECT_FALSE(GetPanel("GuidePanel"));
  }
  OpenPanel("NpcDialogPanel");
  Play(1);
  PooledList tapped{"m_sure"};
  GameEventManager::RaiseEvent(GameEventTypes::ClickWidget, tapped);
  EXPECT_TRUE(GetPanel("GuidePanel"));  // the server has not answered yet
  EXPECT_TRUE(OpenPanel("TaskChatPanel")) << "the same tap may lead into a talk";
}
