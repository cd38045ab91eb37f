#pragma once  // To do something later: p.scene->After(10, ...), p.world.After(10, ...)
#include "base/callback.h"
#include "net/wire/said.h"
#include "sandbox/world/scene_object.h"
#include "sandbox/world/state.h"
#include "sandbox/world/tables.h"

namespace sandbox {
class Player;

// One scene with everything in it. Its own properties and records are those of the client's scene object.
class Scene : public Thing, public HasState {
 public:
  Scene(World& world, const SceneRow& row);

  const SceneRow& row;
  const Place& place;
  bool goesOn = false;  // an instance that doesn't end with its last player: somebody ends it
  bool awaits = true;   // or one in which time stands when all have lost their connections, see KeepsHisPlace

  Ref<SceneObject> Add(int configId, Vec3 at, float orient = 0, const PropertyList& properties = {});
  // of npcs.tsv; none without a line there
  Ref<SceneObject> Add(std::string_view npc, Vec3 at, float orient = 0, const PropertyList& more = {});
  void Put(const Ref<SceneObject>& object);  // back, after Remove
  void Remove(const Ref<SceneObject>& object);
  Ref<SceneObject> Find(int64_t id) const;  // none when it is not here
  const std::vector<Ref<SceneObject>>& Objects() const { return objects_; }
  // Everybody who belongs here, also whose connection is lost: what happens here happens to him, too.
  std::vector<Ref<Player>> Players() const;
  Vec3 FreePlace(Vec3 near) const;  // beside the players who stand there already

  // to all players here
  void Send(SERVER_CUSTOM_MESSAGE_ENUM message, std::initializer_list<Variant> values = {});
  template <IsMessage Message>
  void Send(const Message& message) {
    Send(Message::Number, ValuesOf(message));
  }
  void Send(SERVER_CUSTOM_MESSAGE_ENUM message, const std::vector<Variant>& values);
  void Send(SERVER_CUSTOM_MESSAGE_ENUM message, const RuleMessage& rule);  // what a skill or buff does, 200 to 211

  // Unless the scene has gone by then; what a step keeps hold of is its owner, and a step ends with that, too:
  //   scene.After(3, [](Scene& later) { ... });      scene.After(3, {&p, [&p](Scene& later) { ... }});
  void After(double seconds, void (*step)(Scene&)) { After(seconds, Callback<void(Scene&)>(step)); }
  void After(double seconds, Callback<void(Scene&)> step);
  // Now, and then every so many seconds until it returns false. An exception ends one of them, not all that follow.
  //   scene.Every(2, [](Scene& here) { return Count(here) < 5; });
  void Every(double seconds, bool (*step)(Scene&)) { Every(seconds, Callback<bool(Scene&)>(step)); }
  void Every(double seconds, Callback<bool(Scene&)> step);

  // Players come and go through Player::Enter.
  void Join(const Ref<Player>& player);
  void Show(Player& player);                    // to the others, and the others to it
  void Leave(const Ref<Player>& player);        // an instance ends with its last player,
  void EndIfEmpty();                            // but not as long as it awaits one whose connection was lost
  bool Rests() const { return restsSince_ != 0; }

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
  std::vector<std::pair<double, Callback<void(Scene&)>>> due_;  // steps for then, and how many seconds later
};

// Fills a scene with those who live in its place, and has them walk their ways.
void Populate(Scene& scene);

}  // namespace sandbox
