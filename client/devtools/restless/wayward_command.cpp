#include <filesystem>

#include "base/clock.h"
#include "base/join.h"
#include "base/text.h"
#include "core/config/panel_tables.h"
#include "devtools/restless/diary.h"
#include "devtools/script/command.h"
#include "devtools/script/on_screen.h"
#include "devtools/script/story_taps.h"
#include "entity/plates/model_top_panel.h"
#include "entity/players/player_entity.h"
#include "entity/registry/entity_manager.h"
#include "entity/relations/rule_utils.h"
#include "platform/device/files.h"
#include "platform/device/random.h"
#include "platform/draw/camera.h"
#include "platform/draw/png.h"
#include "platform/nav/navigation.h"
#include "platform/widgets/pointer.h"
#include "platform/widgets/unmeant_taps.h"
#include "play/input/joy_stick_ctr.h"
#include "play/input/ui_touch_input.h"
#include "scenes/scene_ground.h"
#include "services/tasks/task_book.h"
#include "services/tasks/task_flow.h"
#include "services/tasks/task_texts.h"
#include "services/wish.h"
#include "tables/event_rules.h"
#include "tables/maps.h"
#include "tables/npcs.h"
#include "ui/buttons/trigger_listener.h"
#include "ui/panels/main_panels.h"
#include "ui/panels/panel_manager.h"
#include "world/scene_manager.h"

// wayward SEED MINUTES FOLDER: for so many minutes of the game a player follows the story by taps, or for a while an
// errand, and turns away from it again and again: by a tap on the ground, on somebody, on the map, on another region
// or on another task, or with the stick; often just after something has begun or ended, has put itself on, in the last
// step before he arrives somewhere, or after a fall or a lost line. Now and then his finger meets a sign that stands
// over the ground. For ten seconds he then does what was meant last, and nothing else: nobody leads him on to a talk,
// to another place or into another region, nor makes him fight by himself. Whoever did so before goes on with it
// there. The same seed does the same. FOLDER, in the one for temporary files, gets:
//   steps.txt     the script that does all of it again; each fault tells at which line it came
//   found_1.txt   the same for each fault, from the last tap on the story on; other beasts may stand there then
//   found_1.png   what he saw
class WaywardCommand : public ScriptCommand {
 public:
  Routine Run() override {
    dice_ = Random(uint32_t(Number(1, 1)));
    const double end = FrameClock::RealNow() + 60 * Number(2, 5);
    const std::string name = Word(3, "the folder for what he writes");
    folder_ = (std::filesystem::temp_directory_path() / name).string();
    if (!MainPlayer()) throw ScriptError("there is nobody to play with");
    diary_.Begin(folder_, MainPlayer()->GetPropString("Name"));
    last_ = FrameClock::Frame();
    while (FrameClock::RealNow() < end && found_.size() < enough) {
      co_await Follow();
      co_await TurnAway();
    }
    answer.Add("turns", turns_);
    answer.Add("level", MainPlayer() ? MainPlayer()->GetPropInt("Level") : 0);
    answer.Add("task", MainPlayer() ? StoryTaps::Task() : 0);
    if (!found_.empty()) throw ScriptError(Joined(found_, "\n") + "\nsee " + folder_);
  }

 private:
  static Ref<PlayerEntity> Player() { return EntityManager::MainPlayer(); }
  bool Chance(int percent) { return dice_.Int(0, 100) < percent; }

  // ---- he follows the story

