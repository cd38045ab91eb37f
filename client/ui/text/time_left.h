#pragma once  // To show a text that counts down to a time of the server, or up from one: ShowTimeLeft, ShowTimePassed
#include <functional>

#include "net/server_time_manager.h"
#include "platform/text/text.h"
#include "ui/widgets/widget_of.h"

// Texts that count down to a time of the game server, or up from one. Say it once, wherever the text is filled:
//
//   ShowTimeLeft(ui.time, end);                                        01:02:03, and 00:00:00 when it is over
//   ShowTimeLeft(ui.time, end, ActivityTime);                          2 d 3 h 4 min 5 s, then that it has ended
//   ShowTimeLeft(ui.exit, end, {.form = TimeForm::Seconds, .text = "stringui_71", .onOver = {this, &WinPanel::Leave}});
//   ShowTimeLeft(ui.exit, ServerTimeIn(20), ...);                      20 seconds from now
//   ShowTimePassed(ui.waiting, start, {.form = TimeForm::Minutes});    00:07, 00:08 ...
//
// It goes on by itself, while the panel is closed too and when the server's clock is corrected, until something
// else is written into the text or the text is gone. So a cell of a list needs no more than this; give it an `over`,
// since a time may pass before the cell is filled, and then onOver does not come.
enum class TimeForm {
  Clock,  // 01:02:03, also beyond a day: 49:00:05
  Minutes,  // 62:05
  Seconds,  // 59
  Units,  // 1 h 2 min 3 s
  UnitsAbove0,  // 1 h 3 s, where there are no minutes
  Parts,  // days, hours, minutes and seconds, each with a place of its own in the text
};

struct TimeLook {
  TimeForm form = TimeForm::Clock;
  std::string text = {};  // a key of the language packs, or a text with places as "({0})"; none: the time alone
  std::string over = {};  // what stands there afterwards, a key too; none: the form with 0
  bool ticks = false;  // 3, 2, 1, and over; else what is left is cut: 2, 1, 0
  bool goesOn = false;  // below 0
  Callback<void()> onOver = {};  // once, when the time comes; not when it had passed already
  std::function<std::string(int64_t seconds)> write = {};  // for a form that only one screen has
};
inline const TimeLook ActivityTime{
    .form = TimeForm::Parts, .text = "activity_Cumulative_04", .over = "system_91000062", .ticks = true};

// Times as the server sends them: UTC milliseconds since 1970, or a date in its own zone.
void ShowTimeLeft(WidgetOf<Text> text, int64_t end, const TimeLook& look = {});
void ShowTimeLeft(WidgetOf<Text> text, DateTime end, const TimeLook& look = {});
void ShowTimePassed(WidgetOf<Text> text, int64_t start, const TimeLook& look = {});
void ShowTimeLeft(WidgetOf<Text> text, int seconds, const TimeLook& look = {}) = delete;  // ServerTimeIn(seconds)
void StopTime(WidgetOf<Text> text);  // what it shows stays, and onOver does not come

int64_t ServerMidnight();  // the next one: when what goes so many times a day begins anew
inline int64_t ServerTimeIn(double seconds) { return ServerTimeManager::GetServerTime() + int64_t(seconds * 1000); }
