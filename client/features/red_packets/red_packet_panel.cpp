// The red packets of the player's guild, and what has been said of them.
#include "features/red_packets/red_packets.h"
#include "tables/red_packets.h"
#include "ui/buttons/obstacle.h"
#include "ui/dialogs/text_panels.h"
#include "ui/lists/chosen_rows.h"
#include "ui/panel.h"

struct RedPacketCellManifest {
  WIDGET(SImage, avatar);
  WIDGET(Text, name);
  WIDGET(Text, kind);
  WIDGET(Rect, opened);  // one of the three
  WIDGET(Rect, gone);
  WIDGET(Rect, open);
};
class RedPacketCell : public CellOf<RedPacketCellManifest> {};
REGISTER(RedPacketCell);

struct RedPacketPanelManifest {
  WIDGET(LoopVerticalScrollView, list, RedPacketCell);
  WIDGET(Text, log);
  WIDGET(TriggerListener, giveBtn);
};
class RedPacketPanel : public UIBase {
  HANDLER(OpenPacket);
  HANDLER(Explain);
  HANDLER(Give);

  RedPacketPanelManifest ui;
  ChosenRows<RedPacket, &RedPacket::id> packets_;

  void Init() override {
    ReadManifest(ui);
    packets_.Use(ui.list, {this, &RedPacketPanel::ShowPacket});
  }
  void OnStart() override {
    packets_.Open(ReadRedPackets());
    ShowLog();
    ShowGive();
  }
  void Register() override {
    Listen(MainPlayer(), "VIPLevel", {this, &RedPacketPanel::ShowGive}, Hears::WhileShown);
    using enum NetObjectRecordChangeTypes;
    Listen(MainPlayer(), "redbag_list",
        {this,
            [this](Ref<NetObject>, const std::string&, NetObjectRecordChangeTypes change, int, int, const Variant&) {
      packets_.Show(ReadRedPackets());
      if (change != SetValue) ShowLog();
    }},
        Hears::WhileShown);
  }

  static Row<RedPocketCfg> KindOf(const RedPacket& packet) {
    return ConfigManager::Get<RedPocketCfgLoader>()->GetConfig(packet.type);
  }
  void ShowPacket(Ref<LoopViewPoolCell> cell, const RedPacket& packet) {
    auto& row = cell.As<RedPacketCell>()->ui;
    SetPhoto(row.avatar, RedPacketAvatar(packet.prof));
    SetText(row.name, PlainText(packet.name));
    SetText(row.kind, GetLanguageText(KindOf(packet) ? KindOf(packet)->Name : "name_redpoctet_000"));
    SetActive(row.opened, packet.isAccept == 1);
    SetActive(row.gone, packet.isAccept != 1 && packet.IsGone());
    SetActive(row.open, packet.CanOpen());
  }
  void ShowLog() {
    std::string lines;
    for (const RedPacket& packet : packets_.Rows()) {
      const std::string said = KindOf(packet)
          ? GameItemUtil::GetLanguageThenFormat("message_redpoctet_" + std::to_string(packet.type), {packet.name})
          : GameItemUtil::GetLanguageThenFormat("message_redpoctet_0", {packet.name, packet.totalMoney});
      lines += (lines.empty() ? "" : "\n") + packet.time + "\n" + said;
    }
    SetText(ui.log, lines.empty() ? GetLanguageText("red_packets_no_news") : lines);
  }

  void OpenPacket(int, Ref<Node> row) {
    if (auto packet = packets_.At(row)) OpenPanel("RedPacketSeeUIPanel", UILAYER::NORMAL, {packet->id});
  }
  void Explain() {
    if (auto panel = OpenPanel("GuildDescriptionUIPanel").As<GuildDescriptionUIPanel>())
      panel->SetGuildText(GetLanguageText("text_ui_redpocket_3"));
  }
  void ShowGive() {
    constexpr int vip = 4;
    const bool mayGive = MainPlayer()->GetPropInt("VIPLevel") >= vip;
    ShowObstacle(ui.giveBtn, mayGive ? "" : GameItemUtil::GetLanguageThenFormat("redpacket_vip", {vip}));
  }
  void Give() { OpenPanel("RedPacketGivePanel"); }
};
REGISTER(RedPacketPanel);
