/*
 * Stores each texture under two names: as a compressed picture file, and as ASTC blocks.
 * AddTexture tries WebP and compares the sizes, and this choice also sets the size of the blocks.
 * Compressed encodes the texture and, if it has mipmaps, each smaller level that HalfOf makes from
 * the one before.
 */
#include "packer/pictures/compression.h"

#include <astcenc.h>

#include <memory>

#include "platform/draw/compressed_texture.h"
#include "platform/draw/webp.h"

// Averages squares of 2 x 2 pixels. A side of 1 stays 1 and its pixel is read twice; of an odd
// side such as 5, the last column or row is left out.
static Ref<Texture> HalfOf(const Texture& texture) {
  Ref<Texture> half = Texture::Make(std::max(1, texture.width / 2), std::max(1, texture.height / 2));
  for (int y = 0; y < half->height; ++y)
    for (int x = 0; x < half->width; ++x)
      for (int part = 0; part < 4; ++part) {
        // Starting with 2 rounds to the nearest number: parts that add up to 7 give 9 / 4 = 2
        // instead of 1.
        int sum = 2;
        for (int i = 0; i < 4; ++i) {
          const int column = std::min(x * 2 + i % 2, texture.width - 1),
                    row = std::min(y * 2 + i / 2, texture.height - 1);
          sum += texture.pixels[(size_t(row) * texture.width + column) * 4 + part];
        }
        half->pixels[(size_t(y) * half->width + x) * 4 + part] = uint8_t(sum / 4);
      }
  return half;
}

static void Check(astcenc_error error) {
  if (error != ASTCENC_SUCCESS)
    throw std::runtime_error(std::string("a texture cannot be compressed: ") + astcenc_get_error_string(error));
}

static std::vector<std::string> Compressed(const Texture& texture, unsigned edge) {
  astcenc_config config{};
  Check(astcenc_config_init(ASTCENC_PRF_LDR, edge, edge, 1, ASTCENC_PRE_FAST, 0, &config));
  astcenc_context* allocated = nullptr;
  Check(astcenc_context_alloc(&config, 1, &allocated));
  // Frees the context even if a later Check throws.
  const std::unique_ptr<astcenc_context, void (*)(astcenc_context*)> context(allocated, astcenc_context_free);

  std::vector<std::string> levels;
  for (Ref<const Texture> level = &texture;; level = HalfOf(*level)) {
    const unsigned width = unsigned(level->width), height = unsigned(level->height);
    void* pixels = level->pixels.data();
    astcenc_image image{.dim_x = width, .dim_y = height, .dim_z = 1, .data_type = ASTCENC_TYPE_U8, .data = &pixels};
    const astcenc_swizzle asTheyAre{ASTCENC_SWZ_R, ASTCENC_SWZ_G, ASTCENC_SWZ_B, ASTCENC_SWZ_A};
    // Each block takes 16 bytes, and blocks that are partly filled count in full: 10 x 10 pixels
    // in blocks of 4 x 4 need 3 * 3 * 16 = 144 bytes.
    std::string& blocks = levels.emplace_back(size_t((width + edge - 1) / edge) * ((height + edge - 1) / edge) * 16, 0);
    Check(astcenc_compress_image(
        context.get(), &image, &asTheyAre, reinterpret_cast<uint8_t*>(blocks.data()), blocks.size(), 0));
    // The context must be reset before it can compress the next level.
    Check(astcenc_compress_reset(context.get()));
    // With mipmaps, 8 x 2 pixels are followed by 4 x 1, 2 x 1 and 1 x 1.
    if (!texture.mipmaps || (width == 1 && height == 1)) return levels;
  }
}

void AddTexture(NewBundle& bundle, const std::string& name, const Texture& texture) {
  std::string file = Texture::Save(texture);
  // The first byte of the saved file stays in front of the WebP data.
  const std::string photograph = file[0] + WriteWebp(texture, PictureKind::Photograph);
  // Pictures in plain colours, such as frames and maps, hardly shrink as photographs, and would lose their sharp edges.
  const bool isPainted = photograph.size() < file.size() * 2 / 3;
  if (isPainted) file = photograph;
  // A block has 16 bytes whatever its size, so 6 x 6 takes less than half the memory of 4 x 4, but
  // is coarser.
  const int edge = isPainted ? 6 : 4;
  // A picture for the whole screen is shown alone and briefly, so it needs no second version to save memory.
  const bool isScreen = int64_t(texture.width) * texture.height > 1024 * 1024;
  bundle.Add(name, "CompressedTexture", std::move(file));
  // These blocks are added in any case; for a whole screen, their list of levels is empty.
  bundle.Add(name + " blocks", "TextureBlocks",
      TextureBlocks::Save(isScreen ? std::vector<std::string>() : Compressed(texture, unsigned(edge)), edge));
}
