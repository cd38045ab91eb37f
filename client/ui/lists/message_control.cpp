/*
 * Shows the end of a conversation and grows it backwards. Resume empties the content and FillUp
 * adds older messages one by one; AddMessage puts a new one at the other end, and a drag that ends
 * beyond the edge adds more old ones. All of them use AddCell, which takes a cell from the pool
 * and has itemHandler fill it. itemIndexStart is the oldest index reached so far.
 */
#include "ui/lists/message_control.h"

#include "platform/scene/scene.h"
#include "platform/widgets/layout.h"

REGISTER(MessageControl);

Ref<LoopViewPoolCell> MessageControl::AddCell(int index, bool newest) {
  Ref<LoopViewPoolCell> cell = pool->FetchItem();
  if (!cell) return nullptr;
  cell->node->SetParent(rect->content->node);
  // A cell joins at the end of the children. It must move to the front if it is the newest and
  // those come first, or if it is older and the oldest come first.
  if (newest == newestFirst) cell->node->SetAsFirst();
  cell->node->SetActive(true);
  Guarded(*cell, [&] { itemHandler(cell, index); });
  return cell;
}

Ref<LoopViewPoolCell> MessageControl::AddOlder() {
  return itemIndexStart > 0 ? AddCell(--itemIndexStart, false) : nullptr;
}

void MessageControl::Resume(int count) {
  // No message has a cell yet. AddOlder counts down before it uses the index, so with a count of 5
  // the first cell shows message 4.
  totalcount = itemIndexStart = itemIndexEnd = count;
  if (!pool || !rect || !rect->content) return;
  while (Ref<Node> last = Content().Child(Content().ChildCount() - 1))
    if (last->Get<LoopViewPoolCell>()) pool->PutItem(last);
    else Scene::DestroyNow(last);  // a line or picture from the sheet
  FillUp();
  if (!newestFirst) rect->SetNormalizedPosition(0, 1);
}

// Adds older messages until the view is full. A hidden line has no height.
void MessageControl::FillUp() {
  if (!pool || !rect || !rect->content) return;
  const float room = node->GetRect()->Height();
  float height = 0;
  for (auto& shown : Content().Children())
    if (shown->IsActiveSelf()) height += Layouts::Preferred(*shown, 1);
  // Goes on until the messages are higher than the view: with room for 100 and messages of 40, it
  // stops after the third, at 120. If the pool gives no cell, itemIndexStart still counts down, so
  // the loop ends.
  while (height <= room && itemIndexStart > 0) {
    Ref<LoopViewPoolCell> cell = AddOlder();
    Layouts::Now(rect->content->node);  // gives the cell its width, which its height depends on
    if (cell && cell->node->IsActiveSelf()) height += Layouts::Preferred(*cell->node, 1);
  }
}

void MessageControl::AddMessage() {
  if (!pool || !rect || !rect->content) return;
  // This and the place of the last message must be read before the children change.
  const bool follows = rect->NormalizedPosition(1) <= 0.01f;
  Ref<Node> read = newestFirst ? nullptr : Content().Child(Content().ChildCount() - 1);
  const float place = read ? read->GetRect()->AnchoredPosition().y : 0;
  if (++totalcount > maxCount) {  // all indices have moved by one
    if (itemIndexStart == 0 && Content().ChildCount() > 0)
      pool->PutItem(Content().Child(newestFirst ? Content().ChildCount() - 1 : 0));
    // With maxCount 30 and the oldest cell at index 20, a 31st message makes that cell's message
    // number 19, and the new one gets index 29. Shown cells aren't filled again, so a handler
    // shouldn't let them rely on their old index.
    itemIndexStart = std::max(0, itemIndexStart - 1);
    totalcount = maxCount;
  }
  itemIndexEnd = totalcount - 1;
  AddCell(itemIndexEnd, true);
  Layouts::Now(rect->content->node);
  if (follows) return rect->SetNormalizedPosition(0, 1);
  // If the layout moved the message from -100 to -120, the content goes up by 20. The message may
  // also have just gone back to the pool, if it was the only one; then there is nothing to hold in
  // place.
  if (!read || read->Parent() != rect->content->node) return;  // keep the message that the player is reading in place
  rect->content->SetAnchoredPosition(
      rect->content->AnchoredPosition() - Vec2(0, read->GetRect()->AnchoredPosition().y - place));
}

void MessageControl::OnPointer(PointerKind, PointerEvent&) {
  if (!pool || !rect || !rect->content) return;
  const float top = rect->content->WorldCorners()[1].y, seen = node->GetRect()->WorldCorners()[1].y;
  // With the newest first, older messages belong at the bottom, so it is enough that the content
  // has moved up. Otherwise its top must have been pulled below the top of the view.
  if (newestFirst ? top > seen : top < seen)
    for (int i = 0; i < showNum; ++i) AddOlder();
}