  Routine Follow() {
    const double due = FrameClock::RealNow() + (Chance(50) ? dice_.Int(0, 5) : dice_.Int(5, 30)),
                 latest = due + (Chance(30) ? 0 : 15);
    int inVain = 0, idle = 0;
    if (Chance(25) || StoryTaps::Task() == 0) story_.TakeUp(AnyErrand());
    for (std::string before = Situation();;) {
      error_.clear();
      const std::vector<std::string> lines = story_.Next();
      idle = lines.empty() && GameItemUtil::IsAnyWindowOpen() ? idle + 1 : 0;
      if (idle > 6) co_await Play("key AC Back");  // an errand has opened it
      for (const std::string& line : lines) {
        WriteWait();
        if (line.starts_with("click CityTaskUIPanel")) diary_.BeginVisit(Stage());
        co_await Play(line);
        if (!error_.empty()) break;
      }
      const std::string error = error_;
      for (const std::string& line : StoryTaps::WayOutOf(error)) co_await Play(line);
      inVain = error.empty() ? 0 : inVain + 1;
      if (inVain > 0) story_.TakeUp(0);
      if (inVain > patience) throw ScriptError("the story doesn't go on: " + error + "\n" + Joined(found_, "\n"));
      for (int frame = 0; frame < 15; ++frame) {
        co_await NextFrame();
        const std::string now = Situation();
        const bool hasChanged = std::exchange(before, now) != now;
        if (FrameClock::RealNow() < due || (!hasChanged && FrameClock::RealNow() < latest)) continue;
        for (int wait = Chance(30) ? 0 : dice_.Int(0, 45); wait > 0; --wait) co_await NextFrame();
        co_return;
      }
    }
  }

  // What begins or ends: whoever turns away just then may be carried on all the same.
  static std::string Situation() {
    const Ref<PlayerEntity> player = Player();
    if (!player || !MainPlayer()) return "";
    const auto number = [](const char* property) { return MainPlayer()->GetPropInt(property); };
    std::string now = Format("{0} {1} {2} {3} {4} {5}", {SceneManager::enteredScene(), int(player->CurMovementMode()),
        player->IsDead(), player->HasSmart(), number("Level"), number("FightState")});
    for (auto& [id, task] : TaskBook::All())
      now += Format(" {0}:{1}:{2}", {id, task.Status(), task.taskTarget ? task.taskTarget->cur_schedule : 0});
    for (const Ref<UIBase>& panel : PanelManager::OpenPanels()) if (panel) now += " " + std::string(panel->node->name);
    return now;
  }
  // Where the short script begins.
  static std::vector<std::string> Stage() {
    const Vec3 at = Player() ? Player()->Position() : Vec3(0);
    const int scene = SceneManager::enteredScene();
    return {Format("server story over {0}", {StoryTaps::Task()}),
        Format("server set Level {0}", {MainPlayer()->GetPropInt("Level")}), Format("server scene {0}", {scene}),
        Format("wait scene {0}", {scene}), Format("server task {0} accept", {StoryTaps::Task()}), "settle",
        Format("server put {0} {1}", {at.x, at.z})};
  }

  // ---- and turns away from it

  struct Turn {
    std::string what;
    std::vector<std::string> lines;  // the last one tells what he means
    std::optional<Vec3> goal;        // none: where he is then
    std::optional<Vec2> tapped;
    float near = 2;                  // metres
    int speaker = 0, task = 0, region = 0;
    bool isOnMap = false;
    std::vector<std::string> after;
    bool isHeeded = false;  // from now on nobody speaks to him
    bool IsOnWorld() const { return speaker == 0 && task == 0 && region == 0 && !isOnMap; }
  };

