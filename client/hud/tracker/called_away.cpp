#include "entity/players/player_entity.h"
#include "entity/registry/entity_manager.h"
#include "hud/tracker/task_runner.h"
#include "net/for_role.h"
#include "net/subscriptions.h"
#include "services/tasks/task_flow.h"
#include "services/team.h"
#include "tables/scene_kind.h"
#include "tables/tasks.h"

// Whoever comes along when her leader sets out goes on afterwards with what she did by herself: with a task, or with
// her hunt. The leader has chosen to end his.
class CalledAway : public ManagerTemplate<CalledAway> {
  struct Work {
    int event = 0, scene = 0;  // for which she leaves it, and where it is
    int task = 0;
    PlayerEntity::Alone alone;
  };

  void InitManager() override {
    events_.Listen<TeamVote>({this, &CalledAway::OnVote});
    events_.Listen(GameEventTypes::MainUIReady, {this, &CalledAway::OnArrival});
  }
  void OnVote(const TeamVote& vote) {
    const bool isAsked = vote.kind == TeamVote::Asks;
    if (isAsked) *work_ = {};  // of a hunt that somebody has refused
    asked_ = isAsked && !Team::Leads() ? vote.event : 0;
  }
  void OnUpdate() override {  // until they set out: then all is gone at once
    const Ref<PlayerEntity> player = asked_ ? EntityManager::MainPlayer() : nullptr;
    if (player)
      work_ = {asked_, NetObjectManager::Scene()->ConfigID(), TaskFlow::State().TaskAtHand(), player->DoesAlone()};
  }
  void OnArrival(GameEventTypes, QuickVarList&) {
    asked_ = 0;
    if (work_->event == 0 || NetObjectManager::Scene()->GetPropInt("EventID") == work_->event) return;
    const Work work = std::exchange(*work_, {});
    if (NetObjectManager::Scene()->ConfigID() == work.scene) GoOn(work);
  }
  static void GoOn(const Work& work) {
    const Ref<PlayerEntity> player = EntityManager::MainPlayer();
    const Row<TaskMainCfg> task = FindTask(work.task);
    const auto loop = task ? TaskBook::Loop(task->Line) : std::nullopt;
    if (player && work.alone.tree && !work.alone.hunts) player->RunningSmart(work.alone.tree);
    else if (TaskBook::Find(work.task)) TaskRunner::Run(work.task, false);
    else if (loop && loop->loopStatus == TaskStatus::Acceptable) TaskRunner::GoToGiver(work.task);
  }

  int asked_ = 0;  // for which event
  ForRole<Work> work_;
  Subscriptions events_;
};
REGISTER(CalledAway);
