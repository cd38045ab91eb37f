#pragma once
#include <deque>
#include <mutex>

#include "core/update/patch_list.h"
#include "platform/device/threads.h"
#include "platform/scene/manager.h"

// Unpacks one archive into a folder. Entries without content are left out, and so, without `replace`,
// are files that exist. An entry that leads out of the folder, or damage, throws;
// files written until then stay, each of them whole.
class ZipTools {
 public:
  using Progress = std::function<void(int64_t written, int64_t size)>;  // of one entry after the other
  static void UnZipDir(const std::string& archive, const std::string& folder, bool replace, const Progress& progress);
};

// Unpacks archives in the order of their queue, on a thread of its own. The first failure ends the run.
class ZipManager : public ManagerTemplate<ZipManager> {
 public:
  static void Enqueue(const RequestFileInfo& file);
  static void StartUnZips(const std::string& source, const std::string& target, bool replace);
  static void Clear();  // stops after the piece under way, and forgets all

  static bool isDone() { return Instance()->done_; }
  static bool isError() { return Instance()->failed_; }
  static int64_t loadedSize() { return Instance()->written_; }  // of the entry under way
  static int64_t totalSize() { return Instance()->size_; }
  static std::string message();  // "[0-5]", or what went wrong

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