  Routine Choose(std::optional<Turn>& turn) {
    for (int frames = 0; frames < 90 && !turn; ++frames) {  // as soon as he can, while a window or a film is open
      const int kind = dice_.Int(0, 100);
      turn = kind < 57 ? ToGround()
          : kind < 72  ? BySteering()
          : kind < 82  ? ToMap()
          : kind < 86  ? ToRegion()
          : kind < 93  ? ToSomebody()
                       : ToTask();
      if (!turn) co_await NextFrame();
    }
  }
  // He thinks better of it at once.
  Routine Hesitate() {
    std::optional<Turn> turn;
    co_await Choose(turn);
    if (!turn || turn->region != 0) co_return;  // a door that he has taken leads him on
    for (const std::string& line : turn->lines) {
      co_await Play(line);
      if (!error_.empty()) co_return;
    }
    for (const std::string& line : turn->after) co_await Play(line);
    for (int wait = dice_.Int(0, 40); wait > 0; --wait) co_await NextFrame();
  }
  Routine TurnAway() {
    if (Chance(6)) co_await Play(Chance(50) ? "away" : "server kill me");
    if (Chance(25)) co_await Hesitate();
    if (Chance(35)) co_await ComeNear();
    std::optional<Turn> turn;
    co_await Choose(turn);
    if (!turn) co_return;
    const Wish wish = Wish::Latest();
    Vec3 led{0};  // where to, until now
    for (const std::string& line : turn->lines) {
      led = WayEnd();
      co_await Play(line);
      if (!error_.empty()) break;  // it has gone meanwhile
    }
    for (int frames = 0; frames < 300 && error_.empty() && !IsIn(turn->region); ++frames) co_await NextFrame();
    if (Player() && turn->tapped && turn->speaker == 0) {  // the view moves with him
      const std::optional<Vec3> before = std::exchange(turn->goal, GroundAt(*turn->tapped));
      if (before && turn->goal) turn->near += Between(*before, *turn->goal);
    }
    if (turn->tapped && error_.empty()) co_await NextFrame();  // it is answered
    turn->isHeeded = turn->IsOnWorld() && !wish.StillMeant();
    const bool hasMet = turn->isHeeded || (!Speaks() && HasMet(*turn));
    const bool isDone = error_.empty() && Player() && hasMet && IsIn(turn->region) &&
        (!turn->tapped || (turn->goal && CanGoTo(*turn->goal))) && !(turn->isOnMap && GoesToMark(*turn->goal, led));
    const Before before = Now();
    for (const std::string& line : turn->after) co_await Play(line);
    turns_ += isDone;
    if (isDone && Chance(30)) co_await MeetSign(*turn, before);
    else if (isDone) co_await Judge(*turn, before);
    if (IsShown("MapPanel")) co_await Play("close MapPanel");
    story_.TurnAway();
  }

  // The last step of a way is the latest moment to turn away.
  Routine ComeNear() {
    constexpr int patience = 240;  // frames
    const float left = float(dice_.Int(3, 10)) / 10;  // metres
    for (int frame = 0; frame < patience && Player(); ++frame) {
      if (WayEnd() != Vec3(0) && Between(Player()->Position(), WayEnd()) <= left) co_return;
      co_await NextFrame();
    }
  }

  // Somebody else, a card, or a window that had been open before a lost line may just have come there.
  static bool HasMet(const Turn& turn) {
    if (!turn.tapped) return true;
    const Ref<BaseEntity> met = EntityManager::PickEntity(*turn.tapped);
    const int who = met && !met->IsMainPlayer() ? met->ConfigID() : 0;
    return ReachesWorld(*turn.tapped) && who == turn.speaker && !GameItemUtil::IsAnyWindowOpen();
  }
  static bool ReachesWorld(Vec2 at) {
    const Ref<Node> top = Pointers::At(at), touched = Pointers::Receiver(top, PointerKind::Click);
    const Ref<JoyStickCtr> field = top ? top->GetAbove<JoyStickCtr>() : nullptr;
    return field ? !field->HidesGround(at) : touched && touched->Get<UITouchInput>();
  }
  // A tap there is for the ground, also when somebody comes a little nearer meanwhile.
  bool IsGround(Vec2 at) const {
    const float step = MainPlayer()->GetPropInt("FightState") == 1 ? 130 : 50;  // pixels
    return std::ranges::all_of(std::array{Vec2(0), Vec2(step, 0), Vec2(-step, 0), Vec2(0, step), Vec2(0, -step)},
        [&](Vec2 aside) { return IsWorld(at + aside) && !EntityManager::PickEntity(at + aside); });
  }
  // Whoever has just tapped may find the ground resting. All other taps count, whatever has gone by itself.
  bool IsWorld(Vec2 at) const {
    constexpr double haste = 1.5;  // seconds
    const Ref<Node> touched = Pointers::Receiver(Pointers::At(at), PointerKind::Click);
    const Ref<ModelTopPanel> marks = PanelManager::GetPanel<ModelTopPanel>("ModelTopPanel");
    const bool rests = FrameClock::RealNow() - tapped_ < haste && UnmeantTaps::IgnoresGround();
    const bool isAtEdge = at.x < 1 || at.y < 1;
    return !isAtEdge && ReachesWorld(at) && !UnmeantTaps::Ignores(touched, at) && !rests &&
        !(marks && marks->MarkedAt(at));
  }
  static std::string TapAt(Vec2 at) { return Format("tap {0} {1}", {int(at.x), int(at.y)}); }
  static std::optional<Vec3> GroundAt(Vec2 at) {
    return SceneGround::SamplePositionByRay(Player()->Position(), Camera::Main()->ScreenRay(at));
  }
  static bool CanGoTo(Vec3 place) {
    NavPath path;
    return Navigation::FindPath(Player()->Position(), place, path) && path.status == NavPath::Status::Complete;
  }

