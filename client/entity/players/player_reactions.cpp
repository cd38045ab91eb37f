#include "core/managers.h"
#include "core/panels.h"
#include "entity/companions/mount_entity.h"
#include "entity/companions/pet_entity.h"
#include "entity/plates/model_top_panel.h"
#include "entity/players/player_entity.h"
#include "entity/players/smart_base.h"
#include "entity/surroundings.h"
#include "net/network_manager.h"
#include "tables/scene_kind.h"
#include "ui/panels/main_panels.h"
#include "ui/panels/panel_manager.h"

// What follows from changes of a player's properties.

static bool ChoosesOthers(const Ref<NetObject>& player) {  // attacks some players and spares others
  const int mode = player->GetPropInt("PKMode");
  return mode != 0 && mode != 2;
}

void PlayerEntity::OnPropertyChange(const std::string& name, const Variant& now) {
  BaseEntity::OnPropertyChange(name, now);
  const Ref<BaseEntity> self = this;
  const bool isMain = IsMainPlayer();
  const int value = now.GetInt();
  auto is = [&](auto... names) { return ((name == names) || ...); };

  if (is("GuildName", "Anonymous")) ModelTopPanel::Tell(&ModelTopPanel::PlayerChangeGuild, self);
  else if (is("Name", "GradeID")) ModelTopPanel::Tell(&ModelTopPanel::PlayerChangeNameOrGradeID, self);
  else if (is("ShowTitleID")) ModelTopPanel::Tell(&ModelTopPanel::PlayerChangeTitle, self);
  else if (is("BossOwner")) ModelTopPanel::Tell(&ModelTopPanel::on_change_owner, ID(), value == 1);
  else if (is("PKArea") && !isMain) ModelTopPanel::Tell(&ModelTopPanel::OtherPlayerStateChange, self);
  else if (is("GuildGuid", "TeamID", "ITRO") && !isMain && MainPlayer() && ChoosesOthers(MainPlayer()) &&
      ChoosesOthers(netObject))
    ModelTopPanel::Tell(&ModelTopPanel::OtherPlayerStateChange, self);
  else if (is("PKMode") && isMain) RequestSelectTarget(0, false);
  else if (is("Target") && isMain) SelectTarget(now.GetInt64());

  else if (is("FashionCloth", "Body", "Head")) WearClothes();
  else if (is("IsShowFashion")) {
    WearClothes();
    ShowGear();
  } else if (is("Weapon", "FashionWeapon")) EquipWeapon(Worn("FashionWeapon", "Weapon"));
  else if (is("Wing", "FashionWing")) EquipWing(Worn("FashionWing", "Wing"));
  else if (is("Controller")) SetupController();
  else if (is("MountFacadeState", "MountFacadeCfgId")) RefreshMount();
  else if (is("CutePet")) {
    if (value < 1) {
      DestroyPetEntity();
    } else {
      CreatePetEntity(value);
    }
  }

  else if (is("AtkSpeed", "AtkSpeedAdd", "AtkSpeedMul"))
    RefreshSkillSpeed();
  // only who has used a skill in the last seconds fights; others are merely hunted
  else if (is("FightState")) SetFightState(value == 1 && FrameClock::Now() - endSkillTime_ <= 5);
  else if (is("Faction", "Prof", "TransferProfessionLevel")) SetSkillActionRecordChange(true);
  else if (is("HPRatio")) UpdateHPWarning();
  else if (is("TransmitState")) IsContributioning(value > 0);
  else if (is("GuideID") && isMain) CallManager("GuideManager", "RunGuide", {self, value});
  else if (is("Level") && isMain) {
    constexpr int levelUp = 3100005;
    EffectManager::Play(levelUp, this, Ref<Node>(node));
    CallManager("AdjustManager", "AdjustTrackLevelEvent", {value});
    MakeFound<PlayerLevels>()->OnLevel(*netObject);
  } else if (is("Dead")) {
    // the dead lose their way, pet and mount: they may wake up somewhere else
    if (value >= 1) {
      StopAutoMove();
      DestroyPetEntity();
      DestroyMount();
    } else CreatePetEntity(Prop("CutePet"));
    if (!isMain) return;
    const Vec3 last = CurrentTargetPosition();
    if (IsFBScene() && value == 0 && !Target())
      CallManager(
          "SceneDataManager", "SetNextStageAutoMoveTargetFB", {MivoPoint{.x = last.x, .y = last.y, .z = last.z}});
    RequestSelectTarget(0, false);
    if (value == 0 && smartOnceUp_) RunningSmart(smartOnceUp_);
  } else if (is("marri_state") && value == 3) {
    if (isMain) {
      ClosePanel("CommonMessagePanel");  // the other one has answered whether it shall begin
      GameItemUtil::CloseAllUnusePanel();
      CallPanel("DualTouchPanel", "HideSkillUI");
    }
    SetMovementMode(MovementMode::Marriage);
  } else if (is("marri_state") && isMain && CurMovementMode() == MovementMode::Marriage) {
    // the procession is over for him: he gets off the carriage, wherever that is
    PanelManager::ShowAllPanel();
    CallPanel("DualTouchPanel", "ShowSkillUI");
  }
}

