/*
 * Downloads over HTTP with libcurl, in two layers. HttpStream drives one transfer on the calling
 * thread: Open and Read both go through Transfer::Wait, which runs curl until bytes arrive, the
 * transfer ends, or it has to give up. WebRequest runs such a stream on one of four workers,
 * collects the answer in memory and sets done_ last. Errors are thrown as exceptions within a
 * stream, and Fetch turns them into the text that a request reports.
 */
#include "platform/device/http_client.h"

#include <curl/curl.h>
#include <sys/socket.h>

#include <algorithm>
#include <chrono>
#include <cstdio>
#include <cstring>

#include "base/text.h"
#include "platform/device/files.h"
#include "platform/device/threads.h"

using Clock = std::chrono::steady_clock;

namespace {
// Set when the workers of WebRequest are torn down. Each waiting transfer checks it, so none holds
// up the end of the program until its patience runs out.
std::atomic<bool> programEnds = false;

// Runs before any thread starts, so that the cleanup at the end comes after the last thread.
[[maybe_unused]] const CURLcode ready = curl_global_init(CURL_GLOBAL_DEFAULT);
}  // namespace

// The curl handles and all memory that curl points into. Curl keeps plain pointers to `body`,
// `headers`, `reason` and this object, so they must stay in place until the handles are cleaned
// up.
struct HttpStream::Transfer {
  CURLM* multi;
  CURL* easy;
  std::string address, range, body;
  curl_slist* headers = curl_slist_append(nullptr, "Connection: close");
  std::string arrived;  // received, but not yet read
  size_t read = 0;      // how much of `arrived` has been read
  bool ended = false;
  CURLcode result = CURLE_OK;  // valid once ended
  char reason[CURL_ERROR_SIZE] = "";
  std::atomic<bool> aborted = false;

  // Curl calls this from within curl_multi_perform, thus on the reading thread, so `arrived` needs
  // no lock. Returning less than `size` would make curl fail the transfer.
  static size_t Take(char* data, size_t, size_t size, void* self) {
    static_cast<Transfer*>(self)->arrived.append(data, size);
    return size;
  }

  Transfer(std::string from, int64_t offset) : address(std::move(from)) {
    multi = curl_multi_init();
    easy = curl_easy_init();
    if (!multi || !easy) throw std::bad_alloc();
    bool secure = address.starts_with("https:");
    curl_easy_setopt(easy, CURLOPT_URL, address.c_str());
    curl_easy_setopt(easy, CURLOPT_PROTOCOLS_STR, "http,https");
    // A transfer that began with https can't be redirected to plain http.
    curl_easy_setopt(easy, CURLOPT_REDIR_PROTOCOLS_STR, secure ? "https" : "http,https");
    curl_easy_setopt(easy, CURLOPT_FOLLOWLOCATION, 1L);
    curl_easy_setopt(easy, CURLOPT_MAXREDIRS, 5L);
    // A status of 400 or more ends the transfer with an error, so the text of an error page is
    // never taken for the file.
    curl_easy_setopt(easy, CURLOPT_FAILONERROR, 1L);
    curl_easy_setopt(easy, CURLOPT_HTTPHEADER, headers);
    // HTTPS uses HTTP/1.0, which never sends chunks, so the length is known.
    curl_easy_setopt(easy, CURLOPT_HTTP_VERSION, long(secure ? CURL_HTTP_VERSION_1_0 : CURL_HTTP_VERSION_1_1));
    curl_easy_setopt(easy, CURLOPT_NOSIGNAL, 1L);
    curl_easy_setopt(easy, CURLOPT_QUICK_EXIT, 1L);  // an abort doesn't wait for a DNS lookup
    curl_easy_setopt(easy, CURLOPT_ERRORBUFFER, reason);
    curl_easy_setopt(easy, CURLOPT_WRITEFUNCTION, &Take);
    curl_easy_setopt(easy, CURLOPT_WRITEDATA, this);
    if (offset > 0) {
      // An offset of 1000 gives "1000-": from that byte to the end.
      range = std::to_string(offset) + "-";
      curl_easy_setopt(easy, CURLOPT_RANGE, range.c_str());
    }
  }

