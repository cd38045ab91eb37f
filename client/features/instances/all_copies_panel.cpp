/*
 * Hosts the pages of the trials behind five shared buttons, once for solo play and once for teams.
 * OnStart reads which trials are open, then OpenEventDeal selects a kind and, if a page was asked
 * for, its button. Selecting a kind relabels the buttons and picks an entry through
 * GroupInitClick; OnButtonEvent turns the pressed button and forTeams_ into an index of entries
 * and shows that page. switch_ is set while this panel itself changes pages, so that it doesn't
 * take the closing of a page for its own end.
 */
#include "net/server_time_manager.h"
#include "records/daily.h"
#include "tables/daily_activities.h"
#include "ui/openings/instances.h"
#include "ui/pages/tab_host.h"
#include "ui/panel.h"
#include "ui/red_points/red_points.h"
#include "ui/widgets/node_looks.h"

struct AllCopiesPanelManifest {
  WIDGET(TriggerListenerGroup, topGroup);  // contains the next two
  WIDGET(TriggerListener, soloButton);
  WIDGET(TriggerListener, multiButton);
  // Its page for one player, and the one for teams.
  WIDGET(TriggerListener, cloneBtn1, MonengfFeiXuPanel, EmoshenyuanPanel);
  WIDGET(TriggerListener, cloneBtn2, MonsterClonePanel, BossFightPanel);
  WIDGET(TriggerListener, cloneBtn3, PaoxiaoClonePanel, HeroFightPanel);
  WIDGET(TriggerListener, cloneBtn9, LaojunClonePanel, ModuoclonePanel);
  WIDGET(TriggerListener, cloneBtn4, SectCarbonPanel);
};

// All trials, for one player and for teams, each with its page. Both kinds use the same buttons. May be opened with the
// name of a page; further arguments are passed on to it.
class AllCopiesPanel : public TabHost {
  HANDLER(OnSoloCloneEvent);
  HANDLER(OnMultiPlayerCloneEvent);
  HANDLER(OnButtonEvent);

  // These values index buttons_, names and the tables in OnButtonEvent, so all of them must keep
  // this order, in which Ninth comes before Fourth.
  enum Button { First, Second, Third, Ninth, Fourth };
  static constexpr std::string_view names[] = {"clone_001", "clone_002", "clone_003", "clone_009", "clone_004"};
  struct Entry {
    const char* panel;
    bool forTeams;
    Button button;
    const char* caption;
  };
  // The positions matter: nightMarket, after, alone and together refer to entries by index. Moving
  // or inserting an entry means changing them all.
  static constexpr Entry entries[] = {{"MonengfFeiXuPanel", false, First, "MonengfFeiXuPanel_1"},
      {"SectCarbonPanel", false, Fourth, "WuXuePanel_1"}, {"MonsterClonePanel", false, Second, "MonsterClonePanel_1"},
      {"PaoxiaoClonePanel", false, Third, "PaoxiaoClonePanel_1"}, {"LaojunClonePanel", false, Ninth, "Laojun_name"},
      {"EmoshenyuanPanel", true, First, "EmoshenyuanPanel_1"},
      {"BossFightPanel", true, Second, "BossFightPanel_text_4"}, {"HeroFightPanel", true, Third, "event_active_8"},
      {"ModuoclonePanel", true, Ninth, "event_active_time_6"}};
  static constexpr int nightMarket = 8;  // the index of this entry
  // The button to select after a change between the two kinds, by the index of the last selected entry.
  static constexpr Button after[] = {First, Second, Third, Ninth, Ninth, First, Fourth, Second, Third};

  AllCopiesPanelManifest ui;
  std::array<Ref<TriggerListener>, 5> buttons_;
  std::vector<std::pair<Row<ActiveMainCfg>, int>> panelLock_;  // 1: open
  int marketLock_ = 0;  // the same for the night market
  std::vector<int> openDays_;  // the days of the night market
  int index_ = 0;  // the index of the last selected entry
  bool forTeams_ = false, specailOpen_ = false, switch_ = false;

