#include "ui/look/narrow_layout.h"

#include "platform/widgets/graphic.h"
#include "platform/widgets/layout.h"
#include "ui/panels/ui_base.h"

REGISTER(NarrowLayout);
REGISTER(WidthLimit);

void NarrowLayout::Adapt() {
  const Ref<UIBase> screen = node->GetAbove<UIBase>();
  const Ref<Rect> rect = (screen ? Ref<Node>(screen->node) : Ref<Node>(node))->GetRect();
  const float width = rect ? rect->Width() : 0;
  if (width <= 0 || narrow_ == (width < below)) return;
  narrow_ = width < below;
  for (size_t i = 0; i < nodes.size() && i * 3 + 2 < changes.size(); ++i)
    if (nodes[i]) Change(nodes[i], changes[i * 3], changes[i * 3 + (narrow_ ? 2 : 1)]);
}

static void SetRect(Rect& rect, std::string_view field, const std::string& text) {
  Vec2 value;
  Parse(text, value);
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
  SetField(*component, field, value);  // silently, since sheets write fields before anything lives
  if (Ref<LayoutPart> part = component.As<LayoutPart>()) part->MarkLayout();
  if (Ref<Graphic> graphic = component.As<Graphic>()) graphic->MarkLayout();
}

void WidthLimit::Fit() {
  Rect& rect = *node->GetRect();
  const float around = rect.Width() - rect.SizeDelta().x;  // of the rectangle above
  rect.SetSizeDelta({std::min(-room, most - around), rect.SizeDelta().y});
}