  ~Transfer() {
    // The easy handle has to leave the multi handle before either is cleaned up. The headers go
    // last, because the easy handle refers to them.
    curl_multi_remove_handle(multi, easy);
    curl_easy_cleanup(easy);
    curl_multi_cleanup(multi);
    curl_slist_free_all(headers);
  }

  // Data that the system has accepted counts as sent. A small buffer keeps that count close to the truth.
  static int LimitSending(void*, curl_socket_t socket, curlsocktype) {
    const int bytes = 64 << 10;
    setsockopt(socket, SOL_SOCKET, SO_SNDBUF, &bytes, sizeof bytes);
    return CURL_SOCKOPT_OK;
  }

  void Wait() {  // until there is something to read, or the transfer has ended
    // Each call starts with full patience, and progress in sending renews it below. Receiving
    // needs no renewal, since arriving bytes end the loop.
    auto end = Clock::now() + patience;
    curl_off_t sent = 0;
    while (read == arrived.size() && !ended) {
      curl_off_t sentNow = 0;
      curl_easy_getinfo(easy, CURLINFO_SIZE_UPLOAD_T, &sentNow);
      if (std::exchange(sent, sentNow) != sentNow) end = Clock::now() + patience;
      if (aborted || programEnds) throw HttpError("aborted");
      if (Clock::now() > end) throw HttpError("no answer in time");
      // The loop only runs when everything has been read, so nothing is lost here and the buffer
      // doesn't grow with the file.
      arrived.clear();
      read = 0;
      int running = 0, left;
      curl_multi_perform(multi, &running);
      if (CURLMsg* message = curl_multi_info_read(multi, &left)) {
        ended = true;
        result = message->data.result;
      }
      // Abort wakes this wait, but the end of the program doesn't; the limit of 250 ms makes sure
      // that it is noticed soon.
      if (!ended && arrived.empty()) curl_multi_poll(multi, nullptr, 0, 250, nullptr);
    }
    if (aborted) throw HttpError("aborted");
    // Bytes that came before a failure are handed out first. The error follows with the call that
    // finds none left.
    if (read == arrived.size() && result != CURLE_OK) Fail();
  }

  [[noreturn]] void Fail() {
    long status = 0;
    if (result == CURLE_HTTP_RETURNED_ERROR) curl_easy_getinfo(easy, CURLINFO_RESPONSE_CODE, &status);
    if (status) throw HttpError("the server answered with status (" + std::to_string(status) + ")", int(status));
    throw HttpError(*reason ? reason : curl_easy_strerror(result));
  }
};

bool IsOfWeb(std::string_view address) {
  const std::string start = LowerCase(address.substr(0, 8));
  return start.starts_with("http://") || start.starts_with("https://");
}

std::string SiteOf(const std::string& address) {
  const std::unique_ptr<CURLU, void (*)(CURLU*)> parts(curl_url(), &curl_url_cleanup);
  if (!parts || !IsOfWeb(address) || curl_url_set(parts.get(), CURLUPART_URL, address.c_str(), 0)) return "";
  std::string site;
  // CURLU_DEFAULT_PORT fills in a port that the address leaves out, so https to the host "Game"
  // gives "https game 443 ", with or without ":443". The spaces keep the parts apart.
  for (CURLUPart part : {CURLUPART_SCHEME, CURLUPART_HOST, CURLUPART_PORT}) {
    char* text = nullptr;
    if (curl_url_get(parts.get(), part, &text, CURLU_DEFAULT_PORT)) return "";
    site += LowerCase(text) + ' ';
    curl_free(text);
  }
  return site;
}

HttpStream::HttpStream(std::string address, int64_t offset)
    : transfer_(std::make_unique<Transfer>(std::move(address), offset)) {}
HttpStream::~HttpStream() = default;

void HttpStream::Post(std::string body, const std::vector<std::string>& headers) {
  transfer_->body = std::move(body);
  // Sends the body at once, without asking the server first.
  transfer_->headers = curl_slist_append(transfer_->headers, "Expect:");
  for (const std::string& line : headers) transfer_->headers = curl_slist_append(transfer_->headers, line.c_str());
  // Curl doesn't copy the body, which is why it was moved into the transfer first. The size is
  // given separately, so the body may contain zero bytes.
  curl_easy_setopt(transfer_->easy, CURLOPT_POSTFIELDS, transfer_->body.data());
  curl_easy_setopt(transfer_->easy, CURLOPT_POSTFIELDSIZE_LARGE, curl_off_t(transfer_->body.size()));
  curl_easy_setopt(transfer_->easy, CURLOPT_HTTPHEADER, transfer_->headers);
  curl_easy_setopt(transfer_->easy, CURLOPT_SOCKOPTFUNCTION, &Transfer::LimitSending);
}

