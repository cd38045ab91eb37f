/*
 * Works on a node's direct children by position or active state, resets a node's local placement,
 * and builds paths by climbing from a node to its parents.
 */
#include "core/helpers/transform_util.h"

#include <algorithm>

namespace TransformUtil {

void ResetPRS(Ref<Node> node) {
  node->SetLocalPosition(Vec3(0));
  node->SetLocalRotation(Quat(1, 0, 0, 0));
  node->SetLocalScale(Vec3(1));
}

int GetAcitveChildNum(Ref<Node> node) {
  return int(std::ranges::count_if(node->Children(), &Node::IsActiveSelf, &Ref<Node>::operator*));
}

Ref<Node> GetAcitveChildByIndex(Ref<Node> node, int index, bool reverse) {
  const int count = node->ChildCount();
  for (int i = 0; i < count; ++i) {
    Ref<Node> child = node->Child(reverse ? count - 1 - i : i);
    // `index` counts down only at active children. With children off, on, on, index 1 passes the
    // second and returns the third.
    if (child->IsActiveSelf() && index-- == 0) return child;
  }
  return nullptr;
}

void SetChildActive(Ref<Node> node, int start, int length) {
  const std::vector<Ref<Node>> children = node->Children();  // a copy, because showing a node may add others
  // The sum is 64 bits wide, so a large `length` can't overflow.
  for (int i = 0; i < int(children.size()); ++i) children[i]->SetActive(i >= start && i < int64_t(start) + length);
}

std::string GetTransformPath(Ref<Node> root, Ref<Node> node) {
  std::string path;
  // A node without a parent adds no name, so if `root` isn't above `node`, the path begins below
  // the topmost node.
  for (; node && node != root && node->Parent(); node = node->Parent())
    path = path.empty() ? node->name : node->name + "/" + path;
  return path;
}

}  // namespace TransformUtil
