#pragma once
#include "net/net_object_manager.h"

// Taps that have led the player out of what he has paid for, though nobody had asked him. Played scripts, the tour and
// the restless player fail on them; they hear it from Payments, which also tells whose taps count.
class UnaskedExits : public ManagerTemplate<UnaskedExits> {
 public:
  void Tap() { isTapped_ = true; }
  void Excuse() {  // until the next tap
    isTapped_ = false;
    wrong_.clear();
  }
  std::string Judge() { return std::exchange(wrong_, ""); }

 private:
  void InitManager() override;
  void OnUpdate() override;
  bool hasLeft_ = false;  // the scene, since the last frame
  std::string loss_;  // of leaving it, as he would read it
  bool isTapped_ = false, isAsked_ = false;
  bool isCutOff_ = false;  // then he comes back to the same place
  std::string wrong_;
};
