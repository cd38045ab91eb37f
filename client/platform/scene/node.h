#pragma once
#include <string>
#include <string_view>
#include <vector>

#include "base/math.h"
#include "platform/scene/component.h"

class Rect;

// A place in the scene with a name, components and children. Make nodes with Scene::Add or as
// copies (Scene::Copy). A node that was never put into the scene, such as the pattern of a
// template, is inert: nothing on it is created or runs.
class Node : public Object {
 public:
  explicit Node(std::string name) : name(std::move(name)) {}
  ~Node() override;

  std::string name;  // any text: names are data
  std::string tag;
  int layer = 0;     // see platform/scene/layers.h
  bool survivesLevels = false;  // on a top node: it outlives the change of the level
  void SetLayerOfAll(int layer);  // this node and all below it

  // ---- the tree

  Ref<Node> Parent() const;  // none for a top node
  Ref<Node> Above() const;   // the nearest one above that has a name: the step of a path before this one
  int ChildCount() const { return int(children_.size()); }
  Ref<Node> Child(int index) const;  // none when there is none
  const Refs<Node>& Children() const { return children_; }
  int SiblingIndex() const;
  void SetSiblingIndex(int index);  // beyond the end: last
  void SetAsFirst() { SetSiblingIndex(0); }
  void SetAsLast() { SetSiblingIndex(1 << 30); }

  enum class Keep { Local, World };  // which placement stays the same
  void SetParent(Ref<Node> parent, Keep keep = Keep::Local);

  // All of these find hidden nodes too, and never one that is being destroyed.
  // Nodes without a name are no step of a path: those that only arrange others can come and go.
  Ref<Node> Find(std::string_view path) const;       // "Btns/Start", from here down; "" is this node
  Ref<Node> FindChild(std::string_view name) const;  // one step down, by its exact name, "/" included
  Ref<Node> FindBelow(std::string_view name);        // depth first, this node first
  bool IsBelow(const Node* other) const;             // or the same

  // ---- shown and hidden

  void SetActive(bool active);
  bool IsActiveSelf() const { return active_; }
  bool IsActive() const;  // shown, and all nodes above it too

  int TreeStamp() const { return treeStamp_; }  // another number whenever something came or went, here or below

  // ---- components

  const std::vector<Ref<Component>>& Components() const { return components_; }
  Ref<Component> GetByName(std::string_view className) const;  // of that class or derived from it
  Ref<Component> AddByName(std::string_view className);        // none, and a line in the log, for an unknown class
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
  Ref<T> GetAbove() const {  // on this node or the nearest above it
    for (const Node* at = this; at; at = at->parent_)
      if (Ref<T> found = at->Get<T>()) return found;
    return nullptr;
  }
  template <class T>
  Ref<T> GetBelow(bool hiddenToo = true) const {  // on this node or the first below it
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

  void TellVisible(bool visible);  // by the drawing, see Component::OnBecameVisible

  // ---- placement

  Vec3 LocalPosition() const {
    if (rect_) Place();
    return localPosition_;
  }
  Quat LocalRotation() const { return localRotation_; }
  Vec3 LocalScale() const { return localScale_; }
  void SetLocalPosition(Vec3 position);  // moves the anchored position of a node with a rectangle
  void SetLocalRotation(Quat rotation);
  void SetLocalScale(Vec3 scale);
  void SetLocalEuler(Vec3 degrees) { SetLocalRotation(FromEuler(degrees)); }

  const Mat4& WorldMatrix() const {
    Place();
    return world_;
  }  // from this node's space to the world
  Vec3 Position() const { return Vec3(WorldMatrix()[3]); }
  Quat Rotation() const;
  Vec3 WorldScale() const;  // as far as one can be told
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

  Rect* GetRect() const { return rect_; }  // none on a node without a rectangle
  int PlacementStamp() const {
    Place();
    return stamp_;
  }  // another number whenever it has moved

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
  void MarkChanged();  // to the canvas and the layout around it, if it has a rectangle
  void Leave();  // out of the parent's list

  Node* parent_ = nullptr;
  Refs<Node> children_;
  std::vector<Ref<Component>> components_;
  Rect* rect_ = nullptr;
  bool active_ = true, ended_ = false, leaving_ = false;

  mutable Vec3 localPosition_{0};  // a rectangle works it out when it is asked for
  Quat localRotation_{1, 0, 0, 0};
  Vec3 localScale_{1};
  mutable Mat4 world_{1};
  mutable bool moved_ = true;  // if set, it is set on all nodes below too
  mutable int stamp_ = 0;
  int treeStamp_ = 0;
};
