/*
 * Runs the countdowns of an instance. Rows of Timers in the scene name an op_timer in the event's
 * rule, from which come the duration and the texts. Show turns such a row into an entry of
 * running_ with its end fixed by the server's clock, and Update, called every frame, rewrites the
 * text when the second changes and drops the entry at the end. ShowAll starts over from the rows,
 * while Show only adds, so calling it twice for a row gives two entries.
 */
#include "kits/instances/clone_timers.h"

#include "kits/instances/clone_text.h"
#include "net/server_time_manager.h"
#include "tables/rules.h"
#include "ui/widgets/shortcuts.h"

namespace {
Ref<RuleCfg> TimerOf(int execute) {
  const Ref<RuleCfg> event = FindRule(NetObjectManager::Scene()->Get(prop::EventID));
  Ref<RuleCfg> timer = event ? event->RecursiveFindChildByExecute(execute) : nullptr;
  // The number in the row may lead to another kind of node, and only an op_timer has the duration
  // and texts that the callers read.
  return timer && timer->NodeName == "op_timer" ? timer : nullptr;
}
TimerRun RunOf(const RuleCfg& timer, const Timers& row) { return {timer.Int("interval"), row.start}; }

struct Shown {
  std::string format, place, panel;  // "Panel/place", or empty
  bool beats = false;
};
std::optional<Shown> Read(const RuleCfg& text) {
  const auto parts = Split(text.GetProp("text"), ',');
  if (parts.size() < 2 || parts[1].empty() || (parts.size() == 3 && parts[2].empty())) return std::nullopt;
  return Shown{GameItemUtil::GetLanguage(parts[0]), std::string(parts[1]),
      parts.size() == 3 ? std::string(parts[2]) : "", text.GetProp("effect") == "1"};
}

// Also replaces the properties of the scene in the text, each second.
std::string Write(const std::string& format, std::initializer_list<Variant> time) {
  // The names gathered here are dropped, since Update writes the text anew each second and needs
  // no listener.
  CloneText followed;
  return Format(FillCloneText(format, followed, true), time);
}

Ref<Node> PlaceIn(const std::string& panelAndPath) {
  // Splits at the first slash only: "Panel/a/b" opens "Panel" and looks for "a/b" in it. Without a
  // slash the panel is opened, but there is no place to write to.
  const size_t slash = panelAndPath.find('/');
  Ref<UIBase> panel = OpenPanel(panelAndPath.substr(0, slash)).As<UIBase>();
  return panel && slash != panelAndPath.npos ? panel->node->Find(panelAndPath.substr(slash + 1)) : nullptr;
}
}  // namespace

std::optional<TimerRun> RunningTimer(std::string_view key) {
  std::optional<TimerRun> run;
  for (const Timers& row : Timers::Of(NetObjectManager::Scene()))
    if (row.key == key)
      if (Ref<RuleCfg> timer = TimerOf(row.execute)) run = RunOf(*timer, row);
  return run;
}

void CloneTimers::ShowAll() {
  running_.clear();
  for (const Timers& row : Timers::Of(NetObjectManager::Scene())) Show(row);
}

void CloneTimers::Show(const Timers& row) {
  const Ref<RuleCfg> timer = TimerOf(row.execute);
  const RuleList raised = timer ? timer->FindChildByExecute("raise") : RuleList();
  if (raised.empty()) return;
  const RuleList texts = raised.front()->RecursiveFindChildByExecute("exe_text");
  if (texts.empty()) return;
  const auto seconds = Read(*texts.front()), minutes = texts.size() > 1 ? Read(*texts[1]) : seconds;
  if (!seconds || !minutes) return;
  Ref<Node> own = panel_.node->Find(minutes->place), other = minutes->panel.empty() ? nullptr : PlaceIn(minutes->panel);
  // The place and panel of the second text count for both texts, or those of the only one. If it
  // names another panel, the own place is hidden and the text appears over there.
  if (own) own->SetActive(minutes->panel.empty());
  // With a single text `minutes` stays empty, so the place is blank until the last minute begins.
  running_.push_back({.own = own,
      .other = other,
      .seconds = seconds->format,
      .minutes = texts.size() > 1 ? minutes->format : "",
      .beats = minutes->beats,
      .end = RunOf(*timer, row).End()});
}

void CloneTimers::Update() {
  const int64_t now = ServerTimeManager::GetServerTime();
  // Goes backwards, so that erasing an entry moves only those already handled.
  for (size_t i = running_.size(); i-- > 0;) {
    Running& timer = running_[i];
    const int64_t left = timer.end - now;
    const Ref<Node> own = timer.own.Get();
    // The scale falls from almost 4 at the start of a second to 2 at its middle and stays there:
    // 750 ms left of it give 3, 400 ms give 2.
    if (own && timer.beats) own->SetLocalScale(Vec3(std::max(2.0f, float(left % 1000) / 250)));
    // The timer ends here once less than a full second is left, so "1" is the last number shown
    // and 0 never appears.
    if (left > 999) {
      // `shown` starts at -1, so the first frame writes in any case; later ones write once a
      // second.
      if (left / 1000 == std::exchange(timer.shown, left / 1000)) continue;
      const std::string text =
          left > 59'999 ? Write(timer.minutes, {left / 60'000, left / 1000 % 60}) : Write(timer.seconds, {left / 1000});
      for (const Ref<Node>& place : {own, timer.other.Get()})
        if (place) SetText(place, text);
    } else {
      if (own) own->SetActive(false);
      running_.erase(running_.begin() + std::ptrdiff_t(i));
      onEnd_();
    }
  }
}
