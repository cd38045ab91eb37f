#include "features/finds/hunt_panel.h"
#include "services/open_functions.h"
#include "ui/pages/tab_host.h"
#include "ui/panel.h"

// The window of the treasure hunt: three draws, the shop for treasure coins, and the treasure bag. The rune draw needs
// access to the rune tower. Opened with a page, and for the shop also with its tab:
//
//   OpenPanel("TreasureUIPanel", UILAYER::NORMAL, {"TreasureShopPanel", "2"});
class TreasureUIPanel : public TabHost {
  TABS(Rect, ButtonList);
  PAGE(skill_tab, SkillTreasureHuntPanel);
  PAGE(item_tab, MasterworkTreasureUIPanel);
  PAGE(rune_tab, RuneTreasureUIPanel);
  PAGE(shop_tab, TreasureShopPanel);
  PAGE(shed_tab, TreasureRepositorPanel);

  HANDLER(ClickOptionButton);
  HANDLER(ClosePanel);

  static bool HasRunes(bool tell) { return ButtonControllerManager::IsButtonUnlock("Fuwenta", tell); }

  void Init() override {
    TabHost::Init();
    for (Page* page : {&skill_tab, &item_tab, &rune_tab, &shop_tab, &shed_tab}) {
      if (!page->tab) continue;
      page->tab->mayBeSelected = [isRunes = page == &rune_tab] {
        return !HuntPanel::IsPlayTreasure && (!isRunes || HasRunes(true));
      };
      SetBtnSelect(page->tab, {this, [page] { SetActive({page->tab->node, "select"}, true); }});
      SetButton(page->tab, PointerKind::Deselect, {this, [page] { SetActive({page->tab->node, "select"}, false); }});
    }
  }
  void ClickOptionButton(int, Ref<Node> button) {
    for (const Page* page : {&skill_tab, &item_tab, &rune_tab, &shop_tab, &shed_tab})
      if (page->tab && button->IsBelow(page->tab->node) && !page->tab->Selected() && page->tab->mayBeSelected())
        return ChooseTab(button);
  }
  void ClosePanel() { Close(); }
  void OnCloseEvent() override {
    if (!HuntPanel::IsPlayTreasure) TabHost::OnCloseEvent();
  }
  void OnStart() override {
    if (rune_tab.tab) {
      SetActive({rune_tab.tab->node, "lock"}, !HasRunes(false));
      SetActive({rune_tab.tab->node, "Text"}, HasRunes(false));
    }
    if (HuntPanel::IsPlayTreasure) return;
    const int first = Data().GetString(0) == uiName;  // skips the panel's own name, see TabHost::OnStart
    const std::string page = Data().GetString(first);
    if (page == "RuneTreasureUIPanel" && !HasRunes(true)) return;
    handsOn_ = true;
    TabHost::OnStart();
    if (Data().Count() > first && !Find(page)) ShowPage("SkillTreasureHuntPanel");
  }
};
REGISTER(TreasureUIPanel);
