/*
 * Finds the places and config IDs of what events create, and reads a few settings of their rules.
 * The position is in an "exe_create_npc" node, and the ID in an "object_define_configid" node.
 * FindNpcPos goes through all events of a scene, while the lookups in RuleUtils take a single
 * event or node. Where nothing is found, they give 0 or a zero position.
 */
#include "tables/event_rules.h"

#include "core/config/system_cfg.h"
#include "core/helpers/convert.h"
#include "tables/npcs.h"
#include "tables/scene_kind.h"

static float Number(const RuleCfg& node, std::string_view key) { return float(ParseDouble(node.GetProp(key))); }
static RuleList CreationsOf(const RuleCfg& event) { return event.RecursiveFindChildByExecute("exe_create_npc"); }
static RuleList ObjectsOf(const RuleCfg& node) { return node.RecursiveFindChildByExecute("object_define_configid"); }

namespace RuleUtils {

std::string GetCutScenes(const RuleCfg& event) { return event.GetProp("CutScene"); }

bool SellsRevival(int event) {
  const Ref<RuleCfg> rule = event > 0 ? FindRule(event) : nullptr;
  return event < 1 || (rule && rule->Int("RelieveType") >= 1);
}
bool CheckNeedCloneInfo(const RuleCfg& event) {
  const EventDefine kind = EventDefine(event.Int("EventDefine"));
  return kind == EventDefine::BossHome || kind == EventDefine::MoYuDungeon;
}

Vec3 PlaceOf(const RuleCfg& create) { return {Number(create, "x"), Number(create, "y"), Number(create, "z")}; }
bool IsTower(const RuleCfg& create) {
  return std::ranges::any_of(create.RecursiveFindChildByExecute("exe_modify_property"),
      [](auto& change) { return change->GetProp("value").find("Tower") != std::string::npos; });
}

int ConfigOf(const RuleCfg& create) {
  const RuleList objects = ObjectsOf(create);
  if (objects.empty()) return 0;
  // The text is either a number or two parts such as "scene.BossID", whose second part names a
  // property of the current scene. More parts give 0.
  const auto parts = Split(objects.front()->GetProp("config"), '.');
  if (parts.size() == 2) return NetObjectManager::Scene()->GetPropInt(parts[1]);
  return parts.size() == 1 ? ParseInt(parts[0]) : 0;
}

Vec3 GetRandomClonePos(const RuleCfg& event, int& npc) {
  const RuleList creations = CreationsOf(event);
  npc = creations.empty() ? 0 : ConfigOf(*creations.front());
  return creations.empty() || ObjectsOf(*creations.front()).empty() ? Vec3(0) : PlaceOf(*creations.front());
}

Vec3 GetBossPosition(int boss, const RuleCfg& event) {
  for (auto& create : CreationsOf(event))
    for (auto& object : ObjectsOf(*create))
      if (object->Int("config") == boss) return PlaceOf(*create);
  return Vec3(0);
}

// Returns the monster whose death wins the event, or 0.
static int VictimOf(const RuleCfg& event) {
  // A finish without a "success" value is taken as the victory, and the nearest listener above it
  // names the monster.
  for (auto& finish : event.RecursiveFindChildByExecute("exe_finish"))
    if (finish->GetProp("success").empty())
      for (const RuleCfg* node = finish.get(); node; node = node->Parent)
        if (node->NodeName == "op_class_listener") return node->Int("config");
  return 0;
}

int GetCloneBossConfigID(const Ref<RuleCfg>& event) {
  if (!event) return 0;
  if (const int victim = VictimOf(*event); victim >= 1) return victim;
  const RuleList creations = CreationsOf(*event);  // otherwise the last one that the event creates
  const RuleList objects = creations.empty() ? RuleList() : ObjectsOf(*creations.back());
  return objects.empty() ? 0 : objects.front()->Int("config");
}

SceneExpression FormatCloneCommonSceneProperty(std::string_view text) {
  // The operators are tried in this order, not by their place in the text: "A*2-1" is split at the
  // minus into "A*2" and "1". "A+1+2" gives three parts, so just the operation is kept.
  for (const char operation : std::string_view("+-*/")) {
    if (text.find(operation) == text.npos) continue;
    const auto parts = Split(text, operation);
    if (parts.size() != 2) return {.operation = {operation}};
    return {std::string(Trim(parts[0])), {operation}, std::string(Trim(parts[1]))};
  }
  return {std::string(text), "", ""};
}

}  // namespace RuleUtils

namespace GameItemUtil {

std::vector<NpcPosInfo> FindNpcPos(int scene, int npc, std::string_view script) {
  std::vector<NpcPosInfo> found;
  auto rows = ConfigManager::Get<NpcCfgLoader>();
  for (auto& event : ConfigManager::Get<RuleConfigCfgLoader>()->GetRuleEventByScene(scene)) {
    const RuleList objects = ObjectsOf(*event), creations = CreationsOf(*event);
    // Objects and creations are matched by index, which holds if each creation defines one object.
    // Objects beyond the last creation get a zero position.
    for (size_t i = 0; i < objects.size(); ++i) {
      const int id = objects[i]->Int("config");
      // IDs missing from the table drop out only when a kind is asked for.
      if (!script.empty() && (!rows->GetConfig(id) || rows->GetConfig(id)->Script != script)) continue;
      if (npc != 0 && npc != id) continue;
      if (i < creations.size()) found.push_back({id, RuleUtils::PlaceOf(*creations[i]), Number(*creations[i], "o")});
      else found.push_back({id});
    }
  }
  return found;
}

int random_event(int event) {
  const std::string group = SystemValue("HuanYeRandom", "RandomEvent");
  const auto events = Split(group, ',');
  // With the group "7,8,9", event 8 gives 7 and event 5 gives 5. A match proves that the list
  // isn't empty, so the first entry exists.
  return std::ranges::any_of(events, [&](auto id) { return ParseInt(id) == event; }) ? ParseInt(events.front()) : event;
}

}  // namespace GameItemUtil
