#include "base/operation.h"

#include <gtest/gtest.h>

#include "base/log.h"

namespace {
struct Shop : Object {
  using Family = Shop;
  std::string heard;
  OPERATION(Sell);
  void Sell(int item, const std::string& to, float price, bool wrapped) {
    heard = Format("{0} {1} {2} {3}", {item, to, price, wrapped});
  }
  OPERATION(PriceOf);
  static int PriceOf(int item) { return item * 2; }
  OPERATION(Owner);
  Ref<Object> Owner(Ref<Shop> other) const { return other; }
  OPERATION(All);
  void All(QuickVarList& args) { heard = std::to_string(args.Count()); }
  HANDLER(OnClickSell);
  void OnClickSell() { heard = "click"; }
};
REGISTER(Shop);
}  // namespace

TEST(Operations, TakeTheArgumentsThatTheyDeclare) {
  Ref<Shop> shop = New<Shop>();
  auto call = [&](const char* name, const PooledList& args) { return CallOperation(shop, name, args), shop->heard; };
  EXPECT_EQ(call("Sell", {7, "Wen", 1.5, 1}), "7 Wen 1.5 1");
  EXPECT_EQ(call("Sell", {7}), "7  0 0");
  EXPECT_EQ(call("All", {1, 2, 3}), "3");
  PooledList question{21}, owner{shop}, wrong{New<Object>()};
  CallOperation(shop, "PriceOf", question);
  CallOperation(shop, "Owner", owner);
  CallOperation(shop, "Owner", wrong);
  EXPECT_EQ(question->GetInt(1), 42);
  EXPECT_EQ(owner->GetObject(1), shop);
  EXPECT_EQ(wrong->GetObject(1), nullptr);
}

TEST(Operations, ThatAreLackingAreToldOnce) {
  Ref<Shop> shop = New<Shop>();
  ResetLogCounts();
  // This is a handler for buttons, not an operation.
  for (int i = 0; i < 30; ++i) EXPECT_FALSE(CallOperation(shop, "OnClickSell", PooledList()));
  EXPECT_EQ(CountedLogs().errors, 1);
  EXPECT_NE(CountedLogs().lastError.find("Shop has no operation OnClickSell"), std::string::npos)
      << CountedLogs().lastError;
}
