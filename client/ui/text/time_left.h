#pragma once  // To show a text that counts down to a server time, or up from one: ShowTimeLeft, ShowTimePassed
#include <functional>

#include "net/server_time_manager.h"
#include "platform/text/text.h"
#include "ui/widgets/widget_of.h"

// Texts that count down to a server time, or up from one. One call is enough:
//
//   ShowTimeLeft(ui.time, end);                                        01:02:03, and 00:00:00 at the end
//   ShowTimeLeft(ui.time, end, ActivityTime);                          2 d 3 h 4 min 5 s, then a text that it has ended
//   ShowTimeLeft(ui.exit, end, {.form = TimeForm::Seconds, .text = "stringui_71", .onOver = {this, &WinPanel::Leave}});
//   ShowTimeLeft(ui.exit, ServerTimeIn(20), ...);                      20 seconds from now
//   ShowTimePassed(ui.waiting, start, {.form = TimeForm::Minutes});    00:07, 00:08 ...
//
// The text then updates by itself, also while the panel is closed or when the server's clock is corrected. It stops
// when other code changes the text, or when the text is destroyed. In a cell of a list, set `over`, too: if the time
// has passed before the cell is filled, onOver isn't called.
enum class TimeForm {
  Clock,  // 01:02:03; more than a day is 49:00:05
  Minutes,  // 62:05
  Seconds,  // 59
  Units,  // 1 h 2 min 3 s
  UnitsAbove0,  // 1 h 3 s; leaves out units that are 0
  Parts,  // days, hours, minutes and seconds as four values for the text
};

struct TimeLook {
  TimeForm form = TimeForm::Clock;
  // A key of the language packs, or a text with placeholders such as "({0})"; empty: only the time.
  std::string text = {};
  std::string over = {};  // the key of the text for the end; empty: the form with 0
  bool ticks = false;  // shows 3, 2, 1 and then the end; otherwise it rounds down: 2, 1, 0
  bool goesOn = false;  // continues below 0
  Callback<void()> onOver = {};  // called once at the end, but not if the time had already passed
  std::function<std::string(int64_t seconds)> write = {};  // for a format that only one screen uses
};
inline const TimeLook ActivityTime{
    .form = TimeForm::Parts, .text = "activity_Cumulative_04", .over = "system_91000062", .ticks = true};

// Times are as the server sends them: UTC milliseconds since 1970, or a date in the server's time zone.
void ShowTimeLeft(WidgetOf<Text> text, int64_t end, const TimeLook& look = {});
void ShowTimeLeft(WidgetOf<Text> text, DateTime end, const TimeLook& look = {});
void ShowTimePassed(WidgetOf<Text> text, int64_t start, const TimeLook& look = {});
void ShowTimeLeft(WidgetOf<Text> text, int seconds, const TimeLook& look = {}) = delete;  // use ServerTimeIn(seconds)
void StopTime(WidgetOf<Text> text);  // the text stays as it is, and onOver isn't called

std::string DaysAndHours(int64_t seconds);  // "2 d 3 h", for TimeLook::write
int64_t ServerMidnight();  // the next midnight, when daily limits start again
inline int64_t ServerTimeIn(double seconds) { return ServerTimeManager::GetServerTime() + int64_t(seconds * 1000); }
