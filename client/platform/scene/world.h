#pragma once
#include <mutex>

#include "platform/scene/component_list.h"
#include "platform/scene/rect.h"
#include "platform/scene/scene.h"

// The scene's data. Only for files in this folder.
struct Running : Object {
  Ref<Component> owner;  // none if the coroutine must end
  std::optional<Routine> routine;  // none while it runs, and after its end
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
  std::vector<Ref<Object>> leaving;    // will be destroyed at the end of the frame
  std::vector<Ref<Object>> forgotten;  // destroyed, but still in memory
  std::vector<Ref<Rect>> resized;
  std::mutex droppedLock;
  std::vector<Ref<Node>> dropped;  // patterns of templates that are no longer used

  void Step(Ref<Running> running, Routine::Stage stage);
};
extern World& world;
