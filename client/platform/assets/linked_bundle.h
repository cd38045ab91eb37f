#pragma once
#include "platform/assets/bundle.h"

// A bundle whose assets name those of others. These stay open as long as it does: also when nobody but a thread that
// reads from it is left.
class LinkedBundle : public Bundle {
 public:
  using Others = std::vector<Ref<Bundle>>;
  // none when it is no bundle
  static Ref<Bundle> Open(const std::string& name, const std::string& path, Others others);
  static Ref<Async<Bundle>> OpenAsync(std::string name, std::string path, Others others);
  LinkedBundle(std::string name, const std::string& path, Others others)
      : Bundle(std::move(name), path),
        others_(std::move(others)) {}

 private:
  const Others others_;
};
