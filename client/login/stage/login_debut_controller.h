#pragma once
#include "base/enum_names.h"
#include "entity/players/player_entity.h"

class AudioObject;
class EffectObject;

ENUM(LoginControllerState, StandBack = 0, JumpFoward, JumpBack, StandFoward, DebutBegin, DebutLoop, StateCount);

// An effect or a sound at a moment of a state.
struct LoginDebutControllerEffectEntry {
  FIELD(LoginControllerState, state);
  FIELD(float, time);  // seconds since the state began
  FIELD(int, id);
  bool triggered = false;  // since the last new start
};

// Directs the show of one wanderer: a leap to the front, what it can do with its weapon, and back
// again when another takes its place. It stands on a node of the login scene, which roles name.
class LoginDebutController : public Component {
 public:
  FIELD(std::vector<LoginDebutControllerEffectEntry>, effectIds);
  FIELD(std::vector<LoginDebutControllerEffectEntry>, audioIds);

  static Ref<LoginDebutController> FindDebutController(std::string_view nodeName);  // none when there is none

  void Init(Ref<PlayerEntity> figure, bool standForward);
  void ShowFoward();
  void GetBack();
  void RePlay();  // the show again; only while it has come to its end
  void Stop();    // its sounds and effects

  bool IsStateName(std::string_view name) const;
  bool GetParamBool(std::string_view name) const;
  void SetCameraAtSkillPos(bool there);  // the show waits for the camera

 private:
  void OnUpdate() override;
  void OnDestroy() override { Stop(); }
  void ShowWeapon(bool show);
  void Trigger(std::initializer_list<const char*> set, std::initializer_list<const char*> reset);
  bool HasAnimator() const;
  bool IsPlaying() const;
  template <class Entries, class Play>
  void PlayDue(Entries& entries, Play play);

  Ref<PlayerEntity> actor_;
  std::vector<Ref<EffectObject>> effectObjs_;
  std::vector<Ref<AudioObject>> audioObjs_;
  bool isWaitToShowWeapon_ = false;
};
