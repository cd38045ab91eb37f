#include "net/subscriptions.h"
#include "records/honours.h"
#include "tests/sandbox/played.h"

namespace {
TEST_F(PlayedTest, ARecordReadsAtTheClientAsTheServerFillsIt) {
  struct Ear : Object {
    int heard = 0;
    void Hear() { ++heard; }
  };
  Ref<Ear> ear = New<Ear>();
  Subscriptions changes;
  changes.Listen<Titles>(MainPlayer(), {ear.get(), &Ear::Hear});

  With([](sandbox::Player& p) {
    auto titles = Titles::Of(p);
    titles.Put({.title = 101});
    titles.Put({.title = 102, .until = 5});
    titles.Put({.title = 103});
    titles.Put({.title = 101, .until = 5'000'000'000});  // replaces the row
    titles.RemoveOf(102);
  });
  Until([&] { return ear->heard == 5; });
  std::vector<std::pair<int, int64_t>> read;
  for (const Titles& title : Titles::Of(MainPlayer())) read.emplace_back(title.title, title.until);
  EXPECT_EQ(read, (std::vector<std::pair<int, int64_t>>{{101, 5'000'000'000}, {103, 0}}));
  EXPECT_EQ(Titles::Find(MainPlayer(), &Titles::until, 5'000'000'000)->title, 101);
  const auto lost = Titles::Find(MainPlayer(), 102);
  EXPECT_FALSE(lost);
  EXPECT_EQ(lost->title, 102) << "a new one";
}

TEST(Records, AreComparedWithWhatTheServerDeclares) {
  auto isFine = [](std::vector<std::string> columns) {
    return record_columns::Mistake(Titles::Record, columns).empty();
  };
  EXPECT_TRUE(isFine({"int title", "long until"}));
  EXPECT_FALSE(isFine({"int title", "int until"}));
  EXPECT_FALSE(isFine({"int title", "long since"}));
  EXPECT_FALSE(isFine({"int title"}));
  EXPECT_FALSE(isFine({"int title", "long until", "int worn"}));
}
}  // namespace
