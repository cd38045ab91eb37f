/*
 * Keeps a list of all living groups and, in TestAll, notes for each sphere whether its group's
 * camera misses it; IsVisible only looks up these notes.
 */
#include "platform/draw/visibility_group.h"

// Never deleted, so that groups destroyed at program exit can still remove themselves.
static auto& groups = *new std::vector<VisibilityGroup*>;

VisibilityGroup::VisibilityGroup() { groups.push_back(this); }
VisibilityGroup::~VisibilityGroup() { Release(); }
void VisibilityGroup::Release() {
  std::erase(groups, this);
  hidden_.clear();
}

bool VisibilityGroup::IsVisible(int index) const {
  return index >= 0 && index < count && (size_t(index) >= hidden_.size() || !hidden_[index]);
}

void VisibilityGroup::TestAll() {
  for (VisibilityGroup* group : groups) {
    group->hidden_.clear();
    if (!group->camera || !group->enabled) continue;
    for (int i = 0; i < group->count && i < int(group->spheres.size()); ++i)
      group->hidden_.push_back(!group->camera->Sees(group->spheres[i].center, group->spheres[i].radius));
  }
}
