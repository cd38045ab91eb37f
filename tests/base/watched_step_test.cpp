#include "base/watched_step.h"

#include <gtest/gtest.h>

#include "base/object.h"

struct Walker : Object {
  [[gnu::noinline]] int Walk(volatile int& left) { return left > 0 ? Walk(left) + left : 0; }
};

// The steps run in another process, which may crash.
TEST(WatchedSteps, TellWhatCrashesOrNeverEnds) {
  GTEST_FLAG_SET(death_test_style, "threadsafe");
  auto walk = [](int turns, bool calls) {
    WatchedStep::patience = 200;
    WatchedStep::turns = turns;
    WatchedStep::script = "click Gate";
    const WatchedStep frame("a frame"), step("TakeWalk (walks.cpp:7)");
    volatile int left = 1;
    if (calls) Walker().Walk(left);
    while (left > 0) {}
  };
  EXPECT_EXIT(walk(1, false), testing::ExitedWithCode(1), "TakeWalk \\(walks.cpp:7\\) of \"click Gate\" never ends");
  EXPECT_EXIT(walk(2, false), testing::ExitedWithCode(1), "has not ended yet\n.*tests/base/watched_step_test.cpp:2.");
#ifndef __SANITIZE_ADDRESS__
  EXPECT_EXIT(walk(2, true), testing::KilledBySignal(SIGSEGV),
      "crashes in TakeWalk .*\n.*Walker::Walk.*tests/base/watched_step_test.cpp:8");
  auto isEndedByOthers = [] {
    const WatchedStep step("a long answer");
    raise(SIGABRT);
    std::_Exit(0);
  };
  EXPECT_EXIT(isEndedByOthers(), testing::KilledBySignal(SIGABRT), "crashes in a long answer");
#endif
}
