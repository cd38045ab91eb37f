#include "sandbox/world/endless.h"

#include <gtest/gtest.h>

#include "base/text.h"
#include "net/wire/rule_reader.h"

namespace {
using namespace sandbox;

std::vector<int> NumbersIn(const NetSender& message) {
  NetReceiver received(message.Bytes());
  RuleReader reader(received);
  reader.ReadVarlistInt();
  QuickVarList list;
  reader.ReadVarlist(list);
  std::vector<int> numbers;
  for (int at = 1; at < list.Count(); at += 2) numbers.push_back(list.GetInt(at));
  return numbers;
}

TEST(EndlessLists, AreToldAsFarAsOneMessageHolds) {
  Declarations names;
  const ServerMessages write(names);
  std::vector<Variant> few{7}, endless{7};
  for (int i = 0; i < 5000; ++i) {
    for (auto* list : {&few, &endless})
      if (list == &endless || i < 3) list->insert(list->end(), {i, std::to_string(std::hash<int>()(i * 7919) * 977)});
  }
  EXPECT_EQ(NumbersIn(FirstOf(write, SERVER_CUSTOMMSG_MARRY_LIST, few, 2)), (std::vector{0, 1, 2}));
  const NetSender first = FirstOf(write, SERVER_CUSTOMMSG_MARRY_LIST, endless, 2),
                  last = LastOf(write, SERVER_CUSTOMMSG_MARRY_LIST, endless, 2);
  for (const NetSender& message : {first, last}) {
    EXPECT_TRUE(ServerMessages::CanTravel(ServerMessages::Shortest(message)));
    EXPECT_GT(NumbersIn(message).size(), 500u);
  }
  EXPECT_EQ(NumbersIn(first).front(), 0);
  EXPECT_EQ(NumbersIn(last).back(), 4999);
}
}  // namespace
