/*
 * Lays a replacing Click listener over a button while something is in the way. The button's other
 * listeners stay registered but are passed over, so removing this one brings them back.
 */
#include "ui/buttons/obstacle.h"

#include "core/texts/language.h"
#include "ui/widgets/shortcuts.h"

class Obstacle : public Component {
 public:
  void Show(std::string text) {
    Ref<TriggerListener> button = node->Get<TriggerListener>();
    if (!text.empty()) button->AddEventListener(PointerKind::Click, {this, &Obstacle::Say});
    else if (!text_.empty()) button->RemoveEventListener(PointerKind::Click);
    // Stored last, because the branch above needs the old text to know whether this component has
    // a listener to remove; a listener that the panel set itself must stay.
    text_ = std::move(text);
  }

 private:
  void Say(int, Ref<Node>) { GameItemUtil::ShowSystemMessage(text_); }
  std::string text_;
};
REGISTER(Obstacle);

void ShowObstacle(WidgetOf<TriggerListener> button, std::string obstacle) {
  if (!button) return;
  SetGrey(static_cast<const Ref<TriggerListener>&>(button), !obstacle.empty());
  button->node->GetOrAdd<Obstacle>()->Show(std::move(obstacle));
}
