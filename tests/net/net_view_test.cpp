#include "net/net_view.h"

#include "tests/net/listener.h"
#include "tests/net/session.h"

namespace {
class NetViewTest : public Session {
 protected:
  NetViewTest() { view->RegisterViewChange({listener.get(), &Listener::OnView}); }
  Ref<NetObject> Thing(int configId, int amount = 0) {
    Ref<NetObject> thing = New<NetObject>(VIEW_ID_TOOL, configId);
    if (amount) thing->SetPropInt("Amount", amount);
    return thing;
  }
  Ref<Listener> listener = New<Listener>();
  Ref<NetView> view = New<NetView>(VIEW_ID_TOOL, 40);
};

TEST_F(NetViewTest, HasOnlyItsSlots) {
  for (int slot : {0, 1, 40, 41, -1}) view->AddViewObject(slot, Thing(slot + 100));
  EXPECT_EQ(view->ChildCount(), 2);
  view->MoveViewObject(1, 1);
  view->MoveViewObject(0, 2);
  view->MoveViewObject(1, 41);
  Ref<NetObject> first = view->GetViewObject(1);
  view->MoveViewObject(1, 7);
  EXPECT_EQ(view->IndexOf(first), 7);
  EXPECT_EQ(view->GetViewObject(1), nullptr);
  view->MoveViewObject(40, 7);
  EXPECT_EQ(view->IndexOf(first), 40);
  view->RemoveViewObject(1);
  view->RemoveViewObject(7);
  EXPECT_EQ(listener->Take(), (Told{"add 1 -1 101", "add 40 -1 140", "move 1 7 0", "move 40 7 0", "remove 7 -1 140"}));
}

TEST_F(NetViewTest, CountsAmounts) {
  Ref<NetObject> five = Thing(1001, 5), three = Thing(1001, 3);
  view->AddViewObject(1, five);
  view->AddViewObject(2, three);
  view->AddViewObject(3, Thing(1002));
  EXPECT_EQ(view->CountViewObjectConfigID(1001), 8);
  EXPECT_EQ(view->CountViewObjectConfigID(1002), 1);
  five->SetPropInt("Amount", 2);
  EXPECT_EQ(view->CountViewObjectConfigID(1001), 5);
  view->RemoveViewObject(2);
  three->SetPropInt("Amount", 100);  // no longer in the view
  EXPECT_EQ(view->CountViewObjectConfigID(1001), 2);

  view->AddViewObject(1, Thing(1002, 4));  // replaces the five
  five->SetPropInt("Amount", 100);
  EXPECT_EQ(view->CountViewObjectConfigID(1001), 0);
  EXPECT_EQ(view->CountViewObjectConfigID(1002), 5);
  EXPECT_EQ(view->IndexOf(five), -1);
  EXPECT_EQ(view->ChildCount(), 2);
}

TEST_F(NetViewTest, VisitsInOrderUntilToldToStop) {
  for (int slot : {9, 4}) view->AddViewObject(slot, Thing(1001));
  EXPECT_EQ(view->GetViewObjectByID(1001), view->GetViewObject(4));
  std::vector<int> all, occupied;
  view->EnumerateAll([&](int slot, Ref<NetObject>) {
    all.push_back(slot);
    return slot < 2;
  });
  view->EnumerateOcuppied([&](int slot, Ref<NetObject>) {
    view->RemoveViewObject(slot);
    occupied.push_back(slot);
    return true;
  });
  EXPECT_EQ(all, (std::vector<int>{1, 2}));
  EXPECT_EQ(occupied, (std::vector<int>{4, 9}));
}
}  // namespace
