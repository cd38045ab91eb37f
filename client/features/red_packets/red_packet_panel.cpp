// The red packets of the player's guild, and the messages about them.
#include "features/red_packets/red_packets.h"
#include "net/server_time_manager.h"
#include "platform/device/local_format.h"
#include "tables/red_packets.h"
#include "ui/dialogs/text_panels.h"
#include "ui/lists/chosen_rows.h"
#include "ui/openings/guild.h"
#include "ui/panel.h"

struct RedPacketCellManifest {
  WIDGET(SImage, avatar);
  WIDGET(Text, name);
  WIDGET(Text, kind);
  WIDGET(Rect, opened);  // only this or one of the next two is shown
  WIDGET(Rect, gone);
  WIDGET(Rect, open);
  WIDGET(Rect, see);     // opens the list of receivers
};
class RedPacketCell : public CellOf<RedPacketCellManifest> {};
REGISTER(RedPacketCell);

struct RedPacketPanelManifest {
  WIDGET(LoopVerticalScrollView, list, RedPacketCell);
  WIDGET(Text, log);
};
// Draws the list and the log from a copy of the records, read when the panel opens and again after
// changes. A record event only sets a flag, and the redraw waits for the late update.
class RedPacketPanel : public UIBase {
  HANDLER(OpenPacket);
  HANDLER(Explain);
  HANDLER(Give);

  RedPacketPanelManifest ui;
  ChosenRows<GuildPackets, &GuildPackets::packet> packets_;
  bool hasChanged_ = false;

  void Init() override {
    ReadManifest(ui);
    packets_.Use(ui.list, {this, &RedPacketPanel::ShowPacket});
  }
  void OnStart() override {
    // The rows have to be loaded before the log is drawn, as ShowLog reads them from packets_.
    packets_.Open(ReadRedPackets());
    ShowLog();
  }
  void Register() override { Listen<GuildPackets>(MainPlayer(), {this, &RedPacketPanel::Follow}); }
  void Follow(Ref<NetObject>, const std::string&, NetObjectRecordChangeTypes change, int, int, const Variant&) {
    // A Clear is not counted as a change, so the list stays as drawn until another kind of change
    // arrives.
    if (change != NetObjectRecordChangeTypes::Clear) hasChanged_ = true;
  }
  void OnLateUpdate() override {  // once for all changes of a frame
    // Reads and resets the flag in one step, so a frame without changes costs nothing more.
    if (!std::exchange(hasChanged_, false)) return;
    packets_.Show(ReadRedPackets());
    ShowLog();
  }

  // Gives null for a type without a configuration row. Both callers test for that and fall back to
  // a general text.
  static Row<RedPocketCfg> KindOf(const GuildPackets& packet) {
    return ConfigManager::Get<RedPocketCfgLoader>()->GetConfig(packet.type);
  }
  void ShowPacket(Ref<LoopViewPoolCell> cell, const GuildPackets& packet) {
    auto& row = cell.As<RedPacketCell>()->ui;
    SetPhoto(row.avatar, RedPacketAvatar(packet.profession));
    SetText(row.name, PlainText(packet.sender));
    SetText(row.kind, GetLanguageText(KindOf(packet) ? KindOf(packet)->Name : "name_redpoctet_000"));
    SetActive(row.opened, packet.opened == 1);
    // Having been opened by the player wins: a packet that is both opened and used up shows only
    // the opened mark.
    SetActive(row.gone, packet.opened != 1 && packet.IsGone());
    SetActive(row.open, packet.CanOpen());
    SetActive(row.see, !packet.CanOpen());
  }
  static std::string TimeOf(const GuildPackets& packet) {
    return DateAndShortTime(ServerTimeManager::ConvertDoubleToDateTime(packet.time));
  }
  void ShowLog() {
    std::string lines;
    for (const GuildPackets& packet : packets_.Rows()) {
      // A configured type has its own message, so type 5 reads "message_redpoctet_5" and gets only
      // the sender. Other types share message 0, which also gets the money.
      const std::string said = KindOf(packet)
          ? GameItemUtil::GetLanguageThenFormat("message_redpoctet_" + std::to_string(packet.type), {packet.sender})
          : GameItemUtil::GetLanguageThenFormat("message_redpoctet_0", {packet.sender, packet.money});
      // Each entry takes two lines, the time and then the message. The line break in front is left
      // out for the first entry, so the log doesn't begin with an empty line.
      lines += (lines.empty() ? "" : "\n") + TimeOf(packet) + "\n" + said;
    }
    SetText(ui.log, lines);
  }

  void OpenPacket(int, Ref<Node> row) {
    // A row without a packet is ignored. The packet is copied into the box, so the opened panel
    // keeps its values when this list is read again.
    if (auto packet = packets_.At(row)) OpenPanel(LookIntoPacket{.packet = New<Box<GuildPackets>>(*packet)});
  }
  void Explain() { ::Explain(GetLanguageText("text_ui_redpocket_3")); }
  void Give() {
    // Works from VIP level 4 on. Below that the click has no effect and shows no message.
    if (MainPlayer()->Get(prop::VIPLevel) > 3) OpenPanel("RedPacketGivePanel");
  }
};
REGISTER(RedPacketPanel);
