#pragma once  // To know who stands where in an event
#include "base/math.h"
#include "tables/rules.h"

// What the rules of events say of the places and the people in them.
namespace RuleUtils {
std::string GetCutScenes(const RuleCfg& event);  // that it opens with; "" for none
// Whether who falls there may get up at once for gold, or wakes for nothing after some seconds. 0: outside of events.
bool SellsRevival(int event);
bool CheckNeedCloneInfo(const RuleCfg& event);   // whether the screens of bosses belong to it

Vec3 PlaceOf(const RuleCfg& create);  // of a node that brings somebody into the scene
bool IsTower(const RuleCfg& create);  // whether that is a tower of the four towns
// Who that is: a config id, or a property of the scene that holds it. 0 when it names nobody.
int ConfigOf(const RuleCfg& create);
// Where the first one appears, and who that is; zero and 0 when nobody does.
Vec3 GetRandomClonePos(const RuleCfg& event, int& npc);
Vec3 GetBossPosition(int boss, const RuleCfg& event);         // zero when the event does not bring it
int GetCloneBossConfigID(const Ref<RuleCfg>& event);          // 0 when there is none

// "Attack + 20": a property of the scene, and what to do with it. Without an operator the whole text is the name.
struct SceneExpression {
  std::string name, operation, value;  // name and value are empty when there are more than two parts
};
SceneExpression FormatCloneCommonSceneProperty(std::string_view text);  // lasting
}  // namespace RuleUtils

namespace GameItemUtil {
// Somebody whom the events of a scene bring there.
struct NpcPosInfo {
  int id = 0;  // a config id
  Vec3 position{0};
  float orient = 0;
};
// All of them, or those of one config id, or of one kind ("funcnpc"): see the column Script of their table.
std::vector<NpcPosInfo> FindNpcPos(int scene, int npc = 0, std::string_view script = {});

int random_event(int event);  // the event that stands for all of a random group; others stand for themselves
}  // namespace GameItemUtil
