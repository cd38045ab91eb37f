#include "records/tasks.h"
#include "services/tasks/task_book.h"
#include "ui/buttons/locked_functions.h"
#include "ui/openings/tasks.h"
#include "ui/pages/tab_host.h"

// All about tasks: the log of the story, bounties, and spying. Opened with "Main", "Hunter" or "Spy"; a word more after
// "Main" is for the log.
class TaskSelectPanel : public TabHost {
  PAGE(Drama, TaskMainUIPanel);
  PAGE(Hunter, TaskHunterUIPanel);
  PAGE(Spy, SpyTaskPanel);

  void OnStart() override {
    ShowLocks(uiName);
    ShowPurses();
    const auto [wanted, part] = Given<SeeTasks>();
    Page& page = wanted == "Hunter" && IsOffered(Hunter) ? Hunter : wanted == "Spy" && IsOffered(Spy) ? Spy : Drama;
    ShowPage(page.panels.front(), {&page == &Drama && wanted == "Main" && !part.empty() ? part : "Main"});
  }
  void Register() override { Listen<TaskLoops>(MainPlayer(), {this, &TaskSelectPanel::ShowPurses}); }
  void ShowPurses() {
    SetActive({Hunter.tab->node, "redPoint"}, TaskBook::HasPurse(TaskLineType::TASK_LINE_BOUNTYLINE));
    SetActive({Spy.tab->node, "redPoint"}, TaskBook::HasPurse(TaskLineType::TASK_LINE_SPY));
  }
  static bool IsOffered(const Page& page) { return page.tab && page.tab->node->IsActiveSelf(); }
};
REGISTER(TaskSelectPanel);
