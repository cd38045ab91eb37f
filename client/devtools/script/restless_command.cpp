#include <algorithm>
#include <cmath>
#include <filesystem>
#include <fstream>
#include <map>
#include <set>

#include "base/clock.h"
#include "base/log.h"
#include "base/text.h"
#include "behaviour/links/hyperlink_manager.h"
#include "core/texts/language.h"
#include "devtools/check/seen_texts.h"
#include "devtools/script/command.h"
#include "devtools/script/on_screen.h"
#include "net/net_object_manager.h"
#include "net/server_answers.h"
#include "platform/device/files.h"
#include "platform/device/random.h"
#include "platform/text/input_field.h"
#include "platform/widgets/describe.h"
#include "platform/widgets/pointer.h"
#include "platform/widgets/unmeant_taps.h"
#include "ui/items/things.h"
#include "ui/panels/panel_manager.h"
#include "world/scene_manager.h"

// restless SEED MINUTES FILE LINES [PANELS...]: for so many minutes of the game a player opens screens and taps, drags and
// types at random, while the line is slow or breaks, the purse is full or empty, and the server changes him. After each
// step the log is clean, nobody has paid what no screen said, and the bags are the server's. The same seed does the same;
// FILE is a script of all steps. LINES is a folder: the script PANEL.txt anywhere in it goes before that panel, see `tour`.
class RestlessCommand : public ScriptCommand {
 public:
  Routine Run() override {
    dice_ = Random(uint32_t(Number(1, 1)));
    const double end = FrameClock::RealNow() + 60 * Number(2, 5);
    file_ = Word(3, "the file for its steps");
    for (auto& file : std::filesystem::recursive_directory_iterator(Word(4, "the folder of the scripts")))
      if (file.path().extension() == ".txt") scripts_[file.path().stem().string()] = file.path().string();
    for (const ClassInfo* info : ClassesOf(typeid(UIBase)))
      if (info->type != &typeid(UIBase) && (words.size() <= 5 || std::ranges::find(words.begin() + 5, words.end(), info->name) != words.end())) panels_.emplace_back(info->name);
    for (const char* outside : {"LoadingPanel", "LoginPanel", "CreateRolePanel", "ChooseRolePanel"}) std::erase(panels_, outside);
    if (panels_.empty() || !MainPlayer()) throw ScriptError("there is nothing to play with");
    name_ = MainPlayer()->GetPropString("Name");
    for (const Ref<UIBase>& panel : PanelManager::OpenPanels()) usual_.insert(panel->node->name);

    std::ofstream(file_) << "# Goes after: login " << name_ << "\n";
    while (FrameClock::RealNow() < end && faults_.size() < 10) co_await Visit(Any(panels_));
    int reached = 0;
    std::string missed;
    for (auto& [button, times] : buttons_) times > 0 ? void(++reached) : void(missed += "\n" + button);
    answer.Add("screens", int(visited_.size()));
    answer.Add("buttons", reached);
    answer.Add("spent", spent_);
    answer.Add("neverTapped", missed);
    std::string all;
    for (const std::string& fault : faults_) all += "\n" + fault;
    if (!all.empty()) throw ScriptError(all + "\nplayed again by " + file_);
  }

 private:
  using Purse = std::map<int, int64_t>;  // by currency
  static Purse CountPurse() {
    Purse purse;
    for (auto& [currency, row] : ConfigManager::Get<CapitalCfgLoader>()->GetData()) purse[currency] = CountOf(-currency);
    return purse;
  }

