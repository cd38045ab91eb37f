#include <gtest/gtest.h>

#include "base/clock.h"
#include "core/game_event_manager.h"
#include "core/timers/object_life.h"
#include "core/timers/object_timer.h"
#include "core/timers/timer_manager.h"
#include "tests/trace.h"

struct Timers : testing::Test {
  ~Timers() override { Scene::Stop(); }
  static void Frames(int count) {
    while (count-- > 0) Scene::Frame(0.25);
  }
  static void Tick(QuickVarList& args) { trace += "t" + args.GetValueToString(0); }
  static void Finish(QuickVarList&) { trace += "F"; }
  static void LifeTick(QuickVarList&, float time, float) { trace += std::to_string(int(time * 4)) + " "; }
  static void LifeFinish(QuickVarList&, float) { trace += "F"; }
};

TEST_F(Timers, OnNodesCountRealTimeWithoutPauses) {
  Ref<ObjectTimer> timer = ObjectTimer::CreateTimer("countdown");
  timer->Run(1, 2, Finish, Tick, false, New<QuickVarList>(7));
  FrameClock::SetScale(0);
  Frames(6);
  EXPECT_EQ(Trace(), "t7");
  timer->Pause();
  Frames(20);
  timer->Connitue();
  Frames(2);
  EXPECT_EQ(Trace(), "");  // the timer needs more than exactly two seconds
  Frames(1);
  EXPECT_EQ(Trace(), "t7F");
  EXPECT_FALSE(timer);
  FrameClock::SetScale(1);
}

TEST_F(Timers, OnNodesRepeatOrGoOnForever) {
  Ref<ObjectTimer> timer = ObjectTimer::CreateTimer("repeating"), endless = ObjectTimer::CreateTimer("endless");
  timer->Run(10, 1, Finish, {}, true);
  endless->Run(1, 0, Finish, Tick);
  Frames(11);
  EXPECT_EQ(Trace(), "FttF");
  EXPECT_TRUE(endless);
}

TEST_F(Timers, OfTheSceneEndWithIt) {
  Ref<ObjectLife> life = ObjectLife::CreateLeft();
  life->Set(0.5, 1, true, LifeFinish, LifeTick, true, nullptr, true);
  Frames(5);
  EXPECT_EQ(Trace(), "0 2 4 F0 ");
  life->ImmediateFinish();
  Frames(5);
  EXPECT_EQ(Trace(), "F");
  EXPECT_TRUE(life->IsOver());
  GameEventManager::RaiseEvent(GameEventTypes::ExitScene);
  life->ReStart(true);
  Frames(5);
  EXPECT_EQ(Trace(), "");
}

TEST_F(Timers, CountDownInWholeSeconds) {
  Ref<TimerManger> timers = TimerManger::Instance();
  auto tell = [](int remaining) { trace += std::to_string(remaining) + " "; };
  timers->SetTimer1(3, +tell);
  Frames(1);
  EXPECT_EQ(Trace(), "2 ");
  Frames(4);
  timers->CallBack2.Add(+[] { trace += "paused "; });
  timers->SetPasue();
  timers->SetPasue();
  Frames(9);
  EXPECT_EQ(Trace(), "1 paused ");
  timers->SetTimer1(0, +tell);
  timers->CallBack.Add(+[] { trace += "over "; });
  timers->SetTimer(1);
  Frames(9);
  EXPECT_EQ(Trace(), "-1 over ");
}
