/*
 * Collects the tapped digits as text and passes the number they make to the panel's callback after
 * each key except "OK" and "close_button", so the panel follows the typing without a final
 * confirmation.
 */
#include "ui/buttons/keypad.h"

#include "core/texts/language.h"
#include "ui/widgets/shortcuts.h"

REGISTER(Keypad);

void Keypad::Open(Callback<void(int)> onNumber) {
  onNumber_ = std::move(onNumber);
  typed_.clear();
  for (const char* name : KeypadKeys) Follow(name);
  Follow("close_button");
  node->SetActive(true);
}
void Keypad::Close() { node->SetActive(false); }

void Keypad::Follow(const char* name) {
  if (const Ref<Node> key = node->Find(name))
    TriggerListener::Get(key)->AddListener(PointerKind::Click, {this, &Keypad::Press});
}

void Keypad::Press(int, Ref<Node> key) {
  if (key->name == "OK" || key->name == "close_button") return Close();
  // "1" and then "2" make the text "12", so the callback gets 12; "C" empties the text and the
  // callback gets 0.
  typed_ = key->name == "C" ? "" : typed_ + std::to_string(KeyOf(key));
  onNumber_(ToNumber<int>(typed_).value_or(0));
}
