/*
 * Keeps the settings in memory and writes them to a JSON file in the background. The first access
 * loads the file; getters and setters then work on the values in memory, and setters note the
 * names they change. Step, called repeatedly, starts a Flush on a worker once changes are a second
 * old. Flush merges just the noted names into the file as it is on disk at that time. `lock`
 * guards the values and is held briefly, while `fileLock` covers a whole write; Flush takes
 * `fileLock` first.
 */
#include "platform/device/preferences.h"

#include <map>
#include <mutex>
#include <nlohmann/json.hpp>
#include <set>

#include "base/log.h"
#include "platform/device/credential_store.h"
#include "platform/device/files.h"
#include "platform/device/folders.h"
#include "platform/device/threads.h"
#include "platform/device/wall_clock.h"

using Json = nlohmann::json;

namespace {
struct Stored {
  std::mutex lock, fileLock;
  Json values = Json::object();
  std::set<std::string, std::less<>> changed;  // names of values changed since the last write
  bool loaded = false, failing = false;
  Stopwatch sinceChange;
};
Stored& AllStored() {
  static Stored& stored = *new Stored;  // never deleted, because the last flush may come late
  return stored;
}
std::string Path() { return Folders::Settings() + "/preferences.json"; }

void Load(Stored& stored) {
  // Set before reading, so a file that can't be read is tried once and not again at each access.
  stored.loaded = true;
  stored.values = Json::object();
  if (!Files::Exists(Path())) return;
  Guarded([&] {
    // With `false`, broken JSON gives a discarded value instead of an exception. That is no
    // object, so the file is moved aside.
    Json read = Json::parse(Files::Read(Path()), nullptr, false);
    if (read.is_object()) return stored.values.swap(read);
    Files::Move(Path(), Path() + ".damaged");
    LogWarning(Path() + " is damaged: set aside as preferences.json.damaged, all settings start anew");
  });
}

template <class T>
T Get(std::string_view name, T fallback, bool (Json::*fits)() const noexcept) {
  Stored& stored = AllStored();
  std::scoped_lock hold(stored.lock);
  if (!stored.loaded) Load(stored);
  auto found = stored.values.find(name);
  // A value of another type counts as missing: GetFloat returns its fallback for a stored 3,
  // because that is an integer.
  return found != stored.values.end() && (*found.*fits)() ? found->template get<T>() : fallback;
}

void Set(std::string_view name, Json value) {  // null deletes the value
  Stored& stored = AllStored();
  std::scoped_lock hold(stored.lock);
  if (!stored.loaded) Load(stored);
  auto found = stored.values.find(name);
  bool there = found != stored.values.end();
  // Skips changes that change nothing, including the deletion of a missing value. The types are
  // compared too, because 1 == 1.0 in JSON, yet GetFloat would not accept the stored 1.
  if (there ? *found == value && found->type() == value.type() : value.is_null()) return;
  if (value.is_null()) stored.values.erase(found);
  else stored.values[std::string(name)] = std::move(value);
  // Counts from the first unsaved change, so a value that changes in every frame can't put off the
  // write forever.
  if (stored.changed.empty()) stored.sinceChange.Restart();
  stored.changed.emplace(name);
}
}  // namespace

int Preferences::GetInt(std::string_view name, int fallback) { return Get(name, fallback, &Json::is_number_integer); }
float Preferences::GetFloat(std::string_view name, float fallback) {
  return Get(name, fallback, &Json::is_number_float);
}
std::string Preferences::GetString(std::string_view name, std::string_view fallback) {
  return Get(name, std::string(fallback), &Json::is_string);
}
void Preferences::SetInt(std::string_view name, int value) { Set(name, value); }
void Preferences::SetFloat(std::string_view name, float value) { Set(name, value); }
void Preferences::SetString(std::string_view name, std::string_view value) { Set(name, value); }
void Preferences::Delete(std::string_view name) { Set(name, nullptr); }

bool Preferences::Has(std::string_view name) {
  Stored& stored = AllStored();
  std::scoped_lock hold(stored.lock);
  if (!stored.loaded) Load(stored);
  return stored.values.contains(name);
}

// Another game may use the same folder. Only values changed here are written, so its values stay.
void Preferences::Flush() {
  Stored& stored = AllStored();
  std::scoped_lock order(stored.fileLock);  // makes sure that the latest values are written last
  std::set<std::string, std::less<>> changed;
  Json values;
  {
    // Held just for the copy, so that getters and setters don't wait for the disk.
    std::scoped_lock hold(stored.lock);
    if (stored.changed.empty()) return;
    changed.swap(stored.changed);
    values = stored.values;
  }
  try {
    // Reads the file again for the merge. If it holds a = 1 and b = 3, and here a became 5 while b
    // is still 2, the result is a = 5 and b = 3.
    Json there = Files::Exists(Path()) ? Json::parse(Files::Read(Path()), nullptr, false) : Json();
    // With no usable file, all values in memory are written, not only the changed ones.
    if (!there.is_object()) there = values;
    for (const std::string& name : changed)
      if (values.contains(name)) there[name] = values[name];
      else there.erase(name);
    Files::Write(Path(), there.dump(2, ' ', false, Json::error_handler_t::replace) + "\n");
    if (std::exchange(stored.failing, false)) CredentialStore::Flush();  // a full disk has refused these, too
  } catch (const FileError& error) {  // the next step tries again; only the first failure is logged
    if (!std::exchange(stored.failing, true)) LogError(std::string("settings are not saved: ") + error.what());
    std::scoped_lock hold(stored.lock);
    // Puts the names back beside those changed meanwhile. The next attempt takes their values
    // afresh from memory, so it can't write outdated ones.
    stored.changed.merge(changed);
  }
}

void Preferences::Step() {
  Stored& stored = AllStored();
  {
    std::scoped_lock hold(stored.lock);
    if (stored.changed.empty() || stored.sinceChange.Seconds() < 1) return;
    // Without this, each further step would queue another Flush until the first one has collected
    // the changes.
    stored.sinceChange.Restart();
  }
  WorkerPool::Shared().Run(&Preferences::Flush);
}

void Preferences::Reload() {
  Stored& stored = AllStored();
  // Taking `fileLock` too waits for a write under way. Changes not yet written are dropped, and
  // the next access loads the file.
  std::scoped_lock hold(stored.fileLock, stored.lock);
  stored.loaded = false;
  stored.changed.clear();
}
