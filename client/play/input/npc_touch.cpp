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
static float RangeOf(const NpcCfg& row) { return row.SelectRange >= 1 ? float(row.SelectRange) : 6; }
// the server's rules answer a tap on these, without a talk
static bool IsServed(const NpcCfg& row) { return row.Script == "FlowNpc" || row.Script == "GatherNpc"; }
static bool Talks(const NpcCfg& row) { return row.Script == "funcnpc"; }

void NpcTouch::Touch(Ref<BaseEntity> npc, Ref<BaseEntity> self) {
  InputManager::Released(InputManager::touchScreenName);
  Row<NpcCfg> row = RowOf(npc);
  if (!row || row->SelectAllow == 1) {
    LogInfo(Format("{0}  not find npc config", {npc->ConfigID()}));
    return InputManager::MainPlayerMoveByRay();
  }
  if (row->ID == 3003024) OpenPanel("FishingSelectPanel");
  if (Talks(*row) || IsServed(*row)) return Instance()->Approach(*row, npc, self);
  if (!RuleUtils::IsEnemy(self, npc)) return InputManager::MainPlayerMoveByRay();
  if (self->Target() != npc) self->RequestSelectTarget(npc->ID(), true);
}

// Where he stops before somebody: on his way there, which may lead round a river.
static Vec3 PlaceBefore(Vec3 goal, Vec3 from, float apart) {
  constexpr float step = 0.1f;
  NavPath way;
  if (!Navigation::FindPath(from, goal, way)) return goal;
  const auto corners = way.Corners();
  for (size_t corner = corners.size(); corner-- > 1;) {
    const Vec3 back = corners[corner - 1] - corners[corner];
    const float length = glm::length(back);
    for (float gone = 0; gone < length; gone += step)
      if (const Vec3 stop = corners[corner] + back * (gone / length); glm::distance(stop, goal) >= apart) return stop;
  }
  return corners.front();
}

void NpcTouch::Approach(const NpcCfg& row, Ref<BaseEntity> npc, Ref<BaseEntity> self) {
  if (NpcTalk::Serve(row, npc)) return;
  self->RequestSelectTarget(npc->ID(), true);
  if (RuleUtils::GetEntityDistance(self, npc) <= RangeOf(row)) {
    if (Talks(row)) {
      NpcTalk::Greet(row);
      NpcTalk::OpenTask(npc);
    }
    return Meet(row, npc, self);
  }
  const auto walked = [this, npc](Ref<BaseEntity> walker, bool arrived) {
    if (arrived && npc) Reach(npc, walker);
  };
  self->StartAutoMove(PlaceBefore(npc->Position(), self->Position(), RangeOf(row) - 0.5f), {this, walked});
}

// Some people speak for an event: who says yes takes part.
static void AskLeagueQuestion(const Ref<BaseEntity>& npc) {
  const LeagueDialog question = RuleUtils::GuildLeagueDialog(npc->ConfigID());
  if (question.npc != npc->ConfigID()) return;
  auto panel = PanelManager::OpenPanel<NpcDialogPanel>("NpcDialogPanel");
  if (!panel) return;
  panel->InitButtonAction({npc.get(),
                              [question, id = npc->ID()] {
    Send(RaiseEvent{.event = question.event, .step = question.dialog, .who = id});
  }},
      {});
}

void NpcTouch::Meet(const NpcCfg& row, Ref<BaseEntity> npc, Ref<BaseEntity> self) {
  // on a long way he loses sight of him, and only who is meant stands still
  if (self->Target() != npc) self->RequestSelectTarget(npc->ID(), true);
  AskLeagueQuestion(npc);
  if (!IsServed(row)) return npc->SetOrient((self->Position() - npc->Position()) * Vec3(1, 0, 1), false);
  if (Ref<PlayerEntity> player = EntityManager::MainPlayer()) {
    player->StopSmart();
    player->IsFighting(false);
  }
  CallLater(0.5, {this, [npc] {
    if (npc) Send(ComeUpTo{.who = npc->ID()});
  }});
}

void NpcTouch::Reach(Ref<BaseEntity> npc, Ref<BaseEntity> self) {
  self->StopMove();
  const Row<NpcCfg> row = RowOf(npc);
  if (!row) return;
  if (Talks(*row)) NpcTalk::OpenTask(npc);
  if (RuleUtils::GetEntityDistance(self, npc) <= RangeOf(*row)) Meet(*row, npc, self);
}
