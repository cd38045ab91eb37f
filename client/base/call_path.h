#pragma once  // To tell which functions have led to an error: CallPath; a place in the code: PlaceIn
#include <cstdint>
#include <exception>
#include <source_location>
#include <string>

std::string PlaceIn(std::source_location code);  // "client/records/honours.h:12"

// The functions that are under way where it is made. Tell writes them on standard error, the innermost first, each with
// its file and line: "  QuiltPanel::OnClickHelp(int, Ref<Node>) at client/features/quilts/quilt_panel.cpp:42". Machines
// without addr2line, such as a player's, leave them out. Both may be used in a signal handler.
class CallPath {
 public:
  CallPath();
  enum class Told { Now, Soon };  // Soon: by another process, which nobody waits for
  void Tell(Told when = Told::Now) const;
  // Of this thread's latest use of an object that is none, if that was the error.
  static void TellOf(const std::exception& error, Told when = Told::Soon);

 private:
  static constexpr int most = 64;
  uintptr_t places_[most];
  int count_ = 0;
};