  std::optional<Turn> ToGround() {
    if (!Player() || !Camera::Main()) return {};
    const Vec2 self(Camera::Main()->WorldToScreen(Player()->Position()));
    const int far = Chance(50) ? 120 : 600;  // pixels
    for (int tries = 0; tries < 20; ++tries) {
      const Vec2 at = glm::trunc(self + Vec2(dice_.Int(-far, far), dice_.Int(-far, far)));
      if (!IsGround(at)) continue;
      const auto ground = GroundAt(at);
      if (ground && glm::distance(*ground, Player()->Position()) < 25 && CanGoTo(*ground) && !IsAtAGate(*ground))
        return Turn{.what = "the ground", .lines = {TapAt(at)}, .goal = ground, .tapped = at};
    }
    return {};
  }
  static bool IsAtAGate(Vec3 place) {  // he would choose where it leads
    constexpr int gate = 3;
    constexpr float near = 4;  // metres
    const auto rows = ConfigManager::Get<MapPositionICfgLoader>()->GetConfig(SceneManager::enteredScene());
    if (!rows) return false;
    for (auto& [id, mark] : rows->Entries())
      if (mark.Type == gate && Between(Vec3(mark.posX, 0, mark.posZ), place) < near) return true;
    return false;
  }
  std::optional<Turn> BySteering() {
    if (!IsShown("DualTouchPanel")) return {};
    const float turn = glm::radians(float(dice_.Int(0, 360)));
    const Vec2 way = glm::trunc(60.0f * Vec2(std::cos(turn), std::sin(turn)));
    constexpr const char* throughAGate = "frames 60";  // if he has steered into one
    return Turn{.what = "the stick", .lines = {"press DualTouchPanel joyStick", Format("move {0} {1}", {way.x, way.y}),
        "frames 2"}, .after = {Format("frames {0}", {dice_.Int(2, 60)}), "release", throughAGate}};
  }
  std::optional<Turn> ToMap() {
    constexpr float mark = 12;  // metres: a tap beside somebody's is for him
    if (!Player() || !IsShown("MapNavigationUIPanel")) return {};
    const Vec3 way(dice_.Int(-40, 41), 0, dice_.Int(-40, 41));
    const auto place = Navigation::Nearest(Player()->Position() + way, 5);
    if (!place || !CanGoTo(*place)) return {};
    for (auto& somebody : GameItemUtil::FindNpcPos(SceneManager::enteredScene()))
      if (glm::distance(Vec2(somebody.position.x, somebody.position.z), Vec2(place->x, place->z)) < mark) return {};
    return Turn{.what = "the map", .lines = {"click MapNavigationUIPanel map/m_mapTrigger", "wait panel MapPanel 5",
        "frames 40", Format("tap on {0} {1}", {place->x, place->z})}, .goal = place, .near = mark,
        .isOnMap = true, .after = {"frames 5", "close MapPanel"}};
  }
  std::optional<Turn> ToRegion() {
    constexpr int first = 1001, last = 1007;  // those that are open to everybody
    const int region = dice_.Int(first, last + 1);
    if (IsIn(region) || !IsShown("MapNavigationUIPanel")) return {};
    return Turn{.what = "another region", .lines = {"click MapNavigationUIPanel map/m_mapTrigger",
        "wait panel MapPanel 5", "frames 40", "click MapPanel Tabs/world_show", "frames 20",
        Format("click MapPanel worldmap/Image/place_{0}", {region})}, .region = region};
  }
  static bool IsIn(int region) { return region == 0 || (Player() && SceneManager::enteredScene() == region); }
  // A tap on a name is for whoever has it, or for the way out.
  static bool GoesToMark(Vec3 tapped, Vec3 before) {
    constexpr float there = 3;  // metres
    if (!IsShown("MapPanel")) return true;  // for him who stands beside him it closes
    return WayEnd() != before && Between(WayEnd(), tapped) > there;
  }
  static Vec3 WayEnd() {
    const auto way = Player() && Player()->IsAutoMoving() ? Player()->AutoMovePath() : std::span<const Vec3>();
    return way.empty() ? Vec3(0) : way.back();
  }
  std::optional<Turn> ToSomebody() {
    if (!Player() || !Camera::Main()) return {};
    for (auto& [id, entity] : EntityManager::Entities()) {
      const Row<NpcCfg> row = entity->IsPlayer() ? nullptr : FindNpc(entity->ConfigID());
      if (!row || row->Script != "funcnpc" || row->SelectAllow == 1) continue;  // that tap is for the ground,
      if (TaskBook::MarkOf(row->ID)) continue;                                  // and this one for his task
      const Vec2 at(Camera::Main()->WorldToScreen(entity->Position() + Vec3(0, 1, 0)));
      if (!IsWorld(at) || EntityManager::PickEntity(at) != entity || !CanGoTo(entity->Position())) continue;
      return Turn{.what = "somebody", .lines = {TapAt(at)}, .goal = entity->Position(), .tapped = at, .near = 8,
          .speaker = row->ID};
    }
    return {};
  }
  std::optional<Turn> ToTask() {
    if (!IsShown("CityTaskUIPanel")) return {};
    const int task = AnyErrand();
    if (task == 0) return {};
    return Turn{.what = "another task", .lines = {Format("click CityTaskUIPanel \"{0}\"", {TaskTexts::Name(task)})},
        .task = task};
  }

