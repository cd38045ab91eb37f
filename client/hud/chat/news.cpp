// Shows what comes from other players: paid messages, invitations and requests, red packets, flowers and proposals.
#include "hud/chat/system_message_panel.h"
#include "records/red_packets.h"
#include "records/team.h"
#include "services/chat/chat_module_manager.h"
#include "ui/effects/ui_effect.h"
#include "ui/openings/friends.h"
#include "ui/openings/marriage.h"
#include "ui/panels/panel_manager.h"

// Register calls this after Init has hidden the buttons. The two count listeners hang on the main
// player's object, so they come last, after the early return for a missing player. The listeners
// above that return work without a player.
void SystemMessagePanel::FollowNews() {
  Listen<ProposalComes>({this, [](const ProposalComes& proposal) {
    OpenPanel(HearProposal{.name = proposal.name, .role = proposal.role, .grade = proposal.grade});
  }});
  Listen<ProposalWaits>({this,
      [](const ProposalWaits& proposal) { OpenPanel(AwaitAnswer{.name = proposal.name, .grade = proposal.grade}); }});
  Listen<ProposalAccepted>({this, [this] {
    ClosePanel("AskMarryPanel");
    PlayUIEffect(8000078, ui.marrySuccessEffect, SortTypeEnum::FRONT, true);
  }});
  Listen<ProposalEnds>({this, [] { ClosePanel("AskMarryPanel"); }});
  Listen<FlowersArrived>({this, &SystemMessagePanel::BeGiveGiftSuccessed});
  Listen<RedPacketCame>({this, &SystemMessagePanel::ShowNewRedPack});

  const auto showInvitations = [this] { ShowCount(ui.invitations, TeamInvitations::Of(MainPlayer()).Count()); };
  const auto showRequests = [this] { ShowCount(ui.requests, FriendRequests::Of(MainPlayer()).Count()); };
  // Init hides the invitations button but not this one, so it is hidden here.
  if (!MainPlayer()) return SetActive(ui.requests, false);
  showInvitations();
  showRequests();
  Listen<TeamInvitations>(MainPlayer(), {this, showInvitations});
  Listen<FriendRequests>(MainPlayer(), {this, showRequests});
}
void SystemMessagePanel::ShowCount(const Ref<TriggerListener>& button, int count) {
  SetActive(button, count > 0);
  if (button) SetText({button->node, "count"}, count);
}
void SystemMessagePanel::ShowNewRedPack() {
  if (!GetPanel("RedPacketPanel")) SetActive(ui.redPacket, true);
}

// First the plate with the sender's name slides in to the mark. After a moment the message follows.
void SystemMessagePanel::UpdatePaid() {
  constexpr float paidSpeed = 200, trumpet_min_time = 0.5f;  // canvas units per second, seconds
  // All five widgets are dereferenced below, so nothing runs until each exists.
  if (!ui.marquee || !ui.namePlate || !ui.strip || !ui.message || !ui.endMark) return;
  Node &plate = *ui.namePlate->node, &strip = *ui.strip->node;
  const float end = ui.endMark->node->Position().x;
  const auto move = [](Node& node, float x) { node.SetLocalPosition({x, node.LocalPosition().y, 0}); };
  stepTime_ += FrameClock::FrameTime();
  const float way = stepTime_ * paidSpeed;
  if (step_ == Step::Idle) {
    PaidChat paid;
    // This reads the first paid message without taking it out. It stays at index 0 until the last
    // step removes it, and then Idle finds the next one.
    if (!ChatModuleManager::TryGetPaidChat(0, paid)) return;
    SetText(ui.sender, PlainText(paid.player_name));
    ui.message->SetText(ChatModuleManager::PaidWords(paid));
    move(plate, 0);
    move(strip, 0);
    SetActive(ui.marquee, true);
    Begin(Step::Name);
  } else if (step_ == Step::Name) {
    if (plate.Position().x <= end) return Begin(Step::Pause);
    // The way grows with the square of the time. With left_Add 0.5 the plate is 200 * 2 * (2 * 0.5
    // + 1) = 800 units to the left after two seconds. The test above compares scene positions,
    // while the move sets the local one.
    move(plate, -way * (stepTime_ * left_Add + 1));
  } else if (step_ == Step::Pause) {
    if (stepTime_ > trumpet_min_time) Begin(Step::Line);
  } else if (step_ == Step::Line) {
    if (strip.Position().x <= end) return Begin(Step::End);
    move(strip, -3 * way * (stepTime_ * right_Add + 1));
    // The plate may have run past the mark in its last frame, because the test comes before the
    // move. This holds it exactly on the mark while the message moves.
    plate.SetPosition({end, plate.Position().y, plate.Position().z});
  } else {
    SetActive(ui.marquee, false);
    // Removed last, so that a message keeps its place until it has been shown in full.
    ChatModuleManager::RemovePaidChat(0);
    Begin(Step::Idle);
  }
}

void SystemMessagePanel::BeGiveGiftSuccessed(const FlowersArrived& flowers) {
  constexpr int petals = 8000079;
  // Flowers that went any other way get neither petals nor a panel.
  if (flowers.way != FlowersArrived::Received) return;
  PlayUIEffect(petals, ui.flowers, SortTypeEnum::FRONT, true);
  CallLater(1, {this, [this] { StopUIEffect(petals, ui.flowers); }});
  OpenPanel(ReceiveFlowers{.giver = flowers.role});
}
