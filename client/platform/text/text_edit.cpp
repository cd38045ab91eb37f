/*
 * Edits a text held as UTF-16, with a caret and an anchor that enclose the selection. Allowed
 * filters what SetText and Insert bring in, and Part turns units back into UTF-8. Changes to the
 * text end in MoveTo, which keeps the caret inside the text and out of the middle of a surrogate
 * pair.
 */
#include "platform/text/text_edit.h"

#include <limits>

#include "base/text.h"

static bool IsSecondHalf(char16_t unit) { return (unit & 0xFC00) == 0xDC00; }

std::string TextEdit::Part(int start, int end) const {
  std::string part;
  for (int i = start; i < end; ++i) {
    char32_t code = text_[size_t(i)];
    // Joins the halves of a pair: 0xD83D and 0xDE00 give 0x1F600.
    if (i + 1 < end && IsSecondHalf(text_[size_t(i) + 1]))
      code = 0x10000 + ((code & 0x3FF) << 10) + (text_[size_t(++i)] & 0x3FF);
    AddCharacter(part, code);
  }
  return part;
}

std::u16string TextEdit::Allowed(std::string_view text, int room) const {
  std::u16string allowed;
  for (size_t at = 0; at < text.size();) {
    char32_t code = NextCharacter(text, at);
    if (code == '\r') continue;
    if (!multiline && (code == '\n' || code == '\t')) code = ' ';
    if ((code < 32 && code != '\n' && code != '\t') || code == 127) continue;
    if (content == InputContent::Digits && (code < '0' || code > '9')) continue;
    // Room is counted in UTF-16 units, so a character that needs two is never cut in half. The
    // first one without room ends the text.
    if (int(allowed.size()) + (code > 0xFFFF ? 2 : 1) > room) break;
    if (code > 0xFFFF) allowed += {char16_t(0xD800 + ((code - 0x10000) >> 10)), char16_t(0xDC00 + (code & 0x3FF))};
    else allowed += char16_t(code);
  }
  return allowed;
}

static int Room(int limit) { return limit > 0 ? limit : std::numeric_limits<int>::max(); }

void TextEdit::SetText(std::string_view text) {
  std::u16string allowed = Allowed(text, Room(limit));
  if (allowed == text_) return;
  text_ = std::move(allowed);
  MoveTo(caret_);
}

void TextEdit::SelectAll() {
  anchor_ = 0;
  caret_ = Length();
}

bool TextEdit::IsWithinCharacter(int place) const {
  return place > 0 && place < Length() && IsSecondHalf(text_[size_t(place)]);
}

void TextEdit::MoveTo(int place, bool select) {
  caret_ = std::clamp(place, 0, Length());
  while (IsWithinCharacter(caret_)) --caret_;
  if (!select) anchor_ = caret_;
  anchor_ = std::min(anchor_, Length());
}

// A step by word passes blanks first, then letters: in "ab  cd" it goes left from 6 to 4, and then
// to 0.
int TextEdit::Beside(int place, int direction, Step step) const {
  auto isBlankAt = [&](int at) { return text_[size_t(at)] == ' ' || text_[size_t(at)] == '\n'; };
  auto go = [&] {
    place = std::clamp(place + direction, 0, Length());
    while (IsWithinCharacter(place)) place += direction;
  };
  // The unit that the next step passes. Ask hasMore first, or this may lie outside the text.
  auto ahead = [&] { return direction > 0 ? place : place - 1; };
  auto hasMore = [&] { return direction > 0 ? place < Length() : place > 0; };
  if (step == Step::Character) {
    go();
    return place;
  }
  while (hasMore() && isBlankAt(ahead())) go();
  while (hasMore() && !isBlankAt(ahead())) go();
  return place;
}

void TextEdit::MoveBy(int direction, Step step, bool select) {
  if (HasSelection() && !select) return MoveTo(direction < 0 ? SelectionStart() : SelectionEnd());
  MoveTo(Beside(caret_, direction, step), select);
}

void TextEdit::Insert(std::string_view typed) {
  int start = SelectionStart(), end = SelectionEnd();
  // The selection adds room, since it is replaced. Without a limit Room is the largest int, so the
  // length must be taken off before `end` is added, or the sum overflows.
  const std::u16string added = Allowed(typed, Room(limit) - Length() + end - start);
  if (added.empty()) return;
  text_.replace(size_t(start), size_t(end - start), added);
  MoveTo(start + int(added.size()));
}

void TextEdit::Erase(int direction, Step step) {
  // Selects the step first, so that both cases delete a selection. At the edge of the text it
  // stays empty and nothing is erased.
  if (!HasSelection()) MoveTo(Beside(caret_, direction, step), true);
  const int start = SelectionStart();
  text_.erase(size_t(start), size_t(SelectionEnd() - start));
  MoveTo(start);
}
