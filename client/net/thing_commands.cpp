#include "net/thing_commands.h"

#include <algorithm>

#include "base/clock.h"
#include "net/net_object_manager.h"
#include "net/network_manager.h"

REGISTER(ThingCommands);

static Ref<NetObject> ThingOf(const Variant& arg) { return arg.GetObject<NetObject>(); }

void ThingCommands::OnTidy(int64_t container) {
  constexpr double second = 1;
  Instance()->tidied_[container] = FrameClock::RealNow() + second;
}

bool ThingCommands::IsTidied(int64_t container) {
  const auto& tidied = Instance()->tidied_;
  const auto its = tidied.find(container);
  return its != tidied.end() && FrameClock::RealNow() < its->second;
}

bool ThingCommands::Keeps(CLIENT_CUSTOM_MESSAGE_ENUM command, std::span<const Variant> args) {
  const Ref<ThingCommands> self = Instance();
  bool isAboutThings = false;
  double due = 0;
  for (const Variant& arg : args)
    if (const Ref<NetObject> thing = ThingOf(arg)) {
      isAboutThings = true;
      if (auto tidied = self->tidied_.find(thing->ID()); tidied != self->tidied_.end())
        due = std::max(due, tidied->second);
    }
  if (!isAboutThings) return false;
  const Command its{due, command, {args.begin(), args.end()}};
  if (FrameClock::RealNow() < due) self->waiting_.push_back(its);
  else Send(its);
  return true;
}

void ThingCommands::Send(const Command& command) {
  PooledList args;
  for (const Variant& arg : command.args) {
    const Ref<NetObject> thing = ThingOf(arg);
    const int place = thing ? NetObjectManager::GetViewObjectIndex(thing) : 0;
    if (thing && place < 1) return;
    args->Add(thing ? Variant(place) : arg);
  }
  NetworkManager::SendCustom(command.command, args->Values());
}
void ThingCommands::OnUpdate() {
  while (!waiting_.empty() && FrameClock::RealNow() >= waiting_.front().due) {
    const Command next = std::move(waiting_.front());
    waiting_.pop_front();
    Send(next);
  }
}
