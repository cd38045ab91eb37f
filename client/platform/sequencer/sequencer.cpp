/*
 * Runs timed items from one clock, which Play sets to 0 and each update moves on by the frame's
 * time. Items go from Waits through Runs to Over: Show moves them on, and Stop puts the rest to
 * Over.
 */
#include "platform/sequencer/sequencer.h"

REGISTER(Sequencer);

// ---- SequenceItem

void SequenceItem::Follow(float time) {
  if (state_ == State::Waits) {
    if (time < at) return;
    state_ = State::Runs;
    Guarded(*this, [&] { Begin(); });
  }
  if (state_ != State::Runs) return;  // Begin may have ended the sequence
  // With `at` 2 and `seconds` 3, a time of 6 gives Move(3), so the final position is reached
  // exactly.
  Guarded(*this, [&] { Move(std::clamp(time - at, 0.0f, seconds)); });
}

void SequenceItem::Finish() {
  // The state changes before End, so End runs once even if it calls Stop. An item that still waits
  // is over without it.
  if (std::exchange(state_, State::Over) == State::Runs) Guarded(*this, [&] { End(); });
}

// ---- Sequencer

void Sequencer::Play() {
  Stop();
  items_ = node->GetAllBelow<SequenceItem>();
  std::ranges::stable_sort(items_, {}, [](auto& item) { return item->at; });
  for (auto& item : items_) {
    item->stage_ = node;
    item->state_ = SequenceItem::State::Waits;
  }
  time_ = 0;
  playing_ = true;
  Show();
}

void Sequencer::Stop() {
  if (!std::exchange(playing_, false)) return;
  for (auto& item : std::vector(items_))
    if (item) item->Finish();
}

void Sequencer::OnUpdate() {
  if (!playing_) return;
  time_ += FrameClock::FrameTime();
  Show();
}

void Sequencer::Show() {
  using State = SequenceItem::State;
  // A copy, because an item's code may call Play, which replaces items_ during the loop.
  const auto items = items_;
  auto each = [&](State state, auto step) {
    for (auto& item : items)
      if (playing_ && item && item->state_ == state) step(*item);
  };
  each(State::Runs, [&](SequenceItem& item) {
    item.Follow(time_);
    if (time_ >= item.at + item.seconds) item.Finish();
  });
  each(State::Waits, [&](SequenceItem& item) { item.Follow(time_); });
  if (std::ranges::all_of(items, [](auto& item) { return !item || item->state_ == State::Over; })) Stop();
}
