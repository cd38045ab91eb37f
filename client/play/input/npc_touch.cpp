/*
 * Decides how a tap on an NPC is answered and carries it through. Touch sorts out the cases, and
 * Approach either acts at once or starts a walk, which OnPathFindingCallBack completes. Both ways
 * can end in SendSoon, which tells the server after a short delay. The tapped NPC is kept in
 * clickNpcEntity_ from the tap until SendSoon takes it out, because the walk's callback gets only
 * the walker.
 */
#include "play/input/npc_touch.h"

#include "combat/rules/league_dialog.h"
#include "core/panels.h"
#include "entity/players/player_entity.h"
#include "entity/registry/entity_manager.h"
#include "entity/relations/rule_utils.h"
#include "net/network_manager.h"
#include "play/input/input_manager.h"
#include "play/input/npc_talk.h"
#include "play/talk/npc_dialog_panel.h"
#include "records/events.h"
#include "records/moving.h"
#include "records/scenes.h"
#include "tables/npcs.h"

REGISTER(NpcTouch);

static Row<NpcCfg> RowOf(const Ref<BaseEntity>& npc) { return FindNpc(npc->ConfigID()); }
// A SelectRange below 1, such as 0, counts as not set and gives 6.
static float RangeOf(const NpcCfg& row) { return row.SelectRange >= 1 ? float(row.SelectRange) : 6; }
// A tap on these NPCs is answered by the server's rules, without a dialog.
static bool IsServed(const NpcCfg& row) { return row.Script == "FlowNpc" || row.Script == "GatherNpc"; }
static bool Talks(const NpcCfg& row) { return row.Script == "funcnpc"; }

void NpcTouch::Touch(Ref<BaseEntity> npc, Ref<BaseEntity> self) {
  InputManager::Released(InputManager::touchScreenName);
  Row<NpcCfg> row = RowOf(npc);
  // An NPC with SelectAllow 1 is treated like one without a row: the tap moves the player as if it
  // had hit no NPC.
  if (!row || row->SelectAllow == 1) {
    LogInfo(Format("{0}  not find npc config", {npc->ConfigID()}));
    return InputManager::MainPlayerMoveByRay();
  }
  if (row->ID == 3003024) OpenPanel("FishingSelectPanel");
  if (Talks(*row) || IsServed(*row)) return Instance()->Approach(*row, npc, self);
  if (!RuleUtils::IsEnemy(self, npc)) return InputManager::MainPlayerMoveByRay();
  if (self->Target() != npc) self->RequestSelectTarget(npc->ID(), true);
}

// Some NPCs ask whether the player wants to join an event.
static void AskLeagueQuestion(const Ref<BaseEntity>& npc) {
  const LeagueDialog question = RuleUtils::GuildLeagueDialog(npc->ConfigID());
  // The rules answer with a question in any case; it belongs to this NPC only if the IDs agree.
  if (question.npc != npc->ConfigID()) return;
  auto panel = PanelManager::OpenPanel<NpcDialogPanel>("NpcDialogPanel");
  if (!panel) return;
  // The question is copied and the NPC is kept as an ID, since the button is pressed long after
  // this function has returned.
  const auto agree = [question, id = npc->ID()] {
    Send(RaiseEvent{.event = question.event, .step = question.dialog, .who = id});
  };
  panel->InitButtonAction({npc.get(), agree}, {});
}

void NpcTouch::Approach(const NpcCfg& row, Ref<BaseEntity> npc, Ref<BaseEntity> self) {
  clickNpcEntity_ = npc;
  if (NpcTalk::Serve(row, npc)) return;
  self->RequestSelectTarget(npc->ID(), true);
  // Leads from the NPC to the player with the height removed, so that neither the stopping place
  // nor the NPC's turn is tilted on a slope.
  const Vec3 way = (self->Position() - npc->Position()) * Vec3(1, 0, 1);
  if (RuleUtils::GetEntityDistance(self, npc) > RangeOf(row)) {
    // Aims half a unit inside the range, on the player's side: with a range of 6 he stops 5.5 from
    // the NPC. This leaves some room for the distance check after the walk.
    const Vec3 before = npc->Position() + glm::normalize(way) * (RangeOf(row) - 0.5f);
    return self->StartAutoMove(before, {this, &NpcTouch::OnPathFindingCallBack});
  }
  if (Talks(row)) {
    NpcTalk::Greet(row);
    NpcTalk::ShowNpcTalkPanel(npc);
  }
  AskLeagueQuestion(npc);
  if (!IsServed(row)) return npc->SetOrient(way, false);
  if (Ref<PlayerEntity> player = EntityManager::MainPlayer()) player->StopSmart();
  SendSoon();
}

// Whoever the player taps meanwhile doesn't take the place of this NPC. Two quick taps on the same one count once.
void NpcTouch::SendSoon() {
  if (Ref<PlayerEntity> player = EntityManager::MainPlayer()) player->IsFighting(false);
  const Ref<BaseEntity> npc = std::exchange(clickNpcEntity_, nullptr);
  if (!npc) return;
  // The routine bears the name of the NPC's node, so a second tap replaces the waiting one. Taps
  // at 0 and 0.3 seconds send one message, at 0.8.
  StopRoutine(npc->node->name);
  StartRoutine(SendCustom(npc), npc->node->name);
}
Routine NpcTouch::SendCustom(Ref<BaseEntity> npc) {
  co_await Seconds(0.5);
  // The NPC may have gone during the wait, so it is tested again.
  if (npc) Send(ComeUpTo{.who = npc->ID()});
}

void NpcTouch::OnPathFindingCallBack(Ref<BaseEntity> self, bool complete) {
  if (!complete) return;
  self->StopMove();
  // A copy is needed, since SendSoon empties the field. A walk that was broken off has returned
  // above and leaves the field as it is.
  const Ref<BaseEntity> npc = clickNpcEntity_;
  if (!npc) return;
  const Row<NpcCfg> row = RowOf(npc);
  if (!row) {
    clickNpcEntity_ = nullptr;
    return;
  }
  if (npc->Script() == "funcnpc") NpcTalk::ShowNpcTalkPanel(npc);
  // The distance is measured again because the NPC may have moved during the walk; out of range,
  // nothing is sent.
  if (IsServed(*row) && RuleUtils::GetEntityDistance(self, npc) <= RangeOf(*row)) SendSoon();
}
