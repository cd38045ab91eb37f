#include "ui/lists/plain_lists.h"

#include "platform/scene/scene.h"
#include "platform/text/text.h"
#include "platform/widgets/scroll_rect.h"

REGISTER(ItemPool);
REGISTER(ItemPoolChild);
REGISTER(ScrollViewContent);
REGISTER(SPCell);

Ref<Node> ItemPool::Take(Idle& idle) {
  std::erase(idle, nullptr);  // somebody may have destroyed one
  if (idle.empty()) return nullptr;
  Ref<Node> row = idle.front();
  idle.pop_front();
  return row;
}
void ItemPool::Keep(Idle& idle, const Ref<Node>& row) {
  if (int(idle.size()) >= maxCount - 1) return Scene::Destroy(row);
  idle.push_back(row);
  row->SetActive(false);
  row->SetParent(node, Node::Keep::World);
}

Ref<Node> ItemPool::FetchItem() {
  Ref<Node> row = Take(idle_);
  if (!row) return temp ? Scene::Copy(temp, node) : nullptr;
  PutChildOf(row);
  return row;
}
void ItemPool::PutItem(const Ref<Node>& row) {
  if (!row) return;
  PutChildOf(row);
  Keep(idle_, row);
}
void ItemPool::PutChildOf(const Ref<Node>& row) {
  if (Ref<ItemPoolChild> child = row->GetBelow<ItemPoolChild>()) PutChild(child->node);
}

Ref<Node> ItemPool::FetchChild(const Ref<Node>& parent, int index) {
  Ref<Node> child = Take(idleChildren_[index]);
  if (!child && index >= 0 && index < int(childTemps.size())) child = Scene::Copy(childTemps[index], parent);
  if (!child) return nullptr;
  child->GetOrAdd<ItemPoolChild>()->index = index;
  child->SetParent(parent);
  if (Rect* rect = child->GetRect()) {
    rect->SetAnchors({0, 1}, {0, 1});
    rect->SetPivot({0, 1});
    rect->SetAnchoredPosition({0, 0});
  }
  child->SetActive(true);
  return child;
}
void ItemPool::PutChild(const Ref<Node>& child) {
  if (Ref<ItemPoolChild> kind = child ? child->Get<ItemPoolChild>() : nullptr) Keep(idleChildren_[kind->index], child);
}

void ScrollViewContent::OnFirstFrame() {
  if (Ref<ScrollRect> area = node->GetAbove<ScrollRect>()) scroll_ = area->node->GetRect();
  if (scroll_) scrollSize_ = scroll_->Size();
  if (ScaleTransform) frameSize_ = ScaleTransform->Size();
  SortChild();
}

void ScrollViewContent::SortChild() {
  const bool down = movement == int(Movement::Vertical);
  float length = 0;
  for (auto& child : node->Children()) {
    Rect* rect = child->IsActiveSelf() ? child->GetRect() : nullptr;
    if (!rect) continue;
    const Vec2 size = rect->Size();
    rect->SetPivot({0, 1});
    rect->SetAnchors({0, 1}, {0, 1});
    rect->SetSize(size);
    rect->SetAnchoredPosition(down ? Vec2(0, -length) : Vec2(length, 0));
    length += (down ? size.y : size.x) + spacing;
  }
  Rect& content = *node->GetRect();
  if (down) content.SetHeight(std::min(length, maxContent_y));
  else content.SetWidth(length);
  if (!scaletoFit || !scroll_) return;
  const Vec2 more = glm::max(content.Size() - scrollSize_, 0.0f);
  scroll_->SetSize(scrollSize_ + more);
  if (ScaleTransform) ScaleTransform->SetSize(frameSize_ + more);
}

void SPCell::Init() {
  ReadManifest(manifest);
  if (m_tween) m_tween->finished.Add({this, &SPCell::OnTweenComplete});
}
void SPCell::Reset() {
  LoopViewPoolCell::Reset();
  if (manifest.label) manifest.label->SetText("");
}
void SPCell::Execute(const Variant& value, const std::vector<Vec2>& positions, const std::vector<float>& alphas) {
  if (!m_tween) return;
  m_tween->Reset();
  if (manifest.label) manifest.label->SetText(value);
  m_tween->SetTweenPosition(positions, positionCurve);
  m_tween->SetTweenAlpha(alphas, alphaCurve);
  m_tween->Play();
}
