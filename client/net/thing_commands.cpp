#include "net/thing_commands.h"

#include <algorithm>

#include "net/net_object_manager.h"
#include "net/network_manager.h"
#include "net/server_answers.h"

REGISTER(ThingCommands);

static Ref<NetObject> ThingOf(const Variant& arg) { return arg.GetObject<NetObject>(); }

bool ThingCommands::Concerns(std::span<const Variant> args) {
  return std::ranges::any_of(args, [](const Variant& arg) { return bool(ThingOf(arg)); });
}
void ThingCommands::Send(CLIENT_CUSTOM_MESSAGE_ENUM command, std::span<const Variant> args, Sender sender) {
  Instance()->waiting_.push_back({command, {args.begin(), args.end()}, sender});
  Instance()->SendWaiting();
}

void ThingCommands::OnTidy(int64_t container) { Instance()->tidying_[container] = ServerAnswers::Expect(); }
bool ThingCommands::IsTidied(int64_t container) {
  const auto& tidying = Instance()->tidying_;
  auto request = tidying.find(container);
  return request != tidying.end() && !ServerAnswers::HaveCome(request->second);
}

bool ThingCommands::MayGo(const Command& command) const {
  return std::ranges::none_of(command.args, [this](const Variant& arg) {
    const Ref<NetObject> thing = ThingOf(arg);
    return thing &&
        (IsTidied(thing->ID()) ||
            std::ranges::find(asked_, thing, &std::pair<Ref<NetObject>, int>::first) != asked_.end());
  });
}
void ThingCommands::SendWaiting() {
  std::erase_if(asked_, [](auto& asked) { return ServerAnswers::HaveCome(asked.second); });
  while (!waiting_.empty() && MayGo(waiting_.front())) {
    Command next = std::move(waiting_.front());
    waiting_.pop_front();
    std::vector<Ref<NetObject>> things;
    PooledList args;
    for (const Variant& arg : next.args) {
      const Ref<NetObject> thing = ThingOf(arg);
      if (thing) things.push_back(thing);
      args->Add(thing ? Variant(NetObjectManager::GetViewObjectIndex(thing)) : arg);
    }
    if (std::ranges::any_of(things, [](auto& thing) { return NetObjectManager::GetViewObjectIndex(thing) < 1; }))
      continue;
    next.sender(next.command, args->Values());
    for (auto& thing : things) asked_.emplace_back(thing, ServerAnswers::Expect());
  }
}
