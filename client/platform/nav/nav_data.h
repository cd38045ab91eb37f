#pragma once
#include <DetourNavMesh.h>
#include <DetourNavMeshQuery.h>

#include <memory>

struct NavMeshData {
  std::unique_ptr<dtNavMesh, void (*)(dtNavMesh*)> mesh{dtAllocNavMesh(), dtFreeNavMesh};
  std::unique_ptr<dtNavMeshQuery, void (*)(dtNavMeshQuery*)> query{dtAllocNavMeshQuery(), dtFreeNavMeshQuery};
};
