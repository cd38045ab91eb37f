#pragma once
// Bullet stays behind this header: only the files of this folder include it.
#pragma GCC diagnostic push
#pragma GCC diagnostic ignored "-Wunused-parameter"
#include <btBulletCollisionCommon.h>
#pragma GCC diagnostic pop

#include "base/math.h"

inline btVector3 ToBullet(Vec3 v) { return {v.x, v.y, v.z}; }
inline Vec3 FromBullet(const btVector3& v) { return {v.x(), v.y(), v.z()}; }

inline btDefaultCollisionConstructionInfo OnePairAtATime() {  // otherwise it begins by clearing memory for 4,096
  btDefaultCollisionConstructionInfo info;
  info.m_defaultMaxPersistentManifoldPoolSize = info.m_defaultMaxCollisionAlgorithmPoolSize = 16;
  return info;
}

struct PhysicsWorld {
  btDefaultCollisionConfiguration configuration{OnePairAtATime()};
  btCollisionDispatcher dispatcher{&configuration};
  btDbvtBroadphase broadphase;
  btCollisionWorld collisions{&dispatcher, &broadphase, &configuration};
  std::vector<class Collider*> colliders;  // those that are shown, in the order in which they were
  int changes = 0;  // of what never moves
};
PhysicsWorld& ThePhysicsWorld();
