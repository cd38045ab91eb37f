/*
 * Stores texture blocks as a message, the edge first and then the levels; Load must read them in
 * the order in which Save writes them.
 */
#include "platform/draw/compressed_texture.h"

REGISTER(TextureBlocks);
REGISTER(CompressedTexture);

void TextureBlocks::Load(std::string data) {
  MsgReader in(data);
  Read(in, edge);
  Read(in, levels);
}
std::string TextureBlocks::Save(const std::vector<std::string>& levels, int edge) {
  MsgWriter out;
  Write(out, edge);
  Write(out, levels);
  return out.data;
}

void CompressedTexture::Load(std::string data) {
  // `areRead` must be set before textures load; otherwise they stay without blocks.
  if (areRead) blocks_ = ReferenceScope::Get<TextureBlocks>(name + " blocks");
  Texture::Load(std::move(data));
}

Ref<TextureBlocks> CompressedTexture::BlocksOf(const Texture& texture) {
  auto* compressed = dynamic_cast<const CompressedTexture*>(&texture);
  return compressed && compressed->blocks_ && !compressed->blocks_->levels.empty() ? compressed->blocks_ : nullptr;
}