void PlayerEntity::UpdateHPWarning() {
  constexpr int warning = 3100013;
  const bool isLow = IsMainPlayer() && Prop("HPRatio") < 30;
  if (isLow && !warningEffectObject_) warningEffectObject_ = EffectManager::Play(warning, this, Ref<Node>(node));
  else if (!isLow && warningEffectObject_) std::exchange(warningEffectObject_, nullptr)->Stop();
}

// ---- passing on its strength

// the request waits until no skill runs
static void Dismount() { CallManager("BehaviorBufferManager", "UseBehaviorBuffer", {0, 0}); }

void PlayerEntity::IsContributioning(bool does) {
  isContributioning_ = false;  // who is busy with it could not get off any more
  if (IsMainPlayer() && isRiding()) Dismount();
  isContributioning_ = does;
  if (does) return StartRoutine(ShowContribution());
  if (contributionEffect_) std::exchange(contributionEffect_, nullptr)->Stop();
  StopContributionAnimation();
}
Routine PlayerEntity::ShowContribution() {
  constexpr int strength = 3100079;
  PlayContibutionAnimation();
  co_await NextFrame();
  if (isContributioning_ && !contributionEffect_)
    contributionEffect_ = EffectManager::Play(strength, this, Position(), Rotation());
}
void PlayerEntity::RequestContribution(int64_t role, ContributionEnum kind) {
  NetworkManager::SendCustom(CLIENT_CUSTOMMSG_REQUEST_TRANSMIT, {int(kind), role});
}
void PlayerEntity::AcceptContribution(int64_t role, int relation) {
  NetworkManager::SendCustom(CLIENT_CUSTOMMSG_ACCEPT_TRANSMITTAL, {relation, role});
}
void PlayerEntity::RefuseContribution(int64_t role) {
  NetworkManager::SendCustom(CLIENT_CUSTOMMSG_CANCEL_TRANSMITTAL, {role});
}

// ---- fighting

void PlayerEntity::IsDefense(bool holds) {
  IsBeginUseDef = false;
  if (std::exchange(isDefense_, holds) == holds) return;
  if (holds) {
    PlayDefenseAnimation();
  } else {
    StopDefenseAnimation();
  }
  SetWeaponState(!holds);
  if (holds && isImdiateCancel) NetworkManager::SendCustom(CLIENT_CUSTOMMSG_STOP_HOLD);
}
void PlayerEntity::SetFightState(bool fights) {
  isFightState_ = fights;
  SetAnimationBool("fight_state", fights);
}

void PlayerEntity::Speaks(bool does) {
  speaks_ = does;
  LetFreeStand(!does);
  ShowWeapons();
  if (equippedWing_) equippedWing_->SetEffectState(!does);  // they would hide whom it speaks with
}

// ---- behaviour trees

bool PlayerEntity::RunningSmart(int tree) {
  const Ref<SmartBase> wanted = ConfigManager::Get<SmartCfgLoader>()->GetSmart(tree);
  smartOnceUp_ = wanted && IsDead() ? tree : 0;
  if (smartOnceUp_) return true;
  currentSmart_ = wanted;
  if (!currentSmart_) return false;
  smartArgs_ = New<SmartArgs>(this);
  currentSmart_->OnEntry(*smartArgs_);
  PooledList args{Ref<BaseEntity>(this)};
  GameEventManager::RaiseEvent(GameEventTypes::StartSmart, args);
  return true;
}
void PlayerEntity::StopSmart() {
  smartOnceUp_ = 0;
  if (!currentSmart_) return;
  PooledList args{Ref<BaseEntity>(this)};
  GameEventManager::RaiseEvent(GameEventTypes::StopSmart, args);
  currentSmart_ = nullptr;
  hunted = 0;
}
bool PlayerEntity::SameSmart(int tree) const {
  return ConfigManager::Get<SmartCfgLoader>()->SameSmart(tree, currentSmart_);
}
