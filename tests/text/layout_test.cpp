#include "platform/text/layout.h"

#include <gtest/gtest.h>

#include "platform/draw/mesh.h"
#include "platform/text/glyph_atlas.h"

namespace {
constexpr float size = 20;  // also the width of a Chinese character

// The size in the settings is always overwritten. An area left at its default becomes 1000 by
// 1000, large enough that short texts neither wrap nor shrink.
TextLayout Arranged(std::string_view text, TextSettings settings = {}) {
  settings.size = size;
  if (settings.area == Box2()) settings.area = {0, 0, 1000, 1000};
  TextLayout layout;
  layout.Set(text, settings);
  return layout;
}

// Ends each line with "|", so an empty line shows as a lone "|". Tags and line breaks stay in the
// result, because the pieces are cut from the source text.
std::string LinesOf(std::string_view text, float width, TextSettings settings = {}) {
  settings.area = {0, 0, width, 1000};
  TextLayout layout = Arranged(text, settings);
  std::string lines;
  for (const TextLine& line : layout.Lines()) lines += SubText(text, line.first, line.end - line.first) + "|";
  return lines;
}

// Spaces count as not seen, so "1 < 2 > 1" comes back as "1<2>1".
std::string SeenOf(std::string_view text) {  // the visible letters, with "#" for a picture
  TextLayout layout = Arranged(text);
  std::string seen;
  for (int i = 0; i < layout.LetterCount(); ++i)
    if (layout.IsSeen(i)) seen += layout.IsPicture(i) ? "#" : SubText(text, i, 1);
  return seen;
}
}  // namespace

// Letter i owns the corners from 4 * i on, whether it is seen or not, and four more follow at the
// end. This must hold for tags, characters of two units and broken UTF-8 as well, or every later
// index would be shifted.
TEST(TextLayout, GivesFourCornersForEveryUnitOfTheText) {
  for (std::string text :
      {"", "a b\nc", "红色", "<color=#ff0000>红</color>", "<quad material=2 size=22 x=0.1 y=0.1 width=1 height=1/>",
          "\xF0\x9F\x98\x80!", "e\xCC\x81t", "\xFF\x80<b", "<b\xE7>a"})
    for (bool rich : {true, false})
      EXPECT_EQ(int(Arranged(text, {.rich = rich}).Vertices().size()), 4 * CharCount(text) + 4) << text;
}

// "H" has corners 0 to 3 and the picture 4 to 7. Glyphs run clockwise from the upper left,
// pictures counterclockwise from the lower left, so code that changes corners must not assume one
// order for both.
TEST(TextLayout, OrdersTheCornersOfGlyphsAndPictures) {
  auto at = Arranged("H<quad size=30 x=0.25 y=0.5 width=1 height=1/>").Vertices();
  EXPECT_LT(at[0].at.x, at[1].at.x);  // upper left, upper right, lower right, lower left
  EXPECT_EQ(at[0].at.y, at[1].at.y);
  EXPECT_GT(at[1].at.y, at[2].at.y);
  EXPECT_EQ(at[0].at.x, at[3].at.x);
  EXPECT_EQ(at[5].at - at[4].at, Vec2(30, 0));  // lower left, lower right, upper right, upper left
  EXPECT_EQ(at[6].at - at[4].at, Vec2(30, 30));
  EXPECT_EQ(at[7].at - at[4].at, Vec2(0, 30));
  EXPECT_EQ(at[4].uv, Vec2(0.25f, 0.5f));
  EXPECT_EQ(at[8].at, at[11].at);  // the rest of the tag is an invisible point behind the picture
  EXPECT_EQ(at[8].at.x, at[5].at.x);
}

TEST(TextLayout, BreaksLines) {
  struct {
    const char* text;
    float width;
    const char* lines;
  } cases[] = {
      {"one two three", 80, "one two |three|"},
      {"one two     three", 80, "one two     |three|"},  // spaces may go beyond the edge
      {"one\n\ntwo\n", 80, "one\n|\n|two\n||"},
      {"红布白线，纸上", 80, "红布白|线，纸上|"},  // no line begins with a closing mark
      {"红布白「线」纸", 80, "红布白|「线」纸|"},  // or ends with an opening one
      {"红布Lv.42灯笼", 90, "红布Lv.42|灯笼|"},
      {"一二三四。。", 80, "一二三|四。。|"},
      {"a counterrevolution", 80, "a counte|rrevoluti|on|"},  // longer than any line
      {"Bo: all\u00A0of\u00A0it\u00A0is\u00A0one\u00A0word", 65,
          "Bo: all\u00A0|of\u00A0it\u00A0is\u00A0|one\u00A0w|ord|"},
      {"<color=red>红布</color>白<b>线</b>纸", 60, "<color=red>红布</color>白<b>|线</b>纸|"},
      {"红", 5, "红|"},
  };
  // A width of 80 holds four Chinese characters. In "红布白线，纸上" the comma would begin the second
  // line, so "线" moves down with it. Tags take no width, a line break belongs to the line it ends,
  // and a line takes at least one letter even when the area is only 5 wide.
  for (auto& [text, width, lines] : cases) EXPECT_EQ(LinesOf(text, width), lines);
  // Without wrapping only line breaks divide the text, however narrow the area is.
  EXPECT_EQ(LinesOf("one two\nthree", 30, {.wraps = false}), "one two\n|three|");
}

