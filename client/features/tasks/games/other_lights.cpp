#include "net/net_object_manager.h"
#include "platform/scene/rect.h"
#include "records/tasks.h"

// Moves the lights of the small game, so that each quest has another picture. The first one, "bot1", stays, because the
// hint points there.
class OtherLights : public Component {
  static constexpr size_t moved = 3;
  // Places of "bot2" to "bot4" for one quest, then for the next; positive values are upwards.
  FIELD(std::vector<Vec2>, places);

  Ref<Rect> Part(const std::string& name, size_t number) const {
    const Ref<Node> part = node->FindChild(name + std::to_string(number));
    return part ? part->GetRect() : nullptr;
  }
  void OnEnable() override {
    const size_t ways = places.size() / moved;
    if (ways == 0 || !MainPlayer()) return;
    const size_t first = size_t(CompletedTasks::Of(MainPlayer()).Count()) % ways * moved;
    for (size_t i = 1; i <= moved; ++i) {
      const Ref<Rect> from = Part("bot", i), to = Part("bot", i + 1), line = Part("line", i);
      if (!from || !to || !line) return;
      to->SetAnchoredPosition(places[first + i - 1]);
      const Vec2 way = to->AnchoredPosition() - from->AnchoredPosition();
      line->SetAnchoredPosition(from->AnchoredPosition() + way / 2.0f);
      line->SetWidth(glm::length(way));
      line->node->SetLocalEuler({0, 0, glm::degrees(std::atan2(way.y, way.x))});
    }
  }
};
REGISTER(OtherLights);
