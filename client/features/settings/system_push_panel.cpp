#include "net/network_manager.h"
#include "platform/text/input_field.h"
#include "platform/widgets/toggle.h"
#include "properties/settings.h"
#include "records/settings.h"
#include "tables/daily_activities.h"
#include "tables/offline_push.h"
#include "ui/panel.h"

struct SystemPushActivityCellManifest {
  WIDGET(Text, name);
  WIDGET(Text, period);
  WIDGET(Text, time);
  WIDGET(Toggle, lock_screen);
};
class SystemPushActivityCell : public LoopViewPoolCell {
 public:
  SystemPushActivityCellManifest cellmanifest;
  void Init() override { ReadManifest(cellmanifest); }
};
REGISTER(SystemPushActivityCell);

struct SystemPushOfflineCellManifest {
  WIDGET(Text, name);
  WIDGET(Toggle, lock_screen);
};
class SystemPushOfflineCell : public LoopViewPoolCell {
 public:
  SystemPushOfflineCellManifest cellmanifest;
  void Init() override { ReadManifest(cellmanifest); }
};
REGISTER(SystemPushOfflineCell);

struct SystemPushPanelManifest {
  WIDGET(LoopVerticalScrollView, m_activityView, SystemPushActivityCell);
  WIDGET(LoopVerticalScrollView, m_offlineView, SystemPushOfflineCell);
  WIDGET(Toggle, botherButton);
  WIDGET(InputField, botherBeginHorse);
  WIDGET(InputField, botherBeginMin);
  WIDGET(InputField, botherEndHorse);
  WIDGET(InputField, botherEndMin);
};

// What the player is told about while he is away, and when he wants to be left in peace. The server keeps it; it
// hears of each switch at once, as he may go from here to another role, and of all when the settings are closed.
class SystemPushPanel : public UIBase {
  // One of the two lists: the switches of the rows that have been seen.
  struct Switches {
    std::function<bool(int)> isOn;  // as the server has it
    std::function<void(std::vector<Switched>)> send;
    std::map<int, bool> on;  // by their ids
  };
  SystemPushPanelManifest ui;
  Ref<NetObject> m_player = MainPlayer();
  Switches activities{[this](int id) { return ActivityNews::Find(m_player, id)->on == 1; },
      [](auto switches) { ::Send(TellOfActivities{switches}); }, {}};
  Switches offline{[this](int id) { return NewsWhileAway::Find(m_player, id)->on == 1; },
      [](auto switches) { ::Send(TellWhileAway{switches}); }, {}};

  void Init() override {
    ReadManifest(ui);
    ui.m_activityView->SetHandler({this, &SystemPushPanel::ShowActivity});
    ui.m_offlineView->SetHandler({this, &SystemPushPanel::ShowOffline});
    ui.m_activityView->Resume(std::max(0, int(ConfigManager::Get<ActivityPushCfgLoader>()->GetData().size()) - 1));
    ui.m_offlineView->Resume(std::max(0, ConfigManager::Get<OfflinePushCfgLoader>()->GetActivityCfgCount() - 1));
    ui.botherButton->SetSilently(m_player->Get(prop::OpenBother) == 1);
    ShowTime(ui.botherBeginHorse, ui.botherBeginMin, m_player->Get(prop::BotherBegin));
    ShowTime(ui.botherEndHorse, ui.botherEndMin, m_player->Get(prop::BotherEnd));
    ui.botherButton->changed.Add({this, [this](bool) { SendRest(); }});
    for (auto& field : {ui.botherBeginHorse, ui.botherBeginMin, ui.botherEndHorse, ui.botherEndMin})
      field->endEdit.Add({this, &SystemPushPanel::TakeTimes});
  }
  static void ShowTime(const Ref<InputField>& hours, const Ref<InputField>& minutes, int seconds) {
    hours->text = Format("{0:D2}", {seconds / 3600});
    minutes->text = Format("{0:D2}", {seconds % 3600 / 60});
  }
  static int TimeOf(const Ref<InputField>& hours, const Ref<InputField>& minutes) {
    return ParseInt(hours->text.Get()) * 3600 + ParseInt(minutes->text.Get()) * 60;
  }
  void TakeTimes(const std::string&) {
    constexpr int day = 24 * 3600;  // 24:00 is 00:00
    ShowTime(ui.botherBeginHorse, ui.botherBeginMin, TimeOf(ui.botherBeginHorse, ui.botherBeginMin) % day);
    ShowTime(ui.botherEndHorse, ui.botherEndMin, TimeOf(ui.botherEndHorse, ui.botherEndMin) % day);
    SendRest();
  }

  void ShowActivity(Ref<LoopViewPoolCell> cell, int index) {
    auto row = ConfigManager::Get<ActivityPushCfgLoader>()->GetConfig(index + 1);
    if (!row) return;
    auto& widgets = cell.As<SystemPushActivityCell>()->cellmanifest;
    SetText(widgets.name, row->ActivityName);
    SetText(widgets.period, row->ActivityDateDes);
    SetText(widgets.time, row->ActivityTimeDes);
    Bind(widgets.lock_screen, activities, row->ID);
  }
  void ShowOffline(Ref<LoopViewPoolCell> cell, int index) {
    auto row = ConfigManager::Get<OfflinePushCfgLoader>()->GetActivityCfgByKey(index + 1);
    if (!row) return;
    auto& widgets = cell.As<SystemPushOfflineCell>()->cellmanifest;
    SetText(widgets.name, row->OfflineName);
    Bind(widgets.lock_screen, offline, row->ID);
  }

  // Cells are used again for other rows, so each row's switch is remembered.
  void Bind(const Ref<Toggle>& toggle, Switches& list, int id) {
    auto known = list.on.find(id);
    if (known == list.on.end()) known = list.on.emplace(id, list.isOn(id)).first;
    toggle->changed = {};
    toggle->SetSilently(known->second);
    toggle->changed.Add({this, [list = &list, id](bool on) {
      list->on[id] = on;
      Send(*list);
    }});
  }

  void OnClose() override {
    SendRest();
    Send(activities);
    Send(offline);
  }
  void SendRest() const {
    ::Send(LeaveInPeace{.isOn = ui.botherButton->isOn,
        .begin = TimeOf(ui.botherBeginHorse, ui.botherBeginMin),
        .end = TimeOf(ui.botherEndHorse, ui.botherEndMin)});
  }
  static void Send(const Switches& list) {
    std::vector<Switched> switches;
    for (auto& [id, on] : list.on) switches.push_back({id, on});
    list.send(switches);
  }
};
REGISTER(SystemPushPanel);
