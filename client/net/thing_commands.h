#pragma once  // To ask the server about a thing in the bag or another container: Send(SellThings{.things = {thing}})
#include <deque>
#include <map>
#include <span>
#include <vector>

#include "net/net_object.h"
#include "net/wire/messages.h"
#include "platform/scene/manager.h"

// Commands name the place where a thing lies, and places change: the server may tidy the bag at this very moment. So
// whoever asks passes the thing itself, and its place is written when the command goes out: for a second after a bag is
// tidied those about it wait. A thing that has left its container by then isn't meant any more: nothing is sent, whatever
// lies there now.
class ThingCommands : public ManagerTemplate<ThingCommands> {
 public:
  static bool Keeps(
      CLIENT_CUSTOM_MESSAGE_ENUM command, std::span<const Variant> args);  // it goes out with their places
  static void OnTidy(int64_t container);  // is about to be tidied
  static bool IsTidied(int64_t container);

 private:
  struct Command {
    double due;
    CLIENT_CUSTOM_MESSAGE_ENUM command;
    std::vector<Variant> args;
  };
  static void Send(const Command& command);
  void OnUpdate() override;

  std::deque<Command> waiting_;
  std::map<int64_t, double> tidied_;  // until when, by container
};
