/*
 * Small components that fit a node to its text, its slot or the scrolling content around it. Those
 * that depend only on a text add a callback to its `marked` and run when it fires. Those that
 * depend on places, sizes or row counts look again in each late update, since these can change
 * without such a call.
 */
#include "ui/look/notes.h"

#include "platform/widgets/canvas_group.h"
#include "ui/lists/loop_scroll_view.h"
#include "ui/lists/message_control.h"
#include "ui/widgets/areas.h"

REGISTER(TextGround);
REGISTER(EmptyListNote);
REGISTER(ShownWithText);
REGISTER(NoRoomWithoutText);
REGISTER(KeepsWhole);
REGISTER(StaysInSlot);
REGISTER(GrowsWithSlot);
REGISTER(PictureGivesWay);
REGISTER(FadesAtEdge);
REGISTER(MoreToSee);

void TextGround::Build(GraphicMesh& mesh) {
  // The text is looked for among the direct children until one is found, and its callback is added
  // just once. Without a text, this is drawn like any other image.
  if (!text_) {
    for (int i = 0; i < node->ChildCount() && !text_; ++i) text_ = node->Child(i)->Get<Text>();
    if (text_) text_->marked.Add({this, &TextGround::MarkChanged});
  }
  if (!text_ || HasText()) Image::Build(mesh);
}

void ShownWithText::OnCreate() {
  // Without any texts, the node stays shown or hidden as it was.
  if (text.empty()) return;
  for (auto& each : text)
    if (each) each->marked.Add({this, &ShownWithText::Show});
  Show();
}
void ShownWithText::Show() {
  const bool shown = std::ranges::any_of(text, [](const Ref<Text>& each) { return each && !each->text->empty(); });
  if (shown != node->IsActiveSelf()) node->SetActive(shown);
}

void NoRoomWithoutText::OnCreate() {
  if (Ref<Text> text = node->Get<Text>()) text->marked.Add({this, &NoRoomWithoutText::Fit});
  Fit();
}
void NoRoomWithoutText::Fit() {
  Ref<Text> text = node->Get<Text>();
  Ref<LayoutElement> element = node->GetOrAdd<LayoutElement>();
  if (const bool ignored = text && text->text->empty(); ignored != element->ignored) element->ignored = ignored;
}

LayoutSize KeepsWhole::Wanted(int axis) {
  Ref<Text> text = axis == 0 ? node->Get<Text>() : nullptr;
  // Only the least width is set, which keeps a row from making the text narrower than its words.
  return text ? LayoutSize{.least = text->PreferredWidth()} : LayoutSize();
}

void StaysInSlot::OnLateUpdate() {
  constexpr float edge = 8;  // left and right together
  const Ref<Node> slot = node->Parent();
  const Ref<Rect> place = node->GetRect();
  const float room = slot->GetRect()->Width() - edge, width = place->Width();
  // A tag of 115 in a slot of 100 has 92 units of room and is scaled to 0.8. A slot without room
  // yet leaves the scale at 1.
  const Vec3 scale(room > 0 && width > room ? room / width : 1.0f, 1, 1);
  if (node->LocalScale() != scale) node->SetLocalScale(scale);
  constexpr float starsHeight = 20;
  // Counted from the normal height, so that the tag isn't raised further with each update.
  const Vec2 at(place->AnchoredPosition().x, height_ + (CoversStars(slot) ? starsHeight : 0));
  if (place->AnchoredPosition() != at) place->SetAnchoredPosition(at);
}
bool StaysInSlot::CoversStars(const Ref<Node>& slot) const {
  const Ref<Node> stars = slot->FindChild("star");
  const Ref<TextGround> ground = node->Get<TextGround>();
  if (!stars || !ground || !ground->HasText()) return false;
  // Checks the tag as if it weren't raised. Otherwise a raised tag would no longer cover the
  // stars, go down again, and jump up and down with each update.
  const float raised = node->GetRect()->AnchoredPosition().y - height_;
  Box2 own = WorldAreaOf(*node, node->GetRect()->Area());
  own.y -= slot->ToWorld({0, raised, 0}).y - slot->ToWorld({0, 0, 0}).y;
  return std::ranges::any_of(stars->Children(), [&](const Ref<Node>& star) {
    return star->IsActiveSelf() && Overlap(own, WorldAreaOf(*star, star->GetRect()->Area()));
  });
}

