/*
 * Runs one cut-scene at a time as a routine. Play claims the single slot and starts Show, which
 * loads a stage, opens it, lets a copy of the player take over a placeholder, and plays the
 * sequencer. Stopping only sets a flag that Show checks between its waits. End runs from the
 * destructor of a local object in Show, so an early return cleans up in the same way as a complete
 * show.
 */
#include "behaviour/shows/cutscene_manager.h"

#include "core/helpers/layer.h"
#include "core/panels.h"
#include "effects/quality/graphics_quality_manager.h"
#include "entity/players/player_entity.h"
#include "entity/registry/entity_manager.h"
#include "figures/shown_copy.h"
#include "platform/engine/engine.h"
#include "platform/sequencer/sequencer.h"
#include "platform/sequencer/tracks.h"
#include "tables/named.h"
#include "ui/panels/panel_manager.h"

REGISTER(CutsceneManager);

void CutsceneManager::InitManager() {
  overrideController_ = New<OverrideController>();
  GameEventManager::RegisterEvent(GameEventTypes::ExitScene, {this, &CutsceneManager::OnExitScene});
}

// Sets how far the camera sees buildings, by their size.
static void SetCullDistances(Camera& camera) {
  const GraphicsQuality quality = GraphicsQualityManager::Quality();
  std::array<float, 3> distances{100, 30, 15};
  if (quality == GraphicsQuality::SkyHigh) distances = {280, 80, 35};
  // The scene RoleMaking gets these distances at SkyHigh too, because this test comes last.
  if (quality == GraphicsQuality::High || NetObjectManager::Scene()->ConfigID() == Named::RoleMaking)
    distances = {180, 50, 25};
  const int layers[] = {Layer::LargeBuild, Layer::MiddleBuild, Layer::SmallBuild};
  for (size_t i = 0; i < 3; ++i) camera.layerDistances[size_t(layers[i])] = distances[i];
}

bool CutsceneManager::Play(const std::string& name) {
  Ref<CutsceneManager> self = Instance();
  if (self->isPlaying_) return false;
  self->isPlaying_ = true;
  self->stop_ = false;
  self->StartRoutine(self->Show(name));
  // If Show finishes inside StartRoutine, for example because the stage has nothing to load and no
  // node, End has already cleared the flag and the result is false.
  return self->isPlaying_;
}

// Finds the actor that the player's figure replaces: the node "player", two levels below the root.
static Ref<Node> FindPlaceholder(const Node& root) {
  for (auto& group : root.Children())
    if (Ref<Node> found = group->FindChild("player"); found && found->GetBelow<Animator>()) return found;
  return nullptr;
}

// The name is taken by value because the routine outlives the call of Play; AtEnd refers to this
// copy.
Routine CutsceneManager::Show(std::string name) {
  struct AtEnd {  // also runs if the routine is stopped
    Ref<CutsceneManager> manager;
    const std::string& name;
    ~AtEnd() {
      if (manager && !Engine::HasQuit()) manager->End(name);
    }
  } atEnd{this, name};

  stage_ = std::make_unique<ShowStage>(name);
  while (!stop_ && stage_->Loads()) co_await NextFrame();
  if (stop_ || !stage_->node) co_return;
  if (Ref<Camera> camera = stage_->node->GetBelow<Camera>()) SetCullDistances(*camera);
  stage_->Open();
  // Set before the event and the sequencer, because CutscenePanel reads it in OnStart to decide
  // whether the skip button is visible.
  isSpecial_ = name == "movie12";
  PooledList args{name};
  GameEventManager::RaiseEvent(GameEventTypes::CutsceneBegin, args);

  if (Ref<Node> placeholder = FindPlaceholder(*stage_->node)) {
    CopyPlayer();
    // Waits at least one frame, even if there is no actor to wait for.
    do co_await NextFrame();
    while (!stop_ && stage_->WaitsForActor());
    // the player's figure replaces the placeholder when it has loaded; until then the placeholder acts
    if (!stop_ && placeholder && stage_->actor && stage_->actor->Ready()) PutIn(placeholder);
  }
  // The node is checked again, since it can disappear during the waits above.
  Ref<Sequencer> sequencer = stage_->node ? stage_->node->Get<Sequencer>() : nullptr;
  if (stop_ || !sequencer) co_return;
  stage_->Roll();
  sequencer->Play();
  while (sequencer && sequencer->IsPlaying()) {
    // This branch doesn't wait for a frame, so the loop relies on Stop to make IsPlaying false at
    // once.
    if (stop_) sequencer->Stop();
    else co_await NextFrame();
  }
}

void CutsceneManager::CopyPlayer() {
  // Without a main player the stage gets no actor, and the placeholder keeps its part.
  if (!MainPlayer()) return;
  copy_ = New<ShownCopy>(MainPlayer());
  stage_->actor = copy_->figure = EntityManager::CreateClientEntityFromNetObject(copy_->object);
}

// Expects an actor that is ready. The placeholder must be destroyed last, because its controller,
// parent and pose are read before. If the actor has no animator, nothing is changed and the
// placeholder stays.
void CutsceneManager::PutIn(const Ref<Node>& placeholder) {
  const Ref<BaseEntity> actor = stage_->actor;
  Ref<Animator> animator = actor->node->GetBelow<Animator>(), model = placeholder->GetBelow<Animator>();
  if (!animator) return;
  animator->travels = false;
  overrideController_->SetBase(model->Controller());
  animator->SetOverrides(overrideController_);
  actor->node->SetParent(placeholder->Parent());
  // The entity's node gets a neutral pose, so that the placeholder's own local pose can go to the
  // animator's node further down.
  actor->node->SetLocalPosition(Vec3(0));
  actor->node->SetLocalRotation({1, 0, 0, 0});
  actor->SetLayer(Layer::Default);
  actor->ShadowMode(EntityShadowMode::None);  // the shadow would stay at the entity's own position
  if (Ref<PlayerEntity> player = actor.As<PlayerEntity>()) {
    player->SetWeaponLayer("Default", false);
    player->SetWingLayer("Default");
  }

  Ref<Node> figure = animator->node;
  figure->SetLocalPosition(placeholder->LocalPosition());
  figure->SetLocalRotation(placeholder->LocalRotation());
  figure->Add<BlobShadow>();
  if (Ref<Node> timelines = stage_->node->FindChild("Timelines for player")) {
    if (Ref<SequenceActor> container = timelines->Get<SequenceActor>()) container->actor = figure;
    if (Ref<AnimationTimeline> animations = timelines->Get<AnimationTimeline>()) animations->SetAnimator(animator);
  }
  Scene::DestroyNow(placeholder);
}

void CutsceneManager::End(const std::string& name) {
  // Both are read before Strike and before the stage is released, because the later steps depend
  // on them.
  const bool hasBegun = stage_ && stage_->IsOpen(), isHere = stage_ && stage_->node;
  if (stage_) Guarded([&] { stage_->Strike(); });
  copy_ = nullptr;
  // Cleared before the event, so that handlers of CutsceneEnd see IsPlaying as false.
  isPlaying_ = stop_ = false;
  if (hasBegun) {
    PooledList args{name};
    Guarded([&] { GameEventManager::RaiseEvent(GameEventTypes::CutsceneEnd, args); });
    Guarded([] { ClosePanel("CutscenePanel"); });
  }
  stage_ = nullptr;  // restores the panels and the sound listener
  if (hasBegun && isHere) Guarded([] { OpenPanel("CutStartEndPanel", UILAYER::LOW); });  // its bars move away
}
