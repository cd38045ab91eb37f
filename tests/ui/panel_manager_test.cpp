/*
 * Opens, hides, closes and destroys panels and compares two texts with the expected ones. The
 * panels append their steps to the shared trace, which Trace() returns and empties. Open() lists
 * the open panels by age with their sorting order behind the name, hidden ones in brackets. A
 * function put into LampPanel::at runs inside the named step of the next panel to get there and is
 * then used up, which lets a test act in the middle of opening or closing.
 */
#include "core/start/state_controller_manager.h"
#include "core/update/client_config.h"
#include "platform/draw/device.h"
#include "platform/input/input.h"
#include "platform/scene/scene.h"
#include "platform/widgets/pointer.h"
#include "tests/ui/panels.h"

REGISTER(LampPanel);


TEST_F(PanelsTest, LiveAsTheyAreOpenedAndClosed) {
  Ref<LampPanel> panel = P::OpenPanel<LampPanel>("AaPanel", UILAYER::NORMAL, {"1"});
  ASSERT_TRUE(panel);
  EXPECT_EQ(Trace(), "Aa.init Aa.start1 Aa.register ");
  // Opening an open panel again starts the same one with new arguments. It is unregistered first,
  // so that it isn't registered twice, and init isn't repeated.
  OpenPanel("AaPanel", UILAYER::HIGH, {2});
  EXPECT_EQ(Trace(), "Aa.unregister Aa.start2 Aa.register ");
  // A closed panel stays registered. Its unregister step comes only when it is opened again or
  // destroyed.
  P::ClosePanel("AaPanel");
  EXPECT_EQ(Trace(), "Aa.close ");
  EXPECT_FALSE(GetPanel("AaPanel"));
  EXPECT_EQ(P::OpenPanel("AaPanel"), panel);
  EXPECT_EQ(Trace(), "Aa.unregister Aa.start Aa.register ");
  P::DestroyPanel("AaPanel");
  EXPECT_EQ(Trace(), "Aa.unregister Aa.destroy ");
  // The panel does open, but it has no LampPanel to return, so the result is null while GetPanel
  // still finds it.
  EXPECT_EQ(P::OpenPanel<LampPanel>("PlainPanel"), nullptr);
  EXPECT_TRUE(P::GetPanel("PlainPanel")->nocshape);
  ResetLogCounts();
  EXPECT_EQ(P::OpenPanel("GonePanel"), nullptr);  // this panel doesn't exist
  EXPECT_NE(CountedLogs().lastError.find("GonePanel"), std::string::npos);
  EXPECT_EQ(CountedLogs().errors, 1);
}

TEST_F(PanelsTest, TheLastSixClosedOnesStayReady) {
  for (const char* name : {"AaPanel", "BbPanel", "CcPanel", "DdPanel", "EePanel", "FfPanel", "GgPanel"})
    P::OpenPanel(name);
  trace.clear();
  P::CloseAllPanel();
  // Six closed panels are kept. Closing the seventh, Gg, first destroys the one closed longest
  // ago, Aa, and only then runs its own close step.
  EXPECT_EQ(Trace(), "Aa.close Bb.close Cc.close Dd.close Ee.close Ff.close Aa.unregister Aa.destroy Gg.close ");
  P::OpenPanel("BbPanel");
  EXPECT_EQ(Trace(), "Bb.unregister Bb.start Bb.register ");
}

TEST_F(PanelsTest, LieAboveOneAnotherByLayerAndAge) {
  for (const char* name : {"AaPanel", "BbPanel", "CcPanel"}) P::OpenPanel(name);
  P::OpenPanel("DdPanel", UILAYER::HIGH);
  EXPECT_EQ(Open(), "Aa1000 Bb1010 Cc1020 Dd10000 ");
  P::ClosePanel("BbPanel");
  // A forced order takes its panel out of the count: at the next opening Cc gets 1000, the first
  // place of its layer, and Aa keeps 1045.
  P::ForceSetPanelOrder(P::GetPanel("AaPanel"), 1045);
  P::OpenPanel("BbPanel", UILAYER::LOW);
  EXPECT_EQ(Open(), "Aa1045 Cc1000 Dd10000 Bb0 ");
}

