#pragma once
#include "base/registry.h"

class Look;

// What a class wants to have on its screen, sorted by what a player does with it: for screens that nobody has
// drawn a sheet for.
enum class Role {
  Title,
  Name,
  Story,
  Value,
  Count,
  Purse,          // texts
  Icon,
  Ground,
  Frame,
  Stars,
  Rank,
  Mark,           // parts of an item or of a row; a mark is shown now and then
  Picture,
  Figure,
  Item,
  Items,                     // an item is a node with a picture and a frame of its own
  Field,
  Toggle,
  Slider,
  Bar,
  Choice,               // to be set, or to be seen as a bar
  Close,
  Tab,
  Button,
  List,
  Tabs,
  Room,
  Unseen                          // a room is filled by the class; what is unseen needs no place
};

struct Offer {
  Role role = Role::Unseen;
  std::string name;     // of the widget; empty: there is only a handler, which a button calls
  std::string path;     // where the class looks for it, when it says so
  std::string kind;     // its class
  std::string cell;     // of a list: the class of its cells
  bool many = false;
  std::string words;    // for players
  std::string handler;  // what it calls
  std::string item;     // of a part of an item: what all parts of that item have in their names
  bool Has(std::string_view any) const;  // one of these words in its names: "gold,coin"
  bool IsText() const { return role <= Role::Purse; }
  bool IsPartOfItem() const { return role >= Role::Icon && role <= Role::Rank; }
  bool IsControl() const { return role >= Role::Field && role <= Role::Choice; }
  bool IsButton() const { return role == Role::Button; }
};

// Whether a screen with tabs names this panel as one of its pages, see ui/pages/tab_host.h.
bool IsPage(std::string_view panel);

std::vector<Offer> OffersOf(const ClassInfo& info, const Look& look);
