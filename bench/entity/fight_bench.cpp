#include <benchmark/benchmark.h>

#include <cmath>

#include "bench/entity/village.h"
#include "combat/rules/rule_protocol_processor.h"
#include "effects/effect_manager.h"
#include "effects/quality/graphics_quality_manager.h"
#include "net/wire/server_messages.h"
#include "platform/window/window.h"
#include "ui/panels/panel_manager.h"

// Sixty in one fight: thirty players of four styles against thirty wolves. Each strikes once a second and is struck,
// with effects, sounds, numbers and movements, as a server tells it. Aims: less than 8 ms of a frame, drawing aside; after
// ten minutes there are no more nodes and no more memory than after one.
namespace {
constexpr int Fighters = 60, Beat = 30;  // frames between two strikes of the same one

void Receive(const NetSender& message) {
  PooledList args{New<NetReceiver>(message.Bytes())};
  GameEventManager::RaiseEvent(GameEventTypes::EngineServerCustom, args);
}
void Say(SERVER_CUSTOM_MESSAGE_ENUM message, const RuleMessage& rule) {
  static const Declarations none;
  Receive(ServerMessages(none).Rule(message, rule));
}

// The codes of what a stage shows at its start, and on whom it strikes.
std::vector<int> Shown(const RuleList& around) {
  std::vector<int> codes;
  for (auto& parent : around) for (auto& node : parent->Childs()) if (node->NodeName.starts_with("exe_")) codes.push_back(node->ID);
  return codes;
}

struct Fight {
  int frame = 0;

  static bool IsPlayer(int64_t id) { return id % 2 == 1; }
  static int SkillOf(int64_t id) { return IsPlayer(id) ? std::array{110101, 110301, 110401, 110102}[size_t(id / 2 % 4)] : 110601; }

  Fight() {
    LoadVillage();
    RuleProtocolProcessor::CreateInstance();
    PanelManager::CreateInstance();
    NetObjectManager::SetMainPlayerID(1);
    const Vec3 start = Scene::Find("Spawns/start")->Position();
    for (int64_t id = 1; id <= Fighters; ++id) {
      const float angle = float(id / 2) * 2.4f, distance = 2 + std::sqrt(float(id / 2)) * 1.8f;
      const Vec3 way(std::cos(angle), 0, std::sin(angle));
      Add(id, IsPlayer(id) ? 0 : 6002, start + way * (distance + (IsPlayer(id) ? 0.0f : 1.8f)));
    }
    auto ready = [](auto& entry) { return entry.second->Ready() && entry.second->SkillActionLoaded(); };
    while (!std::ranges::all_of(EntityManager::Entities(), ready)) Frame(), std::this_thread::sleep_for(std::chrono::milliseconds(1));
    for (auto& [id, entity] : EntityManager::Entities()) entity->DisableAnimationCulling();  // nothing is drawn here
    GraphicsQualityManager::SetQuality(GraphicsQuality::High);
    Camera::Main()->node->SetPosition(start + Vec3(0, 9, -14));
    Camera::Main()->node->LookAt(start);
    PanelManager::OpenPanel("ModelTopPanel", UILAYER::LOW);
    PanelManager::OpenPanel("BattleDamagePanel", UILAYER::LOW);
  }

  double Step() {
    for (int64_t id = 1; id <= Fighters; ++id) Strike(id, (frame + int(id) * 7) % Beat);
    ++frame;
    return Frame();
  }

  static void Strike(int64_t id, int moment) {
    constexpr int begins = 0, lands = 10, ends = 24;
    if (moment != begins && moment != lands && moment != ends) return;
    const int skill = SkillOf(id);
    const int64_t enemy = IsPlayer(id) ? id + 1 : id - 1;
    Ref<RuleCfg> stage = ConfigManager::Get<RuleConfigCfgLoader>()->GetRuleCfgByID(skill)->FindChildByExecute("raise")[0]->Childs()[0];
    if (moment == ends) return Say(SERVER_CUSTOMMSG_SKILL_END, {.host = id, .rule = skill});
    if (moment == lands) {
      const RuleList reached = stage->RecursiveFindChildByExecute("op_reach");
      return Say(SERVER_CUSTOMMSG_RULE_SEND, {.host = id, .rule = skill, .codesOfTargets = Shown(reached), .targets = {{.id = enemy, .hurt = RuleHurt{100 + int(id)}}}});
    }
    const Ref<BaseEntity> host = EntityManager::GetEntity(id), target = EntityManager::GetEntity(enemy);
    const Vec3 way = target->Position() - host->Position();
    Say(SERVER_CUSTOMMSG_SKILL_BEGIN, {.host = id, .rule = skill, .values = {800, MivoPoint{.o = std::atan2(way.z, way.x)}, 0}});
    Say(SERVER_CUSTOMMSG_FLOW_HIT, {.host = id, .rule = skill, .values = {stage->ID}});
    Say(SERVER_CUSTOMMSG_RULE_SEND, {.host = id, .rule = skill, .codesOfTargets = Shown(stage->FindChildByExecute("start")), .targets = {{.id = id}}});
  }
};

void SixtyFight(benchmark::State& state) {
  Window window({.headless = true});
  Fight fight;
  for (int i = 0; i < 90; ++i) fight.Step();
  double longest = 0, sum = 0;
  int numbers = 0;
  for (auto _ : state) {
    const double time = fight.Step();
    longest = std::max(longest, time), sum += time;
    numbers = std::max(numbers, PanelManager::GetPanel("BattleDamagePanel")->GetTargetNode("content")->ChildCount());
  }
  state.counters["ms of the thread"] = sum / double(state.iterations());
  state.counters["longest, ms"] = longest;
  state.counters["effects"] = EffectManager::EffectCount();
  state.counters["in a skill"] = double(std::ranges::count_if(EntityManager::Entities(), [](auto& entry) { return entry.second->SkillVaild(); }));
  state.counters["numbers"] = numbers;
  Scene::Stop();
}
BENCHMARK(SixtyFight)->Iterations(900)->Unit(benchmark::kMillisecond);

void TenMinutes(benchmark::State& state) {
  Window window({.headless = true});
  for (auto _ : state) {
    Fight fight;
    auto minutes = [&](int count) { for (int i = 0; i < count * 1800; ++i) fight.Step(); };
    minutes(1);
    const double megabytes = Megabytes();
    const int nodes = NodesBelow(Scene::TopNodes());
    minutes(9);
    state.counters["more MB"] = Megabytes() - megabytes;
    state.counters["more nodes"] = NodesBelow(Scene::TopNodes()) - nodes;
    state.counters["nodes"] = nodes;
    Scene::Stop();
  }
}
BENCHMARK(TenMinutes)->Iterations(1)->Unit(benchmark::kSecond);
}  // namespace
