#include "base/call_path.h"

#include <link.h>
#include <sys/wait.h>
#include <unistd.h>
#include <unwind.h>

#include <cstdio>

std::string PlaceIn(std::source_location code) {
  std::string_view file = code.file_name();
  while (file.starts_with("../")) file.remove_prefix(3);
  return std::string(file) + ":" + std::to_string(code.line());
}

CallPath::CallPath() {
  auto take = [](_Unwind_Context* context, void* path) {
    CallPath& self = *static_cast<CallPath*>(path);
    int isThere = 0;  // if it is not set, `place` is where the call will return
    const uintptr_t place = _Unwind_GetIPInfo(context, &isThere);
    // a function that calls itself is listed once
    const uintptr_t called = place - !isThere - _r_debug.r_map->l_addr;
    if (self.count_ == 0 || self.places_[self.count_ - 1] != called) self.places_[self.count_++] = called;
    return self.count_ < most ? _URC_NO_REASON : _URC_END_OF_STACK;
  };
  _Unwind_Backtrace(take, this);
}

// Leaves out lines from the language, the system and client/base: they explain nothing.
#define FUNCTIONS                                                                                                    \
  "addr2line -Cfpie \"$0\" \"$@\" 2>/dev/null | sed -nE 's|^ .inlined by. ||; s| at .*/build/[a-z./]*\\.\\./| at |;" \
  " s| .discriminator.*||; / at client.base./d; s|^(.{100}).* at |\\1... at |; s|^.* at [a-z]+/[^ ]*:[0-9]+$|  &|p'" \
  " | uniq | head -n 12 >&2"

void CallPath::Tell(Told when) const {
  static char program[4096];
  const ssize_t size = readlink("/proc/self/exe", program, sizeof program - 1);
  if (size <= 0) return;
  program[size] = 0;
  char texts[most][20];
  const char* words[most + 5] = {"sh", "-c", when == Told::Now ? FUNCTIONS : "(" FUNCTIONS ") &", program};
  for (int i = 0; i < count_; ++i) {
    char* text = texts[i] + sizeof texts[i];
    *--text = 0;
    for (uintptr_t left = places_[i]; left > 0 || !*text; left /= 16) *--text = "0123456789abcdef"[left % 16];
    words[4 + i] = text;
  }
  const pid_t shell = vfork();
  if (shell == 0) {
    execv("/bin/sh", const_cast<char**>(words));
    _exit(127);
  }
  if (shell > 0) waitpid(shell, nullptr, 0);
}
