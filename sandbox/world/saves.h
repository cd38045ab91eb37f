#pragma once
#include <future>
#include <map>
#include <string>
#include <vector>

namespace sandbox {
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
// called "FILE.unread" from then on.
class Saves {
 public:
  Saves(World& world, std::string folder);  // reads what is there
  ~Saves();                                 // after a last Write

  void Write();  // what has changed since the last time; texts and files are made on a thread of its own

 private:
  struct Kept {
    static constexpr int64_t Unknown = -1;
    int64_t edits = Unknown;  // of the role when it was looked at last, see HasState
    size_t mark = 0;          // of what was written
    int64_t round = 0;        // in which there was something to keep there
  };
  void WriteEvery(double seconds);
  World& world_;
  const std::string folder_;
  std::map<std::string, Kept> kept_;  // by file
  int64_t round_ = 0;
  std::vector<std::string> written_;  // the files of the latest write
  std::future<bool> writing_;
};

// A thing outside of all containers, as a text: what it has besides its config id.
std::string SavedThing(const Thing& thing);
void RestoreThing(Thing& thing, const std::string& saved);  // into a new one

}  // namespace sandbox
