/*
 * Runs the course that the small games share. OnStart resets the game and starts a countdown if
 * asked to. The player's success and AutoClose both end in Finish, after which OnUpdate waits and
 * then calls Report.
 */
#include "features/tasks/games/task_game.h"

#include "core/timers/timer_manager.h"
#include "records/tasks.h"
#include "ui/effects/ui_effect.h"

void TaskGame::OnStart() {
  const auto [task, isStory] = Given<int, int>();
  task_ = task;
  isFinished_ = solvedItself_ = false;
  sinceFinish_ = 0;
  SetText(GetParts().time, "");
  SetActive(GetParts().hand, true);
  Reset();
  if (isStory != 1) return;
  TimerManger::Instance()->CallBack2.Add({this, &TaskGame::NoAuto});
  TimerManger::Instance()->SetTimer1(GetTimes().untilSolved, {this, &TaskGame::AutoClose});
}

void TaskGame::Touched() {
  TimerManger::Instance()->SetPasue();
  HideHint();
}

void TaskGame::AutoClose(int left) {
  if (!node->IsActive()) return;
  // The count still shows at 0; the game solves itself when it falls below.
  if (left >= 0) return SetText(GetParts().time, GameItemUtil::GetLanguageThenFormat("last_time_1", {left}));
  solvedItself_ = true;
  NoAuto();
  Solve();
  Finish();
}

void TaskGame::Finish() {
  isFinished_ = true;
  PlayUIEffect(7000005, GetParts().effect, SortTypeEnum::FRONT, true);
}

void TaskGame::OnUpdate() {
  if (isFinished_ && (sinceFinish_ += FrameClock::FrameTime()) > GetTimes().untilClosed) Report();
}

void TaskGame::Report() {
  // Cleared first, so that OnUpdate can't report the same step again.
  isFinished_ = false;
  Send(TaskStepDone{.task = task_});
  Close();
}
void TaskGame::Leave() {
  if (solvedItself_) Send(TaskStepDone{.task = task_});
  Close();
}
