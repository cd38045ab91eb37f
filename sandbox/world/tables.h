#pragma once
#include <functional>
#include <map>
#include <set>

#include "net/wire/declarations.h"
#include "net/wire/server_messages.h"
#include "sandbox/world/place.h"

namespace sandbox {

// A scene that players can enter.
struct SceneRow {
  enum Kind {
    World,     // one for all players
    Ground,    // the same, but players only visit it: later they return to where they were
    Instance,  // a new one for each entry; ends with its last player
  };
  int id = 0;
  Kind kind = World;
  bool isCross = false;  // on the second port, the server that several home servers share
  bool IsVisited() const { return kind != World; }
  std::string place, spawn;  // where players arrive
  std::vector<std::pair<std::string, std::string>> properties;
  // Monsters that are there before the first player comes in, and how many. If it is empty, all of the place.
  std::vector<std::pair<std::string, std::string>> lives;
};

// A person or monster of the places. Layouts refer to it by name.
struct NpcRow {
  int configId = 0;
  float speed = 0;  // in metres a second; 0: it never moves
  std::string opens;  // the screen that this person opens
  int level = 0;      // the player level needed for that screen
  std::vector<std::pair<std::string, std::string>> properties;
};

// What a new role begins with.
struct RoleRow {
  std::vector<std::pair<std::string, std::string>> properties;
  std::vector<std::pair<int, int>> things;  // config ID and amount, in the bag
  std::vector<int> heads;                   // heads to choose from
};

// An item that the auction offers each day, and the lowest bid in gold.
struct LotRow {
  int thing = 0, count = 1, lowest = 0;
};

// What the server loads at its start: the text tables of content/sandbox, an entry a line, and the layouts of the
// places. A line that can't be read is logged with its file and number, and left out. If it declares a property, a
// record or a container, the server doesn't start: characters would lose what they have there.
struct Tables {
  explicit Tables(const std::string& content);
  Tables(const Tables&) = delete;

  Declarations names;
  // The columns of each record, such as "int id", "string name".
  std::map<std::string, std::vector<std::string>, std::less<>> columns;
  std::set<std::string, std::less<>> seenByAll;  // properties and records that other players see, too
  std::set<std::string, std::less<>> owned;      // properties that count as owned, see Ledger
  std::map<std::string, std::set<int>, std::less<>> ownedColumns;  // the same for columns, by record
  std::map<int, SceneRow> scenes;
  std::map<std::string, NpcRow, std::less<>> npcs;
  std::map<int, int> views;  // the capacity of each container
  std::map<int, RoleRow> roles;  // by role key
  RoleRow everyRole;             // what all roles begin with besides
  // True for words that nobody may use as a name, and for keys of texts, because games would show the text.
  bool IsRefused(std::string_view name) const;
  std::vector<LotRow> auctionLots;
  std::map<std::string, Place, std::less<>> places;

 private:
  std::set<std::string, std::less<>> refusedNames_, textKeys_;  // those of refusedNames_ in small letters
};

}  // namespace sandbox
