#pragma once
#include "base/callback.h"
#include "entity/players/player_entity.h"
#include "play/cameras/free_cam_third_person_controller.h"

class AudioObject;
class CutSceneSubtitlePanel;

struct WorldDebutControllerEffectEntry {
  FIELD(float, time);  // in seconds
  FIELD(int, id);      // the sound's ID
  bool triggered = false;
};
struct WorldDebutControllerSubTitleEntry {
  FIELD(float, time);
  FIELD(std::string, language);
  bool triggered = false;
};

// Presents a new world from above: a camera flight with its own music and subtitles. Add it to a node of a level with
// the tag "WorldDebutController". It begins with Play. At its end, or when the level ends, the player's view is
// restored.
class WorldDebutController : public Component {
 public:
  static constexpr const char* Tag = "WorldDebutController";
  FIELD(std::vector<WorldDebutControllerEffectEntry>, audioIds);
  FIELD(std::vector<WorldDebutControllerSubTitleEntry>, subTitleIds);
  FIELD(Ref<Animator>, mainCameraAnimator);  // its state "Begin" is the flight
  FIELD(float, cameraFieldOfView, 24);
  FIELD(float, titledeltatime, 0.1f);        // seconds for each letter of a subtitle

  void Play(Ref<Camera> camera);
  void Stop();
  bool isPlaying() const { return isPlaying_; }

 private:
  void OnCreate() override;
  void OnUpdate() override;
  void OnLateUpdate() override;
  void OnDestroy() override { Stop(); }
  Routine MuteMusicDuringOpening();

  Ref<Camera> animatingCamera_;
  float baseFOV_ = 0, subTitleTime_ = 0;
  std::vector<Ref<AudioObject>> audioObjs_;  // one for each sound
  Ref<CutSceneSubtitlePanel> subTitlePanel_;
  Ref<AudioObject> openAudio_;
  Ref<PlayerEntity> player_;  // hidden during the flight
  Ref<FreeCamThirdPersonController> control_;
  bool isPlaying_ = false;
};
