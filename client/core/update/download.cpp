/*
 * Fetches one archive on a worker thread and proves it by checksum. Run loops over Fetch, which
 * appends to the partial file on disk, and Check, which reads the finished file back; a wrong file
 * is deleted and fetched again from the first byte. Progress, state and the error count are
 * atomics, so GetMessage can read them from another thread without a lock. The lock guards only
 * stopped_ and stream_, through which Stop interrupts a transfer or a pause. A stopped request
 * stays stopped, so continuing takes a new object.
 */
#include "core/update/download.h"

#include <algorithm>

#include "base/log.h"
#include "base/text.h"
#include "platform/device/files.h"
#include "platform/device/http_client.h"
#include "platform/device/wall_clock.h"
#include "platform/device/zip.h"

static constexpr size_t blockSize = 512 * 1024;

HttpRequest::HttpRequest(RequestFileInfo file, const std::string& baseAddress, const std::string& folder)
    : file_(std::move(file)),
      address_(baseAddress + "/" + file_.name),
      path_(folder + "/" + file_.name),
      total_(file_.size) {
  // Lets LoadedFileSize count a partial file from an earlier run before Run begins. A name that
  // Run would refuse is not looked up on disk.
  if (IsFileName(file_.name)) loaded_ = Files::Length(path_);
}

void HttpRequest::Stop() {
  std::scoped_lock hold(lock_);
  stopped_ = true;
  // The stream can't vanish during this call, because ~Attempt needs the same lock to clear
  // stream_, and the stream itself is destroyed after that.
  if (stream_) stream_->Abort();
  stopping_.notify_all();
}

void HttpRequest::Pause(int milliseconds) {
  // With 0 milliseconds this doesn't sleep and only tests for a stop.
  std::unique_lock hold(lock_);
  if (stopping_.wait_for(hold, std::chrono::milliseconds(milliseconds), [this] { return stopped_; }))
    throw HttpError("stopped");
}

void HttpRequest::Run(Rules rules) {
  try {
    if (!IsFileName(file_.name)) throw std::runtime_error("\"" + file_.name + "\" is no name of a file");
    status_ = RequestStatus::Request;
    for (int mismatches = 0;;) {
      try {
        Fetch(rules);
        const std::string fault = Check();
        if (fault.empty()) break;
        // Leaves the retry loop at once, since this is no HttpError. With 10 allowed mismatches,
        // the tenth failed check ends the run.
        if (++mismatches == rules.mismatches)
          throw std::runtime_error(fault + ", " + std::to_string(mismatches) + " times in a row");
      } catch (const HttpError& error) {
        LogWarning(file_.name + ": " + error.what());
        // With 60 retries, the failures 1 to 60 raise errors_ to 60, and failure 61 in a row is
        // thrown on.
        if (errors_ >= rules.retries) throw;
      }
      LogInfo("RetryError :" + std::to_string(++errors_));
      status_ = RequestStatus::Retry;  // shown to the player until the server answers again
      // Stands outside the inner try, so that "stopped" ends Run instead of counting as one more
      // failure to retry.
      Pause(rules.pauseMilliseconds);
    }
    status_ = RequestStatus::Success;
  } catch (...) {
    status_ = RequestStatus::Failed;
    throw;
  }
}

