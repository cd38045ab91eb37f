#pragma once
#include "platform/assets/bundle.h"

// A bundle whose assets refer to other bundles. It keeps these open as long as it is open itself, even if only a
// reading thread still refers to it.
class LinkedBundle : public Bundle {
 public:
  using Others = std::vector<Ref<Bundle>>;
  // returns none if the file is not a bundle
  static Ref<Bundle> Open(const std::string& name, const std::string& path, Others others);
  static Ref<Async<Bundle>> OpenAsync(std::string name, std::string path, Others others);
  LinkedBundle(std::string name, const std::string& path, Others others)
      : Bundle(std::move(name), path),
        others_(std::move(others)) {}

 private:
  const Others others_;
};
