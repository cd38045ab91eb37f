#pragma once  // To tell which functions have led to an error: CallPath
// To name a place in the code: PlaceIn
#include <cstdint>
#include <exception>
#include <source_location>
#include <string>

std::string PlaceIn(std::source_location code);  // "client/records/honours.h:12"

// The functions that are running when this object is made. Tell writes them to standard error, the innermost first,
// each with its file and line:
//   QuiltPanel::OnClickHelp(int, Ref<Node>) at client/features/quilts/quilt_panel.cpp:42
// The lines need the program addr2line, which players rarely have. Both functions may run in a signal handler.
class CallPath {
 public:
  CallPath();
  enum class Told { Now, Soon };  // Soon: another process writes it, and this one doesn't wait
  void Tell(Told when = Told::Now) const;
  // If `error` is the use of a missing object, writes the functions that led there.
  static void TellOf(const std::exception& error, Told when = Told::Soon);

 private:
  static constexpr int most = 64;
  uintptr_t places_[most];
  int count_ = 0;
};
