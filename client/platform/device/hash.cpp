/*
 * Makes hashes, signatures and Base64 text with OpenSSL; the hash and the signature share
 * HexDigits and throw if OpenSSL reports a failure.
 */
#include "platform/device/hash.h"

#include <openssl/evp.h>
#include <openssl/hmac.h>

#include <stdexcept>

static const uint8_t* Bytes(std::string_view text) { return reinterpret_cast<const uint8_t*>(text.data()); }

std::string HexDigits(std::span<const uint8_t> bytes) {
  static constexpr char digits[] = "0123456789abcdef";
  std::string letters;
  // The high half of the byte comes first: 167 is 10 * 16 + 7 and becomes "a7".
  for (uint8_t byte : bytes) letters += {digits[byte >> 4], digits[byte & 15]};
  return letters;
}

std::string HashOf(std::string_view bytes) {
  uint8_t hash[EVP_MAX_MD_SIZE];
  unsigned size = 0;
  if (!EVP_Digest(bytes.data(), bytes.size(), hash, &size, EVP_sha256(), nullptr))
    throw std::runtime_error("no hash can be made");
  return HexDigits({hash, size});
}

std::string Signature(std::string_view secret, std::string_view bytes) {
  uint8_t hash[EVP_MAX_MD_SIZE];
  unsigned size = 0;
  if (!HMAC(EVP_sha256(), secret.data(), int(secret.size()), Bytes(bytes), bytes.size(), hash, &size))
    throw std::runtime_error("nothing can be signed");
  return HexDigits({hash, size});
}

std::string Base64(std::string_view bytes) {
  // Each started group of three bytes takes four letters: 4 bytes give (4 + 2) / 3 * 4 = 8.
  // OpenSSL also writes a zero after them, which lands on the string's own terminator.
  std::string letters((bytes.size() + 2) / 3 * 4, '=');
  EVP_EncodeBlock(reinterpret_cast<uint8_t*>(letters.data()), Bytes(bytes), int(bytes.size()));
  return letters;
}
