#include "ui/buttons/keypad.h"

#include "core/texts/language.h"
#include "ui/widgets/shortcuts.h"

REGISTER(Keypad);

void Keypad::Open(Callback<void(int)> onNumber, int most, Beyond beyond) {
  onNumber_ = std::move(onNumber);
  number_ = 0;
  most_ = most;
  beyond_ = beyond;
  for (const Ref<Node>& key : node->Children())
    TriggerListener::Get(key)->AddListener(PointerKind::Click, {this, &Keypad::Press});
  node->SetActive(true);
}
void Keypad::Close() { node->SetActive(false); }

void Keypad::Press(int, Ref<Node> key) {
  if (key->name == "OK" || key->name == "close_button") return Close();
  if (key->name != "C" && !ToNumber<int>(key->name)) return;  // something else that stands among them
  const int64_t typed = key->name == "C" ? 0 : number_ * 10 + KeyOf(key);
  if (typed > most_ && beyond_ == Beyond::Ignored) return;
  if (typed > most_ && beyond_ == Beyond::Empties) {
    number_ = most_ + 1;  // and stays there
    return onNumber_(0);
  }
  if (typed > most_ && number_ == most_) return GameItemUtil::ShowSystemMessageByLanguage("system_91000026");
  number_ = std::min(typed, most_);
  onNumber_(int(number_));
}
