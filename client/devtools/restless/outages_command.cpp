#include <set>

#include "base/clock.h"
#include "base/text.h"
#include "devtools/check/seen_texts.h"
#include "devtools/script/command.h"
#include "devtools/script/on_screen.h"
#include "ui/panels/panel_manager.h"
#include "world/scene_manager.h"

// outages EVENT SECONDS [WORDS]: the player goes into that event of the server for so long, and wins it. Half way
// through the server hears WORDS, such as `kill me`. Then he goes there again for each moment in which something has
// changed on his screen: his connection is lost just before, and from three seconds after his return on he has to see
// what he saw then. Numbers and what floats in the world don't count. Nobody fights, so that each time brings the same.
class OutagesCommand : public ScriptCommand {
 public:
  Routine Run() override {
    event_ = Word(1, "the event");
    beats_ = int(Number(2, 60)) * 2;
    outside_ = SceneManager::enteredScene();
    co_await Visit(-1);
    stayed_ = seen_;
    std::vector<int> moments;
    for (int at = 1; at < beats_; ++at) {
      auto hasToHear = [at](int words) { return at > words - Absence && at <= words; };
      if (stayed_[size_t(at)] != stayed_[size_t(at - 1)] && !hasToHear(beats_ / 2) && !hasToHear(beats_ - End))
        moments.push_back(at);
    }
    for (int moment : moments) {
      co_await Visit(moment);
      if (const std::string wrong = Compare(); !wrong.empty())
        wrong_ += Format("\naway before {0} s: {1}", {moment / 2.0, wrong});
    }
    answer.Add("moments", int(moments.size()));
    if (!wrong_.empty()) throw ScriptError(wrong_);
  }

 private:
  using Screen = std::set<std::string>;
  static constexpr int Beat = 15;  // frames; the others are beats
  static constexpr int Absence = 10, End = 12, Settles = 6;

  static bool IsInPanel(Ref<Node> node) {
    while (node && !PanelManager::IsOpen(node->name)) node = node->Parent();
    return bool(node);
  }
  static Screen SeeNow() {
    Screen screen{"scene " + std::to_string(SceneManager::enteredScene())};
    for (const Ref<UIBase>& panel : PanelManager::OpenPanels())
      if (panel && panel->node->IsActive()) screen.insert(panel->node->name);
    for (const SeenText& seen : SeenTexts([](const Text& text) { return IsInPanel(text.node); })) {
      if (!seen.IsReadable()) continue;
      std::string text;
      for (char letter : seen.text->Caption())
        if (!isdigit(uint8_t(letter))) text += letter;
        else if (!text.ends_with('#')) text += '#';
      screen.insert("\"" + text + "\"");
    }
    return screen;
  }

  Routine Visit(int lost) {
    seen_.assign(size_t(beats_), {});
    back_ = 0;
    for (const char* line : {"server set Level 60", "server set PlayerExp 0", "server dice 7"})
      co_await RunScriptLine(line);
    co_await RunScriptLine("server event " + event_);
    Callback<bool()> hasCome{
        this, [this] { return SceneManager::enteredScene() != outside_ && !IsShown("LoadingPanel"); }};
    co_await WaitFor("he does not come there", 60, hasCome);
    co_await RunScriptLine("server fight off");
    const int begin = FrameClock::Frame(), middle = beats_ / 2, end = beats_ - End;
    for (int at = 0; at < beats_; ++at) {
      if (at == middle && words.size() > 3) co_await RunScriptLine("server " + Rest(3));
      if (at == end) co_await Try("server event won");
      co_await Try("call DualTouchPanel EndAutoFight");
      if (at == lost) {
        co_await RunScriptLine("away");
        at = back_ = (FrameClock::Frame() - begin) / Beat + 1;
        if (at >= beats_) break;
      }
      co_await RunScriptLine("server dice 7");
      while (FrameClock::Frame() < begin + at * Beat) co_await NextFrame();
      seen_[size_t(at)] = SeeNow();
    }
    co_await RunScriptLine("server back");
    Callback<bool()> isOutside{
        this, [this] { return SceneManager::enteredScene() == outside_ && !IsShown("LoadingPanel"); }};
    co_await WaitFor("he does not come home", 60, isOutside);
    co_await RunScriptLine("settle");
  }

  Routine Try(std::string line) {  // it may be so already
    try {
      co_await RunScriptLine(line);
    } catch (const ScriptError&) {
    }
  }

  // What he saw for two seconds then, and for as long not now; and the other way round.
  std::string Compare() const {
    const std::string outside = "scene " + std::to_string(outside_);  // who comes back reads his result in peace
    for (int at = back_ + Settles; at + 4 < beats_ && !stayed_[size_t(at + 2)].contains(outside); ++at) {
      std::string wrong;
      for (auto& [one, other, what] : {std::tuple(&stayed_, &seen_, " is gone"), {&seen_, &stayed_, " is new"}})
        for (const std::string& text : (*one)[size_t(at)]) {
          auto isThere = [&](const Screen& screen) { return screen.contains(text); };
          if (std::all_of(one->begin() + at - 2, one->begin() + at + 3, isThere) &&
              std::none_of(other->begin() + at - 4, other->begin() + at + 5, isThere))
            wrong += (wrong.empty() ? "" : ", ") + text + what;
        }
      if (!wrong.empty()) return Format("at {0} s ", {at / 2.0}) + wrong;
    }
    return "";
  }

  std::string event_, wrong_;
  int beats_ = 0, outside_ = 0, back_ = 0;
  std::vector<Screen> stayed_, seen_;
};
REGISTER_AS(OutagesCommand, "script outages");
