/*
 * Takes over commands that have net objects among their arguments and sends them with each object
 * replaced by its index in its view. Keeps sends such a command at once or, if MustWait says so,
 * puts it into waiting_, which OnUpdate empties from the front. Send looks the index up, so a
 * command that has waited goes out with the index of that moment.
 */
#include "net/thing_commands.h"

#include <algorithm>

#include "net/net_object_manager.h"
#include "net/network_manager.h"

REGISTER(ThingCommands);

static Ref<NetObject> ThingOf(const Variant& arg) { return arg.GetObject<NetObject>(); }

void ThingCommands::OnTidy(int64_t container) { Instance()->tidied_[container].Begin(); }

bool ThingCommands::IsTidied(int64_t container) {
  const auto& tidied = Instance()->tidied_;
  const auto its = tidied.find(container);
  return its != tidied.end() && its->second.Lasts();
}

bool ThingCommands::MustWait(const Command& command) {
  return std::ranges::any_of(command.args, [](const Variant& arg) {
    const Ref<NetObject> thing = ThingOf(arg);
    return thing && IsTidied(thing->ID());
  });
}

bool ThingCommands::Keeps(CLIENT_CUSTOM_MESSAGE_ENUM command, std::span<const Variant> args) {
  if (std::ranges::none_of(args, [](const Variant& arg) { return bool(ThingOf(arg)); })) return false;
  const Command its{command, {args.begin(), args.end()}};
  if (MustWait(its)) Instance()->waiting_.push_back(its);
  else Send(its);
  return true;
}

void ThingCommands::Send(const Command& command) {
  PooledList args;
  for (const Variant& arg : command.args) {
    const Ref<NetObject> thing = ThingOf(arg);
    const int place = thing ? NetObjectManager::GetViewObjectIndex(thing) : 0;
    // Places count from 1. One thing without a place drops the whole command, whatever its other
    // arguments are.
    if (thing && place < 1) return;
    args->Add(thing ? Variant(place) : arg);
  }
  NetworkManager::SendCustom(command.command, args->Values());
}
void ThingCommands::OnUpdate() {
  // A command that must wait also holds up those behind it, so the queue keeps its order.
  while (!waiting_.empty() && !MustWait(waiting_.front())) {
    const Command next = std::move(waiting_.front());
    waiting_.pop_front();
    Send(next);
  }
}
