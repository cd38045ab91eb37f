#include "net/network_manager.h"
#include "platform/widgets/toggle.h"
#include "records/chat.h"
#include "ui/panel.h"

struct ChatSettingPanelManifest {
  WIDGET(Toggle, m_WorldToggle);
  WIDGET(Toggle, m_GuildToggle);
  WIDGET(Toggle, m_TeamToggle);
  WIDGET(Toggle, m_MakeTeamToggle);
  WIDGET(Toggle, m_SystemToggle);
  WIDGET(TriggerListener, m_reset);
  WIDGET(TriggerListener, m_esc);
};

// The channels that the player wants to see in the small chat. The server stores the choice: 0 shows a channel.
class ChatSettingPanel : public UIBase {
  ChatSettingPanelManifest ui;
  struct Channel {
    Ref<Toggle> toggle;
    const char* property;
    void (*hide)(bool isHidden);
  };
  std::vector<Channel> channels_;

  template <IsCommand Command>
  static void Hide(bool isHidden) {
    Send(Command{isHidden});
  }
  void Init() override {
    ReadManifest(ui);
    channels_ = {{ui.m_WorldToggle, "WorldChannelSet", Hide<HideWorldChannel>},
        {ui.m_GuildToggle, "GuildChannelSet", Hide<HideGuildChannel>},
        {ui.m_TeamToggle, "TeamChannelSet", Hide<HideTeamChannel>},
        {ui.m_MakeTeamToggle, "MakeTeamChannelSet", Hide<HideRecruitingChannel>},
        {ui.m_SystemToggle, "SystemChannelSet", Hide<HideSystemChannel>}};
    for (const Channel& channel : channels_)
      channel.toggle->changed.Add({this, [hide = channel.hide](bool on) { hide(!on); }});
    SetBtnClick(ui.m_reset, {this, [] { Send(ShowAllChannels()); }});
    SetBtnClick(ui.m_esc, {this, [this] { Close(); }});
  }
  void OnStart() override { ShowChannels(); }
  void Register() override {
    for (const Channel& channel : channels_)
      Listen(MainPlayer(), channel.property, {this, &ChatSettingPanel::ShowChannels});
  }
  // Sets the switches without their events. Otherwise a change from the server would be sent back.
  void ShowChannels() {
    for (const Channel& channel : channels_)
      channel.toggle->SetSilently(MainPlayer()->GetPropInt(channel.property) < 1);
  }
};
REGISTER(ChatSettingPanel);
