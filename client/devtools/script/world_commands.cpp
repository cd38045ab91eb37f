// Commands to enter the world, and for what is around the player there.
#include "behaviour/shows/cutscene_manager.h"
#include "core/panels.h"
#include "devtools/script/command.h"
#include "devtools/script/on_screen.h"
#include "entity/companions/mount_entity.h"
#include "entity/players/player_entity.h"
#include "entity/registry/entity_manager.h"
#include "login/login_state.h"
#include "login/platform/user.h"
#include "login/servers/server_list.h"
#include "net/network_manager.h"
#include "net/subscriptions.h"
#include "platform/widgets/pointer.h"
#include "platform/widgets/toggle.h"
#include "play/cameras/free_cam_third_person_controller.h"
#include "scenes/streaming/scene_trunk_mgr.h"
#include "world/scene_manager.h"

// login NAME [ROLEKEY] [newcomer]: skips everything before the login, and signs in as NAME on the first server of the
// list. If there is no character of that name, it creates one. Then it enters the world. Only a "newcomer" goes through
// the tutorial.
struct LoginCommand : ScriptCommand {
  Routine Run() override {
    const std::string name = Word(1, "the account");
    Callback<bool()> atLogin{this, [] { return !PassGate() && SceneManager::enteredScene() == 0; }};
    co_await WaitFor("the login screen has not appeared", 120, atLogin);

    Row<ServerListCfg> server = ConfigManager::Get<ServerListCfgLoader>()->GetServer(0);
    if (!server) throw ScriptError("the list of servers is empty");
    User& user = User::Current();
    user.account = user.password = name;
    user.SetServer(*server);
    Subscriptions events;
    bool isReady = false;
    events.Listen(GameEventTypes::MainUIReady, {this, [&isReady](GameEventTypes, QuickVarList&) { isReady = true; }});
    EnterWhenCreated(name);
    for (const char* before : {"ChooseRolePanel", "CreateRolePanel"}) DestroyPanel(before);  // from another account
    NetworkManager::Connect(server->s_ip, ParseInt(server->s_port));

    Callback<bool()> answered{
        this, [] { return IsInWorld() || GetPanel("CreateRolePanel") || GetPanel("ChooseRolePanel"); }};
    co_await WaitFor("the server has not let " + name + " in", 60, answered);
    if (!IsInWorld()) NetworkManager::CreateRole(0, name, int(Number(2, 1)), 1, 1);

    Callback<bool()> inWorld{this, [] { return IsInWorld(); }};
    co_await WaitFor("the world has not loaded", 60, inWorld);
    Callback<bool()> ready{this, [&isReady] { return isReady; }};
    co_await WaitFor("the main screen has not opened", 60, ready);
    if (words.back() != "newcomer") NetworkManager::SendGMCommand("guide 0");
    DestroyPanel("ChaptersPromptPanel");  // its title would cover the world for a while
    LeaveOpening();  // and so would the opening
    answer.Add("scene", SceneManager::enteredScene());
  }
  static void LeaveOpening() {
    CutsceneManager::Stop();
    NetworkManager::SendGMCommand("set StartClone 0");
  }
  static bool IsInWorld() { return SceneManager::enteredScene() > 0; }

  // Closes a panel between the start and the login. Returns false if there is none.
  static bool PassGate() {
    for (auto [gate, button] : {std::pair("skip", ""), {"question", "yes"}, {"TermsUIPanel", "YesBtn"}}) {
      if (!IsShown(gate)) continue;
      Ref<Node> node = FindPanel(gate);
      for (const Ref<Toggle>& agreed : node->GetAllBelow<Toggle>()) agreed->isOn = true;
      Pointers::Click(node->FindBelow(*button ? button : gate));
      return true;
    }
    return false;
  }
};
REGISTER_AS(LoginCommand, "script login");

static ScriptAnswer Describe(const BaseEntity& entity) {
  ScriptAnswer answer;
  const Vec3 at = entity.node->Position();
  answer.Add("id", entity.ID());
  answer.Add("kind", FindClass(typeid(entity))->name);
  answer.Add("config", entity.ConfigID());
  answer.Add("name", entity.netObject->Get(prop::Name));
  answer.AddNumbers("at", {at.x, at.y, at.z});
  answer.Add("turn", entity.node->Euler().y);
  answer.Add("mode", std::string(NameOf(entity.CurMovementMode())));
  answer.Add("moves", entity.IsMoving());
  answer.Add("health", entity.netObject->Get(prop::HPRatio));
  answer.Add("ready", entity.Ready());
  return answer;
}

struct PlayerCommand : ScriptCommand {
  Routine Run() override {
    Ref<PlayerEntity> player = EntityManager::MainPlayer();
    if (!player) throw ScriptError("there is no player yet");
    answer = ::Describe(*player);
    answer.Add("ok", true);
    answer.Add("scene", SceneManager::enteredScene());
    co_return;
  }
};
REGISTER_AS(PlayerCommand, "script player");

struct EntitiesCommand : ScriptCommand {
  Routine Run() override {
    std::vector<ScriptAnswer> entities;
    for (auto& [id, entity] : EntityManager::Entities()) entities.push_back(::Describe(*entity));
    answer.AddList("entities", entities);
    co_return;
  }
};
REGISTER_AS(EntitiesCommand, "script entities");

