#pragma once
#include <exception>
#include <functional>
#include <string>
#include <string_view>

// The log of the whole program: one line a message, on standard error. May be used on any thread.
// Exceptions carry the message of what was thrown.
enum class LogLevel { Information, Warning, Error, Exception };

void LogInfo(std::string_view text);
void LogWarning(std::string_view text);
void LogError(std::string_view text);
void LogException(std::string_view text);

// What has been logged since the last reset: how often, and the latest texts of warnings and worse.
struct LogCounts {
  int warnings = 0, errors = 0;  // exceptions count as errors
  std::string lastWarning, lastError;
};
LogCounts CountedLogs();
void ResetLogCounts();

// A text that has come before is left out: for what goes wrong again and again, every frame or in every cell.
void LogErrorOnce(std::string_view text);

// Whoever wants to read along (a console, a test). Called on the thread that logs; an empty one ends it.
void SetLogListener(std::function<void(LogLevel, std::string_view)> listener);

void SetLogSilent(bool silent);  // nothing on standard error; for whoever provokes errors by the thousand

// Runs one step on its own: an exception ends this step, is logged, and goes no further.
template <class Step>
void Guarded(Step&& step) {
  try {
    step();
  } catch (const std::exception& error) { LogException(error.what()); }
}

// The same for a step of somebody's: the line names his class and node, and comes once, however often he fails.
//
//   Guarded(*cell, [&] { cell->Init(); });
class Object;
void LogFault(const Object& whose, const std::exception& error);
template <class Step>
void Guarded(const Object& whose, Step&& step) {
  try {
    step();
  } catch (const std::exception& error) { LogFault(whose, error); }
}
