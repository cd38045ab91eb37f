// Commands for fingers and keys, and for what the player sees.
#include "base/nearest.h"
#include "core/ask.h"
#include "core/start/state_controller_manager.h"
#include "core/texts/language.h"
#include "devtools/script/command.h"
#include "devtools/script/on_screen.h"
#include "entity/players/player_entity.h"
#include "entity/registry/entity_manager.h"
#include "net/net_object_manager.h"
#include "platform/assets/level.h"
#include "platform/draw/camera.h"
#include "platform/draw/device.h"
#include "platform/input/input.h"
#include "platform/widgets/describe.h"
#include "platform/widgets/pointer.h"
#include "play/input/ui_touch_input.h"
#include "play/maps/map_points.h"
#include "things/things.h"
#include "ui/panels/panel_manager.h"
#include "ui/panels/ui_base.h"
#include "ui/widgets/areas.h"
#include "world/scene_manager.h"

namespace {
struct Finger {  // a finger that a command leaves on the screen
  int id;
  Vec2 at;
};
std::vector<Finger> fingers;
Vec2 lastTap{0};
// Works also during the update, when there are no panels yet.
Vec2 ScreenSize() { return {GraphicsDevice::Current().Width(), GraphicsDevice::Current().Height()}; }

Finger& Put(int id, Vec2 at) {
  std::erase_if(fingers, [&](const Finger& finger) { return finger.id == id; });
  lastTap = at;
  Input::Finger(id, Input::Phase::Down, at.x, at.y);
  return fingers.emplace_back(id, at);
}
Finger& Held(int id) {
  for (Finger& finger : fingers)
    if (finger.id == id) return finger;
  throw ScriptError("finger " + std::to_string(id) + " is not on the screen");
}
void Lift(int id) {
  Vec2 at = Held(id).at;
  Input::Finger(id, Input::Phase::Up, at.x, at.y);
  std::erase_if(fingers, [&](const Finger& finger) { return finger.id == id; });
}
constexpr int first = 1;
}  // namespace

struct PointerCommand : ScriptCommand {
 protected:
  // Returns the middle of "PANEL PATH" when a finger can reach it and it doesn't move. The path may contain spaces.
  Routine Aim() {
    Word(1, "the panel");
    std::string obstacle;
    Callback<bool()> rests{this, [this, &obstacle] {
      const Vec2 before = aim_;
      try {
        aim_ = Middle();
        obstacle = words[1] + " does not rest";
        return glm::distance(before, aim_) < 1;
      } catch (const ScriptError& error) {
        obstacle = error.what();
        return false;
      }
    }};
    try {
      co_await WaitFor("", 10, rests);
    } catch (const ScriptError&) { throw ScriptError(obstacle); }
  }
  Vec2 aim_{-1};
  virtual std::string PathAfterPanel() const { return words.size() > 2 ? Rest(2) : "."; }
  // Taps after a short pause, like players, because the screen may change in the meantime.
  Routine Tap() {
    constexpr int looking = 12;  // in frames
    co_await Aim();
    for (int frame = 0; frame < looking; ++frame) co_await NextFrame();
    co_await Aim();
    Put(first, aim_);
    co_await NextFrame();
    Lift(first);
    co_await NextFrame();
  }

 private:
  Vec2 Middle() const {
    Ref<Node> panel = FindOpenPanel(words[1]);
    const std::string path = PathAfterPanel();
    WidgetNote note = DescribeWidget(FindIn(panel, path));
    if (!note.obstacle.empty()) throw ScriptError(path + " is " + note.obstacle);
    return note.Middle();
  }
};

struct ClickCommand : PointerCommand {
  Routine Run() override { co_await Tap(); }
};
REGISTER_AS(ClickCommand, "script click");

