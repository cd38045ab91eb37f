#pragma once  // To name what was running when the program crashes or hangs: WatchedStep
#include <atomic>
#include <string>
#include <string_view>

// One step of a thread, such as a frame of the game or a request on the server. If the program crashes during the step,
// or the step takes ten seconds, standard error gets its name and the running functions, see CallPath. After a minute
// the program ends. Only processor time of this thread counts, so a busy computer or a debugger changes nothing.
//
//   const WatchedStep step("SewPiece (sandbox/answers/quilts.cpp:14)");
//
// If steps are nested, the time of the outermost one counts, and the innermost one is named.
class WatchedStep {
 public:
  explicit WatchedStep(std::string_view name);  // `name` must live as long as the step
  ~WatchedStep();
  WatchedStep(const WatchedStep&) = delete;
  static std::string_view Latest();  // the name of the innermost step of this thread

  static std::string script;  // the line of a script that is being played
  static std::atomic<int> patience;  // milliseconds
  static std::atomic<int> turns;  // the program ends after so many times `patience`

 private:
  const std::string_view name_;
  const WatchedStep* const outer_;
};
