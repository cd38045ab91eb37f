#pragma once
#include <cstdint>
#include <span>
#include <string>
#include <string_view>

// The SHA-256 of `bytes` as 64 hex digits. Identifies data by its content.
std::string HashOf(std::string_view bytes);

// Proves that the sender of `bytes` knows the secret, without revealing it: HMAC with SHA-256, as 64 hex digits.
std::string Signature(std::string_view secret, std::string_view bytes);

std::string HexDigits(std::span<const uint8_t> bytes);  // two for each byte, in small letters
std::string Base64(std::string_view bytes);
