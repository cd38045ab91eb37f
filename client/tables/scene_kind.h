#pragma once  // To know the kind of the current instance: GetCloneCommon, IsFBScene
#include "net/net_object_manager.h"
#include "tables/named.h"

// The kinds of instances: the attribute "EventDefine" of the event in the scene.
ENUM(EventDefine, None = 0, NanTian = 1, PaoXiao = 2, Trial = 3, HeroChallenge = 4, Ruin = 5, DoRob = 6, JiangHu = 7,
    SkillChallenge = 8, WorldBoss = 9, BossHome = 10, MoYuDungeon = 11, RuneTower = 12, SheiYuPVP = 13, PVP_ARENA = 14,
    TREASURE = 16, GrardEntrance = 17, HuanYe = 18, GradDinner = 19, GangsLeague = 20, RankArena = 21,
    FORBIDDEN_AREA = 22, MakinoBattle = 23, LaoJunGround = 24, CrossServer = 25, LoseTower = 26, WorldChallenge = 28,
    FairyMagicBattlefield = 29, FourCityWar = 31, Frozen_Snow = 32, Faction_Clone = 36);

namespace GameItemUtil {
EventDefine GetCloneCommon();  // the kind of the player's scene
}

// True if leaving would end an event that the player has paid for, or a duel.
inline bool WouldLoseEntry() {
  return NetObjectManager::Scene()->Get(prop::EventID) > 0 && MainPlayer()->Get(prop::HasPaidEntry) > 0;
}

// True for an instance, which is a scene with an event, and for the scene where roles are made.
inline bool IsFBScene(const Ref<NetObject>& scene = NetObjectManager::Scene()) {
  return scene->ConfigID() == Named::RoleMaking || scene->Get(prop::EventID) > 0;
}
