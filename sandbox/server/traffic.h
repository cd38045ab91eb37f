#pragma once
#include <cstdio>
#include <span>
#include <string>

#include "net/wire/declarations.h"

namespace sandbox {
class Session;

// One message in words, as it travels in either direction. Passwords and login strings are left out.
std::string Describe(const Declarations& names, std::span<const uint8_t> message);

// The readable dump of everything said, to a file or to standard output ("-"): a line a message, and one for what has
// come of each command.
class Traffic {
 public:
  Traffic(const Declarations& names, const std::string& file);  // "" writes nothing
  ~Traffic();
  void ToClient(const Session& client, std::span<const uint8_t> message) { Write(client, "<-", message); }
  void ToServer(const Session& client, std::span<const uint8_t> message) { Write(client, "->", message); }
  void Did(const Session& client, std::string_view what) {
    if (!what.empty()) Write(client, "==", std::string(what));
  }

 private:
  void Write(const Session& client, const char* direction, std::span<const uint8_t> message);
  void Write(const Session& client, const char* direction, std::string text);
  const Declarations& names_;
  FILE* file_ = nullptr;
};

}  // namespace sandbox
