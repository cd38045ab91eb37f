#pragma once
#include "base/registry.h"

// What a class wants to have on its screen, sorted by what a player does with it: for screens that nobody has
// drawn a sheet for.
enum class Role {
  Title, Name, Story, Value, Count, Purse,        // texts
  Icon, Frame, Picture, Figure,                   // pictures
  Field, Toggle, Slider, Bar, Choice,             // to be set, or to be seen as a bar
  Close, Tab, Button,
  List, Other
};

struct Offer {
  Role role = Role::Other;
  std::string name;     // of the widget; empty: there is only a handler, which a button calls
  std::string kind;     // its class
  std::string cell;     // of a list: the class of its cells
  bool many = false;
  std::string words;    // for players
  std::string handler;  // what it calls
  bool Has(std::string_view any) const;  // one of these words in its names: "gold,coin"
};

std::vector<Offer> OffersOf(const ClassInfo& info);

// "m_upgradeBtn" is "Upgrade", "GiftListPanel" is "Gift list".
std::string WordsOf(std::string_view name);