  int AnyErrand() {  // 0: there is only the story
    std::vector<int> all;
    for (auto& [id, task] : TaskBook::All()) if (task.Status() >= 0 && id != StoryTaps::Task()) all.push_back(id);
    return all.empty() ? 0 : all[size_t(dice_.Int(0, int(all.size())))];
  }

  // ---- what he does then

  struct Before {
    int scene = 0, event = 0;
    bool fights = false, isCarried = false;
    Vec3 at{0};            // if he was carried; else where he has stood last
    bool canLand = false;  // there
  };
  static Before Now() {
    const Ref<PlayerEntity> player = Player();
    if (!player) return {};
    const bool isCarried = player->CurMovementMode() == MovementMode::ServerAction;
    const Vec3 at = player->Position(), ground(at.x, RuleUtils::GetTerrainY(at, 100), at.z);
    const bool canLand = Navigation::Nearest(ground, 2).has_value();
    const int event = NetObjectManager::Scene()->GetPropInt("EventID");
    return {SceneManager::enteredScene(), event, player->DoesAlone().tree != 0, isCarried, at, canLand};
  }
  static bool Speaks() {  // or plays what a task has for him
    static constexpr const char* panels[] = {"TaskChatPanel", "TaskReceivePanel", "TaskGamesPanel",
        "TaskThirdGamesPanel", "TaskGamesTextPanel", "TaskCameraPanel"};
    return std::ranges::any_of(panels, [](const char* panel) { return IsShown(panel); });
  }
  static int Speaker() {  // by his config id
    const Ref<UIBase> talk = PanelManager::GetPanel("TaskChatPanel");
    const auto [speaker, line] = talk ? talk->Given<int, int>() : std::tuple(0, 0);
    return speaker;
  }
  static bool IsOfStory(int task) {
    const Row<TaskMainCfg> row = FindTask(task);
    return row && row->Line == int(TaskLineType::TASK_LINE_MAINLINE);
  }
  static float Between(Vec3 one, Vec3 other) { return glm::distance(Vec2(one.x, one.z), Vec2(other.x, other.z)); }

