// Functions open at certain levels, and VIP levels give what their table says.
#include "tables/functions.h"
#include "tables/vip.h"
#include "tests/sandbox/played.h"

struct FunctionsTest : PlayedTest {
  // Returns a cell of the player's record as the client knows it: `column` of the row that begins with `id`.
  static int Cell(const std::string& record, int id, int column) {
    for (int row = 0; row < MainPlayer()->GetRecordRowNum(record); ++row)
      if (MainPlayer()->GetRecordValue(record, row, 0).GetInt() == id)
        return MainPlayer()->GetRecordValue(record, row, column).GetInt();
    return -1;
  }
};

TEST_F(FunctionsTest, OpenWithTheirLevelOrAWord) {
  constexpr int pets = 10, wings = 7;  // open at levels 7 and 12
  Until([&] { return Cell("ButtonControlRecord", pets, 1) == 2; });
  Say("set Level 9");
  Until([&] { return Cell("ButtonControlRecord", pets, 1) == 0; });
  EXPECT_EQ(Cell("ButtonControlRecord", wings, 1), 2);
  Say("open Wing");
  Say("lock 10 1");
  Until([&] { return Cell("ButtonControlRecord", wings, 1) == 0 && Cell("ButtonControlRecord", pets, 1) == 1; });
  EXPECT_TRUE(Say("open Nonsense").starts_with("failed: "));
  Say("redpoint 1 1 3,7");
  Say("shield 10");
  Until([&] { return Cell("red_point_rec", 1, 1) == 1 && Cell("FunctionShieldRecord", pets, 0) == pets; });
  Say("shield 10 0");
  Until([&] { return Cell("FunctionShieldRecord", pets, 0) == -1; });
}

// The role is from a version in which these functions were still closed.
TEST_F(FunctionsTest, ARoleFromBeforeGetsWhatItsLevelAllows) {
  Say("set Level 40");
  Say("lock all 2");
  Say("lock 10 1");
  Say("scene 1002");
  Until([&] { return Cell("ButtonControlRecord", 10, 1) == 0; });
  const auto functions = ConfigManager::Get<ButtonControlCfgLoader>();  // keeps the rows alive
  for (auto& [id, function] : functions->GetData()) {
    if (function.UnlockType == 1) {
      EXPECT_EQ(Cell("ButtonControlRecord", id, 1) == 0, function.UnlockNum <= 40) << id;
    }
  }
}

TEST_F(FunctionsTest, VipLastsAsLongAsItWasGiven) {
  const int fly = int(ActionType::VIP_TYPE_TASK_TRANSMIT), entry = int(ActionType::VIP_TYPE_CLONE_EXP);
  Until([&] { return Cell("VIPLimitRec", fly, 2) == 0; });
  Say("vip 3 2");
  Until([&] { return Cell("VIPLimitRec", fly, 2) == 1 && MainPlayer()->Get(prop::VIPLevel) == 3; });
  Command(CLIENT_CUSTOMMSG_VIP_BUY_EVENT, {entry, 0});
  Until([&] { return Cell("VIPLimitRec", entry, 1) == 1; });
  Say("clock 86400");
  Until([&] { return Cell("VIPLimitRec", entry, 1) == 0; });
  EXPECT_EQ(Cell("VIPLimitRec", fly, 2), 1);
  Say("clock 173600");
  Until([&] { return Cell("VIPLimitRec", fly, 2) == 0; });
}
