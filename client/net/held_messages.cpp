/*
 * Sorts messages into kept ones, whose kind is being held, and free ones, which LetGo queues
 * behind any still there until TakeFree hands them over.
 */
#include "net/held_messages.h"

#include <algorithm>

REGISTER(HeldMessages);

void HeldMessages::LetGo() {
  Ref<HeldMessages> self = Instance();
  self->kinds_.clear();
  std::ranges::move(std::exchange(self->kept_, {}), std::back_inserter(self->free_));
}

// Leaves kinds_ alone, so later messages of these kinds are still held back.
void HeldMessages::Forget() { Instance()->kept_.clear(); }

bool HeldMessages::Keeps(const Message& message) {
  Ref<HeldMessages> self = Instance();
  if (std::ranges::count(self->kinds_, message.kind) == 0) return false;
  self->kept_.push_back(message);
  return true;
}

std::vector<HeldMessages::Message> HeldMessages::TakeFree() { return std::exchange(Instance()->free_, {}); }