  // His finger also meets a sign that stands over the ground, and he closes what that opens.
  Routine MeetSign(Turn turn, Before before) {
    const std::vector<Ref<UIBase>> open = PanelManager::OpenPanels();
    const std::optional<Vec2> sign = SignOverGround();
    if (sign) co_await Play(TapAt(*sign));
    co_await Judge(turn, before);
    const auto isNew = [&](const Ref<UIBase>& panel) { return panel && !std::ranges::count(open, panel); };
    for (const Ref<UIBase>& panel : std::vector(PanelManager::OpenPanels()))
      if (sign && isNew(panel) && GameItemUtil::IsAnyWindowOpen()) co_await Play("close " + panel->uiName);
  }
  // Between the stick, the skills and the rows at the top.
  std::optional<Vec2> SignOverGround() {
    const Vec2 screen = Camera::Main() ? Camera::Main()->PixelSize() : Vec2(0);
    for (int tries = 0; tries < 40; ++tries) {
      const Vec2 at = glm::trunc(screen * Vec2(dice_.Int(30, 68), dice_.Int(20, 72)) / 100.0f);
      const Ref<Node> touched = Pointers::Receiver(Pointers::At(at), PointerKind::Click);
      const Ref<UIBase> panel = touched ? touched->GetAbove<UIBase>() : nullptr;
      if (panel && !touched->Get<UITouchInput>() && touched->Get<TriggerListener>() &&
          ConfigManager::Get<PreloadPanelCfgLoader>()->isPreloadPanel(panel->uiName))
        return at;
    }
    return {};
  }