TEST_F(PanelsTest, OpenedAgainKeepTheirPlace) {
  for (const char* name : {"AaPanel", "BbPanel"}) P::OpenPanel(name);
  P::OpenPanel("AaPanel", UILAYER::HIGH);
  // The new layer shows only when the next panel opens and the orders are given out anew. Aa then
  // gets 10000, and Bb moves up to 1000.
  EXPECT_EQ(Open(), "Aa1000 Bb1010 ");
  P::OpenPanel("CcPanel");
  EXPECT_EQ(Open(), "Aa10000 Bb1000 Cc1010 ");
}

TEST_F(PanelsTest, OfEverySceneStepAsideForFeatureScreens) {
  for (GameEventTypes event : {GameEventTypes::OpenPanellevelone, GameEventTypes::ClosePanellevelone})
    GameEventManager::RegisterEvent(
        event, {&*GameEventManager::Instance(), [](GameEventTypes event, QuickVarList& args) {
      trace += (event == GameEventTypes::OpenPanellevelone ? "hide:" : "show:") + args.GetString(0) + " ";
    }});
  P::OpenPanel("HudPanel", UILAYER::LOW);
  P::OpenPanel("NewsPanel");
  P::OpenPanel("BagPanel");
  P::OpenPanel("AtlasPanel");
  EXPECT_EQ(Open(), "(Hud0) News1000 Bag1010 Atlas1020 ");
  trace.clear();
  // Atlas still covers the main screen, so Hud is told once more to hide. Only when Atlas closes
  // too is there a show event, and it carries the name of the closed panel.
  P::ClosePanel("BagPanel");
  EXPECT_EQ(Trace(), "Bag.close hide:HudPanel ");
  P::ClosePanel("AtlasPanel");
  EXPECT_EQ(Trace(), "Atlas.close show:AtlasPanel ");
  EXPECT_EQ(Open(), "Hud0 News1000 ");
  // A panel that closes itself in its first step counts as never opened.
  LampPanel::at["start"] = [](LampPanel& panel) { panel.Close(); };
  P::OpenPanel("BagPanel");
  EXPECT_EQ(Open(), "Hud0 News1000 ");
}

TEST_F(PanelsTest, OneWhoseFileIsGoneLeavesTheMainScreen) {
  // Atlas would hide Hud if it opened. As its file can't be loaded, Hud must not be left hidden
  // with nothing above it.
  std::filesystem::remove(Folders::Files() + "/Windows/ui/atlaspanel.bundle");
  P::OpenPanel("HudPanel", UILAYER::LOW);
  EXPECT_EQ(P::OpenPanel("AtlasPanel"), nullptr);
  EXPECT_EQ(Open(), "Hud0 ");
}

TEST_F(PanelsTest, HiddenComeBackOnceNobodyHasAReason) {
  for (const char* name : {"AaPanel", "BbPanel", "CcPanel"}) P::OpenPanel(name);
  // HidePanel is a reason of its own, so Aa stays hidden to the end, after all the OutOfSight
  // objects have given up theirs.
  P::HidePanel("AaPanel");
  OutOfSight talk, hud;
  talk.HideAllBut({"CcPanel"});
  // A panel can be named before it is open: Dd is hidden from the moment it opens.
  hud.Hide({"BbPanel", "DdPanel"});
  P::OpenPanel("DdPanel");
  EXPECT_EQ(Open(), "(Aa1000) (Bb1010) Cc1020 (Dd1030) ");
  {
    OutOfSight film;
    // HideAllBut covers the panels open at this moment, so Ee, opened afterwards, is visible. The
    // end of the block destroys film and with it the reason, and Cc comes back.
    film.HideAllBut({});
    P::OpenPanel("EePanel");
    talk.End();
    EXPECT_EQ(Open(), "(Aa1000) (Bb1010) (Cc1020) (Dd1030) Ee1040 ");
  }
  EXPECT_EQ(Open(), "(Aa1000) (Bb1010) Cc1020 (Dd1030) Ee1040 ");
  hud.End();
  EXPECT_EQ(Open(), "(Aa1000) Bb1010 Cc1020 Dd1030 Ee1040 ");
}

