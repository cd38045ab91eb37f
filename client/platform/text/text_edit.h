#pragma once
#include <algorithm>
#include <string>
#include <string_view>

#include "base/enum_names.h"

ENUM(InputContent, Any = 0, Digits = 1, Password = 2);

// A text under edit: where the caret stands, what is selected, and which characters it takes.
// Places are counted as CharCount does and never lie within a character.
class TextEdit {
 public:
  InputContent content = InputContent::Any;
  int limit = 0;  // of its length; 0: none
  bool multiline = false;

  std::string Text() const { return Part(0, Length()); }
  void SetText(std::string_view text);  // as much of it as is allowed; the same one keeps the selection
  int Length() const { return int(text_.size()); }

  int Caret() const { return caret_; }
  int SelectionStart() const { return std::min(caret_, anchor_); }
  int SelectionEnd() const { return std::max(caret_, anchor_); }
  bool HasSelection() const { return caret_ != anchor_; }
  std::string Selected() const { return Part(SelectionStart(), SelectionEnd()); }
  void SelectAll();

  enum class Step { Character, Word };
  void MoveTo(int place, bool select = false);
  void MoveBy(int direction, Step step, bool select);  // -1 or 1; a selection that does not go on ends at that side
  void Insert(std::string_view typed);                 // in place of what is selected
  void Erase(int direction, Step step);                // what is selected, or else what is beside the caret

 private:
  std::string Part(int start, int end) const;
  std::u16string Allowed(std::string_view text, int room) const;
  int Beside(int place, int direction, Step step) const;
  bool IsWithinCharacter(int place) const;

  std::u16string text_;
  int caret_ = 0, anchor_ = 0;  // the selection lies between them
};
