// Functions that are unlocked, and the red points in the player's record.
#include "services/open_functions.h"
#include "tests/ui/panels.h"
#include "ui/buttons/locked_functions.h"
#include "ui/red_points/red_points.h"

using B = ButtonControllerManager;

struct OpenFunctionsTest : PanelsTest {
  Ref<NetObject> player = New<NetObject>(7);
  Ref<Node> forge, lock, well;

  // This replaces an inherited SetUp and doesn't call it. The order matters: tables are added
  // before Load reads them, and the player is the main one before EnterScene is raised.
  void SetUp() override {
    Scene::Stop();
    // Rows 1 and 3 both end in ForgeBtn and differ only in the path before it; the panel built
    // below has just the one under Top. UnlockType 1 asks for a level, here 20 for the forge, and
    // type 2 for a completed task, here 900 for the tower.
    tables.Add("button_control_cfg",
        "ID\tPanel\tButton\tUnlockType\tUnlockNum\tUnlockStatus\tNewFunID\n"
        "1\tBagPanel\tTop/ForgeBtn\t1\t20\t2\t5\n2\tBagPanel\tWell\t1\t30\t1\t0\n"
        "3\tBagPanel\tOther/ForgeBtn\t1\t1\t0\t0\n4\tBagPanel\tTowerBtn\t2\t900\t2\t0\n");
    tables.Add("task_main_cfg", "ID\tMinJoinLevel\n900\t12\n");
    tables.Add("red_point_cfg", "ID\tPanel\tButton\tRedPoint\n1\tBagPanel\tWell\tdot\n");
    Tables::Load();
    MsgWriter out;
    Write(out, bundles);
    Put("Windows", {{"AssetBundleManifest", "AssetManifest", out.data}});
    B::Instance();
    NetObjectManager::AddSceneObject(player);
    NetObjectManager::SetMainPlayerID(7);
    GameEventManager::RaiseEvent(GameEventTypes::EnterScene);
    Ref<Node> panel = P::OpenPanel("BagPanel")->node;
    forge = Scene::Add("ForgeBtn", Scene::Add("Top", panel));
    lock = Scene::Add("locked", forge);
    well = Scene::Add("Well", panel);
  }
  // Column 0 holds the function's ID and column 1 its status. The ID goes in first, so that the
  // row already says whose status is changing when the second value arrives.
  void State(int row, int function, int status) {
    player->SetRecordValue("ButtonControlRecord", row, 0, function);
    player->SetRecordValue("ButtonControlRecord", row, 1, status);
  }
  // The lock counts only while the button itself is visible; a hidden button gives "hidden"
  // whatever its lock says.
  std::string Seen() const {
    return std::string(forge->IsActiveSelf() ? lock->IsActiveSelf() ? "locked" : "open" : "hidden") +
        (well->IsActiveSelf() ? " well" : "");
  }
};

TEST_F(OpenFunctionsTest, ButtonsOfOpenPanelsFollowTheServer) {
  ShowLocks("BagPanel");
  EXPECT_EQ(Seen(), "locked");  // the table's default, before the server has sent anything
  // From here on the panel is already open, and each change in the record has to reach its buttons
  // without another call of ShowLocks.
  State(0, 1, 0);
  EXPECT_EQ(Seen(), "open");
  ShowLocks("BagPanel");
  EXPECT_EQ(Seen(), "open");    // the server sends nothing about the well
  State(1, 2, 0);
  EXPECT_EQ(Seen(), "open well");
  State(1, 2, 2);               // the well has no lock
  EXPECT_EQ(Seen(), "open");
  State(0, 1, 1);
  EXPECT_EQ(Seen(), "hidden");
  State(0, 1, 10);
  EXPECT_EQ(Seen(), "hidden");
  State(0, 1, 2);
  EXPECT_EQ(Seen(), "locked");
}

