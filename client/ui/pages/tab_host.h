#pragma once  // To have tabs that each show a panel of their own: TabHost; over one list, tab "Today" select=ShowShop(101) in the sheet does
#include "ui/panels/ui_base.h"

class TabHost;

// A tab, and the panels that it shows.
class Page {
 public:
  Page(TabHost* host, const char* tab, const char* panels);

  Ref<TriggerListener> tab;
  std::vector<std::string> panels;  // several books stand beside one another, all else over them
  std::vector<Variant> arguments;  // for them, whenever the tab opens them

 private:
  friend class TabHost;
  const char* name_;
};
#define PAGE(tab, ...) \
  Page tab { this, #tab, #__VA_ARGS__ }

// The button that closes the screen, and the panel of each tab. In its sheet: "Close: as=closeBtn".
struct WayOut {
  WayOut(TabHost* host, const char* button);
};
#define WAY_OUT(button) \
  WayOut button { this, #button }

// What holds the tabs: their radio group, which closes the panels of all of them when it finishes, or a node whose
// children they are, in the order of the pages. In its sheet: "Tabs: as=tabGroup".
struct TabsIn {
  TabsIn(TabHost* host, const char* kind, const char* widget);
  Widget widget;
  Ref<Node> node;
};
#define TABS(Kind, widget) \
  TabsIn widget { this, #Kind, #widget }

// A screen with tabs, each of which shows a panel of its own as a page. The screen only names them:
//
//   class ForgeSelectPanel : public TabHost {
//     TABS(TriggerListenerGroup, tabGroup);
//     PAGE(temper_tab, TemperPanel);           // the widget of the tab, and the panel that it shows
//     PAGE(worn_tab, WornPanel, SatchelPanel); // two beside each other
//     WAY_OUT(closeBtn);
//   };
//   REGISTER(ForgeSelectPanel);
//
//   OpenPanel("ForgeSelectPanel", UILAYER::NORMAL, {"TemperPanel"});  // on that page
//
// A page is a panel like any other, with a "book" for its sheet: its frame is hidden while it stands in this one.
// Without a name the first tab opens, with one that no tab has none. A screen that is opened with more says in its
// OnStart what becomes of that: what pages get are their `arguments`. Red points light up as their tables say.
// Pages close with the screen. Who overrides a step of the panel's life calls the one here, too.
class TabHost : public UIBase {
 public:
  // As if its tab had been tapped. A panel without a tab becomes a page as well: so screens do it whose tabs are the
  // cells of a list.
  void ShowPage(const std::string& panel, const PooledList& args = {});
  // Another panel in the place of one that is shown; false when that isn't. The next tab begins with its own again.
  bool Exchange(const std::string& page, const std::string& with) { return ExchangeFor(page, with, {}); }
  // the same; the other panel gets these arguments
  bool ExchangeFor(const std::string& page, const std::string& with, const PooledList& args);
  const std::vector<std::string>& Shown() const { return shown_; }
  static Ref<TabHost> Around(std::string_view page);  // the screen that shows it now, if any

 protected:
  // What becomes of a page when another is chosen. A hidden one comes back as it was, unless it is given something.
  enum class Left { Closed, Hidden, HiddenAndBegunAnew, Destroyed };
  Left left = Left::Closed;
  bool opensAny = false;  // opened with a name that no tab has, it shows that panel as a page; else none
  bool takesOneName = false;  // opened with more than a name, it begins with the first tab
  Ref<Node> row;  // where tabs are that have no names, when the sheet sets it as a field; known before Init
  const char* home = nullptr;  // the node that the tabs stand in by their names, in sheets that list no widgets
  bool handsOn = false;  // opened with a name and one value more, it hands that to the page

  void Init() override;
  void OnStart() override;
  void OnClose() override { ClosePages(); }
  void Destroy() override { ClosePages(); }
  void Open(const std::vector<std::string>& panels, const PooledList& args);  // the tabs stay as they are
  void ChooseTab(const Ref<Node>& tab);  // for sheets that only tell of its click
  Page* Find(std::string_view panel) const;  // none: it has no tab
  void ClosePages();
  void FinishPages();  // closes the panel of each tab, also one that something else has opened
  void OnEnable() override { TurnPages(true); }
  void OnDisable() override { TurnPages(false); }

 private:
  friend class Page;
  friend struct WayOut;
  friend struct TabsIn;
  void Leave(const std::string& panel);
  bool Hides() const { return left == Left::Hidden || left == Left::HiddenAndBegunAnew; }
  void Place(const std::string& panel);
  void TurnPages(bool on);

  std::vector<Page*> pages_;  // members of the screen's class
  const char* wayOut_ = nullptr;
  TabsIn* tabs_ = nullptr;
  Ref<TriggerListenerGroup> group_;
  std::vector<std::string> shown_, opened_;
  Ref<QuickVarList> wish_;  // what ShowPage hands to the page
};
