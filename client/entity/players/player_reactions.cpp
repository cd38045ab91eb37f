/*
 * Turns a change of a player's property into updates of the plate, gear, companions, target or
 * fighting state. PlayerEntity::OnPropertyChange lets the base class handle the change first, then
 * looks the name up in a table shared by all players; a name without an entry ends there. Several
 * reactions act only for the main player, and some lead to methods further down, such as the low
 * HP warning and the passing on of strength. Guarding and behaviour trees don't go through the
 * table and keep their state in the player's fields.
 */
#include <unordered_map>

#include "core/managers.h"
#include "core/panels.h"
#include "entity/companions/mount_entity.h"
#include "entity/companions/pet_entity.h"
#include "entity/plates/model_top_panel.h"
#include "entity/players/player_entity.h"
#include "entity/players/smart_base.h"
#include "entity/surroundings.h"
#include "net/network_manager.h"
#include "records/fights.h"
#include "records/guild.h"
#include "records/sides.h"
#include "records/weddings.h"
#include "tables/scene_kind.h"

// Reactions to changes of a player's properties.

namespace {
using Reaction = void (*)(PlayerEntity& player, const Variant& now);

// Maps each property to its reaction.
struct Reactions : std::unordered_map<std::string_view, Reaction> {
  // The keys are views and don't copy the names, so pass literals, which outlive the static table.
  // emplace keeps the first entry: a second reaction for the same name would be ignored silently.
  void On(std::initializer_list<std::string_view> names, Reaction reaction) {
    for (std::string_view name : names) emplace(name, reaction);
  }
};

void TellPlate(void (ModelTopPanel::*operation)(Ref<BaseEntity>), PlayerEntity& player) {
  ModelTopPanel::Tell(operation, Ref<BaseEntity>(&player));
}

// Runs on every change of the main player's level and doesn't compare it with the old one.
void ReachLevel(PlayerEntity& player, int level) {
  constexpr int levelUp = 3100005;
  EffectManager::Play(levelUp, &player, Ref<Node>(player.node));
  CallManager("AdjustManager", "AdjustTrackLevelEvent", {level});
  MakeFound<PlayerLevels>()->OnLevel(*player.netObject);
}

void FallOrRise(PlayerEntity& player, bool isDead) {
  if (isDead) {
    player.DestroyPetEntity();
    player.DestroyMount();
  } else {
    // The pet's ID is read again from the net object, because the change that leads here is that
    // of "Dead", not of "CutePet". The mount isn't created again here.
    player.CreatePetEntity(player.netObject->Get(prop::CutePet));
  }
}

// The value of the property isn't used: the wedding road decides. Run is set only if the mode is
// still Marriage, so a mode set for another reason stays.
void Marry(PlayerEntity& player) {
  if (IsOnWeddingRoad(player.netObject)) {
    player.SetMovementMode(MovementMode::Marriage);
  } else if (player.CurMovementMode() == MovementMode::Marriage) {
    player.SetMovementMode(MovementMode::Run);  // a player who leaves the carriage stands next to it
  }
}
}  // namespace

