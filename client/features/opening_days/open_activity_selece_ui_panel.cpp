#include "features/opening_days/seven_days.h"
#include "services/activities/new_activity_manage.h"
#include "services/open_functions.h"
#include "ui/look/narrow_layout.h"
#include "ui/pages/below_windows.h"
#include "ui/pages/tab_host.h"

struct OpenActivitySeleceUIPanelManifest {
  WIDGET(Text, heading);
  WIDGET(TriggerListener, optionsButton);   // after which the tabs are made,
  WIDGET(TriggerListener, subclassButton);  // and those below the chosen one
};

// What belongs to the first days of a server: a tab for each activity, and below the chosen one its stages or days.
// With 666 it shows who leads and what each of the first seven days asks for, else what stays open longer. Two numbers
// more are the activity to begin with, and its stage or day.
class OpenActivitySeleceUIPanel : public TabHost {
 public:
  OpenActivitySeleceUIPanel() { left = Left::Destroyed; }

 private:
  static constexpr int carnival = 666, promises = 1005, collecting = 1006, sevenDays = 20007;
  struct Small {
    int number = 0;  // a ranking, a stage or a day
    std::string caption;
    bool isLocked = false, hasNews = false;
    int opensOn = 0;  // the day of the server that it waits for
  };
  struct Large {
    int key = 0;
    std::string caption, panel;
    bool hasNews = false;
    std::vector<Small> smalls;
  };
  struct Button {
    int key = 0, number = 0;
    Ref<TriggerListener> widget;
  };

  OpenActivitySeleceUIPanelManifest ui;
  std::vector<Large> activities_;
  std::vector<Button> buttons_;
  int chosen_ = 0, chosenSmall_ = 0;
  double nextLook_ = 0;

  int Place() const { return std::get<0>(Given<int>()); }
  bool IsCarnival() const { return Place() == carnival; }

  // ---- what there is

  std::vector<Small> Rankings() const {
    std::vector<Small> rankings;
    auto& all = ConfigManager::Get<PloyMenuLoader>()->GetOpenServerActInfo();
    for (auto& activity : all) {
      const int id = activity->ActivityId, day = NewActivityManage::Instance()->serverOpenDay;
      if (!NewActivityManage::IsActivityOpen(id)) continue;
      rankings.push_back({id, GetLanguageText(Format("activity_lord_ring_{0}", {id * 10})),
          activity != all.front() && day < activity->GoingDay, false, activity->GoingDay});
    }
    return rankings;
  }
  // A stage opens when everything of the one before it is done; the last is open from the beginning.
  std::vector<Small> Stages(const INewActivityXmlLoader& activity) const {
    constexpr int last = 79, band = 10000;
    std::vector<Small> stages;
    auto parts = NewActivityManage::GetSubActivityInfoS(activity.ActivityId);
    for (int type : activity.GetSamllActivityType(activity.ActivityId)) {
      Small stage{type, GetLanguageText(Format("activity_lord_ring_{0}", {type * 10}))};
      for (auto& part : *parts) {
        const int kind = part->SubType / band;
        if (!stages.empty() && type != last && kind == stages.back().number + 1)
          stage.isLocked = part->Cur_step != part->Total_step;
        stage.hasNews |= (kind == type || kind == type + 1) && part->Status == NewActivityStatus::Suc;
      }
      if (stage.isLocked) stage.caption = "????";
      stages.push_back(stage);
    }
    return stages;
  }
  std::vector<Small> Days(const Ref<INewActivityXmlLoader>& activity) const {
    std::vector<Small> days;
    for (const TaskDay& day : DaysOf(activity)) {
      const int number = int(days.size()) + 1;
      days.push_back(
          {number, GameItemUtil::GetLanguageThenFormat("seventask_day_1", {number}), day.isLocked, day.hasNews});
    }
    return days;
  }

  static std::string PanelOf(int activity) {
    static const std::map<int, std::string> pages{
        {promises, "CovenantPageantryUIPanel"}, {collecting, "CollectTextUIPanel"}, {sevenDays, "SevenTaskUIPanel"}};
    auto page = pages.find(activity);
    return page == pages.end() ? "" : page->second;
  }
  std::vector<Large> Activities() {
    const ActivityPos place = IsCarnival() ? ActivityPos::sevenRecharge : ActivityPos::OpenServerActivity;
    std::vector<Large> all;
    if (IsCarnival())
      all.push_back({carnival, GetLanguageText("act_666"), "OpenServerActivityUIPanel", false, Rankings()});
    if (IsCarnival() && all[0].smalls.empty()) all.clear();
    for (auto& activity : ConfigManager::Get<PloyMenuLoader>()->GetData()) {
      const int id = activity->ActivityId;
      if (activity->ShowInActivityList != place || PanelOf(id).empty() || !NewActivityManage::IsActivityOpen(id))
        continue;
      if (!ButtonControllerManager::IsButtonUnlock(Format("large_{0}", {id}))) continue;
      Large large{
          id, GetLanguageText(Format("act_{0}", {id})), PanelOf(id), NewActivityManage::IsNeedShowRedPoint(place, id)};
      if (activity->HasChildAct == 1) large.smalls = Stages(*activity);
      else if (IsCarnival()) large.smalls = Days(activity);
      for (const Small& small : large.smalls) large.hasNews |= small.hasNews && !small.isLocked;
      all.push_back(std::move(large));
    }
    return all;
  }

  // ---- the column

