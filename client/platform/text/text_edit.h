#pragma once
#include <algorithm>
#include <string>
#include <string_view>

#include "base/enum_names.h"

ENUM(InputContent, Any = 0, Digits = 1, Password = 2);

// The state of a text that is being edited: caret, selection and allowed characters. Positions are counted as
// CharCount does and never lie inside a character.
class TextEdit {
 public:
  InputContent content = InputContent::Any;
  int limit = 0;  // the most characters allowed; 0: no limit
  bool multiline = false;

  std::string Text() const { return Part(0, Length()); }
  void SetText(std::string_view text);  // keeps only allowed characters; the same text keeps the selection
  int Length() const { return int(text_.size()); }

  int Caret() const { return caret_; }
  int SelectionStart() const { return std::min(caret_, anchor_); }
  int SelectionEnd() const { return std::max(caret_, anchor_); }
  bool HasSelection() const { return caret_ != anchor_; }
  std::string Selected() const { return Part(SelectionStart(), SelectionEnd()); }
  void SelectAll();

  enum class Step { Character, Word };
  void MoveTo(int place, bool select = false);
  // `direction` is -1 or 1; without `select`, a selection ends at that side.
  void MoveBy(int direction, Step step, bool select);
  // Replaces the selection. If nothing of `typed` is allowed, such as an empty clipboard, the selection stays.
  void Insert(std::string_view typed);
  void Erase(int direction, Step step);  // deletes the selection, or else text beside the caret

 private:
  std::string Part(int start, int end) const;
  std::u16string Allowed(std::string_view text, int room) const;
  int Beside(int place, int direction, Step step) const;
  bool IsWithinCharacter(int place) const;

  std::u16string text_;
  int caret_ = 0, anchor_ = 0;  // the selection is between them
};
