/*
 * Runs cut-scenes, entrances of monsters and a world debut in a headless window, and compares the
 * state before, during and after them. The fixture keeps one ordinary panel open as a witness: it
 * has to be hidden during a show and visible afterwards. Begin and end events are collected in
 * `heard`, and ExpectAllIsBack() checks that no show, panel or stage is left. Ends are checked
 * after a few more frames, because closing isn't finished at once.
 */
#include "behaviour/shows/cutscene_manager.h"

#include "behaviour/shows/monster_born_plot_manager.h"
#include "behaviour/shows/world_debut_controller.h"
#include "platform/draw/light.h"
#include "platform/scene/rect.h"
#include "platform/text/text.h"
#include "platform/window/window.h"
#include "tests/combat/fight.h"
#include "ui/panels/panel_manager.h"

// Cut-scenes in the village. However they end, the panels, the camera and the player's control must return.
struct ShowsTest : FightTest {
  Window window{{.width = 1280, .height = 720, .headless = true}};
  std::string heard;

  ShowsTest() {
    PanelManager::CreateInstance();
    CutsceneManager::CreateInstance();
    MonsterBornPlotManager::CreateInstance();
    // Without an open panel there would be nothing to hide, and PanelsAreShown() would have no
    // node to ask.
    OpenPanel("NpcDialogPanel");
    for (auto event : {GameEventTypes::CutsceneBegin, GameEventTypes::CutsceneEnd})
      GameEventManager::RegisterEvent(
          event, {PanelManager::Instance().get(), [this](GameEventTypes what, QuickVarList& args) {
        heard += (what == GameEventTypes::CutsceneBegin ? "+" : "-") + args.GetString(0) + " ";
      }});
  }
  // A hidden panel is still open, so the test is whether its node is active, not whether the panel
  // exists.
  static bool PanelsAreShown() { return GetPanel("NpcDialogPanel").As<UIBase>()->node->IsActive(); }
  void ExpectAllIsBack() {
    EXPECT_FALSE(CutsceneManager::IsPlaying() || MonsterBornPlotManager::IsPlaying());
    EXPECT_TRUE(PanelsAreShown());
    EXPECT_FALSE(GetPanel("CutscenePanel") || GetPanel("PlotCgPanel"));
    EXPECT_FALSE(Scene::FindByName("movie08") || Scene::FindByName("moviemonsterborn"));
  }
};

TEST_F(ShowsTest, ACutSceneTakesThePlayerInAndEndsOnce) {
  EXPECT_TRUE(CutsceneManager::Play("movie08"));
  EXPECT_FALSE(CutsceneManager::Play("strawwarden")) << "one at a time";
  // The stage and its panel appear some frames after Play() has returned.
  Until([] { return bool(GetPanel("CutscenePanel")); });
  EXPECT_EQ(heard, "+movie08 ");
  EXPECT_FALSE(PanelsAreShown());
  EXPECT_FALSE(Scene::FindByName("movie08")->Find("Stage/player")) << "his own figure is there instead";
  CutsceneManager::Stop();
  Run(0.2f);
  // One end is expected even after further frames. The refused second show has left no trace here
  // either.
  EXPECT_EQ(heard, "+movie08 -movie08 ");
  ExpectAllIsBack();
}

TEST_F(ShowsTest, EndAtEveryMomentOfTheirBeginning) {
  // At 0 the show is stopped before a single frame has run; the later moments catch it further on
  // in its beginning. The managers are kept between the rounds, so anything left behind by one
  // would disturb the next.
  for (float moment : {0.0f, 0.05f, 0.1f, 0.4f}) {
    CutsceneManager::Play("movie08");
    Run(moment);
    CutsceneManager::Stop();
    Run(0.2f);
    ExpectAllIsBack();
    MonsterBornPlotManager::Play(6103, "", 60, 1, 40, 0, true, false);
    Run(moment);
    MonsterBornPlotManager::Stop();
    Run(0.2f);
    ExpectAllIsBack();
  }
  // A show that can't be found must be refused before the panels are hidden.
  EXPECT_FALSE(CutsceneManager::Play("nowhere"));
  ExpectAllIsBack();
}

