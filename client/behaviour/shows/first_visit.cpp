#include "behaviour/shows/show_stage.h"
#include "behaviour/shows/world_debut_controller.h"
#include "effects/sounds/audio_manager.h"
#include "net/role_here.h"
#include "net/subscriptions.h"
#include "platform/device/preferences.h"
#include "platform/sequencer/sequencer.h"
#include "play/state/scene_data_manager.h"
#include "services/tasks/task_book.h"

// On a node of a level: the place presents itself to every character once, when the story leads there. Whoever comes
// earlier looks around by himself. `show` is a cut-scene with a "debut", see content/cutscenes/README.md.
class FirstVisit : public Component {
  FIELD(std::string, show);
  FIELD(int, task);  // who comes for it; 0: everybody
  std::unique_ptr<ShowStage> stage_;
  Subscriptions events_;

  void OnCreate() override { events_.Listen(GameEventTypes::MainUIReady, {this, &FirstVisit::OnMainUIReady}); }
  void OnDestroy() override { stage_ = nullptr; }

  void OnMainUIReady(GameEventTypes, QuickVarList&) {
    if (!MainPlayer() || stage_ || SceneDataManager::IsFBOrBoss()) return;  // a lair in the same place is no visit
    if (task != 0 && !TaskBook::Find(task)) return;
    const std::string seen = OfRole(show);
    if (Preferences::GetInt(seen) < 1) StartRoutine(Play(seen));
  }
  Routine Play(std::string seen) {
    stage_ = std::make_unique<ShowStage>(show);
    while (stage_->Loads()) co_await NextFrame();
    Ref<WorldDebutController> debut = stage_->node ? stage_->node->GetBelow<WorldDebutController>() : nullptr;
    if (debut && Camera::Main()) {
      Preferences::SetInt(seen, 1);
      stage_->Open();
      AudioManager::SetAudioLisState(true);  // it has music of its own, and no ears
      debut->Play(Camera::Main());
      if (Ref<Sequencer> figures = stage_->node->Get<Sequencer>()) figures->Play();
      while (debut && debut->isPlaying()) co_await NextFrame();
    }
    stage_ = nullptr;
  }
};
REGISTER(FirstVisit);
