#pragma once
#include <map>
#include <span>
#include <string>

#include "net/wire/messages.h"
#include "platform/scene/manager.h"

// Rewards and entries are asked for once: until the server has dealt with the first tap, it would refuse the second
// one, and the player would read that he gets nothing. SendCustom looks here by itself; what repeats on purpose isn't
// in the list.
class AskedOnce : public ManagerTemplate<AskedOnce> {
 public:
  static bool IsUnderWay(CLIENT_CUSTOM_MESSAGE_ENUM command, std::span<const Variant> args);  // else it is from now on

 private:
  std::map<std::string, int> requests_;  // by command and values, see ServerAnswers
};
