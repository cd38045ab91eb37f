/*
 * Runs a screen whose tabs open other panels as its pages. Page, WayOut and TabsIn register
 * themselves with the host, Init binds them to nodes, and OnStart picks the first page from the
 * opening data. A page with a tab is opened by selecting that tab: its Select listener calls Open,
 * which lets the old panels leave and places the new ones. `shown_` lists the panels of the
 * current page, `opened_` those that ClosePages still has to close, including hidden ones.
 */
#include "ui/pages/tab_host.h"

#include "ui/buttons/locked_functions.h"
#include "ui/look/book_frame.h"
#include "ui/panels/panel_manager.h"
#include "ui/red_points/red_points.h"

Page::Page(TabHost* host, const char* tab, const char* names) : name_(tab) {
  // "A, B" gives two panels, which open together as one page.
  for (std::string_view panel : Split(names, ',')) panels.emplace_back(Trim(panel));
  host->pages_.push_back(this);
  if (Members::listing) Members::listing->widgets.push_back({tab, "TriggerListener", names});
}

WayOut::WayOut(TabHost* host, const char* button) {
  host->wayOut_ = button;
  if (Members::listing) Members::listing->widgets.push_back({button, "TriggerListener", ""});
}

TabsIn::TabsIn(TabHost* host, const char* kind, const char* widget) : widget{widget, kind, "", false} {
  host->tabs_ = this;
  // The parameter hides the member of the same name, hence `this->widget`.
  if (Members::listing) Members::listing->widgets.push_back(this->widget);
}

// ---- opening and closing

void TabHost::Init() {
  FollowRedPoints(node);
  ManifestScope scope(panelData, *node);
  if (wayOut_)
    SetBtnClick(BoundWidget({wayOut_, "TriggerListener"}).As<TriggerListener>(), {this, [this] {
      FinishPages();
      Close();
    }});
  if (const Ref<Component> tabs = tabs_ ? BoundWidget(tabs_->widget) : nullptr) {
    tabs_->node = tabs->node;
    group_ = tabs.As<TriggerListenerGroup>();
    if (group_) group_->OnFinishHandler = {this, [](const Variant& page) { ::ClosePanel(page.ToString()); }};
    else row_ = tabs->node;
  }
  int place = 0;
  for (Page* page : pages_) {
    // "stage_2" is the child "2", wherever it is; other tabs are in the order of the pages
    const std::string_view name = page->name_;
    // A name without an underscore is looked up whole, since npos + 1 is 0.
    Ref<Node> child = row_ ? row_->FindChild(name.substr(name.rfind('_') + 1)) : nullptr;
    if (!child && row_ && place < row_->ChildCount()) child = row_->Child(place);
    // Counted before a page without a tab is skipped, so that later pages keep their child index.
    ++place;
    page->tab = BoundWidget({page->name_, "TriggerListener"}).As<TriggerListener>();
    if (!page->tab && child) page->tab = TriggerListener::Get(child);
    if (const Ref<Node> named = page->tab || !home_ ? nullptr : GetTargetNode(Format("{0}/{1}", {home_, page->name_})))
      page->tab = TriggerListener::Get(named);
    if (!page->tab) continue;
    // Only tabs outside a group get this click handler; ChooseTab then selects and deselects them.
    if (home_ && !page->tab->triggerListenerGroup)
      SetBtnClick(page->tab, {this, [this](int, Ref<Node> tab) { ChooseTab(tab); }});
    for (const std::string& panel : page->panels) page->tab->triggerArg.emplace_back(panel);
    page->tab->AddListener(PointerKind::Select, {this, [this, page] {
      PooledList args;
      // Arguments passed to ShowPage take precedence over the page's own.
      if (wish_) args->AddVarlist(*wish_);
      else
        for (const Variant& argument : page->arguments) args->Add(argument);
      Open(page->panels, args);
    }});
  }
}

void TabHost::OnStart() {
  ShowLocks(uiName);
  // For the data {uiName, "Bag", 3}, `first` is 1 and `count` 2, so "Bag" is the wanted page and 3
  // its value.
  const int first = Data().GetString(0) == uiName;  // when the server opens it, the screen's own name comes first
  const int count = Data().Count() - first;
  if (count < 1 || (takesOneName_ && count > 1)) {
    if (!pages_.empty() && pages_.front()->tab) ShowPage(pages_.front()->panels.front());
    return;
  }
  const std::string wanted = Data().GetString(first);
  PooledList value;
  if (handsOn_ && count == 2) value->Add(Data().GetVariant(first + 1));
  if (Find(wanted)) return ShowPage(wanted, value);
  if (!opensAny_) return;
  Open({wanted}, value);
  // The first tab is marked for pages without a tab.
  const Ref<TriggerListener> own = pages_.empty() ? nullptr : pages_.front()->tab;
  if (!own) return;
  for (const Page* page : pages_)
    if (page->tab && page->tab != own && page->tab->Selected()) page->tab->DoDeselect();
  if (own->triggerListenerGroup) own->triggerListenerGroup->SelectTrigger(own);
  // DoSelect would run the listener from Init and open the first tab's page in place of the wanted
  // one.
  own->DoSelectDontExcute();
}