TEST(TextLayout, AlignsInNineWays) {
  TextSettings settings{.area = {-50, -30, 100, 60}};
  for (int i = 0; i < 9; ++i) {
    settings.align = TextAlign(i);
    TextLayout layout = Arranged("红布", settings);
    // The text is 40 wide in an area of 100, which leaves 60: the left edge is at -50, -20 or 10.
    // Vertically 60 - 28 leaves 32, so the top is at 30, 14 or -2.
    EXPECT_EQ(layout.At(0).x, -50 + 30 * (i % 3)) << i;
    EXPECT_EQ(layout.LineTop(0), 30 - 16 * (i / 3)) << i;
  }
  settings.align = TextAlign::MiddleCenter;
  TextLayout layout = Arranged("红\n红布 ", settings);
  EXPECT_EQ(layout.At(0).x, -10);  // each line is centred by itself, without the spaces at its end
  EXPECT_EQ(layout.At(2).x, -20);
  EXPECT_EQ(layout.At(0).baseline - layout.At(2).baseline, 28);

  // Corner 0 is the top of the first letter and corner 10 the bottom of letter 2, in the second
  // line. Their middle must be near the centre of the area, at 0.
  auto corners = layout.Vertices();  // the letters themselves are centred vertically
  EXPECT_NEAR((corners[0].at.y + corners[10].at.y) / 2, 0, 1.5f);
}

TEST(TextLayout, ReadsMarkup) {
  struct {
    const char* text;
    const char* seen;
  } cases[] = {
      {"<color=#A83325>a</color>b", "ab"},
      {"<b><i>a</b></i>b", "ab"},
      {"<size=40>a</size>", "a"},
      {"<material=2>a</material>", "a"},
      {"<quad size=20/>a", "#a"},
      {"<color=red>open", "open"},
      {"1 < 2 > 1", "1<2>1"},
      {"<href x>a", "<hrefx>a"},
      {"a</color>", "a</color>"},
      {"<color=nocolour>a", "<color=nocolour>a"},
      {"<size=nan>a", "<size=nan>a"},
      {"<b", "<b"},
  };
  // Tags that are unknown, unfinished, have an unreadable value or close nothing stay visible as
  // plain letters. Tags that are never closed or close in the wrong order still work.
  for (auto& [text, seen] : cases) EXPECT_EQ(SeenOf(text), seen);

  auto packed = [](float r, float g, float b, float a = 1) { return PackColor({r, g, b, a}); };
  // The index counts the tag as well: "<color=#A83325>" has 15 units, so 15 is the "a", and after
  // "</color>" the "b" is 24.
  auto color = [](const char* text, int letter) {
    return Arranged(text, {.color = {0, 0, 0, 1}}).Quad(letter)[0].color;
  };
  const uint32_t red = packed(0xA8 / 255.0f, 0x33 / 255.0f, 0x25 / 255.0f);
  EXPECT_EQ(color("<color=#A83325>a</color>b", 15), red);
  EXPECT_EQ(color("<color=#A83325>a</color>b", 24), packed(0, 0, 0));
  EXPECT_EQ(color("<color=A83325>a", 14), red);  // some texts leave out the "#"
  // Two more digits give the opacity. It is in the top byte of the packed colour, so the mask
  // leaves the same red with opacity 0.
  EXPECT_EQ(color("<color=#A8332500>a", 17), red & 0xFFFFFF);
  EXPECT_EQ(color("<color=#A83325><b>a</color></b>", 18), red);
  EXPECT_EQ(color("<color=red>a", 11), color("<color=#ff0000>a", 15));

  // The widths add up to 20 + 40, and the line is as high as its largest letter needs, 2 * 28.
  TextLayout large = Arranged("红<size=40>红</size>");
  EXPECT_EQ(large.Width(), 60);
  EXPECT_EQ(large.Height(1000), 56);
}

