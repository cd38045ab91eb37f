#pragma once
#include "platform/assets/bundle.h"

// What ships with the program and is found by name alone: Resources::Load<NodeTemplate>("_UISystem").
// It comes from "resources.bundle" in the packaged folder. None, and a line in the log, when it is missing.
class Resources {
 public:
  template <class T>
  static Ref<T> Load(std::string_view name) {
    Ref<Bundle> bundle = Open();
    return bundle ? bundle->Load<T>(name) : nullptr;
  }

 private:
  static Ref<Bundle> Open();
};
