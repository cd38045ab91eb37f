/*
 * Lets the player choose which notifications to get and set the quiet hours. Init fills the fields
 * from the player's properties, and the two lists ask for each row as it becomes visible. Since
 * the lists reuse their cells, a button can't keep the choice for a row; each Switches object
 * remembers it by the row's ID. Nothing is sent while the panel is open: OnClose sends the quiet
 * hours and then the choices of both lists.
 */
#include "net/network_manager.h"
#include "platform/text/input_field.h"
#include "properties/settings.h"
#include "records/settings.h"
#include "tables/daily_activities.h"
#include "tables/offline_push.h"
#include "ui/panel.h"
#include "ui/widgets/node_looks.h"

struct SystemPushActivityCellManifest {
  WIDGET(Text, name);
  WIDGET(Text, period);
  WIDGET(Text, time);
  WIDGET(Slider, slider);
};
class SystemPushActivityCell : public LoopViewPoolCell {
 public:
  SystemPushActivityCellManifest cellmanifest;
  void Init() override { ReadManifest(cellmanifest); }
};
REGISTER(SystemPushActivityCell);

struct SystemPushOfflineCellManifest {
  WIDGET(Text, name);
  WIDGET(Slider, slider);
};
class SystemPushOfflineCell : public LoopViewPoolCell {
 public:
  SystemPushOfflineCellManifest cellmanifest;
  void Init() override { ReadManifest(cellmanifest); }
};
REGISTER(SystemPushOfflineCell);

// A slider that looks like a switch. A tap anywhere on it moves it to the other end.
class SwitchSlider : public Slider {
 public:
  // There is no dragging among these kinds, and OnPointer calls Selectable directly, passing over
  // the handling in Slider. So only a click moves the value. From anywhere above minValue it goes
  // to minValue, otherwise to maxValue.
  PointerKinds Receives() const override { return {PointerKind::Down, PointerKind::Up, PointerKind::Click}; }
  void OnPointer(PointerKind kind, PointerEvent& event) override {
    Selectable::OnPointer(kind, event);
    if (kind == PointerKind::Click && interactable) value = value > minValue ? minValue : maxValue;
  }
};
REGISTER(SwitchSlider);

struct SystemPushPanelManifest {
  WIDGET(LoopVerticalScrollView, m_activityView, SystemPushActivityCell);
  WIDGET(LoopVerticalScrollView, m_offlineView, SystemPushOfflineCell);
  WIDGET(Slider, botherButton);  // a switch: 0 or 1
  WIDGET(InputField, botherBeginHorse);
  WIDGET(InputField, botherBeginMin);
  WIDGET(InputField, botherEndHorse);
  WIDGET(InputField, botherEndMin);
};

// Settings for notifications while the player is offline, and for quiet hours. The server stores them. They are sent
// when the panel closes.
class SystemPushPanel : public UIBase {
  // The switches of one of the two lists, for rows that have been visible.
  struct Switches {
    std::function<bool(int)> isOn;  // the server's setting
    std::function<void(std::vector<Switched>)> send;
    std::map<int, bool> on;  // by the row's ID
    std::vector<std::pair<Ref<TriggerListener>, int>> shown;  // the visible rows: the button and ID of each

    // The buttons hold the newest choices, so this must run before a button is given to another
    // row and before the choices are sent.
    void Read() {
      for (auto& [button, id] : shown) on[id] = button->Selected();
    }
  };
  SystemPushPanelManifest ui;
  Ref<NetObject> player_ = MainPlayer();
  // The prefix in ::Send is needed because the panel's own Send, which takes a Switches, hides the
  // global one.
  Switches activities_{[this](int id) { return ActivityNews::Find(player_, id)->on == 1; },
      [](auto switches) { ::Send(TellOfActivities{switches}); }, {}, {}};
  Switches offline_{[this](int id) { return NewsWhileAway::Find(player_, id)->on == 1; },
      [](auto switches) { ::Send(TellWhileAway{switches}); }, {}, {}};

