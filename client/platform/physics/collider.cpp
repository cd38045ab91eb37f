/*
 * Represents colliders as Bullet collision objects and keeps them in line with their nodes. Insert
 * creates shape and body, lists the collider in the physics world and calls Follow, which copies
 * the node's placement and adds the body to Bullet. Remove undoes this, and Reshape does both in
 * turn to replace the shape.
 */
#include "platform/physics/collider.h"

#include "platform/physics/world.h"

REGISTER(BoxCollider);
REGISTER(SphereCollider);
REGISTER(CapsuleCollider);
REGISTER(MeshCollider);

PhysicsWorld& ThePhysicsWorld() {
  static PhysicsWorld& world = *new PhysicsWorld;  // never deleted, because colliders may outlive main
  return world;
}

Collider::Collider() = default;
Collider::~Collider() = default;
MeshCollider::MeshCollider() = default;
MeshCollider::~MeshCollider() = default;

void Collider::OnEnable() { Insert(); }
void Collider::OnDisable() {
  Remove();
  // Reshape doesn't come through here, so a trigger that changes its size still knows who was
  // inside.
  inside_.clear();
}

void Collider::Insert() {
  shape_ = MakeShape();
  if (!shape_) return;
  body_ = std::make_unique<btCollisionObject>();
  body_->setCollisionShape(shape_.get());
  body_->setUserPointer(this);
  // Makes Follow treat the new body as not yet placed, so it sets the transform and adds it to
  // Bullet.
  stamp_ = layer_ = -1;
  ThePhysicsWorld().colliders.push_back(this);
  ThePhysicsWorld().changes += !Moves();
  Follow();
}

void Collider::Remove() {
  if (!body_) return;
  std::erase(ThePhysicsWorld().colliders, this);
  ThePhysicsWorld().changes += !Moves();
  // Bullet keeps plain pointers to bodies, so the body must leave its world before it is deleted.
  if (body_->getBroadphaseHandle()) ThePhysicsWorld().collisions.removeCollisionObject(body_.get());
  body_ = nullptr;
  shape_ = nullptr;
}

void Collider::Reshape() {
  if (!IsRunning()) return;  // OnEnable creates the first shape
  Remove();
  Insert();
}

bool Collider::Follow() {
  int stamp = node->PlacementStamp();
  if (stamp == stamp_ && node->layer == layer_) return false;
  Vec3 scale = node->WorldScale();
  if (shape_->getLocalScaling() != ToBullet(scale)) shape_->setLocalScaling(ToBullet(scale));
  Quat turn = node->Rotation();
  body_->setWorldTransform(btTransform({turn.x, turn.y, turn.z, turn.w}, ToBullet(node->ToWorld(Center()))));
  btCollisionWorld& collisions = ThePhysicsWorld().collisions;
  if (layer_ != node->layer) {  // a body's layer is fixed when it is added
    if (body_->getBroadphaseHandle()) collisions.removeCollisionObject(body_.get());
    // Each layer is one bit: layer 3 becomes 8. The mask -1 accepts all layers.
    collisions.addCollisionObject(body_.get(), int(1u << (node->layer & 31)), -1);
  } else {
    collisions.updateSingleAabb(body_.get());
  }
  stamp_ = stamp;
  layer_ = node->layer;
  return true;
}

std::unique_ptr<btCollisionShape> BoxCollider::MakeShape() {
  // Bullet expects half the size, so 1 becomes 0.5. The minimum keeps a flat box from having no
  // thickness.
  return std::make_unique<btBoxShape>(ToBullet(glm::max(size, 0.001f) * 0.5f));
}
std::unique_ptr<btCollisionShape> SphereCollider::MakeShape() { return std::make_unique<btSphereShape>(radius); }
std::unique_ptr<btCollisionShape> CapsuleCollider::MakeShape() {
  // Bullet counts only the part between the round ends: 2 high with radius 0.4 gives 1.2. A
  // capsule that is too short becomes a sphere.
  return std::make_unique<btCapsuleShape>(radius, std::max(0.0f, height - 2 * radius));
}

std::unique_ptr<btCollisionShape> MeshCollider::MakeShape() {
  if (!mesh) return nullptr;
  // Bullet reads this list in place, so it may change only while no shape uses it. Remove drops
  // the old shape before Insert gets here.
  corners_.clear();
  for (auto& part : mesh->parts) corners_.insert(corners_.end(), part.begin(), part.end());
  if (corners_.empty()) return nullptr;
  triangles_ = std::make_unique<btTriangleIndexVertexArray>(int(corners_.size() / 3), corners_.data(),
      int(3 * sizeof(int)), int(mesh->positions.size()), &mesh->positions[0].x, int(sizeof(Vec3)));
  return std::make_unique<btBvhTriangleMeshShape>(triangles_.get(), true);
}
