#pragma once  // To enter an instance alone: GameItemUtil::EnterCloneSingle
// To enter an instance with a team: GameItemUtil::TeamPrePareEnterClone
#include <string>

#include "base/callback.h"
#include "net/net_object.h"

// The steps before an instance begins: questions to the player, and conditions. `event` is the event's ID.
namespace GameItemUtil {
// These ask the player if necessary, and then the server. The first one offers to create a team if there is none.
void TeamPrePareEnterClone(const Ref<NetObject>& player, int event);
void EnterCloneSingle(const Ref<NetObject>& player, int event);       // with the current team, or alone
void EnterMobaClone(const Ref<NetObject>& player, int event);         // searches for opponents for a team battle

bool IsSceneExsitByEventID(int event);         // false if the scene isn't on this device; then offers the download
// True if the bag has room for the souls of that many bosses; otherwise tells the player.
bool SweepBagFull(int event, int bossLevel);

std::string GetHelpPoint(int event);  // the reward for helping others there
int GetHelpCount(int event);          // how often the player may still help today
}  // namespace GameItemUtil
