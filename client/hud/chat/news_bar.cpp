/*
 * Runs paid messages through a bar one at a time and turns server events about couples, flowers,
 * red packets, invitations and requests into panels, effects and buttons. OnCreate subscribes to
 * the events, and OnUpdate moves the bar through the steps Idle, Name, Pause and Line. Begin
 * resets time_ at each change of step, and all positions are computed from that time. The message
 * at index 0 of ChatModuleManager stays there until it has passed, and the next Idle frame takes
 * up its successor.
 */
#include "hud/chat/news_bar.h"

#include "core/config/panel_tables.h"
#include "records/friends.h"
#include "records/red_packets.h"
#include "records/team.h"
#include "records/weddings.h"
#include "services/chat/chat_module_manager.h"
#include "tables/sensitive_words.h"
#include "ui/effects/ui_effect.h"
#include "ui/openings/friends.h"
#include "ui/openings/guild.h"
#include "ui/openings/marriage.h"
#include "ui/panels/panel_manager.h"
#include "ui/widgets/shortcuts.h"

REGISTER(NewsBar);

void NewsBar::OnCreate() {
  SetActive(marquee, false);
  SetActive(redPacket, false);
  changes_.Listen<ProposalComes>({this, &NewsBar::OnProposal});
  changes_.Listen<ProposalWaits>({this, &NewsBar::OnOwnProposal});
  changes_.Listen<ProposalAccepted>({this, &NewsBar::OnMarried});
  changes_.Listen<ProposalEnds>({this, [] { ClosePanel("AskMarryPanel"); }});
  changes_.Listen<FlowersArrived>({this, &NewsBar::BeGiveGiftSuccessed});
  changes_.Listen<RedPacketCame>({this, &NewsBar::ShowNewRedPack});
  SetBtnClick(redPacket, {this, [this](int, Ref<Node>) {
    SetActive(redPacket, false);
    OpenPanel(VisitGuild{.place = "OnClickRedPacketBtn"});
  }});
  // Each button goes with the name of the record that it counts. The listener copies both, since
  // the list is gone by the time it is called. Without a main player the buttons are just hidden,
  // as there is nothing to listen to.
  for (auto& [button, record] : {std::pair(Ref<TriggerListener>(invitations), TeamInvitations::Record),
           std::pair(Ref<TriggerListener>(requests), FriendRequests::Record)}) {
    ShowCount(button, record);
    if (!MainPlayer()) continue;
    changes_.Listen(MainPlayer(), record, {this, [this, button, record] { ShowCount(button, record); }});
  }
}

void NewsBar::ShowCount(const Ref<TriggerListener>& button, const char* record) {
  // The rows are counted afresh on each call, so it does not matter whether a row was added or
  // removed.
  const int count = MainPlayer() ? MainPlayer()->GetRecordRowNum(record) : 0;
  SetActive(button, count > 0);
  if (button) SetText({button->node, "count/Text"}, count);
}

// First the name comes in from the right and stays at the left end; after a moment the line passes it.
void NewsBar::OnUpdate() {
  constexpr float paidSpeed = 200, trumpet_min_time = 0.5f, gap = 16;  // canvas units a second, seconds, units
  PaidChat paid;
  if (!marquee || !sender || !message) return;
  if (step_ == Step::Idle) {
    if (!ChatModuleManager::TryGetPaidChat(0, paid)) return;
    // Both texts must be set before the widths are read below. Idle runs on into the placing code,
    // so the new name starts at the right in this same frame.
    sender->SetText(PlainText(paid.player_name));
    message->SetText(ConfigManager::Get<SensitiveCfgLoader>()->FromatDirtyLanguage(PlainText(paid.content)));
    SetActive(marquee, true);
    Begin(Step::Name);
  }
  // With a bar of 600 and a name of 100, beside is 600 - 100 - 16 = 484. That is the width of the
  // strip and also where the line waits.
  const float room = marquee->Width(), name = sender->PreferredWidth(), line = message->PreferredWidth(),
              beside = room - name - gap;  // the name
  time_ += FrameClock::FrameTime();
  const float moved = time_ * paidSpeed;
  // In the example above the name starts at 500 and, with left_Add 0, needs 2.5 seconds to reach
  // 0. The line starts at 484 and moves three times as fast, so with right_Add 0 a line of 716 is
  // gone after 1200 / 600 = 2 seconds.
  const float nameAt = step_ == Step::Name ? room - name - moved * (time_ * left_Add + 1) : 0,
              lineAt = step_ == Step::Line ? beside - 3 * moved * (time_ * right_Add + 1) : beside;
  // In the frame in which the name arrives, nameAt can be below 0, so it is held at the left end.
  sender->node->GetRect()->SetAnchoredPosition({std::max(0.0f, nameAt), 0});
  strip->SetSizeDelta({beside, strip->SizeDelta().y});
  message->node->GetRect()->SetAnchoredPosition({lineAt, 0});
  if (step_ == Step::Name && nameAt <= 0) return Begin(Step::Pause);
  if (step_ == Step::Pause && time_ >= trumpet_min_time) return Begin(Step::Line);
  // The line is through when it has moved left by its own full width, not when its start reaches
  // the end.
  if (step_ != Step::Line || lineAt > -line) return;
  Begin(Step::Idle);
  SetActive(marquee, false);
  ChatModuleManager::RemovePaidChat(0);
}

void NewsBar::ShowNewRedPack() {
  if (!GetPanel("RedPacketPanel")) SetActive(redPacket, true);
}

void NewsBar::BeGiveGiftSuccessed(const FlowersArrived& flowers) {
  if (flowers.way != FlowersArrived::Received) return;
  // Flowers that arrive while petals still fall start the second anew. Without this, the older
  // routine would stop the petals of the newer gift too early.
  StopRoutine("flowers");
  StartRoutine(ShowFlowers(), "flowers");
  OpenPanel(ReceiveFlowers{.giver = flowers.role});
}

// Runs as a coroutine, so the wait does not hold up the frame. The effect needs the explicit stop
// at the end.
Routine NewsBar::ShowFlowers() {
  constexpr int petals = 8000079;
  PlayUIEffect(petals, effects, SortTypeEnum::FRONT, true);
  co_await Seconds(1);
  StopUIEffect(petals, effects);
}

void NewsBar::OnProposal(const ProposalComes& proposal) {
  OpenPanel(HearProposal{.name = proposal.name, .role = proposal.role, .grade = proposal.grade});
}
void NewsBar::OnOwnProposal(const ProposalWaits& proposal) {
  OpenPanel(AwaitAnswer{.name = proposal.name, .grade = proposal.grade});
}
void NewsBar::OnMarried() {
  ClosePanel("AskMarryPanel");
  PlayUIEffect(8000078, effects, SortTypeEnum::FRONT, true);
}
