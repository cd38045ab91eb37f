#pragma once
#include <string>
#include <string_view>

#include "base/registry.h"

// Something that a bundle holds under a name: a texture, a mesh, a clip, a template. The bundle lists it under the name
// of its class, which REGISTER makes known. Assets are shared. They stay in memory while something refers to them, even
// after their bundle has closed.
class Asset : public Object {
 public:
  using Family = Asset;
  std::string name;

  // Reads what the packer wrote for this class. Runs on any thread, so leave work on the scene until the first use. To
  // find other assets, use ReferenceScope::Get<Texture>("name") for the same bundle or "bundle|name". Throws
  // std::runtime_error if the data is damaged.
  virtual void Load(std::string data) = 0;
};
