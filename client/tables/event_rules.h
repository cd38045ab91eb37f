#pragma once  // To know which monsters and people an event creates, and where: GameItemUtil::FindNpcPos
#include "base/math.h"
#include "tables/rules.h"

// The places, monsters and people in the rules of events.
namespace RuleUtils {
std::string GetCutScenes(const RuleCfg& event);  // the cut-scene at the start, or ""
// True if defeated players can revive at once for gold; otherwise they revive after some seconds for free. `event` is 0
// outside of events.
bool SellsRevival(int event);
bool CheckNeedCloneInfo(const RuleCfg& event);  // true for the VIP bosses and the Unlit Wood

Vec3 PlaceOf(const RuleCfg& create);  // the position of a node that creates something in the scene
bool IsTower(const RuleCfg& create);  // true if it creates a tower of the four towns
// The config ID of what a node creates. If the node names a property of the scene, that is read. 0 if there is none.
int ConfigOf(const RuleCfg& create);
// Returns where the first monster appears, and sets `npc` to its config ID. Both are 0 if there is none.
Vec3 GetRandomClonePos(const RuleCfg& event, int& npc);
Vec3 GetBossPosition(int boss, const RuleCfg& event);  // zero if the event doesn't create the boss
int GetCloneBossConfigID(const Ref<RuleCfg>& event);  // 0 if there is none

// A property of the scene and an operation: "Attack + 20". "Attack" alone is just a property.
struct SceneExpression {
  std::string name, operation, value;  // `name` and `value` are empty if there are more than two parts
};
SceneExpression FormatCloneCommonSceneProperty(std::string_view text);  // lasting
}  // namespace RuleUtils

namespace GameItemUtil {
// A monster or person that the events of a scene create.
struct NpcPosInfo {
  int id = 0;  // the config ID
  Vec3 position{0};
  float orient = 0;
};
// Returns all of them, or only those with a config ID or kind, such as "funcnpc": see the column Script of their table.
std::vector<NpcPosInfo> FindNpcPos(int scene, int npc = 0, std::string_view script = {});

int random_event(int event);  // returns the event that stands for a group of random events, or `event` itself
}  // namespace GameItemUtil
