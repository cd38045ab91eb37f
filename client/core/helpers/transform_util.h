#pragma once
#include "platform/scene/node.h"

// Finds, lists and shows child nodes. Except for Search, these functions don't look deeper than one level.
namespace TransformUtil {
void ResetPRS(Ref<Node> node);  // resets position, rotation and scale
inline Ref<Node> Search(Ref<Node> node, std::string_view name) { return node->FindBelow(name); }
inline std::vector<Ref<Node>> ChildList(Ref<Node> node) { return node->Children(); }  // lasting
inline Ref<Node> GetChildIfExit(Ref<Node> node, int index) { return node->Child(index); }  // lasting

// Count and return only active children. Inactive parents don't matter.
int GetAcitveChildNum(Ref<Node> node);  // lasting
Ref<Node> GetAcitveChildByIndex(Ref<Node> node, int index, bool reverse = false);  // lasting

// Shows `length` children, beginning with number `start`, or the first `count`. Hides all others.
void SetChildActive(Ref<Node> node, int start, int length);
inline void SetChildActive(Ref<Node> node, int count) { SetChildActive(node, 0, count); }

// The path below `root`, such as "Btns/Start"; "" for `root` itself.
std::string GetTransformPath(Ref<Node> root, Ref<Node> node);
}  // namespace TransformUtil
