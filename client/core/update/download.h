#pragma once
#include <atomic>
#include <condition_variable>
#include <map>
#include <mutex>

#include "core/update/patch_list.h"

class HttpStream;
using UpdaterTexts = std::map<std::string, std::string>;  // the updater's texts by number, "10005"

// One archive on its way from the update server to the disk. It goes on from the bytes that are there
// already, survives lost connections, and is done only when its checksum is right.
class HttpRequest : public Object {
 public:
  enum class RequestStatus { None, Request, DownLoading, Checking, Retry, Success, Failed };
  struct Rules {
    int retries = 60;       // in a row, without a byte between them
    int mismatches = 10;    // archives that were wrong or unreadable, each fetched from the start
    int pauseMilliseconds = 3000;  // before a retry
    bool gentle = false;    // leaves bandwidth and processor to the game
  };

  HttpRequest(RequestFileInfo file, const std::string& baseAddress, const std::string& folder);
  void Run(Rules rules);  // on a worker thread; throws with the reason when it fails for good
  void Stop();            // from any thread: Run throws soon; the bytes on the disk stay

  RequestStatus Status() const { return status_; }
  int64_t LoadedFileSize() const { return loaded_; }  // bytes on the disk; while checking, those checked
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
  std::atomic<int> errors_ = 0;  // attempts in a row that brought nothing

  std::mutex lock_;
  std::condition_variable stopping_;
  bool stopped_ = false;
  HttpStream* stream_ = nullptr;  // of the attempt under way
};
