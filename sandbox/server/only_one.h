#pragma once
#include <csignal>
#include <functional>
#include <string>

namespace sandbox {

// One server at a time uses a data folder. Whoever comes second tells where the first is, waits for its
// end, and takes its place, so that nobody who came in between is left without a server. If the first is of another
// build, it is asked to end as soon as nobody plays there.
class OnlyOne {
 public:
  static constexpr int OtherBuild = SIGUSR2;  // asks for that

  // returns when it is this one's turn
  OnlyOne(const std::string& folder, std::string build, const std::function<void(int port)>& tellOther);
  ~OnlyOne();
  OnlyOne(const OnlyOne&) = delete;

  int UsualPort() const { return usualPort_; }  // of the one before; 0 when there was none
  void SetPort(int port);                       // once it answers there
  void Close();                                 // nobody is to come any more: it is about to end
  bool IsThere() const;                         // the folder: who deletes it begins anew

 private:
  const std::string file_, build_;
  int lock_;
  int usualPort_ = 0;
};

}  // namespace sandbox
