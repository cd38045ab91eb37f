// Links that show something or change a state.
#include "behaviour/links/hyperlink_manager.h"
#include "behaviour/links/link_action.h"
#include "behaviour/shows/cutscene_manager.h"
#include "effects/sounds/audio_manager.h"
#include "entity/players/player_entity.h"
#include "entity/registry/entity_manager.h"
#include "net/for_role.h"
#include "play/state/scene_data_manager.h"
#include "play/state/travel.h"
#include "records/player_records.h"

namespace {
void PlayAtPlayer(int sound) {
  if (auto player = EntityManager::MainPlayer()) AudioManager::PlayAudio(sound, player->Position());
}

// Moves the player to another scene and line. Ends when the player has arrived. It isn't continued for another role.
struct CutScene : IHEventBase {
  CutScene() : IHEventBase(HEventEnum::CUT_SCENE, 1) {}
  bool IsThere() const { return GameItemUtil::GetMainSceneId() == Number(0); }
  void Begin() override {
    if (IsThere()) return Done();
    isUnderWay_ = true;
    events_.Listen(GameEventTypes::MainUIReady, {this, &CutScene::OnEnterScene});
    NetworkManager::SendSwitchScene(Number(0), args_.size() == 2 ? Number(1) : 0);
  }
  void OnEnterScene(GameEventTypes, QuickVarList&) {
    if (!isUnderWay_) HyperlinkManager::EndHyperlink();
    else if (IsThere()) Done();
  }
  ForRole<bool> isUnderWay_;
};
REGISTER(CutScene);

struct RuleEvent : IHEventBase {  // joins an event of the scene
  RuleEvent() : IHEventBase(HEventEnum::RULE_EVENT, 1) {}
  void Begin() override { Send(JoinEvent{.event = Number(0)}); }
};
REGISTER(RuleEvent);

struct RunSmart : IHEventBase {  // starts auto-fight until the next link
  RunSmart() : IHEventBase(HEventEnum::RUN_SMART, 0) {}
  void Begin() override { EntityManager::MainPlayer()->RunningSmart(SceneDataManager::AutoBattle); }
  void End() override {
    if (auto player = EntityManager::MainPlayer()) player->StopSmart();
  }
};
REGISTER(RunSmart);

struct PlayStoryMovie : IHEventBase {  // ends with any cut-scene
  static constexpr const char* waiting = "movie";
  PlayStoryMovie() : IHEventBase(HEventEnum::PLAY_MOVIE, 1) {}
  void Begin() override {
    events_.Listen(GameEventTypes::CutsceneBegin, {this, &PlayStoryMovie::OnMovieBegin});
    events_.Listen(GameEventTypes::CutsceneEnd, {this, &PlayStoryMovie::OnMovieEnd});
    HyperlinkManager::Instance()->StartRoutine(EndWithoutMovie(CutsceneManager::Play(Word(0))), waiting);
  }
  // A cut-scene that is missing or can't be loaded never reports its end.
  Routine EndWithoutMovie(bool begins) {
    while (CutsceneManager::IsPlaying()) co_await NextFrame();
    if (!begins && CutsceneManager::Play(Word(0)))  // a second tap has stopped the cut-scene before it could load
      while (CutsceneManager::IsPlaying()) co_await NextFrame();
    LogError(Format("link {0}: the cut-scene \"{1}\" has not come", {cfg_->ID, Word(0)}));
    HyperlinkManager::EndHyperlink();
  }
  void OnMovieBegin(GameEventTypes, QuickVarList&) {
    if (cfg_->ID == 16011424) PlayAtPlayer(20000049);
    if (cfg_->ID == 16010943) PlayAtPlayer(20000046);
  }
  void OnMovieEnd(GameEventTypes, QuickVarList&) { Done(); }
  void End() override {
    if (CutsceneManager::IsPlaying()) CutsceneManager::Stop();
    if (Ref<HyperlinkManager> links = HyperlinkManager::Existing()) links->StopRoutine(waiting);
  }
};
REGISTER(PlayStoryMovie);

struct ProReset : IHEventBase {  // sets a property of the player (1) or the scene (2), only on this client
  ProReset() : IHEventBase(HEventEnum::PRO_RESET, 3) {}
  void Begin() override {
    if (Number(0) == 1) MainPlayer()->SetProperty(Word(1), Word(2));
    if (Number(0) == 2) NetObjectManager::Scene()->SetProperty(Word(1), Word(2));
    Done();
  }
};
REGISTER(ProReset);

struct PlayAudioHy : IHEventBase {
  PlayAudioHy() : IHEventBase(HEventEnum::PLAY_AUDIO, 1) {}
  void Begin() override {
    PlayAtPlayer(Number(0));
    Done();
  }
};
REGISTER(PlayAudioHy);
}  // namespace
