/*
 * Opens the bundle on first use, and again if the packaged folder's path has changed or the last
 * attempt gave none.
 */
#include "platform/assets/resources.h"

#include "platform/device/folders.h"

Ref<Bundle> Resources::Open() {
  static Ref<Bundle>& open = *new Ref<Bundle>;  // never closed
  const std::string path = Folders::Packaged() + "/resources.bundle";
  if (!open || open->path != path) open = Bundle::Open("resources.bundle", path);
  return open;
}
