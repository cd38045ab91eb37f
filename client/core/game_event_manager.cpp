#include "core/game_event_manager.h"

#include <condition_variable>
#include <mutex>

REGISTER(GameEventManager);

// All threads add events, and the main thread takes them. The queue outlives the manager, because threads may, too.
struct GameEventManager::Queue {
  std::mutex lock;
  std::vector<GameEvent> events;
  std::condition_variable changed;
  bool open = false;                // false if there is no manager; events are then lost
  uint64_t pushed = 0, raised = 0;  // numbers of events since the program started
  int syncs = 0;                    // threads that wait for their event
};
GameEventManager::Queue& GameEventManager::Waiting() {
  static Queue& queue = *new Queue;
  return queue;
}

void GameEventManager::InitManager() {
  EnableEventFiring = true;
  std::scoped_lock hold(Waiting().lock);
  Waiting().open = true;
  callbacks_.resize(NamesOf(GameEventTypes()).All().size());
}

void GameEventManager::RegisterEvent(GameEventTypes event, GameEventCallback callback) {
  if (Ref<GameEventManager> bus = Instance()) bus->callbacks_.at(size_t(event)).Add(std::move(callback));
}
void GameEventManager::UnregisterEvent(GameEventTypes event, const GameEventCallback& callback) {
  if (Ref<GameEventManager> bus = Instance()) bus->callbacks_.at(size_t(event)).RemoveLatest(callback);
}
void GameEventManager::RaiseEvent(GameEventTypes event, QuickVarList& args) {
  if (Ref<GameEventManager> bus = Instance()) Guarded([&] { bus->callbacks_.at(size_t(event))(event, args); });
}

uint64_t GameEventManager::Push(GameEvent event) {
  Queue& queue = Waiting();
  std::scoped_lock hold(queue.lock);
  if (!queue.open) return 0;
  queue.events.push_back(std::move(event));
  return ++queue.pushed;
}
void GameEventManager::RaiseEventSocket(GameEventTypes event, Ref<Object> receiver) {
  Push({event, nullptr, std::move(receiver)});
}
void GameEventManager::RaiseEventSocket(GameEventTypes event, Ref<QuickVarList> args) {
  Push({event, std::move(args), nullptr});
}

void GameEventManager::RaiseEventSocketSync(GameEventTypes event, Ref<Object> receiver) {
  const uint64_t number = Push({event, nullptr, std::move(receiver)});
  Queue& queue = Waiting();
  std::unique_lock hold(queue.lock);
  ++queue.syncs;
  queue.changed.wait(hold, [&] { return queue.raised >= number || !queue.open; });
  --queue.syncs;
}

// Raises events left over from earlier frames first, then everything that has arrived since.
void GameEventManager::OnUpdate() {
  if (!EnableEventFiring || !RaiseTaken()) return;
  {
    std::scoped_lock hold(Waiting().lock);
    std::swap(taken_, Waiting().events);
  }
  RaiseTaken();
}

// Returns false if a callback has turned event firing off. The remaining events then wait.
bool GameEventManager::RaiseTaken() {
  Queue& queue = Waiting();
  while (next_ < taken_.size() && EnableEventFiring) {
    GameEvent event = std::move(taken_[next_++]);
    if (event.args) {
      RaiseEvent(event.type, *event.args);
    } else {
      PooledList args;
      if (event.receiver) args->Add(std::move(event.receiver));
      RaiseEvent(event.type, args);
    }
    std::scoped_lock hold(queue.lock);
    ++queue.raised;
    if (queue.syncs > 0) queue.changed.notify_all();
  }
  if (next_ < taken_.size()) return false;
  taken_.clear();
  next_ = 0;
  return EnableEventFiring;
}

void GameEventManager::OnDestroy() {
  Queue& queue = Waiting();
  std::scoped_lock hold(queue.lock);
  queue.events.clear();
  queue.raised = queue.pushed;
  queue.open = false;
  queue.changed.notify_all();
}
