#pragma once  // To show an activity as a list beside what the chosen row is about: ActivityWithDetails
#include "services/activities/activity_page.h"

// A tap on a row chooses it: its cell has click=OnSelectActivity. It stays chosen wherever it goes in the list, until
// it has been taken: then the one that has come into its place is next. At first it is the one at the top.
template <class Loader, class Cell>
class ActivityWithDetails : public ActivityPage<Loader, Cell> {
  using Base = ActivityPage<Loader, Cell>;

 protected:
  HANDLER(OnSelectActivity);
  virtual void ShowChosen(const Ref<INewActvity>& part) = 0;  // none: there are no rows
  virtual Ref<INewActvity> FirstChosen() const { return this->Shown()[0]; }  // as long as the player has chosen none

  Ref<INewActvity> ChosenPart() const {
    const auto& parts = this->Shown();
    auto part = std::ranges::find(parts, chosen_, [](auto& one) { return one->ActivityKey; });
    return part != parts.end() ? *part : parts.empty() ? nullptr : FirstChosen();
  }
  bool IsChosen(const INewActvity& part) const { return &part == ChosenPart().get(); }

  void OnStart() override {
    chosen_ = 0;
    Base::OnStart();
  }
  void ShowMore() override {
    Ref<INewActvity> part = ChosenPart();
    const auto& parts = this->Shown();
    const bool isTaken = part && waited_ == part->ActivityKey && part->Status == NewActivityStatus::Completed;
    if (isTaken && place_ < parts.size() && parts[place_]->Status == NewActivityStatus::Suc) {
      part = parts[place_];
      chosen_ = part->ActivityKey;
      waited_ = 0;
      return this->ShowRows();  // with another one chosen
    }
    chosen_ = part ? part->ActivityKey : 0;
    waited_ = part && part->Status == NewActivityStatus::Suc ? chosen_ : 0;
    place_ = size_t(std::ranges::find(parts, part) - parts.begin());
    ShowChosen(part);
  }
  void OnSelectActivity(int, Ref<Node> cell) {
    if (Ref<INewActvity> part = this->PartOf(cell)) chosen_ = part->ActivityKey;
    this->ShowRows();
  }

 private:
  int chosen_ = 0, waited_ = 0;  // the chosen part, and the same while it can be taken
  size_t place_ = 0;
};
