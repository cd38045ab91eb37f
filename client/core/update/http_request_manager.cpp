#include "core/update/http_request_manager.h"

REGISTER(HttpRequestManager);

void HttpRequestManager::EnqueueRequest(
    const RequestFileInfo& file, const std::string& baseAddress, const std::string& folder) {
  Ref<HttpRequestManager> self = Instance();
  std::scoped_lock hold(self->lock_);
  self->queue_.push_back(New<HttpRequest>(file, baseAddress, folder));
}

void HttpRequestManager::StartRequest() {
  Ref<HttpRequestManager> self = Instance();
  if (!self->worker_) self->worker_ = std::make_unique<WorkerPool>(1);
  // The manager's end waits for this worker.
  self->worker_->Run([manager = self.get(), rules = self->rules] { manager->Serve(rules); });
}

void HttpRequestManager::Serve(HttpRequest::Rules now) {
  for (;;) {
    {
      std::scoped_lock hold(lock_);
      if (queue_.empty() || !error_.empty()) return;
      current_ = queue_.front();
      queue_.pop_front();
    }
    try {
      current_->Run(now);
    } catch (const std::exception& error) {
      std::scoped_lock hold(lock_);
      error_ = error.what();
      return;
    }
  }
}

void HttpRequestManager::End() {
  {
    std::scoped_lock hold(lock_);
    queue_.clear();
    if (current_) current_->Stop();
  }
  worker_ = nullptr;
  current_ = nullptr;
  error_.clear();
}
void HttpRequestManager::Clear() {
  if (Ref<HttpRequestManager> self = Instance()) self->End();
}

bool HttpRequestManager::isDone() {
  Ref<HttpRequestManager> self = Instance();
  std::scoped_lock hold(self->lock_);
  return self->queue_.empty() && (!self->current_ || self->current_->Status() == HttpRequest::RequestStatus::Success);
}
std::string HttpRequestManager::errorMessage() {
  Ref<HttpRequestManager> self = Instance();
  std::scoped_lock hold(self->lock_);
  return self->error_;
}

Ref<HttpRequest> HttpRequestManager::Shown() {
  std::scoped_lock hold(lock_);
  return current_ ? current_ : queue_.empty() ? nullptr : queue_.front();
}
int64_t HttpRequestManager::loadedSize() {
  Ref<HttpRequest> shown = Instance()->Shown();
  return shown ? shown->LoadedFileSize() : 0;
}
int64_t HttpRequestManager::totalSize() {
  Ref<HttpRequest> shown = Instance()->Shown();
  return shown ? shown->RequestFileSize() : 0;
}
std::string HttpRequestManager::GetMessage(const UpdaterTexts& texts, float& progress) {
  Ref<HttpRequest> shown = Instance()->Shown();
  progress = 0;
  return shown ? shown->GetMessage(texts, progress) : "";
}
