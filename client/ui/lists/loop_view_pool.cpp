/*
 * Keeps unused cells in queues, one for the list's cells and one per kind of inner cell, and
 * copies a pattern when a queue is empty. Fetch and Make both end in Start, which calls OnStart.
 * Put calls Reset, which sends the inner cells back through PutChild to the queues of their kinds.
 */
#include "ui/lists/loop_view_pool.h"

#include "platform/scene/scene.h"

REGISTER(LoopViewPoolCell);
REGISTER(LoopViewPool);

// The list is emptied before the loop, so the cell has already let go of its children when their
// own Reset runs in Put. Cells nested deeper go back the same way.
void LoopViewPoolCell::Reset() {
  for (auto& child : std::exchange(childcells, {}))
    if (child && pool) pool->PutChild(child, child->childindex);
}

Ref<LoopViewPoolCell> LoopViewPoolCell::GetChild(int kind) {
  Ref<LoopViewPoolCell> child = pool ? pool->FetchChild(kind) : nullptr;
  if (!child) return nullptr;
  // Reset needs the kind later, to put the child into the right queue.
  child->childindex = kind;
  child->node->SetParent(node);
  if (Rect* rect = child->node->GetRect()) {
    rect->SetAnchors({0, 1}, {0, 1});
    rect->SetPivot({0, 1});
    rect->SetAnchoredPosition({0, 0});
  }
  child->node->SetActive(true);
  childcells.push_back(child);
  return child;
}

void LoopViewPool::PutItem(const Ref<Node>& cellNode, bool keepActive) {
  if (Ref<LoopViewPoolCell> used = cellNode ? cellNode->Get<LoopViewPoolCell>() : nullptr) Put(idle_, used, keepActive);
}

Ref<LoopViewPoolCell> LoopViewPool::FetchChild(int kind) {
  if (kind < 0 || kind >= int(childTemps.size())) return nullptr;
  return Fetch(idleChildren_[kind], childTemps[kind]);
}

Ref<LoopViewPoolCell> LoopViewPool::Fetch(Idle& idle, const Ref<LoopViewPoolCell>& pattern) {
  std::erase(idle, nullptr);  // other code may have destroyed an idle cell
  if (idle.empty()) return Make(pattern);
  Ref<LoopViewPoolCell> fetched = std::move(idle.front());
  idle.pop_front();
  // Put has already called Reset, so it runs twice between two uses, and an override must bear
  // that.
  Guarded(*fetched, [&] { fetched->Reset(); });
  return Start(fetched);
}

Ref<LoopViewPoolCell> LoopViewPool::Make(const Ref<LoopViewPoolCell>& pattern) {
  if (!pattern) return nullptr;
  Ref<Node> made = Scene::Copy(pattern->node, node);
  made->SetActive(true);
  Ref<LoopViewPoolCell> cell = made->Get<LoopViewPoolCell>();
  // Set before Begin, so that Init can already call GetChild.
  cell->pool = this;
  Guarded(*cell, [&] { cell->Begin(); });
  return Start(cell);
}

Ref<LoopViewPoolCell> LoopViewPool::Start(const Ref<LoopViewPoolCell>& fetched) {
  fetched->node->SetLocalScale({1, 1, 1});
  Guarded(*fetched, [&] { fetched->OnStart(); });
  return fetched;
}

void LoopViewPool::Put(Idle& idle, const Ref<LoopViewPoolCell>& used, bool keepActive) {
  // Comes before the limit, so inner cells go back to their queues even if this cell is then
  // destroyed. With maxCount 50, a cell that finds 49 idle ones is destroyed.
  Guarded(*used, [&] { used->Reset(); });
  if (int(idle.size()) >= maxCount - 1) return Scene::Destroy(used->node);
  idle.push_back(used);
  if (!keepActive) used->node->SetActive(false);
  used->node->SetParent(node, Node::Keep::World);
}
