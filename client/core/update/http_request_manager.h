#pragma once
#include <deque>

#include "core/update/download.h"
#include "platform/device/threads.h"
#include "platform/scene/manager.h"

// Fetches archives one after the other, in the order of their queue, on a thread of its own. The first
// one that fails for good ends the run.
class HttpRequestManager : public ManagerTemplate<HttpRequestManager> {
 public:
  static void EnqueueRequest(const RequestFileInfo& file, const std::string& baseAddress, const std::string& folder);
  static void StartRequest();
  static void Clear();  // stops, and forgets the queue and the failure; the bytes on the disk stay

  static bool isDone();
  static bool isError() { return !errorMessage().empty(); }
  static std::string errorMessage();
  static int64_t loadedSize();  // of the archive under way, else of the next one
  static int64_t totalSize();
  static std::string GetMessage(const UpdaterTexts& texts, float& progress);

  HttpRequest::Rules rules;

 private:
  void OnDestroy() override { End(); }
  void End();
  void Serve(HttpRequest::Rules now);
  Ref<HttpRequest> Shown();

  std::mutex lock_;  // of all below but the worker
  std::deque<Ref<HttpRequest>> queue_;
  Ref<HttpRequest> current_;
  std::string error_;
  std::unique_ptr<WorkerPool> worker_;
};
