#include "ui/panels/changes_to_show.h"

REGISTER(ChangesToShow);

void ChangesToShow::Note(const UIBase& panel, const Callback<void()>& show) {
  auto& changes = Instance()->changes_;
  const Change change{&panel, show};
  if (!std::ranges::count(changes, change)) changes.push_back(change);
}

// Changes made by a callback are shown in the next frame. Between two places there is no player, so nothing is shown.
void ChangesToShow::OnLateUpdate() {
  if (!MainPlayer()) return;
  for (size_t i = 0, end = changes_.size(); i < end; ++i)
    if (changes_[i].panel) Show(i);
  std::erase_if(changes_, [](const Change& change) { return !change.panel; });
}
void ChangesToShow::ShowNow(const UIBase& panel) {
  Ref<ChangesToShow> self = Existing();
  for (size_t i = 0; self && i < self->changes_.size(); ++i)
    if (self->changes_[i].panel == &panel) self->Show(i);
}
void ChangesToShow::Show(size_t index) {
  changes_[index].panel = nullptr;
  Callback<void()>(changes_[index].show).CallGuarded();
}

void ChangesToShow::Forget(const UIBase& panel) {
  if (const auto self = Existing())
    for (Change& change : self->changes_)
      if (change.panel == &panel) change.panel = nullptr;
}
