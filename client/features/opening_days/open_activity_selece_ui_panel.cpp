/*
 * Builds a column of buttons and opens the page for the selected one. InitData rebuilds the
 * column, selects the first large button and then lets InitConvenatLimit hide the names of stages.
 * A button's name holds its kind and number, which selection and red points read back. Position
 * matters too: small buttons stand right below the large one they belong to, and several methods
 * find one from the other that way. SmallKinds_ holds the same small buttons by activity, so that
 * a group can be shown or hidden at once.
 */
#include "core/ask.h"
#include "services/activities/new_activity_manage.h"
#include "services/open_functions.h"
#include "ui/look/narrow_layout.h"
#include "ui/pages/tab_host.h"

struct OpenActivitySeleceUIPanelManifest {
  WIDGET(TriggerListener, m_Exit);
  WIDGET(Rect, optionsButton);   // the template for an activity
  WIDGET(Rect, subclassButton);  // the template for a stage or a day of an activity
  WIDGET(Rect, m_typeContent);
};

// Activities for the first days of a server: a button for each, and below the selected one its stages or days. If it is
// opened with 666, it shows the rankings and the quests of the first seven days. Otherwise it shows activities that
// stay open longer.
class OpenActivitySeleceUIPanel : public TabHost {
 public:
  OpenActivitySeleceUIPanel() { left_ = Left::Destroyed; }

 private:
  HANDLER(OnClickSelectLargeActivity);
  HANDLER(OnClickSelectSmallActivity);
  HANDLER(OnClickClose);
  OPERATION(InitConvenatLimit);
  static constexpr int carnival = 666, promises = 1005, collecting = 1006, sevenDays = 20007;

  OpenActivitySeleceUIPanelManifest ui;
  Ref<Node> SelectLargeGo_, SelectSmallGo_;
  std::map<int, Refs<Node>> SmallKinds_;  // stages or days, by activity

  void Init() override {
    TabHost::Init();
    ReadManifest(ui);
  }
  void OnStart() override { InitData(); }

  // Takes what follows the last underscore: "large_666" gives 666, "small_3" gives 3.
  static int NumberOf(const Ref<Node>& button) { return ParseInt(Split(button->name, '_').back()); }
  static bool IsLarge(const Ref<Node>& button) { return button->name.starts_with("large_"); }
  static bool IsSmall(const Ref<Node>& button) { return button->name.starts_with("small_"); }

  // ---- the column of buttons

  void InitData() {
    ClosePages();
    // Loops over a copy, because destroying a button changes the children of the column. Children
    // with other names stay.
    for (const Ref<Node>& button : std::vector(ui.m_typeContent->node->Children()))
      if (IsLarge(button) || IsSmall(button)) Scene::DestroyNow(button);
    // The nodes are gone, so nothing may refer to them any more. AddRankings also relies on an
    // empty map to know that its large button is still to be added.
    SmallKinds_.clear();
    SelectLargeGo_ = SelectSmallGo_ = nullptr;

    const bool isCarnival = std::get<0>(Given<int>()) == carnival;
    if (isCarnival) AddRankings();
    const ActivityPos place = isCarnival ? ActivityPos::sevenRecharge : ActivityPos::OpenServerActivity;
    for (const Ref<INewActivityXmlLoader>& activity : NewActivityManage::OpenAt(place)) {
      const int id = activity->ActivityId;
      const Ref<Node> large = AddLargeItem(id);
      // A locked activity keeps its place in the column, but its button is hidden.
      large->SetActive(ButtonControllerManager::IsButtonUnlock(large->name));
      // An activity with children gets a button for each type in its table. Without children it
      // gets the seven days if the panel was opened with 666, and otherwise no small buttons.
      if (activity->HasChildAct == 1)
        for (int type : activity->GetSamllActivityType(id)) AddPart(id, type, false);
      else if (isCarnival) AddDays(id);
    }
    const auto& buttons = ui.m_typeContent->node->Children();
    // With 666 and an open ranking, this is the button of the rankings, as AddRankings runs before
    // the other activities are added.
    if (const auto first = std::ranges::find_if(buttons, IsLarge); first != buttons.end())
      SelectLargeActivity(Ref<Node>(*first));
    InitConvenatLimit();
  }
  void AddRankings() {
    const auto& rankings = ConfigManager::Get<PloyMenuLoader>()->GetOpenServerActInfo();
    for (const Ref<INewActivityXmlLoader>& ranking : rankings) {
      if (!NewActivityManage::IsActivityOpen(ranking->ActivityId)) continue;
      // The large button is added together with the first ranking that is open, so it is missing
      // when none is.
      if (SmallKinds_.empty()) AddLargeItem(carnival);
      // A ranking with GoingDay 3 is locked on day 2 of the server and free on day 3. The first in
      // the table is never locked.
      Lock(AddPart(carnival, ranking->ActivityId, false),
          ranking != rankings.front() && NewActivityManage::Instance()->serverOpenDay < ranking->GoingDay);
    }
  }
  void AddDays(int activity) {
    constexpr int day = 86400;
    const auto info = INewActvity::GetOpenInfo(activity);
    // Whole days since the start, plus one, give the current day: 100000 seconds / 86400 = 1, so
    // it is day 2, and the days 3 to 7 are locked. Without information about the start no time has
    // passed, and day 1 alone is free.
    const TimeSpan since = info ? ServerTimeManager::GetCurrDateTime() - info->startTime : TimeSpan();
    for (int number = 1; number <= 7; ++number)
      Lock(AddPart(activity, number, true), int(since.TotalSeconds()) / day + 1 < number);
  }

