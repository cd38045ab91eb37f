#include <gtest/gtest.h>

#include "platform/anim/combine.h"

static Ref<Mesh> Triangle(int bones, int parts) {
  Ref<Mesh> mesh = New<Mesh>();
  mesh->parts.clear();
  for (int part = 0; part < parts; ++part) {
    uint32_t first = uint32_t(mesh->positions.size());
    for (int i = 0; i < 3; ++i) {
      mesh->positions.push_back({i, part, 0});
      mesh->uvs.push_back({i / 2.0f, 1});
      mesh->bones.push_back(uint32_t(bones - 1));
      mesh->weights.push_back({1, 0, 0, 0});
    }
    mesh->parts.push_back({first, first + 2, first + 1});
  }
  mesh->bindPoses.resize(size_t(bones));
  return mesh;
}

TEST(CombineMeshes, BonesFollowMeshByMesh) {
  Ref<Mesh> body = Triangle(3, 2), head = Triangle(2, 1);
  head->colors = {1, 2, 3};
  std::vector<MeshPiece> pieces{{body, 0}, {body, 1}, {head, 0}};
  Ref<Mesh> apart = CombineMeshes(pieces, false);
  EXPECT_EQ(apart->bindPoses.size(), 5u);
  EXPECT_EQ(apart->parts, (std::vector<std::vector<uint32_t>>{{0, 1, 2}, {3, 4, 5}, {6, 7, 8}}));
  EXPECT_EQ(apart->bones[3] & 0xFF, 2u);  // the second part shares the body's bones
  EXPECT_EQ(apart->bones[6] & 0xFF, 4u);  // the head's bones follow those of the body
  EXPECT_EQ(apart->colors[0], 0xFFFFFFFFu);
  EXPECT_EQ(apart->uvs[7], Vec2(1, 1));
  EXPECT_EQ(CombineMeshes(pieces, true)->parts.size(), 1u);
}
