/*
 * Asks the Bullet world about rays, sphere sweeps and boxes, and turns overlaps with triggers into
 * enter, stay and exit calls. Bodies don't follow their nodes by themselves, so the ray, sweep and
 * box queries and the frame step first call FollowNodes. InsideOf doesn't, and relies on Step
 * having done so. Results lead from a Bullet body back to its Collider through the user pointer,
 * which must therefore be set on any body in the world.
 */
#include "platform/physics/physics.h"

#include "platform/physics/world.h"
#include "platform/scene/layers.h"

namespace {
// Keeps only hits on the right layers, and on triggers only if wanted.
template <class Callback>
struct Choosy : Callback {
  // Bullet checks both sides: the body's group against our mask, and our group against the body's
  // mask. A group of -1 has all bits set, so in practice `mask` decides.
  template <class... Args>
  Choosy(unsigned mask, Physics::Triggers triggers, Args&&... args) : Callback(args...),
                                                                      triggers(triggers) {
    this->m_collisionFilterGroup = -1;
    this->m_collisionFilterMask = int(mask);
  }
  // Unwanted triggers are refused before the exact shape test. If they were dropped from the
  // result instead, a trigger in front of a wall would take the place of the wall as the closest
  // hit.
  bool needsCollision(btBroadphaseProxy* proxy) const override {
    auto* collider = static_cast<Collider*>(static_cast<btCollisionObject*>(proxy->m_clientObject)->getUserPointer());
    return Callback::needsCollision(proxy) && (triggers == Physics::Triggers::Hit || !collider->IsTrigger());
  }
  Physics::Triggers triggers;
};

Collider* ColliderOf(const btCollisionObject* body) { return static_cast<Collider*>(body->getUserPointer()); }

void FollowNodes() {
  for (Collider* collider : ThePhysicsWorld().colliders) Physics::Follow(*collider);
}

struct End {
  btVector3 from, to;
};
// The direction needs no unit length: from (0,0,0) along (0,0,2) with distance 10, the factor is 5
// and the end (0,0,10). A zero direction would divide by zero, so there the end is the start.
End Along(Vec3 from, Vec3 direction, float distance) {
  float length = glm::length(direction);
  return {ToBullet(from), ToBullet(length > 0 ? from + direction * (distance / length) : from)};
}
}  // namespace

bool Physics::Follow(Collider& collider) { return collider.Follow(); }

std::vector<Physics::Hit> Physics::RayAll(Vec3 from, Vec3 direction, float distance, unsigned mask, Triggers triggers) {
  FollowNodes();
  auto [start, end] = Along(from, direction, distance);
  Choosy<btCollisionWorld::AllHitsRayResultCallback> result(mask, triggers, start, end);
  ThePhysicsWorld().collisions.rayTest(start, end, result);
  std::vector<Hit> hits;
  // Bullet gives hits as fractions of the way from start to end: 0.25 of a ray of length 10 is a
  // distance of 2.5.
  for (int i = 0; i < result.m_collisionObjects.size(); ++i)
    hits.push_back({ColliderOf(result.m_collisionObjects[i]), FromBullet(result.m_hitPointWorld[i]),
        FromBullet(result.m_hitNormalWorld[i]), result.m_hitFractions[i] * distance});
  // Bullet reports hits in the order in which it visits the bodies, not by distance.
  std::ranges::stable_sort(hits, {}, &Hit::distance);
  return hits;
}

std::optional<Physics::Hit> Physics::Ray(Vec3 from, Vec3 direction, float distance, unsigned mask, Triggers triggers) {
  FollowNodes();
  auto [start, end] = Along(from, direction, distance);
  Choosy<btCollisionWorld::ClosestRayResultCallback> result(mask, triggers, start, end);
  ThePhysicsWorld().collisions.rayTest(start, end, result);
  if (!result.hasHit()) return std::nullopt;
  return Hit{ColliderOf(result.m_collisionObject), FromBullet(result.m_hitPointWorld),
      FromBullet(result.m_hitNormalWorld), result.m_closestHitFraction * distance};
}

std::optional<Physics::Hit> Physics::SweepSphere(
    Vec3 from, float radius, Vec3 direction, float distance, unsigned mask) {
  FollowNodes();
  auto [start, end] = Along(from, direction, distance);
  // Bullet uses the sphere only during the sweep, so it can live on the stack.
  btSphereShape sphere(radius);
  Choosy<btCollisionWorld::ClosestConvexResultCallback> result(mask, Triggers::Ignore, start, end);
  btTransform first = btTransform::getIdentity(), last = first;
  first.setOrigin(start);
  last.setOrigin(end);
  ThePhysicsWorld().collisions.convexSweepTest(&sphere, first, last, result);
  // The distance below is how far the centre travels, not how far away the hit point is. A sphere
  // of radius 1 that starts 10 from a wall and sweeps 20 towards it hits at fraction 0.45, so at
  // distance 9.
  if (!result.hasHit()) return std::nullopt;
  return Hit{ColliderOf(result.m_hitCollisionObject), FromBullet(result.m_hitPointWorld),
      FromBullet(result.m_hitNormalWorld), result.m_closestHitFraction * distance};
}

// ---- the surfaces that a box touches

