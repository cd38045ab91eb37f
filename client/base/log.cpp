#include "base/log.h"

#include <atomic>
#include <cstdio>
#include <mutex>
#include <set>

#include "base/call_path.h"
#include "base/object.h"

namespace {
struct Shared {
  std::mutex lock;
  LogCounts counts;
  std::set<std::string, std::less<>> once;  // texts that do not come again
  bool silent = false;
  std::function<void(LogLevel, std::string_view)> listener;
};
Shared& Log() {
  static Shared& shared = *new Shared;  // never deleted: destructors may still log
  return shared;
}

void Write(LogLevel level, const char* label, std::string_view text) {
  std::function<void(LogLevel, std::string_view)> listener;
  {
    std::scoped_lock hold(Log().lock);
    if (!Log().silent) std::fprintf(stderr, "%s%.*s\n", label, int(text.size()), text.data());
    LogCounts& counts = Log().counts;
    if (level == LogLevel::Warning) {
      ++counts.warnings;
      counts.lastWarning = text;
    }
    if (level >= LogLevel::Error) {
      ++counts.errors;
      counts.lastError = text;
    }
    listener = Log().listener;
  }
  if (listener) listener(level, text);  // outside the lock: it may log itself
}
}  // namespace

void LogInfo(std::string_view text) { Write(LogLevel::Information, "", text); }
void LogWarning(std::string_view text) { Write(LogLevel::Warning, "[warning] ", text); }
void LogError(std::string_view text) { Write(LogLevel::Error, "[error] ", text); }
void LogException(std::string_view text) { Write(LogLevel::Exception, "[exception] ", text); }

static bool IsNew(std::string_view text) {
  constexpr size_t many = 1000;  // a text with a number in it may be new every time
  std::scoped_lock hold(Log().lock);
  if (Log().once.size() > many) Log().once.clear();
  return Log().once.emplace(text).second;
}
void LogErrorOnce(std::string_view text) {
  if (IsNew(text)) LogError(text);
}
void LogFault(const Object& whose, const std::exception& error) {
  const std::string text = whose.Describe() + ": " + error.what();
  if (!IsNew(text)) return;
  LogException(text);
  CallPath::TellOf(error);
}

LogCounts CountedLogs() {
  std::scoped_lock hold(Log().lock);
  return Log().counts;
}
void ResetLogCounts() {
  std::scoped_lock hold(Log().lock);
  Log().counts = {};
  Log().once.clear();
}
void SetLogSilent(bool silent) {
  std::scoped_lock hold(Log().lock);
  Log().silent = silent;
}
void SetLogListener(std::function<void(LogLevel, std::string_view)> listener) {
  std::scoped_lock hold(Log().lock);
  Log().listener = std::move(listener);
}
