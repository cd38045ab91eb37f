#pragma once
#include "platform/scene/component.h"

// The ears. The one shown last counts; when none is shown, they stay where they were.
class AudioListener : public Component {
 public:
  static Ref<AudioListener> Current();

 private:
  void OnEnable() override;
  void OnDisable() override;
};