  Ref<Node> Add(const Ref<Rect>& pattern, const std::string& name, const std::string& caption) const {
    Ref<Node> button = NarrowLayout::CopyInto(ui.m_typeContent->node, pattern->node);
    button->SetActive(false);  // buttons below an activity are hidden until it is selected
    // New buttons go to the end, so the order of the calls is the order of the column. AddPart
    // must therefore follow the AddLargeItem of its own activity.
    button->SetAsLast();
    button->name = name;
    SetText({button, "Text"}, caption);
    // The selected look has a text of its own, which needs the same caption.
    SetText({button, "select/Text"}, caption);
    SetActive({button, "select"}, false);
    return button;
  }
  Ref<Node> AddLargeItem(int activity) {
    Ref<Node> large =
        Add(ui.optionsButton, Format("large_{0}", {activity}), GetLanguageText(Format("act_{0}", {activity})));
    // Add hides what it makes, which suits small buttons. Large ones have to be visible from the
    // start.
    large->SetActive(true);
    return large;
  }
  Ref<Node> AddPart(int large, int number, bool isDay) {
    return SmallKinds_[large].emplace_back(Add(ui.subclassButton, Format("small_{0}", {number}),
        isDay ? GameItemUtil::GetLanguageThenFormat("seventask_day_1", {number}) : NameOf(number)));
  }
  // The keys go in steps of ten: stage 79 is found under "activity_lord_ring_790".
  std::string NameOf(int stage) const { return GetLanguageText(Format("activity_lord_ring_{0}", {stage * 10})); }
  static void Lock(const Ref<Node>& button, bool isLocked) {
    SetGrey(button, isLocked);
    SetActive({button, "lock"}, isLocked);
  }

  // Shows a stage's name when the stage before it is done, until then "????". The first and the last always have a
  // name.
  void InitConvenatLimit() {
    constexpr int Cannon_Type_Five = 79, band = 10000;
    const auto parts = NewActivityManage::GetSubActivityInfoS(promises);
    const auto& stages = SmallKinds_[promises];
    // Starts at the second stage, so the first keeps the name that Add gave it. If the activity
    // has no parts, all captions stay as they are.
    for (size_t i = 1; parts && i < stages.size(); ++i) {
      const int stage = NumberOf(stages[i]), before = NumberOf(stages[i - 1]);
      if (stage == Cannon_Type_Five) SetText({stages[i], "Text"}, NameOf(stage));
      else
        for (const Ref<INewActvity>& part : *parts)
          if (part->SubType / band == before + 1)
            SetText({stages[i], "Text"}, part->Cur_step == part->Total_step ? NameOf(stage) : "????");
    }
  }

  // ---- selecting an activity

  Ref<Node> EntryAround(const Ref<Node>& button) const {
    // The node that was pressed can lie inside a button. Its place in the column leads to the
    // button itself, whose name holds the number.
    return ui.m_typeContent->node->Child(PlaceInRow(ui.m_typeContent, button));
  }
  void OnClickSelectLargeActivity(int, Ref<Node> button) { SelectLargeActivity(EntryAround(button)); }
  void OnClickSelectSmallActivity(int, Ref<Node> button) { SelectSmallActivity(EntryAround(button), false); }
  void OnClickClose() { OnCloseEvent(); }
  void OnCloseEvent() override { OnDestroyEvent(); }

