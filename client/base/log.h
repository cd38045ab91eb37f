#pragma once
#include <exception>
#include <functional>
#include <string>
#include <string_view>

// The log of the whole program: one line for each message, on standard error. Any thread may write.
enum class LogLevel { Information, Warning, Error, Exception };

void LogInfo(std::string_view text);
void LogWarning(std::string_view text);
void LogError(std::string_view text);
void LogException(std::string_view text);

// How many warnings and errors were logged since the last reset, and the last text of each.
struct LogCounts {
  int warnings = 0, errors = 0;  // exceptions count as errors
  std::string lastWarning, lastError;
};
LogCounts CountedLogs();
void ResetLogCounts();

// Logs a text only the first time. For errors that repeat in every frame or every cell.
void LogErrorOnce(std::string_view text);

// Also passes each message to `listener`, such as a console or a test, on the thread that logs. Pass an empty function
// to end this.
void SetLogListener(std::function<void(LogLevel, std::string_view)> listener);

void SetLogSilent(bool silent);  // writes nothing to standard error, for tests that provoke thousands of errors

// Runs one step. An exception is logged and not passed on.
template <class Step>
void Guarded(Step&& step) {
  try {
    step();
  } catch (const std::exception& error) { LogException(error.what()); }
}

// The same for a step that belongs to an object. Logs only its first failure, with the object's class and node.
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
