/*
 * Brings the game from nothing to a scene that can hold entities, and measures single frames of
 * it. Frame both drives the loading and is the thing to be timed: LoadVillage calls it until the
 * tables and then the level are done. LoadVillage comes before Add, which reads its result back
 * from the EntityManager created there.
 */
#pragma once
#include <chrono>
#include <fstream>
#include <thread>

#include "bench/clock.h"
#include "bench/entity/packed.h"
#include "core/config/config_manager.h"
#include "entity/players/player_entity.h"
#include "entity/registry/entity_manager.h"
#include "net/network_manager.h"
#include "platform/anim/animated.h"
#include "platform/assets/level.h"
#include "platform/widgets/canvas.h"

// The village with people in it, and the time that a frame with them takes.

inline double Frame() {  // its length in ms
  const double begin = Now();
  Scene::Frame(1 / 30.0);
  Animators::Step(1 / 30.0f);
  Canvases::LayOut();
  return Now() - begin;
}

// Goes up with each EntityCreated event, from the moment LoadVillage registers its handler.
inline int named = 0;  // number of entities with a name

inline void LoadVillage(const std::string& place = "willow_ford") {
  UsePackedContent();
  while (!ConfigManager::isDone()) {
    Frame();
    std::this_thread::sleep_for(std::chrono::milliseconds(1));
  }
  EntityManager::CreateInstance();
  Ref<AssetBundleLoadLevelOperation> level =
      AssetLoadManager::LoadLevelAsync("scenes/scene_" + place + ".bundle", place, false);
  while (!level->IsDone()) {
    Frame();
    std::this_thread::sleep_for(std::chrono::milliseconds(1));
  }
  // Registered before EnterScene is raised, so that entities created in answer to that event are
  // counted, too.
  GameEventManager::RegisterEvent(GameEventTypes::EntityCreated, +[](GameEventTypes, QuickVarList&) { ++named; });
  GameEventManager::RaiseEvent(GameEventTypes::EnterScene);
}

// Adds a player. All kinds of roles, robes and weapons take turns, as in a real crowd.
inline Ref<BaseEntity> Add(int64_t id, int config, Vec3 at) {
  Ref<NetObject> object = New<NetObject>(id, config);
  object->SetProperty(prop::MoveSpeed, 4.0);
  object->SetProperty(prop::Name, "Li " + std::to_string(id));
  // The divisors differ so that the parts change at different paces. Id 10 gets RoleKey 3, Sex 1,
  // Faction 1003, Head 5, Body 20000056 and Weapon 20000017.
  if (config == 0)
    for (auto& [name, value] :
        {std::pair<const char*, int64_t>{"RoleKey", 1 + id % 8}, {"Sex", id % 8 < 4}, {"Faction", 1001 + id % 4},
            {"HPRatio", 100}, {"Head", 1 + id % 6}, {"Body", 20000051 + id / 2 % 8}, {"Weapon", 20000014 + id / 3 % 6}})
      object->SetProperty(name, value);
  const Ref<Object> figure = NetworkManager::World()->CreateEntity(object);
  NetObjectManager::AddSceneObject(object);
  NetworkManager::World()->PlaceEntity(figure, object, at, 0);
  return EntityManager::GetEntity(id);
}

inline double Megabytes() {
  long pages = 0;
  // Both reads go to the same variable, so the second number stays: the resident pages. Without
  // this file the result is 0.
  std::ifstream("/proc/self/statm") >> pages >> pages;
  return double(pages) * 4096 / 1e6;
}
// Counts the given nodes and everything below them; an empty list ends the recursion with 0.
inline int NodesBelow(const std::vector<Ref<Node>>& nodes) {
  int count = int(nodes.size());
  for (auto& node : nodes) count += NodesBelow(node->Children());
  return count;
}
