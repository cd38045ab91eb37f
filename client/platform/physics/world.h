#pragma once
// The Bullet library. Only files in this folder may include this header.
#pragma GCC diagnostic push
#pragma GCC diagnostic ignored "-Wunused-parameter"
#include <btBulletCollisionCommon.h>
#pragma GCC diagnostic pop

#include <vector>

#include "base/math.h"

inline btVector3 ToBullet(Vec3 v) { return {v.x, v.y, v.z}; }
inline Vec3 FromBullet(const btVector3& v) { return {v.x(), v.y(), v.z()}; }

inline btDefaultCollisionConstructionInfo OnePairAtATime() {  // avoids clearing memory for 4,096 pairs at the start
  btDefaultCollisionConstructionInfo info;
  info.m_defaultMaxPersistentManifoldPoolSize = info.m_defaultMaxCollisionAlgorithmPoolSize = 16;
  return info;
}

struct PhysicsWorld {
  btDefaultCollisionConfiguration configuration{OnePairAtATime()};
  btCollisionDispatcher dispatcher{&configuration};
  btDbvtBroadphase broadphase;
  btCollisionWorld collisions{&dispatcher, &broadphase, &configuration};
  std::vector<class Collider*> colliders;  // shown colliders, in the order in which they were shown
  int changes = 0;  // counts changes of colliders that never move
};
PhysicsWorld& ThePhysicsWorld();