void PlayerEntity::OnPropertyChange(const std::string& name, const Variant& now) {
  using P = PlayerEntity;
  using V = const Variant;
  // Built once, on the first change of any player. The lambdas capture nothing, which lets them
  // convert to plain function pointers; whatever they need must come through the player or the new
  // value.
  static const Reactions reactions = [] {
    Reactions its;
    // ---- the plate over the player's head
    its.On({"GuildName", "Anonymous"}, [](P& p, V&) { TellPlate(&ModelTopPanel::PlayerChangeGuild, p); });
    its.On({"Name", "GradeID"}, [](P& p, V&) { TellPlate(&ModelTopPanel::PlayerChangeNameOrGradeID, p); });
    its.On({"ShowTitleID"}, [](P& p, V&) { TellPlate(&ModelTopPanel::PlayerChangeTitle, p); });
    its.On({"BossOwner"},
        [](P& p, V& value) { ModelTopPanel::Tell(&ModelTopPanel::on_change_owner, p.ID(), value.GetInt() == 1); });
    its.On({"PKArea", "Camp"}, [](P& p, V&) {
      if (!p.IsMainPlayer()) TellPlate(&ModelTopPanel::OtherPlayerStateChange, p);
    });
    // Unlike "PKArea" and "Camp", these matter only if the PK modes of both the main player and
    // this player pass SparesSome. The main player may not exist yet, hence the check before its
    // mode is read.
    its.On({"GuildGuid", "TeamID", "ITRO"}, [](P& p, V&) {
      if (!p.IsMainPlayer() && MainPlayer() && SparesSome(MainPlayer()->Get(prop::PKMode)) &&
          SparesSome(p.Prop("PKMode")))
        TellPlate(&ModelTopPanel::OtherPlayerStateChange, p);
    });

    // ---- look, mount and pet
    its.On({"FashionCloth", "Body", "Head"}, [](P& p, V&) { p.WearClothes(); });
    its.On({"Weapon", "FashionWeapon"}, [](P& p, V&) { p.EquipWeapon(p.Worn("FashionWeapon", "Weapon")); });
    its.On({"Wing", "FashionWing"}, [](P& p, V&) { p.EquipWing(p.Worn("FashionWing", "Wing")); });
    its.On({"Controller"}, [](P& p, V&) { p.SetupController(); });
    its.On({"MountFacadeState", "MountFacadeCfgId"}, [](P& p, V&) { p.RefreshMount(); });
    // An ID below 1 means that no pet is out.
    its.On({"CutePet"}, [](P& p, V& value) {
      if (value.GetInt() < 1) p.DestroyPetEntity();
      else p.CreatePetEntity(value.GetInt());
    });

    // ---- fighting
    its.On({"PKMode"}, [](P& p, V&) {
      if (p.IsMainPlayer()) p.RequestSelectTarget(0, false);
    });
    its.On({"Target"}, [](P& p, V& value) {
      if (p.IsMainPlayer()) p.SelectTarget(value.GetInt64());
    });
    its.On({"AtkSpeed", "AtkSpeedAdd", "AtkSpeedMul"}, [](P& p, V&) { p.RefreshSkillSpeed(); });
    // This is decided only when the property changes. With the last skill started at second 100, a
    // change to 1 at second 104 gives a fighting player, but at second 106 it doesn't, and a skill
    // used later doesn't alter that here.
    its.On({"FightState"}, [](P& p, V& value) {
      // players fight only if they have used a skill within 5 seconds; others are just being attacked
      p.SetFightState(value.GetInt() == 1 && FrameClock::Now() - p.lastSkillStart_ <= 5);
    });
    its.On({"Prof", "TransferProfessionLevel"}, [](P& p, V&) { p.SetSkillActionRecordChange(true); });
    its.On({"HPRatio"}, [](P& p, V&) { p.UpdateHPWarning(); });
    its.On({"Dead"}, [](P& p, V& value) {
      const bool isUp = value.GetInt() == 0;
      FallOrRise(p, value.GetInt() >= 1);
      if (!p.IsMainPlayer()) return;
      // Read this before the request at the end changes the target, as the position is still
      // needed for the automatic movement.
      const Vec3 last = p.CurrentTargetPosition();
      if (IsFBScene() && isUp && !p.Target())
        CallManager(
            "SceneDataManager", "SetNextStageAutoMoveTargetFB", {MivoPoint{.x = last.x, .y = last.y, .z = last.z}});
      // Reached after death as well as after rising, so the main player starts either state with a
      // new request for the target.
      p.RequestSelectTarget(0, false);
    });

    // ---- level, tutorial and other events
    its.On({"Level"}, [](P& p, V& value) {
      if (p.IsMainPlayer()) ReachLevel(p, value.GetInt());
      else TellPlate(&ModelTopPanel::OtherPlayerStateChange, p);  // players of low level can't be attacked
    });
    its.On({"GuideID"}, [](P& p, V& value) {
      if (p.IsMainPlayer()) CallManager("GuideManager", "RunGuide", {Ref<BaseEntity>(&p), value.GetInt()});
    });
    its.On({"TransmitState"}, [](P& p, V& value) { p.IsContributioning(value.GetInt() > 0); });
    its.On({"marri_state"}, [](P& p, V&) { Marry(p); });
    return its;
  }();

  // The base class comes first, so a reaction runs when the base has already dealt with the
  // change.
  BaseEntity::OnPropertyChange(name, now);
  if (auto found = reactions.find(name); found != reactions.end()) found->second(*this, now);
}

