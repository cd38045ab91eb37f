#pragma once
#include <deque>
#include <mutex>

#include "core/update/patch_list.h"
#include "platform/device/threads.h"
#include "platform/scene/manager.h"

// Unpacks an archive into a folder. Empty entries are skipped, and without `replace` also existing files. Throws if the
// archive is damaged or an entry leads out of the folder. Files written before that stay, and each is complete.
class ZipTools {
 public:
  using Progress = std::function<void(int64_t written, int64_t size)>;  // of the current entry
  static void UnZipDir(const std::string& archive, const std::string& folder, bool replace, const Progress& progress);
};

// Unpacks the queued archives one after the other, on its own thread. It stops at the first error.
class ZipManager : public ManagerTemplate<ZipManager> {
 public:
  static void Enqueue(const RequestFileInfo& file);
  static void StartUnZips(const std::string& source, const std::string& target, bool replace);
  static void Clear();  // stops soon and clears everything

  static bool isDone() { return Instance()->done_; }
  static bool isError() { return Instance()->failed_; }
  static int64_t loadedSize() { return Instance()->written_; }  // of the current entry
  static int64_t totalSize() { return Instance()->size_; }
  static std::string message();  // such as "[0-5]", or the error

 private:
  void OnDestroy() override { End(); }
  void End();
  void Unpack(
      const std::deque<RequestFileInfo>& files, const std::string& source, const std::string& target, bool replace);
  void Say(std::string message);

  std::deque<RequestFileInfo> queue_;
  std::unique_ptr<WorkerPool> worker_;
  std::atomic<bool> done_ = false, failed_ = false, stopped_ = false;
  std::atomic<int64_t> written_ = 0, size_ = 0;
  std::mutex lock_;
  std::string message_;
};
