#include "features/tasks/games/task_game.h"

#include <cmath>

#include "records/tasks.h"
#include "services/tasks/task_texts.h"
#include "ui/effects/ui_effect.h"

void TaskGame::ShowTitle() {  // several tasks end in the same game
  const Ref<Node> title = task_ > 0 ? node->FindBelow("Title") : nullptr;
  if (title) SetText(title->Get<Text>(), TaskTexts::Name(task_));
}

void TaskGame::OnStart() {
  const auto [task, isStory] = Given<int, int>();
  task_ = task;
  ShowTitle();
  isRunning_ = isStory == 1;
  isFinished_ = false;
  left_ = float(GetTimes().untilSolved);
  SetText(GetParts().time, "");
  SetActive(GetParts().hand, true);
  Reset();
}

void TaskGame::Touched() {
  isRunning_ = false;
  SetText(GetParts().time, "");
  SetActive(GetParts().hand, false);
}

void TaskGame::Finish() {
  if (std::exchange(isFinished_, true)) return;
  Touched();
  sinceFinish_ = 0;
  PlayUIEffect(7000005, GetParts().effect, SortTypeEnum::FRONT, true);
}

void TaskGame::OnUpdate() {
  if (isRunning_) {
    left_ -= FrameClock::FrameTime();
    SetText(GetParts().time, GameItemUtil::GetLanguageThenFormat("last_time_1", {std::max(0, int(std::ceil(left_)))}));
    if (left_ <= 0) {
      Solve();
      Finish();
    }
  }
  if (isFinished_ && (sinceFinish_ += FrameClock::FrameTime()) > GetTimes().untilClosed) Report();
}

void TaskGame::Report() {
  isFinished_ = false;
  if (task_ > 0) Send(TaskStepDone{.task = task_});
  Close();
}
void TaskGame::Leave() {
  if (isFinished_) {
    Report();
  } else {
    Close();
  }
}