void HttpStream::Open() {
  curl_multi_add_handle(transfer_->multi, transfer_->easy);
  transfer_->Wait();
}

size_t HttpStream::Read(char* buffer, size_t size) {
  transfer_->Wait();
  // Hands out at most what is there, often less than `size`. The count is 0 only at the end,
  // provided that `size` isn't 0.
  size_t count = std::min(size, transfer_->arrived.size() - transfer_->read);
  std::memcpy(buffer, transfer_->arrived.data() + transfer_->read, count);
  transfer_->read += count;
  return count;
}

int64_t HttpStream::FirstByte() const {
  long status = 0;
  curl_easy_getinfo(transfer_->easy, CURLINFO_RESPONSE_CODE, &status);
  // Only status 206 announces a part of the file. With any other, the answer counts as starting at
  // byte 0.
  if (status != 206) return 0;
  curl_header* range = nullptr;  // such as "bytes 1000-4999/5000"
  if (curl_easy_header(transfer_->easy, "Content-Range", 0, CURLH_HEADER, -1, &range) != CURLHE_OK) return 0;
  long long first = 0;
  std::sscanf(range->value, "bytes %lld", &first);
  return first;
}

int64_t HttpStream::ContentLength() const {
  curl_off_t length = -1;
  curl_easy_getinfo(transfer_->easy, CURLINFO_CONTENT_LENGTH_DOWNLOAD_T, &length);
  return length;
}

void HttpStream::Abort() {
  // The flag has to be set before the wakeup; otherwise the woken thread could miss it and wait
  // again.
  transfer_->aborted = true;
  curl_multi_wakeup(transfer_->multi);
}

// ---- WebRequest: small files

namespace {
struct Network {
  WorkerPool workers{4};  // they mostly wait
  // This body runs before `workers` is destroyed, so transfers still under way give up by then.
  ~Network() { programEnds = true; }
};
WorkerPool& Workers() {
  static Network network;
  return network.workers;
}
}  // namespace

Ref<WebRequest> WebRequest::Get(std::string address, WebLimits limits) {
  Ref<WebRequest> request = New<WebRequest>();
  request->address_ = std::move(address);
  request->limits_ = limits;
  // The captured reference keeps the request alive until Fetch is through, even if the caller
  // drops its own.
  Workers().Run([request] { request->Fetch(); });
  return request;
}
Ref<WebRequest> WebRequest::Post(
    std::string address, std::string body, std::vector<std::string> headers, WebLimits limits) {
  Ref<WebRequest> request = New<WebRequest>();
  request->address_ = std::move(address);
  request->limits_ = limits;
  request->body_ = std::move(body);
  request->headers_ = std::move(headers);
  Workers().Run([request] { request->Fetch(); });
  return request;
}

void WebRequest::Fetch() {
  try {
    if (address_.starts_with("file://") && !body_) {
      text_ = Files::Read(address_.substr(7));
    } else {
      HttpStream stream(address_);
      if (body_) stream.Post(std::move(*body_), headers_);
      stream.Open();
      // The time limit starts once the answer has begun. Connecting and sending are bounded by the
      // patience of the stream alone.
      const auto begun = Clock::now();
      char buffer[16384];
      while (size_t count = stream.Read(buffer, sizeof buffer)) {
        text_.append(buffer, count);
        if (text_.size() > limits_.bytes) throw HttpError("the answer is too large");
        if (Clock::now() - begun > std::chrono::duration<double>(limits_.seconds))
          throw HttpError("the answer takes too long");
      }
    }
  } catch (const std::exception& error) {
    // A failed request shows no partial text. Failed() goes by the error text alone.
    text_.clear();
    error_ = error.what();
  }
  // Has to come last: whoever sees this flag set may read the text and the error without a lock.
  done_ = true;
}
