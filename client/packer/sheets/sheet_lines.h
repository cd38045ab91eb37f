#pragma once
#include <algorithm>
#include <functional>

#include "packer/sheets/offers.h"

using Offers = std::vector<Offer>;

// Removes and returns the offers that match: Take(offers, Role::Name), Take(offers, &Offer::IsText).
template <class Wanted>
Offers Take(Offers& from, const Wanted& wanted) {
  Offers taken;
  std::ranges::copy_if(from, std::back_inserter(taken), wanted);
  std::erase_if(from, [&](const Offer& offer) { return std::invoke(wanted, offer); });
  return taken;
}
inline Offers Take(Offers& from, Role role) {
  return Take(from, [=](const Offer& offer) { return offer.role == role; });
}
template <class Wanted>
int Count(const Offers& offers, const Wanted& wanted) {
  return int(std::ranges::count_if(offers, wanted));
}
inline int Count(const Offers& offers, Role role) {
  return Count(offers, [=](const Offer& offer) { return offer.role == role; });
}

// Writes lines of a sheet. Its functions add widgets that look right in any place.
class SheetLines {
 public:
  std::string text;

  void Line(int depth, const std::string& line) { text += std::string(size_t(depth), ' ') + line + "\n"; }
  // Adds a line such as "take: button kind=TriggerListener" with `more` at its end. Returns the depth for nodes inside.
  int Widget(int depth, const Offer& offer, const std::string& part, const std::string& more = {});
  static std::string Quoted(const std::string& words) { return "\"" + words + "\""; }
  static std::string Call(const char* event, const Offer& offer) {
    return offer.handler.empty() ? "" : std::string(event) + "=" + offer.handler;
  }

  void Button(int depth, const Offer& offer, bool isPrimary, const std::string& more = {});
  static const Offer* PrimaryOf(const Offers& buttons);  // the button to press next; none if there is no obvious one
  static bool Destroys(const Offer& button);

  void Control(int depth, const Offer& offer);
  void Stepper(int depth, Offers& offers);  // a number with buttons for less and more, if there are both
  // The parts of items; returns how many items there are.
  int Slots(int depth, Offers& offers, const std::string& styles);
  void Items(int depth, Offers& offers);  // items with a node of their own
  void Marks(int depth, Offers& offers, bool inSlot);
  // A scrolling one gets the texts to read.
  void Room(int depth, const Offer& room, Offers& texts, const std::string& more = {});
  void Unseen(int depth, Offers& offers);
};
