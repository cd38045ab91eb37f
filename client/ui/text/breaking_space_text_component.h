#pragma once
#include "platform/text/text.h"

// On a text such as "Name: a message": wraps the message at any character, not only at spaces.
class BreakingSpaceTextComponent : public Component {
 public:
  static constexpr std::string_view no_breaking_space = "\u00A0";
  void SetMyText();

 protected:
  void OnFirstFrame() override;

 private:
  Ref<Text> mytext_;
};
