/*
 * Keeps the offered and chosen items in step with a bag. Changes to the bag rebuild the offer and
 * trim the choice, and changes to either list are reported through onChange_. The constructor
 * fills the offer without calling it, so the owner shows the first state itself.
 */
#include "things/bag_choice.h"

BagChoice::BagChoice(E_VIEW_ID_DEF bag, Fits fits, Callback<void()> onChange)
    : bag_(NetObjectManager::GetView(bag)),
      fits_(std::move(fits)),
      onChange_(std::move(onChange)) {
  Look();
  changes_.Listen(bag, {this, &BagChoice::Refresh});
  changes_.Listen(bag_, {this, [this](Ref<NetView>, NetViewChangeTypes, int, int, Thing) {
    if (!onBag) return;
    // Comes before onBag, so that the handler works on the new lists.
    Refresh();
    onBag();
  }});
}

void BagChoice::Look() {
  offered_.clear();
  if (bag_)
    bag_->EnumerateOcuppied([&](int, const Thing& thing) {
      if (fits_(thing)) offered_.push_back(thing);
      return true;
    });
  // Needs the rebuilt offer: it also drops chosen items that are still in the bag but no longer
  // fit.
  std::erase_if(chosen_, [&](const Thing& thing) { return std::ranges::find(offered_, thing) == offered_.end(); });
}
void BagChoice::Refresh() {
  Look();
  onChange_();
}

bool BagChoice::Toggle(int index) {
  const Thing thing = offered_.at(index);
  if (Has(thing)) std::erase(chosen_, thing);
  else if (int(chosen_.size()) < most) chosen_.push_back(thing);
  else return false;
  onChange_();
  return true;
}
void BagChoice::Choose(const Fits& wanted) {
  chosen_.clear();
  AlsoChoose(wanted);
}
void BagChoice::AlsoChoose(const Fits& wanted) {
  // Fills up in the order of the offer: with `most` at 5 and 3 chosen, the first 2 matches are
  // added.
  for (const Thing& thing : offered_)
    if (int(chosen_.size()) < most && !Has(thing) && wanted(thing)) chosen_.push_back(thing);
  onChange_();
}
void BagChoice::ChooseAll() {
  Choose([](const Thing&) { return true; });
}
void BagChoice::Clear() {
  Choose([](const Thing&) { return false; });
}
int64_t BagChoice::Sum(std::string_view property) const {
  int64_t sum = 0;
  for (const Thing& thing : chosen_) sum += thing->GetPropLong(property);
  return sum;
}
