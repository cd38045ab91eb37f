#pragma once
#include "platform/text/text.h"

// Beside a text such as "Name: a message": the message wraps at any character, not at its blanks.
class BreakingSpaceTextComponent : public Component {
 public:
  static constexpr std::string_view no_breaking_space = "\u00A0";
  void SetMyText();

 protected:
  void OnFirstFrame() override;

 private:
  Ref<Text> mytext;
};
