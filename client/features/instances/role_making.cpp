/*
 * Leads a new character through its first scene by reacting to events in turn. The end of movie10
 * clears the screen and starts a dialogue through a link. The first closing of the chat panel
 * leads to the fight, a later one plays movie11, and the end of movie11 gives the controls back.
 * `step_` holds the progress between these calls, so the panel and skill handlers depend on the
 * order in which they run.
 */
#include "features/instances/role_making.h"

#include "behaviour/links/hyperlink_manager.h"
#include "behaviour/shows/cutscene_manager.h"
#include "core/open_with.h"
#include "core/panels.h"
#include "effects/sounds/audio_manager.h"
#include "entity/players/player_entity.h"
#include "entity/registry/entity_manager.h"
#include "play/cameras/third_rotate_role.h"
#include "play/state/scene_data_manager.h"
#include "records/events.h"
#include "ui/panels/main_panels.h"

namespace {
constexpr const char *fight = "DualTouchPanel", *icons = "CityFunctionIconUIPanel";
constexpr int toTheTalk = 16011616, toTheFight = 16011614;  // links to the dialogue and to the fight

void StopPlayer() {
  if (Ref<PlayerEntity> player = EntityManager::MainPlayer()) player->StopSmart();
}
}  // namespace

void RoleMaking::OnCreate() {
  changes_.Listen(GameEventTypes::CutsceneBegin, {this, &RoleMaking::OnFilmBegins});
  changes_.Listen(GameEventTypes::CutsceneEnd, {this, &RoleMaking::OnFilmEnds});
  changes_.Listen(MainPlayer(), prop::Temp1, {this, &RoleMaking::OnFirstWalk});
  // Elsewhere, only the three subscriptions above are needed, and nothing gets blocked or hidden.
  if (!SceneDataManager::IsCreateRole()) return;
  // The end of movie11 undoes this and the hiding of panels below, so both last until then.
  HyperlinkManager::NoClickState(true);
  others_.HideAllBut({});
  changes_.Listen(GameEventTypes::ClosePanelEvent, {this, &RoleMaking::OnPanelCloses});
  changes_.Listen(GameEventTypes::BeginSkill, {this, &RoleMaking::OnSkill});
}

void RoleMaking::OnFilmBegins(GameEventTypes, QuickVarList& args) {
  if (const auto [film] = ArgumentsAs<std::string>(args); film == "movie11" || film == "movie12") StopPlayer();
}
void RoleMaking::OnFilmEnds(GameEventTypes, QuickVarList& args) {
  const auto [film] = ArgumentsAs<std::string>(args);
  if (film == "movie10") {  // shows only the world, and a person who speaks to the player
    GameItemUtil::CloseAllUnusePanel(others_, icons);
    CallPanel("CloneCommonPanel", "SetBtnsActiveOrHide", {false});
    CallPanel(fight, "HideSkillUI");
    for (const char* part : {"ChangeJoyStick", "SetChangeSkill"}) CallPanel(fight, part, {false});
    OpenWith(icons, "SetRightHideTrans", {false});
    HyperlinkManager::BeginHyperlink(toTheTalk);
  } else if (film == "movie11") {
    HyperlinkManager::NoClickState(false);
    others_.End();
    CallPanel(fight, "SetChangeSkill", {true});
    Send(TakeUpFirstStyle{});
  }
}
void RoleMaking::OnPanelCloses(GameEventTypes, QuickVarList& args) {
  const auto [panel] = ArgumentsAs<std::string>(args);
  if (panel != "TaskChatPanel" || step_ == Done) return;
  if (step_ == Arrives) HyperlinkManager::BeginHyperlink(toTheFight);
  else CallLater(0.1, {this, [] { CutsceneManager::Play("movie11"); }});
  // Relies on the order of the enum: Arrives (0) becomes LearnsToStrike (1). The test for Done
  // above keeps the value in range.
  step_ = Step(step_ + 1);
}
void RoleMaking::OnSkill(GameEventTypes, QuickVarList&) {
  // Skills used before the dialogue has closed or after the first strike change nothing.
  if (step_ == LearnsToStrike) {
    ThirdRotateRole::reset = true;
    step_ = HasStruck;
  }
}
void RoleMaking::OnFirstWalk() {
  constexpr int walk = 5, itsSound = 20000150;
  if (MainPlayer()->Get(prop::Temp1) != walk) return;
  CallPanel(fight, "SetJoyTipState", {true});
  if (Ref<PlayerEntity> player = EntityManager::MainPlayer()) AudioManager::PlayAudio(itsSound, player->Position());
  StopPlayer();
}
