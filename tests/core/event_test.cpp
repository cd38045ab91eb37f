#include "core/game_event_manager.h"

#include <gtest/gtest.h>

#include <thread>

#include "tests/trace.h"

using enum GameEventTypes;

struct Hearer : Object {
  void Hear(GameEventTypes event, QuickVarList& args) {
    trace += std::string(NameOf(event)) + args.GetValueToString(0) + " ";
    if (event == ExitScene) GameEventManager::EnableEventFiring = false;
    if (event == BeginSkill) throw std::runtime_error("expected by the test");
    if (event == KillNpc) GameEventManager::RegisterEvent(KillNpc, Second());
  }
  void HearToo(GameEventTypes, QuickVarList&) { trace += "too "; }
  GameEventCallback First() { return {this, &Hearer::Hear}; }
  GameEventCallback Second() { return {this, &Hearer::HearToo}; }
};

struct Events : testing::Test {
  ~Events() override { Scene::Stop(); }
  Ref<Hearer> hearer = New<Hearer>();
};

TEST_F(Events, ReachThoseWhoRegisteredInOrder) {
  GameEventManager::RaiseEvent(EndSkill);  // there are no listeners yet
  GameEventManager::RegisterEvent(EndSkill, hearer->First());
  GameEventManager::RegisterEvent(EndSkill, hearer->Second());
  GameEventManager::RegisterEvent(EndSkill, hearer->First());
  GameEventManager::UnregisterEvent(EndSkill, hearer->First());
  GameEventManager::RaiseEvent(EndSkill, PooledList(5));
  EXPECT_EQ(Trace(), "EndSkill5 too ");

  GameEventManager::RegisterEvent(BeginSkill, hearer->First());
  GameEventManager::RegisterEvent(BeginSkill, hearer->Second());
  GameEventManager::RaiseEvent(BeginSkill);
  GameEventManager::RaiseEvent(BeginSkill);
  EXPECT_EQ(Trace(), "BeginSkill BeginSkill ");  // after an exception the other listeners aren't called
  GameEventManager::RegisterEvent(KillNpc, hearer->First());
  GameEventManager::RaiseEvent(KillNpc);
  EXPECT_EQ(Trace(), "KillNpc too ");  // a new listener is called for the current event, too
}

TEST_F(Events, FromThreadsWaitForFiring) {
  for (auto event : {EngineMove, ExitScene, EngineIdle}) GameEventManager::RegisterEvent(event, hearer->First());
  GameEventManager::RaiseEventSocket(EngineMove, New<QuickVarList>(1));
  GameEventManager::RaiseEventSocket(ExitScene);
  GameEventManager::RaiseEventSocket(EngineMove, New<QuickVarList>(2));
  Scene::Frame(0.01);
  EXPECT_EQ(Trace(), "EngineMove1 ExitScene ");
  GameEventManager::RaiseEventSocket(EngineIdle);
  Scene::Frame(0.01);
  EXPECT_EQ(Trace(), "");
  GameEventManager::EnableEventFiring = true;
  Scene::Frame(0.01);
  EXPECT_EQ(Trace(), "EngineMove2 EngineIdle ");
}

TEST_F(Events, HoldTheirThreadUntilTheyAreRaisedOrTheBusHasEnded) {
  GameEventManager::RegisterEvent(EngineDeclareRecordTable, hearer->First());
  std::atomic<int> returned = 0;
  auto declare = [&] {
    GameEventManager::RaiseEventSocketSync(EngineDeclareRecordTable, hearer);
    ++returned;
  };
  std::thread first(declare);
  while (returned == 0) Scene::Frame(0.01);
  first.join();
  EXPECT_EQ(Trace(), "EngineDeclareRecordTable ");
  GameEventManager::EnableEventFiring = false;
  std::thread second(declare);
  for (int i = 0; i < 10; ++i) {
    Scene::Frame(0.01);
    std::this_thread::yield();
  }
  EXPECT_EQ(returned, 1);
  Scene::Stop();
  second.join();
}
