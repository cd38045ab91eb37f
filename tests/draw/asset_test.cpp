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

  for (size_t end = 0; end < data.size(); ++end) EXPECT_THROW(read.Load(data.substr(0, end)), std::runtime_error) << end;
  mesh.parts[1][0] = 3;
  EXPECT_THROW(read.Load(Mesh::Save(mesh)), std::runtime_error);
  mesh.parts[1][0] = 0;
  mesh.colors.pop_back();
  EXPECT_THROW(read.Load(Mesh::Save(mesh)), std::runtime_error);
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
  data.Values = {{.Name = "_Gray", .Numbers = {1}},
                 {.Name = "_Color", .Numbers = {1, 0.5f, 0, 1}},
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
