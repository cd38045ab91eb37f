#pragma once  // To name what was running when the program crashes or hangs: WatchedStep
#include <atomic>
#include <string>
#include <string_view>

// One step of a thread, such as a frame of the game or an answer of the server. If the program crashes in it, standard
// error gets its name and the functions that led there, see CallPath. The same happens after ten seconds, and after a
// minute the program ends. Only processor time of this thread counts, so a busy computer or a debugger changes nothing.
//
//   const WatchedStep step("SewPiece (sandbox/answers/quilts.cpp:14)");
//
// With steps inside steps, the time is that of the outermost and the name that of the innermost.
class WatchedStep {
 public:
  explicit WatchedStep(std::string_view name);  // `name` must live as long as the step
  ~WatchedStep();
  WatchedStep(const WatchedStep&) = delete;
  static std::string_view Latest();  // the name of the innermost step of this thread

  static std::string script;  // the line of a script that is being played
  static std::atomic<int> patience;  // milliseconds
  static std::atomic<int> turns;     // how often the name is told before the program ends

 private:
  const std::string_view name_;
  const WatchedStep* const outer_;
};
