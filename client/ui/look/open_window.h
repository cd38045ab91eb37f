#pragma once
#include "ui/look/shown.h"

// On every book and dialog. It knows whether one is open over the world now.
class OpenWindow : public Shown<OpenWindow> {
 public:
  static bool Any() { return !shown_.empty(); }
};

// On the title of each book and dialog, so that notices from above don't cover it.
class WindowTitle : public Shown<WindowTitle> {};

// On the currencies of a book. They are next to its title, or next to that of the outer book if it is a page.
class WindowPurses : public Shown<WindowPurses> {};
