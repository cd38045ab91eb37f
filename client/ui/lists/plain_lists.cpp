/*
 * Reuses rows that have no cell class, stacks the children of a plain scroll area, and plays a
 * label's animation. These three parts share no state. ItemPool works on bare nodes: Take and Keep
 * serve both its queues of rows and those of inner rows, which ItemPoolChild marks with their
 * kind. ScrollViewContent measures its surroundings once in Begin, then SortChild can run again
 * and again. An SPCell is started by Execute and goes back to m_pool when its tween has finished.
 */
#include "ui/lists/plain_lists.h"

#include "platform/scene/scene.h"
#include "platform/text/text.h"
#include "platform/widgets/scroll_rect.h"

REGISTER(ItemPool);
REGISTER(ItemPoolChild);
REGISTER(ScrollViewContent);
REGISTER(SPCell);
REGISTER(XPCell);
REGISTER(ExpItemCell);

// A row from the queue is still hidden and still below the pool. FetchChild moves and shows it,
// but the caller of FetchItem must do so itself.
Ref<Node> ItemPool::Take(Idle& idle) {
  std::erase(idle, nullptr);  // other code may have destroyed a row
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
  // The inner row goes first, or it would be lost with this row when Keep destroys it because the
  // queue is full.
  PutChildOf(row);
  Keep(idle_, row);
}
// Takes back one inner row at most, the one that GetBelow finds.
void ItemPool::PutChildOf(const Ref<Node>& row) {
  if (Ref<ItemPoolChild> child = row->GetBelow<ItemPoolChild>()) PutChild(child->node);
}

Ref<Node> ItemPool::FetchChild(const Ref<Node>& parent, int index) {
  Ref<Node> child = Take(idleChildren_[index]);
  if (!child && index >= 0 && index < int(childTemps.size())) child = Scene::Copy(childTemps[index], parent);
  if (!child) return nullptr;
  // A fresh copy may lack the mark, and PutChild ignores nodes without it.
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

void ScrollViewContent::Begin() {
  const Ref<ScrollRect> area = node->GetAbove<ScrollRect>();
  // Does its work only once, since scroll_ is then set. If there is no scroll area yet, the next
  // SortChild tries again.
  if (scroll_ || !area || !node->Parent()->GetRect()) return;
  scroll_ = area->node->GetRect();
  viewport_ = node->Parent()->GetRect();
  // Both sizes must be read before anything is resized, because SortChild measures growth from
  // them.
  originalSize_ = scroll_->Size();
  if (ScaleTransform) originalScrollSize_ = ScaleTransform->Size();
  const int along = movement == Movement::Vertical;
  for (Rect* rect : {&*scroll_, &*viewport_, node->GetRect()}) {
    rect->SetPivot({0, 1});
    rect->SetAnchors({0.5f, 1}, {0.5f, 1});
    rect->SetSize(originalSize_);
    Vec2 place = rect->AnchoredPosition();
    place[along] = 0;
    // The scroll area keeps its position; only the viewport and the content move to the start of
    // the axis.
    if (rect != &*scroll_) rect->SetAnchoredPosition(place);
  }
}

void ScrollViewContent::SortChild() {
  Begin();
  const bool down = movement == Movement::Vertical;
  float length = 0;
  for (auto& child : node->Children()) {
    Rect* rect = child->IsActiveSelf() ? child->GetRect() : nullptr;
    if (!rect) continue;
    // Read before the anchors change and set again after, because the size of a stretched child
    // depends on its anchors.
    const Vec2 size = rect->Size();
    rect->SetPivot({0, 1});
    rect->SetAnchors({0, 1}, {0, 1});
    rect->SetSize(size);
    rect->SetAnchoredPosition(down ? Vec2(0, -length) : Vec2(length, 0));
    // The gap after the last child counts too: heights of 40 and 60 with a spacing of 10 put the
    // children at 0 and -50 and give a length of 120.
    length += (down ? size.y : size.x) + spacing;
  }
  Rect& content = *node->GetRect();
  if (down) content.SetHeight(std::min(length, maxContent_y));
  else content.SetWidth(length);
  if (!scaletoFit || !scroll_) return;
  // Compares the diagonals and takes one size whole, so the area doesn't get a smaller diagonal
  // than it had at first. From 300 by 400, content of 300 by 500 makes it grow, and the frame gets
  // the same extra 100, which keeps its margin.
  const Vec2 size = glm::length(content.Size()) > glm::length(originalSize_) ? content.Size() : originalSize_;
  viewport_->SetSize(size);
  scroll_->SetSize(size);
  if (ScaleTransform) ScaleTransform->SetSize(originalScrollSize_ + size - originalSize_);
}

void SPCell::Init() {
  ReadManifest(manifest_);
  // Init runs once per cell, so the handler is added once, however often the cell is reused.
  if (m_tween) m_tween->finished.Add({this, &SPCell::OnTweenComplete});
}
void SPCell::Reset() {
  // Returns the inner cells, which this override would otherwise keep.
  LoopViewPoolCell::Reset();
  if (manifest_.label) manifest_.label->SetText("");
}
void SPCell::Execute(const Variant& value, const std::vector<Vec2>& positions, const std::vector<float>& alphas) {
  if (manifest_.label) manifest_.label->SetText(value);
  // Without a tween nothing here ends the cell's use; it stays until other code puts it back.
  if (!m_tween) return;
  // A missing curve is replaced by a default one, so m_ExpAni may be shorter than two.
  auto curve = [&](size_t which) { return which < m_ExpAni.size() ? m_ExpAni[which] : Curve(); };
  m_tween->Reset();
  m_tween->SetTweenPosition(positions, curve(0));
  m_tween->SetTweenAlpha(alphas, curve(1));
  m_tween->Play();
}