void PlayerEntity::UpdateHPWarning() {
  constexpr int warning = 3100013;
  // A ratio of exactly 30 isn't low. For other players this is false, so they don't get the
  // effect.
  const bool isLow = IsMainPlayer() && Prop("HPRatio") < 30;
  // The effect object also serves as the flag for a running warning. A fall from 29 to 10 starts
  // no second effect, and a rise to 30 stops the one that runs and empties the field, so that the
  // next fall can start a new one.
  if (isLow && !warningEffectObject_) warningEffectObject_ = EffectManager::Play(warning, this, Ref<Node>(node));
  else if (!isLow && warningEffectObject_) std::exchange(warningEffectObject_, nullptr)->Stop();
}

// ---- passing on strength

// The request waits until no skill is active.
static void Dismount() { CallManager("BehaviorBufferManager", "UseBehaviorBuffer", {0, 0}); }

// Starts or ends the passing on of strength. The flag gets its new value before the routine
// starts, because the routine checks it a frame later.
void PlayerEntity::IsContributioning(bool does) {
  isContributioning_ = false;  // otherwise the player couldn't dismount
  if (IsMainPlayer() && isRiding()) Dismount();
  isContributioning_ = does;
  if (does) return StartRoutine(ShowContribution());
  // The effect may be missing if the state ended before the routine got to play it; the animation
  // is stopped in either case.
  if (contributionEffect_) std::exchange(contributionEffect_, nullptr)->Stop();
  StopContributionAnimation();
}
Routine PlayerEntity::ShowContribution() {
  constexpr int strength = 3100079;
  PlayContibutionAnimation();
  co_await NextFrame();
  // The state may have ended during the frame of waiting, and an effect would then stay with
  // nothing to stop it. The second check prevents two effects if the state is set twice in a row.
  if (isContributioning_ && !contributionEffect_)
    contributionEffect_ = EffectManager::Play(strength, this, Position(), Rotation());
}
// The message takes the kind first and the role second, the reverse of the parameters. The same
// goes for the relation in the next method.
void PlayerEntity::RequestContribution(int64_t role, ContributionEnum kind) { Send(OfferStrength{int(kind), role}); }
void PlayerEntity::AcceptContribution(int64_t role, int relation) { Send(AcceptStrength{relation, role}); }
void PlayerEntity::RefuseContribution(int64_t role) { Send(RefuseStrength{role}); }

// ---- guard and fight

void PlayerEntity::IsDefense(bool holds) {
  // Stands before the early return, so it's cleared even if the guard is already in the wanted
  // state.
  IsBeginUseDef(false);
  // exchange stores the new state and returns the old one; a repeated value therefore restarts no
  // animation and sends no message.
  if (std::exchange(isDefense_, holds) == holds) return;
  if (holds) {
    PlayDefenseAnimation();
  } else {
    StopDefenseAnimation();
  }
  SetWeaponState(!holds);
  // If a cancel was noted by the time the guard is up, the server is told at once to lower it. The
  // state here remains "guarding" until this method is called with false.
  if (holds && isImdiateCancel) Send(LowerGuard{});
}
void PlayerEntity::SetFightState(bool fights) {
  isFightState_ = fights;
  SetAnimationBool("fight_state", fights);
}

// ---- behaviour trees

bool PlayerEntity::RunningSmart(int tree) {
  // Replaces the current tree, if any. An unknown ID leaves the player without a tree and returns
  // false.
  currentSmart_ = ConfigManager::Get<SmartCfgLoader>()->GetSmart(tree);
  if (!currentSmart_) return false;
  // Each run gets new arguments, because the nodes are shared by all entities and can't hold the
  // data of one run. The root is entered before the event, so listeners meet a tree that has
  // already started.
  smartArgs_ = New<SmartArgs>(this);
  currentSmart_->OnEntry(*smartArgs_);
  PooledList args{Ref<BaseEntity>(this)};
  GameEventManager::RaiseEvent(GameEventTypes::StartSmart, args);
  return true;
}
// Does nothing without a tree, so a second call raises no second event. The tree is cleared only
// after the event, which lets listeners still ask SameSmart about it.
void PlayerEntity::StopSmart() {
  if (!currentSmart_) return;
  PooledList args{Ref<BaseEntity>(this)};
  GameEventManager::RaiseEvent(GameEventTypes::StopSmart, args);
  currentSmart_ = nullptr;
}
bool PlayerEntity::SameSmart(int tree) const {
  return ConfigManager::Get<SmartCfgLoader>()->SameSmart(tree, currentSmart_);
}
