#pragma once
#include "platform/text/text.h"
#include "platform/widgets/pointer.h"

using HrefClickHandler = Callback<void(const std::string&)>;
using OnClickHandler = Callback<void()>;

// Base of texts with links, which are underlined. Taps on a link go to onHrefClick, together with the link's content;
// all other taps on the text go to onClick. The sheet must say hit=yes.
class LinkText : public Text, public PointerReceiver {
 public:
  HrefClickHandler onHrefClick;
  OnClickHandler onClick;

  struct RHref {
    std::string color;    // the underline's colour as RRGGBBAA; white if it is shorter
    std::string content;  // the value for onHrefClick
    int first = 0, end = 0;  // its letters in the displayed text, counted like CharCount
    bool clickable = true, underlined = true;
  };
  const std::vector<RHref>& Links() {
    Shown();
    return hrefList_;
  }
  std::vector<Box2> Boxes(const RHref& link);  // one per line, in the node's space

  void Build(GraphicMesh& mesh) override;
  std::string Caption() const override;
  bool Meets(Vec2 point) override;  // without onClick, only links take taps; all others go to the node behind the text
  PointerKinds Receives() const override;
  void OnPointer(PointerKind kind, PointerEvent& event) override;

 protected:
  std::string_view Shown() override;
  virtual std::string Read(std::string_view source) = 0;  // fills hrefList and returns the text to display

  std::vector<RHref> hrefList_;  // in the order of the text

 private:
  std::string source_, shown_;  // the last text that was read, and its result
  float readSize_ = 0;
};
