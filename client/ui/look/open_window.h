#pragma once
#include "platform/scene/component.h"

// On every book and dialog: whether one stands over the world now.
class OpenWindow : public Component {
 public:
  static bool Any() { return open_ > 0; }

 protected:
  void OnEnable() override { ++open_; }
  void OnDisable() override { --open_; }

 private:
  static inline int open_ = 0;
};
