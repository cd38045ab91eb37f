#pragma once
#include <functional>
#include <map>
#include <set>

#include "net/wire/declarations.h"
#include "net/wire/server_messages.h"
#include "sandbox/world/place.h"

namespace sandbox {

// One scene that players can be sent to.
struct SceneRow {
  enum Kind {
    World,     // one for all players
    Ground,    // the same, but one is only a guest there: whoever leaves it is where he was before
    Instance,  // a new one for each entry, gone with its last player
  };
  int id = 0;
  Kind kind = World;
  bool isCross = false;  // on the second port: the server that several home servers share
  bool IsVisited() const { return kind != World; }
  std::string place, spawn;  // where one comes in
  std::vector<std::pair<std::string, std::string>> properties;
  // only these beasts, before who comes in, and how many; empty: all of the place
  std::vector<std::pair<std::string, std::string>> lives;
};

// Who stands, walks or waits in the places: the names are those of their layouts.
struct NpcRow {
  int configId = 0;
  float speed = 0;  // metres a second; 0 stays where it is
  std::string opens;  // the screen that he has for players,
  int level = 0;      // from that level on
  std::vector<std::pair<std::string, std::string>> properties;
};

// What a new role begins with.
struct RoleRow {
  std::vector<std::pair<std::string, std::string>> properties;
  std::vector<std::pair<int, int>> things;  // config id and amount, in the bag
  std::vector<int> heads;                   // to choose from
};

// What the auction puts out each day, and the first bid for it in gold.
struct LotRow {
  int thing = 0, count = 1, lowest = 0;
};

// What the server knows before anybody has come: the text tables of content/sandbox, one line an
// entry, and the layouts of the places. A line that cannot be read is logged with its file and
// number, and left out.
struct Tables {
  explicit Tables(const std::string& content);
  Tables(const Tables&) = delete;

  Declarations names;
  std::map<std::string, std::vector<std::string>, std::less<>> columns;  // of each record: "int id", "string name"
  std::set<std::string, std::less<>> seenByAll;  // properties and records that other players see too
  std::set<std::string, std::less<>> owned;      // properties that are somebody's own, see Ledger
  std::map<std::string, std::set<int>, std::less<>> ownedColumns;  // the same in rows, by their records
  std::map<int, SceneRow> scenes;
  std::map<std::string, NpcRow, std::less<>> npcs;
  std::map<int, int> views;  // the capacity of each
  std::map<int, RoleRow> roles;  // by role key
  RoleRow everyRole;             // what all of them begin with besides
  // A word that no name of anything may be; games would show a text in the place of its key.
  bool IsRefused(std::string_view name) const;
  std::vector<LotRow> auctionLots;
  std::map<std::string, Place, std::less<>> places;

 private:
  std::set<std::string, std::less<>> refusedNames_, textKeys_;  // those in small letters
};

}  // namespace sandbox
