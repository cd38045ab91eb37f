#pragma once
#include <span>

#include "platform/input/input.h"
#include "platform/scene/listener.h"
#include "platform/text/text.h"
#include "platform/text/text_edit.h"
#include "platform/widgets/pointer.h"

// A text field that the player edits by keys, mouse and touch. The text keeps the distance `padding` from the edges.
// For a frame, add an Image to the same node.
class InputField : public Text, public PointerReceiver {
 public:
  FIELD(InputContent, content);  // passwords appear as dots, and can't be copied or read by tools
  FIELD(int, limit);             // the most characters allowed, as CharCount counts them; 0: no limit
  FIELD(bool, multiline);
  FIELD(bool, selectsAll);       // entering the field selects its text; another tap sets the caret
  FIELD(Look<std::string>, placeholder, this);  // shown while the field is empty
  FIELD(Look<Color>, placeholderColor, this, Color{0.384f, 0.345f, 0.29f, 1});
  FIELD(Look<Color>, caretColor, this, Color{0.169f, 0.149f, 0.133f, 1});
  FIELD(Look<Color>, selectionColor, this, Color{0.941f, 0.647f, 0.247f, 0.4f});
  FIELD(Look<Vec4>, padding, this, Vec4(24, 0, 24, 0));  // left, bottom, right, top

  // Called with the new text after each change, by the player or by code. Listeners may change it again.
  FIELD(std::vector<SheetListener>, onValueChanged);
  CallbackList<const std::string&> changed;
  FIELD(std::vector<SheetListener>, onEndEdit);  // called when the player leaves the field
  CallbackList<const std::string&> endEdit;
  FIELD(std::vector<SheetListener>, onSubmit);   // called when the player presses Return, after onEndEdit
  CallbackList<const std::string&> submit;

  void Focus();  // starts editing, with the caret at the end
  bool HasFocus() const { return focused_; }
  int Caret() const { return edit_.Caret(); }
  std::string Selected() const { return edit_.Selected(); }

  void Build(GraphicMesh& mesh) override;
  std::string Caption() const override { return content == InputContent::Password ? Masked() : text.Get(); }
  PointerKinds Receives() const override;
  void OnPointer(PointerKind kind, PointerEvent& event) override;

 protected:
  std::string Accept(std::string wanted) override;
  void TextChanged() override;
  std::string_view Shown() override;
  TextSettings Settings() const override;
  void OnDisable() override;

 private:
  void Tell(const std::vector<SheetListener>& listeners, CallbackList<const std::string&>& callbacks);
  std::string Masked() const;
  bool IsEmpty() const { return text->empty() && composing_.empty(); }
  Box2 InnerArea() const;
  int ShownCaret() const { return IsEmpty() ? 0 : edit_.Caret() + CharCount(composing_); }
  int PlaceAt(const PointerEvent& event);
  void ScrollToCaret(const TextLayout& layout, float pixelsPerUnit);

  void Enter();
  void Leave();
  void Type();
  void TypeAll(std::span<const Input::Typing> typed);  // if a key moves to another field, that field gets the rest
  void TypeKey(const Input::Typing& typing);
  void MoveLine(int direction, bool select);
  void PassOn(int direction);  // moves to the next or previous field of the screen
  void Edited();  // takes over the text from `edit_`

  TextEdit edit_;
  std::string composing_;  // unfinished text of an input method
  std::string shown_;
  bool focused_ = false, caretShown_ = false;
  double caretSince_ = 0;
  Vec2 scroll_{0};  // in pixels
};
