#include "base/clock.h"
#include "devtools/script/command.h"
#include "devtools/script/story_taps.h"
#include "net/net_object_manager.h"
#include "records/tasks.h"
#include "tables/tasks.h"

// story QUEST: plays the story like somebody who taps what it asks for, until the player has that quest. Wears and uses
// new items, and hunts while the story needs a higher level.
struct StoryCommand : ScriptCommand {
  static constexpr int patience = 12;  // failed taps in a row

  Routine Run() override {
    const int until = ParseInt(Word(1, "the quest to stop at"));
    if (!FindTask(until)) throw ScriptError("there is no quest " + words[1]);
    int inVain = 0;
    const double end = FrameClock::RealNow() + 3600;
    while (!MainPlayer() || !AcceptedTasks::Has(MainPlayer(), until)) {
      std::string error;
      for (const std::string& line : taps_.Next()) {
        try {
          co_await RunScriptLine(line);
        } catch (const ScriptError& thrown) {
          error = thrown.what();
          break;
        }
      }
      inVain = error.empty() ? 0 : inVain + 1;
      if (inVain > patience) throw ScriptError(error);
      if (FrameClock::RealNow() > end) throw ScriptError("the story has not reached this quest within an hour");
      for (const std::string& line : StoryTaps::WayOutOf(error)) co_await RunScriptLine(line);
      for (int frame = 0; frame < 15; ++frame) co_await NextFrame();
    }
    answer.Add("level", MainPlayer()->Get(prop::Level));
  }

 private:
  StoryTaps taps_;
};
REGISTER_AS(StoryCommand, "script story");
