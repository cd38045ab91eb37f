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
// A property, a record, a column, a container or a state that the server no longer has, or has otherwise, is left
// out with a line in the log; the rest of the character stays. A file that cannot be read is
// called "FILE.unread" from then on.
class Saves {
 public:
  Saves(World& world, std::string folder);  // reads what is there
  ~Saves();                                 // after a last Write

  void Write();  // what has changed since the last time, on a thread of its own

 private:
  void WriteEvery(double seconds);
  World& world_;
  const std::string folder_;
  std::map<std::string, std::string> written_;  // by file
  std::future<std::vector<std::string>> writing_;  // the files that could not be written
};

// A thing outside of all containers, as a text: what it has besides its config id.
std::string SavedThing(const Thing& thing);
void RestoreThing(Thing& thing, const std::string& saved);  // into a new one

}  // namespace sandbox