struct TapCommand : ScriptCommand {
  Routine Run() override {
    const bool isSeen = words.size() > 2 && words[1] == "on";
    const Vec2 at = isSeen ? WhatIsSeen() : Vec2(Number(1, lastTap.x), Number(2, lastTap.y));
    answer.AddNumbers("at", {at.x, at.y});
    const Vec2 screen = ScreenSize();
    if (at.x < 0 || at.y < 0 || at.x > screen.x || at.y > screen.y)
      throw ScriptError("this point is outside the screen");
    Put(first, at);
    co_await NextFrame();
    Lift(first);
    co_await NextFrame();
  }
  // Returns the place of words in quotes, of a character, or of a point in the world. The last two may also be on an
  // open map.
  Vec2 WhatIsSeen() const {
    const std::string what = Rest(2);
    if (what.size() > 2 && what.front() == '"' && what.back() == '"')
      return PlaceOfWords(std::string_view(what).substr(1, what.size() - 2));
    Ref<PlayerEntity> player = EntityManager::MainPlayer();
    if (!player || !Camera::Main()) throw ScriptError("there is no player yet");
    const bool isPlace = words.size() == 4 && ToNumber<double>(words[3]);
    const Vec3 place = isPlace ? Vec3(Number(2, 0), player->Position().y, Number(3, 0)) : PlaceOf(what);
    if (const Ref<Node> map = IsShown("MapPanel") ? FindPanel("MapPanel")->Find(pictureOfTheScene) : nullptr;
        map && map->IsActive()) {
      const MapPoints points(NetObjectManager::Scene()->ConfigID());
      return Vec2(PanelManager::uiCamera()->WorldToScreen(map->ToWorld(points.WorldPosTranslateToMapPoint(place))));
    }
    const Vec2 at(Camera::Main()->WorldToScreen(place + Vec3(0, isPlace ? 0 : 1, 0)));
    const Ref<Node> cover = Pointers::At(at), receiver = Pointers::Receiver(cover, PointerKind::Click);
    if (cover && !(receiver && receiver->Get<UITouchInput>()))
      throw ScriptError(what + " is covered by " + PathTo(*cover));
    return at;
  }
  static constexpr const char* pictureOfTheScene = "branching/worldmap/Image/map_1/icon";
  static Vec3 PlaceOf(const std::string& name) {
    Ref<BaseEntity> somebody = EntityManager::GetEntityByName(name);
    if (!somebody)
      somebody = EntityManager::FindEntity<BaseEntity>([&](BaseEntity& entity) {
        return GameItemUtil::GetLanguage(Format("name_{0}", {entity.ConfigID()})) == name;
      });
    if (!somebody) throw ScriptError("there is no character " + name + " here");
    return somebody->Position();
  }
};
REGISTER_AS(TapCommand, "script tap");

struct PressCommand : PointerCommand {
  Routine Run() override {
    co_await Aim();
    Put(FingerNumber(), aim_);
    co_await NextFrame();
  }
  // The last word may be the number of the finger.
  bool NamesFinger() const {
    return words.size() > 3 && words.back().find_first_not_of("0123456789") == std::string::npos;
  }
  int FingerNumber() const { return NamesFinger() ? ParseInt(words.back()) : first; }
  std::string PathAfterPanel() const override {
    std::string path = PointerCommand::PathAfterPanel();
    return NamesFinger() ? std::string(Trim(path.substr(0, path.rfind(' ')))) : path;
  }
};
REGISTER_AS(PressCommand, "script press");

// Distances are the same on every screen, because its height always counts as 720.
struct MoveCommand : ScriptCommand {
  Routine Run() override {
    Finger& finger = Held(int(Number(3, first)));
    finger.at += Vec2(Number(1, 0), Number(2, 0)) * (ScreenSize().y / 720);
    Input::Finger(finger.id, Input::Phase::Move, finger.at.x, finger.at.y);
    co_await NextFrame();
  }
};
REGISTER_AS(MoveCommand, "script move");

struct ReleaseCommand : ScriptCommand {
  Routine Run() override {
    Lift(int(Number(1, first)));
    co_await NextFrame();
  }
};
REGISTER_AS(ReleaseCommand, "script release");

struct TypeCommand : PointerCommand {
  Routine Run() override {
    Word(3, "the text");
    co_await Tap();
    const std::string text = Rest(3);
    const bool isQuoted = text.size() > 1 && text.starts_with('"') && text.ends_with('"');
    Input::Text(isQuoted ? text.substr(1, text.size() - 2) : text);
    co_await NextFrame();
  }
  std::string PathAfterPanel() const override { return words[2]; }
};
REGISTER_AS(TypeCommand, "script type");

struct KeyCommand : ScriptCommand {
  Routine Run() override {
    std::string key = Rest(1);
    Input::Key(key, true);
    co_await NextFrame();
    Input::Key(key, false);
    co_await NextFrame();
  }
};
REGISTER_AS(KeyCommand, "script key");

// ---- reading the screen

struct ShowCommand : ScriptCommand {
  Routine Run() override {
    std::vector<ScriptAnswer> widgets;
    for (const WidgetNote& note : DescribeWidgets(FindOpenPanel(Word(1, "the panel")))) {
      if (IsClear(*note.node)) continue;
      ScriptAnswer& widget = widgets.emplace_back();
      widget.Add("path", note.path);
      widget.Add("kind", note.kind);
      if (!note.text.empty()) widget.Add("text", note.text);
      if (!note.value.empty()) widget.Add("value", note.value);
      widget.AddNumbers("area", {note.area.x, note.area.y, note.area.width, note.area.height});
    }
    answer.AddList("widgets", widgets);
    co_return;
  }
};
REGISTER_AS(ShowCommand, "script show");

static void ExpectProperty(const std::string& name) {
  std::vector<std::string> known;  // known after login
  for (const QXPropertyEntry& property : NetObjectManager::Instance()->names.Properties())
    known.push_back(property.PropName);
  if (!known.empty() && !std::ranges::count(known, name))
    throw ScriptError("there is no property " + name + OrNearest(name, known));
}

