#pragma once
#include "platform/scene/rect.h"

// On every book and dialog. It knows whether one is open over the world now.
class OpenWindow : public Component {
 public:
  static bool Any() { return open_ > 0; }

 protected:
  void OnEnable() override { ++open_; }
  void OnDisable() override { --open_; }

 private:
  static inline int open_ = 0;
};

// On the title of each book and dialog, so that notices from above don't cover it.
class WindowTitle : public Component {
 public:
  static const WindowTitle* Uppermost() { return shown_.empty() ? nullptr : shown_.back(); }

 protected:
  void OnEnable() override { shown_.push_back(this); }
  void OnDisable() override { std::erase(shown_, this); }

 private:
  static inline std::vector<const WindowTitle*> shown_;
};

// On the currencies of a book. They are next to its title, or next to that of the outer book if it is a page.
class WindowPurses : public Component {
 public:
  static const WindowPurses* Uppermost() { return shown_.empty() ? nullptr : shown_.back(); }

 protected:
  void OnEnable() override { shown_.push_back(this); }
  void OnDisable() override { std::erase(shown_, this); }

 private:
  static inline std::vector<const WindowPurses*> shown_;
};
