/*
 * Keeps the tree of nodes with their components, visibility and placement. Changes of visibility
 * run down the tree through Follow, which lets components call their handlers. Placement is lazy:
 * a move only marks the node and those below it, and Replace later computes the matrix from the
 * parent's. Handlers may change the tree, so loops that call them work on copies.
 */
#include "platform/scene/node.h"

#include "platform/scene/world.h"

Node::~Node() = default;

void Node::SetLayerOfAll(int value) {
  layer = value;
  for (auto& child : children_) child->SetLayerOfAll(value);
}

// ---- parent and children

Ref<Node> Node::Parent() const { return parent_ && parent_->parent_ ? parent_ : nullptr; }

// Nodes without a name are skipped, as they are in Find and FindChild.
Ref<Node> Node::Above() const {
  Ref<Node> above = Parent();
  while (above && above->name.empty()) above = above->Parent();
  return above;
}

Ref<Node> Node::Child(int index) const { return index >= 0 && index < ChildCount() ? children_[index] : nullptr; }

int Node::SiblingIndex() const {
  if (!parent_) return 0;
  auto& siblings = parent_->children_;
  return int(std::ranges::find(siblings, this, &Ref<Node>::get) - siblings.begin());
}

void Node::SetSiblingIndex(int index) {
  if (!parent_ || leaving_) return;
  auto& siblings = parent_->children_;
  auto from = siblings.begin() + SiblingIndex();
  auto to = siblings.begin() + std::clamp(index, 0, int(siblings.size()) - 1);
  // Rotating shifts only the nodes between both places. In A B C D, moving A to 2 gives B C A D,
  // and moving D to 1 gives A D B C.
  if (from < to) std::rotate(from, from + 1, to + 1);
  else std::rotate(to, from, from + 1);
  MarkChanged();
}

// Raises the stamp up to the top, so that a change deep in the tree shows at any node above it.
void Node::MarkTree() {
  for (Node* at = this; at; at = at->parent_) ++at->treeStamp_;
}

// The marks need the old parent, so they come first. Erasing may drop the last reference to this
// node, so the caller must hold one.
void Node::Leave() {
  MarkChanged();
  MarkTree();
  if (parent_) std::erase_if(parent_->children_, [this](const Ref<Node>& child) { return child.get() == this; });
}

void Node::SetParent(Ref<Node> parent, Keep keep) {
  Node* above = parent ? parent.get() : world.root.get();
  // IsBelow also counts the node itself, so this refuses the node and anything below it as the new
  // parent, which would close a loop.
  if (leaving_ || ended_ || above == parent_ || above->IsBelow(this)) return;
  Ref<Node> self = this;  // keeps the node alive, because the old parent may hold the last reference
  // Must be read before the parent changes.
  Mat4 before = keep == Keep::World ? WorldMatrix() : Mat4(1);
  Leave();
  parent_ = above;
  above->children_.push_back(self);
  above->MarkTree();
  MarkMoved();
  MarkChanged();
  if (keep == Keep::World) {
    // Solves parent * local = before. Under a parent moved to x = 10, a node at world x = 12 gets
    // the local x = 2.
    Mat4 local = glm::inverse(above->WorldMatrix()) * before;
    Vec3 scale(glm::length(Vec3(local[0])), glm::length(Vec3(local[1])), glm::length(Vec3(local[2])));
    SetLocalScale(scale);
    // The columns are divided by the scale to get a pure rotation. With a zero scale that is
    // impossible, so the local rotation stays as it was.
    if (scale.x > 0 && scale.y > 0 && scale.z > 0)
      SetLocalRotation(
          glm::quat_cast(glm::mat3(Vec3(local[0]) / scale.x, Vec3(local[1]) / scale.y, Vec3(local[2]) / scale.z)));
    SetLocalPosition(Vec3(local[3]));
  }
  // Comes last, so that handlers already see the final place. The new parent may be shown where
  // the old one was hidden, or the reverse.
  Follow();
}

Ref<Node> Node::Find(std::string_view path) const {
  if (path.empty()) return const_cast<Node*>(this);
  size_t slash = path.find('/');
  std::string_view first = path.substr(0, slash);
  for (auto& child : children_) {
    if (child->name == first) {
      if (slash == path.npos) return child;
      // If the rest of the path isn't below this child, the search goes on, because a later
      // sibling may have the same name.
      if (Ref<Node> found = child->Find(path.substr(slash + 1))) return found;
    } else if (child->name.empty()) {
      // A nameless child uses up no part of the path: "Top/List" is searched below it as a whole.
      if (Ref<Node> found = child->Find(path)) return found;
    }
  }
  return nullptr;
}

Ref<Node> Node::FindChild(std::string_view childName) const {
  for (auto& child : children_) {
    if (child->name == childName) return child;
    if (child->name.empty())
      if (Ref<Node> found = child->FindChild(childName)) return found;
  }
  return nullptr;
}

