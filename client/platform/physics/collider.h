#pragma once
#include <memory>
#include <vector>

#include "platform/draw/mesh.h"
#include "platform/scene/scene.h"

class btCollisionObject;
class btCollisionShape;

// A solid shape, or a trigger, which notices objects inside it. It follows its node, including the node's size, and
// may change at any time. Physics moves nothing: code moves nodes, and rays and triggers test where they are.
class Collider : public Component {
 public:
  bool IsTrigger() const { return trigger; }
  void SetTrigger(bool value) { trigger = value; }  // rays can ignore triggers
  virtual bool Moves() const { return true; }       // triggers only notice colliders that move
  Collider();
  ~Collider() override;

 protected:
  virtual std::unique_ptr<btCollisionShape> MakeShape() = 0;
  virtual Vec3 Center() const { return Vec3(0); }
  void Reshape();  // call it after the size has changed
  FIELD(bool, trigger, false);

 private:
  friend class Physics;
  void OnEnable() override;
  void OnDisable() override;
  void Insert();
  void Remove();
  bool Follow();  // returns true if the collider has moved
  std::unique_ptr<btCollisionShape> shape_;
  std::unique_ptr<btCollisionObject> body_;
  int stamp_ = -1, layer_ = -1;
  std::vector<Ref<Collider>> inside_;  // only for triggers: the colliders inside after the last step
};

class BoxCollider : public Collider {
 public:
  void SetBox(Vec3 middle, Vec3 whole) {
    center = middle;
    size = whole;
    Reshape();
  }
  FIELD(Vec3, center, 0.0f, 0.0f, 0.0f);
  FIELD(Vec3, size, 1.0f, 1.0f, 1.0f);

 private:
  std::unique_ptr<btCollisionShape> MakeShape() override;
  Vec3 Center() const override { return center; }
};

class SphereCollider : public Collider {
 public:
  void SetRadius(float value) {
    radius = value;
    Reshape();
  }
  FIELD(Vec3, center, 0.0f, 0.0f, 0.0f);

 private:
  FIELD(float, radius, 0.5f);
  std::unique_ptr<btCollisionShape> MakeShape() override;
  Vec3 Center() const override { return center; }
};

class CapsuleCollider : public Collider {  // stands upright; `height` is from end to end
 public:
  void SetCapsule(Vec3 middle, float r, float h) {
    center = middle;
    radius = r;
    height = h;
    Reshape();
  }
  FIELD(Vec3, center, 0.0f, 1.0f, 0.0f);
  FIELD(float, radius, 0.4f);
  FIELD(float, height, 2.0f);

 private:
  std::unique_ptr<btCollisionShape> MakeShape() override;
  Vec3 Center() const override { return center; }
};

// The ground and other objects that never move. Triggers ignore them.
class MeshCollider : public Collider {
 public:
  void SetMesh(Ref<Mesh> value) {
    mesh = std::move(value);
    Reshape();
  }
  bool Moves() const override { return false; }
  MeshCollider();
  ~MeshCollider() override;

 private:
  FIELD(Ref<Mesh>, mesh);
  std::unique_ptr<btCollisionShape> MakeShape() override;
  std::unique_ptr<class btTriangleIndexVertexArray> triangles_;
  std::vector<int> corners_;
};

// Base for a component on the trigger's node that reacts to colliders inside. Enter is called once, Stay in each later
// step, and Exit at the end. Exit gets none if the other collider was destroyed.
struct TriggerReceiver {
  virtual ~TriggerReceiver() = default;
  virtual void OnTriggerEnter(Ref<Collider>) {}
  virtual void OnTriggerStay(Ref<Collider>) {}
  virtual void OnTriggerExit(Ref<Collider>) {}
};
