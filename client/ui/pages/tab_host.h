#pragma once  // To have tabs that each show a panel of their own: TabHost
// To have tabs over one list: tab "Today" select=ShowShop(101) in the sheet
#include "ui/panels/ui_base.h"

class TabHost;

// A tab, and the panels that it shows.
class Page {
 public:
  Page(TabHost* host, const char* tab, const char* panels);

  Ref<TriggerListener> tab;
  std::vector<std::string> panels;  // panels that are books are side by side, all others above them
  std::vector<Variant> arguments;  // passed to the panels whenever the tab opens them

 private:
  friend class TabHost;
  const char* name_;
};
#define PAGE(tab, ...) \
  Page tab { this, #tab, #__VA_ARGS__ }

// The button that closes the screen and the panels of all tabs. In its sheet: "Close: as=closeBtn".
struct WayOut {
  WayOut(TabHost* host, const char* button);
};
#define WAY_OUT(button) \
  WayOut button { this, #button }

// The widget that holds the tabs: either their radio group, which closes all their panels when it finishes, or a node
// whose children are the tabs, in the order of the pages. In its sheet: "Tabs: as=tabGroup".
struct TabsIn {
  TabsIn(TabHost* host, const char* kind, const char* widget);
  Widget widget;
  Ref<Node> node;
};
#define TABS(Kind, widget) \
  TabsIn widget { this, #Kind, #widget }

// A screen with tabs, each of which shows a panel as a page. The class only lists them:
//
//   class ForgeSelectPanel : public TabHost {
//     TABS(TriggerListenerGroup, tabGroup);
//   PAGE(temper_tab, TemperPanel);           // the widget of the tab, and its panel
//   PAGE(worn_tab, WornPanel, SatchelPanel); // two panels side by side
//     WAY_OUT(closeBtn);
//   };
//   REGISTER(ForgeSelectPanel);
//
//   OpenPanel("ForgeSelectPanel", UILAYER::NORMAL, {"TemperPanel"});  // opens it with that page
//
// A page is a normal panel, with a "book" as its sheet. Its frame is hidden while it is inside this screen.
// Without a name, the first tab opens. With a name that no tab has, no page opens. If a screen takes other arguments,
// its OnStart handles them and sets the `arguments` of its pages. Red points appear as their tables say.
// Pages close with the screen. A class that overrides Init, OnStart or the like must call the function of this class,
// too.
class TabHost : public UIBase {
 public:
  // Opens a page as if the player had tapped its tab. A panel without a tab works, too, for screens whose tabs are the
  // cells of a list.
  void ShowPage(const std::string& panel, const PooledList& args = {});
  // Replaces a page that is shown by another panel. Returns false if `page` isn't shown. The next tap on the tab opens
  // its own panel again.
  bool Exchange(const std::string& page, const std::string& with) { return ExchangeFor(page, with, {}); }
  // Does the same, and passes `args` to the new panel.
  bool ExchangeFor(const std::string& page, const std::string& with, const PooledList& args);
  const std::vector<std::string>& Shown() const { return shown_; }
  static Ref<TabHost> Around(std::string_view page);  // the screen that shows `page` now, if any

 protected:
  // What happens to a page when the player chooses another. A hidden page comes back as it was, unless it gets
  // arguments.
  enum class Left { Closed, Hidden, HiddenAndBegunAnew, Destroyed };
  Left left_ = Left::Closed;
  bool opensAny_ = false;  // opened with a name that no tab has, the screen shows that panel as a page
  bool takesOneName_ = false;  // opened with more than a name, the screen begins with the first tab
  // The node with the tabs, if they have no names and the sheet sets it as a field. It must be known before Init.
  Ref<Node> row_;
  const char* home_ = nullptr;  // the node with the tabs, by their names, for sheets that list no widgets
  bool handsOn_ = false;  // opened with a name and one more value, the screen passes the value to the page

  void Init() override;
  void OnStart() override;
  void OnClose() override { ClosePages(); }
  void Destroy() override { ClosePages(); }
  void Open(const std::vector<std::string>& panels, const PooledList& args);  // doesn't change which tab is selected
  void ChooseTab(const Ref<Node>& tab);  // for sheets that only report the tap
  Page* Find(std::string_view panel) const;  // returns none if no tab shows `panel`
  void ClosePages();
  void FinishPages();  // closes the panels of all tabs, even if other code has opened them
  void OnEnable() override { TurnPages(true); }
  void OnDisable() override { TurnPages(false); }

 private:
  friend class Page;
  friend struct WayOut;
  friend struct TabsIn;
  void Leave(const std::string& panel);
  bool Hides() const { return left_ == Left::Hidden || left_ == Left::HiddenAndBegunAnew; }
  void Place(const std::string& panel);
  void TurnPages(bool on);

  std::vector<Page*> pages_;  // members of the screen's class
  const char* wayOut_ = nullptr;
  TabsIn* tabs_ = nullptr;
  Ref<TriggerListenerGroup> group_;
  std::vector<std::string> shown_, opened_;
  Ref<QuickVarList> wish_;  // what ShowPage passes to the page
};
