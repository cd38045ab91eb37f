#pragma once
#include <string>
#include <string_view>

#include "base/registry.h"

// Something that a bundle holds under a name: a texture, a mesh, a clip, a template. The name of
// its class is the kind that the bundle lists; REGISTER makes a class known. Assets are shared and
// stay in memory as long as somebody refers to them, also when their bundle has been closed.
class Asset : public Object {
 public:
  using Family = Asset;
  std::string name;

  // Reads what the packer wrote for this kind, on any thread: what needs the scene waits for the
  // first use. Other assets are found with ReferenceScope::Get<Texture>("name"), in the same bundle,
  // or "bundle|name". Damaged data throws std::runtime_error.
  virtual void Load(std::string_view data) = 0;
};
