#pragma once
#include "platform/draw/texture.h"

// Reads and writes PNG files as byte strings. Damaged files throw std::runtime_error.
void ReadPng(std::string_view file, Texture& texture);  // sets the texture's size and pixels
// `quickly` takes less time but gives a larger file.
std::string WritePng(const Texture& texture, bool quickly = false);
