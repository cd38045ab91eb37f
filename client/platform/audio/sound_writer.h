#pragma once
#include <cstdint>
#include <span>
#include <string>

// An Ogg Vorbis file of samples of 16 bits; those of all channels stand side by side. Any thread.
std::string WriteSound(std::span<const int16_t> samples, int channels, int rate);
