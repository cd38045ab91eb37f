#pragma once  // To send a command about an item in the bag or another container: Send(SellThings{.things = {thing}})
#include <deque>
#include <map>
#include <span>
#include <vector>

#include "net/patience.h"
#include "net/wire/messages.h"
#include "platform/scene/manager.h"

// Sends commands with the current place of an item. Commands name items by their place, but places change when the
// server tidies a bag. So callers pass the item itself, and its place is filled in when the command is sent. While the
// server tidies a bag, commands about its items wait. If the item has left its container by then, the command is
// dropped.
class ThingCommands : public ManagerTemplate<ThingCommands> {
 public:
  static bool Keeps(
      CLIENT_CUSTOM_MESSAGE_ENUM command, std::span<const Variant> args);  // true if it takes over sending the command
  static void OnTidy(int64_t container);  // called when the server is asked to tidy the container
  static bool IsTidied(int64_t container);

 private:
  struct Command {
    CLIENT_CUSTOM_MESSAGE_ENUM command;
    std::vector<Variant> args;
  };
  static bool MustWait(const Command& command);
  static void Send(const Command& command);
  void OnUpdate() override;

  std::deque<Command> waiting_;
  struct Tidying : Patience {
    Tidying() : Patience(1) {}
  };
  std::map<int64_t, Tidying> tidied_;  // by container
};
