#pragma once  // To have a number typed on keys of the screen: Keypad, the part keypad
#include <climits>

#include "ui/buttons/trigger_listener.h"

// Digits for a number that stands in a panel: the part `keypad`, hidden until it is asked for.
//
//   WIDGET(Keypad, keypad);
//   void EditCount(int, Ref<Node>) { ui.keypad->Open({this, [this](int count) { SetCount(count); }}, 999); }
//
// Each key tells the number so far, which is never more than `most`; "C" empties it, and "OK" or a key "close_button" hides them. Each Open
// begins with an empty number.
class Keypad : public Component {
 public:
  // What a digit does that would lead beyond `most`: the number becomes `most`, and whoever types on reads that there
  // are no more; nothing; or the number is 0 until "C" is tapped.
  enum class Beyond { Cuts, Ignored, Empties };
  void Open(Callback<void(int)> onNumber, int most = INT_MAX, Beyond beyond = Beyond::Cuts);
  void Close();

 private:
  void Press(int, Ref<Node> key);
  Callback<void(int)> onNumber_;
  int64_t number_ = 0, most_ = INT_MAX;
  Beyond beyond_ = Beyond::Cuts;
};
