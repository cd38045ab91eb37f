/*
 * Hides a label by its opacity while one of its texts overlaps a shown cover, and shows it again
 * afterwards.
 */
#include "ui/look/gives_way.h"

#include "platform/text/text.h"
#include "platform/widgets/canvas_group.h"
#include "ui/widgets/areas.h"

REGISTER(CoversNames);
REGISTER(GivesWay);

bool CoversNames::Any(const Box2& area) {
  return std::ranges::any_of(shown_, [&](const CoversNames* cover) {
    // A cover whose graphic is disabled hides nothing, while one without a graphic counts by its
    // area alone.
    const Ref<Graphic> ground = cover->node->Get<Graphic>();
    return (!ground || ground->IsEnabled()) && Overlap(area, WorldAreaOf(*cover->node, cover->node->GetRect()->Area()));
  });
}

void GivesWay::OnLateUpdate() {
  const auto words = node->GetAllBelow<Text>(false);
  const bool isCovered = std::ranges::any_of(words, [](const Ref<Text>& text) {
    if (text->text->empty()) return false;
    Box2 area = text->node->GetRect()->Area();
    // Only the middle part with the words counts: 80 units of words in an area of 200 start 60
    // further right.
    const float width = std::min(area.width, text->PreferredWidth());
    area.x += (area.width - width) / 2;
    area.width = width;
    return CoversNames::Any(WorldAreaOf(*text->node, area));
  });
  const Ref<CanvasGroup> group = node->GetOrAdd<CanvasGroup>();
  if (const float opacity = isCovered ? 0.0f : 1.0f; group->opacity != opacity) group->opacity = opacity;
}
