#pragma once
#include <map>

#include "platform/assets/kinds.h"
#include "ui/text/link_text.h"

// The place of an emoji in the picture sheet, in texture coordinates. x and y are its lower left corner.
struct EmojiInfo {
  float x = 0, y = 0, size = 0;
};

// A text with clickable links and emoji, as players write them in the chat. Links have the format `hrefpix`, and an
// emoji is a code such as ".61.". All other markup works as in Text.
class UGUIRichText : public LinkText {
 public:
  // The link's colour, its content, and the visible text.
  static constexpr const char* hrefpix = "<href color={0} content={1}>{2}</href>";
  static constexpr const char* quadpix = "<quad material=2 size={0} x=0.1 y=0.1 width=1 height=1/>";

  FIELD(Ref<TextAsset>, m_emojiTextAsset);  // the table of emoji; the first one loaded counts for all widgets
  FIELD(Ref<Texture>, emojiSheet);          // the pictures of the emoji
  FIELD(Measure<float>, maxPreferredWidth, this, 100.0f);

  // Returns the emoji whose code begins at `at`, or none. There are none before a widget has loaded the table.
  static const EmojiInfo* FindEmoji(std::string_view source, size_t at);

  Vec2 PreferredSize() override;
  float GetStringLen(std::string_view text);  // lasting: the width of `text` on one line, in this widget's font
  // The emoji in the text, by the index of their letter.
  const std::map<int, EmojiInfo>& Emoji() {
    Shown();
    return emojiDic_;
  }

  void Build(GraphicMesh& mesh) override;

 protected:
  std::string Read(std::string_view source) override;

 private:
  bool ParseSymbol(std::string_view source, size_t& at, int letter);
  std::map<int, EmojiInfo> emojiDic_;
};
