#include "core/texts/language.h"
#include "core/texts/markup.h"
#include "core/texts/numbers.h"
#include "tests/core/panels.h"
#include "tests/core/tables.h"
#include "tests/trace.h"

using namespace GameItemUtil;

struct Texts : testing::Test {
  Texts() {
    tables.AddTexts("pack",
        "item_101\tLamp\nrank_5\tKnight\nsystem_91000313\tno guild\ngreet\t{0:@} of {1:rank}{2:@guild}!\n"
        "activity_Cumulative_04_x\t{0} days\ntext_ui_acitvity_10\tfor ever\nstringui_82\tW\nstringui_84\tE\n"
        "text_ui_day\td \ntext_ui_hour\th \ntext_ui_minute\tm \ntext_ui_second\ts \n"
        "system_91000063\tD\nsystem_91000064\tH\nsystem_91000065\tM\nsystem_91000066\tS\n");
    tables.Add("language", "Value\npack\n");
    EXPECT_EQ(GetLanguage("greet"), " ");  // nothing is loaded yet
    Tables::Load();
  }
  Tables tables;
};

TEST_F(Texts, FillTheirItemsWithTranslations) {
  EXPECT_EQ(GetLanguageThenFormat("greet", {"item_101", 5, ""}), "Lamp of Knightno guild!");
  EXPECT_EQ(GetLanguageThenFormat("greet", {"sword", 6, "Foxes"}), "sword of 6Foxes!");
  EXPECT_EQ(GetLanguageThenFormat("greet"), "{0:@} of {1:rank}{2:@guild}!");
  EXPECT_EQ(GetLanguageThenFormat("activity_Cumulative_04_x", {"366"}), "for ever");
  EXPECT_EQ(GetLanguageThenFormat("activity_Cumulative_04_x", {"365"}), "365 days");
  EXPECT_EQ(GetLanguage("unknown"), "");
}

TEST_F(Texts, KeepWhatPlayersTypedPlain) {
  const std::string name = "<size=90><href color=FF0000FF content=3,1>Li</href>",
                    plain = "＜size=90>＜href color=FF0000FF content=3,1>Li＜/href>";
  EXPECT_EQ(PlainText(name), plain);
  EXPECT_EQ(
      GetLanguageThenFormat("greet", {"<color=red>Li</color>", 5, ""}), "<color=red>Li</color> of Knightno guild!")
      << "what the server and the tables say stays as it is";
}

TEST_F(Texts, TellAmountsAndDurations) {
  EXPECT_EQ(FormatMoneyToString(9999, 2), "9999");
  EXPECT_EQ(FormatMoneyToString(12345, 1), "1.2W");
  EXPECT_EQ(FormatMoneyToString(12345678, 1), "1234.6W");
  EXPECT_EQ(FormatMoneyToString(123456789, 2), "1.23E");
  EXPECT_EQ(FormatMoneyToString(-123456, 2), "-123456");
  EXPECT_EQ(FormatPurseToString(99'999), "99999");
  EXPECT_EQ(FormatPurseToString(129'999), "12W") << "never more than there is";
  EXPECT_EQ(GetNumberDigit(2500), 1000);
  struct {
    double seconds;
    const char* text;
  } cases[] = {{59, "59s "}, {59.5, "59.5s "}, {119.6, "2m 0s "}, {3661, "1h 1m 1s "}, {86400, "24h 0m 0s "},
      {90061, "1d 1h 1m 1s "}};
  for (auto& c : cases) EXPECT_EQ(FormatSecondToString(c.seconds), c.text);
  EXPECT_EQ(FormatTimeSpanToString(std::chrono::hours(49)), "2d 1h ");
  EXPECT_EQ(FormatTimeSpanToString(std::chrono::hours(-1)), "");
  EXPECT_EQ(TimeFloatParseString(-5) + TimeFloatParseString(360'000), "00:00:00100:00:00");
  EXPECT_EQ(GameTools::FormatTimeBySceond(3725), "1H2M5S");
  EXPECT_EQ(GameTools::FormatTimeByMsecond(3'600'000), "1H");
  EXPECT_EQ(GameTools::FormatTimeBySceond(0), "0S");
}

// A panel that the tested code only knows by name.
struct SystemMessagePanel : Component {
  OPERATION(ShowSystemMessage);
  void ShowSystemMessage(const std::string& text) { trace += text; }
};
REGISTER(SystemMessagePanel);

TEST_F(Texts, ReachPanelsThatMayNotExist) {
  TestPanels panels;
  PanelHost::Set(nullptr);
  ShowSystemMessage("nobody hears this");
  PanelHost::Set(&panels);
  ShowSystemMessageByLanguage("item_101");
  EXPECT_EQ(Trace(), "Lamp");
  EXPECT_FALSE(CallPanel("SystemMessagePanel", "Dance", {1}));
  TellInWindow("no such panel yet");
  ClosePanel("SystemMessagePanel");
  EXPECT_FALSE(CallPanel("SystemMessagePanel", "ShowSystemMessage", {"closed"}));
}
