#include "core/update/zip_manager.h"

#include "platform/device/files.h"
#include "platform/device/zip.h"

REGISTER(ZipManager);

void ZipTools::UnZipDir(const std::string& archive, const std::string& folder, bool replace, const Progress& progress) {
  Files::MakeFolders(folder);
  ZipReader in(archive);
  std::vector<char> block(1024 * 1024);
  while (in.Next()) {
    const ZipEntry& entry = in.Entry();
    if (entry.IsFolder() || entry.packedSize == 0) continue;
    const std::string path = Files::Inside(folder, entry.name);
    if (path.empty()) throw std::runtime_error("the archive wants to write outside its folder: " + entry.name);
    if (!replace && Files::Exists(path)) continue;
    FileWriter out(path);
    int64_t written = 0;
    while (size_t count = in.Read(block.data(), block.size())) {
      out.Write({block.data(), count});
      progress(written += int64_t(count), entry.size);
    }
    out.Finish();
  }
}

void ZipManager::Enqueue(const RequestFileInfo& file) { Instance()->queue_.push_back(file); }

void ZipManager::StartUnZips(const std::string& source, const std::string& target, bool replace) {
  ZipManager* self = Instance().get();  // the manager's end waits for this worker
  if (!self->worker_) self->worker_ = std::make_unique<WorkerPool>(1);
  self->worker_->Run([=, files = std::exchange(self->queue_, {})] { self->Unpack(files, source, target, replace); });
}

void ZipManager::Unpack(
    const std::deque<RequestFileInfo>& files, const std::string& source, const std::string& target, bool replace) {
  for (const RequestFileInfo& file : files) {
    const std::string archive = source + "/" + file.name;
    try {
      if (!IsFileName(file.name)) throw FileError("\"" + file.name + "\" is no name of a file");
      if (!Files::Exists(archive)) throw FileError("the archive " + archive + " is missing");
      Say("[" + file.name.substr(0, file.name.rfind('.')) + "]");
      ZipTools::UnZipDir(archive, target, replace, [this](int64_t written, int64_t size) {
        if (stopped_) throw FileError("stopped");
        written_ = written;
        size_ = size;
      });
    } catch (const std::exception& error) {
      LogException(error.what());
      Say(error.what());
      failed_ = true;
      // So that the next start downloads it again.
      if (!stopped_ && IsFileName(file.name)) Guarded([&] { Files::Delete(archive); });
      return;
    }
  }
  done_ = true;
}

void ZipManager::Say(std::string message) {
  std::scoped_lock hold(lock_);
  message_ = std::move(message);
}
std::string ZipManager::message() {
  Ref<ZipManager> self = Instance();
  std::scoped_lock hold(self->lock_);
  return self->message_;
}

void ZipManager::End() {
  stopped_ = true;
  worker_ = nullptr;
  stopped_ = done_ = failed_ = false;
  written_ = size_ = 0;
  queue_.clear();
  message_.clear();
}
void ZipManager::Clear() {
  if (Ref<ZipManager> self = Instance()) self->End();
}
