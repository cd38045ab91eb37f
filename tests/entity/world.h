#pragma once
#include <gtest/gtest.h>

#include "core/config/config_manager.h"
#include "entity/players/player_entity.h"
#include "entity/registry/entity_manager.h"
#include "net/network_manager.h"
#include "net/shared_clock.h"
#include "platform/anim/animated.h"
#include "platform/assets/level.h"
#include "platform/audio/audio.h"
#include "platform/device/files.h"
#include "platform/device/folders.h"
#include "platform/draw/png.h"
#include "platform/window/window.h"
#include "tests/packed.h"
#include "tests/until.h"

// The game's own village and tables, packed once for all tests. There is no server. The tests set the data that it
// would send.
struct EntityTest : testing::Test {
  static void SetUpTestSuite() {
    Folders::SetData(testing::TempDir() + "/entity_test");
    Folders::SetPackaged(Folders::Files());
    static const int mistakes = PackForTest("content", Folders::Files());
    ASSERT_EQ(mistakes, 0) << CountedLogs().lastError;
    Scene::Stop();
  }
  EntityTest() {
    while (!ConfigManager::isDone()) {
      Frame(0.001f);
      std::this_thread::sleep_for(std::chrono::milliseconds(1));
    }
    EntityManager::CreateInstance();
    ResetLogCounts();  // ignores errors about tables that don't exist yet
  }
  ~EntityTest() override { Scene::Stop(); }

  static inline SharedClock* clock = nullptr;  // the server's clock, if the test has a server
  static void Frame(float seconds = 1 / 30.0f) {
    // Waits for the server, because the test may have sent it something.
    if (clock) {
      SharedClock::EndSilence();
      clock->Await();
    }
    Scene::Frame(seconds);
    Animators::Step(seconds);
  }
  static void Run(float seconds) {
    for (; seconds > 0; seconds -= 1 / 30.0f) Frame();
  }
  static void Until(const std::function<bool()>& done) {
    ASSERT_TRUE(Comes(done, [] { Frame(); }, clock ? 0 : 1));
  }
  static void LoadVillage() { LoadPlace("willow_ford"); }
  static void LoadPlace(const std::string& name) {
    Ref<AssetBundleLoadLevelOperation> level =
        AssetLoadManager::LoadLevelAsync("scenes/scene_" + name + ".bundle", name, false);
    Until([&] { return level->IsDone(); });
    GameEventManager::RaiseEvent(GameEventTypes::EnterScene);
  }

  // Adds an entity, like the connection does for an object of the server.
  static Ref<BaseEntity> Add(
      int64_t id, int configId, Vec3 at, std::initializer_list<std::pair<const char*, Variant>> properties = {}) {
    Ref<NetObject> object = New<NetObject>(id, configId);
    for (auto& [name, value] : properties) object->SetProperty(name, value);
    Ref<Object> figure = NetworkManager::World()->CreateEntity(object);
    EXPECT_TRUE(figure);
    NetObjectManager::AddSceneObject(object);
    NetworkManager::World()->PlaceEntity(figure, object, at, 0);
    return EntityManager::GetEntity(id);
  }
  static Ref<PlayerEntity> AddPlayer(
      int64_t id, Vec3 at, std::initializer_list<std::pair<const char*, Variant>> more = {}) {
    Ref<BaseEntity> player =
        Add(id, 0, at, {{"RoleKey", 1}, {"Sex", 1}, {"MoveSpeed", 5.0}, {"HPRatio", 100}, {"Name", "Li"}});
    for (auto& [name, value] : more) player->netObject->SetProperty(name, value);
    return player.As<PlayerEntity>();
  }
  static void Remove(int64_t id) {
    NetworkManager::World()->RemoveEntity(id);
    NetObjectManager::RemoveSceneObject(id);
  }
};
