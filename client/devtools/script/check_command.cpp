#include "base/text.h"
#include "devtools/check/complaints.h"
#include "devtools/script/command.h"
#include "devtools/script/on_screen.h"

// check PANEL: fails with what a player would find wrong on it.
struct CheckCommand : ScriptCommand {
  Routine Run() override {
    const std::string panel = Word(1, "the panel");
    co_await UntilScreensRest();
    std::string all;
    for (const std::string& complaint : Complaints(FindOpenPanel(panel))) all += "\n  " + complaint;
    if (!all.empty()) throw ScriptError(panel + ":" + all);
  }
};
REGISTER_AS(CheckCommand, "script check");
