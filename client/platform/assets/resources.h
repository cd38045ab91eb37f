#pragma once
#include "platform/assets/bundle.h"

// Assets that ship with the program and are found by name alone: Resources::Load<NodeTemplate>("_UISystem"). They come
// from "resources.bundle" in the packaged folder. A missing asset is none, with a line in the log.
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