TEST_F(OpenFunctionsTest, EverybodyGetsTheSameAnswer) {
  ShowLocks("BagPanel");  // registers the panel's buttons
  // Status 0 is open, 1 hidden, 2 visible with a lock, and 10 both locked and hidden. Only 0 makes
  // the function usable.
  struct {
    int status;
    bool locked, visible, open, unlocked;
  } cases[] = {{0, false, true, true, true}, {1, false, false, false, false}, {2, true, true, false, false},
      {10, true, false, false, false}};
  for (auto& [status, locked, visible, open, unlocked] : cases) {
    State(0, 1, status);
    EXPECT_EQ(IsLocked("BagPanel", "ForgeBtn", false), locked) << status;
    EXPECT_EQ(B::CheckBtnVisible("BagPanel", "ForgeBtn"), visible) << status;
    EXPECT_EQ(B::CheckFunctionOpenByID(1), open) << status;
    EXPECT_EQ(B::IsButtonUnlock("Forge"), unlocked) << status;
  }
  // The record still says 10 from the last case, yet reaching the table's level of 20 is enough
  // for IsButtonUnlock.
  player->SetProperty(prop::Level, 20);
  EXPECT_TRUE(B::IsButtonUnlock("Forge"));
  // Level 20 is above the task's MinJoinLevel of 12, but the tower waits until task 900 is among
  // the completed ones.
  EXPECT_FALSE(B::IsButtonUnlock("Tower"));
  player->AddRecordRow("TaskCompleted", 0, {900});
  EXPECT_TRUE(B::IsButtonUnlock("Tower"));
  // Names and IDs that the table doesn't have count as unlocked, and a button of another panel
  // isn't locked by a row of BagPanel.
  EXPECT_TRUE(B::IsButtonUnlock("Nothing"));
  EXPECT_TRUE(B::CheckFunctionOpenByID(99));
  EXPECT_FALSE(IsLocked("OtherPanel", "ForgeBtn", false));

  State(0, 1, 2);
  player->AddRecordRow("FunctionShieldRecord", 0, {1});
  EXPECT_TRUE(B::IsFunctionShield(1));
}

TEST_F(OpenFunctionsTest, RedPointsFollowThePlayersRecord) {
  // The columns are the point's ID, whether it is lit, and its parts as text. The points are read
  // from the record when EnterScene is raised, so the row comes first.
  player->AddRecordRow("red_point_rec", 0, {1, 1, "3"});
  GameEventManager::RaiseEvent(GameEventTypes::EnterScene);
  ASSERT_TRUE(RedPoints::Find(1));
  EXPECT_EQ(RedPoints::Find(1)->Parts(), std::vector{3});
  Ref<Node> dot = Scene::Add("dot", well);
  FollowRedPoints(P::GetPanel("BagPanel")->node);
  player->SetRecordValue("red_point_rec", 0, 1, 0);
  EXPECT_FALSE(dot->IsActiveSelf());
  // The click is noted while the point is out and must outlast its being lit again.
  GameItemUtil::SetRedPointClickStatu(1, true);
  player->SetRecordValue("red_point_rec", 0, 1, 1);
  EXPECT_TRUE(dot->IsActiveSelf());
  EXPECT_TRUE(RedPoints::Find(1)->clickedThisLogin);
  GameItemUtil::ClearAllRedPointClickStatu();
  EXPECT_FALSE(RedPoints::Find(1));  // the next character has other red points
}

TEST_F(OpenFunctionsTest, TheDailyPointIsLitWhileThereIsSomethingToDo) {
  Ref<Node> panel = P::GetPanel("BagPanel")->node, dot = Scene::Add("dailyRedPoint", panel);
  panel->GetOrAdd<DailyRedPoint>()->Follow(dot);
  // Level 54 is one short. The records are in place before the level rises, so the step to 55
  // alone lights the point.
  player->SetProperty(prop::Level, 54);
  player->AddRecordRow("ActiveInfo", 0, {1, 0, 0, 0});
  player->AddRecordRow("TaskCompleted", 0, {317});
  EXPECT_FALSE(dot->IsActiveSelf());
  player->SetProperty(prop::Level, 55);
  EXPECT_TRUE(dot->IsActiveSelf());
  // Column 3 is the last of the row's four values; once it is 1 the point goes out, though the
  // level is still enough.
  player->SetRecordValue("ActiveInfo", 0, 3, 1);
  EXPECT_FALSE(dot->IsActiveSelf());
}
