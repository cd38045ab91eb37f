/*
 * Counts the letters left on each update, but writes the text only when the number changes; -1
 * means no limit.
 */
#include "ui/text/letters_left.h"

#include "base/text.h"

REGISTER(LettersLeft);

void LettersLeft::OnUpdate() {
  const int left = field && field->limit > 0 ? std::max(0, field->limit - CharCount(field->text.Get())) : -1;
  if (std::exchange(shown_, left) != left) node->Get<Text>()->text = left < 0 ? "" : std::to_string(left);
}
