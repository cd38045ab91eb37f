#pragma once
#include <DetourNavMesh.h>
#include <DetourNavMeshQuery.h>

#include <memory>

// The navigation library's data of a NavMesh: the walkable ground and the path search. Only for files in this folder.
struct NavMeshData {
  static constexpr unsigned char gate = 1;  // marks the area around a gate
  std::unique_ptr<dtNavMesh, void (*)(dtNavMesh*)> mesh{dtAllocNavMesh(), dtFreeNavMesh};
  std::unique_ptr<dtNavMeshQuery, void (*)(dtNavMeshQuery*)> query{dtAllocNavMeshQuery(), dtFreeNavMeshQuery};
};
