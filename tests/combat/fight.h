#pragma once
#include <chrono>
#include <cstdio>
#include <thread>

#include "combat/requests/behavior_buffer_manager.h"
#include "net/server_time_manager.h"
#include "net/wire/server_messages.h"
#include "tables/skills.h"
#include "tables/tricks.h"
#include "tests/entity/world.h"
#include "tests/net/commands_of.h"

// The main player in the village, a wolf two metres to the east, and a server that sends nothing by itself.
struct FightTest : EntityTest {
  TestServer peer;
  bool answers = false;  // whether the server confirms that it has processed the requests
  Declarations nothing;
  ServerMessages write{nothing};
  Ref<PlayerEntity> player;
  Ref<BaseEntity> wolf;
  std::vector<int> combo;  // the normal attacks of the player's style

  FightTest() {
    BehaviorBufferManager::CreateInstance();
    LoadVillage();
    NetObjectManager::SetMainPlayerID(7);
    NetworkManager::Connect("localhost", peer.port);
    EXPECT_TRUE(peer.Accept());
    Until(NetworkManager::Connected);
    const Vec3 start = Scene::Find("Spawns/start")->Position();
    // With this state the player selects no target automatically.
    player = AddPlayer(7, start, {{"Faction", 1001}, {"Camp", 1}, {"LogicState", 3}});
    wolf = Add(9, 6001, start + Vec3(2, 0, 0), {{"Camp", 0}});
    Until([&] { return player->Ready() && wolf->Ready(); });
    combo = ConfigManager::Get<TricksMainCfgLoader>()->GetConfig(1001)->AttackList;
    for (int skill : combo)
      Skill(skill) = {.ID = skill, .ShapeX = 3, .SkillStyle = 0, .BreakLevel = 1, .LockTime = 0.5f, .CheckDistance = 1};
    Mean(wolf);
    Said();
  }

  static SkillMainCfg& Skill(int id) {
    return const_cast<SkillMainCfg&>(*ConfigManager::Get<SkillMainCfgLoader>()->GetValue(id));
  }
  void Mean(const Ref<BaseEntity>& target) {
    player->netObject->SetProperty(prop::Target, target ? target->ID() : int64_t(0));
  }
  static bool Ask(BehaviorBufferType type, const PooledList& args = {}) {
    return BehaviorBufferManager::UseBehaviorBuffer(type, args);
  }

  // The client's requests since the last call, except movement, such as "USE_SKILL 110101 0.00 me wolf".
  std::string Said() {
    std::string said;
    CommandsOf(peer, [&](const std::string& name, const QuickVarList& args) {
      if (name == "QUERY_SERVER_TIME") {
        if (!answers) return;
        peer.Send(write.Custom(SERVER_CUSTOMMSG_SEND_SERVER_TIME, {args.GetLong(0), args.GetLong(0), 0}));
        // On a busy machine the message needs a moment to arrive.
        std::this_thread::sleep_for(std::chrono::milliseconds(2));
        return;
      }
      said += (said.empty() ? "" : "; ") + name + Values(args);
    });
    return said;
  }
  std::string SaidWithin(float seconds) {
    std::string all;
    for (; seconds > 0; seconds -= 1) {  // the server may answer once a second
      Run(std::min(seconds, 1.0f));
      const std::string said = Said();
      all += (all.empty() || said.empty() ? "" : "; ") + said;
    }
    return all;
  }

 private:
  std::string Values(const QuickVarList& args) const {
    std::string text;
    for (int i = 0; i < args.Count(); ++i) {
      if (args.GetVarType(i) != VariantType::DOUBLE) text += " " + args.GetValueToString(i);
      else if (i < 2) text += " " + Fixed(args.GetDouble(i));
      else {
        text += " " + PlaceOf({args.GetFloat(i), args.GetFloat(i + 1), args.GetFloat(i + 2)});
        i += 2;
      }
    }
    return text;
  }
  static std::string Fixed(double value) {
    char text[40];
    std::snprintf(text, sizeof text, "%.2f", value);
    return text;
  }
  std::string PlaceOf(Vec3 point) const {
    if (glm::distance(point, player->Position()) < 0.2f) return "me";
    if (glm::distance(point, wolf->Position()) < 0.2f) return "wolf";
    const Vec3 away = point - player->Position();
    return "(" + Fixed(away.x) + "," + Fixed(away.z) + ")";
  }
};
