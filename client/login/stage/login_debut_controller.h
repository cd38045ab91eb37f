#pragma once
#include "base/enum_names.h"
#include "entity/players/player_entity.h"

class AudioObject;
class EffectObject;

ENUM(LoginControllerState, StandBack = 0, JumpFoward, JumpBack, StandFoward, DebutBegin, DebutLoop, StateCount);

// An effect or sound at a certain time of a state.
struct LoginDebutControllerEffectEntry {
  FIELD(LoginControllerState, state);
  FIELD(float, time);  // in seconds, since the start of the state
  FIELD(int, id);
  bool triggered = false;  // since the last restart
};

// Controls the show of a character in the login scene: it leaps to the front, shows its skills, and goes back when
// another is chosen. The table of roles names the controller's node.
class LoginDebutController : public Component {
 public:
  FIELD(std::vector<LoginDebutControllerEffectEntry>, effectIds);
  FIELD(std::vector<LoginDebutControllerEffectEntry>, audioIds);

  static Ref<LoginDebutController> FindDebutController(std::string_view nodeName);  // returns none if there is none

  void Init(Ref<PlayerEntity> figure, bool standForward);
  void ShowFoward();
  void GetBack();
  void RePlay();  // repeats the show, if it has ended
  void Stop();    // stops sounds and effects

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