void TabHost::ClosePages() {
  shown_.clear();
  // `opened_` is emptied before the first panel closes, so the loop runs over a list that nothing
  // else can change.
  for (const std::string& panel : std::exchange(opened_, {}))
    left_ == Left::Destroyed ? ::DestroyPanel(panel) : ::ClosePanel(panel);
}

void TabHost::FinishPages() {
  if (group_) return group_->DoFinish();
  for (const Page* page : pages_)
    for (const std::string& panel : page->panels) ::ClosePanel(panel);
}

Ref<TabHost> TabHost::Around(std::string_view page) {
  for (auto& panel : PanelManager::OpenPanels())
    if (Ref<TabHost> host = panel.As<TabHost>(); host && std::ranges::count(host->shown_, page)) return host;
  return nullptr;
}

// Hides and shows the pages together with the screen.
void TabHost::TurnPages(bool on) {
  // A copy, because switching a page on or off may lead to a change of `shown_`.
  for (const std::string& panel : std::vector(shown_)) {
    Ref<UIBase> page = ::GetPanel(panel).As<UIBase>();
    if (page) page->node->SetActive(on);
    if (page && on) Place(panel);
  }
}

// ---- changing pages

void TabHost::ChooseTab(const Ref<Node>& tab) {
  for (const Page* page : pages_) {
    const bool isChosen = page->tab && tab->IsBelow(page->tab->node);
    // Tabs already in the right state are skipped, so a tap on the selected tab does nothing.
    if (!page->tab || page->tab->Selected() == isChosen) continue;
    isChosen ? page->tab->DoSelect() : page->tab->DoDeselect();
  }
}
Page* TabHost::Find(std::string_view panel) const {
  for (Page* page : pages_)
    if (page->tab && std::ranges::find(page->panels, panel) != page->panels.end()) return page;
  return nullptr;
}

void TabHost::ShowPage(const std::string& panel, const PooledList& args) {
  Page* page = Find(panel);
  if (!page) return Open({panel}, args);
  if (args->Count() > 0) {
    // Carries the arguments through DoSelect to the tab's Select listener. It is cleared
    // afterwards, or the next tap on a tab would use them again.
    wish_ = QuickVarList::Get();
    wish_->AddVarlist(args);
  }
  for (const Page* other : pages_)  // a group does this by itself
    if (other != page && other->tab && other->tab->Selected() && !other->tab->triggerListenerGroup)
      other->tab->DoDeselect();
  page->tab->DoSelect();
  if (Ref<QuickVarList> used = std::exchange(wish_, nullptr)) used->Dispose();
}

void TabHost::Open(const std::vector<std::string>& panels, const PooledList& args) {
  if (!::GetPanel(uiName)) return;  // events may still reach a closed screen; it must not open a page then
  // A panel of both pages stays, below the new page.
  if (const auto before = std::exchange(shown_, panels); before != panels)
    for (const std::string& panel : before) Leave(panel);
  for (const std::string& panel : panels) {
    // Each panel is listed once, however often its page is shown.
    if (std::ranges::find(opened_, panel) == opened_.end()) opened_.push_back(panel);
    if (left_ == Left::Hidden && args->Count() == 0) PanelManager::TurnPanel(panel, true);
    else if (Hides()) PanelManager::TurnPanel(panel, true, args);
    else PanelManager::OpenPanel(panel, uiLayer, args);
  }
  // A second loop, because Place counts the books of all shown panels. With two books, the first
  // would otherwise be placed as 0 of 1 and not as 0 of 2.
  for (const std::string& panel : panels) Place(panel);
  // Pages opened while the screen is hidden must be hidden too.
  if (!node->IsActive()) TurnPages(false);
}

bool TabHost::ExchangeFor(const std::string& page, const std::string& with, const PooledList& args) {
  // Replaces one panel of the current page and leaves the others open; false means that `page`
  // isn't shown.
  auto place = std::ranges::find(shown_, page);
  if (place == shown_.end()) return false;
  const std::string before = std::exchange(*place, with);  // `page` may refer to the string that is replaced here
  if (std::ranges::find(opened_, with) == opened_.end()) opened_.push_back(with);
  Leave(before);
  PanelManager::OpenPanel(with, uiLayer, args);
  Place(with);
  return true;
}

void TabHost::Leave(const std::string& panel) {
  // A hidden panel stays in `opened_`, so that ClosePages can still close it. The others are gone
  // after this and are removed from the list.
  if (Hides()) {
    PanelManager::HidePanel(panel);
    return;
  }
  std::erase(opened_, panel);
  if (left_ == Left::Closed) {
    ::ClosePanel(panel);
  } else {
    ::DestroyPanel(panel);
  }
}

static Ref<BookFrame> BookOf(const std::string& panel) {
  const Ref<UIBase> page = ::GetPanel(panel).As<UIBase>();
  return page ? page->node->GetBelow<BookFrame>() : nullptr;
}
void TabHost::Place(const std::string& panel) {
  std::vector<std::string> books = shown_;
  // Panels without a book don't count: if the second of three has none, the third gets index 1 of
  // 2.
  std::erase_if(books, [](const std::string& shown) { return !BookOf(shown); });
  const auto place = std::ranges::find(books, panel);
  const Ref<BookFrame> own = node->GetBelow<BookFrame>();
  if (own && place != books.end()) BookOf(panel)->StandIn(own, int(place - books.begin()), int(books.size()));
}
