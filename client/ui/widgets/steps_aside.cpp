#include "ui/widgets/steps_aside.h"

#include "platform/widgets/canvas_group.h"
#include "ui/panels/panel_manager.h"
#include "ui/widgets/keeps_clear.h"

REGISTER(StepsAside);

bool StepsAside::IsInTheWay() const {
  const Box2 own = WorldAreaOf(*node, node->GetRect()->Area());
  return std::ranges::any_of(to, [&](const std::string& panel) {
    const Ref<Node> other = PanelManager::GetPanelTransform(panel);
    return other && other->IsActive() &&
        std::ranges::any_of(other->GetAllBelow<KeepsClear>(false), [&](const Ref<KeepsClear>& thing) {
      return !IsClear(*thing->node) && Overlap(own, KeepsClear::AreaOf(*thing->node));
    });
  });
}

void StepsAside::OnLateUpdate() {
  if (std::exchange(isAside_, IsInTheWay()) == isAside_) return;
  const Ref<CanvasGroup> group = node->GetOrAdd<CanvasGroup>();
  group->opacity = isAside_ ? 0.0f : 1.0f;
  group->hit = !isAside_;
}
