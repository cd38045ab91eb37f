/*
 * Keeps the objects of a scene in one list, passes messages on to its players and runs delayed
 * steps on a clock that can stand still. Joining only puts a player on the list; Show then makes
 * the player and the others known to each other. While the scene rests, new steps gather in due_,
 * and WakeUp hands them to the world's timers. When a player leaves, EndIfEmpty decides whether an
 * instance goes on, rests or ends.
 */
#include "sandbox/world/scene.h"

#include <algorithm>
#include <cmath>

#include "base/log.h"
#include "sandbox/world/moments.h"
#include "sandbox/world/long_lists.h"
#include "sandbox/world/player.h"
#include "sandbox/world/world.h"

namespace sandbox {

Scene::Scene(World& world, const SceneRow& row)
    : ServerObject(world),
      row(row),
      place(world.tables.places.at(row.place)) {
  Set({{"SceneID", row.id}});
  ServerObject::Set(row.properties);
}

NetSender Scene::PropertyMessage(const PropertyList& properties) const { return world.write.SceneProperty(properties); }

std::vector<Ref<Player>> Scene::Players() const {
  std::vector<Ref<Player>> players;
  for (auto& object : objects_)
    if (Ref<Player> player = object.As<Player>()) players.push_back(player);
  return players;
}

// Returns `near`, or one of six places around it.
Vec3 Scene::FreePlace(Vec3 near) const {
  // The six places form a hexagon with sides of 1.2, so neighbours are as far from each other as
  // from the middle. A player takes a place when nearer than 0.6 and thus can't take two at once.
  constexpr float Apart = 1.2f;
  const std::vector<Ref<Player>> players = Players();
  for (int i = 0; i < 7; ++i) {
    const float turn = glm::radians(60.0f * float(i));
    const Vec3 at = i == 0 ? near : near + Vec3(std::cos(turn), 0, std::sin(turn)) * Apart;
    if (std::ranges::none_of(
            players, [&](const Ref<Player>& player) { return glm::distance(player->at, at) < Apart / 2; }))
      return at;
  }
  // All seven are taken, so players have to share the middle.
  return near;
}

// The flag is ignored: players who aren't shown yet get the message, too. The overload below
// leaves them out; passing nullptr selects that one, passing true this one.
void Scene::Tell(const NetSender& message, bool) {
  for (auto& player : Players()) player->Send(message);
}
void Scene::Tell(const NetSender& message, const SceneObject* except) {
  for (auto& player : Players())
    if (player->IsShown() && player.get() != except) player->Send(message);
}
void Scene::Send(SERVER_CUSTOM_MESSAGE_ENUM message, std::initializer_list<Variant> values) {
  Tell(world.write.Custom(message, values), true);
}
void Scene::Send(SERVER_CUSTOM_MESSAGE_ENUM message, const std::vector<Variant>& values) {
  Tell(world.write.Custom(message, values), true);
}

void Scene::Send(SERVER_CUSTOM_MESSAGE_ENUM message, const RuleMessage& rule) {
  Tell(world.write.Rule(message, rule), true);
}

void Scene::After(double seconds, Callback<void(Scene&)> step) {
  if (Rests()) {
    due_.emplace_back(seconds, std::move(step));
    return;
  }
  // The world's timer knows nothing of rests, so the step checks on waking how much time it
  // missed. Example: a step is due in 10 s and a rest lasts from second 4 to 9. At second 10 it
  // has missed 5000 ms and waits about 5 s more. If the scene still rests at second 10, the 6 s
  // missed so far go into due_ as the new delay.
  world.After(seconds, {this, [this, rested = rested_, step = std::move(step)] {
    const int64_t missed = rested_ - rested + (Rests() ? world.Passed() - restsSince_ : 0);
    const int64_t left = Rests() ? missed : missed - world.Late();
    if (left > 0 || Rests()) After(double(left) / 1000, step);
    else step(*this);
  }});
}
void Scene::Every(double seconds, Callback<bool(Scene&)> step) {
  // This local hides the member goesOn. It starts as true so that a step that throws is repeated.
  // The next delay begins only after the step has ended, and time spent resting doesn't count
  // towards it.
  bool goesOn = true;
  Guarded(*this, [&] { goesOn = step(*this); });
  if (goesOn) After(seconds, {this, [seconds, step = std::move(step)](Scene& later) { later.Every(seconds, step); }});
}
void Scene::Rest() {
  if (!Rests()) restsSince_ = world.Passed();
}
void Scene::AwaitReturn() {
  // Without this, EndIfEmpty could end the instance as soon as the player leaves.
  goesOn = true;
  Rest();
  world.AfterAwake(double(TimeToKeepPlace) / 1000, {this, [this, rested = rested_] {
    // WakeUp adds to rested_, so a changed value means that the rest this timer belongs to is
    // over, and a later rest isn't cut short.
    if (Rests() && rested_ == rested) world.EndInstance(this);
  }});
}
void Scene::LeaveOut(int64_t milliseconds) {
  if (!awaits || row.kind != SceneRow::Instance) return;
  const int64_t since = world.Passed() - milliseconds;
  if (Rests()) {
    // A rest that is under way only gets an earlier start, never a later one.
    restsSince_ = std::min(restsSince_, since);
  } else {
    // Makes up a rest that ends at once: LeaveOut(3000) at 50000 sets the start to 47000, and
    // WakeUp adds 3000 to rested_, which puts off waiting steps by 3 s.
    restsSince_ = since;
    WakeUp();
  }
}
void Scene::WakeUp() {
  if (!Rests()) return;
  // restsSince_ must be 0 before the loop below, or After would put the steps back into due_.
  const int64_t missed = world.Passed() - std::exchange(restsSince_, 0);
  rested_ += missed;
  for (auto& [seconds, step] : std::exchange(due_, {})) After(seconds, std::move(step));
  SceneWokeUp(*this, missed);
}

// ---- objects

Ref<SceneObject> Scene::Add(int configId, Vec3 at, float orient, const PropertyList& properties) {
  Ref<SceneObject> object = New<SceneObject>(world, configId);
  object->Set(properties);  // no client knows it yet
  // Place and orientation have to be set before Put, whose message contains them.
  object->at = at;
  object->orient = orient;
  Put(object);
  Appeared(*object);
  return object;
}
void Scene::Put(const Ref<SceneObject>& object) {
  object->scene = this;
  objects_.push_back(object);
  Tell(world.write.AddSceneObject(object->Added(), object->Properties(Others)), nullptr);
  object->TellRecords(Others, [&](const NetSender& message) { Tell(message, nullptr); });
}

Ref<SceneObject> Scene::Add(std::string_view npc, Vec3 at, float orient, const PropertyList& more) {
  auto found = world.tables.npcs.find(npc);
  if (found == world.tables.npcs.end()) {
    LogWarning(
        "somebody in content/places/" + row.place + ".json is called " + std::string(npc) + ": no npcs.tsv has him");
    return nullptr;
  }
  // Hides the scene's own row from here on.
  const NpcRow& row = found->second;
  PropertyList properties{{"MoveSpeed", row.speed}};
  for (auto& [name, value] : row.properties) properties.emplace_back(name, value);
  properties.insert(properties.end(), more.begin(), more.end());
  return Add(row.configId, at, orient, properties);
}

void Scene::Remove(const Ref<SceneObject>& object) {
  // An object that isn't here is left alone, so its pointer to another scene survives.
  if (std::erase(objects_, object) == 0) return;
  object->scene = nullptr;
  if (object->IsShown()) Tell(world.write.RemoveSceneObject(object->id), object.get());
}

Ref<SceneObject> Scene::Find(int64_t id) const {
  auto found = std::ranges::find(objects_, id, [](const Ref<SceneObject>& object) { return object->id; });
  return found == objects_.end() ? nullptr : *found;
}

// ---- players

void Scene::Join(const Ref<Player>& player) {
  if (!player->IsAway()) WakeUp();  // before the player's client could hear of it
  player->scene = this;
  objects_.push_back(player);
}

void Scene::Leave(const Ref<Player>& player) {
  Remove(player);
  EndIfEmpty();
}
void Scene::EndIfEmpty() {
  if (goesOn || row.kind != SceneRow::Instance) return;
  const auto players = Players();
  const auto isAny = [&](auto is) { return std::ranges::any_of(players, is); };
  if (awaits && isAny([](auto& player) { return player->KeepsPlace(); })) {
    if (!isAny([](auto& player) { return player->client != nullptr; })) Rest();
    return;
  }
  // Players for whom IsLed holds keep an instance going only if it neither awaits players nor
  // rests.
  const bool needsPlayers = awaits || Rests();  // contests go on for wanderers alone
  if (!isAny([&](auto& player) { return player->CountsAsOnline() && !(needsPlayers && player->IsLed()); }))
    world.EndInstance(this);
}

void Scene::Show(Player& player) {
  std::vector<std::pair<AddSceneObjectMessage, PropertyList>> objects;
  for (auto& object : objects_)
    if (object.get() != &player && object->IsShown()) objects.emplace_back(object->Added(), object->Properties(Others));
  auto toPlayer = [&](const NetSender& message) { player.Send(message); };
  SendParts(std::span<const std::pair<AddSceneObjectMessage, PropertyList>>(objects),
      [&](int, auto part) { return world.write.AddSceneObjects({part.begin(), part.end()}); }, toPlayer);
  // Records come in a second pass, after the messages that introduce their objects; Put keeps the
  // same order.
  for (auto& object : objects_)
    if (object.get() != &player && object->IsShown()) object->TellRecords(Others, toPlayer);

  Tell(world.write.AddSceneObject(player.Added(), player.Properties(Others)), &player);
  player.TellRecords(Others, [&](const NetSender& message) { Tell(message, &player); });
}

}  // namespace sandbox
