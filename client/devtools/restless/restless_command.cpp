#include <algorithm>
#include <filesystem>
#include <fstream>
#include <set>

#include "base/clock.h"
#include "base/join.h"
#include "base/log.h"
#include "base/text.h"
#include "behaviour/links/hyperlink_manager.h"
#include "core/texts/language.h"
#include "devtools/check/screen_watch.h"
#include "devtools/restless/diary.h"
#include "devtools/script/command.h"
#include "devtools/script/on_screen.h"
#include "platform/device/files.h"
#include "platform/device/random.h"
#include "platform/draw/camera.h"
#include "platform/draw/png.h"
#include "platform/text/input_field.h"
#include "platform/widgets/describe.h"
#include "platform/widgets/pointer.h"
#include "tables/activities.h"
#include "tables/items.h"
#include "tables/rules.h"
#include "tables/scene_kind.h"
#include "ui/panels/panel_manager.h"
#include "world/scene_manager.h"

// restless SEED MINUTES FOLDER SCRIPTS [PANELS...]: for some minutes, opens screens and taps, drags and types at
// random. Meanwhile the connection is slow or breaks, the player's money changes, and so does the player.
//
// After each step it checks that the server replies, that the log has no errors, and that client and server agree on
// the player and all items. It also checks each payment: the screen must have shown it, it must not happen twice, and
// the player must get something for it. The same SEED repeats the same steps.
//
// SCRIPTS is a folder. A script PANEL.txt anywhere in it runs before that panel opens, see `tour`. FOLDER, inside the
// folder for temporary files, gets:
//   steps.txt     a script that repeats everything
//   found_1.txt   the same for each fault, from the opening of its screen
//   found_1.png   a picture of the fault, if the game runs with --watch
//   report.txt    the screens opened, the buttons pressed or never reached, and the payments
class RestlessCommand : public ScriptCommand {
 public:
  Routine Run() override {
    dice_ = Random(uint32_t(Number(1, 1)));
    const double end = FrameClock::RealNow() + 60 * Number(2, 5);
    folder_ = (std::filesystem::temp_directory_path() / Word(3, "the folder for the results")).string();
    for (auto& file : std::filesystem::recursive_directory_iterator(Word(4, "the folder of the scripts")))
      if (file.path().extension() == ".txt") scripts_[file.path().stem().string()] = file.path().string();
    for (const ClassInfo* info : ClassesOf(typeid(UIBase)))
      if (info->type != &typeid(UIBase) &&
          (words.size() <= 5 || std::ranges::find(words.begin() + 5, words.end(), info->name) != words.end()))
        panels_.emplace_back(info->name);
    for (const char* outside : {"LoadingPanel", "LoginPanel", "CreateRolePanel", "ChooseRolePanel", "GetFactionPanel"})
      std::erase(panels_, outside);
    if (panels_.empty() || !MainPlayer()) throw ScriptError("log in first, and name panels that exist");
    name_ = MainPlayer()->Get(prop::Name);
    diary_.Begin(folder_, name_);
    log_ = CountedLogs();

    std::vector<std::string> next;  // each screen once, then all of them again
    while (FrameClock::RealNow() < end && found_.size() < enough) {
      if (next.empty()) next = panels_;
      const size_t chosen = size_t(dice_.Int(0, int(next.size())));
      const std::string panel = next[chosen];
      next.erase(next.begin() + long(chosen));
      co_await Visit(panel);
    }
    LookForUnreached();
    Report();
    if (!found_.empty()) throw ScriptError(Joined(found_, "\n") + "\nsee " + folder_);
  }

 private:
  template <class T>
  const T& Any(const std::vector<T>& list) {
    return list[size_t(dice_.Int(0, int(list.size())))];
  }
  bool Chance(int percent) { return dice_.Int(0, 100) < percent; }

