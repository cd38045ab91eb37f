/*
 * Connects server messages and game events to the handlers of one shared manager, and decides what
 * happens when the player enters a scene. Entering comes in two steps: the scene event continues
 * an automatic walk and shows the place's title, and later, when the main screen is ready, the
 * planned behavior, saved prompts and the panels for waiting scenes, quizzes and instances follow.
 * Plans for the next scene are stored in members and cleared when used, so that they take effect
 * once.
 */
#include "play/state/scene_data_manager.h"

#include "core/open_with.h"
#include "core/panels.h"
#include "entity/players/player_entity.h"
#include "entity/registry/entity_manager.h"
#include "net/hearing.h"
#include "net/net_object_manager.h"
#include "net/network_manager.h"
#include "net/role_here.h"
#include "platform/device/preferences.h"
#include "records/arena.h"
#include "records/moving.h"
#include "records/quiz.h"
#include "records/screens.h"
#include "records/team.h"
#include "records/team_battle.h"
#include "tables/scenes.h"
#include "ui/openings/world.h"

REGISTER(SceneDataManager);

// Callbacks of the same event are called in this order.
void SceneDataManager::InitManager() {
  using Self = SceneDataManager;
  // Handlers for game events all have the same signature, so this saves repeating the
  // registration. Typed messages use Listen instead.
  auto onEvent = [&](GameEventTypes event, void (Self::*handler)(GameEventTypes, Args&)) {
    GameEventManager::RegisterEvent(event, {this, handler});
  };
  Listen<ArenaResult>({this, &Self::OnRankArenaEnd});
  Listen<EventOver>({this, &Self::OnCloneEnd});
  Listen<EventAnnounced>({this, &Self::OnEventAnnounced});
  Listen<TaskDone>({this, &Self::OnTaskCompleted});
  Listen<ShowScreen>({this, &Self::OnOpenPanel});
  Listen<RechargeNotice>({this, &Self::OnOpenRechargePanel});
  Listen<MatchSearch>({this, &Self::OnMatchSearch});
  ListenToWeddings();
  onEvent(GameEventTypes::EnterScene, &Self::OnEnterScene);
  onEvent(GameEventTypes::MainUIReady, &Self::OnMainUIReady);
  Listen<BossTimes>({this, &Self::OnBossTimes});
  Listen<BossComes>({this, &Self::OnBossComes});
  onEvent(GameEventTypes::EntityCreated, &Self::OnTargetCreated);
  onEvent(GameEventTypes::StartSmart, &Self::OnStartSmart);
  onEvent(GameEventTypes::EntityDestroy, &Self::OnEntityDestroyed);
  Listen<TeamVote>({this, &Self::OnTeamVote});
  Listen<CutsceneBegins>({this, &Self::OnCutscene});
  onEvent(GameEventTypes::CutsceneEnd, &Self::OnCutSceneEnd);
  Listen<QuizBegins>({this, &Self::OnQuestionStart});
  Listen<LearnedAway>({this, &Self::OnLearnedAway});
  Listen<LearnedTaken>({this, &Self::OnLearnedTaken});
}

// ---- entering a scene

void SceneDataManager::OnEnterScene(GameEventTypes, Args& args) {
  if (const auto [scene] = ArgumentsAs<int>(args); scene == 0) return;  // the login
  // Comes first, so that a target for a scene that wasn't reached is dropped before anything else
  // happens.
  OnAutoMove();
  OnOpenScenePanel();
  AddContributionPropertChange();
}

void SceneDataManager::OnMainUIReady(GameEventTypes, Args&) {
  Ref<NetObject> scene = NetObjectManager::Scene();
  // The plan is valid only for the scene it names. If the player arrives elsewhere, it is dropped
  // and can't take effect on a later visit.
  if (scene->Get(prop::SceneID) == smart_->scene) StartRoutine(DoEnterSceneAction());
  else *smart_ = {};
  RestoreCityPromptUIPanelData();
  if (XuWuDeal()) OpenPanel("XuwuFightIPanel");
  // A waiting scene isn't checked for a quiz.
  if (!EnterPrepareScene(scene)) EnterQuesScene(scene);
  // Outside instances the previous event is forgotten, so ShowHeroStage treats the next hero stage
  // as a first one.
  if (!EnterCloneScene(scene)) preCloneEventID_ = 0;
}

// Plans what the player does after arriving in `scene_id`. A new plan replaces the old one
// completely. OnMainUIReady checks it.
void SceneDataManager::SetEnterSceneSmart(int scene_id, int playerSmartID, bool mountState, float delayTime) {
  *Instance()->smart_ = {scene_id, playerSmartID, mountState, delayTime};
}

