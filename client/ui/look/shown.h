#pragma once  // To know which components of a kind are shown: derive the kind from Shown
#include "platform/scene/component.h"

// class WindowTitle : public Shown<WindowTitle> {};
template <class T>
class Shown : public Component {
 public:
  static const T* Latest() { return shown_.empty() ? nullptr : shown_.back(); }

 protected:
  void OnEnable() override { shown_.push_back(static_cast<const T*>(this)); }
  void OnDisable() override { std::erase(shown_, this); }
  static inline std::vector<const T*> shown_;  // in the order in which they appeared
};
