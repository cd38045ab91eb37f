#include "hud/chat/news_bar.h"

#include "core/config/panel_tables.h"
#include "records/friends.h"
#include "records/red_packets.h"
#include "records/team.h"
#include "records/weddings.h"
#include "services/chat/chat_markup.h"
#include "services/chat/chat_module_manager.h"
#include "tables/sensitive_words.h"
#include "ui/effects/ui_effect.h"
#include "ui/openings/friends.h"
#include "ui/openings/guild.h"
#include "ui/openings/marriage.h"
#include "ui/panels/panel_manager.h"
#include "ui/widgets/shortcuts.h"

REGISTER(NewsBar);

static bool IsAnyPacketLeft() {  // for the player to open
  for (const GuildPackets& packet : GuildPackets::Of(MainPlayer()))
    if (packet.CanOpen()) return true;
  return false;
}

void NewsBar::OnCreate() {
  SetActive(marquee, false);
  SetActive(redPacket, IsAnyPacketLeft());  // it may have come while he was away
  changes_.Listen<ProposalComes>({this, &NewsBar::OnProposal});
  changes_.Listen<ProposalWaits>({this, &NewsBar::OnOwnProposal});
  changes_.Listen<ProposalAccepted>({this, &NewsBar::OnMarried});
  changes_.Listen<ProposalEnds>({this, [] { ClosePanel("AskMarryPanel"); }});
  changes_.Listen<FlowersArrived>({this, &NewsBar::BeGiveGiftSuccessed});
  changes_.Listen<RedPacketCame>({this, &NewsBar::ShowNewRedPack});
  if (MainPlayer())
    changes_.Listen<GuildPackets>(MainPlayer(), {this, [this] {
      if (!IsAnyPacketLeft()) SetActive(redPacket, false);
    }});
  SetBtnClick(redPacket, {this, [this](int, Ref<Node>) {
    SetActive(redPacket, false);
    OpenPanel(VisitGuild{.place = "OnClickRedPacketBtn"});
  }});
  for (auto& [button, record] : {std::pair(Ref<TriggerListener>(invitations), TeamInvitations::Record),
           std::pair(Ref<TriggerListener>(requests), FriendRequests::Record)}) {
    ShowCount(button, record);
    if (!MainPlayer()) continue;
    changes_.Listen(MainPlayer(), record, {this, [this, button, record] { ShowCount(button, record); }});
  }
}

void NewsBar::ShowCount(const Ref<TriggerListener>& button, const char* record) {
  const int count = MainPlayer() ? MainPlayer()->GetRecordRowNum(record) : 0;
  SetActive(button, count > 0);
  if (button) SetText({button->node, "count/Text"}, count);
}

// First the name comes in from the right; after a moment the line follows, and takes it along.
void NewsBar::OnUpdate() {
  constexpr float paidSpeed = 200, pause = 0.5f, gap = 16;  // canvas units and seconds
  PaidChat paid;
  if (!marquee || !sender || !message) return;
  if (time_ < 0) {
    if (!ChatModuleManager::TryGetPaidChat(0, paid)) return;
    const int channel = int(CHAT_CHANNEL::Paid);
    sender->SetText(ChatMarkup::Clean(paid.player_name, channel));
    message->SetText(ConfigManager::Get<SensitiveCfgLoader>()->FromatDirtyLanguage(
        ChatMarkup::FormatSpecial(ChatMarkup::Clean(paid.content, channel))));
    SetActive(marquee, true);
    time_ = 0;
  }
  const float room = marquee->Width(), name = sender->PreferredWidth(), line = message->PreferredWidth();
  const float arrives = std::max(0.0f, room - name) / paidSpeed, runs = std::max(0.0f, time_ - arrives - pause);
  const float at = room - runs * paidSpeed;
  sender->node->GetRect()->SetAnchoredPosition(
      {std::min(std::max(gap, room - name - time_ * paidSpeed), at - name - gap), 0});
  message->node->GetRect()->SetAnchoredPosition({at, 0});
  time_ += FrameClock::FrameTime();
  if (runs * paidSpeed < room + line) return;
  time_ = -1;
  SetActive(marquee, false);
  ChatModuleManager::RemovePaidChat(0);
}

void NewsBar::ShowNewRedPack() { SetActive(redPacket, !GetPanel("RedPacketPanel")); }

void NewsBar::BeGiveGiftSuccessed(const FlowersArrived& flowers) {
  if (flowers.way != FlowersArrived::Received) return;
  PlayUIEffect(8000079, effects, SortTypeEnum::FRONT, true);
  OpenPanel(ReceiveFlowers{.giver = flowers.role});
}

void NewsBar::OnProposal(const ProposalComes& proposal) {
  OpenPanel(
      HearProposal{.name = proposal.name, .role = proposal.role, .grade = proposal.grade, .until = proposal.until});
}
void NewsBar::OnOwnProposal(const ProposalWaits& proposal) {
  OpenPanel(AwaitAnswer{.name = proposal.name, .grade = proposal.grade, .until = proposal.until});
}
void NewsBar::OnMarried() {
  ClosePanel("AskMarryPanel");
  PlayUIEffect(8000078, effects, SortTypeEnum::FRONT, true);
}
