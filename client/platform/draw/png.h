#pragma once
#include "platform/draw/texture.h"

// PNG files, as texts of bytes. Damaged ones throw std::runtime_error.
void ReadPng(std::string_view file, Texture& texture);  // sets its size and pixels
std::string WritePng(const Texture& texture, bool quickly = false);  // quickly: a larger file
