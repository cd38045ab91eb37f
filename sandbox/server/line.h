#pragma once
#include <cstdint>
#include <deque>
#include <span>
#include <vector>

namespace sandbox {

// One TCP connection that somebody has opened to the server. What is sent waits here until the other
// end takes it; a client that takes nothing is dropped, so nobody can fill the memory.
class Line {
 public:
  explicit Line(int handle);
  virtual ~Line();
  Line(const Line&) = delete;

  const int handle, port;  // the port of the other end
  void Disconnect() { closing_ = true; }  // after what still waits, if the other end takes it
  bool HasEnded() const { return ended_ || (closing_ && waiting_.empty()); }

  // Called by the server's loop; times are in milliseconds.
  void Receive();            // when bytes have come
  void Flush(int64_t now);   // what is due, as far as the system takes it
  bool WantsToWrite(int64_t now) const { return !waiting_.empty() && waiting_.front().due <= now; }
  int64_t NextWrite() const { return waiting_.empty() ? INT64_MAX : waiting_.front().due; }
  bool IsClosing() const { return closing_; }
  // when all places are taken, the oldest of them makes room
  virtual bool IsStranger() const { return received_ == 0; }
  bool keepsTime = false;  // its player shares the server's clock, and is heard and answered between the frames alone
  int64_t Received() const { return received_; }  // bytes since the beginning
  int64_t Sent() const { return allSent_; }
  int64_t RoundTripTime() const;  // as the system has measured it; 0 for who shares the server's clock

 protected:
  virtual void OnReceived(std::span<const uint8_t> bytes) = 0;
  void SendBytes(std::vector<uint8_t> bytes, int64_t due);

 private:
  struct Waiting {
    int64_t due;
    std::vector<uint8_t> bytes;
  };
  std::deque<Waiting> waiting_;
  size_t sent_ = 0;  // of the first one
  size_t bytesWaiting_ = 0;
  int64_t received_ = 0, allSent_ = 0;
  int64_t closesAt_ = 0;
  bool closing_ = false, ended_ = false;
};

}  // namespace sandbox
