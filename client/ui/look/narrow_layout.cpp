/*
 * Switches nodes between their normal and narrow values when the screen crosses the limit of
 * IsNarrow. Adapt finds the screen, compares its shape with narrow_ and passes each entry to
 * Change. Copies made here get entries of their own through Follow, so they switch together with
 * their pattern. WidthLimit works separately and only depends on the parent's width.
 */
#include "ui/look/narrow_layout.h"

#include "platform/scene/scene.h"
#include "platform/widgets/graphic.h"
#include "platform/widgets/layout_groups.h"
#include "ui/look/pulled_row.h"
#include "ui/panels/ui_base.h"

REGISTER(NarrowLayout);
REGISTER(WidthLimit);

static Ref<Node> ScreenOf(const Component& part) {
  const Ref<UIBase> screen = part.node->GetAbove<UIBase>();
  return screen ? screen->node : part.node;
}

void NarrowLayout::Adapt() {
  const Ref<Rect> rect = ScreenOf(*this)->GetRect();
  // A width of 0 tells nothing about the shape yet. As narrow_ starts as false, a wide screen
  // applies nothing at first and keeps the sheet's values.
  if (!rect || rect->Width() <= 0 || narrow_ == IsNarrow(*rect)) return;
  narrow_ = !narrow_;
  // Node i owns the texts from i * 3 on: for node 2, text 6 says what to change, 7 is the normal
  // value and 8 the narrow one.
  for (size_t i = 0; i < nodes.size() && i * 3 + 2 < changes.size(); ++i)
    if (nodes[i]) Change(nodes[i], changes[i * 3], changes[i * 3 + (narrow_ ? 2 : 1)]);
}

static bool IsArranged(const Node& node) {
  const Ref<LayoutElement> element = node.Get<LayoutElement>();
  return node.Parent()->Get<LayoutGroup>() && !(element && element->ignored);
}
// Gives a copy in a row or column the size of its pattern. If the pattern isn't arranged by a layout, that size is only
// in its rectangle.
static void KeepSize(const Rect& like, const Ref<Node>& copy) {
  const Ref<SizeFitter> fitter = like.node->Get<SizeFitter>();
  const Ref<LayoutElement> element = copy->GetOrAdd<LayoutElement>();
  Vec2 size = element->preferred;
  for (int axis : {0, 1}) {
    const bool fits = fitter && (axis == 0 ? fitter->width : fitter->height) != FitTo::Free;
    // An axis that a fitter sizes, or whose anchors are apart so that it stretches, has no size of
    // its own to keep.
    const bool hasOwn = !fits && like.AnchorMin()[axis] == like.AnchorMax()[axis] && like.Size()[axis] > 0;
    if (hasOwn) size[axis] = like.Size()[axis];
  }
  element->preferred = size;
  element->ignored = false;
}

Ref<Node> NarrowLayout::CopyBeside(Ref<Node> like) { return CopyInto(like->Parent(), like); }
Ref<Node> NarrowLayout::CopyInto(Ref<Node> parent, Ref<Node> like) {
  PulledRow::AddTo(parent);  // the sheet's row may be too short for all copies
  Ref<Node> copy = Scene::Copy(like, parent);
  if (const Ref<Rect> rect = like->GetRect(); rect && parent != like->Parent() && !IsArranged(*like))
    KeepSize(*rect, copy);
  if (Ref<NarrowLayout> layout = like->Parent()->GetAbove<NarrowLayout>()) layout->Follow(like, copy);
  return copy;
}

// Climbs from `node` to `like`, then takes the same child indices down in the copy. `node` must be
// `like` or below it, and the copy must still have the same children in the same order.
static Ref<Node> Counterpart(const Ref<Node>& node, const Ref<Node>& like, const Ref<Node>& copy) {
  if (node == like) return copy;
  const Ref<Node> above = Counterpart(node->Parent(), like, copy);
  return above ? above->Child(node->SiblingIndex()) : nullptr;
}
void NarrowLayout::Follow(const Ref<Node>& like, const Ref<Node>& copy) {
  // Runs backwards, so that erasing an entry doesn't shift those still to be checked. The three
  // texts go with their node, or all later entries would belong to the wrong one.
  for (size_t i = nodes.size(); i-- > 0;) {  // removes entries of destroyed copies
    if (nodes[i]) continue;
    nodes.erase(nodes.begin() + ptrdiff_t(i));
    changes.erase(changes.begin() + ptrdiff_t(i) * 3, changes.begin() + ptrdiff_t(i) * 3 + 3);
  }
  // The count is taken before the loop, because the loop appends the copy's entries to the same
  // list.
  for (size_t i = 0, count = nodes.size(); i < count; ++i) {
    const bool isShown = nodes[i] == like && changes[i * 3] == ".";  // code decides which copies are shown
    if (isShown || !nodes[i]->IsBelow(like.get())) continue;
    nodes.push_back(Counterpart(nodes[i], like, copy));
    for (size_t part = 0; part < 3; ++part) changes.push_back(std::string(changes[i * 3 + part]));
  }
}

static void SetRect(Rect& rect, std::string_view field, const std::string& text) {
  Vec2 value;
  Parse(text, value);
  // Both anchors are set in one call, so the other one is passed on as it is.
  if (field == "anchorMin") rect.SetAnchors(value, rect.AnchorMax());
  if (field == "anchorMax") rect.SetAnchors(rect.AnchorMin(), value);
  if (field == "pivot") rect.SetPivot(value);
  if (field == "anchoredPosition") rect.SetAnchoredPosition(value);
  if (field == "sizeDelta") rect.SetSizeDelta(value);
}

void NarrowLayout::Change(const Ref<Node>& changed, std::string_view what, const std::string& value) {
  const size_t dot = what.find('.');
  if (dot == 0) return changed->SetActive(value == "true");
  Ref<Component> component = changed->GetByName(what.substr(0, dot));
  const std::string_view field = what.substr(dot + 1);
  if (!component) return;
  if (field.empty()) return component->SetEnabled(value == "true");
  if (Ref<Rect> rect = component.As<Rect>()) return SetRect(*rect, field, value);
  // Sheets set fields before the game starts, so SetField doesn't notify the component.
  SetField(*component, field, value);
  if (Ref<LayoutPart> part = component.As<LayoutPart>()) part->MarkLayout();
  if (Ref<Graphic> graphic = component.As<Graphic>()) graphic->MarkLayout();
}

void WidthLimit::Fit() {
  Rect& rect = *node->GetRect();
  const float around = rect.Width() - rect.SizeDelta().x;  // the width of the parent
  // With a room of 40 and a limit of 1000, a parent of 1500 gives -500, so the width is 1000. A
  // parent of 900 gives -40, so it is 860. Fitting again changes nothing.
  rect.SetSizeDelta({std::min(-room, most - around), rect.SizeDelta().y});
}