struct WaitCommand : ScriptCommand {
  Routine Run() override {
    std::string what = Word(1, "what to wait for"), name = Word(2, "its name"), failure;
    Callback<bool()> isSo;  // must exist before the pause, see the note in base/routine.h
    if (what == "panel") {
      if (PanelManager::Existing()) ExpectPanel(name);  // before the login, the panels aren't known
      failure = name + " has not opened";
      isSo = {this, [name] { return IsShown(name); }};
    } else if (what == "closed") {
      failure = name + " has not closed";
      isSo = {this, [name] { return !IsShown(name); }};
    } else if (what == "scene") {
      failure = name + " has not loaded";
      isSo = {this, [name, scene = ToNumber<int>(name)] {
        return scene ? SceneManager::enteredScene() == *scene : Levels::IsLoaded(name);
      }};
    } else if (what == "text" || what == "gone") {  // any text that a player can read now
      const bool wanted = what == "text";
      name = Rest(2);
      if (const size_t last = name.rfind(' '); !wanted && last != name.npos && ToNumber<int>(name.substr(last + 1)))
        if (!IsReadable(name) && EndsAText(name.substr(0, last)))
          throw ScriptError('"' + name.substr(0, last) +
              "\" can still be read. \"wait gone\" takes no seconds. A text that ends in a number needs quotes");
      if (name.size() > 2 && name.find('"', 1) == name.size() - 1) name = name.substr(1, name.size() - 2);
      failure = '"' + name + (wanted ? "\" has not appeared" : "\" has not disappeared");
      isSo = {this, [name, wanted] { return IsReadable(name) == wanted; }};
    } else if (what == "picture") {
      failure = "the picture " + (name = Rest(2)) + " has not appeared";
      isSo = {this, [name] { return IsPictured(name); }};
    } else if (what == "shown" || what == "hidden") {  // a node of an open panel, such as a red point
      const std::string path = (Word(3, "the path"), Rest(3));
      const bool wanted = what == "shown";
      failure = Format(wanted ? "{0} of {1} has not been shown" : "{0} of {1} has not been hidden", {path, name});
      isSo = {this,
          [name, path, wanted] { return IsShown(name) && FindIn(FindOpenPanel(name), path)->IsActive() == wanted; }};
    } else if (what == "prop") {  // a property of the player, as the server has it
      const std::string value = Word(3, "its value");
      ExpectProperty(name);
      failure = name + " has not become " + value;
      isSo = {this, [name, value] { return MainPlayer() && MainPlayer()->GetProp(name).ToString() == value; }};
    } else if (what == "rows") {  // the rows of a record of the player
      const int count = int(Number(3, 1));
      failure = Format("{0} does not have {1} rows", {name, count});
      isSo = {this, [name, count] { return MainPlayer() && MainPlayer()->GetRecordRowNum(name) == count; }};
    } else if (what == "item") {  // the amount of an item or currency
      const int64_t count = int64_t(Number(3, 1));
      failure = Format("the player does not have {0} of {1}", {count, name});
      isSo = {
          this, [thing = ToNumber<int>(name).value_or(0), count] { return MainPlayer() && CountOf(thing) == count; }};
    } else if (what == "state") {
      failure = "the game is not in the state " + name;
      std::optional<StateEnum> state = ValueOf<StateEnum>(name);
      if (!state) throw ScriptError("there is no state " + name);
      isSo = {this, [state] { return StateControllerManager::IsIn(*state); }};
    } else {
      throw ScriptError("you can't wait for " + what + ". tests/play/README.md lists what you can wait for");
    }
    const bool hasValue = what == "prop" || what == "rows" || what == "item";
    const bool endsInWords =
        what == "text" || what == "gone" || what == "picture" || what == "shown" || what == "hidden";
    std::string error;
    // What is so from the beginning is so after the last command, too: the server answers within these frames, and what was
    // typed leaves its field.
    constexpr int patience = 6;
    for (int frame = 0; (hasValue || what == "text") && isSo() && frame < patience; ++frame) co_await NextFrame();
    try {
      co_await WaitFor(failure, endsInWords ? 30 : Number(hasValue ? 4 : 3, 30), isSo);
    } catch (const ScriptError& late) { error = late.what(); }
    if (!error.empty() && what == "text" && !isSo())
      if (const auto offers = AskPanel<std::string>("CityPromptUIPanel", "Offers"); !offers.empty())
        error += "; these offers wait, one after the other: " + offers;
    if (!error.empty() && MainPlayer() && (what == "rows" || what == "prop"))
      error += what == "rows" ? "; it has " + std::to_string(MainPlayer()->GetRecordRowNum(name))
                              : "; it is \"" + MainPlayer()->GetProp(name).ToString() + "\"";
    if (!error.empty() && MainPlayer() && what == "item")
      error += "; there are " + std::to_string(CountOf(ToNumber<int>(name).value_or(0)));
    if (!error.empty()) throw ScriptError(error);
    co_await NextFrame();  // panels need a frame to arrange their widgets
  }
};
REGISTER_AS(WaitCommand, "script wait");