  void Init() override {
    ReadManifest(ui);
    ui.m_activityView->SetHandler({this, &SystemPushPanel::ShowActivity});
    ui.m_offlineView->SetHandler({this, &SystemPushPanel::ShowOffline});
    // The size is cast before the subtraction, as an unsigned 0 minus 1 would wrap to a huge
    // number. An empty table gives max(0, -1) = 0.
    ui.m_activityView->Resume(std::max(0, int(ConfigManager::Get<ActivityPushCfgLoader>()->GetData().size()) - 1));
    ui.m_offlineView->Resume(std::max(0, ConfigManager::Get<OfflinePushCfgLoader>()->GetActivityCfgCount() - 1));
    ui.botherButton->SetSilently(float(player_->Get(prop::OpenBother)));
    ShowTime(ui.botherBeginHorse, ui.botherBeginMin, player_->Get(prop::BotherBegin));
    ShowTime(ui.botherEndHorse, ui.botherEndMin, player_->Get(prop::BotherEnd));
  }
  // 81000 seconds become 81000 / 3600 = 22 hours and 1800 / 60 = 30 minutes. TimeOf goes the other
  // way: 22 * 3600 + 30 * 60 = 81000. Seconds beyond a full minute are lost.
  static void ShowTime(const Ref<InputField>& hours, const Ref<InputField>& minutes, int seconds) {
    hours->text = Format("{0:D2}", {seconds / 3600});
    minutes->text = Format("{0:D2}", {seconds % 3600 / 60});
  }
  static int TimeOf(const Ref<InputField>& hours, const Ref<InputField>& minutes) {
    return ParseInt(hours->text.Get()) * 3600 + ParseInt(minutes->text.Get()) * 60;
  }

  void ShowActivity(Ref<LoopViewPoolCell> cell, int index) {
    // The list counts from 0, the keys of the table from 1.
    auto row = ConfigManager::Get<ActivityPushCfgLoader>()->GetConfig(index + 1);
    if (!row) return;
    auto& widgets = cell.As<SystemPushActivityCell>()->cellmanifest;
    SetText(widgets.name, row->ActivityName);
    SetText(widgets.period, row->ActivityDateDes);
    SetText(widgets.time, row->ActivityTimeDes);
    Bind(cell->node, widgets.slider, activities_, row->ID);
  }
  void ShowOffline(Ref<LoopViewPoolCell> cell, int index) {
    auto row = ConfigManager::Get<OfflinePushCfgLoader>()->GetActivityCfgByKey(index + 1);
    if (!row) return;
    auto& widgets = cell.As<SystemPushOfflineCell>()->cellmanifest;
    SetText(widgets.name, row->OfflineName);
    Bind(cell->node, widgets.slider, offline_, row->ID);
  }

  // Stores the old row's switch first, because the list reuses its cells.
  void Bind(const Ref<Node>& cell, const Ref<Slider>& slider, Switches& list, int id) {
    const Ref<Node> lock = cell->FindBelow("lock_screen");
    const Ref<TriggerListener> button = lock ? lock->GetBelow<TriggerListener>() : nullptr;
    // If a button that showed row 3 is reused for row 9, this stores its state under 3 before
    // SetSelected overwrites it below. Row 9 then gets its remembered choice, or the server's
    // setting if it hasn't been visible yet.
    list.Read();
    const auto known = list.on.find(id);
    const bool isOn = known == list.on.end() ? list.isOn(id) : known->second;
    if (slider) slider->SetSilently(isOn);
    if (!button) return;
    // A button may have only one entry. If the old one stayed, the next Read would store the state
    // of the new row under the old ID as well.
    std::erase_if(list.shown, [&](const auto& row) { return row.first == button; });
    list.shown.push_back({button, id});
    SetSelected(button, isOn);
  }

  // Sends everything without comparing it to the stored settings. The switch counts as on only
  // when its value has reached 1.
  void OnClose() override {
    ::Send(LeaveInPeace{.isOn = int(ui.botherButton->value) == 1,
        .begin = TimeOf(ui.botherBeginHorse, ui.botherBeginMin),
        .end = TimeOf(ui.botherEndHorse, ui.botherEndMin)});
    Send(activities_);
    Send(offline_);
  }
  static void Send(Switches& list) {
    // Taps since the last Bind exist only in the buttons, so they are collected once more. Rows
    // that were never visible have no entry and aren't part of the message.
    list.Read();
    std::vector<Switched> switches;
    for (auto& [id, on] : list.on) switches.push_back({id, on});
    list.send(switches);
  }
};
REGISTER(SystemPushPanel);
