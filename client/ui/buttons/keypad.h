#pragma once  // To let the player type a number on keys of the screen: Keypad, the part keypad
#include "ui/buttons/trigger_listener.h"

// The names of the keys: the digits, "C" to clear the number, and "OK" to finish.
inline constexpr const char* KeypadKeys[] = {"0", "1", "2", "3", "4", "5", "6", "7", "8", "9", "C", "OK"};

// A keypad for a number in a panel: the part `keypad`, hidden until Open.
//
//   WIDGET(Keypad, keypad);
//   void EditCount() { ui.keypad->Open({this, [this](int count) { SetCount(count); }}); }
//
// Each key reports the number so far. A number that is too long counts as 0 until "C" clears it. "OK" or a key named
// "close_button" hides the keypad. Each Open begins with an empty number.
class Keypad : public Component {
 public:
  void Open(Callback<void(int)> onNumber);
  void Close();

 private:
  void Follow(const char* name);  // finds the key by its name, anywhere below
  void Press(int, Ref<Node> key);
  Callback<void(int)> onNumber_;
  std::string typed_;
};