// Makes one attempt. Returns when the file seems complete. Throws HttpError if another attempt may help.
void HttpRequest::Fetch(const Rules& rules) {
  try {
    Files::MakeFolders(path_.substr(0, path_.rfind('/')));
    Files::Append(path_, "");
  } catch (const FileError& error) {
    // A folder or file that can't be written now ends the run, while a write error during the
    // transfer below is retried.
    throw std::runtime_error(std::string("httpManager checkFull Error: ") + error.what());
  }
  int64_t offset = Files::Length(path_);
  loaded_ = offset;
  // The number keeps caches from answering.
  HttpStream stream(address_ + "?" + std::to_string(WallClock::LocalTicks()), offset);
  // Makes the stream known to Stop for the length of this attempt. A stop before this point is
  // noticed by the constructor, a later one finds stream_ set, so none is lost in between.
  struct Attempt {
    HttpRequest& request;
    Attempt(HttpRequest& r, HttpStream& stream) : request(r) {
      std::scoped_lock hold(request.lock_);
      if (request.stopped_) throw HttpError("stopped");
      request.stream_ = &stream;
    }
    ~Attempt() {
      std::scoped_lock hold(request.lock_);
      request.stream_ = nullptr;
    }
  } attempt(*this, stream);

  try {
    stream.Open();
  } catch (const HttpError& error) {
    // A complete file of 1000 bytes asks for byte 1000 and gets this answer. Check then decides
    // whether the file is right.
    if (error.status == 416 && offset > 0) return;  // the server has nothing more to send
    throw HttpError(
        std::string(error.status ? "httpManager ResponseCallback0 Error: " : "httpManager ResponseCallback1 Error: ") +
            error.what(),
        error.status);
  }
  if (stream.FirstByte() != offset) {  // the server ignores the offset and sends the whole file
    if (stream.FirstByte() != 0)
      throw HttpError("httpManager ResponseCallback1 Error: the answer begins at another byte than was asked for");
    Files::Write(path_, "");
    loaded_ = offset = 0;
  }
  // The length covers only the rest: 300 bytes on disk and 700 announced make 1000. A negative
  // length means unknown, and the listed size is used.
  total_ = stream.ContentLength() < 0 ? file_.size : offset + stream.ContentLength();
  status_ = RequestStatus::DownLoading;

  std::vector<char> block(blockSize);
  size_t sinceRest = 0;
  try {
    while (size_t count = stream.Read(block.data(), block.size())) {
      // Keeps an endless answer from filling the disk. The listed size may be any number, so it isn't doubled.
      if ((loaded_ + int64_t(count) - (1 << 20)) / 2 > file_.size) {
        // For a listed size of 10 MiB, this happens past about 21 MiB.
        Files::Delete(path_);
        // Not an HttpError, because another attempt would fail, too.
        throw std::runtime_error("the answer is far longer than " + file_.name);
      }
      Files::Append(path_, {block.data(), count});
      loaded_ += int64_t(count);
      // Reset only after the block is written, so a full disk still uses up the retries.
      errors_ = 0;
      // Reads may return less than a block, so their sizes are added up. One rest of 20 ms for
      // each 512 KiB allows at most 25 MiB per second.
      if (rules.gentle && (sinceRest += count) >= blockSize) {
        sinceRest = 0;
        Pause(20);
      }
    }
  } catch (const HttpError& error) {
    throw HttpError(std::string("httpManager ReadCallback1 Error: ") + error.what());
  } catch (const FileError& error) {  // such as a full disk, which may have space again later
    throw HttpError(std::string("httpManager ReadCallback1 Error: ") + error.what());
  }
  if (loaded_ < total_) throw HttpError("httpManager ReadCallback1 Error: the connection ended early");
}

// Compares the file with its checksum and deletes it if it is wrong or unreadable. Returns the error, or "".
std::string HttpRequest::Check() {
  status_ = RequestStatus::Checking;
  loaded_ = 0;
  total_ = Files::Length(path_);
  std::string fault = file_.name + " does not match its checksum";
  try {
    Crc32 crc;
    FileReader file(path_);
    std::vector<char> block(blockSize);
    while (size_t count = file.Read(block.data(), block.size())) {
      crc.Add({block.data(), count});
      loaded_ += int64_t(count);
      // Lets Stop interrupt a long check. Its HttpError passes the handler below, so the file is
      // kept.
      Pause(0);
    }
    if (crc.Value() == uint32_t(file_.crc)) return "";
  } catch (const FileError& error) { fault = error.what(); }
  LogWarning(fault + ", it is fetched again");
  Files::Delete(path_);
  errors_ = 0;
  return fault;
}

std::string HttpRequest::GetMessage(const UpdaterTexts& texts, float& progress) const {
  // Each atomic is read once here, so that the numbers in the text and the bar agree while the
  // worker goes on.
  const RequestStatus status = status_;
  const int64_t loaded = loaded_, total = total_, loadedKb = loaded / 1024, totalKb = total / 1024;
  const std::string name = file_.name.substr(0, file_.name.rfind('.'));
  auto text = [&](const char* number, std::initializer_list<Variant> values) {
    auto found = texts.find(number);
    return found == texts.end() ? "" : Format(found->second, values);
  };
  progress = total > 0 ? std::min(1.0f, float(double(loaded) / double(total))) : 0;
  switch (status) {
    case RequestStatus::Request: return text("10010", {name, loadedKb, totalKb});
    case RequestStatus::DownLoading: return text("10005", {loadedKb, totalKb, name});
    case RequestStatus::Checking: return text("10009", {name, loadedKb, totalKb});
    case RequestStatus::Retry: progress = float(errors_) / 60; return text("10011", {name, int(errors_), 60});
    case RequestStatus::None: progress = 0; return "";
    default: progress = 1; return "";
  }
}