// settle: waits until the ground, all characters and icons are loaded, and the screens don't move any more.
struct SettleCommand : ScriptCommand {
  Routine Run() override {
    Callback<bool()> settled{this, [] {
      Ref<Node> ground = Scene::FindByTag(SceneTrunkMgr::Tag);
      auto isReady = [](auto& entry) { return entry.second->Ready(); };
      return (!ground || !ground->Get<SceneTrunkMgr>()->HasLoadingTrunk()) &&
          std::ranges::all_of(EntityManager::Entities(), isReady);
    }};
    co_await WaitFor("something near the player has not loaded", 60, settled);
    co_await UntilScreensRest();
  }
};
REGISTER_AS(SettleCommand, "script settle");

// walk X Z: walks there, around obstacles.
struct WalkCommand : ScriptCommand {
  Routine Run() override {
    Ref<PlayerEntity> player = EntityManager::MainPlayer();
    if (!player) throw ScriptError("there is no player yet");
    const Vec2 goal = Place();
    const auto place = Navigation::Nearest({goal.x, player->Position().y, goal.y}, 50);
    if (!place) throw ScriptError("the player can't stand there");
    player->StartAutoMove(*place, {this, [this](Ref<BaseEntity>, bool arrived) { arrived_ = arrived; }});
    if (!player->IsAutoMoving()) throw ScriptError("no path leads there");
    const Callback<bool()> hasStopped{this, [player] { return !player->IsAutoMoving(); }};
    co_await WaitFor("the player has not arrived", 120, hasStopped);
    if (!arrived_) throw ScriptError("something has stopped the player");
    answer.AddNumbers("at", {player->Position().x, player->Position().y, player->Position().z});
  }
  bool arrived_ = false;
};
REGISTER_AS(WalkCommand, "script walk");

// heads X Z [METRES]: waits until the player walks to that place, or is there.
struct HeadsCommand : ScriptCommand {
  Routine Run() override {
    const Vec2 goal = Place();
    const float near = float(Number(3, 4));
    const Callback<bool()> does{this, [goal, near] { return glm::distance(End(), goal) < near; }};
    co_await WaitFor("the player has not set out for this place", 0.6, does);
    answer.AddNumbers("to", {End().x, End().y});
  }
  static Vec2 End() {
    Ref<PlayerEntity> player = EntityManager::MainPlayer();
    if (!player) throw ScriptError("there is no player yet");
    const auto way = player->IsAutoMoving() ? player->AutoMovePath() : std::span<const Vec3>();
    const Vec3 end = way.empty() ? player->Position() : way.back();
    return {end.x, end.z};
  }
};
REGISTER_AS(HeadsCommand, "script heads");

// look YAW [PITCH] [DISTANCE]: turns the camera; 0 looks from the east, 90 from the north.
struct LookCommand : ScriptCommand {
  Routine Run() override {
    Ref<FreeCamThirdPersonController> view = FreeCamThirdPersonController::OfMainPlayer();
    if (!view) throw ScriptError("there is no player yet");
    view->targetYRotation = view->NormalizeAngle(float(Number(1, view->targetYRotation)));
    view->targetXRotation = float(Number(2, view->targetXRotation));
    view->SetTargetDistance(float(Number(3, view->targetDistance)));
    Callback<bool()> isThere{
        this, [view] { return std::abs(std::remainder(view->targetYRotation - view->realYRotation, 360.0f)) < 0.5f; }};
    co_await WaitFor("the camera has not turned", 10, isThere);
  }
};
REGISTER_AS(LookCommand, "script look");

// watch NAME moves|stands [SECONDS]: waits until a character near the player moves or stands still. Returns its
// position, health, action and mount.
struct WatchCommand : ScriptCommand {
  Routine Run() override {
    size_t verb = 2;  // the name may have spaces
    while (verb < words.size() && words[verb] != "moves" && words[verb] != "stands") ++verb;
    const std::string what = Word(verb, "moves or stands");
    std::string name = Word(1, "the name");
    for (size_t i = 2; i < verb; ++i) name += " " + words[i];
    Callback<bool()> isSo{this, [this, name, wanted = what == "moves"] {
      Ref<BaseEntity> entity = EntityManager::GetEntityByName(name);
      const bool isKnown = last_ != Vec3(0);  // the first position doesn't tell whether it moves
      const bool moves = entity && std::exchange(last_, entity->Position()) != entity->Position() && isKnown;
      still_ = entity && !moves ? still_ + 1 : 0;
      return wanted ? moves : still_ > 30;
    }};
    co_await WaitFor(name + " has not been seen: " + what, Number(verb + 1, 60), isSo);
    const Ref<BaseEntity> who = EntityManager::GetEntityByName(name);
    const auto* player = dynamic_cast<PlayerEntity*>(who.get());
    const Ref<MountEntity> mount = player ? player->GetMountEntity() : nullptr;
    answer.AddNumbers("at", {last_.x, last_.y, last_.z});
    answer.Add("health", who->netObject->Get(prop::HPRatio));
    answer.Add("pose", std::string(NameOf(who->CurMovementMode())));
    answer.Add("mount", mount ? mount->ConfigID() : 0);
  }
  Vec3 last_{0};
  int still_ = 0;  // in frames
};
REGISTER_AS(WatchCommand, "script watch");
