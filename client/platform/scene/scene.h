#pragma once
#include "platform/scene/node.h"

// The scene tree owns every node. A destroyed object reads as none, with all that is below it;
// its memory goes at the end of the frame, so that a running method may end its own node.
class Scene {
 public:
  static Ref<Node> Add(std::string name, Ref<Node> parent = nullptr);
  static Ref<Node> AddRect(std::string name, Ref<Node> parent);  // with a rectangle

  // A copy with everything below it, put under `parent`; its components start once all of it
  // stands. It takes over what classes declare with FIELD. References to inside the original
  // point into the copy, references to outside stay.
  static Ref<Node> Copy(Ref<Node> original, Ref<Node> parent = nullptr);

  // Gone from its parent's children at once; ends, and then reads as none, at the end of the frame.
  static void Destroy(Ref<Object> nodeOrComponent);
  static void DestroyNow(Ref<Object> nodeOrComponent);

  static const Refs<Node>& TopNodes();
  static Ref<Node> Find(std::string_view path);        // "/Terrain_1_2/Trees", from the top
  static Ref<Node> FindByName(std::string_view name);  // anywhere, the first found
  static Ref<Node> FindByTag(std::string_view tag);
  static void DestroyLevel();  // all top nodes that do not survive it, at once

  // One frame without drawing: all updates, then the routines, then all late updates. Components
  // come in the order of their creation, wherever they are in the tree; routines in the order of
  // their start. The game's own frame, with input and drawing in between, stands in platform/engine/engine.h.
  static void Frame(double seconds);

  // Ends everything, the latest first; then all can start again. Not for use in a handler.
  static void Stop();
  static int Run();  // 1 until the first Stop, then 2 ...

  // The steps of a frame, for platform/engine/engine.cpp.
  static void Update();
  static void StepRoutines(Routine::Stage stage = Routine::Stage::Frame);
  static void LateUpdate();
  static void TellSizes();  // OnSizeChanged for rectangles that have changed since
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
