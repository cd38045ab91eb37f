#include "platform/text/text.h"

// A text that shows only its first line, such as a name without the description below it.
class FirstLine : public Text {
 public:
  std::string_view Shown() override {
    const std::string_view whole = text.Get();
    return whole.substr(0, whole.find('\n'));
  }
  std::string Caption() const override { return std::string(Split(Text::Caption(), '\n').front()); }
};
REGISTER(FirstLine);
