/*
 * Replaces the spaces after the first colon with no-break spaces, at the first frame and again
 * each time the text reports a change.
 */
#include "ui/text/breaking_space_text_component.h"

REGISTER(BreakingSpaceTextComponent);

void BreakingSpaceTextComponent::OnFirstFrame() {
  mytext_ = node->Get<Text>();
  if (!mytext_) return LogWarning("no text beside the BreakingSpaceTextComponent of " + node->name);
  mytext_->marked.Add({this, &BreakingSpaceTextComponent::SetMyText});
  SetMyText();
}

void BreakingSpaceTextComponent::SetMyText() {
  std::string text = mytext_->text;
  size_t colon = text.find(':');
  if (colon == text.npos || text.find("href color") != text.npos) return;
  // In "My name: a b" the space before the colon stays, and both after it are replaced.
  for (size_t blank = text.find(' ', colon); blank != text.npos; blank = text.find(' ', blank))
    text.replace(blank, 1, no_breaking_space);
  mytext_->text = text;  // marks the text as changed, which calls this once more without effect
}
