#pragma once
#include "platform/draw/texture.h"

// Pictures as WebP files, as bundles hold them: smaller than PNG files and sooner read. Drawings stay exactly as they
// are; painted ones, where no two pixels are alike, are photographs: nobody sees a difference, and they take a third.
// Damaged ones throw std::runtime_error.
enum class PictureKind { Drawing, Photograph };
std::string WriteWebp(const Texture& texture, PictureKind kind = PictureKind::Drawing);
void ReadWebp(std::string_view file, Texture& texture);      // sets its size and pixels
void ReadWebpSize(std::string_view file, Texture& texture);  // its size alone
