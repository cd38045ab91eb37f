#pragma once
#include <DetourNavMesh.h>
#include <DetourNavMeshQuery.h>

#include <memory>

// What a NavMesh keeps of the library: the ground that can be walked on, and who finds ways over it. Only this folder
// knows it.
struct NavMeshData {
  static constexpr unsigned char gate = 1;  // the area round one
  std::unique_ptr<dtNavMesh, void (*)(dtNavMesh*)> mesh{dtAllocNavMesh(), dtFreeNavMesh};
  std::unique_ptr<dtNavMeshQuery, void (*)(dtNavMeshQuery*)> query{dtAllocNavMeshQuery(), dtFreeNavMeshQuery};
};
