#pragma once  // To have a number typed on keys of the screen: Keypad, the part keypad
#include "ui/buttons/trigger_listener.h"

// What keys are called: the digits, one that empties the number, and one that ends it.
inline constexpr const char* KeypadKeys[] = {"0", "1", "2", "3", "4", "5", "6", "7", "8", "9", "C", "OK"};

// Digits for a number that stands in a panel: the part `keypad`, hidden until it is asked for.
//
//   WIDGET(Keypad, keypad);
//   void EditCount() { ui.keypad->Open({this, [this](int count) { SetCount(count); }}); }
//
// Each key tells the number so far; one that is too long is 0 until "C" empties it. "OK" or a key "close_button" hides
// them. Each Open begins with an empty number.
class Keypad : public Component {
 public:
  void Open(Callback<void(int)> onNumber);
  void Close();

 private:
  void Follow(const char* name);  // a key, wherever it stands
  void Press(int, Ref<Node> key);
  Callback<void(int)> onNumber_;
  std::string typed_;
};