TEST_F(ShowsTest, AMonsterMakesItsEntrance) {
  MonsterBornPlotManager::Play(6102, "boss_strawwarden/skill1_action0", 60, 1, 40, 0, false, false);
  // The monster's figure is loaded separately, so the wait goes on until something hangs below its
  // place.
  Until([] {
    return MonsterBornPlotManager::IsPlaying() && GetPanel("PlotCgPanel") && Scene::FindByName("bornPosition") &&
        Scene::FindByName("bornPosition")->ChildCount() > 0;
  });
  EXPECT_FALSE(PanelsAreShown());
  // Nobody calls Stop() here: the entrance has to end by itself and clean up in the same way.
  Until([] { return !MonsterBornPlotManager::IsPlaying(); });
  ExpectAllIsBack();
}

TEST_F(ShowsTest, AWorldDebutGivesTheViewBack) {
  Ref<Node> camera = Scene::Add("eye"), show = Scene::Add("debut"), flight = Scene::Add("flight");
  Ref<Camera> eye = camera->Add<Camera>();
  eye->fieldOfView = 60;
  eye->cullingMask = Layers(~0u);
  Ref<Animator> animator = flight->Add<Animator>();
  Ref<NodeTemplate> pattern =
      AssetLoadManager::LoadAsset<NodeTemplate>("cutscenes/moviemonsterborn.bundle", "moviemonsterborn");
  animator->SetController(pattern->Copy()->GetBelow<Animator>()->Controller());
  // The node stays inactive until the component has its animator and subtitles, so that whatever
  // runs on activation finds them.
  show->SetActive(false);
  Ref<WorldDebutController> debut = show->Add<WorldDebutController>();
  debut->mainCameraAnimator = animator;
  debut->subTitleIds = {{0, "name_5002"}, {0, "strawwarden_4"}};
  show->SetActive(true);

  debut->Play(eye);
  // The view changes within Play() itself, before any frame: 60 becomes 24, layer 9 is no longer
  // drawn and the fog is off.
  EXPECT_FLOAT_EQ(eye->fieldOfView, 24);
  EXPECT_FALSE(eye->cullingMask.Has(9));
  EXPECT_FALSE(Surroundings::showFog);
  // The first letter comes at 0 s and four more by 0.4 s, which makes the five characters of "Is
  // it", space included. 0.45 s lies midway between two letters, so small differences in timing
  // don't matter.
  Run(0.45f);
  Ref<Text> subtitle = GetPanel("CutSceneSubtitlePanel").As<UIBase>()->node->Find("m_subTitle")->GetBelow<Text>();
  EXPECT_EQ(subtitle->text.Get(), "Is it") << "a letter at once, and one more every 0.1 s";
  Run(2);
  EXPECT_EQ(subtitle->text.Get(), "Is it evening yet?") << "the later of two";
  EXPECT_GT(glm::length(camera->Position()), 5) << "the flight takes the camera along";
  debut->Stop();
  // The camera's values return within Stop(), while the subtitle panel needs some frames to close.
  EXPECT_FLOAT_EQ(eye->fieldOfView, 60);
  EXPECT_TRUE(eye->cullingMask.Has(9) && Surroundings::showFog);
  Run(0.1f);
  EXPECT_FALSE(GetPanel("CutSceneSubtitlePanel"));
}

TEST_F(ShowsTest, TheBarsOfACutSceneCloseWithinASecond) {
  Ref<Node> panel = OpenPanel("CutStartEndPanel").As<UIBase>()->node;
  Rect& bar = *panel->Find("foot")->GetRect();
  EXPECT_FLOAT_EQ(bar.Height(), 212);
  Run(0.5f);
  // Half of 212 is 106. The tolerance of 10 is about 0.05 s of the movement.
  EXPECT_NEAR(bar.Height(), 106, 10);
  Run(0.6f);
  EXPECT_FLOAT_EQ(bar.Height(), 0);
  Run(1);
  // The bar is switched off and not destroyed, so the reference to its Rect is still valid here.
  EXPECT_FALSE(bar.node->IsActiveSelf());
}
