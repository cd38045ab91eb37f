/*
 * Needing checks its node in each late update and calls Show when the answer changes, and also
 * whenever it is enabled. LitWith then exchanges the button's look with a stored one, while
 * SeenWith changes the node's opacity and whether it can be hit.
 */
#include "ui/look/needs.h"

#include "platform/widgets/canvas_group.h"
#include "platform/widgets/image.h"
#include "platform/widgets/selectable.h"
#include "ui/lists/loop_scroll_view.h"
#include "ui/look/button_face.h"

REGISTER(LitWith);
REGISTER(SeenWith);

static bool IsThere(const Ref<Node>& needed) {
  if (!needed || !needed->IsActive()) return false;
  if (const Ref<LoopScrollView> list = needed->Get<LoopScrollView>()) return list->totalCount != 0;
  if (const Ref<RawImage> figure = needed->Get<RawImage>()) return figure->IsEnabled();
  const Ref<Node> lock = needed->FindBelow("lock");
  return !lock || !lock->IsActiveSelf();
}
void Needing::Look(bool anew) {
  const bool isThere = IsThere(needs);
  if (std::exchange(wasThere_, isThere) != isThere || anew) Show(isThere);
}

template <class Field, class Value>
static void Swap(Field& field, Value& other) {
  const Value before = field;
  field = std::exchange(other, before);
}
void LitWith::Show(bool isThere) {
  const Ref<Image> ground = node->Get<Image>();
  const Ref<Selectable> button = node->Get<Selectable>();
  const Ref<ButtonFace> face = node->Get<ButtonFace>();
  // Exchanging twice would undo it, so this must happen once per change. isLit_ starts as true
  // because the button starts with its lit look.
  if (!ground || !button || !face || std::exchange(isLit_, isThere) == isThere) return;
  Swap(ground->sprite, sprite);
  Swap(button->pressedSprite, pressedSprite);
  Swap(face->color, color);
  // ButtonFace sets colours only when its state changes, so the new one is applied here. A
  // disabled button keeps its disabled colour.
  for (auto& graphic : face->tinted)
    if (graphic && button->interactable) graphic->color = face->color;
}

void SeenWith::Show(bool isThere) {
  const Ref<CanvasGroup> group = node->GetOrAdd<CanvasGroup>();
  // `without` turns the condition around: the node is then seen while nothing is there.
  group->hit = isThere != without;
  group->opacity = isThere != without ? 1.0f : 0.0f;
}