TEST(TextLayout, WritesAmountsAndSpansAsPlayersReadThem) {
  const std::pair<const char*, const char*> cases[] = {
      {"X1.2<tens=4>!", "X12k!"},
      {"1<tens=4>, 5.00<tens=4>, 765.4<tens=4>, 0.01<tens=4>, 0<tens=4>", "10k, 50k, 7.654M, 100, 0"},
      {"2.5<tens=8> 99<tens=8>", "250M 9.9B"},
      {"9<time=d> 4<time=h> 9<time=min> 56<time=s> left", "9 d 4 h left"},
      {"0<time=d> 0<time=h> 9<time=min> 56<time=s>", "9 min 56 s"},
      {"1<time=h> 0<time=min> 5<time=s>, 0<time=h> 0<time=s>", "1 h, 0 s"},
      {"5/6<time=d> 19:50", "5/6 19:50"},
      {"3<time=天>", "3 天"},
      {"<time=d><tens=4><tens>", "<tens>"},
  };
  // The tens tag multiplies the number before it by a power of ten: 765.4 with 4 is 7,654,000,
  // written "7.654M". A span keeps at most its two largest units and drops zeros, so 1 h 0 min 5 s
  // becomes "1 h", but a span of nothing but zeros keeps "0 s". Tags without a number before them
  // vanish.
  for (auto& [text, seen] : cases) EXPECT_EQ(WithoutMarkup(text), seen);
}

// The space is added while arranging, so the test compares the width with that of a plain text
// that already contains it. Times, addresses and texts that are already spaced must not grow.
TEST(TextLayout, SeparatesValuesFromTheWordsBeforeThem) {
  const std::pair<const char*, const char*> cases[] = {
      {"Attack:30", "Attack: 30"},
      {"Attack:<color=red>30</color>", "Attack: 30"},
      {"Next level:Attack", "Next level: Attack"},
      {"Attack:[4-16]", "Attack: [4-16]"},
      {"Soul of a HeronLv.1", "Soul of a Heron Lv.1"},
      {"Willow Ford(61,39)", "Willow Ford (61,39)"},
      {"Helm(MAX)+40", "Helm (MAX) +40"},
      {"Attack+8", "Attack +8"},
      {"12:30", "12:30"},
      {"http://a.b", "http://a.b"},
      {"Ridge: 10+0 (5), Lv.1", "Ridge: 10+0 (5), Lv.1"},
  };
  for (auto& [joined, apart] : cases)  // letters start at whole pixels, so widths may differ by one
    EXPECT_NEAR(Arranged(joined).Width(), Arranged(apart, {.rich = false}).Width(), 2) << joined;
  EXPECT_LT(Arranged("a:1", {.rich = false}).Width(), Arranged("a:1").Width()) << "what players type stays as it is";
}

TEST(TextLayout, MeasuresWhatItNeeds) {
  EXPECT_EQ(Arranged("红布白线").Width(), 80);
  EXPECT_EQ(Arranged("红布\n白").Width(), 40);
  // Two characters fit into each line of 40, which makes two lines of 28.
  EXPECT_EQ(Arranged("红布白线").Height(40), 56);
  for (float unit : {1.0f, 0.6667f, 1.37f}) {  // the same width in canvas units must be enough on all screens
    TextSettings settings{.pixelsPerUnit = unit};
    // Width() is in pixels, so it is divided to get canvas units. If rounding lost a fraction on
    // the way back, the last word would wrap.
    float width = Arranged("Wandering traveller, 红布白线", settings).Width() / unit;
    settings.area = {0, 0, width, 100};
    EXPECT_EQ(Arranged("Wandering traveller, 红布白线", settings).Lines().size(), 1u) << unit;
  }
}

TEST(TextLayout, ShrinksIntoItsAreaAndThenEndsWithDots) {
  // The smallest size of 10 is half the normal one, so no text shrinks below 0.5.
  auto fit = [](const char* text, Vec2 area, bool wraps = true) {
    return Arranged(text, {.area = {0, 0, area.x, area.y}, .wraps = wraps, .smallest = 10});
  };
  EXPECT_EQ(fit("红布白线", {80, 20}).Shrunk(), 1);
  // Five characters need 100 units and have 80, which gives 0.8. A second line would not fit into
  // the height of 20.
  EXPECT_FLOAT_EQ(fit("红布白线纸", {80, 20}).Shrunk(), 0.8f);
  EXPECT_FLOAT_EQ(fit("Traveller", {40, 50}).Shrunk(), 0.5f);  // the text shrinks, because words must not be broken
  // Even at size 10 only five of the eight characters fit into the single line, so four remain and
  // the dots take the fifth place.
  TextLayout cut = fit("红布白线纸上灯笼", {50, 10});
  ASSERT_TRUE(cut.IsCut());
  EXPECT_EQ(cut.Lines().size(), 1u);
  EXPECT_TRUE(cut.IsSeen(4));   // "…" in place of the fifth character
  EXPECT_FALSE(cut.IsSeen(5));
  EXPECT_EQ(cut.At(5).x, 50);
  // At size 10 a second line adds 14 to the first 10, so both just fit into 24.
  EXPECT_EQ(fit("红布\n白线纸上灯笼", {50, 24}).Lines().size(), 2u);
  EXPECT_TRUE(fit("红布白线纸上灯笼", {50, 10}, false).IsCut());
}

