#pragma once  // To do something later: p.scene->After(10, ...), p.world.After(10, ...)
#include "base/callback.h"
#include "net/wire/said.h"
#include "sandbox/world/scene_object.h"
#include "sandbox/world/state.h"
#include "sandbox/world/tables.h"

namespace sandbox {
class Player;

// A scene with everything in it. Its properties and records are those of the client's scene object.
class Scene : public ServerObject, public HasState {
 public:
  Scene(World& world, const SceneRow& row);

  const SceneRow& row;
  const Place& place;
  bool goesOn = false;  // the instance stays when its last player has left; call World::EndInstance to end it
  // Time in the instance stops while all its players have lost their connections. TimeToKeepPlace is the longest time.
  bool awaits = true;

  Ref<SceneObject> Add(int configId, Vec3 at, float orient = 0, const PropertyList& properties = {});
  // `npc` is a name in content/sandbox/npcs.tsv. Returns none if it isn't there.
  Ref<SceneObject> Add(std::string_view npc, Vec3 at, float orient = 0, const PropertyList& more = {});
  void Put(const Ref<SceneObject>& object);  // puts it back after Remove
  void Remove(const Ref<SceneObject>& object);
  Ref<SceneObject> Find(int64_t id) const;  // none if it isn't in this scene
  const std::vector<Ref<SceneObject>>& Objects() const { return objects_; }
  // All players who belong here, even those who have lost their connection. What happens here happens to them, too.
  std::vector<Ref<Player>> Players() const;
  Vec3 FreePlace(Vec3 near) const;  // beside players who stand there already

  // To all players here.
  void Send(SERVER_CUSTOM_MESSAGE_ENUM message, std::initializer_list<Variant> values = {});
  template <IsMessage Message>
  void Send(const Message& message) {
    Send(Message::Number, ValuesOf(message));
  }
  void Send(SERVER_CUSTOM_MESSAGE_ENUM message, const std::vector<Variant>& values);
  void Send(SERVER_CUSTOM_MESSAGE_ENUM message, const RuleMessage& rule);  // for skills and buffs, messages 200 to 211

  // Runs `step` later, unless the scene has ended. With an owner, as in the second example, the step is also dropped
  // when the owner is gone:
  //   scene.After(3, [](Scene& later) { ... });      scene.After(3, {&p, [&p](Scene& later) { ... }});
  void After(double seconds, void (*step)(Scene&)) { After(seconds, Callback<void(Scene&)>(step)); }
  void After(double seconds, Callback<void(Scene&)> step);
  // Runs `step` now, and again after each `seconds` until it returns false. It also goes on after an exception.
  //   scene.Every(2, [](Scene& here) { return Count(here) < 5; });
  void Every(double seconds, bool (*step)(Scene&)) { Every(seconds, Callback<bool(Scene&)>(step)); }
  void Every(double seconds, Callback<bool(Scene&)> step);

  // Call Player::Enter to move a player between scenes.
  void Join(const Ref<Player>& player);
  void Show(Player& player);  // shows the player to the others, and the others to the player
  void Leave(const Ref<Player>& player);  // ends an instance when its last player leaves, see EndIfEmpty
  void EndIfEmpty();  // not while it still waits for a player whose connection was lost
  bool Rests() const { return restsSince_ != 0; }
  // Keeps the instance for a player who is about to leave it and may come back. Time stops until then. It ends after
  // TimeToKeepPlace.
  void AwaitReturn();
  void LeaveOut(int64_t milliseconds);  // in an instance that waits for its players, the latest time doesn't count

  // To all clients that have loaded the scene.
  void Tell(const NetSender& message, const SceneObject* except);

 protected:
  ObjectReference Reference() const override { return ObjectReference::Scene(); }
  NetSender PropertyMessage(const PropertyList& properties) const override;
  void Tell(const NetSender& message, bool toOthers) override;

 private:
  void Rest();
  void WakeUp();
  std::vector<Ref<SceneObject>> objects_;
  int64_t restsSince_ = 0, rested_ = 0;  // milliseconds, see World::Passed
  // Steps that were asked for while time stood still, and their delays.
  std::vector<std::pair<double, Callback<void(Scene&)>>> due_;
};

// Fills a scene with the monsters and persons of its place, and makes them walk.
void Populate(Scene& scene);

}  // namespace sandbox
