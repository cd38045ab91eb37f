#include <gtest/gtest.h>

#include <thread>

#include "platform/draw/material.h"
#include "platform/draw/mesh.h"

TEST(MeshAsset, ComesBackAsItWasSavedAndRefusesDamagedData) {
  Mesh mesh;
  mesh.positions = {{0, 0, 0}, {0, 2, 0}, {4, 0, 0}};
  mesh.colors = {1, 2, 3};
  mesh.parts = {{0, 1, 2}, {2, 1, 0}};
  mesh.coarse = New<Mesh>();
  mesh.coarse->positions = {{0, 0, 0}};
  std::string data = Mesh::Save(mesh);
  Mesh read;
  read.Load(data);
  EXPECT_EQ(read.positions, mesh.positions);
  EXPECT_EQ(read.colors, mesh.colors);
  EXPECT_EQ(read.parts, mesh.parts);
  EXPECT_EQ(read.bounds.center, Vec3(2, 1, 0));
  ASSERT_TRUE(read.coarse);
  EXPECT_EQ(read.coarse->positions, mesh.coarse->positions);

  for (size_t end = 0; end < data.size(); ++end)
    EXPECT_THROW(read.Load(data.substr(0, end)), std::runtime_error) << end;
  mesh.parts[1][0] = 3;
  EXPECT_THROW(read.Load(Mesh::Save(mesh)), std::runtime_error);
  mesh.parts[1][0] = 0;
  mesh.colors.pop_back();
  EXPECT_THROW(read.Load(Mesh::Save(mesh)), std::runtime_error);
}

// Bundles don't save normals that follow from the triangles, and save shared corners only once.
TEST(MeshAsset, LooksTheSameWhateverItsCornersShare) {
  Mesh folded;  // two triangles with a common edge; the second one has bent normals
  const Vec3 a(0.1234567f, 0, 0), b(0, 1.7654321f, 0), c(1, 0, 0.3f), up = glm::normalize(Vec3(0, 1, -1));
  const Vec3 first = glm::normalize(glm::cross(b - a, c - a));
  folded.positions = {a, b, c, c, b, {1, 1, 1}};
  folded.normals = {first, first, first, up, up, -up};
  folded.colors = {0xFF102030, 0xFF102030, 0xFFFFFFFF, 0xFFFFFFFF, 0x00102030, 0xFF102030};
  folded.uvs = {{0, 0}, {0.3f, 1}, {1, 0}, {1, 0}, {0.3f, 1}, {-2, 5}};
  folded.bones = {0, 0x01020304, 7, 7, 0x01020304, 0};
  folded.weights = {
      {1, 0, 0, 0}, {0.1f, 0.2f, 0.3f, 0.4f}, {1, 0, 0, 0}, {1, 0, 0, 0}, {0.1f, 0.2f, 0.3f, 0.4f}, {1, 0, 0, 0}};
  folded.bindPoses = {Mat4(2)};
  folded.parts = {{0, 1, 2}, {}, {3, 4, 5}};
  Mesh plain;  // each triangle has one colour
  plain.positions = {a, b, c, {1, 1, 1}};
  plain.normals = {first, first, first, up};
  plain.colors = {1, 1, 2, 3};
  plain.parts = {{0, 1, 2, 2, 1, 3}};
  plain.hasFacets = true;
  plain.change = 0.5f;
  folded.coarse = &plain;
  Mesh read;
  read.Load(Mesh::Save(folded));
  for (auto [was, is] : {std::pair<const Mesh*, const Mesh*>(&folded, &read), {&plain, read.coarse.get()}}) {
    ASSERT_TRUE(is && is->positions.size() == was->positions.size() && is->normals.size() == was->normals.size());
    for (size_t i = 0; i < was->positions.size(); ++i)
      EXPECT_LT(glm::distance(is->positions[i], was->positions[i]), 2e-5f) << i;
    for (auto& part : was->parts)
      for (size_t i = 0; i < part.size(); ++i)
        if (const uint32_t at = part[i]; !was->hasFacets || i % 3 == 2) {
          EXPECT_LT(glm::distance(is->normals[at], was->normals[at]), 0.01f) << i;
        }
    EXPECT_TRUE(
        is->colors == was->colors && is->uvs == was->uvs && is->bones == was->bones && is->weights == was->weights);
    EXPECT_TRUE(is->parts == was->parts && is->bindPoses == was->bindPoses && is->hasFacets == was->hasFacets &&
        is->change == was->change);
  }
  folded.coarse = nullptr;
}

TEST(TextureAsset, KeepsPixelsRowsAndFlags) {
  Ref<Texture> texture = Texture::Make(3, 2, {1, 0, 0, 0.2f});
  texture->pixels[2] = 7;  // blue of the lower left pixel
  texture->repeats = true;
  std::string data = Texture::Save(*texture);
  Texture read;
  read.Load(data);
  EXPECT_EQ(read.pixels, texture->pixels);
  EXPECT_TRUE(read.repeats && read.smooth && !read.mipmaps);
  EXPECT_THROW(read.Load(data.substr(0, data.size() / 2)), std::runtime_error);
  EXPECT_THROW(read.Load(""), std::runtime_error);
}

TEST(TextureAsset, KeepsTheFileRatherThanPixelsThatAreSent) {
  Texture::decodesLater = true;
  Texture read;
  read.Load(Texture::Save(*Texture::Make(300, 200, {0, 1, 0, 1})));
  EXPECT_EQ(read.width, 300);
  while (!read.HasPixels()) std::this_thread::yield();
  Texture::decodesLater = false;
  EXPECT_EQ(read.pixels.size(), 300u * 200 * 4);
  read.SentPixels();
  EXPECT_TRUE(read.pixels.empty());
  EXPECT_EQ(read.PixelAt(299, 199), (Color{0, 1, 0, 1}));
}

TEST(MaterialAsset, FindsItsTexturesByName) {
  MaterialData data;
  data.Shader = "UI/DefaultETC1-Gray";
  data.Values = {{.Name = "_Gray", .Numbers = {1}}, {.Name = "_Color", .Numbers = {1, 0.5f, 0, 1}},
      {.Name = "_MainTex", .Texture = "icons|lamp"}};
  MsgWriter out;
  Write(out, data);
  Ref<Texture> lamp = Texture::Make(1, 1);
  ReferenceScope scope([&](std::string_view text, auto) { return text == "icons|lamp" ? Ref<Object>(lamp) : nullptr; });
  Material material;
  material.Load(out.data);
  EXPECT_EQ(material.GetFloat("_Gray"), 1);
  EXPECT_EQ(material.GetColor("_Color"), (Color{1, 0.5f, 0, 1}));
  EXPECT_EQ(material.GetTexture("_MainTex"), lamp);
  EXPECT_FALSE(material.Has("_Area"));
}
