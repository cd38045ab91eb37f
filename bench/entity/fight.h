#pragma once
#include <cmath>

#include "bench/entity/village.h"
#include "combat/rules/rule_protocol_processor.h"
#include "core/config/panel_tables.h"
#include "core/managers.h"
#include "effects/quality/graphics_quality_manager.h"
#include "net/wire/server_messages.h"
#include "tests/net/test_server.h"
#include "ui/panels/panel_manager.h"

// A fight before the gate of the village: players of four styles fight wolves in pairs. Each attacks once a second and
// is attacked, with effects, sounds, numbers and movements, as a server sends them. The main player hits several wolves
// at once. More people may walk around.

inline void Receive(const NetSender& message) {
  PooledList args{New<NetReceiver>(message.Bytes())};
  GameEventManager::RaiseEvent(GameEventTypes::EngineServerCustom, args);
}
inline void Say(SERVER_CUSTOM_MESSAGE_ENUM message, const RuleMessage& rule) {
  static const Declarations none;
  Receive(ServerMessages(none).Rule(message, rule));
}

// Returns the codes that a stage shows at its start and on its targets.
inline std::vector<int> Shown(const RuleList& around) {
  std::vector<int> codes;
  for (auto& parent : around)
    for (auto& node : parent->Childs())
      if (node->NodeName.starts_with("exe_")) codes.push_back(node->ID);
  return codes;
}

class Fight {
 public:
  explicit Fight(int fighters) {
    LoadVillage();
    for (const char* manager : {"InputManager", "SceneDataManager", "RuleProtocolProcessor", "PanelManager"})
      CreateManager(manager);
    NetworkManager::Connect("localhost", server_.port);
    server_.Accept();
    while (!NetworkManager::Connected()) Frame();
    NetObjectManager::SetMainPlayerID(1);
    GraphicsQualityManager::SetQuality(GraphicsQuality::High);
    const Vec3 start = Scene::Find("Spawns/start")->Position();
    Camera::Main()->node->SetPosition(start + Vec3(0, 9, -14));
    Camera::Main()->node->LookAt(start);
    Join(fighters);
    WaitUntilReady();
    for (auto& [name, row] : ConfigManager::Get<PreloadPanelCfgLoader>()->GetData())
      PanelManager::OpenPanel(name, UILAYER::LOW);
    GameEventManager::RaiseEvent(GameEventTypes::MainUIReady);
  }

  void Join(int count) {
    for (; count > 0; --count) {
      ++fighters_;
      Add(fighters_, IsPlayer(fighters_) ? 0 : 6002, PlaceOf(fighters_ / 2, IsPlayer(fighters_) ? 0 : 1.8f, 0));
    }
  }
  void AddWalkers(int count) {
    for (; count > 0; --count) {
      Add(FirstWalker + walkers_, walkers_ % 2 ? 0 : 5002, PlaceOfWalker(walkers_));
      ++walkers_;
    }
  }
  static void WaitUntilReady() {
    auto ready = [](auto& entry) { return entry.second->Ready() && entry.second->SkillActionLoaded(); };
    while (!std::ranges::all_of(EntityManager::Entities(), ready)) {
      Frame();
      std::this_thread::sleep_for(std::chrono::milliseconds(1));
    }
  }

  double Step() {  // returns the ms that the frame took this thread
    for (int64_t id = 1; id <= fighters_; ++id) Strike(id, (frame_ + int(id) * 7) % Beat);
    for (int i = frame_ % Beat; i < walkers_; i += Beat)
      EntityManager::GetEntity(FirstWalker + i)->MoveTo(PlaceOfWalker(i));
    // Nothing is drawn in this benchmark.
    for (auto& [id, entity] : EntityManager::Entities()) entity->DisableAnimationCulling();
    ++frame_;
    return Frame();
  }

 private:
  static constexpr int Beat = 30;  // frames between two attacks of the same fighter
  static constexpr int64_t FirstWalker = 1001;
  TestServer server_;  // answers requests of panels
  int frame_ = 0, fighters_ = 0, walkers_ = 0;

  static bool IsPlayer(int64_t id) { return id % 2 == 1; }
  static int SkillOf(int64_t id) {
    return IsPlayer(id) ? std::array{110101, 110301, 110401, 110102}[size_t(id / 2 % 4)] : 110601;
  }

  // Places around the middle of the village. The two of a pair face each other. Walkers move four metres a second.
  static Vec3 PlaceOf(int64_t place, float further, float walked) {
    const float distance = 2 + std::sqrt(float(place)) * 1.8f + further,
                angle = float(place) * 2.4f + walked / distance;
    return Scene::Find("Spawns/start")->Position() + Vec3(std::cos(angle), 0, std::sin(angle)) * distance;
  }
  Vec3 PlaceOfWalker(int walker) const { return PlaceOf(walker, 1, 4 * float(frame_) / Beat); }

  static void Strike(int64_t id, int moment) {
    constexpr int begins = 0, lands = 10, ends = 24;
    if (moment != begins && moment != lands && moment != ends) return;
    const int skill = SkillOf(id);
    const int64_t enemy = IsPlayer(id) ? id + 1 : id - 1;
    if (!EntityManager::GetEntity(id) || !EntityManager::GetEntity(enemy)) return;
    Ref<RuleCfg> stage =
        ConfigManager::Get<RuleConfigCfgLoader>()->GetRuleCfgByID(skill)->FindChildByExecute("raise")[0]->Childs()[0];
    if (moment == ends) return Say(SERVER_CUSTOMMSG_SKILL_END, {.host = id, .rule = skill});
    if (moment == lands) {
      const RuleList reached = stage->RecursiveFindChildByExecute("op_reach");
      RuleMessage strike{.host = id, .rule = skill, .codesOfTargets = Shown(reached)};
      for (int64_t hurt = enemy; hurt <= (id == 1 ? 24 : enemy); hurt += 2) {
        strike.targets.push_back({.id = hurt, .hurt = RuleHurt{100 + int(id)}});
        const Ref<NetObject> struck = EntityManager::GetEntity(hurt)->netObject;
        struck->SetProperty(prop::HPRatio, struck->Get(prop::HPRatio) > 10 ? struck->Get(prop::HPRatio) - 5 : 100);
      }
      return Say(SERVER_CUSTOMMSG_RULE_SEND, strike);
    }
    const Ref<BaseEntity> host = EntityManager::GetEntity(id), target = EntityManager::GetEntity(enemy);
    const Vec3 way = target->Position() - host->Position();
    Say(SERVER_CUSTOMMSG_SKILL_BEGIN,
        {.host = id, .rule = skill, .values = {800, MivoPoint{.o = std::atan2(way.z, way.x)}, 0}});
    Say(SERVER_CUSTOMMSG_FLOW_HIT, {.host = id, .rule = skill, .values = {stage->ID}});
    Say(SERVER_CUSTOMMSG_RULE_SEND,
        {.host = id,
            .rule = skill,
            .codesOfTargets = Shown(stage->FindChildByExecute("start")),
            .targets = {{.id = id}}});
  }
};
