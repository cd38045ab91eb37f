// Parts that a sheet or a tool may use without any code of a panel.
#include "tests/widgets/screen.h"
#include "ui/lists/center_on_child.h"
#include "ui/text/parse_rich_string.h"

using SmallPartsTest = ScreenTest;

TEST_F(SmallPartsTest, AReelGoesRoundChildByChild) {
  Ref<Node> reel = AddBox("Reel", root, {0, 0, 100, 1200});
  for (char name = 'a'; name < 'd'; ++name) AddBox(std::string(1, name), reel, {0, 0, 100, 120});
  Ref<CenterOnChild> turns = reel->Add<CenterOnChild>();
  turns->onChildCenterFinished = {&*turns, [](Ref<Node> child) { trace += child->name; }};
  const float foot = reel->Child(0)->LocalPosition().y, begin = reel->LocalPosition().y;
  turns->CenterOn(reel, 200);
  EXPECT_EQ(reel->LocalPosition().y, begin) << "nothing shows it";
  turns->ScrollView = root->GetRect();
  turns->CenterOn(nullptr, 200);
  for (int i = 0; i < 5; ++i) turns->CenterOn(reel, 50);  // what is beyond 120 doesn't count for the next
  EXPECT_EQ(Trace(), "b");
  EXPECT_FLOAT_EQ(reel->LocalPosition().y, begin + 250);
  EXPECT_FLOAT_EQ(reel->Child(2)->LocalPosition().y, foot - 1200);
  turns->CenterOn(reel, 50);
  EXPECT_EQ(Trace(), "c");
}

TEST(ParseRichString, KnowsItsFewSymbolsAndNothingElse) {
  struct {
    const char *text, *plain;
  } cases[] = {{"a<u>b</u>c", "abc"}, {"<U>a</U> <b>", "<U>a</U> <b>"}, {"<u><s></s></href>x", "x"}, {"<<u>u>", "<u>"},
      {"<href url=shop content=5>Shop</href>!", "Shop!"}, {"<href content=5 x url=a url=shop>S", "S"},
      {"<href url=shop content=>S", "<href url=shop content=>S"},
      {"<href url=a\tcontent=5>S", "<href url=a\tcontent=5>S"}, {"a<href ", "a<href "}, {"a<href u", "a"}, {"a<", "a<"},
      {"", ""}};
  for (auto& [text, plain] : cases) EXPECT_EQ(ParseRichString::StripSymbols(text), plain);
  ParseRichString::State state;
  size_t at = 1;
  EXPECT_TRUE(ParseRichString::ParseSymbol("a<href url=x url=shop content=5>b", at, state));
  EXPECT_EQ(at, 32u);
  EXPECT_EQ(state.href->url + state.href->content, "shop5");
  EXPECT_EQ(ParseRichString::EncodeColor24({1, 0.5f, 0, 1}), "FF8000");
  EXPECT_EQ(ParseRichString::EncodeColor32(ParseRichString::ParseColor32("x12aB34fe", 1)), "12AB34FE");
  EXPECT_EQ(ParseRichString::EncodeColor32({0, 0, 0, -1 / 255.0f}), "FFFFFFFF");
  EXPECT_THROW(ParseRichString::ParseColor24("12345"), std::out_of_range);
}
