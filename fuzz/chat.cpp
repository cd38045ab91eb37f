// Texts of other players: plain markup, and the links, items and places of the chat.
#include "fuzz/fuzz.h"
#include "platform/scene/scene.h"
#include "platform/text/markup.h"
#include "services/chat/chat_markup.h"
#include "ui/text/rich_text.h"
#include "ui/text/ugui_rich_text.h"

static void ReadLetters(std::string_view text) {
  MarkedText marked;
  ReadMarkup(text, true, marked);
  for (const Letter& letter : marked.letters) Expect(size_t(letter.style) < marked.styles.size());
  WithoutMarkup(text);
}

template <class Widget>
static void ReadLinks(const std::string& line) {
  Ref<Node> node = Scene::Add("line");
  Ref<Widget> text = node->Add<Widget>();
  text->text = line;
  for (const LinkText::RHref& link : text->Links()) Expect(link.first >= 0);
  ReadLetters(text->Caption());
  Scene::Destroy(node);
}

static const FuzzTarget chat("chat", [](std::span<const uint8_t> input) {
  const std::string written(TextOf(input));
  ReadLetters(written);
  // as from a server that doesn't clean texts
  ReadLinks<RichText>(written);
  ReadLinks<UGUIRichText>(written);
  for (int channel : {1, 6, 7}) ReadLinks<UGUIRichText>(ChatMarkup::FormatSpecial(ChatMarkup::Clean(written, channel)));
  Scene::Frame(0.03);  // texts are destroyed in the next frame
}, [] {
  return std::vector<Bytes>{BytesOf("<color=#A83325>Li</color> says <b><size=40>今晚</size></b>"),
      BytesOf("<quad material=2 size=32 x=0.1 y=0.1 width=1 height=1/> <i>well</i> <color=red>7 < 9</color>"),
      BytesOf("Look: ¥cit_20210001¥ at ¥psi_1001_1_12.00_0.00_40.00¥ .01."),
      BytesOf("<href color=7FFF00FF content=4,12;7>Join <u>us</u></href> <a href=shop>here</a>")};
});
