/*
 * Shares axes and buttons by name: adding a known name returns the object that is already there,
 * so whoever sets it and whoever reads it meet in the same one. Buttons note the frame of a
 * change, and queries compare that with the previous frame.
 */
#include "platform/input/virtual_input.h"

#include <map>
#include <string>

#include "base/clock.h"
#include "platform/scene/scene.h"

void VirtualButton::Press() {
  if (!std::exchange(held_, true)) pressedIn_ = FrameClock::Frame();
}
void VirtualButton::Release() {
  if (std::exchange(held_, false)) releasedIn_ = FrameClock::Frame();
}
// A press in frame 10 is reported throughout frame 11, even if the button was released meanwhile.
bool VirtualButton::WentDown() const { return pressedIn_ == FrameClock::Frame() - 1; }
bool VirtualButton::WentUp() const { return releasedIn_ == FrameClock::Frame() - 1; }

template <class T>
using Named = std::map<std::string, Ref<T>, std::less<>>;

// Returns the list of one kind. A new run starts with empty lists.
template <class T>
static Named<T>& All() {
  // These exist once per type, so axes and buttons have separate lists, each cleared at its first
  // use in a new run.
  static Named<T> all;
  static int run = Scene::Run();
  if (std::exchange(run, Scene::Run()) != Scene::Run()) all.clear();
  return all;
}
template <class T>
static Ref<T> Find(std::string_view name) {
  auto found = All<T>().find(name);
  return found == All<T>().end() ? nullptr : found->second;
}
template <class T>
static Ref<T> Add(std::string_view name) {
  Ref<T> there = Find<T>(name);
  return there ? there : All<T>().emplace(name, New<T>()).first->second;
}

Ref<VirtualAxis> VirtualInput::AddAxis(std::string_view name) { return Add<VirtualAxis>(name); }
Ref<VirtualButton> VirtualInput::AddButton(std::string_view name) { return Add<VirtualButton>(name); }
Ref<VirtualAxis> VirtualInput::FindAxis(std::string_view name) { return Find<VirtualAxis>(name); }
Ref<VirtualButton> VirtualInput::FindButton(std::string_view name) { return Find<VirtualButton>(name); }
