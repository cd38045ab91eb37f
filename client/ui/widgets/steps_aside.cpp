/*
 * Checks after each frame's updates whether the node has to make room, and hides or shows it when
 * the answer changes. One reason is an overlap with something that KeepsClear marks in the listed
 * panels, the other an active panel with a BookFrame above its own.
 */
#include "ui/widgets/steps_aside.h"

#include "platform/widgets/canvas_group.h"
#include "ui/look/book_frame.h"
#include "ui/panels/panel_manager.h"
#include "ui/widgets/keeps_clear.h"

REGISTER(StepsAside);

bool StepsAside::IsInTheWay() const {
  const Box2 own = WorldAreaOf(*node, node->GetRect()->Area());
  return std::ranges::any_of(to, [&](const std::string& place) {
    // "TargetInfoPanel/Top" splits at 15 into the panel and the path "Top"; without a slash the
    // whole panel is searched.
    const size_t panel = std::min(place.find('/'), place.size());
    Ref<Node> other = PanelManager::GetPanelTransform(place.substr(0, panel));
    if (other && panel < place.size()) other = other->Find(place.substr(panel + 1));
    return other && other->IsActive() &&
        std::ranges::any_of(other->GetAllBelow<KeepsClear>(false), [&](const Ref<KeepsClear>& thing) {
      return thing->HoldsSomething() && Overlap(own, KeepsClear::AreaOf(*thing->node));
    });
  });
}

bool StepsAside::LiesUnderBook() const {
  const auto& open = PanelManager::OpenPanels();  // the newest lies on top
  const auto own = std::ranges::find(open, node->GetAbove<UIBase>());
  return own != open.end() && std::any_of(own + 1, open.end(), [](const Ref<UIBase>& panel) {
    return panel->node->IsActive() && panel->node->GetBelow<BookFrame>();
  });
}

void StepsAside::OnLateUpdate() {
  if (std::exchange(isAside_, IsInTheWay() || (underBooks && LiesUnderBook())) == isAside_) return;
  // The node itself stays active, so this check can bring it back later.
  const Ref<CanvasGroup> group = node->GetOrAdd<CanvasGroup>();
  group->opacity = isAside_ ? 0.0f : 1.0f;
  group->hit = !isAside_;
}
