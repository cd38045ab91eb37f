#include "kits/instances/clone_timers.h"

#include "kits/instances/clone_text.h"
#include "play/state/scene_data_manager.h"
#include "tables/rules.h"
#include "ui/text/time_left.h"

namespace {
Ref<RuleCfg> TimerOf(int execute) {
  const Ref<RuleCfg>& event = SceneDataManager::CloneRule();
  Ref<RuleCfg> timer = event ? event->RecursiveFindChildByExecute(execute) : nullptr;
  return timer && timer->NodeName == "op_timer" ? timer : nullptr;
}
TimerRun RunOf(const RuleCfg& timer, const Timers& row) { return {ParseInt(timer.GetProp("interval")), row.start}; }

struct Shown {
  std::string format, place, panel;  // "Panel/place", or none
  bool beats = false;
};
std::optional<Shown> Read(const RuleCfg& text) {
  const auto parts = Split(text.GetProp("text"), ',');
  if (parts.size() < 2 || parts[1].empty() || (parts.size() == 3 && parts[2].empty())) return std::nullopt;
  return Shown{GameItemUtil::GetLanguage(parts[0]), std::string(parts[1]),
      parts.size() == 3 ? std::string(parts[2]) : "", text.GetProp("effect") == "1"};
}

// Its numbers of the scene are filled in anew each second.
std::string Write(const std::string& format, std::initializer_list<Variant> time) {
  CloneText followed;
  return Format(FillCloneText(format, followed, true), time);
}

Ref<Node> PlaceIn(const std::string& panelAndPath) {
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
  beating_.clear();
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
  const std::string longFormat = texts.size() > 1 ? minutes->format : "";
  const int64_t end = RunOf(*timer, row).End();
  Ref<Node> own = panel_.node->Find(minutes->place), other = minutes->panel.empty() ? nullptr : PlaceIn(minutes->panel);
  if (own) own->SetActive(minutes->panel.empty());
  if (end <= ServerTimeManager::GetServerTime()) {
    if (own) own->SetActive(false);
    return;
  }
  auto write = [shortFormat = seconds->format, longFormat](int64_t left) {
    return left > 59 ? Write(longFormat, {left / 60, left % 60}) : Write(shortFormat, {left});
  };
  for (auto& place : {own, other})
    if (Ref<Text> text = place ? WidgetOn<Text>(place) : nullptr) {
      ShowTimeLeft(
          text, end, {.onOver = {place.get(), [node = place.get()] { node->SetActive(false); }}, .write = write});
    }
  if (own && minutes->beats) beating_.push_back({own, end});
}

void CloneTimers::Update() {
  for (auto& [place, end] : beating_) {
    const int64_t left = end - ServerTimeManager::GetServerTime();
    if (Ref<Node> node = place.Get())
      node->SetLocalScale(Vec3(left > 0 ? std::max(2.0f, float(left % 1000) / 250) : 1));
  }
  std::erase_if(beating_, [](auto& one) { return one.end <= ServerTimeManager::GetServerTime(); });
}
