// After a lost line the server tells everything again, as if to somebody new.
#include "tests/net/listener.h"
#include "tests/net/session.h"

namespace {
// Plays a server that describes the same scene twice, before and after the loss. A shared listener
// notes what the client reports, and Take hands over the notes.
class ToldAnewTest : public Session {
 protected:
  void SetUp() override {
    Session::SetUp();
    server.DeclareProperties({{"Level", SC_TYPE_WORD}, {"Name", SC_TYPE_STRING}, {"Amount", SC_TYPE_DWORD},
        {"MainID", SC_TYPE_DWORD}, {"RGuid", SC_TYPE_QWORD}});
  }
  // The scene, the player's object 7 and the bag are numbered alike for each role. Only RGuid
  // tells one role from another, so a test can change the role without changing anything else.
  void Enter(int role, int level) {
    Receive({write.PropertyTable(), write.RecordTable(), write.EnterScene(7, 2, {}),
        write.AddSceneObject({.object = 7}, {{"RGuid", int64_t(role)}, {"Level", level}}),
        write.CreateView(VIEW_ID_TOOL, 40)});
  }
  // Only the event of a new connection is raised; no socket takes part. What the server tells anew
  // must follow through Enter.
  void LoseLine() { GameEventManager::RaiseEvent(GameEventTypes::ConnectedToServer); }
  static ObjectReference Player() { return ObjectReference::SceneObject(7); }
  // Slots 1 to 3 must be filled beforehand, since each object found there is used without a check.
  void Follow(const Ref<NetView>& bag) {
    MainPlayer()->RegisterPropertyChange({listener.get(), &Listener::OnProperty});
    MainPlayer()->RegisterRecordChange("bag_rec", {listener.get(), &Listener::OnRecord});
    bag->RegisterViewChange({listener.get(), &Listener::OnView});
    for (int slot : {1, 2, 3})
      bag->GetViewObject(slot)->RegisterPropertyChange({listener.get(), &Listener::OnProperty});
  }
  Ref<Listener> listener = New<Listener>();
};

TEST_F(ToldAnewTest, WhoHeldTheSameObjectsHearsWhatHasChangedOnceAllHasCome) {
  Enter(5, 30);
  Receive({write.ViewAdd(VIEW_ID_TOOL, 1, 500, {{"Amount", 2}}), write.ViewAdd(VIEW_ID_TOOL, 2, 501, {}),
      write.ViewAdd(VIEW_ID_TOOL, 3, 502, {}),
      write.RecordAddRows(Player(), "bag_rec", 0, {{1, "a"}, {2, "b"}, {3, "c"}, {4, "d"}})});
  const Ref<NetObject> player = MainPlayer();
  const Ref<NetView> bag = NetObjectManager::GetView(VIEW_ID_TOOL);
  const Ref<NetObject> first = bag->GetViewObject(1), second = bag->GetViewObject(2);
  Follow(bag);

  // Asked once, before the first loss. The request must last through both rounds below, until
  // TellChanges ends it.
  NetObjectManager::GoOnAsBefore();
  for (int time = 0; time < 2; ++time) {  // the line is lost again on his way back
    LoseLine();
    // Between the loss and the next Enter the old view can't be found, though `bag` still holds
    // it.
    EXPECT_EQ(NetObjectManager::GetView(VIEW_ID_TOOL), nullptr);
    Enter(5, 31);
    Receive({write.ViewAdd(VIEW_ID_TOOL, 1, 500, {{"Amount", 5}}), write.ViewAdd(VIEW_ID_TOOL, 2, 501, {})});
  }
  // Comes after the loop, so the second loss strikes while slot 3 and the rows are still missing.
  // Slot 3 now holds 600 instead of 502, which is another thing and not a changed one.
  Receive({write.ViewAdd(VIEW_ID_TOOL, 3, 600, {}),
      write.RecordAddRows(Player(), "bag_rec", 0, {{1, "a"}, {2, "x"}, {4, "d"}})});
  EXPECT_EQ(listener->Take(), Told()) << "not all has come yet";

  NetObjectManager::TellChanges();
  // Compares the state before the first loss with the one after the second, so Amount goes from 2
  // to 5 once, not twice. Row 1 had "b" and now has "x", and the report carries the old text. Row
  // 2, with 3 and "c", is gone, and the last row has moved up without a report of its own.
  EXPECT_EQ(listener->Take(), (Told{"Level: 30 -> 31", "bag_rec set 1 1 b", "bag_rec remove 2 -1 row of 2",
      "Amount: 2 -> 5", "remove 3 -1 502", "add 3 -1 600"}));
  // Whoever kept a reference from before the loss must still hold the living object, or his
  // registrations would go silent.
  EXPECT_EQ(MainPlayer(), player);
  EXPECT_EQ(NetObjectManager::GetView(VIEW_ID_TOOL), bag);
  EXPECT_EQ(bag->GetViewObject(1), first);
  EXPECT_EQ(bag->GetViewObject(2), second);
  // One thing lies there with Amount 5, so the count adds up amounts and not slots.
  EXPECT_EQ(bag->CountViewObjectConfigID(500), 5);

  // After TellChanges a message is reported at once again. A second registration left over from
  // the way back would show here as a doubled line.
  Receive({write.ObjectProperty(Player(), {{"Level", 32}}), write.ViewRemove(VIEW_ID_TOOL, 2)});
  EXPECT_EQ(listener->Take(), (Told{"Level: 31 -> 32", "remove 2 -1 501"})) << "as before, once each";
}

TEST_F(ToldAnewTest, WhoFollowsTheSceneHearsWhatItHasBecomeMeanwhile) {
  Enter(5, 30);
  const Ref<NetObject> scene = NetObjectManager::Scene();
  Receive({write.RecordAddRows(ObjectReference::Scene(), "bag_rec", 0, {{1, "a"}})});
  scene->RegisterRecordChange("bag_rec", {listener.get(), &Listener::OnRecord});

  NetObjectManager::GoOnAsBefore();
  LoseLine();
  Enter(5, 30);
  // The rows must go at Enter. If they stayed until the server sent them again, rows that it no
  // longer has would survive.
  EXPECT_EQ(NetObjectManager::Scene()->GetRecordRowNum("bag_rec"), 0) << "what was there has ended with the line";
  Receive({write.RecordAddRows(ObjectReference::Scene(), "bag_rec", 0, {{1, "a"}, {2, "b"}})});
  EXPECT_EQ(listener->Take(), Told());
  NetObjectManager::TellChanges();
  // Row 0 is the same as before the loss, so only row 1 counts as added.
  EXPECT_EQ(listener->Take(), Told{"bag_rec add 1 -1 "});

  Receive({write.RecordAddRows(ObjectReference::Scene(), "bag_rec", 2, {{3, "c"}})});
  EXPECT_EQ(listener->Take(), Told{"bag_rec add 2 -1 "});
  // This time no line was lost and nobody asked to go on, so entering the same scene makes a new
  // object.
  Enter(5, 30);
  EXPECT_NE(NetObjectManager::Scene(), scene) << "he has gone on, and nothing was lost";
}

TEST_F(ToldAnewTest, AnotherRoleAndWhoeverDidNotAskBeginAnew) {
  Enter(5, 30);
  // Each round lacks one of the two conditions: first the same role 5 returns without having
  // asked, then the request is made but role 6 comes.
  for (bool goesOn : {false, true}) {
    const Ref<NetObject> player = MainPlayer();
    if (goesOn) NetObjectManager::GoOnAsBefore();
    LoseLine();
    Enter(goesOn ? 6 : 5, 30);
    EXPECT_NE(MainPlayer(), player);
    // Must also do no harm when there is nothing to compare.
    NetObjectManager::TellChanges();
  }
}
}  // namespace
