#pragma once
#include "platform/scene/node.h"

// Walks over nodes. "Child" means a direct child, in the node's order.
namespace TransformUtil {
void ResetPRS(Ref<Node> node);  // placement: zero, no turn, scale 1
inline Ref<Node> Search(Ref<Node> node, std::string_view name) { return node->FindBelow(name); }
inline std::vector<Ref<Node>> ChildList(Ref<Node> node) { return node->Children(); }  // lasting
inline Ref<Node> GetChildIfExit(Ref<Node> node, int index) { return node->Child(index); }  // lasting

// Of the children that are switched on themselves.
int GetAcitveChildNum(Ref<Node> node);  // lasting
Ref<Node> GetAcitveChildByIndex(Ref<Node> node, int index, bool reverse = false);  // lasting

// Shows the children from `start` on, `length` of them, or the first `count`; hides the others.
void SetChildActive(Ref<Node> node, int start, int length);
inline void SetChildActive(Ref<Node> node, int count) { SetChildActive(node, 0, count); }

std::string GetTransformPath(Ref<Node> root, Ref<Node> node);  // "Btns/Start", without the root; "" for the root
}  // namespace TransformUtil
