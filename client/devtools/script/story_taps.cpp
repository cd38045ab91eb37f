/*
 * Chooses the next script lines for playing the story by looking at the open screens; it runs none
 * of them itself. StoryCommand runs what Next returns, stops at the first line that fails, and
 * then runs what WayOutOf suggests for that error. Next deals with panels that block the way
 * first, then the backpack, and then the quest list. The quest tapped last and the time since
 * which the player rests are kept between calls, so that the same quest isn't tapped again while
 * the player is still busy with it.
 */
#include "devtools/script/story_taps.h"

#include "base/clock.h"
#include "base/text.h"
#include "devtools/script/command.h"
#include "devtools/script/on_screen.h"
#include "entity/players/player_entity.h"
#include "entity/registry/entity_manager.h"
#include "platform/widgets/describe.h"
#include "records/tasks.h"
#include "services/tasks/task_book.h"
#include "services/tasks/task_texts.h"
#include "tables/task_steps.h"
#include "things/things.h"

namespace {
// Pairs a panel with the lines that get past it; an empty list makes Next work them out with
// FromLightToLight. Each move is relative to the one before. On the dial, the first move goes out
// by 120, and ten steps of about 25 then follow a circle of that radius, 12 degrees each and 120
// degrees in all.
struct Screen {
  const char* panel;
  std::vector<std::string> taps;
};
// What to do on the screens that the story opens. The first one that is open counts.
const std::vector<Screen> screens = {
    {"FuhuoPanel", {R"(click FuhuoPanel "Revive at a lantern")", "wait prop Dead 0"}},
    {"CutscenePanel", {"wait closed CutscenePanel 90"}},
    {"TaskThirdGamesPanel", {}},  // done by FromLightToLight
    {"TaskGamesTextPanel",
        {"press TaskGamesTextPanel cover", "move -180 90", "move 360 0", "move 0 -60", "move -360 0", "move 0 -60",
            "move 360 0", "release", "wait closed TaskGamesTextPanel 20"}},
    {"TaskGamesPanel",
        {"press TaskGamesPanel dial", "move 120 0", "move -2.6 24.9", "move -7.8 23.9", "move -12.5 21.7",
            "move -16.8 18.6", "move -20.3 14.7", "move -22.9 10.2", "move -24.5 5.2", "move -25.1 0",
            "move -24.5 -5.2", "move -22.9 -10.2", "release", "wait closed TaskGamesPanel 20"}},
    {"TaskCameraPanel", {R"(click TaskCameraPanel "OK")"}},
    {"TaskRewardsPanel", {"settle", "click TaskRewardsPanel Close"}},
    {"ItemSelectPanel", {"click ItemSelectPanel m_equip[1]", R"(click ItemSelectPanel "Claim")"}},
    {"TaskChoosePanel", {"click TaskChoosePanel 0"}},
    {"TaskChatPanel", {R"(click TaskChatPanel "Skip")"}},
    {"ItemTipsPanel", {R"(click ItemTipsPanel "Use")"}},
    {"EquipContrastPanel", {R"(click EquipContrastPanel "Wear")"}},
    {"FunctionGuidePanel", {R"(click FunctionGuidePanel "Auto-Hunting")"}},
    {"MapPanel", {"settle", "click MapPanel VerticalScrollView[1]/monster", R"(click MapPanel "Auto-hunt")"}},
};

// Draws one stroke through bot1 to bot4 without letting go. The distances come from where the
// widgets are now: middles at (100, 200) and (160, 180) give "move 60 -20".
std::vector<std::string> FromLightToLight(const std::string& panel) {
  std::vector<std::string> taps = {"settle", Format("press {0} games/bot1", {panel})};
  auto placeOf = [&](int light) {
    return DescribeWidget(FindIn(FindOpenPanel(panel), "games/bot" + std::to_string(light))).Middle();
  };
  for (int light = 2; light <= 4; ++light) {
    const Vec2 way = placeOf(light) - placeOf(light - 1);
    taps.push_back(Format("move {0} {1}", {way.x, way.y}));
  }
  taps.insert(taps.end(), {"release", Format("wait closed {0} 20", {panel})});
  return taps;
}
}  // namespace

