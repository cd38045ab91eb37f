#pragma once
#include <mutex>

#include "platform/scene/component_list.h"
#include "platform/scene/rect.h"
#include "platform/scene/scene.h"

// What the scene keeps between frames. Only for the files of this folder.
struct Running : Object {
  Ref<Component> owner;  // none once it has to end
  std::optional<Routine> routine;  // none while it takes a step, and when it has ended
  std::string name;
};

struct LaterCall {
  double time;
  Weak<Component> owner;
  Callback<void()> action;
};

struct World {
  Ref<Node> root = New<Node>("");
  ComponentList components;
  std::vector<Ref<Running>> routines;  // in the order of their start
  std::vector<LaterCall> laterCalls;
  std::vector<Ref<Object>> leaving;    // to be destroyed at the end of the frame
  std::vector<Ref<Object>> forgotten;  // read as none already; still in memory
  std::vector<Ref<Rect>> resized;
  std::mutex droppedLock;
  std::vector<Ref<Node>> dropped;  // of templates that nobody uses any more

  void Step(Ref<Running> running, Routine::Stage stage);
};
extern World& world;