void GrowsWithSlot::OnLateUpdate() {
  constexpr float drawnFor = 104;
  // A slot of 156 gives a scale of 1.5. A width of 0 is skipped below, so the light keeps its
  // scale until the slot has a size.
  const Vec3 scale(node->Parent()->GetRect()->Width() / drawnFor);
  if (scale.x > 0 && node->LocalScale() != scale) node->SetLocalScale(scale);
}

void PictureGivesWay::OnCreate() {
  Ref<Text> text = node->GetBelow<Text>();
  Ref<Rect> place = picture ? picture->GetRect() : nullptr;
  if (!text || !place) return;
  // The picture's own anchors have to be stored before the first Fit, which may replace them.
  low_ = place->AnchorMin();
  high_ = place->AnchorMax();
  text->marked.Add({this, &PictureGivesWay::Fit});
  Fit();
}
void PictureGivesWay::Fit() {
  constexpr float left = 0.35f, top = 0.27f, size = 0.55f;
  Ref<Rect> place = picture ? picture->GetRect() : nullptr;
  if (!place) return;
  const Ref<Text> text = node->GetBelow<Text>();
  // A hidden text leaves the corner free just like an empty one.
  const bool isAlone = !text->node->IsActiveSelf() || text->text->empty();
  // Anchors count from the bottom, so the smaller picture reaches from 0.35 to 0.9 across and from
  // 0.18 to 0.73 up.
  const Vec2 low = isAlone ? low_ : Vec2(left, 1 - top - size), high = isAlone ? high_ : low + Vec2(size);
  if (low != place->AnchorMin() || high != place->AnchorMax()) place->SetAnchors(low, high);
}

void FadesAtEdge::OnLateUpdate() {
  constexpr float fades = 40;  // starts this many canvas units before the edge
  const Ref<RectMask> mask = node->GetAbove<RectMask>();
  if (!mask) return;
  const Box2 own = node->GetRect()->Area(), seen = mask->node->GetRect()->Area();
  const float left = mask->node->ToLocal(node->ToWorld({own.x, own.y, 0})).x, right = left + own.width;
  // The nearer edge decides. With 10 units left the opacity is 0.25, and beyond the edge the room
  // is negative, which is clamped to 0.
  const float room = std::min(left - seen.x, seen.Right() - right);
  node->GetOrAdd<CanvasGroup>()->opacity = std::clamp(room / fades, 0.0f, 1.0f);
}

void MoreToSee::OnLateUpdate() {
  constexpr float edge = 12;  // canvas units of empty space at the end of the content
  Ref<Graphic> sign = node->Get<Graphic>();
  Ref<Node> view = content ? content->node->Parent() : nullptr;
  if (!sign || !view) return;
  const Box2 all = content->Area(), seen = view->GetRect()->Area();
  // Converts a height of the content to the view's space, where it changes as the content scrolls.
  auto heightOf = [&](float y) { return view->ToLocal(content->node->ToWorld({all.x, y, 0})).y; };
  sign->SetEnabled(above ? heightOf(all.Top()) > seen.Top() + edge : heightOf(all.y) < seen.y - edge);
}

void EmptyListNote::Show(bool shown) {
  if (Ref<Text> text = node->Get<Text>()) text->SetEnabled(shown);
  const float room = node->GetRect()->Height() / 2;
  for (auto& picture : node->Children()) {
    const Rect& place = *picture->GetRect();
    // The picture needs its upper edge within the node: in a height of 300 the limit is 150, so a
    // picture 100 high fits at 90 but not at 110.
    picture->SetActive(shown && place.AnchoredPosition().y + place.Height() / 2 <= room);
  }
}

void EmptyListNote::OnLateUpdate() {
  Ref<Node> above = node->Parent();
  Ref<ScrollRect> view = above ? above->Get<ScrollRect>() : nullptr;
  Ref<LoopScrollView> list = view.As<LoopScrollView>();
  Ref<MessageControl> talk = above && !view ? above->Get<MessageControl>() : nullptr;
  // A LoopScrollView is also a ScrollRect, so it has to be handled first, by its row count instead
  // of its children.
  if (list) return Show(list->totalCount == 0);
  // With neither a view nor a talk above it, the note stays hidden.
  Show((view && view->content && view->content->node->ChildCount() == 0) || (talk && talk->totalcount == 0));
}
