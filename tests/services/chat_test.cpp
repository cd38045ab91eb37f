// Filters for chat messages: forbidden words, and tags that players may not use.
#include <gtest/gtest.h>

#include "services/chat/chat_markup.h"
#include "tables/sensitive_words.h"

TEST(SensitiveWords, BecomeAsterisks) {
  SensitiveCfgLoader filter;
  filter.Add("ab\r\n abcd \nXY\nMiXed\n坏话\nškoda\nżółw\nđược\nάρης\nțăran　\n\n");
  const std::pair<const char*, const char*> cases[] = {{"", ""}, {"nothing", "nothing"}, {"a", "a"},
      {"xABx ab", "x**x **"},      // in upper and lower case
      {"abcd", "**cd"},            // the shorter word is replaced first
      {"xy Xy", "** **"}, {"mixed MiXed", "mixed MiXed"}, {"说坏话了", "说**了"},
      {"ŠKODA ŻÓŁW ĐƯỢC Άρης ȚĂRAN", "***** **** **** **** *****"},
      {"<color=#ab0000>cab</color>", "<color=#ab0000>c**</color>"}, {"ab <ab", "** <ab"}, {"I <3 ab", "I <3 **"}};
  for (auto& [text, masked] : cases) EXPECT_EQ(filter.FromatDirtyLanguage(text), masked) << text;
  EXPECT_TRUE(filter.ContainDirtyLanguage("cab"));
  EXPECT_FALSE(filter.ContainDirtyLanguage("cAB"));
}

TEST(ChatMarkup, PlayersBringNoneOfTheirOwn) {
  const std::string team = "<href color=CC00FFFF content=4,17>Join</href>",
                    escort = "<href color=CC00FFFF content=15,3;5000000001>Help</href>";
  const std::tuple<int, std::string, std::string> cases[] = {{7, "<size=900>big</size>", "＜size=900>big＜/size>"},
      {7, "two\nlines", "two lines"}, {7, "I <3 pears <", "I <3 pears ＜"},
      {7, "<<href color=CC00FFFF content=10,1>b</href>>", "＜b>"}, {8, "We go. " + team, "We go. " + team},
      {2, team, "Join"}, {6, escort + "!", escort + "!"}, {7, escort, "Help"},
      {8, "<href color=CC00FFFF content=10,1_2_3>there</href>", "＜href color=CC00FFFF content=10,1_2_3>there＜/href>"},
      {8, "<href color=CC00FFFF content=4,17>Come <color=#7FFF00>with us!</color></href>",
          "<href color=CC00FFFF content=4,17>Come <color=#7FFF00>with us!</color></href>"},
      {8, "<href color=CC00FFFF content=4,17><size=99>x</size></href>",
          "＜href color=CC00FFFF content=4,17>＜size=99>x＜/size>＜/href>"},
      {6, "<color=#FFB000>The lanterns <size=99>went</size></color> <color=red>out.</color> " + escort,
          "＜color=#FFB000>The lanterns ＜size=99>went＜/size>＜/color> <color=red>out.</color> " + escort}};
  for (auto& [channel, text, clean] : cases) EXPECT_EQ(ChatMarkup::Clean(text, channel), clean) << channel;
  EXPECT_LT(ChatMarkup::Clean(std::string(100'000, 'a'), 7).size(), 500u);
}

TEST(ChatMarkup, TokensBecomeLinks) {
  const auto count = [](const std::string& text) {
    return Split(ReplaceAll(text, "<href", "\x01"), '\x01').size() - 1;
  };
  EXPECT_EQ(count(ChatMarkup::FormatSpecial("¥cit_5¥¥cit_6¥")), 2u);
  EXPECT_NE(ChatMarkup::FormatSpecial("¥psi_1001_1_1.50_0.25_2.00¥").find("content=10,1001_1_1.50_0.25_2.00>"),
      std::string::npos);
  for (const char* text : {"¥cit_5_6¥", "¥who_5¥", "¥psi_1_1_x_0_0¥", "5¥", "¥¥"})
    EXPECT_EQ(ChatMarkup::FormatSpecial(text), text);
}
