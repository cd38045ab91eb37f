#include <gtest/gtest.h>

#include "platform/anim/combine.h"

static Ref<Mesh> Triangle(int bones, int parts) {
  Ref<Mesh> mesh = New<Mesh>();
  mesh->parts.clear();
  for (int part = 0; part < parts; ++part) {
    uint32_t first = uint32_t(mesh->positions.size());
    for (int i = 0; i < 3; ++i) {
      mesh->positions.push_back({i, part, 0}), mesh->uvs.push_back({i / 2.0f, 1});
      mesh->bones.push_back(uint32_t(bones - 1)), mesh->weights.push_back({1, 0, 0, 0});
    }
    mesh->parts.push_back({first, first + 2, first + 1});
  }
  mesh->bindPoses.resize(size_t(bones));
  return mesh;
}

TEST(CombineMeshes, BonesFollowMeshByMesh) {
  Ref<Mesh> body = Triangle(3, 2), head = Triangle(2, 1);
  head->colors = {1, 2, 3};
  std::vector<MeshPiece> pieces{{body, 0}, {body, 1}, {head, 0, {0.5f, 0, 0.5f, 0.25f}}};
  Ref<Mesh> apart = CombineMeshes(pieces, false);
  EXPECT_EQ(apart->bindPoses.size(), 5u);
  EXPECT_EQ(apart->parts, (std::vector<std::vector<uint32_t>>{{0, 1, 2}, {3, 4, 5}, {6, 7, 8}}));
  EXPECT_EQ(apart->bones[3] & 0xFF, 2u);  // the second part shares the body's bones
  EXPECT_EQ(apart->bones[6] & 0xFF, 4u);  // the head's come after them
  EXPECT_EQ(apart->colors[0], 0xFFFFFFFFu);
  EXPECT_EQ(apart->uvs[7], Vec2(1, 0.25f));
  EXPECT_EQ(head->uvs[1], Vec2(0.5f, 1));  // the meshes themselves stay as they are
  EXPECT_EQ(CombineMeshes(pieces, true)->parts.size(), 1u);
}

TEST(PackTextures, LieSideBySideAndFit) {
  std::vector<Ref<Texture>> textures{Texture::Make(40, 20, {1, 0, 0, 1}), Texture::Make(20, 64, {0, 1, 0, 1}), nullptr};
  Atlas atlas = PackTextures(textures, 64);
  ASSERT_EQ(atlas.areas.size(), 3u);
  auto colorAt = [&](const Box2& area, float x, float y) {
    int column = int((area.x + area.width * x) * 64), row = int((area.y + area.height * y) * 64);
    const uint8_t* pixel = &atlas.texture->pixels[size_t(row * 64 + column) * 4];
    return std::vector<int>{pixel[0], pixel[1], pixel[2]};
  };
  for (float x : {0.01f, 0.99f})
    for (float y : {0.01f, 0.99f}) {
      EXPECT_EQ(colorAt(atlas.areas[0], x, y), (std::vector<int>{255, 0, 0}));
      EXPECT_EQ(colorAt(atlas.areas[1], x, y), (std::vector<int>{0, 255, 0}));
      EXPECT_EQ(colorAt(atlas.areas[2], x, y), (std::vector<int>{255, 255, 255}));
    }
  textures.assign(9, Texture::Make(64, 64));  // far too large: all become smaller
  for (const Box2& area : PackTextures(textures, 64).areas) EXPECT_LE(area.x + area.width, 1);
}
