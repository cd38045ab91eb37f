#pragma once  // To enter an instance, alone or as a team
#include <string>

#include "base/callback.h"
#include "net/net_object.h"

// The steps before an instance begins, by the id of its event: whom the player goes with, and whether he can.
namespace GameItemUtil {
// Ask where it is useful, then the server.
// as a team: without one he is offered to found it
void TeamPrePareEnterClone(const Ref<NetObject>& player, int event);
void EnterCloneSingle(const Ref<NetObject>& player, int event);       // with whoever is in his team
void EnterMobaClone(const Ref<NetObject>& player, int event);         // to be matched for a battle of two teams
void BossStartClick(Callback<void()> action);  // which leads out of an instance, if he is in one

bool IsSceneExsitByEventID(int event);         // on this device; else it is offered for download
bool SweepBagFull(int event, int bossLevel);   // whether souls of that many bosses find room; says so if not

std::string GetHelpPoint(int event);  // what helping others there gives
int GetHelpCount(int event);          // how often one may still help
}  // namespace GameItemUtil
