#include "hud/fight/in_contest.h"

#include "entity/npcs/npc_kind.h"
#include "entity/players/player_entity.h"
#include "entity/registry/entity_manager.h"
#include "entity/relations/rule_utils.h"
#include "play/state/scene_data_manager.h"
#include "tables/rules.h"
#include "tables/scene_kind.h"
#include "ui/panels/turns.h"

// Whoever has an instance of his own, or one with his team, wants to get to its end. Elsewhere people come and go.
bool IsInContest() {
  using enum EventDefine;
  constexpr int instance = 3;
  constexpr EventDefine contests[] = {SheiYuPVP, PVP_ARENA, GangsLeague, RankArena, MakinoBattle, CrossServer,
      WorldChallenge, FairyMagicBattlefield, FourCityWar};
  const Ref<NetObject> scene = NetObjectManager::Scene();
  if (SceneDataManager::IsQuestionScene(scene)) return true;
  const int event = scene->GetPropInt("EventID");
  const Ref<RuleCfg> rule = event > 0 ? FindRule(event) : nullptr;
  return rule &&
      (ParseInt(rule->GetProp("HostType")) == instance ||
          std::ranges::count(contests, GameItemUtil::GetCloneCommon()) > 0);
}

// One that still lives; none: nobody like that is meant.
static Ref<BaseEntity> BossOf(const Ref<PlayerEntity>& player) {
  const Ref<BaseEntity> foe = player ? player->Target() : nullptr;
  const bool isBoss = foe && !foe->IsDead() &&
      BaseEntityUtil::GetNpcScriptType(foe) == NPC_SCRIPT_TYPE::ATTACK_NPC_BOSS;
  return isBoss ? foe : nullptr;
}

static bool IsHunted(const Ref<PlayerEntity>& player) {
  return player && player->netObject->GetPropInt("FightState") == 1;
}
static bool IsStruck(const Ref<BaseEntity>& boss) { return boss && boss->netObject->GetPropInt("HPRatio") < 100; }

// When the player has last been busy. What has to wait for him waits a little longer: between two foes, or while a boss
// steps aside, nothing comes under his fingers.
class Leisure : public ManagerTemplate<Leisure> {
 public:
  enum What { Fight, Boss, Way };
  static bool HasRestedFrom(What what) {
    constexpr double rest = 3;  // seconds
    Instance()->Look();
    return FrameClock::Now() >= Instance()->last_[what] + rest;
  }

 private:
  void InitManager() override { last_[Way] = FrameClock::Now(); }
  void OnUpdate() override { Look(); }
  void Look() {
    const Ref<PlayerEntity> player = EntityManager::MainPlayer();
    const Ref<BaseEntity> boss = BossOf(player);
    if (IsHunted(player) || IsStruck(boss)) last_[Fight] = FrameClock::Now();
    if (IsHunted(player) && boss) last_[Boss] = FrameClock::Now();
    const MovementMode mode = player ? player->CurMovementMode() : MovementMode::Invalid;
    const bool isHeld = mode > MovementMode::Mount;  // carried, at work, by the water, in the carriage
    const bool isOnHisWay = !player || isHeld || player->IsMoving() || player->HasSmart() || IsFBScene();
    if (isOnHisWay || Turns::Shows(Turn::Talk)) last_[Way] = FrameClock::Now();  // a talk may send him on
  }
  std::array<double, 3> last_{-10, -10, 0};
};
REGISTER(Leisure);

bool IsInAFight() { return !Leisure::HasRestedFrom(Leisure::Fight); }
bool FightsByItself() {
  const Ref<PlayerEntity> player = EntityManager::MainPlayer();
  return player && player->DoesAlone().tree != 0;
}
bool IsAtABoss() {
  const Ref<PlayerEntity> player = EntityManager::MainPlayer();
  return IsHunted(player) && BossOf(player);
}
bool FightsForLife() { return IsInContest() || !Leisure::HasRestedFrom(Leisure::Boss); }

bool AreFoesNear() {
  constexpr float near = 15;
  const Ref<BaseEntity> player = EntityManager::MainPlayer();
  return player && EntityManager::FindEntity<BaseEntity>([&](BaseEntity& who) {
    return !who.IsPlayer() && !who.IsDead() && RuleUtils::GetEntityDistance(player, &who) < near &&
        RuleUtils::IsEnemy(player, &who);
  });
}

// Offers can wait for the end of it, and so can what is new: nobody is bitten behind a card. Questions wait for the end
// of a boss alone: who hunts all day answers them between two beasts. Windows come to who has nothing else to do.
struct Busy : Occupation {
  bool Keeps(Turn kind) override {
    if (kind == Turn::NewFunction) return IsInAFight();
    if (kind == Turn::Question) return FightsForLife();
    const bool isWindow = kind == Turn::Gift || kind == Turn::Advert;
    if (!isWindow && kind != Turn::Offer) return false;
    return IsInContest() || IsInAFight() || (isWindow && (!Leisure::HasRestedFrom(Leisure::Way) || AreFoesNear()));
  }
};
REGISTER(Busy);
