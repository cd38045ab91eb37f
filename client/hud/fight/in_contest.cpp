#include "hud/fight/in_contest.h"

#include "entity/npcs/npc_kind.h"
#include "entity/players/player_entity.h"
#include "entity/registry/entity_manager.h"
#include "tables/scene_kind.h"
#include "ui/panels/turns.h"

bool IsInContest() {
  using enum EventDefine;
  constexpr EventDefine contests[] = {
      SheiYuPVP, PVP_ARENA, GangsLeague, RankArena, MakinoBattle, CrossServer, FairyMagicBattlefield, FourCityWar};
  return std::ranges::count(contests, GameItemUtil::GetCloneCommon()) > 0;
}

// One that still lives; none: nobody like that is meant.
static Ref<BaseEntity> BossOf(const Ref<PlayerEntity>& player) {
  const Ref<BaseEntity> foe = player ? player->Target() : nullptr;
  const bool isBoss = foe && !foe->IsDead() &&
      BaseEntityUtil::GetNpcScriptType(foe) == NPC_SCRIPT_TYPE::ATTACK_NPC_BOSS;
  return isBoss ? foe : nullptr;
}

bool IsInAFight() {
  constexpr double rest = 3;  // seconds: between two foes nothing comes under his fingers
  static double last = -rest;
  const Ref<PlayerEntity> player = EntityManager::MainPlayer();
  const Ref<BaseEntity> boss = BossOf(player);  // who steps aside for a while strikes no blow, and fights all the same
  const bool isStruck = boss && boss->netObject->GetPropInt("HPRatio") < 100;
  if (player && (player->netObject->GetPropInt("FightState") == 1 || isStruck)) last = FrameClock::Now();
  return FrameClock::Now() >= last && FrameClock::Now() < last + rest;
}
bool IsAtABoss() {
  const Ref<PlayerEntity> player = EntityManager::MainPlayer();
  return player && player->netObject->GetPropInt("FightState") == 1 && BossOf(player);
}

// Offers can wait for the end of it.
struct Fighting : Occupation {
  bool Keeps(Turn kind) override {
    return (kind == Turn::Offer || kind == Turn::Advert) && (IsInContest() || IsInAFight());
  }
};
REGISTER(Fighting);

// Adverts come to who has nothing else to do.
struct OnHisWay : Occupation {
  bool Keeps(Turn kind) override {
    constexpr double rest = 3;  // seconds
    static double since = 0;    // he stands there
    static int seen = 0;        // the frame
    if (kind != Turn::Advert) return false;
    const Ref<PlayerEntity> player = EntityManager::MainPlayer();
    const int before = std::exchange(seen, FrameClock::Frame());
    const bool isFollowed = before == seen || before == seen - 1;
    if (!isFollowed || !player || player->IsMoving() || IsFBScene()) since = FrameClock::Now();
    return FrameClock::Now() < since + rest;
  }
};
REGISTER(OnHisWay);