  Routine Visit(std::string panel) {
    co_await ComeBack();
    diary_.BeginVisit();
    opened_ = panel;
    // The world isn't drawn, because that would take most of the time.
    if (Ref<Camera> world = Camera::Main()) world->cullingMask = Layers(0);
    HyperlinkManager::EndHyperlink();
    HyperlinkManager::ClearData();
    if (IsFBScene() && Chance(40)) co_await Play("server back"), co_await Judge("the way home");
    if (Chance(30)) {
      co_await Play(Change());
      co_await Judge("a change");  // it may lead to another scene, on a slow connection only after a while
    }
    if (Chance(30))
      for (const std::string amount = Chance(20) ? " 0" : " 1000000";
          const char* purse : {"GoldCoin", "BindGoldCoin", "SilverCoin"})
        co_await Play("server set " + (purse + amount));
    const std::string script = scripts_.contains(panel) ? Files::Read(scripts_[panel]) : "";
    for (std::string_view line : Split(script, '\n'))
      if (!Trim(line).empty() && !line.starts_with('#')) co_await Play(std::string(Trim(line)));
    co_await ComeBack();  // the script may have led somewhere else
    if (!PanelManager::IsOpen(panel)) co_await Play("open " + panel);
    if (PanelManager::IsOpen(panel)) visited_.insert(panel);
    co_await Judge("opening " + panel);
    for (int steps = dice_.Int(4, 16); steps > 0 && found_.size() < enough; --steps) {
      const bool changes = Chance(12);
      if (changes) co_await Play(Change());
      co_await Play("frames " + std::to_string(dice_.Int(1, 30)));
      co_await Judge("waiting");
      const std::vector<std::string> lines = Choose();
      if (lines.empty()) break;
      for (const std::string& line : lines) co_await Play(line);
      co_await Judge(lines.front());
    }
    co_await ComeBack();
    for (const Ref<UIBase>& open : std::vector(PanelManager::OpenPanels()))
      if (open && !usual_.contains(open->node->name)) co_await Play("close " + std::string(open->node->name));
    co_await Judge("closing " + panel);
  }

  // Plays a line and records it. Removes it again if it fails, because its target may be gone.
  Routine Play(std::string line) {
    const int begin = FrameClock::Frame();
    diary_.Write(line);
    bool failed = false;
    std::string fault;
    try {
      co_await RunScriptLine(line);
    } catch (const ScriptError&) { failed = true; } catch (const std::exception& error) {
      fault = error.what();
    }
    if (!fault.empty()) Find(line, fault);
    if (failed) diary_.TakeBack(FrameClock::Frame() - begin);
  }

  // Returns a random change by the server, to the player or the connection.
  std::string Change() {
    const std::string level = std::to_string(dice_.Int(1, 131));
    constexpr const char* midnight = "clock 86400";  // a day later, prices and free offers change
    std::vector<std::string> changes{
        "delay 0", "delay 0", "delay 400", "drop", "open all", midnight, "set Level " + level, "set Level " + level};
    constexpr int silver = 3;  // all currencies up to silver, because most things cost those
    for (auto& [currency, row] : ConfigManager::Get<CapitalCfgLoader>()->GetData())
      if (currency <= silver || Chance(15))
        changes.push_back("set " + row.CapitalProp + (Chance(30) ? " 0" : " 1000000"));
    std::vector<int> things;
    for (auto& [thing, row] : ConfigManager::Get<ItemMainCfgLoader>()->GetData()) things.push_back(thing);
    for (const char* count : {" 1", " 1", " 20"}) changes.push_back("item " + std::to_string(Any(things)) + count);
    changes.push_back("take " + std::to_string(dice_.Int(1, 10)) + " 0");
    const auto& activities = ConfigManager::Get<PloyMenuLoader>()->GetData();
    for (const char* what : {"open ", "open ", "close "})
      if (!activities.empty())
        changes.push_back(std::string("activity ") + what + std::to_string(Any(activities)->ActivityId));
    RuleList events = ConfigManager::Get<RuleConfigCfgLoader>()->GetRuleCfgsByScript("Event");
    std::erase_if(events, [](auto& rule) { return rule->GetProp("EventDefine").empty(); });  // keep only real events
    if (Chance(15)) changes = {"event " + Any(events)->GetProp("ID")};
    else if (Chance(30))
      changes = {"clock 3600", "scene 1001", "scene 1002", "mail Hello There -3 250000 20210001 5", "vip 5 1", "team",
          "buff 8330014 20"};
    return "server " + Any(changes);
  }

