#pragma once
#include <future>
#include <map>
#include <string>
#include <vector>

#include "base/object.h"

namespace sandbox {
class Player;
class ServerObject;
class World;

// Saves accounts, characters and the state of the world in readable files:
//
//   FOLDER/world.json, accounts.json   accounts with digests of their passwords
//   FOLDER/roles/GUID.json             a character each
//
// All files show the same moment, even after an interrupted write, see Unfinished.
//
// If the server has no such property, record, container or state, it is saved again as it was read: the next update may
// have it. A column that it no longer has, or a value whose type has changed, is left out and logged. The rest of the
// character stays. A file that can't be read is renamed to "FILE.unread", and its older copy "FILE.before" is used.
class Saves {
 public:
  Saves(World& world, std::string folder);  // reads the files
  ~Saves();  // saves everything first

 private:
  static constexpr size_t AtOnce = 8;  // number of roles that are packed before other work gets its turn
  struct Kept {
    static constexpr int64_t Unknown = -1;
    int64_t edits = Unknown;  // Player::edits when the role was packed last
    size_t mark = 0;  // hash of what was written
    int64_t round = 0;  // the latest round in which this file was needed
  };
  void BeginEvery(double seconds);
  bool SaveNow();  // returns false if something couldn't be written
  void Begin();  // starts to save everything that has changed since the last time
  void GoOn(size_t roles);  // packs the next `roles`; roles that are about to change are packed before that
  void TellHow(bool isWritten);  // tells players whether the latest write worked
  void Keep(const std::string& file, std::string packed);
  void Keep(const Player& role);
  World& world_;
  const std::string folder_;
  std::map<std::string, Kept> kept_;  // by file
  int64_t round_ = 0;
  bool isUnderWay_ = false;
  std::vector<Ref<Player>> due_;
  std::map<std::string, std::string> changed_;  // packed data by file; another thread makes the texts and writes them
  std::vector<std::string> written_;  // the files of the latest write
  std::future<bool> writing_;
  int64_t failedAt_ = 0;  // when players were last told that nothing is saved; 0: all is well
};

// Returns what an item has besides its config ID, as a text. For items outside all containers.
std::string SavedThing(const ServerObject& thing);
void RestoreThing(ServerObject& thing, const std::string& saved);  // into a new item

}  // namespace sandbox
