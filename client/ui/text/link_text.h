#pragma once
#include "platform/text/text.h"
#include "platform/widgets/pointer.h"

using HrefClickHandler = Callback<void(const std::string&)>;
using OnClickHandler = Callback<void()>;

// Base of the texts with links. A link is underlined; a tap on it goes to onHrefClick with what the
// link stands for, a tap elsewhere on the text to onClick. Its sheet says hit=yes.
class LinkText : public Text, public PointerReceiver {
 public:
  HrefClickHandler onHrefClick;
  OnClickHandler onClick;

  struct RHref {
    std::string color;    // of the line: eight hexadecimal digits, red, green, blue, alpha
    std::string content;  // what it stands for
    int first = 0, end = 0;  // its letters in the text that is shown, as CharCount counts them
    bool clickable = true, underlined = true;
  };
  const std::vector<RHref>& Links() {
    Shown();
    return hrefList;
  }
  std::vector<Box2> Boxes(const RHref& link);  // one for each line, in the node's space

  void Build(GraphicMesh& mesh) override;
  std::string Caption() const override;
  bool Meets(Vec2 point) override;  // without onClick only its links: other taps are for what lies behind the words
  PointerKinds Receives() const override;
  void OnPointer(PointerKind kind, PointerEvent& event) override;

 protected:
  std::string_view Shown() override;
  virtual std::string Read(std::string_view source) = 0;  // fills hrefList and answers the text to show

  std::vector<RHref> hrefList;  // in the order of the text

 private:
  std::string source_, shown_;  // what was read last, and what came of it
  float readSize_ = 0;
};

// From `offset` on, eight hexadecimal digits; f stands for every other letter. White when there are fewer.
Color ParseColor32(std::string_view text, int offset = 0);
