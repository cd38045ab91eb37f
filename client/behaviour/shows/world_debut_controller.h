#pragma once
#include "base/callback.h"
#include "entity/players/player_entity.h"
#include "play/cameras/free_cam_third_person_controller.h"

class AudioObject;
class CutSceneSubtitlePanel;

struct WorldDebutControllerEffectEntry {
  FIELD(float, time);  // seconds
  FIELD(int, id);      // of a sound
  bool triggered = false;
};
struct WorldDebutControllerSubTitleEntry {
  FIELD(float, time);
  FIELD(std::string, language);
  bool triggered = false;
};

// Shows a new world from above: a flight of the camera with its own music and subtitles. It stands on a node of
// a level with the tag "WorldDebutController" and begins when somebody asks for it. Its end gives the view
// back, also when the level goes meanwhile.
class WorldDebutController : public Component {
 public:
  static constexpr const char* Tag = "WorldDebutController";
  FIELD(std::vector<WorldDebutControllerEffectEntry>, audioIds);
  FIELD(std::vector<WorldDebutControllerSubTitleEntry>, subTitleIds);
  FIELD(Ref<Animator>, mainCameraAnimator);  // the flight is its state "Begin"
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
  Routine PlayMusic();

  Ref<Camera> animatingCamera_;
  float baseFOV_ = 0, subTitleTime_ = 0;
  std::vector<Ref<AudioObject>> audioObjs_;  // one for each sound
  Ref<CutSceneSubtitlePanel> subTitlePanel_;
  Ref<AudioObject> m_openAudio_;
  Ref<PlayerEntity> player_;  // who is out of sight meanwhile
  Ref<FreeCamThirdPersonController> control_;
  bool isPlaying_ = false;
};
