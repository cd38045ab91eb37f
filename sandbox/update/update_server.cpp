/*
 * A small HTTP server on the loopback address that sends files from a folder, whole or from a
 * given byte on. One thread accepts connections and gives each a Talk with its own thread, which
 * reads a request, answers it and marks itself as ended. Just the accepting thread changes talks_
 * while the server runs, and the destructor waits for it before it touches the list. The counters
 * in `faults` make transfers of archives fail on purpose.
 */
#include "sandbox/update/update_server.h"

#include <arpa/inet.h>
#include <sys/socket.h>
#include <unistd.h>

#include <algorithm>
#include <stdexcept>

#include "base/log.h"
#include "base/text.h"
#include "platform/device/files.h"

UpdateServer::UpdateServer(std::string folder, int port)
    : folder_(std::move(folder)),
      socket_(socket(AF_INET, SOCK_STREAM | SOCK_CLOEXEC, 0)) {
  const int yes = 1;
  setsockopt(socket_, SOL_SOCKET, SO_REUSEADDR, &yes, sizeof yes);
  sockaddr_in place{
      .sin_family = AF_INET, .sin_port = htons(uint16_t(port)), .sin_addr = {htonl(INADDR_LOOPBACK)}, .sin_zero = {}};
  socklen_t size = sizeof place;
  auto* address = reinterpret_cast<sockaddr*>(&place);
  // With port 0 the system chooses a free port, and getsockname puts it into `place`.
  if (bind(socket_, address, size) || listen(socket_, 16) || getsockname(socket_, address, &size)) {
    // The destructor doesn't run when a constructor throws.
    close(socket_);
    throw std::runtime_error("the update server finds no place at port " + std::to_string(port));
  }
  port_ = ntohs(place.sin_port);
  accepting_ = std::thread([this] { Accept(); });
}

UpdateServer::~UpdateServer() {
  // Set before the shutdown, which wakes accept4 with an error; the loop in Accept then sees that
  // it should end.
  ends_ = true;
  shutdown(socket_, SHUT_RDWR);
  accepting_.join();
  for (Talk& talk : talks_) {
    // Wakes a thread that waits in recv or send. The socket is closed after the join, so that its
    // number can't be given to another connection while the thread still uses it.
    shutdown(talk.socket, SHUT_RDWR);
    talk.thread.join();
    close(talk.socket);
  }
  close(socket_);
}

void UpdateServer::Accept() {
  while (!ends_) {
    for (auto talk = talks_.begin(); talk != talks_.end();) {
      // Moves on before the element may be erased.
      const auto each = talk++;
      if (!each->ended) continue;
      each->thread.join();
      close(each->socket);
      talks_.erase(each);
    }
    const int client = accept4(socket_, nullptr, nullptr, SOCK_CLOEXEC);
    if (client < 0) {  // perhaps too many connections are open; accept more once others have ended
      std::this_thread::sleep_for(std::chrono::milliseconds(10));
      continue;
    }
    // Limits each wait for data, so a silent client doesn't hold its thread for good.
    const timeval longest{.tv_sec = patience, .tv_usec = 0};
    setsockopt(client, SOL_SOCKET, SO_RCVTIMEO, &longest, sizeof longest);
    Talk& talk = talks_.emplace_back();
    talk.socket = client;
    const auto answer = [this, &talk] {
      std::string request;
      char part[4096];
      // Ends at the empty line after the headers, at 65536 bytes, or when the client closes or is
      // silent for too long. Answer gets whatever has arrived.
      for (ssize_t count; request.find("\r\n\r\n") == request.npos && request.size() < 65536 &&
          (count = recv(talk.socket, part, sizeof part, 0)) > 0;)
        request.append(part, size_t(count));
      Guarded([&] { Answer(talk.socket, request); });
      shutdown(talk.socket, SHUT_RDWR);
      // Must come last: from here on, the accepting thread may join this one and erase the Talk.
      talk.ended = true;
    };
    try {
      talk.thread = std::thread(answer);
    } catch (const std::system_error& error) {  // no more threads can be made
      LogException(error.what());
      close(client);
      // A Talk without a thread can't stay in the list, because joining it would throw.
      talks_.pop_back();
    }
  }
}