  // The old marks go before the new ones are set, because the large button is often the same in
  // both and must end up marked. `small` is null when just an activity is selected.
  void Mark(const Ref<Node>& large, const Ref<Node>& small) {
    for (const Ref<Node>& before : {SelectLargeGo_, SelectSmallGo_})
      if (before) SetActive({before, "select"}, false);
    SelectLargeGo_ = large;
    SelectSmallGo_ = small;
    for (const Ref<Node>& now : {large, small})
      if (now) SetActive({now, "select"}, true);
  }
  // The page has to be shown before InitData is called on it.
  void Open(const char* page, int activity) {
    ClosePages();
    ShowPage(page);
    CallPanel(page, "InitData", {activity});
  }

  // Does nothing for the button that is already selected or for a locked one. Otherwise it shows
  // the small buttons of this activity, hides those of the others and, for three of the
  // activities, goes on to select the first small one.
  void SelectLargeActivity(const Ref<Node>& large) {
    if (large == SelectLargeGo_ || !ButtonControllerManager::IsButtonUnlock(large->name, true)) return;
    Mark(large, nullptr);
    ClosePages();
    const int activity = NumberOf(large);
    for (auto& [its, buttons] : SmallKinds_)
      for (const Ref<Node>& small : buttons) small->SetActive(its == activity);
    // Right below a large button comes either its first small button, the next large one or
    // nothing, so this one child tells whether the activity has parts.
    const Ref<Node> below = ui.m_typeContent->node->Child(large->SiblingIndex() + 1);
    const bool hasSmall = below && IsSmall(below);
    if (activity == collecting) Open("CollectTextUIPanel", activity);
    if (activity == sevenDays) {
      Open("SevenTaskUIPanel", activity);
      CallPanel("SevenTaskUIPanel", "ShowDayInfo", {"1"});
    }
    if (hasSmall && (activity == carnival || activity == promises || activity == sevenDays))
      SelectSmallActivity(below, activity == sevenDays);
  }
  void SelectSmallActivity(const Ref<Node>& small, bool isDay) {
    const int number = NumberOf(small);
    // Presses come with isDay false, so the number decides: 1 to 7 are days. Stages and rankings
    // must have numbers outside this range.
    isDay |= number >= 1 && number <= 7;
    // A press on a locked ranking tells the player the day on which it opens. A locked day does
    // nothing.
    if (small->FindChild("lock")->IsActiveSelf()) {
      if (const auto ranking = isDay ? nullptr : ConfigManager::Get<PloyMenuLoader>()->GetServerActInfo(number))
        GameItemUtil::ShowSystemMessageByLanguage("openhappy_01", {ranking->GoingDay});
      return;
    }
    if (WidgetOf<Text>(small, "Text")->text.Get().find('?') != std::string::npos) return;  // the stage isn't open yet
    // Walks up the column until it meets a large button. It would run past the top if a small
    // button had no large one above it.
    Ref<Node> large = small;
    while (!IsLarge(large)) large = large->Parent()->Child(large->SiblingIndex() - 1);
    Mark(large, small);
    // For a ranking the page gets the ranking's own activity, not 666. For promises it gets the
    // activity first and the stage in a second call.
    if (NumberOf(large) == carnival) Open("OpenServerActivityUIPanel", number);
    if (NumberOf(large) == promises) {
      Open("CovenantPageantryUIPanel", promises);
      CallPanel("CovenantPageantryUIPanel", "SelectCanon", {number});
    }
    // The days of 20007 share one page, which SelectLargeActivity has opened before, so no page is
    // opened here.
    if (isDay) CallPanel("SevenTaskUIPanel", "ShowDayInfo", {std::to_string(number)});
  }

  // ---- red points

  void OnUpdate() override {
    TabHost::OnUpdate();
    // Set by a large button and valid for the small ones below it, so the children have to be
    // visited in the order of the column.
    bool areDays = false;  // the next small buttons are the days of an activity
    for (const Ref<Node>& button : ui.m_typeContent->node->Children()) {
      // Small buttons of activities that aren't selected are hidden and end here, before their
      // page is asked.
      if (!button->IsActiveSelf()) continue;
      const int number = NumberOf(button);
      if (IsLarge(button) && number != carnival) {
        const auto activity = ConfigManager::Get<PloyMenuLoader>()->GetActivityXMLLoader(number);
        if (!activity) continue;
        SetActive({button, "redPoint"}, NewActivityManage::IsNeedShowRedPoint(activity->ShowInActivityList, number));
        areDays = activity->ShowInActivityList == ActivityPos::sevenRecharge;
      } else if (IsSmall(button) && areDays) {
        // A locked day is grey and gets no red point. For the others the page that shows the days
        // is asked.
        SetActive({button, "redPoint"}, !IsGrey(button) && AskPanel<bool>("SevenTaskUIPanel", "CanGetDay", {number}));
      }
    }
  }
};
REGISTER(OpenActivitySeleceUIPanel);