TEST_F(PanelsTest, APanelHidesOthersWhileItIsOpen) {
  for (const bool isDestroyed : {false, true}) {
    P::OpenPanel("AaPanel");
    // Set after Aa has opened, so that Bb is the one to run it. Its hold on the others has to end
    // both when it is closed and when it is destroyed.
    LampPanel::at["start"] = [](LampPanel& panel) { panel.others.HideAllBut({panel.uiName}); };
    P::OpenPanel("BbPanel");
    EXPECT_EQ(Open(), "(Aa1000) Bb1010 ");
    if (isDestroyed) P::DestroyPanel("BbPanel");
    else P::ClosePanel("BbPanel");
    EXPECT_EQ(Open(), "Aa1000 ");
  }
}

TEST_F(PanelsTest, APanelIsDestroyedThoughItsScreenClosesItAtThat) {
  P::OpenPanel("AaPanel");
  // The event is raised while the panel is being destroyed, so this close arrives in the middle of
  // DestroyPanel for the same panel.
  GameEventManager::RegisterEvent(GameEventTypes::ClosePanelEvent, {[](GameEventTypes, QuickVarList& closing) {
    if (closing.GetString(0) == "AaPanel") P::ClosePanel("AaPanel");
  }});
  P::DestroyPanel("AaPanel");
  P::OpenPanel("BbPanel");
  P::OpenPanel("AaPanel");
  EXPECT_TRUE(P::IsOpen("AaPanel") && P::IsOpen("BbPanel"));
}

TEST_F(PanelsTest, StepsMayOpenCloseAndEndPanels) {
  LampPanel::at["init"] = [](LampPanel&) { P::OpenPanel("BbPanel"); };
  LampPanel::at["close"] = [](LampPanel& panel) { P::OpenPanel(panel.uiName); };
  P::OpenPanel("AaPanel");
  P::ClosePanel("AaPanel");  // the panel opens itself again
  EXPECT_TRUE(P::IsOpen("AaPanel") && P::IsOpen("BbPanel"));
  trace.clear();
  // Ended within its own start, the panel never gets to register, but unregister still comes
  // before destroy.
  LampPanel::at["start"] = [](LampPanel& panel) { panel.OnDestroyEvent(); };
  P::OpenPanel("CcPanel");
  EXPECT_EQ(Trace(), "Cc.init Cc.start Cc.unregister Cc.destroy ");

  LampPanel::at["start"] = [](LampPanel&) { throw std::runtime_error("broken"); };
  EXPECT_THROW(P::OpenPanel("DdPanel"), std::runtime_error);
  EXPECT_FALSE(P::IsOpen("DdPanel"));  // a half-built panel isn't shown
}

TEST_F(PanelsTest, TheBackKeyClosesTheTopmost) {
  for (const char* name : {"AaPanel", "BbPanel", "CcPanel"})
    P::OpenPanel(name)->node->Find("Close")->Get<TriggerListener>()->AddListener(
        PointerKind::Click, {&*P::Instance(), [name] { P::ClosePanel(name); }});
  // The key looks for the topmost panel with a visible Close button. Cc is hidden and the button
  // of Dd gets another name, which leaves Bb.
  P::HidePanel("CcPanel");
  P::OpenPanel("DdPanel")->node->Find("Close")->name = "other";
  // The panel is closed by the click listener of its button, so the click has to be delivered
  // before the result can be compared.
  auto press = [](const char* key) {
    Input::Key(key, true);
    Input::Key(key, false);
    Pointers::Deliver();
    Scene::Frame(0.01);
  };
  Input::SetTextArea(Box2{});
  press("Escape");  // ends a text
  EXPECT_EQ(Open(), "Aa1000 Bb1010 (Cc1020) Dd1030 ");
  Input::SetTextArea(std::nullopt);
  GameInfoManager::Override("gm_console", "1");
  press("Escape");  // opens the console
  EXPECT_EQ(Open(), "Aa1000 Bb1010 (Cc1020) Dd1030 ");
  GameInfoManager::Override("gm_console", "0");
  press("Escape");
  EXPECT_EQ(Open(), "Aa1000 (Cc1010) Dd1020 ");
  P::OpenPanel("BbPanel");
  P::ClosePanel("AaPanel");
  P::OpenPanel("AaPanel");  // the first node is now on top
  press("AC Back");
  EXPECT_EQ(Open(), "(Cc1000) Dd1010 Bb1020 ");
}

