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
class Thing;

// What has come to a player and what has gone from him since somebody looked, see Deal: money, points and levels by
// their properties, things by their config ids, with what was put into them, and what he has in rows. Which these are,
// content/sandbox says by a +. Each is noted as it changes, while somebody will look: that costs nothing where nothing
// does.
struct Ledger {
  struct Entry {
    int64_t sum = 0;
    bool comesBack = false;  // when a deal comes to nothing
    bool isNoThing = false;  // but what Gets says
  };
  std::map<std::string, Entry, std::less<>> entries;
  // of a deal: what else of his has changed, and what it is now,
  std::map<std::string, std::string, std::less<>> others;
  std::vector<std::string> said;                           // what he was told,
  std::vector<std::function<void()>> wayBack;              // and how all that comes back does so, step by step

  std::string Lost() const;  // "20 of GoldCoin, 1 of 20210001"
  std::string Gained() const;
  std::string GainedForNothing() const;  // things, money and the like
  std::string Kept() const;  // what isn't as it was
  std::string InWords() const;  // all of it: "takes 20 of GoldCoin; gives 1 of 20210001; sets Mood=3; says sold_out"
  void NoteSaid(std::string_view message, const std::vector<Variant>& values);
  bool HasGained(bool forGood = false) const;  // forGood: also when all comes back that can
};

// For things, wherever they are: only those of players are noted.
void NoteProperty(Thing& thing, std::string_view name, const Variant& before, const Variant& now);
void NoteRow(Thing& thing, const std::string& record, const std::vector<Variant>& row, bool isNew);
void NoteCell(Thing& thing, const std::string& record, int column, const Variant& before, const Variant& now);
void NoteThing(Item& item, bool isNew);  // in a container: when it has come, and before it goes

}  // namespace sandbox
