/*
 * Loads all lines of a quest in the constructor and hands them out one at a time through Next. For
 * a quest given by somebody, the constructor also picks the half that applies: the opening until
 * it is done, the numbered slots afterwards. A talk only moves forward, so hearing it again takes
 * a new TaskTalk.
 */
#include "features/tasks/task_talk.h"

#include "core/texts/language.h"
#include "services/tasks/task_book.h"
#include "services/tasks/task_texts.h"
#include "tables/task_steps.h"

static bool IsSaidByPlayer(int task) {  // over his head, to get it done: the other has heard it
  constexpr int speaks = 5;
  Row<TaskTalkCfg> step = ConfigManager::Get<TaskTalkCfgLoader>()->GetConfig(task);
  return step && step->TalkType == speaks;
}

static bool IsGivenBySomebody(int task) {
  Row<TaskMainCfg> row = FindTask(task);
  return row && row->AcceptNPC > 0;
}

TaskTalk::TaskTalk(int task) {
  if (task <= 0) return;
  const std::string key = "event_test_" + std::to_string(TaskTexts::KeyOf(task));
  opening_ = GameItemUtil::GetLanguage(key);
  for (int i = 0; i < Slots; ++i) {
    m_mTask_[size_t(i)] = GameItemUtil::GetLanguage(key + "_m" + std::to_string(i));
    m_nTask_[size_t(i)] = GameItemUtil::GetLanguage(key + "_n" + std::to_string(i));
    // Ends as the last slot in which the other has a line.
    if (!m_nTask_[size_t(i)].empty()) showIndex_ = i;
  }
  nextIsMine_ = !m_mTask_[1].empty();
  openingIsMine_ = IsSaidByPlayer(task);
  const auto known = TaskBook::Find(task);
  isUnderWay_ = known && known->Status() == TaskStatus::Running;
  if (!known || !IsGivenBySomebody(task) || (m_mTask_[1].empty() && m_nTask_[1].empty())) return;
  asks_ = !known->IsDone();
  if (!asks_) opening_.clear();
}

bool TaskTalk::Next(Line& line) {
  if (!opening_.empty()) {
    line = {openingIsMine_, std::exchange(opening_, ""), false};
    return true;
  }
  if (asks_) return false;
  const size_t at = size_t(m_curIndex_);
  if (m_curIndex_ >= Slots || (m_mTask_[at].empty() && m_nTask_[at].empty())) return false;
  const bool mine = nextIsMine_ ? !m_mTask_[at].empty() : m_nTask_[at].empty();  // a gap of one is the other's turn
  line = {mine, (mine ? m_mTask_ : m_nTask_)[at], !mine && m_curIndex_ == showIndex_};
  // Each call uses up one slot, even if both have a line there: with slots 1 and 2 full on both
  // sides, the player's first line is followed by the other's second. In slot 9 this reads the
  // spare slot 10.
  nextIsMine_ = mine ? m_nTask_[at + 1].empty() : !m_mTask_[at + 1].empty();
  ++m_curIndex_;
  return true;
}
