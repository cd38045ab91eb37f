#include "ui/buttons/locked_functions.h"
#include "ui/openings/tasks.h"
#include "ui/pages/tab_host.h"

// The window for quests: the quest log, bounties and spying. Opened with "Main", "Hunter" or "Spy". A second word after
// "Main" is passed on to the log.
class TaskSelectPanel : public TabHost {
  PAGE(Drama, TaskMainUIPanel);
  PAGE(Hunter, TaskHunterUIPanel);
  PAGE(Spy, SpyTaskPanel);

 public:
  TaskSelectPanel() { home_ = "Select"; }

 private:
  HANDLER(OnClickEvent);  // the close button
  void OnClickEvent() {
    FinishPages();
    Close();
  }

  void Init() override {
    TabHost::Init();
    for (const Page* page : {&Drama, &Hunter, &Spy})
      SetButton(page->tab, PointerKind::Select, {this, [this](int, Ref<Node> tab) {
        for (const Page* each : {&Drama, &Hunter, &Spy})
          if (each->tab) SetActive({each->tab->node, "Image"}, tab->IsBelow(each->tab->node));
      }});
  }
  void OnStart() override {
    ShowLocks(uiName);
    const auto [wanted, part] = Given<SeeTasks>();
    Page& page = wanted == "Hunter" && IsOffered(Hunter) ? Hunter : wanted == "Spy" && IsOffered(Spy) ? Spy : Drama;
    ShowPage(page.panels.front(), {&page == &Drama && wanted == "Main" && !part.empty() ? part : "Main"});
  }
  static bool IsOffered(const Page& page) { return page.tab && page.tab->node->IsActiveSelf(); }
};
REGISTER(TaskSelectPanel);
