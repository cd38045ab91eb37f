#include "entity/companions/pet_entity.h"

#include "core/helpers/layer.h"
#include "effects/quality/graphics_quality_manager.h"
#include "entity/players/player_entity.h"
#include "entity/registry/entity_default_prop_manager.h"
#include "entity/registry/entity_manager.h"
#include "platform/nav/navigation.h"
#include "tables/companions.h"
#include "tables/dragons.h"
#include "tables/model_heights.h"

REGISTER(PetEntity);

static Row<CommonModelCfg> CompanionRow(int id) { return ConfigManager::Get<CommonModelCfgLoader>()->GetConfig(id); }

Routine PetEntity::OnSetupAvatar() {
  auto row = CompanionRow(ConfigID());
  auto dragon = FindDragon(ConfigID());
  const std::string model = dragon ? dragon->ModelName : row ? row->ModelName : "";
  if (model.empty()) co_return;
  auto load = Load<NodeTemplate>("models/mdl_" + LowerCase(model) + ".bundle", model);
  Routine arrival = Arrival(load);
  co_await std::move(arrival);
  avatarModel_ = CopyFigure(load);
  if (!avatarModel_) co_return;

  skin_.Want(netObject->Get(prop::SkinName));
  if (!skin_.Name().empty()) {
    while (skin_.IsLoading() && !skin_.PutOn(avatarModel_)) co_await NextFrame();
    Ref<SkinnedRenderer> own = avatarModel_->GetBelow<SkinnedRenderer>();  // it goes under the skin
    if (own && own->node->name != "skin" && avatarModel_->FindChild("skin")) Scene::DestroyNow(own);
  }
  SetAvatar(avatarModel_);
  auto height = ConfigManager::Get<ModelHeightLoader>()->GetConfig(model);
  if (height && netObject->GetPropFloat("ShadowRadius") <= 0)
    netObject->SetPropFloat("ShadowRadius", std::min(1.5f, height->Height * 1.5f));
  if (row && petMaster_) SetAvatarLocalTransform({0, row->IsFly, 0}, Quat(1, 0, 0, 0));
}

Routine PetEntity::OnSetupController() {
  auto row = CompanionRow(ConfigID());
  auto dragon = FindDragon(ConfigID());
  const std::string controller = dragon ? dragon->ControllerName : row ? row->Controller : "";
  if (controller.empty()) co_return LogError(Format("NPC config {0} does not have a controller name", {ConfigID()}));
  auto load = Load<AnimatorController>("controllers/" + LowerCase(controller) + ".bundle", controller);
  Routine arrival = Arrival(load);
  co_await std::move(arrival);
  SetAnimatorController(load->GetAsset<AnimatorController>());
}

void PetEntity::OnSetupLayer() {
  SetLayer(petMaster_ && petMaster_->IsFacadeClone() ? Layer::FacadeLayer : Layer::Pet);
}
void PetEntity::OnSetupMovementMode() {
  for (auto mode : {MovementMode::Run, MovementMode::ServerAction}) EnableMovementMode(mode);
  SetMovementMode(MovementMode::Run);
}
void PetEntity::OnSetupShadowQuality() {
  const bool wants =
      netObject->GetPropBool("ForceRealShadow") || GraphicsQualityManager::Quality() == GraphicsQuality::SkyHigh;
  ShadowMode(wants ? BestShadow(false) : EntityShadowMode::Low);
}
void PetEntity::OnReady() {
  BaseEntity::OnReady();
  RefreshPetPosition();
}

// ---- beside its master

static bool IsTaken(Vec3 place) {  // somebody stands there
  constexpr float own = 0.4f, widest = 3;
  for (auto& [id, who] : EntityManager::Entities()) {
    const Vec3 at = who->Position();
    const float apart = std::hypot(at.x - place.x, at.z - place.z);
    if (apart < widest && who->IsVisible() && apart < own + who->netObject->Get(prop::CollideRadius, 0.4f)) return true;
  }
  return false;
}

// The nearest place to the wanted one that is on its master's ground and free: as far from him, or closer where it is
// narrow.
std::optional<Vec3> PetEntity::FreePlace(Vec3 wanted) const {
  const Vec3 master = petMaster_->Position();
  for (float share : {1.0f, 0.6f})
    for (float turn : {0, 40, -40, 80, -80, 120, -120, 160, -160}) {
      const Vec3 place = master + FromEuler({0, turn, 0}) * (wanted - master) * share;
      if (Navigation::IsFree(master, place) && !IsTaken(place)) return place;
    }
  return std::nullopt;
}

void PetEntity::RefreshPetPosition() {
  if (!petMaster_) return;
  const Vec3 master = petMaster_->Position(), beside = master - Vec3(2.1f, 0, 0);
  SetPosition(petMaster_->IsFacadeClone()
          ? master
          : EntityMovementController::SnapTerrain(FreePlace(beside).value_or(master), 4));
  aside_.reset();
}

void PetEntity::OnReadyUpdate() {
  if (!petMaster_ || !netObject->GetPropBool(prop::PetMovement)) return;
  const bool isAlone = petMaster_->DodgeFly || !petMaster_->IsVisible();
  if (std::exchange(isLeftBehind_, isAlone) != isAlone) {
    if (isAlone) {
      Hide();
    } else {
      RefreshPetPosition();  // it has come along through the air
      Show();
    }
  }
  const float pace = std::max(
      EntityDefaultPropManager::GetDefaultFloatProperty(ConfigID(), "MoveSpeed"), petMaster_->MoveSpeed() * 1.1f);
  if (std::abs(MoveSpeed() - pace) > 0.1f) netObject->Set(prop::MoveSpeed, pace);  // also when he rides
  const Vec3 way = petMaster_->Position() - Position();
  const float distance = glm::length(way);
  if (distance > 7) return RefreshPetPosition();
  const bool follows = distance > 2.01f;
  const Vec3 place = distance > 0 ? petMaster_->Position() - way / distance * 2.0f : Position();
  if ((untilLook_ -= FrameClock::FrameTime()) <= 0) LookAhead(follows, place);
  if (!aside_) {
    if (follows) MoveTo(place);
    return;
  }
  if (glm::distance(*aside_, Position()) > 0.15f) MoveTo(*aside_);
  else untilLook_ = 0;
}

// Straight to its place, unless somebody stands there or the way leads round something.
void PetEntity::LookAhead(bool follows, Vec3 place) {
  constexpr float pause = 0.25f;
  untilLook_ = pause;
  aside_.reset();
  if (!petMaster_->IsMoving() && IsTaken(follows ? place : Position())) aside_ = FreePlace(place);
  if (!follows && !aside_) return;
  const Vec3 goal = aside_.value_or(place);
  if (Navigation::IsFree(Position(), goal)) return;
  NavPath path;
  Navigation::FindPath(Position(), goal, path);
  aside_ = path.status == NavPath::Status::Complete && path.count > 1 ? path.points[1] : Position();
}
