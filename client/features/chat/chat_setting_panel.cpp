#include "net/network_manager.h"
#include "platform/widgets/toggle.h"
#include "ui/panel.h"

struct ChatSettingPanelManifest {
  WIDGET(Toggle, m_WorldToggle);
  WIDGET(Toggle, m_GuildToggle);
  WIDGET(Toggle, m_TeamToggle);
  WIDGET(Toggle, m_MakeTeamToggle);
  WIDGET(Toggle, m_SystemToggle);
  WIDGET(TriggerListener, m_reset);
};

// Which channels the player wants to read beside his game. The server keeps it: 0 shows a channel.
class ChatSettingPanel : public UIBase {
  ChatSettingPanelManifest ui;
  struct Channel {
    Ref<Toggle> toggle;
    const char* property;
    CLIENT_CUSTOM_MESSAGE_ENUM command;
  };
  std::vector<Channel> channels_;

  void Init() override {
    ReadManifest(ui);
    channels_ = {{ui.m_WorldToggle, "WorldChannelSet", CLIENT_CUSTOMMSG_HIDE_OR_SHOW_WORLD_CHANNEL},
                 {ui.m_GuildToggle, "GuildChannelSet", CLIENT_CUSTOMMSG_HIDE_OR_SHOW_GUILD_CHANNEL},
                 {ui.m_TeamToggle, "TeamChannelSet", CLIENT_CUSTOMMSG_HIDE_OR_SHOW_TEAM_CHANNEL},
                 {ui.m_MakeTeamToggle, "MakeTeamChannelSet", CLIENT_CUSTOMMSG_HIDE_OR_SHOW_MAKE_TEAM_CHANNEL},
                 {ui.m_SystemToggle, "SystemChannelSet", CLIENT_CUSTOMMSG_HIDE_OR_SHOW_SYSTEM_CHANNEL}};
    for (const Channel& channel : channels_)
      channel.toggle->changed.Add(
          {this, [command = channel.command](bool on) { NetworkManager::SendCustom(command, {on ? 0 : 1}); }});
    SetBtnClick(
        ui.m_reset, {this, [](int, Ref<Node>) { NetworkManager::SendCustom(CLIENT_CUSTOMMSG_CHANNEL_SET_DEFAULT); }});
  }
  void OnStart() override { for (const Channel& channel : channels_) ShowChannel(channel); }
  void Register() override {
    for (const Channel& channel : channels_)
      Listen(MainPlayer(), channel.property, {this, [channel] { ShowChannel(channel); }});
  }
  // silently: a change that the server tells is no tap, and must not be sent back
  static void ShowChannel(const Channel& channel) {
    channel.toggle->SetSilently(MainPlayer()->GetPropInt(channel.property) < 1);
  }
};
REGISTER(ChatSettingPanel);

// The same as a page of the settings.
class SystemChatPanel : public ChatSettingPanel {};
REGISTER(SystemChatPanel);