  Routine Judge(Turn turn, Before before) {
    constexpr int watched = 300;  // frames
    const bool aims = turn.goal.has_value();
    bool wasThere = false, hasFought = before.fights;
    for (int frame = 1; frame <= watched; ++frame) {
      co_await NextFrame();
      if (!Player() || IsShown("CutscenePanel")) continue;
      if (Player()->IsDead() || (!aims && before.isCarried)) {  // he stays where he wakes, or lands
        turn.goal.reset();
        before = Now();
        continue;
      }
      if (!turn.goal) {
        turn.goal = Player()->Position();
        before.scene = Now().scene;
        before.event = Now().event;
      }
      if (IsShown("PlotCgPanel")) before.fights = true;  // a great beast shows itself: then the fight begins
      constexpr int atOnce = 3;  // frames: his tap and the talk have met
      if (turn.speaker != 0 ? Speaker() == turn.speaker : !turn.isHeeded && Speaks() && frame <= atOnce) co_return;
      const Ref<BaseEntity> who = turn.speaker != 0 ? EntityManager::FindEntityByConfigID(turn.speaker) : nullptr;
      const bool isFollowed = who && (WayEnd() == Vec3(0) || Between(WayEnd(), who->Position()) < turn.near);
      if (isFollowed) turn.goal = who->Position();  // some make their rounds
      if (const Before now = Now(); !now.isCarried) {
        before.isCarried = false;
        before.at = now.at;
      }
      hasFought |= MainPlayer()->GetPropInt("FightState") == 1;
      wasThere |= Between(Player()->Position(), *turn.goal) < turn.near;
      const std::string wrong = WhatIsWrong(turn, before, hasFought, wasThere, frame == watched);
      if (wrong.empty()) continue;
      co_await Find(turn, wrong, frame);
      co_return;
    }
  }
  static std::string WhatIsWrong(const Turn& turn, Before before, bool hasFought, bool wasThere, bool isLast) {
    constexpr float aside = 5, far = 25;  // metres; no beast throws him that far
    const Before now = Now();
    const bool isInEvent = NetObjectManager::Scene()->GetPropInt("EventID") > 0;  // he fights there by himself
    if (turn.task != 0)  // which may only open a page, beside what he does
      return IsOfStory(TaskFlow::State().TaskAtHand()) && !GameItemUtil::IsAnyWindowOpen()
          ? "the story goes on instead"
          : "";
    const bool isSent = turn.isOnMap && wasThere;  // through the gate where he was to go
    const bool isOver = before.event > 0;  // that leads him home
    if (now.scene != before.scene) return isInEvent || isOver || isSent ? "" : "he is led into another region";
    if (Speaker() != turn.speaker && Speaks()) return "a talk begins";
    if (isInEvent) return "";
    if (!before.fights && now.fights) return "he fights by himself";
    const bool landsAtOnce = before.canLand && turn.task == 0;
    const float carried = now.isCarried ? Between(now.at, before.at) : 0;
    if (!before.isCarried && carried > far) return "he flies off";
    if (before.isCarried && landsAtOnce && carried > far / 2) return "he flies on";
    const bool isLed = WayEnd() != Vec3(0);
    if (!now.fights && isLed && Between(WayEnd(), *turn.goal) > turn.near + aside) return "he goes elsewhere";
    if (hasFought || now.isCarried) return "";
    const bool isAway = Between(Player()->Position(), *turn.goal) > turn.near + aside;
    if (wasThere && !isLed && isAway) return "he leaves the place";
    return isLast && !wasThere && !isLed ? "he isn't there" : "";
  }

  Routine Find(Turn turn, std::string wrong, int frame) {
    WriteWait();
    found_.push_back(Format("{0}: {1} after {2} s; task {3}, level {4}; line {5}", {turn.what, wrong, frame / 30,
        StoryTaps::Task(), MainPlayer()->GetPropInt("Level"), diary_.Lines()}));
    const std::string file = diary_.WriteShort(found_.back());
    co_await EndOfFrame();
    Files::Write(file.substr(0, file.size() - 3) + "png", WritePng(*Cameras::TakePicture()));
  }

  // ---- his diary

  // A line that can't be played is none: what it meant has gone meanwhile. `error_` says why.
  Routine Play(std::string line) {
    WriteWait();
    const int begin = FrameClock::Frame();
    diary_.Write(line);
    error_.clear();
    try {
      co_await RunScriptLine(line);
    } catch (const ScriptError& error) {
      error_ = error.what();
    }
    last_ = error_.empty() ? FrameClock::Frame() : begin;
    if (!line.starts_with("frames") && !line.starts_with("wait")) tapped_ = FrameClock::RealNow();
    if (!error_.empty()) diary_.TakeBack(0);
  }
  void WriteWait() {
    const int now = FrameClock::Frame(), waited = now - std::exchange(last_, now);
    if (waited > 0) diary_.Write("frames " + std::to_string(waited));
  }

  static constexpr size_t enough = 25;
  static constexpr int patience = 40;  // taps in vain, one after the other
  Random dice_{1};
  std::string folder_, error_;
  std::vector<std::string> found_;
  StoryTaps story_;
  Diary diary_;
  int last_ = 0, turns_ = 0;
  double tapped_ = 0;
};
REGISTER_AS(WaywardCommand, "script wayward");
