/*
 * Drives a character's animator through triggers and plays the sounds and effects that belong to
 * its states. Init binds the figure. ShowFoward, GetBack and RePlay then set the triggers for the
 * wanted move and reset those of the others, so that no old request is left waiting. OnUpdate
 * compares the animator's current state and time with the entries and starts those that are due.
 * Stop ends what is playing and clears the marks, which lets the entries play again.
 */
#include "login/stage/login_debut_controller.h"

#include "core/helpers/convert.h"
#include "effects/effect_manager.h"
#include "effects/sounds/audio_manager.h"
#include "tables/roles.h"

REGISTER(LoginDebutController);

Ref<LoginDebutController> LoginDebutController::FindDebutController(std::string_view nodeName) {
  Ref<Node> found = nodeName.empty() ? nullptr : Scene::FindByName(nodeName);
  return found ? found->Get<LoginDebutController>() : nullptr;
}

void LoginDebutController::Trigger(std::initializer_list<const char*> set, std::initializer_list<const char*> reset) {
  if (!actor_) return;
  for (const char* trigger : set) actor_->SetAnimationTrigger(trigger);
  for (const char* trigger : reset) actor_->ResetAnimationTrigger(trigger);
}

void LoginDebutController::Init(Ref<PlayerEntity> figure, bool standForward) {
  // Stored first, because the calls for camera, triggers and weapon have no effect without a
  // figure.
  actor_ = figure;
  SetCameraAtSkillPos(false);
  if (standForward) Trigger({"standfoward"}, {"standback"});
  else Trigger({"standback"}, {"standfoward"});
  Trigger({}, {"Foward", "Back", "debut"});
  ShowWeapon(standForward);
  isWaitToShowWeapon_ = false;
  Stop();
}

void LoginDebutController::ShowFoward() {
  SetCameraAtSkillPos(false);
  Trigger({"Foward", "debut"}, {"Back"});
  Stop();
  // The weapon appears only when OnUpdate sees "DebutBegin", not during the leap.
  isWaitToShowWeapon_ = true;
}

void LoginDebutController::GetBack() {
  SetCameraAtSkillPos(false);
  Trigger({"Back"}, {"Foward", "debut"});
  ShowWeapon(false);
}

void LoginDebutController::RePlay() {
  if (!IsStateName("DebutLoop")) return;
  SetCameraAtSkillPos(false);
  Trigger({"debut"}, {"Foward", "Back"});
  Stop();
}

void LoginDebutController::Stop() {
  for (auto& sound : std::exchange(audioObjs_, {}))
    if (sound) sound->StopImmediate();
  for (auto& effect : std::exchange(effectObjs_, {}))
    if (effect) effect->StopImmediate();
  for (auto* entries : {&audioIds, &effectIds})
    for (auto& entry : *entries) entry.triggered = false;
}

void LoginDebutController::ShowWeapon(bool show) {
  if (!actor_) return;
  auto role = ConfigManager::Get<RoleKeyCfgLoader>()->GetConfig(actor_->netObject->Get(prop::RoleKey));
  // 0 takes the weapon away. It is also the value if the role is not in the table.
  actor_->netObject->Set(prop::Weapon, show && role ? GameConvert::IntConvert(role->ShowWeapon) : 0);
}

bool LoginDebutController::IsStateName(std::string_view name) const {
  return HasAnimator() && actor_->GetAnimator()->IsIn(name);
}
bool LoginDebutController::GetParamBool(std::string_view name) const {
  return HasAnimator() && actor_->GetAnimator()->GetBool(name);
}
void LoginDebutController::SetCameraAtSkillPos(bool there) {
  // Without a ready animator GetParamBool returns false, so a request for false is dropped here,
  // while one for true is still sent.
  if (actor_ && GetParamBool("CameraAtSkillPos") != there) actor_->SetAnimationBool("CameraAtSkillPos", there);
}

bool LoginDebutController::HasAnimator() const {
  return actor_ && actor_->GetAnimator() && actor_->GetAnimator()->IsInitialised();
}
bool LoginDebutController::IsPlaying() const { return HasAnimator() && actor_->AvatarRoot()->IsActive(); }

// Plays each effect or sound once, when its time has come.
template <class Entries, class Play>
void LoginDebutController::PlayDue(Entries& entries, Play play) {
  const Animator::Playing now = actor_->GetAnimator()->Current();
  for (auto& entry : entries) {
    // The animator's time is a share of the state's length: 0.5 of 2 seconds is 1 second, so an
    // entry at 1.2 seconds waits until the share is 0.6. An entry is passed over if its state ends
    // before that.
    if (entry.triggered || now.state != NameOf(entry.state) || now.length * now.time < entry.time) continue;
    entry.triggered = true;
    play(entry.id);
  }
}

void LoginDebutController::OnUpdate() {
  if (!IsPlaying()) return;
  const Ref<Node> place = actor_->AvatarRoot();
  PlayDue(audioIds, [&](int id) { audioObjs_.push_back(AudioManager::PlayAudio(id, place)); });
  PlayDue(effectIds, [&](int id) { effectObjs_.push_back(EffectManager::Play(id, nullptr, place)); });
  if (isWaitToShowWeapon_ && IsStateName("DebutBegin")) {
    ShowWeapon(true);
    isWaitToShowWeapon_ = false;
  }
}
