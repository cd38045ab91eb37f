#pragma once
#include "platform/scene/node.h"

// Owns all nodes. References to a destroyed object, and to everything below it, read as none. Its memory is freed at
// the end of the frame, so a running method may destroy its own node.
class Scene {
 public:
  static Ref<Node> Add(std::string name, Ref<Node> parent = nullptr);
  static Ref<Node> AddRect(std::string name, Ref<Node> parent);  // with a rectangle

  // Returns a copy of `original` and everything below it, as a child of `parent`. It copies all values declared with
  // FIELD. References to nodes and components inside the original point to their copies; others stay. Components start
  // once everything has been copied.
  static Ref<Node> Copy(Ref<Node> original, Ref<Node> parent = nullptr);

  // Removes the node from its parent at once, and destroys it at the end of the frame.
  static void Destroy(Ref<Object> nodeOrComponent);
  static void DestroyNow(Ref<Object> nodeOrComponent);

  static const Refs<Node>& TopNodes();
  static Ref<Node> Find(std::string_view path);  // such as "/Terrain_1_2/Trees", starting at the top nodes
  static Ref<Node> FindByName(std::string_view name);  // searches all nodes and returns the first match
  static Ref<Node> FindByTag(std::string_view tag);
  static void DestroyLevel();  // destroys all top nodes without `survivesLevels`, at once

  // Runs a frame without input and drawing: all updates, then coroutines, then late updates. Components run in the
  // order of creation, and coroutines in the order of their start. The full frame is in platform/engine/engine.h.
  static void Frame(double seconds);

  // Destroys everything, the latest first, so that a new run can start. Must not be called in a handler.
  static void Stop();
  static int Run();  // the number of the run: 1, and one more after each Stop

  // The steps of a frame, called by platform/engine/engine.cpp.
  static void Update();
  static void StepRoutines(Routine::Stage stage = Routine::Stage::Frame);
  static void LateUpdate();
  static void TellSizes();  // calls OnSizeChanged for rectangles whose size has changed
  static void EndLeaving();
  static void FreeMemory();

 private:
  friend class Node;
  friend class Component;
  friend class Rect;
  friend struct World;
  static void Forget(Object& object);
  static void Forget(Node& node);
  static void Forget(Component& component);
};
