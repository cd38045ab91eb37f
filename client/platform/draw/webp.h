#pragma once
#include "platform/draw/texture.h"

// Pictures as WebP files, the format in bundles. They are smaller than PNG files and faster to read. Drawings are
// stored without loss. Paintings are stored as photographs, which takes a third of the space without a visible
// difference. Damaged files throw std::runtime_error.
enum class PictureKind { Drawing, Photograph };
std::string WriteWebp(const Texture& texture, PictureKind kind = PictureKind::Drawing);
void ReadWebp(std::string_view file, Texture& texture);      // sets the texture's size and pixels
void ReadWebpSize(std::string_view file, Texture& texture);  // sets only its size