TEST_F(PanelsTest, OneThatFailsCostsItself) {
  // Hud uses up this function, and News, opened after it, starts as usual. Here the error is
  // logged and the scene goes on, whereas a direct OpenPanel passes it to the caller.
  LampPanel::at["start"] = [](LampPanel&) { throw std::runtime_error("broken"); };
  P::CreateInstance();
  Ref<IState> world = MakeByName<IState>("WorldState");  // opens the panels that all scenes have
  world->Enter();
  GameEventManager::RaiseEvent(GameEventTypes::EnterScene);
  EXPECT_EQ(Trace(), "Hud.init Hud.start News.init News.start News.register ");
  EXPECT_EQ(CountedLogs().errors, 1);
  EXPECT_EQ(CountedLogs().lastError, "LampPanel on HudPanel: broken");
}

TEST_F(PanelsTest, EndWithTheirScene) {
  P::OpenPanel("AaPanel");
  P::OpenPanel("BbPanel");
  P::ClosePanel("BbPanel");
  trace.clear();
  GameEventManager::RaiseEvent(GameEventTypes::ExitScene);
  // Both the open panel and the closed one kept ready are destroyed, the open one first, and
  // neither runs a close step.
  EXPECT_EQ(Trace(), "Aa.unregister Aa.destroy Bb.unregister Bb.destroy ");
  EXPECT_EQ(Open(), "");
}

TEST_F(PanelsTest, DoNothingMoreOnceTheirSceneHasGone) {
  int steps = 0;
  Ref<UIBase> panel = P::OpenPanel("AaPanel");
  // The counter is a parameter and not a capture: a coroutine keeps its parameters, but captures
  // live in the lambda object, which is gone after this statement.
  panel->StartRoutine([](int& steps) -> Routine {
    while (true) ++steps, co_await NextFrame();
  }(steps));
  Scene::Frame(0.1);
  const int before = steps;
  // Without a second step the comparison at the end would prove nothing.
  EXPECT_GT(before, 1);
  GameEventManager::RaiseEvent(GameEventTypes::ExitScene);
  Scene::Frame(0.1);
  EXPECT_EQ(steps, before);
}

TEST_F(PanelsTest, StayClearOfNotches) {
  // One pixel of height decides between 109 and no inset at a width of 2436. A maxWidth of 2048
  // doesn't change the inset.
  struct {
    int width, height, maxWidth;
    float inset;
  } screens[] = {{2436, 1125, 0, 109}, {2436, 1125, 2048, 109}, {2436, 1124, 0, 0}, {1280, 720, 2048, 0}};
  for (auto& [width, height, maxWidth, inset] : screens) {
    GraphicsDevice::Current().SetSize(width, height);
    GraphicsDevice::Current().maxWidth = maxWidth;
    Rect& rect = *P::OpenPanel("AaPanel")->node->GetRect();
    EXPECT_EQ(rect.OffsetMin(), Vec2(inset, 0)) << width << "x" << height;
    EXPECT_EQ(rect.OffsetMax(), Vec2(-inset, 0));
    // Destroyed so that the next size gets a newly built panel and not the one fitted to the last
    // screen.
    P::DestroyPanel("AaPanel");
  }
  // The device is shared, so a limit left here would reach later tests.
  GraphicsDevice::Current().maxWidth = 0;
}
