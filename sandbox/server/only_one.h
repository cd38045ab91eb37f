#pragma once
#include <csignal>
#include <functional>
#include <string>

namespace sandbox {

// Makes sure that only one server uses a data folder. A second server reports the port of the first, waits until that
// one ends, and takes its place. So players who connected in between still find a server. If the first is of another
// build, it is asked to end as soon as nobody plays there.
class OnlyOne {
 public:
  static constexpr int OtherBuild = SIGUSR2;  // the signal that asks for this

  // Returns when this server may begin.
  OnlyOne(const std::string& folder, std::string build, const std::function<void(int port)>& tellOther);
  ~OnlyOne();
  OnlyOne(const OnlyOne&) = delete;

  int UsualPort() const { return usualPort_; }  // of the server before; 0 if there was none
  // Call it once the server listens on that port, and now and then: on a full disk the first time fails.
  void SetPort(int port);
  void Close();                                 // call it when the server is about to end, so that nobody new comes
  bool IsThere() const;                         // false if somebody has deleted the folder, to begin a new world

 private:
  const std::string file_, build_;
  int lock_;
  int usualPort_ = 0;
};

}  // namespace sandbox
