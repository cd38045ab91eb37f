#pragma once
#include <span>

#include "platform/input/input.h"
#include "platform/scene/listener.h"
#include "platform/text/text.h"
#include "platform/text/text_edit.h"
#include "platform/widgets/pointer.h"

// A text that the player edits, by keys, mouse and touch. What it shows stands within the padding
// of its rectangle; a picture on the same node gives it a frame.
class InputField : public Text, public PointerReceiver {
 public:
  FIELD(InputContent, content);  // a password is shown as dots, and is neither copied nor told to tools
  FIELD(int, limit);             // characters, as CharCount counts them; 0: none
  FIELD(bool, multiline);
  FIELD(bool, selectsAll);       // whoever comes to it types anew; another tap sets the caret
  FIELD(Look<std::string>, placeholder, this);  // shown while there is no text
  FIELD(Look<Color>, placeholderColor, this, Color{0.384f, 0.345f, 0.29f, 1});
  FIELD(Look<Color>, caretColor, this, Color{0.169f, 0.149f, 0.133f, 1});
  FIELD(Look<Color>, selectionColor, this, Color{0.941f, 0.647f, 0.247f, 0.4f});
  FIELD(Look<Vec4>, padding, this, Vec4(24, 0, 24, 0));  // left, bottom, right, top

  // After the text has become another one, by the player or by code; with the text as it is now.
  // They may set it again.
  FIELD(std::vector<SheetListener>, onValueChanged);
  CallbackList<const std::string&> changed;
  FIELD(std::vector<SheetListener>, onEndEdit);  // the player has left the field
  CallbackList<const std::string&> endEdit;
  FIELD(std::vector<SheetListener>, onSubmit);   // the player has pressed Return, after the end of the edit
  CallbackList<const std::string&> submit;

  void Focus();  // keys go here, the caret stands at the end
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
  void TypeAll(std::span<const Input::Typing> typed);  // what follows a change of the field goes to the next one
  void TypeKey(const Input::Typing& typing);
  void MoveLine(int direction, bool select);
  void PassOn(int direction);  // to the next field of the screen, or the one before
  void Edited();  // takes over what has become of edit_

  TextEdit edit_;
  std::string composing_;     // what an input method has not settled yet
  std::string before_;        // the text when the edit began
  std::string shown_;
  bool focused_ = false, caretShown_ = false;
  double caretSince_ = 0;
  Vec2 scroll_{0};  // pixels
};
