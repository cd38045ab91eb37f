#pragma once
#include <string>

// The wedding that the whole server hears of; there is one at a time.
struct Wedding {
  double startTime = 0;  // as the server writes dates; 0: there is none
  std::string person1Name, person2Name;
  bool isInvited = false;    // the player is
  bool newToInvite = false;  // somebody asks for an invitation, and nobody has looked yet
  bool receiveTip = true;    // reminders count
};