TEST(TextLayout, FindsTheLetterNearAPoint) {
  TextLayout layout = Arranged("红布 白线\n纸", {.area = {0, -100, 60, 100}});
  struct {
    Vec2 point;
    int letter;
  } cases[] = {
      {{-9, 9}, 0}, {{9, -5}, 0}, {{11, -5}, 1}, {{300, -5}, 2}, {{5, -30}, 3}, {{300, -30}, 5}, {{300, -300}, 7}};
  // The nearer side of a letter decides: x = 9 gives letter 0, x = 11 letter 1. Behind a wrapped
  // line the answer is 2, before its last space, because 3 already belongs to the next line. Below
  // the text it is 7, the end.
  for (auto& [point, letter] : cases) EXPECT_EQ(layout.LetterNear(point), letter) << point.x << " " << point.y;
}

TEST(Font, StandsAmongOthers) {
  const TextSettings titles{.font = Font::Open("/usr/share/fonts/truetype/vollkorn/Vollkorn-SemiBold.ttf")};

  // The Chinese characters must come out the same with the titles font as with the default one,
  // down to their place in the glyph picture.
  const auto lent = Arranged("红布", titles).Vertices(), own = Arranged("红布").Vertices();
  for (size_t i = 0; i < own.size(); ++i) EXPECT_EQ(std::pair(lent[i].at, lent[i].uv), std::pair(own[i].at, own[i].uv));
  EXPECT_EQ(Arranged("H", titles).At(0).baseline, Arranged("H").At(0).baseline);

  // Digits are as high as capital letters, and stand on the same line.
  const auto digits = Arranged("H39", titles).Vertices();
  // Corners 4 to 11 belong to the "3" and the "9"; each is compared with the same corner of the
  // "H".
  for (size_t i = 4; i < 12; ++i) EXPECT_NEAR(digits[i].at.y, digits[i % 4].at.y, 1) << i;

  for (std::string gap : {" ", "\u00A0"})  // a space keeps its width between letters that are moved together
    EXPECT_EQ(Arranged("y" + gap + "T", titles).At(2).x, Arranged("y", titles).Width() + Arranged(gap, titles).Width());
}

// A missing file is logged once and does not throw, and each visible letter still gets a box with
// some width. Loading data that is no font does throw.
TEST(Font, ShowsBoxesWhenItIsMissing) {
  ResetLogCounts();
  TextLayout layout = Arranged("ab 红", {.font = Font::Open("no/such/font.ttf")});
  EXPECT_EQ(CountedLogs().errors, 1);
  EXPECT_NE(CountedLogs().lastError.find("no/such/font.ttf"), std::string::npos);
  for (int i : {0, 1, 3}) EXPECT_GT(layout.Quad(i)[1].at.x, layout.Quad(i)[0].at.x);
  EXPECT_THROW(New<Font>()->Load("not a font"), std::runtime_error);
}

TEST(GlyphAtlas, BeginsANewPictureWhenItIsFull) {
  GlyphAtlas atlas(32, 64);
  Ref<Font> font = Font::Default();
  Font::Look look{20 * 64};
  Ref<Texture> first = atlas.Picture();
  GlyphAtlas::Cell cell = atlas.Get(*font, 40, look);
  std::vector<uint8_t> pixels = first->pixels;
  // The copy is taken before each Get(), so after the loop it holds the first picture as it was
  // just before the call that began a new one. The assertion stops the loop if no new picture ever
  // comes.
  for (uint32_t glyph = 41; atlas.Picture() == first; ++glyph) {
    ASSERT_LT(glyph, 100u);
    pixels = first->pixels;
    atlas.Get(*font, glyph, look);
  }
  EXPECT_EQ(first->pixels, pixels);  // the old picture doesn't change, because texts still use it
  EXPECT_EQ(atlas.Picture()->width, 64);
  for (uint32_t glyph = 0; glyph < 500; ++glyph) atlas.Get(*font, glyph, look);
  EXPECT_EQ(atlas.Picture()->width, 64);
  // After 500 other glyphs this one must still come out with its first size.
  GlyphAtlas::Cell again = atlas.Get(*font, 40, look);
  EXPECT_EQ(Vec2(again.width, again.height), Vec2(cell.width, cell.height));
  EXPECT_EQ(atlas.Get(*font, 40, {2000 * 64}).width, 0);  // larger than any picture
}