static bool Send(int socket, std::string_view data) {
  while (!data.empty()) {
    // May take just a part of the data, so the loop sends the rest. Without MSG_NOSIGNAL, a client
    // that has gone away would end the process with SIGPIPE.
    const ssize_t count = send(socket, data.data(), data.size(), MSG_NOSIGNAL);
    if (count <= 0) return false;
    data.remove_prefix(size_t(count));
  }
  return true;
}

// `request` is like "GET /patches/3.zip?123 HTTP/1.1", perhaps with a line "Range: bytes=1000-".
void UpdateServer::Answer(int socket, const std::string& request) {
  ++requests;
  auto words = Split(std::string_view(request).substr(0, request.find("\r\n")), ' ');
  if (words.size() != 3 || words[0] != "GET") {
    Send(socket, "HTTP/1.1 400 Bad Request\r\nContent-Length: 0\r\n\r\n");
    return;
  }
  std::string name(words[1].substr(0, words[1].find('?')));
  // If there are just slashes, this erases everything, and the default file is sent.
  name.erase(0, name.find_first_not_of('/'));
  if (name.empty()) name = "announcements.xml";
  const std::string path = Files::Inside(folder_, name);
  if (!Files::Exists(path)) {
    Send(socket, "HTTP/1.1 404 Not Found\r\nContent-Length: 0\r\n\r\n");
    return;
  }
  const std::string lower = LowerCase(request);
  const size_t range = lower.find("\r\nrange: bytes=");
  // The number starts after the 15 characters of the search text: "bytes=1000-" gives 1000.
  // "bytes=-500" gives a negative number, so the whole file is sent.
  const int64_t from =
      range == lower.npos || faults.ignoresRanges ? 0 : std::max(0ll, std::atoll(lower.c_str() + range + 15));
  SendFile(socket, path, from);
}

void UpdateServer::SendFile(int socket, const std::string& path, int64_t from) {
  const int64_t size = Files::Length(path);
  // An empty file asked for from the start is still answered with 200 and length 0.
  if (from > 0 && from >= size) {
    Send(socket,
        Format(
            "HTTP/1.1 416 Range Not Satisfiable\r\nContent-Range: bytes */{0}\r\nContent-Length: 0\r\n\r\n", {size}));
    return;
  }
  std::string head = from > 0
      ? Format("HTTP/1.1 206 Partial Content\r\nContent-Range: bytes {0}-{1}/{2}\r\n", {from, size - 1, size})
      : "HTTP/1.1 200 OK\r\n";
  if (!Send(socket, head + "Connection: close\r\nContent-Length: " + std::to_string(size - from) + "\r\n\r\n")) return;

  const bool archive = path.ends_with(".zip");
  const bool damage = archive && faults.damages > 0 && faults.damages-- > 0;
  int64_t end = size;
  // A cut is used up only if it really shortens this transfer. The head has already promised the
  // full length, so the client can notice that bytes are missing.
  if (archive && faults.cutAfter > 0 && size - from > faults.cutAfter && faults.cuts > 0 && faults.cuts-- > 0)
    end = from + faults.cutAfter;
  FileReader file(path);
  std::string block(64 * 1024, 0);
  for (int64_t at = 0; at < end;) {
    const int64_t count = int64_t(file.Read(block.data(), block.size()));
    // The file has become shorter since its length was taken; without this the loop would never
    // end.
    if (count == 0) return;
    // The part of this block to send. From byte 100000, the first block of 65536 is skipped, as
    // `first` is past `last`; in the second, `first` is 34464.
    const int64_t first = std::max<int64_t>(from - at, 0), last = std::min(count, end - at);
    // Flips one bit of the first byte that is sent, so the length stays right but the checksum
    // doesn't.
    if (damage && from >= at && first < last) block[size_t(first)] ^= 1;
    if (first < last && !Send(socket, std::string_view(block).substr(size_t(first), size_t(last - first)))) return;
    sent += std::max<int64_t>(last - first, 0);
    at += count;
  }
}
