#include "ui/text/rich_text.h"

#include "tests/widgets/screen.h"
#include "ui/text/breaking_space_text_component.h"
#include "ui/text/ugui_rich_text.h"

struct RichTextTest : ScreenTest {
  // 30 units are 20 pixels here, and a Chinese character has the same width.
  template <class T>
  Ref<T> AddText(std::string text, float width = 1000) {
    Ref<T> made = AddBox("Text", root, {300, 300, width, 300})->Add<T>();
    made->fontSize = 30;
    made->text = std::move(text);
    if constexpr (std::derived_from<T, LinkText>) {
      made->onHrefClick = {made.get(), [](const std::string& name) { trace += name + " "; }};
      made->onClick = {made.get(), [] { trace += "text "; }};
    }
    return made;
  }
  Ref<TextAsset> table = New<TextAsset>();
  Ref<UGUIRichText> AddChat(std::string text, float width = 1000) {
    table->text =
        "id\tcode\tname\tx\ty\tsize\n1\t.01.\tsmile\t0.25\t0.5\t0.25\nbroken\t.02.\n\n3\t.03.\tlamp\t0\t0\t0.25\r\n";
    Ref<UGUIRichText> made = AddText<UGUIRichText>("", width);
    made->m_emojiTextAsset = table;
    made->text = std::move(text);
    return made;
  }
};

TEST_F(RichTextTest, ChatKnowsLinksAndEmoji) {
  struct {
    const char* text;
    const char* seen;
    int links;
    int emoji;
  } cases[] = {
      {"a <href color=FF0000FF content=3,42>sword</href>!", "a sword!", 1, 0},
      {"<href content=x color=FF0000FF>one</href><href color=0 content=y>two</href>", "onetwo", 2, 0},
      {"<href color=FF0000FF>a</href>", "<href color=FF0000FF>a", 0, 0},
      {"<href color= content=x>a", "<href color= content=x>a", 0, 0},
      {"a<href color=FF", "a", 0, 0},
      {"</href>a", "a", 0, 0},
      {"hi .01.", "hi ", 0, 1},
      {".99. .1x. .01", ".99. .1x. .01", 0, 0},
      {".02..03.", ".02.", 0, 1},  // a damaged row of the table is ignored
      {"<color=red>a</color>", "a", 0, 0},
  };
  for (auto& [text, seen, links, emoji] : cases) {
    Ref<UGUIRichText> chat = AddChat(text);
    EXPECT_EQ(chat->Caption(), seen);
    EXPECT_EQ(int(chat->Links().size()), links) << text;
    EXPECT_EQ(int(chat->Emoji().size()), emoji) << text;
  }
  Ref<UGUIRichText> chat = AddChat("hi .01.!");
  EXPECT_EQ(chat->Emoji().at(3).x, 0.25f);
  EXPECT_FLOAT_EQ(chat->GetStringLen("红布"), 60);
  chat->maxPreferredWidth = 50;
  EXPECT_EQ(chat->PreferredWidth(), 50);
}

TEST_F(RichTextTest, TapsReachLinksOnEveryLine) {
  Ref<UGUIRichText> chat = AddChat("红布<href color=FF0000FF content=3,42>白线纸上</href>灯", 120);
  Frame();
  ASSERT_EQ(chat->Boxes(chat->Links()[0]).size(), 2u);
  auto tap = [&](float x, int line) { Tap({300 + x, 600 - 42 * (float(line) + 0.5f)}); };
  tap(15, 0);
  tap(75, 0);
  tap(15, 1);
  tap(75, 1);
  EXPECT_EQ(Trace(), "text 3,42 3,42 text ");

  // A link over several lines has a box for each line.
  chat->text = "<href color=FF0000FF content=x>白线纸上灯笼</href>";
  EXPECT_EQ(chat->Boxes(chat->Links()[0]).size(), 2u);
}

TEST_F(RichTextTest, LinksAreUnderlinedInTheirColour) {
  struct {
    const char* color;
    uint32_t line;
  } cases[] = {{"FF0000FF", 0xFF0000FF}, {"7FFF00FF", 0xFF00FF7F}, {"zz0000gg", 0xFF0000FF}, {"FF00", 0xFFFFFFFF}};
  for (auto& [color, line] : cases) {
    Ref<UGUIRichText> chat = AddChat(Format("<href color={0} content=x>红</href>", {color}));
    GraphicMesh mesh;
    chat->Build(mesh);
    EXPECT_EQ(mesh.corners.back().color, line) << color;
    EXPECT_EQ(mesh.runs.back().texture, nullptr);
  }
}

TEST_F(RichTextTest, RecordsKnowAnchorsAndUnderlines) {
  struct {
    const char* text;
    const char* seen;
    const char* links;
  } cases[] = {
      // the links as name:first-end, with "_" if they are underlined
      {"got <a href=x>t</a>!", "got t!", "x:4-5 "},
      {"<a href=x><u>t</u></a>", "t", "x:0-1_ "},
      {"<u><a href=x>t</a></u>", "t", "x:0-1_ "},
      {"<u>a <a href=x>t</a></u>", "a t", ":0-2_ x:2-3_ "},
      {"<a href=x>t\nt</a>", "<a href=x>t\nt</a>", ""},  // a link can't contain a line break, so this stays text
      {"<a href=x>t\nt</a><a href=y>s</a>", "t\nts", "x:0-3 y:3-4 "},
      {"<a href=>t</a><a href=x y>t</a>", "<a href=>t</a><a href=x y>t</a>", ""},
      {"<u>a", "<u>a", ""},
  };
  for (auto& [text, seen, links] : cases) {
    Ref<RichText> record = AddText<RichText>(text);
    EXPECT_EQ(record->Caption(), seen);
    std::string found;
    for (auto& link : record->Links())
      found += Format("{0}:{1}-{2}{3} ", {link.content, link.first, link.end, link.underlined ? "_" : ""});
    EXPECT_EQ(found, links) << text;
  }
  AddText<RichText>("红<a href=boss 7>线</a><a href=boss7>线</a>");
  Frame();
  Tap({300 + 15, 590});
  EXPECT_EQ(Trace(), "text ");
}

TEST_F(RichTextTest, ABubbleFitsItsRecord) {
  Ref<Node> bubble = AddBox("Bubble", root, {0, 0, 10, 10});
  Ref<RichText> record = AddText<RichText>("", 120);
  record->relRect = bubble->GetRect();
  record->maxSize = {100, 0};
  record->offset = {20, 10};
  record->text = "红<a href=x>布</a>";
  EXPECT_EQ(bubble->GetRect()->Size(), Vec2(80, 50));
  record->text = "红布白线纸";
  EXPECT_EQ(bubble->GetRect()->Size(), Vec2(100, 92));
}

TEST_F(RichTextTest, MessagesWrapByCharacters) {
  struct {
    const char* text;
    const char* becomes;
  } cases[] = {{"Sir Bo: all is well", "Sir Bo:\u00A0all\u00A0is\u00A0well"},
      {"<href color=FF0000FF content=x>Bo</href>: a b", "<href color=FF0000FF content=x>Bo</href>: a b"},
      {"no colon here", "no colon here"}};
  for (auto& [text, becomes] : cases) {
    Ref<Text> message = AddText<Text>(text);
    message->node->Add<BreakingSpaceTextComponent>();
    Frame();
    EXPECT_EQ(message->text, becomes);
    message->text = "";
    message->text = text;
    EXPECT_EQ(message->text, becomes);
  }
}
