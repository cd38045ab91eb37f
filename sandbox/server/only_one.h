#pragma once
#include <functional>
#include <string>

namespace sandbox {

// One server at a time uses a data folder. Whoever comes second tells where the first is, waits for its
// end, and takes its place, so that nobody who came in between is left without a server.
class OnlyOne {
 public:
  // returns when it is this one's turn
  OnlyOne(const std::string& folder, const std::function<void(int port)>& tellOther);
  ~OnlyOne();
  OnlyOne(const OnlyOne&) = delete;

  int UsualPort() const { return usualPort_; }  // of the one before; 0 when there was none
  void SetPort(int port);                       // once it answers there

 private:
  const std::string file_;
  int lock_;
  int usualPort_ = 0;
};

}  // namespace sandbox
