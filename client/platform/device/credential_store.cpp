/*
 * Keeps named texts as one JSON object, encrypted with AES-256-GCM under a random key from a file
 * beside it. Each public call holds one lock and works on the whole object. A save first puts the
 * object into memory by path and removes it only after the write has succeeded, so a refused write
 * loses nothing while the game runs. Loading prefers that copy to the file.
 */
#include "platform/device/credential_store.h"

#include <openssl/evp.h>
#include <openssl/rand.h>

#include <memory>
#include <mutex>
#include <nlohmann/json.hpp>

#include "base/log.h"
#include "platform/device/files.h"
#include "platform/device/folders.h"

using Json = nlohmann::json;

namespace {
constexpr size_t keySize = 32, nonceSize = 12, tagSize = 16;

std::mutex& Lock() {
  // Never destroyed, so that it can still be locked while other static objects are torn down at
  // exit.
  static std::mutex& lock = *new std::mutex;
  return lock;
}
std::string StorePath() { return Folders::Settings() + "/credentials"; }
std::string KeyPath() { return StorePath() + ".key"; }

std::string RandomBytes(size_t count) {
  std::string bytes(count, '\0');
  if (RAND_bytes(reinterpret_cast<uint8_t*>(bytes.data()), int(count)) != 1)
    throw std::runtime_error("the system gives no random numbers");
  return bytes;
}

// Encrypts or decrypts with AES-256-GCM. Returns "" if the text was encrypted with another key, or changed since.
// Encrypting writes `tag`, decrypting compares it.
std::string Run(bool locking, const std::string& key, std::string_view nonce, std::string& tag, std::string_view text) {
  auto bytes = [](const auto& t) { return reinterpret_cast<uint8_t*>(const_cast<char*>(t.data())); };
  std::unique_ptr<EVP_CIPHER_CTX, decltype(&EVP_CIPHER_CTX_free)> cipher(EVP_CIPHER_CTX_new(), &EVP_CIPHER_CTX_free);
  std::string out(text.size(), '\0');
  int size = 0, rest = 0;
  // The tag has to be set before the final step of decrypting, which compares it, and can be read
  // only after the final step of encrypting.
  bool good = EVP_CipherInit_ex(cipher.get(), EVP_aes_256_gcm(), nullptr, bytes(key), bytes(nonce), locking) &&
      EVP_CipherUpdate(cipher.get(), bytes(out), &size, bytes(text), int(text.size())) &&
      (locking || EVP_CIPHER_CTX_ctrl(cipher.get(), EVP_CTRL_GCM_SET_TAG, tagSize, tag.data())) &&
      EVP_CipherFinal_ex(cipher.get(), bytes(out) + size, &rest) &&
      (!locking || EVP_CIPHER_CTX_ctrl(cipher.get(), EVP_CTRL_GCM_GET_TAG, tagSize, tag.data()));
  return good ? out : "";
}

std::string Key() {  // "" if there is no usable key
  std::string key = Files::Exists(KeyPath()) ? Files::Read(KeyPath()) : "";
  return key.size() == keySize ? key : "";
}

// By path: all texts, if the disk doesn't accept them. They last until the game ends.
Json& Unsaved() {
  static Json& texts = *new Json(Json::object());
  return texts;
}

Json Load() {
  if (Unsaved().contains(StorePath())) return Unsaved()[StorePath()];
  if (!Files::Exists(StorePath())) return Json::object();
  std::string stored = Files::Read(StorePath()), key = Key();
  // The file holds 12 bytes of nonce, 16 of tag and then the text, so anything up to 28 bytes has
  // no text.
  if (!key.empty() && stored.size() > nonceSize + tagSize) {
    std::string tag = stored.substr(nonceSize, tagSize);
    std::string_view all = stored;
    std::string text = Run(false, key, all.substr(0, nonceSize), tag, all.substr(nonceSize + tagSize));
    // Told not to throw, the parser marks bad text as discarded. That is no object, so it ends in
    // the warning below.
    Json texts = Json::parse(text, nullptr, false);
    if (texts.is_object()) return texts;
  }
  LogWarning("the stored credentials cannot be read: they have to be entered again");
  return Json::object();
}

void Save(const Json& texts) {
  Unsaved()[StorePath()] = texts;
  // GCM must not use a nonce twice with the same key, so every save draws a new one.
  std::string key = Key(), nonce = RandomBytes(nonceSize), tag(tagSize, '\0');
  if (key.empty()) Files::Write(KeyPath(), key = RandomBytes(keySize), Files::Access::Owner);
  std::string locked = Run(true, key, nonce, tag, texts.dump(-1, ' ', false, Json::error_handler_t::ignore));
  Files::Write(StorePath(), nonce + tag + locked, Files::Access::Owner);
  Unsaved().erase(StorePath());
}
}  // namespace

std::string CredentialStore::Get(std::string_view name) {
  std::scoped_lock hold(Lock());
  std::string text;
  Guarded([&] { text = Load().value(std::string(name), ""); });
  return text;
}

void CredentialStore::Set(std::string_view name, std::string_view text) {
  std::scoped_lock hold(Lock());
  Guarded([&] {
    Json texts = Load();
    // An unchanged text needs no write, unless an earlier one is still outstanding.
    if (texts.value(std::string(name), "") == text && !Unsaved().contains(StorePath())) return;
    if (text.empty()) texts.erase(std::string(name));
    else texts[std::string(name)] = text;
    Save(texts);
  });
}

void CredentialStore::Flush() {
  std::scoped_lock hold(Lock());
  // Load returns the copy in memory here, so this repeats the save that failed.
  if (Unsaved().contains(StorePath())) Guarded([] { Save(Load()); });
}
