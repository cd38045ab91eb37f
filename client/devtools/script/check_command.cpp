#include "base/text.h"
#include "devtools/check/complaints.h"
#include "devtools/check/greatest_values.h"
#include "devtools/check/longest_texts.h"
#include "devtools/script/command.h"
#include "devtools/script/on_screen.h"
#include "platform/text/text.h"
#include "ui/panels/ui_base.h"

// check PANEL [names|values]: fails if a player would see faults on the panel. "names" tests with the longest possible
// names and numbers, "values" with a player who has everything.
struct CheckCommand : ScriptCommand {
  Routine Run() override {
    const std::string panel = Word(1, "the panel");
    co_await UntilScreensRest();
    if (words.size() > 2 && words[2] == "names") {
      answer.Add("names", int(ShowLongestTexts(FindOpenPanel(panel)).size()));
      co_await UntilScreensRest();
    }
    std::optional<GreatestValues> values;
    if (words.size() > 2 && words[2] == "values") {
      values.emplace();
      co_await UntilScreensRest();
    }
    std::string all;
    if (const auto open = GetPanel(panel).As<UIBase>(); open && open->nocshape)
      all += "\n  no class is registered under its name: none of it works";
    if (IsUnseen(FindOpenPanel(panel))) all += "\n  isn't visible, because other panels hide it";
    for (const std::string& complaint : Complaints(FindOpenPanel(panel))) all += "\n  " + complaint;
    if (!all.empty()) throw ScriptError(panel + ":" + all);
  }
};
REGISTER_AS(CheckCommand, "script check");
