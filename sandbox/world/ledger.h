#pragma once
#include <cstdint>
#include <functional>
#include <map>
#include <string>
#include <vector>

class Variant;

namespace sandbox {
class Item;
class Player;
class ServerObject;

// What a player has gained and lost since the ledger was emptied, for Deal. It has money, points and levels by their
// properties, items by their config IDs with what was put into them, and amounts in rows. A + in content/sandbox marks
// the properties and columns that count. Changes are noted only while World::isWatched is set.
struct Ledger {
  struct Entry {
    int64_t sum = 0;
    bool comesBack = false;  // is given back if the deal fails
    bool isNoThing = false;  // noted by Gets; nothing that the player owns
  };
  std::map<std::string, Entry, std::less<>> entries;
  // Other changes in this deal, and the new values.
  std::map<std::string, std::string, std::less<>> others;
  std::vector<std::string> said;                           // messages to the player
  // Steps that undo the changes, to be run from the last to the first.
  std::vector<std::function<void()>> wayBack;

  std::string Lost() const;  // such as "20 of GoldCoin, 1 of 20210001"
  std::string Gained() const;
  std::string GainedForNothing() const;  // items, money and the like
  std::string Kept() const;  // what is still changed after the way back
  // Everything, such as "takes 20 of GoldCoin; gives 1 of 20210001; sets Mood=3; says sold_out".
  std::string InWords() const;
  void NoteSaid(std::string_view message, const std::vector<Variant>& values);
  bool HasGained(bool forGood = false) const;  // `forGood`: counts only what a failed deal can't take back
};

// Call these for any object. Only changes of players are noted.
void NoteProperty(ServerObject& object, std::string_view name, const Variant& before, const Variant& now);
void NoteRow(ServerObject& object, const std::string& record, const std::vector<Variant>& row, bool isNew);
void NoteCell(ServerObject& object, const std::string& record, int column, const Variant& before, const Variant& now);
void NoteThing(Item& item, bool isNew);  // call it after an item came into a container, or before it leaves

}  // namespace sandbox