// Searches the whole tree below, including this node itself, and goes down into one child before
// it tries the next.
Ref<Node> Node::FindBelow(std::string_view wanted) {
  if (name == wanted) return this;
  for (auto& child : children_)
    if (Ref<Node> found = child->FindBelow(wanted)) return found;
  return nullptr;
}

bool Node::IsBelow(const Node* other) const {
  for (const Node* at = this; at; at = at->parent_)
    if (at == other) return true;
  return false;
}

bool Node::IsInScene() const { return IsBelow(world.root.get()); }

// ---- showing and hiding

bool Node::IsActive() const {
  for (const Node* at = this; at; at = at->parent_) {
    if (!at->active_ || at->ended_) return false;
    if (at == world.root.get()) return true;
  }
  // The way up never met the scene's root, so a tree that isn't attached counts as hidden.
  return false;
}

void Node::SetActive(bool active) {
  if (std::exchange(active_, active) != active) Follow();
}

// Works on copies of the lists, because handlers may change the tree.
void Node::Follow() {
  for (auto& component : std::vector(components_))
    if (component) component->Follow();
  for (auto& child : std::vector(children_))
    if (child) child->Follow();
}

void Node::End() {
  ended_ = true;  // prevents anything below it from starting
  for (auto& component : std::vector(components_))
    if (component) component->End();
  for (auto& child : std::vector(children_))
    if (child) child->End();
}

// ---- components

Ref<Component> Node::GetByName(std::string_view className) const {
  const ClassInfo* wanted = FindClass(className);
  if (!wanted) return nullptr;
  for (auto& component : components_)
    if (wanted->IsA(*component)) return component;
  return nullptr;
}

Ref<Component> Node::AddByName(std::string_view className) {
  Ref<Component> made = MakeByName<Component>(className);
  if (made) Attach(made);
  else LogError("there is no component class " + std::string(className));
  return made;
}

void Node::Attach(Ref<Component> component) {
  // Follow reads `node` and may run OnCreate at once, so the node and the list entry must be set
  // before it.
  component->node = this;
  components_.push_back(component);
  MarkTree();
  if (Ref<Rect> rect = component.As<Rect>()) {
    rect_ = rect.get();
    MarkMoved();
  }
  component->Follow();
}

void Node::TellVisible(bool visible) {
  for (auto& component : std::vector(components_))
    if (component && component->created_)
      Guarded([&] {
        if (visible) {
          component->OnBecameVisible();
        } else {
          component->OnBecameInvisible();
        }
      });
}

// ---- position, rotation and scale

void Node::MarkMoved() {
  // If a node is marked, those below it are marked too, so the walk can stop here. Replace keeps
  // this rule by placing the parent before it clears the mark.
  if (moved_) return;
  MarkAllMoved();
  if (rect_) rect_->MarkDrawing();
}
void Node::MarkAllMoved() {
  if (std::exchange(moved_, true)) return;
  for (auto& child : children_) child->MarkAllMoved();
}
void Node::MarkChanged() {
  if (!rect_) return;
  rect_->MarkDrawing();
  rect_->MarkLayout();
}

void Node::Replace() const {
  if (parent_) parent_->Place();
  // Comes before the matrix is built, because it is given the local position that the matrix uses.
  if (rect_) rect_->Work(localPosition_);
  Mat4 local = Placement(localPosition_, localRotation_, localScale_);
  world_ = parent_ ? parent_->world_ * local : local;
  moved_ = false;
  ++stamp_;
}

void Node::SetLocalPosition(Vec3 position) {
  if (position == LocalPosition()) return;
  if (rect_) rect_->MoveTo(position);
  localPosition_ = position;
  MarkMoved();
}
void Node::SetLocalRotation(Quat rotation) {
  if (std::exchange(localRotation_, rotation) != rotation) MarkMoved();
}
void Node::SetLocalScale(Vec3 scale) {
  if (std::exchange(localScale_, scale) != scale) MarkMoved();
}

// Multiplies the local rotations up the tree instead of taking the world matrix apart, so scales
// don't disturb it.
Quat Node::Rotation() const { return parent_ ? parent_->Rotation() * localRotation_ : localRotation_; }

Vec3 Node::WorldScale() const {
  const Mat4& m = WorldMatrix();
  return {glm::length(Vec3(m[0])), glm::length(Vec3(m[1])), glm::length(Vec3(m[2]))};
}

void Node::SetPosition(Vec3 position) { SetLocalPosition(parent_ ? parent_->ToLocal(position) : position); }
// Takes the parent's turn out: with a parent turned 90 degrees about y, a world turn of 120
// becomes a local one of 30.
void Node::SetRotation(Quat rotation) {
  SetLocalRotation(parent_ ? glm::inverse(parent_->Rotation()) * rotation : rotation);
}
void Node::LookAt(Vec3 point, Vec3 up) { SetRotation(LookRotation(point - Position(), up)); }
void Node::TurnAbout(Vec3 worldAxis, float degrees) {
  // The new turn stands on the left, so it applies about the world's axis and not the node's own.
  // The axis may have any length but zero.
  SetRotation(glm::angleAxis(glm::radians(degrees), glm::normalize(worldAxis)) * Rotation());
}
