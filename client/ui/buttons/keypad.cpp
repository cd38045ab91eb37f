#include "ui/buttons/keypad.h"

#include "ui/widgets/shortcuts.h"

REGISTER(Keypad);

void Keypad::Open(Callback<void(int)> onNumber, int most) {
  onNumber_ = std::move(onNumber);
  number_ = 0;
  most_ = most;
  for (const Ref<Node>& key : node->Children())
    TriggerListener::Get(key)->AddListener(PointerKind::Click, {this, &Keypad::Press});
  node->SetActive(true);
}
void Keypad::Close() { node->SetActive(false); }

void Keypad::Press(int, Ref<Node> key) {
  if (key->name == "OK") return Close();
  number_ = key->name == "C" ? 0 : std::min(number_ * 10 + KeyOf(key), most_);
  onNumber_(int(number_));
}
