#include "platform/device/threads.h"

#include <gtest/gtest.h>

#include <climits>
#include <set>

#include "platform/device/random.h"
#include "platform/device/wall_clock.h"
#include "tests/trace.h"

TEST(Threads, WorkersHandTheirResultsToTheMainThread) {
  Trace();
  {
    WorkerPool pool(1);
    Ref<Work> failing = pool.Run([] { throw std::runtime_error("broken"); });
    Ref<Work> working = pool.Run([] {
      MainThread::Run([worker = MainThread::CurrentId()] {
        trace += worker != MainThread::Id() && MainThread::IsCurrent() ? "first " : "wrong thread ";
        MainThread::Run([] { trace += "later "; });
        throw std::runtime_error("ends itself alone");
      });
      MainThread::Run([] { trace += "second "; });
    });
    while (!working->IsDone()) std::this_thread::yield();
    EXPECT_EQ(failing->Error(), "broken");
    EXPECT_EQ(working->Error(), "");
  }
  MainThread::Deliver();
  EXPECT_EQ(Trace(), "first second ");  // jobs that these add wait for the next frame
  MainThread::Deliver();
  EXPECT_EQ(Trace(), "later ");
}

TEST(WallClock, CountsTicksFromTheYearOne) {
  WallClock::SetSource([] { return int64_t(1700000000123); }, 8 * 3600);  // 2023-11-14 22:13:20.123
  EXPECT_EQ(WallClock::UtcTicks(), 638355968001230000);
  EXPECT_EQ(WallClock::UtcMilliseconds(), 1700000000123);
  EXPECT_EQ(WallClock::LocalTicks() - WallClock::UtcTicks(), 288000000000);
  WallClock::SetSource(nullptr);
  EXPECT_GT(WallClock::UtcMilliseconds(), 1700000000123);
}

TEST(Random, CoversItsRangeWithoutTheUpperEnd) {
  Random random(7);
  std::set<int> seen;
  for (int i = 0; i < 1000; ++i) seen.insert(random.Int(-2, 3));
  EXPECT_EQ(seen, (std::set<int>{-2, -1, 0, 1, 2}));
  EXPECT_EQ(random.Int(5, 5), 5);
  EXPECT_GT(random.Int(INT_MIN, INT_MAX), INT_MIN);
  Random same(7), again(7);
  for (int i = 0; i < 100; ++i) EXPECT_EQ(same.Int(0, 1000), again.Int(0, 1000));
}