  // All numbers that he can read now: "1,200", "2.5 × 10,000".
  static std::set<int64_t> Numbers() {
    std::set<int64_t> numbers;
    const std::string many = GameItemUtil::GetLanguage("stringui_82");
    for (const SeenText& seen : SeenTexts([](const Text&) { return true; })) {
      const std::string text = seen.text->Caption();
      for (size_t at = 0; at < text.size(); ++at) {
        if (!std::isdigit(uint8_t(text[at]))) continue;
        const size_t end = std::min(text.find_first_not_of("0123456789.,", at), text.size());
        const double number = ParseDouble(ReplaceAll(text.substr(at, end - at), ",", ""));
        numbers.insert(std::llround(text.compare(end, many.size(), many) == 0 ? number * 10'000 : number));
        at = end;
      }
    }
    return numbers;
  }

  template <class T> const T& Any(const std::vector<T>& list) { return list[size_t(dice_.Int(0, int(list.size())))]; }
  bool Chance(int percent) { return dice_.Int(0, 100) < percent; }

  Routine Visit(std::string panel) {
    co_await ComeBack();
    HyperlinkManager::EndHyperlink(), HyperlinkManager::ClearData();
    if (Chance(30)) co_await Play(Change());
    const std::string script = scripts_.contains(panel) ? Files::Read(scripts_[panel]) : "";
    for (std::string_view line : Split(script, '\n'))
      if (!Trim(line).empty() && !line.starts_with('#')) co_await Play(std::string(Trim(line)));
    if (!PanelManager::IsOpen(panel)) co_await Play("open " + panel);
    if (PanelManager::IsOpen(panel)) visited_.insert(panel);
    for (int steps = dice_.Int(4, 16); steps > 0 && faults_.size() < 10; --steps) {
      co_await Play("frames " + std::to_string(dice_.Int(1, 30)));
      const std::string line = Choose();
      if (line.empty()) break;
      const Purse before = CountPurse();
      const std::set<int64_t> prices = Numbers();
      const LogCounts log = CountedLogs();
      co_await Play(line);
      if (line.starts_with("click") && Chance(15)) co_await Play(line);  // a double tap
      if (line.starts_with("press")) {
        const int x = dice_.Int(-200, 201), y = dice_.Int(-200, 201);
        co_await Play("move " + std::to_string(x) + " " + std::to_string(y));
        co_await Play("release");
      }
      co_await Judge(line, before, prices, log);
    }
    co_await ComeBack();
    for (const Ref<UIBase>& open : std::vector(PanelManager::OpenPanels()))
      if (open && !usual_.contains(open->node->name)) co_await Play("close " + std::string(open->node->name));
  }

  // A line that can't be played is none: what it meant has gone meanwhile.
  Routine Play(std::string line) {
    const auto length = std::filesystem::file_size(file_);
    std::ofstream(file_, std::ios::app) << line << "\n";
    bool failed = false;
    try {
      co_await RunScriptLine(line);
    } catch (const ScriptError&) {
      failed = true;
    }
    if (failed) std::filesystem::resize_file(file_, length);
  }

  // What the server does to him.
  std::string Change() {
    const std::vector<std::string> changes{
        "delay 0", "delay 400", "delay 0", "set SilverCoin 0", "set SilverCoin 1000000", "set BindGold 0", "set BindGold 100000",
        "set Level " + std::to_string(dice_.Int(1, 130)), "open all", "item 20210001 5", "item 20210033 20", "drop"};
    return "server " + Any(changes);
  }

  // A tap, a drag or a text, somewhere on the topmost screens.
  std::string Choose() {
    std::vector<std::string> lines;
    for (const Ref<UIBase>& panel : PanelManager::OpenPanels()) {
      if (!panel || !panel->node->IsActive()) continue;
      const std::string name = panel->node->name;
      const bool asksToLeave = name == "CommonMessagePanel" && IsReadable(GameItemUtil::GetLanguage("GameExit"));
      for (const WidgetNote& widget : DescribeWidgets(panel->node)) {
        if (widget.path.empty() || widget.path.find(' ') != widget.path.npos || asksToLeave) continue;
        const bool isButton = Pointers::Receiver(widget.node, PointerKind::Click) == widget.node;
        if (isButton) buttons_.try_emplace(name + " " + widget.path, 0);
        if (!widget.obstacle.empty() || UnmeantTaps::Ignores(widget.node, widget.Middle())) continue;
        const bool isField = bool(widget.node->Get<InputField>());
        if (isField) lines.push_back("type " + name + " " + widget.path + " " + Any(texts_));
        else if (isButton) lines.push_back((Chance(8) ? "press " : "click ") + name + " " + widget.path);
      }
      if (asksToLeave) return "close " + name;
    }
    if (lines.empty()) return "";
    std::vector<std::string> fresh;  // what he hasn't tapped yet comes first, more often than not
    for (const std::string& line : lines) if (buttons_[line.substr(line.find(' ') + 1)] == 0) fresh.push_back(line);
    const std::string& line = fresh.empty() || Chance(30) ? Any(lines) : Any(fresh);
    if (!line.starts_with("type")) ++buttons_[line.substr(line.find(' ') + 1)];
    return line;
  }

  // ---- what has to be so after each step

  Routine Judge(std::string line, Purse before, std::set<int64_t> prices, LogCounts log) {
    const int request = ServerAnswers::Expect();
    for (int frames = 0; frames < 600 && !ServerAnswers::HaveCome(request); ++frames) co_await NextFrame();
    for (int frames = 0; frames < 3; ++frames) co_await NextFrame();
    const LogCounts now = CountedLogs();
    if (now.errors > log.errors) faults_.push_back(line + ": error in the log: " + now.lastError);
    if (now.warnings > log.warnings) faults_.push_back(line + ": warning in the log: " + now.lastWarning);
    co_await ComeBack();
    prices.merge(Numbers());
    for (auto& [currency, count] : CountPurse()) {
      const int64_t paid = before[currency] - count;
      if (paid <= 0) continue;
      ++spent_;
      if (!prices.contains(paid)) faults_.push_back(line + Format(": {0} of currency {1} were paid, and no screen said so", {paid, currency}));
    }
    std::string wrong;
    try {
      co_await RunScriptLine("bags");
    } catch (const ScriptError& error) {
      wrong = error.what();
    }
    if (!wrong.empty()) faults_.push_back(line + ": " + wrong);
  }

  // Into the world again, whatever has led out of it.
  Routine ComeBack() {
    if (IsShown("LoadingPanel")) co_await Play("wait closed LoadingPanel 60");
    if (!NetworkManager::Connected() && !IsShown("CommonMessagePanel")) co_await Play("wait panel CommonMessagePanel 20");  // whether he wants to try again
    if (!NetworkManager::Connected() && IsShown("CommonMessagePanel")) co_await Play("click CommonMessagePanel Yes1Btn"), co_await Play("wait closed LoadingPanel 60");
    if (SceneManager::enteredScene() == 0 || !MainPlayer()) co_await Play("login " + name_), co_await Play("settle");
  }

  Random dice_{1};
  std::string file_, name_;
  std::map<std::string, std::string> scripts_;  // by panel
  std::vector<std::string> panels_, faults_;
  std::set<std::string> usual_, visited_;       // usual are those of the world itself
  std::map<std::string, int> buttons_;          // how often he has tapped each
  int spent_ = 0;                               // times
  const std::vector<std::string> texts_{"7", "0", "-1", "99999999999", "Li", "今晚去山谷打狼", "<size=90>{0}</size>", "a b;c,d|e"};
};
REGISTER_AS(RestlessCommand, "script restless");
