#pragma once
#include "platform/scene/node.h"

// The position of a sound, effect or model: a node, or a point of the world. If the node is deleted, the anchor stays
// at the position that the node had when it was set.
class Anchor {
 public:
  Anchor() = default;
  Anchor(Vec3 position, Quat rotation = {1, 0, 0, 0}) : position_(position), rotation_(rotation) {}
  Anchor(Ref<Node> node) : node_(node), position_(node->Position()), rotation_(node->Rotation()), onNode_(true) {}

  const Ref<Node>& GetNode() const { return node_; }
  bool IsLost() const { return onNode_ && !node_; }
  Vec3 Position(Vec3 offset = Vec3(0)) const { return node_ ? node_->ToWorld(offset) : position_ + offset; }
  Quat Rotation(Quat turn = {1, 0, 0, 0}) const { return (node_ ? node_->Rotation() : rotation_) * turn; }
  Vec3 Scale(Vec3 scale) const { return node_ ? scale * node_->WorldScale() : scale; }

 private:
  Ref<Node> node_;
  Vec3 position_{0};
  Quat rotation_{1, 0, 0, 0};
  bool onNode_ = false;
};
