/*
 * Keeps callbacks under the address of their panel until Tell runs them or Forget drops them.
 */
#include "ui/panels/missed_changes.h"

REGISTER(MissedChanges);

void MissedChanges::Note(const UIBase& panel, const Callback<void()>& show) {
  Instance()->missed_[&panel].AddOnce(show);
}
void MissedChanges::Tell(const UIBase& panel) {
  // The entry is taken out first, so a callback may note something for the same panel again.
  if (auto missed = Instance()->missed_.extract(&panel)) missed.mapped().CallPresent();
}
void MissedChanges::Forget(const UIBase& panel) { if (const auto self = Existing()) self->missed_.erase(&panel); }
