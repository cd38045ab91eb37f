#pragma once  // To let a crash, or a step that never ends, say what was under way: WatchedStep
#include <atomic>
#include <string>
#include <string_view>

// One step of a thread: a frame of the game, an answer of the server. When the program crashes in it, standard error
// has its name and the functions that have led there, see CallPath. The same when it has taken ten seconds; after a
// minute the program ends. These are seconds in which a processor worked for this thread: a busy machine, a debugger
// and whatever it waits for take none.
//
//   const WatchedStep step("SewPiece (sandbox/answers/quilts.cpp:14)");
//
// The time is that of the outermost step, the name that of the innermost.
class WatchedStep {
 public:
  explicit WatchedStep(std::string_view name);  // which stays as long
  ~WatchedStep();
  WatchedStep(const WatchedStep&) = delete;
  static std::string_view Latest();  // the name of what is under way in this thread

  static std::string script;  // the line that a script plays, for as long as that takes
  static std::atomic<int> patience;  // milliseconds
  static std::atomic<int> turns;     // so often it is told; then the program ends

 private:
  const std::string_view name_;
  const WatchedStep* const outer_;
};
