#pragma once
#include <cstdio>
#include <span>
#include <string>

#include "net/wire/declarations.h"

namespace sandbox {
class Session;

// Describes a message in words, for either direction. Passwords and login strings are left out.
std::string Describe(const Declarations& names, std::span<const uint8_t> message);

// Writes a readable log of all messages: a line for each message, and one for the result of each request.
class Traffic {
 public:
  Traffic(const Declarations& names, const std::string& file);  // `file`: "-" for standard output, "" for no log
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
