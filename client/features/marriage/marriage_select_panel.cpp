#include "ui/pages/tab_host.h"

// The screen of a couple, a tab for each of what they share. Opened with the name of a page, it begins there; with a
// name that it doesn't know, with none.
class MarriageSelectPanel : public TabHost {
  PAGE(info_tab, MarriageMainPanel);
  PAGE(heartlock_tab, HeartLockPanel);
  PAGE(box_tab, LoveTreasureBoxPanel);
  PAGE(baby_tab, FairyChildrenPanel);
  PAGE(clone_tab, LoveCounterpartPanel);

  void OnStart() override {
    const auto [wanted] = Given<std::string>();
    const auto pages = {&info_tab, &heartlock_tab, &box_tab, &baby_tab, &clone_tab};
    if (wanted.empty() || std::ranges::any_of(pages, [&](Page* page) { return page->panels.front() == wanted; }))
      TabHost::OnStart();
  }
};
REGISTER(MarriageSelectPanel);
