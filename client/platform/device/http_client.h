#pragma once
#include <atomic>
#include <chrono>
#include <memory>
#include <optional>
#include <stdexcept>
#include <string>
#include <vector>

#include "base/routine.h"

// What an answer may take; more of it is an error.
struct WebLimits {
  size_t bytes = 64 << 20;
  double seconds = 3600;
};

bool IsOfWeb(std::string_view address);  // http or https
// Scheme, host and port of an address of the web, to compare it with others; "" for anything else.
std::string SiteOf(const std::string& address);

// A small file from the web, read whole, on a thread of its own:
//
//   Ref<WebRequest> answer = WebRequest::Get(address);
//   co_await answer;
//   if (answer->Failed()) ... answer->Error() ... else ... answer->Text()
//
// The address is http, https, or "file://" and a path, taken as it is. Post sends something there, with
// header lines such as "Voice-Key: 5".
class WebRequest : public Operation {
 public:
  static Ref<WebRequest> Get(std::string address, WebLimits limits = {});
  static Ref<WebRequest> Post(
      std::string address, std::string body, std::vector<std::string> headers = {}, WebLimits limits = {});

  bool IsDone() const override { return done_; }
  bool Failed() const { return !error_.empty(); }
  const std::string& Text() const { return text_; }    // once done
  const std::string& Error() const { return error_; }  // once done; empty when all went well

 private:
  void Fetch();
  std::string address_, text_, error_;
  std::optional<std::string> body_;  // of Post
  std::vector<std::string> headers_;
  WebLimits limits_;
  std::atomic<bool> done_ = false;
};

struct HttpError : std::runtime_error {
  HttpError(const std::string& text, int status = 0) : runtime_error(text), status(status) {}
  int status;  // such as 404; 416 when the offset lies at the end of the file already; 0 when no answer came
};

// One attempt to download a large file, read piece by piece on the worker thread that uses it:
//
//   HttpStream stream(address, bytesOnDisk);
//   stream.Open();
//   while (size_t count = stream.Read(buffer, sizeof buffer)) ...
//
// Both calls wait, 20 seconds at most without a byte sent or received, and throw HttpError. Certificates are checked.
class HttpStream {
 public:
  static inline std::chrono::milliseconds patience{20'000};
  explicit HttpStream(std::string address, int64_t offset = 0);
  ~HttpStream();

  void Post(std::string body, const std::vector<std::string>& headers);  // before Open: it sends this
  void Open();  // sends the request; returns when the answer has begun
  size_t Read(char* buffer, size_t size);  // 0 at the end
  int64_t FirstByte() const;      // where the answer begins: a server may send the whole file in spite of the offset
  int64_t ContentLength() const;  // of this answer; -1 when the server does not tell

  // From any thread: the call under way and all later ones throw at once.
  void Abort();

 private:
  struct Transfer;
  std::unique_ptr<Transfer> transfer_;
};
