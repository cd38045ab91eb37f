#include "behaviour/guides/guide_manager.h"

#include "platform/input/input.h"
#include "platform/widgets/canvas.h"
#include "platform/widgets/pointer.h"
#include "platform/window/window.h"
#include "tables/guides.h"
#include "tests/combat/fight.h"
#include "ui/panels/panel_manager.h"

// A guide that asks the player to answer a dialog. The test's server never answers.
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
  static void Tap(const char* name) {
    const Box2 area = ScreenArea(*Button(name)->GetRect());
    for (auto phase : {Input::Phase::Down, Input::Phase::Up}) {
      Input::Finger(1, phase, area.x + area.width / 2, area.y + area.height / 2);
      Pointers::Deliver();
    }
  }
};

TEST_F(GuidesTest, EndWithTheRightClickOnceTheyHaveBeenSeen) {
  Play(0.2f);
  EXPECT_EQ(Said(), "TRIGGER_GUIDE");
  Pointers::Click(Button("m_sure"));  // closes the dialog and its hints
  EXPECT_EQ(Said(), "") << "nobody has read it so fast";
  EXPECT_FALSE(GetPanel("GuidePanel"));

  player->netObject->SetProperty(prop::GuideID, 0);
  player->netObject->SetProperty(prop::GuideID, 103);
  OpenPanel("NpcDialogPanel");
  Play(1);
  Pointers::Click(Button("m_sure"));
  EXPECT_EQ(Said(), "TRIGGER_GUIDE; COMPLETE_GUIDE");
}

TEST_F(GuidesTest, LetFingersReachOneWidgetAlone) {
  Play(2);
  EXPECT_EQ(Said(), "TRIGGER_GUIDE");
  Tap("m_cancel");
  EXPECT_EQ(Said(), "");
  EXPECT_TRUE(GetPanel("NpcDialogPanel"));
  Tap("m_sure");
  EXPECT_EQ(Said(), "COMPLETE_GUIDE");
}

TEST_F(GuidesTest, ClickForWhoeverWaits) {
  Play(4.8f);
  EXPECT_EQ(Said(), "TRIGGER_GUIDE");
  Play(0.4f);
  EXPECT_EQ(Said(), "COMPLETE_GUIDE");
}

TEST_F(GuidesTest, OfAPanelShowWheneverItIsOpened) {
  constexpr int ofPanel = 990103;
  ClosePanel("NpcDialogPanel");
  GuideManager::StopCurrentGuide();
  ConfigManager::Get<SmartCfgLoader>()->Read(R"(
    <root>
      <SmartNodeSequence id="990103">
        <SmartActionGuideShow guide_id="990103" show_type="3" guide_obj_type="2" guide_obj_args="NpcDialogPanel/m_sure" content="guide_map"/>
      </SmartNodeSequence>
    </root>)");
  player->netObject->SetProperty(prop::GuideID, ofPanel);
  GuideManager::StopCurrentGuide();  // its steps are shown even without the guide
  player->netObject->SetProperty(prop::CurGuideIsTrigger, 1);
  for (int again = 0; again < 2; ++again) {
    OpenPanel("NpcDialogPanel");
    Play(0.1f);
    EXPECT_FALSE(GetPanel("GuidePanel"));
    Play(0.3f);
    EXPECT_TRUE(GetPanel("GuidePanel"));
    ClosePanel("NpcDialogPanel");
    EXPECT_FALSE(GetPanel("GuidePanel"));
  }
}