  // Returns random input on the topmost screens: a tap, a double tap, a drag or a text. May also tap next to them.
  std::vector<std::string> Choose() {
    const Vec2 screen = PanelManager::uiCamera()->PixelSize();
    std::vector<Target> targets;
    for (const Ref<UIBase>& panel : PanelManager::OpenPanels()) {
      if (!panel || !panel->node->IsActive()) continue;
      const std::string name = panel->node->name;
      // keep the game running
      if (name == "CommonMessagePanel" && IsReadable(GameItemUtil::GetLanguage("GameExit"))) return {"close " + name};
      for (const WidgetNote& widget : DescribeWidgets(panel->node)) {
        if (widget.path.empty() || widget.path.find(' ') != widget.path.npos) continue;
        const bool isButton = Pointers::Receiver(widget.node, PointerKind::Click) == widget.node,
                   isField = bool(widget.node->Get<InputField>());
        const bool isDragged = Pointers::Receiver(widget.node, PointerKind::Drag) == widget.node;
        if (!isButton && !isDragged) continue;
        const std::string path = name + " " + widget.path;
        // The background around other widgets.
        const bool isGround = widget.area.width > screen.x / 2 && widget.area.height > screen.y / 2;
        if (isButton && !isGround) buttons_[path].See(widget.obstacle, name, widget.path);
        if (widget.obstacle.empty())
          targets.push_back({path, widget.Middle(), isButton, isField, panel->node->Find(widget.path) == widget.node});
      }
    }
    if (targets.empty()) return {};
    if (Chance(3)) return {"key Escape"};
    if (Chance(3)) {
      const int x = dice_.Int(0, 1280), y = dice_.Int(0, 720);
      return {Format("tap {0} {1}", {x, y})};
    }
    std::vector<Target> fresh;  // buttons not tapped yet are preferred
    for (const Target& target : targets)
      if (target.isButton && buttons_[target.path].tapped == 0) fresh.push_back(target);
    const Target target = fresh.empty() || Chance(30) ? Any(targets) : Any(fresh);
    if (target.isField && target.isFound) return {"type " + target.path + " " + Any(texts_)};
    if (target.isFound && (!target.isButton || Chance(8))) {
      std::vector<std::string> drag{"press " + target.path};
      for (int moves = dice_.Int(1, 4); moves > 0; --moves)
        drag.push_back(Format("move {0} {1}", {dice_.Int(-150, 151), dice_.Int(-150, 151)}));
      drag.push_back("release");
      return drag;
    }
    ++buttons_[target.path].tapped;
    std::vector<std::string> taps{target.isFound ? "click " + target.path : target.Tap()};
    if (Chance(30)) {  // a second tap within a second, like players do when nothing seems to happen
      taps.push_back("frames " + std::to_string(dice_.Int(3, 13)));
      if (Chance(20)) taps.push_back(Format("tap {0} {1}", {dice_.Int(0, 1280), dice_.Int(0, 720)}));
      taps.push_back("frames " + std::to_string(dice_.Int(3, 13)));
      const int most = Chance(50) ? 0 : 40;  // in pixels, in both directions
      const auto beside = [&](float at) { return int(at) + dice_.Int(-most, most + 1); };
      taps.push_back(Format("tap {0} {1}", {beside(target.place.x), beside(target.place.y)}));
    }
    return taps;
  }

  // ---- checks after each step

  Routine Judge(std::string step) {
    constexpr int answer = 15;  // in frames
    for (int frames = 0; frames < answer; ++frames) co_await NextFrame();
    diary_.Write("frames " + std::to_string(answer));
    const std::string seen = Seen(), script = seen.empty() ? "" : Find(step, "on the screen:" + seen);
    if (!script.empty()) {
      co_await EndOfFrame();
      Files::Write(ReplaceAll(script, ".txt", ".png"), WritePng(*Cameras::TakePicture()));
    }
    co_await ComeBack();
    ReadLog(step);
    if (IsShown("FactionShowPanel")) co_return;  // it shows the player in another style
    std::string wrong = "?";
    for (int tries = 0; tries < 2 && !wrong.empty(); ++tries) {  // the first try may fall into a change of scene
      if (tries > 0) co_await ComeBack();
      wrong.clear();
      diary_.Write("bags");
      try {
        co_await RunScriptLine("bags");
      } catch (const ScriptError& error) { wrong = error.what(); }
    }
    if (!wrong.empty()) Find(step, wrong);
    ReadLog(step);  // also the server's log
  }
  void ReadLog(const std::string& step) {
    const LogCounts before = std::exchange(log_, CountedLogs());
    if (log_.errors > before.errors) Find(step, "error in the log: " + log_.lastError);
    if (log_.warnings > before.warnings) Find(step, "warning in the log: " + log_.lastWarning);
  }

  // Returns the faults seen on screens. Ignores what is covered in the open world, because real players don't open
  // these panels there, and texts that this command has typed.
  std::string Seen() const {
    const Ref<ScreenWatch> watch = ScreenWatch::Existing();
    const std::string all = watch ? watch->Found() : "";
    std::string seen;
    for (std::string_view line : Split(all, '\n')) {
      const bool isCovered = line.find(opened_) != line.npos && !line.starts_with("  " + opened_);
      if (!line.empty() && !isCovered && line.find("size=90>") == line.npos) seen += "\n" + std::string(line);
    }
    return seen;
  }
  std::string Find(const std::string& step, const std::string& what) {  // returns the script that repeats it
    // Log lines that are no faults: a wedding without full tables, the page of an ended activity, a finished dash, a
    // shot at a target that isn't there yet, and a tap in the world before it is visible.
    for (const char* line :
        {"相机未准备完毕", "no npc find", "unable to read activity data", "StopMove", "not find target"})
      if (what.find(line) != what.npos) return "";
    if (!known_.insert(what).second) return "";
    found_.push_back(step + ": " + what);
    return diary_.WriteShort(found_.back());
  }

