#include "net/cross_controller.h"
#include "net/server_time_manager.h"
#include "records/daily.h"
#include "tables/daily_activities.h"
#include "ui/openings/instances.h"
#include "ui/pages/tab_host.h"
#include "ui/panel.h"
#include "ui/red_points/red_points.h"

struct AllCopiesPanelManifest {
  WIDGET(TriggerListener, soloButton);
  WIDGET(TriggerListener, multiButton);
  WIDGET(TriggerListener, cloneBtn1, MonengfFeiXuPanel, EmoshenyuanPanel);  // the page for one, and that for a team
  WIDGET(TriggerListener, cloneBtn2, MonsterClonePanel, BossFightPanel);
  WIDGET(TriggerListener, cloneBtn3, PaoxiaoClonePanel, HeroFightPanel);
  WIDGET(TriggerListener, cloneBtn9, LaojunClonePanel, ModuoclonePanel);
  WIDGET(TriggerListener, cloneBtn4, SectCarbonPanel);
  WIDGET(Rect, closed);  // in place of a page
};

// All trials: those for one and those for a team, each with its page. Both kinds share the buttons.
// Opened with the name of a page, it shows that one; what comes after the name is for the page.
class AllCopiesPanel : public TabHost {
  HANDLER(OnSoloCloneEvent);
  HANDLER(OnMultiPlayerCloneEvent);

  enum Button { First, Second, Third, Ninth, Fourth };
  struct Entry {
    const char* panel;
    bool forTeams;
    Button button;
    const char* caption;
  };
  static constexpr Entry entries[] = {{"MonengfFeiXuPanel", false, First, "MonengfFeiXuPanel_1"},
      {"SectCarbonPanel", false, Fourth, "WuXuePanel_1"}, {"MonsterClonePanel", false, Second, "MonsterClonePanel_1"},
      {"PaoxiaoClonePanel", false, Third, "PaoxiaoClonePanel_1"}, {"LaojunClonePanel", false, Ninth, "Laojun_name"},
      {"EmoshenyuanPanel", true, First, "EmoshenyuanPanel_1"},
      {"BossFightPanel", true, Second, "BossFightPanel_text_4"}, {"HeroFightPanel", true, Third, "event_active_8"},
      {"ModuoclonePanel", true, Ninth, "event_active_time_6"}};
  // Which button a change between the kinds leads to, by the entry that was shown; where that is closed, the first
  // open one.
  static constexpr Button after[] = {First, Second, Third, Ninth, Ninth, First, Fourth, Second, Third};
  static constexpr const char* nightMarket = "ModuoclonePanel";
  static constexpr int thieves = 8001056;

  AllCopiesPanelManifest ui;
  std::array<Ref<TriggerListener>, 5> buttons;
  const Entry* shown = nullptr;  // stays while the panel is closed
  bool forTeams = false, isLedIn = false;

  void Init() override {  // without a tab's own panels, and with red points by the kind
    CrossControllerManager::CheckCrossController(node);
    ReadManifest(ui);
    buttons = {ui.cloneBtn1, ui.cloneBtn2, ui.cloneBtn3, ui.cloneBtn9, ui.cloneBtn4};
    for (int i = 0; i < int(buttons.size()); ++i) {
      buttons[size_t(i)]->mayBeSelected = [this, i] {
        const Entry* entry = EntryAt(Button(i));
        const std::string why = entry ? WhyClosed(*entry) : "";
        if (!why.empty()) GameItemUtil::ShowSystemMessage(why);
        return why.empty();
      };
      SetBtnSelect(buttons[size_t(i)], {this, [this, i](int, Ref<Node>) {
        if (const Entry* entry = EntryAt(Button(i))) ShowEntry(*entry);
      }});
    }
  }
  void OnStart() override {
    SetActive({ui.soloButton->node, "locked"}, !IsAnyForOne());
    const std::string wanted = Given<SeeInstances>().page;
    auto entry = std::ranges::find(entries, wanted, &Entry::panel);
    const bool isKnown = entry != std::end(entries);
    if (!wanted.empty() && !isKnown) LogError("AllCopiesPanel show error: no page " + wanted);
    const std::string why = isKnown ? WhyClosed(*entry) : "";
    isLedIn = isKnown && why.empty();  // else another one of its kind is shown, or why there is none yet
    if (!isKnown || entry->forTeams) {
      ui.multiButton->DoSelect();
    } else {
      ui.soloButton->DoSelect();
    }
    if (std::exchange(isLedIn, false)) Choose(*entry);
    if (!why.empty()) GameItemUtil::ShowSystemMessage(why);
  }