  void Init() override {
    TabHost::Init();
    ReadManifest(ui);
  }
  void OnStart() override {
    activities_.clear();
    chosen_ = 0;
    SetText(ui.heading, GetLanguageText(IsCarnival() ? "first_week" : "opening"));
    ShowActivities();
    const auto [place, wanted, small] = Given<int, int, int>();
    if (FindLarge(wanted)) ButtonOf(wanted)->DoSelect();
    if (const auto button = small > 0 ? ButtonOf(wanted, small) : nullptr) button->DoSelect();
  }
  void Register() override {
    TabHost::Register();
    Listen(GameEventTypes::ActivityStatusChange, {this, [this](GameEventTypes, QuickVarList&) { nextLook_ = 0; }});
  }
  void OnUpdate() override {  // a day may begin meanwhile
    TabHost::OnUpdate();
    if (FrameClock::Now() >= nextLook_) {
      BelowWindows stay(*this, Shown());
      ShowActivities();
    }
    if (!activities_.empty()) return;
    GameItemUtil::ShowSystemMessageByLanguage("system_91000062");
    Close();
  }

  static std::vector<std::pair<int, int>> KeysOf(const std::vector<Large>& activities) {
    std::vector<std::pair<int, int>> keys;
    for (const Large& large : activities) {
      keys.emplace_back(large.key, 0);
      for (const Small& small : large.smalls) keys.emplace_back(large.key, small.number);
    }
    return keys;
  }

  void ShowActivities() {
    nextLook_ = FrameClock::Now() + 0.5;
    const auto before = KeysOf(std::exchange(activities_, Activities()));
    if (KeysOf(activities_) != before || buttons_.empty()) MakeButtons();
    for (const Large& large : activities_) {
      Show(large.key, 0, large.caption, false, large.hasNews);
      for (const Small& small : large.smalls)
        Show(large.key, small.number, small.caption, small.isLocked, small.hasNews && !small.isLocked);
    }
    if (FindLarge(chosen_) || activities_.empty()) return;
    if (chosen_ > 0) GameItemUtil::ShowSystemMessageByLanguage("system_91000062");
    chosen_ = 0;
    ButtonOf(activities_[0].key)->DoSelect();
  }
  void MakeButtons() {
    for (const Button& button : std::exchange(buttons_, {})) Scene::DestroyNow(button.widget->node);
    auto add = [&](const Ref<TriggerListener>& like, const std::string& name, int key, int number) {
      Ref<Node> made = NarrowLayout::CopyBeside(like->node);
      made->name = name;
      made->SetActive(number == 0 || key == chosen_);
      Ref<TriggerListener> button = TriggerListener::Get(made);
      if (number > 0) button->mayBeSelected = [this, key, number] { return MayChoose(key, number); };
      button->AddEventListener(PointerKind::Select, {this, [this, key, number](int, Ref<Node>) {
        if (number > 0) {
          ChooseSmall(number);
        } else {
          Choose(key);
        }
      }});
      buttons_.push_back({key, number, button});
    };
    for (const Large& large : activities_) {
      add(ui.optionsButton, Format("large_{0}", {large.key}), large.key, 0);
      for (const Small& small : large.smalls)
        add(ui.subclassButton, Format("small_{0}", {small.number}), large.key, small.number);
    }
    if (FindLarge(chosen_)) {  // the same ones stay chosen
      StayChosen(ButtonOf(chosen_));
      if (chosenSmall_ > 0) StayChosen(ButtonOf(chosen_, chosenSmall_));
    }
  }
  static void StayChosen(const Ref<TriggerListener>& button) {
    if (!button) return;
    button->DoSelectDontExcute();
    if (Ref<TriggerListenerGroup> tabs = button->triggerListenerGroup) tabs->selectedTrigger = button;
  }
  void Show(int key, int number, const std::string& caption, bool isLocked, bool hasNews) {
    const Ref<Node>& button = ButtonOf(key, number)->node;
    SetCaption(button, caption);
    SetGrey(button, isLocked);
    SetActive({button, "closed"}, isLocked);
    SetActive({button, "redPoint"}, hasNews);
  }
  Ref<TriggerListener> ButtonOf(int key, int number = 0) const {
    auto found =
        std::ranges::find_if(buttons_, [&](auto& button) { return button.key == key && button.number == number; });
    return found == buttons_.end() ? nullptr : found->widget;
  }
  const Large* FindLarge(int key) const {
    auto found = std::ranges::find(activities_, key, &Large::key);
    return found == activities_.end() ? nullptr : &*found;
  }

  // ---- chosen

  void Choose(int key) {
    const Large* large = FindLarge(key);
    if (!large || std::exchange(chosen_, key) == key) return;
    for (const Button& button : buttons_)
      if (button.number > 0) button.widget->node->SetActive(button.key == key);
    if (large->smalls.empty()) return ShowPage(large->panel, {key});
    chosenSmall_ = 0;
    ButtonOf(key, large->smalls[0].number)->DoSelect();
  }
  bool MayChoose(int key, int number) {
    const Large* large = FindLarge(key);
    auto small =
        large ? std::ranges::find(large->smalls, number, &Small::number) : std::vector<Small>::const_iterator();
    if (!large || small == large->smalls.end()) return false;
    if (small->isLocked && small->opensOn > 0)
      GameItemUtil::ShowSystemMessageByLanguage("openhappy_01", {small->opensOn});
    return !small->isLocked;
  }
  void ChooseSmall(int number) {
    const Large* large = FindLarge(chosen_);
    if (!large || std::exchange(chosenSmall_, number) == number) return;
    ShowPage(large->panel, large->key == carnival ? PooledList{number} : PooledList{large->key, number});
  }
};
REGISTER(OpenActivitySeleceUIPanel);
