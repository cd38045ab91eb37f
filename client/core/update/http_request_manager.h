#pragma once
#include <deque>

#include "core/update/download.h"
#include "platform/device/threads.h"
#include "platform/scene/manager.h"

// Downloads the queued archives one after the other, on its own thread. It stops at the first archive that fails for
// good.
class HttpRequestManager : public ManagerTemplate<HttpRequestManager> {
 public:
  static void EnqueueRequest(const RequestFileInfo& file, const std::string& baseAddress, const std::string& folder);
  static void StartRequest();
  static void Clear();  // stops and clears the queue and the error; partial files stay

  static bool isDone();
  static bool isError() { return !errorMessage().empty(); }
  static std::string errorMessage();
  static int64_t loadedSize();  // of the current archive, or else the next one
  static int64_t totalSize();
  static std::string GetMessage(const UpdaterTexts& texts, float& progress);

  HttpRequest::Rules rules;

 private:
  void OnDestroy() override { End(); }
  void End();
  void Serve(HttpRequest::Rules now);
  Ref<HttpRequest> Shown();

  std::mutex lock_;  // guards everything below except the worker
  std::deque<Ref<HttpRequest>> queue_;
  Ref<HttpRequest> current_;
  std::string error_;
  std::unique_ptr<WorkerPool> worker_;
};
