#include "behaviour/shows/show_stage.h"
#include "behaviour/shows/world_debut_controller.h"
#include "effects/sounds/audio_manager.h"
#include "net/role_here.h"
#include "net/subscriptions.h"
#include "platform/device/preferences.h"
#include "platform/sequencer/sequencer.h"
#include "play/state/scene_data_manager.h"
#include "services/tasks/task_book.h"

// Add it to a node of a level to present the place to each character once. `show` is a cut-scene with a "debut", see
// content/cutscenes/README.md. Characters without the quest `task` don't see it.
class FirstVisit : public Component {
  FIELD(std::string, show);
  FIELD(int, task);  // the quest needed; 0: none
  std::unique_ptr<ShowStage> stage_;
  Subscriptions events_;

  void OnCreate() override { events_.Listen(GameEventTypes::MainUIReady, {this, &FirstVisit::OnMainUIReady}); }
  void OnDestroy() override { stage_ = nullptr; }

  void OnMainUIReady(GameEventTypes, QuickVarList&) {
    // An instance in the same place doesn't count.
    if (!MainPlayer() || stage_ || SceneDataManager::IsFBOrBoss()) return;
    if (task != 0 && !TaskBook::Find(task)) return;
    const std::string seenKey = OfRole(show);
    if (Preferences::GetInt(seenKey) < 1) StartRoutine(Play(seenKey));
  }
  Routine Play(std::string seenKey) {
    stage_ = std::make_unique<ShowStage>(show);
    while (stage_->Loads()) co_await NextFrame();
    Ref<WorldDebutController> debut = stage_->node ? stage_->node->GetBelow<WorldDebutController>() : nullptr;
    if (debut && Camera::Main()) {
      Preferences::SetInt(seenKey, 1);
      stage_->Open();
      AudioManager::SetAudioLisState(true);  // the presentation has its own music, but no sound listener
      debut->Play(Camera::Main());
      if (Ref<Sequencer> figures = stage_->node->Get<Sequencer>()) figures->Play();
      while (debut && debut->isPlaying()) co_await NextFrame();
    }
    stage_ = nullptr;
  }
};
REGISTER(FirstVisit);