Routine SceneDataManager::DoEnterSceneAction() {
  // A scene of 0 means that there is no plan.
  if (smart_->scene == 0) co_return;
  co_await Seconds(smart_->delay);
  // Read only after the delay, so a plan set in the meantime replaces this one. Taking it out
  // keeps it from running twice.
  const EnterSceneSmart smart = std::exchange(*smart_, {});
  // The player is looked up after the wait, because the entity may have changed. A tree of 0
  // starts nothing.
  if (Ref<PlayerEntity> player = EntityManager::MainPlayer(); player && smart.tree) player->RunningSmart(smart.tree);
  if (smart.mount) Send(RideMount{.rides = true});
}

void SceneDataManager::RestoreCityPromptUIPanelData() {
  // Prompts saved for one role must not appear for another one that has logged in since.
  if (MainPlayer() && MainPlayer()->Get(prop::RGuid) != promptsOf_) saveIetmPrompt_.clear();
  if (saveIetmPrompt_.empty()) return;
  // The list is emptied as it is handed over, so the prompts are restored only once.
  CallOpen(
      "CityPromptUIPanel", UILAYER::HIGH, "RestorePromptData", {New<IetmPrompts>(std::exchange(saveIetmPrompt_, {}))});
}

// Shows the title of a place, once for each role on a device.
void SceneDataManager::OnOpenScenePanel() {
  Ref<NetObject> player = NetObjectManager::MainPlayer();
  if (!player) return;
  // Uses the ID of the map, so that its copies share one title.
  const int place = NetObjectManager::Scene()->Get(prop::MainID);
  const std::string seen = OfRole(place);
  if (Preferences::GetInt(seen) > 0) return;
  auto row = ConfigManager::Get<SceneListCfgLoader>()->GetConfig(place);
  // A place without a picture or text isn't marked as seen. If the table gains them later, the
  // title still appears.
  if (!row || row->ShowPicture.empty() || row->showLanguage.empty()) return;
  Preferences::SetInt(seen, 1);
  OpenPanel(ShowLandTitle{.scene = place}, UILAYER::HIGH);
}

// In scenes that lend experience, shows the remaining amount.
void SceneDataManager::AddContributionPropertChange() {
  Ref<NetObject> scene = NetObjectManager::Scene();
  if (!scene->HasProperty(prop::_TransmittalExpScene)) return;
  if (!GetPanel("SliderBarPanel")) OpenPanel("SliderBarPanel");
  // Starts the bar at zero until the scene reports a change.
  CallPanel("SliderBarPanel", "StartContribution", {0.0});
  // Leaves the previous scene object first, so that the bar gets its values from one scene only.
  if (contributionScene_) contributionScene_->UnregisterPropertyChange({this, &SceneDataManager::OnScenePropChanged});
  contributionScene_ = scene;
  scene->RegisterPropertyChange({this, &SceneDataManager::OnScenePropChanged});
}
void SceneDataManager::OnScenePropChanged(Ref<NetObject>, const std::string& name, const Variant&, const Variant& now) {
  if (name == prop::TransmitSchedule) CallPanel("SliderBarPanel", "StartContribution", {now.GetDouble()});
}

// ---- messages that open a panel

void SceneDataManager::OnOpenPanel(const ShowScreen& screen) {
  const std::string& panel = screen.panel;
  // These two panels explain an event and get no values from the message.
  if (panel == "LeagueLntroductionPanel" || panel == "PlayIntroducePanel") {
    OpenWith(panel, "ShowIntroduction");
  } else if (panel == "DefeatBuyPanel") {
    constexpr size_t chest = 4;  // values of this message: the boss, and the time when its chest disappears
    // Index 4 needs at least five values. If the time is missing or empty, the panel stays closed.
    if (screen.values.size() > chest && !screen.values[chest].GetString().empty())
      OpenPanel(panel, UILAYER::NORMAL, {screen.values[chest]});
  } else {
    // The panel's own name comes first, before the values of the message.
    PooledList values{panel};
    values->AddList(screen.values);
    OpenPanel(panel, UILAYER::NORMAL, values);
  }
}
void SceneDataManager::OnOpenRechargePanel() { OpenPanel("RechargePromptUIPanel"); }

void SceneDataManager::OnLearnedAway(const LearnedAway& learned) {
  OpenWith("HangupExpUIPanel", "ShowFunction", {learned.minutes, learned.level});
}
void SceneDataManager::OnLearnedTaken() { ClosePanel("HangupExpUIPanel"); }