  void Register() override {
    Listen(GameEventTypes::RedPointRefresh, {this, [this](GameEventTypes, QuickVarList& args) {
      if (auto point = args.GetObject<Box<redPoint>>(0))
        GameItemUtil::SetPanelOneRedPointWithCustomArg(node, point->value, KindOfPoints());
    }});
    Listen(GameEventTypes::ActivityStatusChange, {this, &AllCopiesPanel::ShowDay});
  }
  int KindOfPoints() const { return forTeams ? 2 : 1; }  // their "CustomArg"

  const Entry* EntryAt(Button button) const {
    auto entry = std::ranges::find_if(
        entries, [&](const Entry& one) { return one.button == button && one.forTeams == forTeams; });
    return entry == std::end(entries) ? nullptr : &*entry;
  }

  // The same in a word or two, for its button.
  std::string ShortlyWhy(const Entry& entry) const {
    for (const DailyActivities& its : DailyActivities::Of(MainPlayer())) {
      auto activity = ConfigManager::Get<ActiveMainCfgLoader>()->GetConfig(its.activity);
      if (activity && activity->btnArgs == entry.panel)
        return GameItemUtil::GetLanguageThenFormat("trial_locked", {activity->NeedLevel});
    }
    const auto event = FindDailyEvent(thieves);
    const bool isTooEarly = event && MainPlayer()->Get(prop::Level) < event->NeedLevel;
    return isTooEarly ? GameItemUtil::GetLanguageThenFormat("trial_locked", {event->NeedLevel})
                      : GetLanguageText("trial_other_day");
  }
  bool IsAnyForOne() const {
    return std::ranges::any_of(
        entries, [&](const Entry& entry) { return !entry.forTeams && WhyClosed(entry).empty(); });
  }

  // "": it is open.
  std::string WhyClosed(const Entry& entry) const {
    Ref<NetObject> player = MainPlayer();
    if (entry.panel == std::string_view(nightMarket)) {
      auto event = FindDailyEvent(thieves);
      if (!event || std::ranges::count(event->openDays, ServerTimeManager::GetCurrDateTime().DayOfWeek()) == 0)
        return GetLanguageText("text_new_add_0530");
      return player->Get(prop::Level) >= event->NeedLevel
          ? ""
          : GameItemUtil::GetLanguageThenFormat("daily_locked", {event->NeedLevel});
    }
    for (const DailyActivities& its : DailyActivities::Of(player)) {
      auto activity = ConfigManager::Get<ActiveMainCfgLoader>()->GetConfig(its.activity);
      if (!activity || activity->btnArgs != entry.panel) continue;
      return its.unlocked == 1 ? "" : GameItemUtil::GetLanguageThenFormat(activity->LockTitle, {activity->NeedLevel});
    }
    return entry.forTeams ? GetLanguageText("trial_closed") : "";
  }

  void OnSoloCloneEvent() { ShowKind(false); }
  void OnMultiPlayerCloneEvent() { ShowKind(true); }
  void ShowDay() {  // some are closed on other days
    ShowButtons();
    if (shown && shown->forTeams == forTeams && !WhyClosed(*shown).empty()) ShowKind(forTeams);
  }
  void ShowKind(bool teams) {
    forTeams = teams;
    const Entry* open = ShowButtons();
    GameItemUtil::SetPanelAllRedPointWithCustomArg(node, KindOfPoints());
    if (isLedIn) return;
    const Entry* next = EntryAt(after[shown ? shown - entries : 0]);
    if (next && WhyClosed(*next).empty()) open = next;
    SetActive(ui.closed, !open);
    if (open) Choose(*open);
    else TabHost::OnClose();
  }
  const Entry* ShowButtons() {  // gives the first that is open
    const Entry* open = nullptr;
    for (int i = 0; i < int(buttons.size()); ++i) {
      const Entry* entry = EntryAt(Button(i));
      SetActive(buttons[size_t(i)], entry);
      if (!entry) continue;
      const bool isOpen = WhyClosed(*entry).empty();
      SetCaption(buttons[size_t(i)], GetLanguageText(entry->caption) + (isOpen ? "" : "\n" + ShortlyWhy(*entry)));
      SetActive({buttons[size_t(i)]->node, "locked"}, !isOpen);
      if (isOpen && !open) open = entry;
    }
    return open;
  }
  void Choose(const Entry& entry) {
    if (const std::string why = WhyClosed(entry); !why.empty()) return GameItemUtil::ShowSystemMessage(why);
    SetActive(ui.closed, false);
    buttons[size_t(entry.button)]->DoSelect();
  }
  void ShowEntry(const Entry& entry) {
    shown = &entry;
    PooledList more;
    for (int i = 1; i < Data().Count(); ++i) more->Add(Data().GetVariant(i));
    ShowPage(entry.panel, more);
  }
};
REGISTER(AllCopiesPanel);