  void LookForUnreached() {
    constexpr int often = 30;
    for (auto& [path, button] : buttons_)
      if (button.seen >= often && button.free == 0 && !button.obstacle.empty())
        found_.push_back(path + ": it could never be tapped, " + button.obstacle);
  }

  void Report() {
    std::vector<std::string> unopened, pressed, missed;
    for (const std::string& panel : panels_)
      if (!visited_.contains(panel)) unopened.push_back(panel);
    for (auto& [path, button] : buttons_)
      if (button.tapped > 0) pressed.push_back(path + ", times: " + std::to_string(button.tapped));
      else missed.push_back(path + (button.free == 0 ? ", " + button.obstacle : ""));
    const std::vector<std::string> opened(visited_.begin(), visited_.end());
    std::ofstream out(folder_ + "/report.txt");
    const std::pair<const char*, const std::vector<std::string>&> lists[] = {{"Found", found_}, {"Opened", opened},
        {"Not opened", unopened}, {"Pressed", pressed}, {"Never pressed", missed}};
    for (auto& [title, lines] : lists)
      out << "== " << title << ": " << lines.size() << "\n" << Joined(lines, "\n") << "\n\n";
    answer.Add("screens", int(opened.size()));
    answer.Add("buttons", int(pressed.size()));
    answer.Add("missed", int(missed.size()));
    answer.Add("report", folder_ + "/report.txt");
  }

  // Brings the player back into the world.
  Routine ComeBack() {
    if (IsShown("LoadingPanel")) co_await Play("wait closed LoadingPanel 60");
    const bool isInWorld = SceneManager::enteredScene() != 0;
    // the question whether to reconnect takes a while to appear
    if (isInWorld && !NetworkManager::Connected() && !IsShown("CommonMessagePanel"))
      co_await Play("wait panel CommonMessagePanel 20");
    if (!NetworkManager::Connected() && IsShown("CommonMessagePanel"))
      for (const char* line : {"click CommonMessagePanel yes", "frames 10", "wait closed ConnectionwWaitPanel 60",
               "wait closed LoadingPanel 60"})
        co_await Play(line);
    if (IsShown("ChooseRolePanel"))
      co_await Play("click ChooseRolePanel enterGame"), co_await Play("wait state WORLD 60");
    if (SceneManager::enteredScene() == 0 || !MainPlayer()) co_await Play("login " + name_), co_await Play("settle");
    if (SceneManager::enteredScene() == 0 || !MainPlayer())
      throw ScriptError(Joined(found_, "\n") + "\nthe player can't return to the world, see " + folder_);
    if (std::exchange(scene_, SceneManager::enteredScene()) == SceneManager::enteredScene()) co_return;
    for (const Ref<UIBase>& panel : PanelManager::OpenPanels()) usual_.insert(panel->node->name);
  }

  struct Target {
    std::string path;  // "PANEL PATH"
    Vec2 place;
    bool isButton, isField;
    bool isFound;  // its path is unique; rows of a list may share one
    std::string Tap() const { return Format("tap {0} {1}", {int(place.x), int(place.y)}); }
  };
  struct Button {
    int seen = 0, free = 0, tapped = 0;  // how often
    std::string obstacle;  // on its own screen
    void See(const std::string& inTheWay, const std::string& panel, const std::string& path) {
      const size_t at = inTheWay.find("/" + panel + "/");
      // a node around it may take its taps
      const bool isOwn = at != inTheWay.npos && !path.starts_with(inTheWay.substr(at + panel.size() + 2));
      seen += inTheWay.empty() || isOwn;
      free += inTheWay.empty();
      if (isOwn) obstacle = inTheWay;
    }
  };
  static constexpr size_t enough = 25;

  Random dice_{1};
  std::string folder_, name_, opened_;
  std::map<std::string, std::string> scripts_;  // by panel
  std::vector<std::string> panels_, found_;
  std::set<std::string> usual_, visited_;  // `usual_` are the panels that open with a scene
  std::set<std::string> known_;
  int scene_ = 0;
  std::map<std::string, Button> buttons_;  // by path
  LogCounts log_;
  Diary diary_;
  const std::vector<std::string> texts_{
      "7", "0", "-1", "99999999999", "Li", "今晚去山谷打狼", "<size=90>{0}</size>", "a b;c,d|e"};
};
REGISTER_AS(RestlessCommand, "script restless");
