#pragma once  // To tell which functions have led to an error: CallPath
// To name a place in the code: PlaceIn
#include <cstdint>
#include <exception>
#include <source_location>
#include <string>

std::string PlaceIn(std::source_location code);  // "client/records/honours.h:12"

// The functions that are running where this object is made. Tell writes them to standard error, the innermost first,
// each with its file and line:
//   QuiltPanel::OnClickHelp(int, Ref<Node>) at client/features/quilts/quilt_panel.cpp:42
// Computers without addr2line, such as a player's, leave the lines out. Both functions may run in a signal handler.
class CallPath {
 public:
  CallPath();
  enum class Told { Now, Soon };  // Soon: another process writes it, and nobody waits for that
  void Tell(Told when = Told::Now) const;
  // Tells where this thread last used a missing object, if `error` came from that.
  static void TellOf(const std::exception& error, Told when = Told::Soon);

 private:
  static constexpr int most = 64;
  uintptr_t places_[most];
  int count_ = 0;
};
