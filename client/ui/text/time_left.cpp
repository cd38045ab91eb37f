#include "ui/text/time_left.h"

#include <list>

#include "base/log.h"
#include "core/texts/numbers.h"
#include "ui/widgets/shortcuts.h"

namespace {
struct RunningTime {
  Ref<Text> text;
  int64_t time;  // in the server's own time zone if `isDate`
  bool isDate, isUp;
  TimeLook look;
  bool told = false;  // onOver has been called, or isn't needed
  int64_t seconds = -1;  // the displayed value
  std::string written = {};

  int64_t Left() const {
    const int64_t now =
        isDate ? ServerTimeManager::GetCurrDateTime().Milliseconds() : ServerTimeManager::GetServerTime();
    return isUp ? now - time : time - now;
  }
  bool IsOver() const { return !isUp && Left() <= 0; }
  int64_t SecondsNow() const {
    const int64_t left = Left() + (look.ticks ? 999 : 0);
    return (look.goesOn ? left : std::max<int64_t>(left, 0)) / 1000;
  }
  // Returns true if `time` was probably given in seconds by mistake. Read as milliseconds, such times are in the first
  // weeks of 1970. Real times there are whole seconds, because they are offsets from 0 while the start isn't known yet.
  bool IsInSeconds() const { return time > 0 && time % 1000 != 0 && time < ServerTimeManager::GetServerTime() / 500; }
};

std::string Filled(const std::string& text, const std::vector<Variant>& values) {
  if (text.find('{') != text.npos) return GameItemUtil::FormatStringByLanguage(text, values);
  return text.empty() ? values[0].ToString() : GameItemUtil::GetLanguageThenFormat(text, values);
}

std::string Write(const TimeLook& look, int64_t seconds) {
  if (look.write) return look.write(seconds);
  switch (look.form) {
    case TimeForm::Clock: return Filled(look.text, {GameItemUtil::TimeFloatParseString(float(seconds))});
    case TimeForm::Minutes: return Filled(look.text, {Format("{0:D2}:{1:D2}", {seconds / 60, seconds % 60})});
    case TimeForm::Seconds: return Filled(look.text, {seconds});
    case TimeForm::Units: return Filled(look.text, {GameItemUtil::FormatSecondToString(double(seconds))});
    case TimeForm::UnitsAbove0:
      return Filled(look.text, {GameItemUtil::FormatTimeSpanToString(std::chrono::seconds(seconds))});
    case TimeForm::Parts: break;
  }
  return Filled(look.text, {seconds / 86400, seconds / 3600 % 24, seconds / 60 % 60, seconds % 60});
}
}  // namespace

// Checks all running texts every frame, and updates those whose second has changed.
class TimeLeftManager : public ManagerTemplate<TimeLeftManager> {
 public:
  void Run(RunningTime entry) {
    if (!entry.text) return;
    if (entry.IsInSeconds())
      LogErrorOnce(Format("{0} counts to {1}, and times of the server are milliseconds since 1970: ServerTimeIn({1})",
          {entry.text->node->name, entry.time}));
    Stop(entry.text);
    entry.told = entry.IsOver();
    Show(entry);
    running_.push_back(std::move(entry));
  }
  void Stop(const Ref<Text>& text) {  // OnUpdate may just be writing this text, so it removes the entry later
    for (RunningTime& entry : running_)
      if (entry.text == text) entry.text = nullptr;
  }

 private:
  void OnUpdate() override {
    std::vector<Callback<void()>> over;  // called at the end, because they may start or stop other texts
    for (RunningTime& entry : running_) {
      if (!entry.text) continue;
      const bool isOver = entry.IsOver() && !std::exchange(entry.told, true);
      if (!isOver && entry.SecondsNow() == entry.seconds) continue;
      if (entry.text->text.Get() != entry.written) {  // other code has changed the text
        entry.text = nullptr;
        continue;
      }
      Guarded([&] { Show(entry); });
      if (isOver && entry.text) over.push_back(entry.look.onOver);
    }
    std::erase_if(running_, [](const RunningTime& entry) { return !entry.text; });
    for (auto& callback : over) callback.CallGuarded();
  }

  static void Show(RunningTime& entry) {
    const Ref<Text> text = entry.text;
    entry.seconds = entry.SecondsNow();
    const bool saysSo = entry.IsOver() && !entry.look.over.empty();
    text->SetText(saysSo ? GameItemUtil::GetLanguage(entry.look.over) : Write(entry.look, entry.seconds));
    entry.written = text->text;
  }

  std::list<RunningTime> running_;  // writing a text may start another one
};
REGISTER(TimeLeftManager);

static void Run(const Ref<Text>& text, int64_t time, bool isDate, bool isUp, const TimeLook& look) {
  TimeLeftManager::Instance()->Run({.text = text, .time = time, .isDate = isDate, .isUp = isUp, .look = look});
}

void ShowTimeLeft(WidgetOf<Text> text, int64_t end, const TimeLook& look) { Run(text, end, false, false, look); }
void ShowTimeLeft(WidgetOf<Text> text, DateTime end, const TimeLook& look) {
  Run(text, end.Milliseconds(), true, false, look);
}
void ShowTimePassed(WidgetOf<Text> text, int64_t start, const TimeLook& look) { Run(text, start, false, true, look); }
void StopTime(WidgetOf<Text> text) { TimeLeftManager::Instance()->Stop(text); }

std::string DaysAndHours(int64_t seconds) {
  return std::to_string(seconds / 86400) + GameItemUtil::GetLanguage("system_91000063") +
      std::to_string(seconds / 3600 % 24) + GameItemUtil::GetLanguage("system_91000064");
}

int64_t ServerMidnight() {
  constexpr int64_t day = 86'400'000;
  return ServerTimeManager::GetServerTime() + day - int64_t(ServerTimeManager::GetCurrDateTime().OfDay().milliseconds);
}