  void Init() override {  // doesn't call TabHost::Init, because tabs and red points work differently here
    ReadManifest(ui);
    buttons_ = {ui.cloneBtn1, ui.cloneBtn2, ui.cloneBtn3, ui.cloneBtn9, ui.cloneBtn4};
  }
  void OnStart() override {
    for (auto& button : buttons_) SetSelected(button, false);
    for (auto& kind : {ui.soloButton, ui.multiButton}) SetSelected(kind, false);
    // The lock is lifted before OpenEventDeal, which may select this button, and set again below
    // from the data that ActiveIsLock has just read.
    Lock(ui.soloButton, false);
    ActiveIsLock();
    OpenEventDeal();
    Lock(ui.soloButton,
        std::ranges::none_of(entries, [this](const Entry& entry) { return !entry.forTeams && StateOf(entry) == 1; }));
    GameItemUtil::SetPanelAllRedPointWithCustomArg(node, KindOfPoints());
  }
  void OnClose() override {
    // TabHost::OnClose may close the current page, and the event for that must not lead to another
    // Close here.
    switch_ = true;
    TabHost::OnClose();
    switch_ = false;
  }
  void Register() override {
    Listen(GameEventTypes::ClosePanelEvent, {this, [this](GameEventTypes, QuickVarList& args) {
      // When a page of this panel is closed from elsewhere, the panel goes with it. During its own
      // change of pages switch_ is true and the event is ignored.
      if (!switch_ && std::ranges::count(entries, args.GetString(0), &Entry::panel) > 0) Close();
    }});
    Listen(GameEventTypes::OpenPanellevelone, {this, [this](GameEventTypes, QuickVarList& args) {
      const std::string other = args.GetString(1);  // the event also comes for panels that close
      // GetPanel tells the two uses of the event apart: it finds a panel that has opened, but none
      // for one that has closed.
      if (other != uiName && GetPanel(other)) Close();
    }});
    Listen(GameEventTypes::RedPointRefresh, {this, [this](GameEventTypes, QuickVarList& args) {
      if (auto point = args.GetObject<Box<redPoint>>(0))
        GameItemUtil::SetPanelOneRedPointWithCustomArg(node, point->value, KindOfPoints());
    }});
  }
  int KindOfPoints() const { return forTeams_ ? 2 : 1; }  // the "CustomArg" of the red points

  // ---- which trials are open

  void ActiveIsLock() {
    constexpr int thieves = 8001056;
    // The list is rebuilt from the records at each opening; without clearing it, old states would
    // stay in front and LockOf would find them first.
    panelLock_.clear();
    for (const DailyActivities& its : DailyActivities::Of(MainPlayer()))
      if (auto activity = ConfigManager::Get<ActiveMainCfgLoader>()->GetConfig(its.activity))
        panelLock_.emplace_back(activity, its.unlocked);
    for (const DailyEvents& its : DailyEvents::Of(MainPlayer())) {
      if (its.event != thieves) continue;
      marketLock_ = its.unlocked;
      const auto event = FindDailyEvent(thieves);
      openDays_ = event ? event->openDays : std::vector<int>();
    }
  }
  // Returns the first record whose btnArgs names the entry's panel, or null if there is none. The
  // pointer leads into panelLock_, so it mustn't be kept across ActiveIsLock.
  const std::pair<Row<ActiveMainCfg>, int>* LockOf(const Entry& entry) const {
    const auto found = std::ranges::find_if(panelLock_, [&](auto& lock) { return lock.first->btnArgs == entry.panel; });
    return found == panelLock_.end() ? nullptr : &*found;
  }
  // -1 means that there is no record, which differs from 0, locked: OnSoloCloneEvent counts a
  // missing record as open, while team entries need a 1.
  int StateOf(const Entry& entry) const { return LockOf(entry) ? LockOf(entry)->second : -1; }
  static void Lock(const Ref<TriggerListener>& button, bool isLocked) {
    button->disabled = isLocked;
    SetActive({button->node, "locked"}, isLocked);
  }
  void OpenEventDeal() {
    const std::string wanted = Given<SeeInstances>().page;
    // Must be set before a kind is selected, because GroupInitClick reads it to leave out its own
    // choice.
    specailOpen_ = Data().Count() > 0;
    if (!specailOpen_) return ui.multiButton->DoSelect();
    const auto entry = std::ranges::find(entries, wanted, &Entry::panel);
    if (entry == std::end(entries)) return LogError("AllCopiesPanel show error");
    if (entry->forTeams) ui.multiButton->DoSelect();
    else ui.soloButton->DoSelect();
    // For "SectCarbonPanel" the entry is solo with the button Fourth, so soloButton is selected
    // first and Click then leads to index 1. The kind has to come first, as the same button means
    // another entry for teams.
    Click(entry->button);
  }

  // ---- solo and team instances

