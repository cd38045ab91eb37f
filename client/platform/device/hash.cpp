#include "platform/device/hash.h"

#include <openssl/evp.h>
#include <openssl/hmac.h>

#include <cstdint>
#include <stdexcept>

static const uint8_t* Bytes(std::string_view text) { return reinterpret_cast<const uint8_t*>(text.data()); }

static std::string Letters(const uint8_t* hash, unsigned size) {
  static constexpr char digits[] = "0123456789abcdef";
  std::string letters;
  for (unsigned i = 0; i < size; ++i) letters += {digits[hash[i] >> 4], digits[hash[i] & 15]};
  return letters;
}

std::string HashOf(std::string_view bytes) {
  uint8_t hash[EVP_MAX_MD_SIZE];
  unsigned size = 0;
  if (!EVP_Digest(bytes.data(), bytes.size(), hash, &size, EVP_sha256(), nullptr))
    throw std::runtime_error("no hash can be made");
  return Letters(hash, size);
}

std::string Signature(std::string_view secret, std::string_view bytes) {
  uint8_t hash[EVP_MAX_MD_SIZE];
  unsigned size = 0;
  if (!HMAC(EVP_sha256(), secret.data(), int(secret.size()), Bytes(bytes), bytes.size(), hash, &size))
    throw std::runtime_error("nothing can be signed");
  return Letters(hash, size);
}

std::string Base64(std::string_view bytes) {
  std::string letters((bytes.size() + 2) / 3 * 4, '=');
  EVP_EncodeBlock(reinterpret_cast<uint8_t*>(letters.data()), Bytes(bytes), int(bytes.size()));
  return letters;
}
