#pragma once
#include <atomic>
#include <chrono>
#include <memory>
#include <optional>
#include <stdexcept>
#include <string>
#include <vector>

#include "base/routine.h"

// Limits for an answer. Exceeding one is an error.
struct WebLimits {
  size_t bytes = 64 << 20;
  double seconds = 3600;
};

bool IsOfWeb(std::string_view address);  // true for http and https
// Returns scheme, host and port of a web address, to compare it with others. "" for anything else.
std::string SiteOf(const std::string& address);

// Downloads a small file as a whole, on another thread:
//
//   Ref<WebRequest> answer = WebRequest::Get(address);
//   co_await answer;
//   if (answer->Failed()) ... answer->Error() ... else ... answer->Text()
//
// The address starts with http, https or "file://". A path after "file://" is taken literally. Post sends a body, with
// header lines such as "Voice-Key: 5".
class WebRequest : public Operation {
 public:
  static Ref<WebRequest> Get(std::string address, WebLimits limits = {});
  static Ref<WebRequest> Post(
      std::string address, std::string body, std::vector<std::string> headers = {}, WebLimits limits = {});

  bool IsDone() const override { return done_; }
  bool Failed() const { return !error_.empty(); }
  const std::string& Text() const { return text_; }    // valid once done
  const std::string& Error() const { return error_; }  // valid once done; empty if the request succeeded

 private:
  void Fetch();
  std::string address_, text_, error_;
  std::optional<std::string> body_;  // only for Post
  std::vector<std::string> headers_;
  WebLimits limits_;
  std::atomic<bool> done_ = false;
};

struct HttpError : std::runtime_error {
  HttpError(const std::string& text, int status = 0) : runtime_error(text), status(status) {}
  int status;  // such as 404; 416: the offset is at or beyond the end of the file; 0: no answer
};

// One attempt to download a large file. The calling worker thread reads it piece by piece:
//
//   HttpStream stream(address, bytesOnDisk);
//   stream.Open();
//   while (size_t count = stream.Read(buffer, sizeof buffer)) ...
//
// Both calls wait. They throw HttpError on failure, and after 20 seconds without a byte sent or received. Certificates
// are checked.
class HttpStream {
 public:
  static inline std::chrono::milliseconds patience{20'000};
  explicit HttpStream(std::string address, int64_t offset = 0);
  ~HttpStream();

  // Sends `body` instead of asking for a file; call it before Open.
  void Post(std::string body, const std::vector<std::string>& headers);
  void Open();  // sends the request and returns once the answer begins
  size_t Read(char* buffer, size_t size);  // returns the number of bytes read; 0 at the end
  // Where the answer begins; 0 if the server ignores the offset and sends the whole file.
  int64_t FirstByte() const;
  int64_t ContentLength() const;  // length of this answer; -1 if the server doesn't say

  // The current call and all later ones throw at once. Any thread.
  void Abort();

 private:
  struct Transfer;
  std::unique_ptr<Transfer> transfer_;
};
