#pragma once
#include <string>

// The wedding that the whole server is told about. There is only one at a time.
struct Wedding {
  double startTime = 0;  // in the server's date format; 0: no wedding
  std::string person1Name, person2Name;
  bool isInvited = false;    // the player is invited
  bool newToInvite = false;  // there are unread requests for an invitation
  bool receiveTip = true;    // reminders are on
};
