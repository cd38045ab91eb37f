// Whoever taps twice on a button, since the line is slow or his finger was quick, has asked once.
#include "net/net_object_manager.h"
#include "net/sent_commands.h"
#include "platform/widgets/pointer.h"
#include "records/moving.h"
#include "tests/combat/fight.h"
#include "ui/buttons/trigger_listener.h"
#include "ui/widgets/shortcuts.h"

TEST_F(FightTest, QuickTapsSayTheSameThingOnce) {
  Ref<TriggerListener> button = Scene::AddRect("button", nullptr)->Add<TriggerListener>();
  int64_t who = 9;
  SetBtnClick(button, {button.get(), [&](int, Ref<Node>) { Send(AimAt{.who = who}); }});
  Ref<PointerEvent> finger = New<PointerEvent>();
  const auto tap = [&] { Pointers::Send(button->node, PointerKind::Click, *finger); };

  tap();
  tap();
  EXPECT_EQ(SaidWithin(1), "SELECT_TARGET 9");
  tap();
  EXPECT_EQ(SaidWithin(1), "") << "the first one has no answer yet";
  for (who = 7; who <= 9; who += 2) tap();
  EXPECT_EQ(SaidWithin(1), "SELECT_TARGET 7; SELECT_TARGET 9") << "another, and the first one again";
  answers = true;
  who = 7;
  tap();
  std::string said;
  Until([&] {
    said += Said();
    return SentCommands::AreAnswered();
  });
  EXPECT_EQ(said, "SELECT_TARGET 7") << "another thing";
  Run(0.6f);
  tap();
  EXPECT_EQ(SaidWithin(1), "SELECT_TARGET 7") << "again, after the answer";
  Pointers::Click(button->node);
  Pointers::Click(button->node);
  EXPECT_EQ(SaidWithin(1), "SELECT_TARGET 7; SELECT_TARGET 7") << "a button that clicks itself means each click";
}

TEST_F(FightTest, QuickTapsOnAThingSellItOnceWhileTheBagIsTidied) {
  Ref<NetView> bag = New<NetView>(6, 10);
  NetObjectManager::AddView(bag);
  Ref<NetObject> thing = New<NetObject>(6, 20210001);
  bag->AddViewObject(1, thing);
  Ref<TriggerListener> button = Scene::AddRect("button", nullptr)->Add<TriggerListener>();
  SetBtnClick(button, {button.get(), [&](int, Ref<Node>) {
    NetworkManager::SendCustom(CLIENT_CUSTOMMSG_AUTO_SELL, {thing});
  }});
  answers = true;
  NetworkManager::SendCustom(CLIENT_CUSTOMMSG_ARANGEITEM, {6});
  Ref<PointerEvent> finger = New<PointerEvent>();
  std::string said;
  for (int frame = 0; frame < 15; ++frame) {
    if (frame == 0 || frame == 5) Pointers::Send(button->node, PointerKind::Click, *finger);
    Run(0.06f);
    said += Said() + ";";
  }
  std::erase(said, ';');
  EXPECT_EQ(said, "ARANGEITEM 6AUTO_SELL 1");
}