// Called after each round, also without an error. An empty result means that no remedy is known,
// and the caller simply tries again until more than 12 rounds in a row have failed.
std::vector<std::string> StoryTaps::WayOutOf(const std::string& error) {
  if (error.empty()) return {};
  if (IsShown("ItemTipsPanel"))  // it was the wrong item; a card will offer the right one
    return {"close ItemTipsPanel", "close BackSelectPanel", "frames 300"};
  constexpr std::string_view canvas = "is covered by _UISystem/Canvas/";
  const size_t at = error.find(canvas);  // for example ".../TitleObtainUIPanel/Paper"
  if (at == error.npos) return {};
  // The first part of the remaining path is the covering panel: "TitleObtainUIPanel/Paper" gives
  // "close TitleObtainUIPanel".
  const std::string path = error.substr(at + canvas.size());
  return {"close " + std::string(Split(path, '/').front())};
}

// An empty list means there is nothing to tap yet; the caller counts it as a success, lets 15
// frames pass and asks again. The order of the checks matters, since an open panel can cover what
// the later ones would tap.
std::vector<std::string> StoryTaps::Next() {
  if (IsShown("MapPanel") && !IsReadable("Auto-hunt")) return {"settle", "close MapPanel"};  // another map is open
  for (const Screen& screen : screens)
    if (IsShown(screen.panel)) return screen.taps.empty() ? FromLightToLight(screen.panel) : screen.taps;
  // Everything below reads the player's records, while the screens above can be handled without a
  // player.
  if (!MainPlayer()) return {};
  // An errand goes before the story's quest until the task book no longer has it.
  if (!TaskBook::Find(errand_)) errand_ = 0;
  const int task = errand_ != 0 ? errand_ : Task();
  if (IsShown("BackpackPanel")) {  // to use the item that the quest asks for
    auto step = ConfigManager::Get<TaskDefineCfgLoader>()->GetConfig(task);
    const auto known = TaskBook::Find(task);
    if (!step || !known || known->IsDone()) return {"close BackSelectPanel"};
    // The first of the comma-separated arguments is the item's ID, which also names its cell in
    // the list: "20210001,3" leads to the cell 20210001.
    const int thing = ParseInt(Split(step->Argments, ',').front());
    const std::string path = Format("VerticalScrollView/Content/{0}/photobg", {thing});
    const Ref<Node> place = FindOpenPanel("BackpackPanel")->Find(path);
    const bool isSeen = place && DescribeWidget(place).obstacle.empty();
    // The item is owned but its cell is missing or covered, so the list is dragged by 200 in two
    // moves. The next call looks again and drags further if needed.
    if (!isSeen && CountOf(thing) > 0)
      return {"press BackpackPanel VerticalScrollView", "move 0 20", "move 0 180", "frames 10", "release", "settle"};
    return {"click BackpackPanel " + path};
  }
  if (!IsShown("CityTaskUIPanel")) return FightOn();
  // A different quest is tapped at once. HasRested is asked only about the quest tapped last, and
  // it may restart the rest as a side effect.
  if (task == 0 || (task == tapped_ && !HasRested())) return {};
  tapped_ = task;
  // Counting from the tap gives the player time to set off before the same quest can be tapped
  // again.
  restsSince_ = FrameClock::RealNow();
  return {Format("click CityTaskUIPanel \"{0}\"", {TaskTexts::Name(task)})};
}
// Taps auto-fight if the player has left it during an event.
std::vector<std::string> StoryTaps::FightOn() {
  const Ref<PlayerEntity> player = EntityManager::MainPlayer();
  const int event = NetObjectManager::Scene()->Get(prop::EventID);
  if (tapped_ != 0 || event == 0 || !player || player->IsDead() || !IsShown("DualTouchPanel")) return {};
  tapped_ = event;
  if (player->HasSmart()) return {};
  return {"click DualTouchPanel right/automation"};
}

// Accepted quests go before prepared ones, so a story quest under way wins over one that could be
// taken. Returns 0 if neither list has one.
int StoryTaps::Task() {
  constexpr int story = int(TaskLineType::TASK_LINE_MAINLINE);
  for (const AcceptedTasks& task : AcceptedTasks::Of(MainPlayer()))
    if (task.line == story) return task.task;
  for (const PreparedTasks& task : PreparedTasks::Of(MainPlayer()))
    if (task.line == story) return task.task;
  return 0;
}

bool StoryTaps::HasRested() {  // returns true if the player stands still and nothing happens
  constexpr double rest = 3;
  const Ref<PlayerEntity> player = EntityManager::MainPlayer();
  const bool isBusy =
      !player || player->IsMoving() || MainPlayer()->Get(prop::FightState) == 1 || IsShown("SliderBarPanel");
  // Each call that finds the player busy restarts the count: if the last such call was at 10.0
  // seconds, the result is true only after 13.0.
  if (isBusy) restsSince_ = FrameClock::RealNow();
  return FrameClock::RealNow() - restsSince_ > rest;
}
