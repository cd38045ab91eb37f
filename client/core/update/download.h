#pragma once
#include <atomic>
#include <condition_variable>
#include <map>
#include <mutex>

#include "core/update/patch_list.h"

class HttpStream;
using UpdaterTexts = std::map<std::string, std::string>;  // the updater's texts by number, such as "10005"

// Downloads an archive from the update server. It continues a partial file, reconnects after errors, and is only done
// when the checksum is right.
class HttpRequest : public Object {
 public:
  enum class RequestStatus { None, Request, DownLoading, Checking, Retry, Success, Failed };
  struct Rules {
    int retries = 60;     // failed attempts in a row without receiving a byte
    int mismatches = 10;  // damaged archives, each downloaded again from the start
    int pauseMilliseconds = 3000;  // pause before each retry
    bool gentle = false;  // leaves bandwidth and processor time to the running game
  };

  HttpRequest(RequestFileInfo file, const std::string& baseAddress, const std::string& folder);
  void Run(Rules rules);  // for a worker thread; throws the reason if it fails for good
  void Stop();            // any thread; makes Run throw soon and keeps the partial file

  RequestStatus Status() const { return status_; }
  int64_t LoadedFileSize() const { return loaded_; }  // bytes on disk; during the check, bytes checked
  int64_t RequestFileSize() const { return total_; }
  std::string GetMessage(const UpdaterTexts& texts, float& progress) const;

 private:
  void Fetch(const Rules& rules);
  std::string Check();
  void Pause(int milliseconds);

  const RequestFileInfo file_;
  const std::string address_, path_;
  std::atomic<RequestStatus> status_ = RequestStatus::None;
  std::atomic<int64_t> loaded_ = 0, total_ = 0;
  std::atomic<int> errors_ = 0;  // attempts in a row that received nothing

  std::mutex lock_;
  std::condition_variable stopping_;
  bool stopped_ = false;
  HttpStream* stream_ = nullptr;  // of the current attempt
};
