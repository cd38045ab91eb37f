#pragma once
#include "platform/draw/texture.h"

// Painted pictures as WebP files: where no two pixels are alike, they take a fifth of a PNG file, and nobody sees a
// difference. Damaged ones throw std::runtime_error.
bool IsPhotograph(std::string_view file);
void ReadPhotograph(std::string_view file, Texture& texture);      // sets its size and pixels
void ReadPhotographSize(std::string_view file, Texture& texture);  // its size alone
std::string WritePhotograph(const Texture& texture);
