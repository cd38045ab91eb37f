#pragma once
#include <string_view>

#include "base/clock.h"
#include "base/registry.h"
#include "base/routine.h"

class CanvasDrawing;
class Node;

// What a node does and shows. Owned by its node and destroyed with it.
//
// The handlers come in the order in which they stand here. Each runs on its own: an exception
// is logged and ends only that handler. Handlers may make, hide and destroy whatever they like,
// their own node too.
class Component : public Object {
 public:
  using Family = Component;
  Node* node = nullptr;  // set before OnCreate

  // Runs to its first pause at once. Ends when the node is hidden or destroyed. On a hidden node
  // nothing starts. The name is for StopRoutine; the same name may run several times.
  void StartRoutine(Routine routine, std::string_view name = {});
  void StopRoutine(std::string_view name);  // their local objects end within the call
  void StopAllRoutines();

  // Calls `action` once after so many seconds of game time, also on a node hidden meanwhile.
  void CallLater(double seconds, Callback<void()> action);

  std::string Describe() const override;

  void SetEnabled(bool enabled);  // switched off, it gets no frame work
  bool IsEnabled() const { return enabled_; }
  bool IsShown() const;  // switched on, on a node that is shown
  bool IsRunning() const { return shown_; }  // OnEnable has come, and no OnDisable since

 protected:
  virtual void OnCreate() {}      // once, inside Add; on a hidden node when it is first shown
  virtual void OnEnable() {}      // whenever it is shown
  virtual void OnFirstFrame() {}  // once, before the first OnUpdate
  virtual void OnUpdate() {}      // every frame while shown
  virtual void OnLateUpdate() {}  // the same, after all updates, routines and animations
  virtual void OnDisable() {}     // whenever it is hidden, and before OnDestroy
  virtual void OnDestroy() {}     // only if OnCreate has run
  virtual void OnSizeChanged() {}  // the node's rectangle has got another size
  virtual void Join(CanvasDrawing&) {}  // its part in the picture of the canvas around it, see widgets/canvas_drawing.h
  virtual void OnBecameVisible() {}  // a camera sees a renderer of this node, and none did before;
  virtual void OnBecameInvisible() {}  // no camera does any more. Both come to disabled components too.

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
  bool hasRoutines_ = false;  // or had some
  int place_ = -1;  // in the scene's list; -1 before it came there
};
