/*
 * Checks the editing rules apart from any widget: how the caret and the selection move, what is
 * erased, and which typed characters are accepted. Look() draws the state as a string, so a step
 * and its result can be read together.
 */
#include "platform/text/text_edit.h"

#include <gtest/gtest.h>

// The text with "|" at the caret, and "[" at the other end of the selection.
static std::string Look(const TextEdit& edit) {
  // The marks go into a copy with default settings, so the tested object stays unchanged and its
  // limit or content can't reject them.
  TextEdit marked;
  marked.SetText(edit.Text());
  marked.MoveTo(edit.Caret());
  marked.Insert("|");
  if (!edit.HasSelection()) return marked.Text();
  bool caretFirst = edit.Caret() == edit.SelectionStart();
  // The "|" has moved everything behind the caret by one. With the caret at 13 and the selection's
  // end at 16, the "[" belongs at 17; an end before the caret has not moved.
  marked.MoveTo(caretFirst ? edit.SelectionEnd() + 1 : edit.SelectionStart());
  marked.Insert("[");
  return marked.Text();
}

TEST(TextEdit, FollowsKeys) {
  using Step = TextEdit::Step;
  TextEdit edit;
  auto shows = [&](const char* expected) { EXPECT_EQ(Look(edit), expected); };
  edit.Insert("a \xF0\x9F\x98\x80红");
  shows("a \xF0\x9F\x98\x80红|");
  edit.MoveBy(-1, Step::Character, false);
  edit.MoveBy(-1, Step::Character, false);
  shows("a |\xF0\x9F\x98\x80红");
  // The caret never stops within a character.
  edit.MoveTo(3);
  shows("a |\xF0\x9F\x98\x80红");
  edit.Erase(1, Step::Character);
  shows("a |红");
  edit.Erase(1, Step::Character);
  // The first call removed the last character, so this one finds nothing to erase and must do
  // nothing.
  edit.Erase(1, Step::Character);
  shows("a |");
  edit.Insert("wandering  cat");
  shows("a wandering  cat|");
  edit.MoveBy(-1, Step::Word, true);
  shows("a wandering  |cat[");
  edit.MoveBy(-1, Step::Word, true);
  shows("a |wandering  cat[");
  // With a selection, a step without extending goes to the selection's end on that side, not one
  // character on from the caret.
  edit.MoveBy(1, Step::Character, false);
  shows("a wandering  cat|");
  edit.MoveTo(2);
  // A step to the right stops behind the word, before the spaces, while a step to the left stops
  // at a word's beginning.
  edit.MoveBy(1, Step::Word, true);
  EXPECT_EQ(edit.Selected(), "wandering");
  edit.Insert("slow");
  shows("a slow|  cat");
  edit.Erase(-1, Step::Word);
  shows("a |  cat");
  edit.SelectAll();
  edit.Erase(-1, Step::Character);
  shows("|");
  edit.Erase(-1, Step::Character);
  edit.MoveBy(-1, Step::Word, false);
  shows("|");
}

TEST(TextEdit, TakesWhatIsAllowed) {
  struct {
    InputContent content;
    int limit;
    bool multiline;
    const char* typed;
    const char* text;
  } cases[] = {
      {InputContent::Any, 0, false, "a\nb\tc\r\x01", "a b c"},
      {InputContent::Any, 0, true, "a\nb", "a\nb"},
      {InputContent::Any, 3, false, "红布白线", "红布白"},
      {InputContent::Any, 3, false, "ab\xF0\x9F\x98\x80", "ab"},  // this character counts as two
      {InputContent::Digits, 3, false, "1a2-345", "123"},
      {InputContent::Password, 0, false, "s3 cret", "s3 cret"},
  };
  // A limit of 0 means none. Filtering comes before counting, so "1a2-345" with a limit of 3 gives
  // "123". Insert() and SetText() must agree.
  for (auto& [content, limit, multiline, typed, text] : cases) {
    TextEdit edit;
    edit.content = content;
    edit.limit = limit;
    edit.multiline = multiline;
    edit.Insert(typed);
    EXPECT_EQ(edit.Text(), text);
    edit.SetText(typed);
    EXPECT_EQ(edit.Text(), text);
  }
  TextEdit full;
  full.limit = 3;
  full.SetText("abc");
  // Typed text replaces the selection.
  full.MoveTo(0);
  full.MoveTo(2, true);
  // The two selected letters make room before the limit is applied: "c" stays, so two of the three
  // new letters fit.
  full.Insert("xyz");
  EXPECT_EQ(Look(full), "xy|c");
}
