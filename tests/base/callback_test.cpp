#include "base/callback.h"

#include <gtest/gtest.h>

#include "tests/trace.h"

struct Listener : Object {
  explicit Listener(char n) : name(n) {}
  void Hear(int) { trace += name; }
  void Fail(int) { throw std::runtime_error("expected by the test"); }
  char name;
};

static Callback<void(int)> Hearing(const Ref<Listener>& who) { return {who.get(), &Listener::Hear}; }

struct Callbacks : testing::Test {
  Ref<Listener> a = New<Listener>('a'), b = New<Listener>('b'), c = New<Listener>('c');
  CallbackList<int> list;
};

TEST(References, DoNotKeepWhatIsWeakAndThrowOnNone) {
  struct Owner : Object {
    Weak<Owner> next;
  };
  Ref<Owner> first = New<Owner>(), second = New<Owner>();
  second->next = first;
  EXPECT_EQ(second->next.Get(), first);
  first = nullptr;
  EXPECT_FALSE(second->next);
  try {
    second->next->next = nullptr;
    FAIL() << "used none";
  } catch (const NoneError& error) {
    EXPECT_NE(std::string(error.what()).find("Owner that is none"), std::string::npos) << error.what();
  }
}

TEST_F(Callbacks, RemoveTheOneAskedFor) {
  for (auto& who : {a, b, a, c, a}) list.Add(Hearing(who));
  list.RemoveLatest(Hearing(a));
  list.AddOnce(Hearing(c));
  list(1);
  EXPECT_EQ(Trace(), "abac");
  list.RemoveFirst(Hearing(a));
  list(1);
  EXPECT_EQ(Trace(), "bac");
}

TEST_F(Callbacks, MayChangeTheListWhileItIsCalled) {
  Callback<void(int)> change{b.get(), [&](int) {
    trace += '!';
    list.RemoveFirst(Hearing(b));
    list.RemoveFirst(change);
    list.Add(Hearing(b));
  }};
  list.Add(Hearing(b));
  list.Add(change);
  list.Add(Hearing(c));
  list(1);
  EXPECT_EQ(Trace(), "b!cb");  // all present listeners are called, and the new one, too
  list.Add(change);
  list.Add(Hearing(a));
  list.CallPresent(1);
  EXPECT_EQ(Trace(), "cb!a");  // the new one is not called
}

TEST_F(Callbacks, FailEachOnItsOwnOrEndTheWalk) {
  list.Add({a.get(), &Listener::Fail});
  list.Add(Hearing(c));
  list.CallEach(1);
  EXPECT_EQ(Trace(), "c");
  EXPECT_THROW(list(1), std::runtime_error);
  c = nullptr;  // the list doesn't keep its listeners alive
  list.CallEach(1);
  EXPECT_EQ(Trace(), "");
}
