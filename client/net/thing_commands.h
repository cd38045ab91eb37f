#pragma once  // To ask the server about a thing in the bag or another container: Send(SellThings{.things = {thing}})
#include <deque>
#include <map>
#include <span>
#include <vector>

#include "net/net_object.h"
#include "net/wire/messages.h"
#include "platform/scene/manager.h"

// Commands name the place where a thing lies, and places change: the server may tidy the bag at this very moment. So
// whoever asks passes the thing itself, and its place is written when the command goes out. It waits while the server
// tidies the thing's container, or still works off another command about it. A thing that has left its container by
// then isn't meant any more: nothing is sent, whatever lies there now.
class ThingCommands : public ManagerTemplate<ThingCommands> {
 public:
  static bool Concerns(std::span<const Variant> args);  // whether one of them is a thing
  using Sender = void (*)(CLIENT_CUSTOM_MESSAGE_ENUM command, std::span<const Variant> args);
  static void Send(CLIENT_CUSTOM_MESSAGE_ENUM command, std::span<const Variant> args, Sender sender);

  static void OnTidy(int64_t container);  // is about to be tidied
  static bool IsTidied(int64_t container);

 private:
  struct Command { CLIENT_CUSTOM_MESSAGE_ENUM command; std::vector<Variant> args; Sender sender; };
  bool MayGo(const Command& command) const;
  void SendWaiting();
  void OnUpdate() override { SendWaiting(); }

  std::deque<Command> waiting_;
  std::map<int64_t, int> tidying_;       // the request for it by container, see ServerAnswers
  std::vector<std::pair<Ref<NetObject>, int>> asked_;  // about each thing, until it is answered
};
