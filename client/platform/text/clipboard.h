#pragma once
#include <string>

// What was copied last. The window connects it with that of the system; until then the program has
// one of its own.
class Clipboard {
 public:
  using Read = std::string (*)();
  using Write = void (*)(const std::string& text);
  static void Connect(Read read, Write write);  // none: back to its own

  static std::string Get();
  static void Set(const std::string& text);
};
