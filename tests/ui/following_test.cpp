#include "tests/ui/panels.h"
#include "things/things.h"

// A panel that listens to the player's level, the amount of iron, and all changes of the bag. It only listens to the
// silver while it is open.
class ForgePanel : public UIBase {
  void Register() override {
    Listen(MainPlayer(), prop::Level, {this, &ForgePanel::OnLevel});
    Listen(VIEW_ID_EQUIP_BAG, 1001, {this, &ForgePanel::OnIron});
    Listen(VIEW_ID_EQUIP_BAG, {this, &ForgePanel::OnBag});
    whileOpen_.Listen(MainPlayer(), prop::SilverCoin, {this, &ForgePanel::OnSilver});
  }
  void OnSilver() { trace += "silver "; }
  void OnLevel() { trace += "level" + std::to_string(MainPlayer()->Get(prop::Level)) + " "; }
  void OnIron() { trace += "iron" + std::to_string(CountOf(1001)) + " "; }
  void OnBag() { trace += "bag "; }
};
REGISTER(ForgePanel);

struct FollowingTest : PanelsTest {
  FollowingTest() {
    AddPanel("ForgePanel", "ForgePanel");
    Come();
  }
  static void Come() {  // adds the main player
    NetObjectManager::SetMainPlayerID(1);
    NetObjectManager::AddSceneObject(New<NetObject>(1));
  }
  static Ref<NetView> MakeBag() {
    Ref<NetView> bag = New<NetView>(VIEW_ID_EQUIP_BAG, 20);
    NetObjectManager::AddView(bag);
    GameEventManager::RaiseEvent(GameEventTypes::NetViewAdd);
    return bag;
  }
  static std::string Told() {
    Scene::Frame(0);
    return Trace();
  }
  static Ref<NetObject> Thing(int configId, int amount) {
    Ref<NetObject> thing = New<NetObject>(VIEW_ID_EQUIP_BAG, configId);
    thing->Set(prop::Amount, amount);
    return thing;
  }
};

TEST_F(FollowingTest, OncePerFrameWhenAllHasCome) {
  P::OpenPanel("ForgePanel");
  MainPlayer()->SetPropInt(prop::Exp, 5);
  MainPlayer()->Set(prop::Level, 1);
  MainPlayer()->Set(prop::Level, 2);
  EXPECT_EQ(Told(), "level2 ");
  Ref<NetView> bag = MakeBag();  // after the panel has opened
  EXPECT_EQ(Told(), "iron0 bag ");
  Ref<NetObject> iron = Thing(1001, 5);
  bag->AddViewObject(1, iron);
  bag->AddViewObject(2, Thing(1002, 1));
  EXPECT_EQ(Told(), "iron5 bag ");
  iron->Set(prop::Amount, 3);
  EXPECT_EQ(Told(), "iron3 bag ");
  // Replaces the iron.
  bag->MoveViewObject(1, 3);
  bag->AddViewObject(3, Thing(1002, 1));
  EXPECT_EQ(Told(), "iron0 bag ");
  bag->AddViewObject(4, iron);
  bag->RemoveViewObject(4);
  EXPECT_EQ(Told(), "iron0 bag ");
}

TEST_F(FollowingTest, AnyChangeOfAThing) {
  Ref<NetView> bag = MakeBag();
  Ref<NetObject> iron = Thing(1001, 5), coal = Thing(1002, 1);
  bag->AddViewObject(1, iron);
  bag->AddViewObject(2, coal);
  P::OpenPanel("ForgePanel");
  iron->Set(prop::Level, 2);
  EXPECT_EQ(Told(), "iron5 bag ");
  coal->Set(prop::Level, 2);
  EXPECT_EQ(Told(), "bag ");
  iron->AddServerRows("Gems", 0, {{Variant(7)}, {Variant(8)}});
  EXPECT_EQ(Told(), "iron5 bag ");
  iron->RemoveServerRow("Gems", 0);
  EXPECT_EQ(Told(), "iron5 bag ");
  bag->MoveViewObject(2, 3);
  EXPECT_EQ(Told(), "iron5 bag ") << "it may have been any of them";
  bag->RemoveViewObject(1);
  Told();
  iron->Set(prop::Level, 3);
  iron->AddServerRows("Gems", 0, {{Variant(9)}});
  EXPECT_EQ(Told(), "");
}

TEST_F(FollowingTest, SomeOnlyUntilThePanelCloses) {
  P::OpenPanel("ForgePanel");
  MainPlayer()->Set(prop::SilverCoin, 1);
  EXPECT_EQ(Told(), "silver ");
  P::ClosePanel("ForgePanel");
  MainPlayer()->Set(prop::SilverCoin, 2);
  EXPECT_EQ(Told(), "");
  P::OpenPanel("ForgePanel");
  MainPlayer()->Set(prop::SilverCoin, 3);
  EXPECT_EQ(Told(), "silver ");
}

TEST_F(FollowingTest, AHiddenOrClosedPanelHearsItToo) {
  Ref<NetView> bag = MakeBag();
  P::OpenPanel("ForgePanel");
  P::HidePanel("ForgePanel");
  bag->AddViewObject(1, Thing(1002, 1));
  EXPECT_EQ(Told(), "bag ");
  P::ClosePanel("ForgePanel");
  bag->RemoveViewObject(1);
  EXPECT_EQ(Told(), "bag ");
}

TEST_F(FollowingTest, OnceAtEveryOpeningAndThePlayerWhoIsThere) {
  Ref<NetView> bag = MakeBag();
  P::OpenPanel("ForgePanel");
  P::OpenPanel("ForgePanel");
  MainPlayer()->Set(prop::Level, 3);
  bag->AddViewObject(1, Thing(1001, 1));
  P::ClosePanel("ForgePanel");
  EXPECT_EQ(Told(), "level3 iron1 bag ");
  P::OpenPanel("ForgePanel");
  Ref<NetObject> before = MainPlayer();
  GameEventManager::RaiseEvent(GameEventTypes::ExitScene);
  Come();
  P::OpenPanel("ForgePanel");
  before->Set(prop::Level, 4);
  EXPECT_EQ(Told(), "");
  MainPlayer()->Set(prop::Level, 9);
  MakeBag();
  bag->RemoveViewObject(1);
  EXPECT_EQ(Told(), "level9 iron0 bag ");
  MainPlayer()->Set(prop::Level, 10);
  P::DestroyPanel("ForgePanel");
  MakeBag();
  EXPECT_EQ(Told(), "");
}
