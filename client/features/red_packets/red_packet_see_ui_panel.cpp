#include "core/texts/markup.h"
#include "features/red_packets/red_packets.h"
#include "net/network_manager.h"
#include "ui/lists/list_rows.h"
#include "ui/panel.h"

struct RedPackAcceptInfo {
  int money = 0;
  int64_t GUID = 0;
  std::string name;
  int prof = 0;
};

struct RedPacketSeeInfoCellManifest {
  WIDGET(SImage, avatar);
  WIDGET(Text, name);
  WIDGET(Text, money);
  WIDGET(SImage, icon);
};
class RedPacketSeeInfoCell : public CellOf<RedPacketSeeInfoCellManifest> {};
REGISTER(RedPacketSeeInfoCell);

struct RedPacketSeeUIPanelManifest {
  WIDGET(SImage, avatar);
  WIDGET(Text, belong_label);  // whose it is
  WIDGET(Rect, closed);        // to be opened
  WIDGET(Rect, receivers);     // or who has received what
  WIDGET(Text, summary);
  WIDGET(Rect, gone);
  WIDGET(LoopVerticalScrollView, list, RedPacketSeeInfoCell);
};

// One red packet, named by its id: the player opens it, and sees who has received how much.
class RedPacketSeeUIPanel : public UIBase {
  HANDLER(OpenPacket);

  RedPacketSeeUIPanelManifest ui;
  RedPacket packet_;
  ListRows<RedPackAcceptInfo> accepted_;
  bool asked_ = false;  // for a share of it

  void Init() override {
    ReadManifest(ui);
    accepted_.Use(ui.list, {this, &RedPacketSeeUIPanel::ShowReceiver});
  }
  void OnStart() override {
    const auto packets = ReadRedPackets();
    auto found = std::ranges::find(packets, Data().GetInt(0), &RedPacket::id);
    if (found == packets.end()) return Close();  // it has run out meanwhile
    packet_ = *found;
    SetPhoto(ui.avatar, RedPacketAvatar(packet_.prof));
    SetText(ui.belong_label, PlainText(packet_.name));
    SetActive(ui.receivers, false);
    SetActive(ui.gone, false);
    SetActive(ui.closed, packet_.CanOpen());
    asked_ = false;
    if (!packet_.CanOpen()) Look();
  }
  void Register() override {
    Listen(SERVER_CUSTOMMSG_GET_REDBAG_RET, {this, &RedPacketSeeUIPanel::OnOpened}, Hears::WhileShown);
    Listen(SERVER_CUSTOMMSG_LOOK_REDBAG, {this, &RedPacketSeeUIPanel::OnReceivers}, Hears::WhileShown);
    Listen(MainPlayer(), "redbag_list", {this, &RedPacketSeeUIPanel::FollowReceivers}, Hears::WhileShown);
  }

  void Look() { NetworkManager::SendCustom(CLIENT_CUSTOMMSG_REQ_LOOK_REDBAG, {packet_.id}); }
  // others open it, too
  void FollowReceivers(Ref<NetObject>, const std::string&, NetObjectRecordChangeTypes, int, int, const Variant&) {
    const auto packets = ReadRedPackets();
    auto now = std::ranges::find(packets, packet_.id, &RedPacket::id);
    if (now == packets.end() && ui.closed->node->IsActiveSelf()) return Close();  // it has run out unopened
    if (now == packets.end() || std::exchange(packet_.restAmount, now->restAmount) == now->restAmount) return;
    if (ui.receivers->node->IsActiveSelf()) Look();
  }
  void OpenPacket() {  // once: the answer shows what was in it
    if (std::exchange(asked_, true)) return;
    NetworkManager::SendCustom(CLIENT_CUSTOMMSG_REQ_GET_REDBAG, {packet_.id});
  }
  void OnOpened(SERVER_CUSTOM_MESSAGE_ENUM, QuickVarList& args) {
    if (args.GetInt(1) < 1) GameItemUtil::ShowSystemMessageByLanguage("text_ui_redpocket_2");
    Look();
  }
  void OnReceivers(SERVER_CUSTOM_MESSAGE_ENUM, QuickVarList& args) {
    std::vector<RedPackAcceptInfo> all;
    for (int i = 0; i + 4 <= args.Count(); i += 4)
      all.push_back({args.GetInt(i), args.GetLong(i + 1), args.GetString(i + 2), args.GetInt(i + 3)});
    accepted_.Open(all);
    const int count = accepted_.Count();
    SetActive(ui.closed, false);
    SetActive(ui.receivers, true);
    SetActive(ui.gone, count >= packet_.count);
    SetText(ui.summary,
        GameItemUtil::GetLanguageThenFormat(
            "text_ui_redpocket_1", {count, packet_.count, packet_.totalMoney, Markup(RedPacketMoney(packet_.type))}));
  }
  void ShowReceiver(Ref<LoopViewPoolCell> cell, const RedPackAcceptInfo& who) {
    auto& row = cell.As<RedPacketSeeInfoCell>()->ui;
    SetPhoto(row.avatar, RedPacketAvatar(who.prof));
    SetText(row.name, PlainText(who.name));
    SetText(row.money, who.money);
    SetPhoto(row.icon, "20882002");
  }
};
REGISTER(RedPacketSeeUIPanel);
