/*
 * Switches one packet between a closed view and a list of receivers. OnStart copies the given
 * packet, then either shows the closed view or asks for the receivers at once. Opening takes two
 * requests: the answer to OpenRedPacket leads to SeeRedPacket, and the answer to that fills the
 * list and swaps the views.
 */
#include "features/red_packets/red_packets.h"
#include "net/network_manager.h"
#include "records/red_packets.h"
#include "ui/lists/list_rows.h"
#include "ui/openings/guild.h"
#include "ui/panel.h"

struct RedPacketSeeInfoCellManifest {
  WIDGET(SImage, avatar);
  WIDGET(Text, name);
  WIDGET(Text, money);
  WIDGET(SImage, icon);
};
class RedPacketSeeInfoCell : public CellOf<RedPacketSeeInfoCellManifest> {};
REGISTER(RedPacketSeeInfoCell);

struct RedPacketSeeUIPanelManifest {
  WIDGET(Rect, closed);     // shown while the packet can be opened
  WIDGET(Rect, receivers);  // the list of receivers, shown otherwise
  WIDGET(Text, summary);
  WIDGET(Rect, gone);
  WIDGET(LoopVerticalScrollView, list, RedPacketSeeInfoCell);
};

// A red packet as it was when the panel was opened. The player opens it here, and sees how much each receiver got.
class RedPacketSeeUIPanel : public UIBase {
  HANDLER(OpenPacket);

  RedPacketSeeUIPanelManifest ui;
  GuildPackets packet_;
  bool hasAsked_ = false;  // until then, answers are about the packet that the player has looked at before
  ListRows<RedPacketShares::Share> accepted_;

  void Init() override {
    ReadManifest(ui);
    accepted_.Use(ui.list, {this, &RedPacketSeeUIPanel::ShowReceiver});
  }
  void OnStart() override {
    const auto packet = Given<LookIntoPacket>().packet;
    // Without a packet there is nothing to show, so the panel closes before any field is changed.
    if (!packet) return Close();
    packet_ = packet->value;
    hasAsked_ = false;
    // Both views have their own avatar and sender label. Filling them here means that later steps
    // only need to switch visibility.
    for (const auto& view : {ui.closed, ui.receivers}) {
      SetPhoto({view->node, "avatar"}, RedPacketAvatar(packet_.profession));
      SetText({view->node, "belong_label"}, PlainText(packet_.sender));
    }
    // The list stays hidden until the shares arrive. For a packet that can't be opened, neither
    // view is visible between the request and its answer.
    SetActive(ui.receivers, false);
    SetActive(ui.gone, false);
    SetActive(ui.closed, packet_.CanOpen());
    if (!packet_.CanOpen()) Look();
  }
  void Register() override {
    Listen<RedPacketOpened>({this, &RedPacketSeeUIPanel::OnOpened});
    Listen<RedPacketShares>({this, &RedPacketSeeUIPanel::OnReceivers});
  }

  void Look() {
    hasAsked_ = true;
    Send(SeeRedPacket{packet_.packet});
  }
  void OpenPacket() {
    // Set before sending, because OnOpened and OnReceivers drop whatever comes while the flag is
    // false.
    hasAsked_ = true;
    Send(OpenRedPacket{packet_.packet});
  }
  void OnOpened(const RedPacketOpened& result) {
    if (!hasAsked_) return;
    // Getting no share only adds a message. The receivers are requested in either case, so the
    // player still sees who was faster.
    if (result.hasShare < 1) GameItemUtil::ShowSystemMessageByLanguage("text_ui_redpocket_2");
    Look();
  }
  void OnReceivers(const RedPacketShares& all) {
    if (!hasAsked_) return;
    accepted_.Open(all.shares);
    // Counted after the new shares are loaded, since the summary and the mark below both depend on
    // it.
    const int count = accepted_.Count();
    SetActive(ui.closed, false);
    SetActive(ui.receivers, true);
    // The packet is used up once there are as many receivers as shares: with 10 shares, 10
    // receivers show the mark and 9 don't.
    SetActive(ui.gone, count >= packet_.shares);
    SetText(ui.summary,
        GameItemUtil::GetLanguageThenFormat(
            "text_ui_redpocket_1", {count, packet_.shares, packet_.money, RedPacketCurrency(packet_.type)}));
  }
  void ShowReceiver(Ref<LoopViewPoolCell> cell, const RedPacketShares::Share& who) {
    auto& row = cell.As<RedPacketSeeInfoCell>()->ui;
    SetPhoto(row.avatar, RedPacketAvatar(who.profession));
    SetText(row.name, PlainText(who.name));
    SetText(row.money, who.money);
    SetPhoto(row.icon, "20882002");
  }
};
REGISTER(RedPacketSeeUIPanel);
