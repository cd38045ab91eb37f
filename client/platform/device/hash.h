#pragma once
#include <string>
#include <string_view>

// SHA-256, as 64 letters: a name for whatever has these bytes.
std::string HashOf(std::string_view bytes);

// Proves that whoever sends these bytes knows the secret, without telling it: HMAC with SHA-256, as 64 letters.
std::string Signature(std::string_view secret, std::string_view bytes);

std::string Base64(std::string_view bytes);
