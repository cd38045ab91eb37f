#pragma once
#include <string>
#include <string_view>
#include <vector>

#include "base/math.h"
#include "platform/scene/component.h"

class Rect;

// An object of the scene with a name, components and children. Create nodes with Scene::Add or Scene::Copy. Components
// on a node outside the scene, such as a template's pattern, are never created or run.
class Node : public Object {
 public:
  explicit Node(std::string name) : name(std::move(name)) {}
  ~Node() override;

  std::string name;  // any text, because names are data
  std::string tag;
  int layer = 0;     // see platform/scene/layers.h
  bool survivesLevels = false;  // for top nodes: it stays when the level changes
  void SetLayerOfAll(int layer);  // sets the layer of this node and all nodes below it

  // ---- parent and children

  Ref<Node> Parent() const;  // none for a top node
  Ref<Node> Above() const;   // the nearest parent with a name: the previous step of a path
  int ChildCount() const { return int(children_.size()); }
  Ref<Node> Child(int index) const;  // none if there is no such child
  const Refs<Node>& Children() const { return children_; }
  int SiblingIndex() const;
  void SetSiblingIndex(int index);  // a number that is too large means last
  void SetAsFirst() { SetSiblingIndex(0); }
  void SetAsLast() { SetSiblingIndex(1 << 30); }

  // The position, rotation and scale to keep: relative to the parent, or in the world.
  enum class Keep { Local, World };
  void SetParent(Ref<Node> parent, Keep keep = Keep::Local);

  // These functions also find hidden nodes, but no nodes that are being destroyed. Paths skip nodes without a name,
  // so layout nodes can be added and removed without changing paths.
  Ref<Node> Find(std::string_view path) const;  // a path down from here, such as "Btns/Start"; "" is this node
  Ref<Node> FindChild(std::string_view name) const;  // a direct child with exactly this name, which may contain "/"
  Ref<Node> FindBelow(std::string_view name);  // the first match, depth first, beginning with this node
  bool IsBelow(const Node* other) const;  // also true for the node itself

  // ---- showing and hiding

  void SetActive(bool active);
  bool IsActiveSelf() const { return active_; }
  bool IsActive() const;  // true if this node and all its parents are shown

  int TreeStamp() const { return treeStamp_; }  // changes when something is added or removed here or below

  // ---- components

  const std::vector<Ref<Component>>& Components() const { return components_; }
  Ref<Component> GetByName(std::string_view className) const;  // the first of that class or a derived one
  Ref<Component> AddByName(std::string_view className);        // none if the class is unknown; the log says so
  void Attach(Ref<Component> component);

  template <class T>
  Ref<T> Add() {
    Ref<T> made = New<T>();
    Attach(made);
    return made;
  }
  template <class T>
  Ref<T> Get() const {
    for (auto& component : components_)
      if (Ref<T> found = component.template As<T>()) return found;
    return nullptr;
  }
  template <class T>
  Ref<T> GetOrAdd() {
    Ref<T> found = Get<T>();
    return found ? found : Add<T>();
  }
  template <class T>
  Ref<T> GetAbove() const {  // searches this node and its parents, the nearest first
    for (const Node* at = this; at; at = at->parent_)
      if (Ref<T> found = at->Get<T>()) return found;
    return nullptr;
  }
  template <class T>
  Ref<T> GetBelow(bool hiddenToo = true) const {  // searches this node and the nodes below it
    Ref<T> found = Get<T>();
    for (size_t i = 0; !found && i < children_.size(); ++i)
      if (hiddenToo || children_[i]->active_) found = children_[i]->GetBelow<T>(hiddenToo);
    return found;
  }
  template <class T>
  std::vector<Ref<T>> GetAllBelow(bool hiddenToo = true) const {
    std::vector<Ref<T>> all;
    Collect(all, hiddenToo);
    return all;
  }

  void TellVisible(bool visible);  // called after drawing, see Component::OnBecameVisible

  // ---- position, rotation and scale

  Vec3 LocalPosition() const {
    if (rect_) Place();
    return localPosition_;
  }
  Quat LocalRotation() const { return localRotation_; }
  Vec3 LocalScale() const { return localScale_; }
  void SetLocalPosition(Vec3 position);  // on a node with a rectangle, changes the anchored position
  void SetLocalRotation(Quat rotation);
  void SetLocalScale(Vec3 scale);
  void SetLocalEuler(Vec3 degrees) { SetLocalRotation(FromEuler(degrees)); }

  const Mat4& WorldMatrix() const {
    Place();
    return world_;
  }  // from node space to the world
  Vec3 Position() const { return Vec3(WorldMatrix()[3]); }
  Quat Rotation() const;
  Vec3 WorldScale() const;  // approximate if parents are rotated and stretched
  void SetPosition(Vec3 position);
  void SetRotation(Quat rotation);
  Vec3 Euler() const { return ToEuler(Rotation()); }
  void SetEuler(Vec3 degrees) { SetRotation(FromEuler(degrees)); }
  Vec3 Right() const { return Rotation() * Vec3(1, 0, 0); }
  Vec3 Up() const { return Rotation() * Vec3(0, 1, 0); }
  Vec3 Forward() const { return Rotation() * Vec3(0, 0, 1); }
  void LookAt(Vec3 point, Vec3 up = {0, 1, 0});
  void TurnAbout(Vec3 worldAxis, float degrees);
  Vec3 ToWorld(Vec3 point) const { return Vec3(WorldMatrix() * Vec4(point, 1)); }
  Vec3 ToLocal(Vec3 point) const { return Vec3(glm::inverse(WorldMatrix()) * Vec4(point, 1)); }

  Rect* GetRect() const { return rect_; }  // none if the node has no rectangle
  int PlacementStamp() const {
    Place();
    return stamp_;
  }  // changes each time the node moves

 private:
  friend class Scene;
  friend class Component;
  friend class Rect;
  friend struct World;
  friend class NodeCopy;
  friend class Template;

  template <class T>
  void Collect(std::vector<Ref<T>>& all, bool hiddenToo) const {
    for (auto& component : components_)
      if (Ref<T> found = component.template As<T>()) all.push_back(found);
    for (auto& child : children_)
      if (hiddenToo || child->active_) child->Collect(all, hiddenToo);
  }
  bool IsInScene() const;
  void Follow();
  void End();
  void Place() const {
    if (moved_) Replace();
  }
  void Replace() const;
  void MarkTree();
  void MarkMoved();
  void MarkAllMoved();
  void MarkChanged();  // if it has a rectangle, tells its canvas and layout
  void Leave();  // removes it from the parent's list

  Node* parent_ = nullptr;
  Refs<Node> children_;
  std::vector<Ref<Component>> components_;
  Rect* rect_ = nullptr;
  bool active_ = true, ended_ = false, leaving_ = false;

  mutable Vec3 localPosition_{0};  // with a rectangle, computed when needed
  Quat localRotation_{1, 0, 0, 0};
  Vec3 localScale_{1};
  mutable Mat4 world_{1};
  mutable bool moved_ = true;  // if it is set, it is also set on all nodes below
  mutable int stamp_ = 0;
  int treeStamp_ = 0;
};
