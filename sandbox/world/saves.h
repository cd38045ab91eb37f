#pragma once
#include <future>
#include <map>
#include <string>
#include <vector>

#include "base/object.h"

namespace sandbox {
class Player;
class Thing;
class World;

// Where accounts, characters and the world's states last, in files that can be read:
//
//   FOLDER/world.json, accounts.json   accounts with digests of their passwords
//   FOLDER/roles/GUID.json             one a character
//
// They are of one moment, also after a write that was interrupted: see Unfinished.
//
// A property, a record, a column, a container or a state that the server no longer has, or has otherwise, is left
// out with a line in the log; the rest of the character stays. A file that cannot be read is
// called "FILE.unread" from then on, and "FILE.before" counts, which is a little older.
class Saves {
 public:
  Saves(World& world, std::string folder);  // reads what is there
  ~Saves();                                 // after it has kept everything

 private:
  static constexpr size_t AtOnce = 8;  // so many roles, while others wait
  struct Kept {
    static constexpr int64_t Unknown = -1;
    int64_t edits = Unknown;  // of the role when it was looked at last
    size_t mark = 0;          // of what was written
    int64_t round = 0;        // in which there was something to keep there
  };
  void BeginEvery(double seconds);
  void Begin();             // everything is to be kept as it is now, where it has changed since the last time
  void GoOn(size_t roles);  // and those who change before it is their turn come first
  void TellHow(bool isWritten);  // what was to be kept last
  void Keep(const std::string& file, std::string packed);
  void Keep(const Player& role);
  World& world_;
  const std::string folder_;
  std::map<std::string, Kept> kept_;  // by file
  int64_t round_ = 0;
  bool isUnderWay_ = false;
  std::vector<Ref<Player>> due_;
  std::map<std::string, std::string> changed_;  // packed, by file; their texts and files are made on another thread
  std::vector<std::string> written_;            // the files of the latest write
  std::future<bool> writing_;
  int64_t failedAt_ = 0;  // when players were told last that nothing is kept; 0: all is well
};

// A thing outside of all containers, as a text: what it has besides its config id.
std::string SavedThing(const Thing& thing);
void RestoreThing(Thing& thing, const std::string& saved);  // into a new one

}  // namespace sandbox
