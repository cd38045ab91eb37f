#pragma once
#include <string_view>

#include "base/clock.h"
#include "base/registry.h"
#include "base/routine.h"

class CanvasDrawing;
class Node;

// Base of everything that nodes do and show. The node owns its components and destroys them with itself.
//
// Handlers are called in the order in which they are declared below. If a handler throws, the log gets a line, and all
// other handlers still run. A handler may create, hide and destroy any object, even its own node.
class Component : public Object {
 public:
  using Family = Component;
  Node* node = nullptr;  // set before OnCreate

  // Runs a coroutine: at once up to its first pause, then each frame. Hiding or destroying the node ends it. On a
  // hidden node this only logs an error. `name` is for StopRoutine, and several coroutines may share it.
  void StartRoutine(Routine routine, std::string_view name = {});
  void StopRoutine(std::string_view name);  // destroys their local objects before it returns
  void StopAllRoutines();

  // Calls `action` once after `seconds` of game time, even if the node is hidden by then.
  void CallLater(double seconds, Callback<void()> action);

  std::string Describe() const override;

  void SetEnabled(bool enabled);  // a disabled component gets no updates
  bool IsEnabled() const { return enabled_; }
  bool IsShown() const;  // true if it is enabled and its node is shown
  bool IsRunning() const { return shown_; }  // true between OnEnable and OnDisable

 protected:
  virtual void OnCreate() {}      // once, inside Add; on a hidden node, when the node is first shown
  virtual void OnEnable() {}      // each time it is shown
  virtual void OnFirstFrame() {}  // once, before the first OnUpdate
  virtual void OnUpdate() {}      // each frame while it is shown
  virtual void OnLateUpdate() {}  // the same, after all updates, coroutines and animations
  virtual void OnDisable() {}     // each time it is hidden, and before OnDestroy
  virtual void OnDestroy() {}     // only if OnCreate has run
  virtual void OnSizeChanged() {}  // the size of the node's rectangle has changed
  virtual void Join(CanvasDrawing&) {}  // adds its part to the drawing of its canvas, see widgets/canvas_drawing.h
  virtual void OnBecameVisible() {}  // a renderer of this node has come into view of a camera
  virtual void OnBecameInvisible() {}  // no camera sees it any more. Disabled components get both calls, too

 private:
  friend class Node;
  friend class Scene;
  friend struct World;
  friend class ComponentList;
  friend class NodeCopy;
  friend class CanvasDrawing;
  void Follow();
  void End();
  bool enabled_ = true, created_ = false, shown_ = false, started_ = false, ended_ = false;
  bool hasRoutines_ = false;  // true once it has started a coroutine
  int place_ = -1;  // in the scene's list; -1: not yet added
};
