#pragma once
#include <cstdint>
#include <span>
#include <string>

// Returns an Ogg Vorbis file of 16-bit samples that are interleaved by channel. Any thread.
std::string WriteSound(std::span<const int16_t> samples, int channels, int rate);
