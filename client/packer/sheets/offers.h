#pragma once
#include "base/registry.h"

class Look;

// The widgets and handlers of a class, sorted by their purpose. Used for screens without a sheet.
enum class Role {
  Title,
  Name,
  Story,
  Value,
  Count,
  Purse,          // these are texts
  Icon,
  Ground,
  Frame,
  Stars,
  Rank,
  Mark,           // these are parts of an item or row; a mark is only shown at times
  Picture,
  Figure,
  Item,
  Items,                     // an item is a node with its own picture and frame
  Field,
  Toggle,
  Slider,
  Bar,
  Choice,               // these can be set, or shown as a bar
  Close,
  Tab,
  Button,
  List,
  Tabs,
  Room,
  Unseen                          // the class fills a Room; Unseen needs no place
};

struct Offer {
  Role role = Role::Unseen;
  std::string name;     // the widget's name; empty: only a handler, for a new button
  std::string path;     // where the class looks for it, if it says so
  std::string kind;     // the widget's class
  std::string cell;     // for a list: the class of its cells
  bool many = false;
  std::string words;    // its name as players read it
  std::string handler;  // the handler that it calls
  std::string item;     // for a part of an item: the text that the names of all its parts share
  bool Has(std::string_view any) const;  // true if its names contain one of these words: "gold,coin"
  bool IsText() const { return role <= Role::Purse; }
  bool IsPartOfItem() const { return role >= Role::Icon && role <= Role::Rank; }
  bool IsControl() const { return role >= Role::Field && role <= Role::Choice; }
  bool IsButton() const { return role == Role::Button; }
};

// Returns true if a screen with tabs has this panel as a page, see ui/pages/tab_host.h.
bool IsPage(std::string_view panel);

std::vector<Offer> OffersOf(const ClassInfo& info, const Look& look);