  bool ShowEntry(const Entry& entry, bool isOpen, const std::string& why) {
    const Ref<TriggerListener>& button = buttons_[size_t(entry.button)];
    const std::string caption = GetLanguageText(entry.caption);
    Lock(button, !isOpen);
    SetActive({button->node, "Text"}, isOpen);
    // An open button has its caption in "Text"; a locked one shows it inside the "locked" node,
    // with the reason below it.
    SetText({button->node, isOpen ? "Text" : "locked/Text1"}, caption);
    if (!isOpen) SetText({button->node, "locked/Text2 (1)"}, why);
    return isOpen;
  }
  std::string LockedText(const Entry& entry) const {
    const auto lock = LockOf(entry);
    return lock ? GameItemUtil::GetLanguageThenFormat(lock->first->LockTitle, {lock->first->NeedLevel}) : "";
  }
  void OnSoloCloneEvent() {
    forTeams_ = false;
    SetActive(ui.cloneBtn4, true);
    bool isAnyOpen = false;
    // |= always evaluates ShowEntry, so the remaining buttons are still drawn after an open one is
    // found; || would skip them.
    for (const Entry& entry : entries)
      if (!entry.forTeams) isAnyOpen |= ShowEntry(entry, !LockOf(entry) || StateOf(entry) == 1, LockedText(entry));
    if (!isAnyOpen) return GameItemUtil::ShowSystemMessageByLanguage("text_new_add_0530");
    GroupInitClick();
    GameItemUtil::SetPanelAllRedPointWithCustomArg(node, KindOfPoints());
  }
  void OnMultiPlayerCloneEvent() {
    forTeams_ = true;
    // There are only four team entries, and none uses Fourth, so its button is hidden.
    SetActive(ui.cloneBtn4, false);
    const int today = ServerTimeManager::GetCurrDateTime().DayOfWeek();
    for (const Entry& entry : entries) {
      if (!entry.forTeams) continue;
      // Comparing addresses works because the loop variable is a reference into the static array.
      const bool isOfNight = &entry == &entries[nightMarket];
      // The night market follows its own event: it must be unlocked and today must be one of its
      // days. The others need a record with state 1.
      ShowEntry(entry, isOfNight ? marketLock_ == 1 && std::ranges::count(openDays_, today) > 0 : StateOf(entry) == 1,
          isOfNight ? GetLanguageText("text_new_add_0530") : LockedText(entry));
    }
    GroupInitClick();
    GameItemUtil::SetPanelAllRedPointWithCustomArg(node, KindOfPoints());
  }
  void GroupInitClick() {
    // exchange also resets the flag, so it suppresses just one automatic choice and later changes
    // of kind select an entry again.
    if (std::exchange(specailOpen_, false)) return;  // OpenEventDeal selects the wanted entry next
    // The table pairs entries across the kinds. From MonsterClonePanel, index 2, it gives Third,
    // which for teams is index 7, HeroFightPanel; from 7 it gives Second, which is index 2 again
    // in solo play.
    const Button next = after[index_];
    Click(buttons_[size_t(next)]->disabled ? First : next);
  }

  // ---- selecting a trial

  void Click(Button button) {  // also for a closed trial; OnButtonEvent checks that
    buttons_[size_t(button)]->DoSelect();
    OnButtonEvent(0, buttons_[size_t(button)]->node);
  }
  void OnButtonEvent(int, Ref<Node> pressed) {
    // The position in names is the Button value. If no name matches, the result equals the size of
    // the array, which is checked before it is used as an index.
    const auto button = FindAround(names, pressed) - std::begin(names);
    if (button == std::ssize(names)) return OnClose();
    static constexpr int alone[] = {0, 2, 3, 4, 1}, together[] = {5, 6, 7, 8, 8};  // the index of each button's entry
    // Second gives index 2 in solo play and 6 for teams. Fourth is hidden for teams, and its last
    // 8 only fills the table. index_ is stored before the check below, so a refused entry also
    // counts as the last one selected.
    index_ = forTeams_ ? together[button] : alone[button];
    const Entry& entry = entries[index_];
    // Only an explicit 0 refuses a trial; one without a record passes.
    const bool isRefused = std::ranges::any_of(panelLock_,
                               [&](auto& lock) { return lock.first->btnArgs == entry.panel && lock.second == 0; }) ||
        (index_ == nightMarket && marketLock_ == 0);
    if (isRefused) return OnClose();
    PooledList more;
    // The string_view makes this compare characters; two plain const char* would compare
    // addresses. Argument 0 is the page's name, so the page receives the one after it.
    if (Data().Count() > 0 && entry.panel == std::string_view("BossFightPanel")) more->Add(Data().GetString(1));
    // Showing a page can close the one before it, and the listener for ClosePanelEvent would then
    // close this whole panel.
    switch_ = true;
    ShowPage(entry.panel, more);
    switch_ = false;
  }
};
REGISTER(AllCopiesPanel);
