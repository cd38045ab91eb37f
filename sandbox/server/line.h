#pragma once
#include <cstdint>
#include <deque>
#include <span>
#include <vector>

namespace sandbox {

// A TCP connection that was opened to the server. Bytes to send wait here until the other end takes them. A client that
// takes none is disconnected, so that it can't fill the memory.
class Line {
 public:
  explicit Line(int handle);
  virtual ~Line();
  Line(const Line&) = delete;

  const int handle, port;  // `port` is that of the other end
  void Disconnect() { closing_ = true; }  // after sending what still waits, if the other end takes it
  bool HasEnded() const { return ended_ || (closing_ && waiting_.empty()); }

  // The server's loop calls these. Times are in milliseconds.
  void Receive();  // call it when bytes have come
  void Flush(int64_t now);  // sends what is due, as far as the system takes it
  bool WantsToWrite(int64_t now) const { return !waiting_.empty() && waiting_.front().due <= now; }
  int64_t NextWrite() const { return waiting_.empty() ? INT64_MAX : waiting_.front().due; }
  bool IsClosing() const { return closing_; }
  // True for connections that may be closed when there are too many. The oldest goes first.
  virtual bool IsStranger() const { return received_ == 0; }
  bool keepsTime = false;  // the game shares the server's clock; its messages are read and answered only between frames
  int64_t Received() const { return received_; }  // bytes since the beginning
  int64_t Sent() const { return allSent_; }
  int64_t Queued() const { return allSent_ + int64_t(bytesWaiting_); }  // those that wait, too
  int64_t Confirmed() const;  // bytes that have reached the other end
  int64_t RoundTripTime() const;  // as measured by the system; 0 for games that share the server's clock

 protected:
  virtual void OnReceived(std::span<const uint8_t> bytes) = 0;
  void SendBytes(std::vector<uint8_t> bytes, int64_t due);

 private:
  struct Waiting {
    int64_t due;
    std::vector<uint8_t> bytes;
  };
  std::deque<Waiting> waiting_;
  size_t sent_ = 0;  // bytes of waiting_.front() that were sent
  size_t bytesWaiting_ = 0;
  int64_t received_ = 0, allSent_ = 0;
  int64_t closesAt_ = 0;
  bool closing_ = false, ended_ = false;
};

}  // namespace sandbox
