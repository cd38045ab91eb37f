#include "platform/text/text.h"

// A text that shows its first line only: a name, where there is no room for what is said below it.
class FirstLine : public Text {
 public:
  std::string_view Shown() override {
    const std::string_view whole = text.Get();
    return whole.substr(0, whole.find('\n'));
  }
  std::string Caption() const override { return std::string(Split(Text::Caption(), '\n').front()); }
};
REGISTER(FirstLine);