namespace {
// Collects bodies whose bounding boxes overlap the tested box. These are only candidates, as the
// shapes inside the boxes may still be apart.
struct Near : btBroadphaseAabbCallback {
  bool process(const btBroadphaseProxy* proxy) override {
    found.push_back(static_cast<btCollisionObject*>(proxy->m_clientObject));
    return true;
  }
  std::vector<btCollisionObject*> found;
};

// Bullet passes triangles in the body's own space, and `place` turns them into world space. Both
// members are references, so the transform and the list must outlive this object.
struct Corners : btTriangleCallback {
  Corners(const btTransform& place, std::vector<Vec3>& corners) : place(place), corners(corners) {}
  void processTriangle(btVector3* triangle, int, int) override {
    for (int i = 0; i < 3; ++i) corners.push_back(FromBullet(place * triangle[i]));
  }
  const btTransform& place;
  std::vector<Vec3>& corners;
};
}  // namespace

std::vector<std::vector<Vec3>> Physics::Surfaces(Vec3 low, Vec3 high, unsigned mask) {
  FollowNodes();
  Near near;
  ThePhysicsWorld().broadphase.aabbTest(ToBullet(low), ToBullet(high), near);
  std::vector<std::vector<Vec3>> surfaces;
  for (btCollisionObject* body : near.found) {
    const Collider& collider = *ColliderOf(body);
    // The cast to a concave shape below is unchecked. It relies on colliders that get past this
    // line having a triangle shape.
    if (collider.Moves() || collider.IsTrigger() || !(LayerMask(collider.node->layer) & mask)) continue;
    const btTransform& place = body->getWorldTransform();
    // The reference to the new list holds only until the next emplace_back, which may move the
    // lists. `add` is gone by then. The list stays, even if no triangle is found for it.
    Corners add(place, surfaces.emplace_back());
    btVector3 from, to;  // the box in the body's own space
    // Takes half the size and the centre: low (0,0,0) and high (2,4,6) give (1,2,3) for both. For
    // a turned body the result is the larger upright box around the turned one, so triangles
    // slightly outside the asked box can be included.
    btTransformAabb(ToBullet((high - low) / 2.0f), 0,
        place.inverse() * btTransform(btQuaternion::getIdentity(), ToBullet((low + high) / 2.0f)), from, to);
    static_cast<const btConcaveShape*>(body->getCollisionShape())->processAllTriangles(&add, from, to);
  }
  return surfaces;
}

int Physics::Changes() { return ThePhysicsWorld().changes; }

// ---- triggers

namespace {
// True if the exact shapes of both bodies touch.
bool Touch(btCollisionObject* a, btCollisionObject* b) {
  struct Any : btCollisionWorld::ContactResultCallback {
    btScalar addSingleResult(btManifoldPoint& point, const btCollisionObjectWrapper*, int, int,
        const btCollisionObjectWrapper*, int, int) override {
      // Contact points may also describe a small gap. Zero or a negative distance means that the
      // shapes touch or overlap.
      touched |= point.getDistance() <= 0;
      return 0;
    }
    bool touched = false;
  } result;
  ThePhysicsWorld().collisions.contactPairTest(a, b, result);
  return result.touched;
}

template <class Tell>
void TellReceivers(const Ref<Collider>& trigger, Tell tell) {
  // Tested on each call, because a receiver told just before may have destroyed the trigger.
  if (!trigger) return;
  for (auto& component : std::vector(trigger->node->Components()))
    if (auto* receiver = dynamic_cast<TriggerReceiver*>(component.get())) Guarded([&] { tell(*receiver); });
}
}  // namespace

std::vector<Ref<Collider>> Physics::InsideOf(Collider& trigger) {
  Near near;
  btVector3 low, high;
  trigger.shape_->getAabb(trigger.body_->getWorldTransform(), low, high);
  ThePhysicsWorld().broadphase.aabbTest(low, high, near);
  std::vector<Ref<Collider>> inside;
  for (btCollisionObject* body : near.found) {
    Collider* other = ColliderOf(body);
    // The cheap tests come first, so that the exact shape test runs only for moving colliders of
    // other nodes.
    if (other->node != trigger.node && !other->IsTrigger() && other->Moves() && Touch(trigger.body_.get(), body))
      inside.push_back(other);
  }
  return inside;
}

void Physics::Step() {
  FollowNodes();
  std::vector<Ref<Collider>> triggers;  // a copy, because receivers may change the world
  for (Collider* collider : ThePhysicsWorld().colliders)
    if (collider->IsTrigger()) triggers.push_back(collider);
  for (const Ref<Collider>& trigger : triggers) {
    if (!trigger || !trigger->body_) continue;
    // The new list is stored before any receiver runs, and the calls below use local copies. With
    // A and B before and B and C now, A gets an exit, B a stay and C an enter.
    std::vector<Ref<Collider>> now = InsideOf(*trigger), before = std::exchange(trigger->inside_, now);
    // Exits come before enters and stays. A collider that is gone also counts as having left, so
    // OnTriggerExit can get an empty reference.
    for (auto& other : before)
      if (std::ranges::find(now, other) == now.end() || !other)
        TellReceivers(trigger, [&](TriggerReceiver& to) { to.OnTriggerExit(other); });
    for (auto& other : now) {
      bool isNew = std::ranges::find(before, other) == before.end();
      TellReceivers(trigger, [&](TriggerReceiver& to) {
        if (isNew) {
          to.OnTriggerEnter(other);
        } else {
          to.OnTriggerStay(other);
        }
      });
    }
  }
}
