#pragma once
#include <map>

#include "platform/assets/kinds.h"
#include "ui/text/link_text.h"

// Where a picture lies in the sheet of emoji, in texture coordinates from its lower left corner.
struct EmojiInfo {
  float x = 0, y = 0, size = 0;
};

// The text of chat lines, the chat input and system messages. It knows links, written with `hrefpix`,
// and emoji, written as codes such as ".61.". Any other markup is that of all texts.
class UGUIRichText : public LinkText {
 public:
  static constexpr const char* hrefpix = "<href color={0} content={1}>{2}</href>";  // colour, payload, visible text
  static constexpr const char* quadpix = "<quad material=2 size={0} x=0.1 y=0.1 width=1 height=1/>";

  FIELD(Ref<TextAsset>, m_emojiTextAsset);  // the table of emoji: the first one that a widget brings is that of all
  FIELD(Ref<Texture>, emojiSheet);          // the pictures
  FIELD(Measure<float>, maxPreferredWidth, this, 100.0f);

  // The face whose code begins there; none before a widget has brought their table.
  static const EmojiInfo* FindEmoji(std::string_view source, size_t at);

  Vec2 PreferredSize() override;
  float GetStringLen(std::string_view text);  // lasting: the width of a text in one line, with the look of this one
  // Its faces, by the letter where each stands.
  const std::map<int, EmojiInfo>& Emoji() {
    Shown();
    return emojiDic;
  }

  void Build(GraphicMesh& mesh) override;

 protected:
  std::string Read(std::string_view source) override;

 private:
  bool ParseSymbol(std::string_view source, size_t& at, int letter);
  std::map<int, EmojiInfo> emojiDic;
};
