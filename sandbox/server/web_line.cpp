/*
 * Serves one HTTP request on each connection: it keeps or returns a voice recording, or credits a
 * paid order. OnReceived runs again for each piece that arrives and returns early until the head,
 * and for a POST the body, is complete. Voices holds the recordings in memory and, if the world
 * has a folder, also as files, which Restore reads back.
 */
#include "sandbox/server/web_line.h"

#include <algorithm>

#include "base/log.h"
#include "base/text.h"
#include "platform/device/files.h"
#include "platform/device/secret.h"
#include "sandbox/answers/shop/orders.h"
#include "sandbox/world/world.h"

namespace sandbox {

static constexpr size_t LongestHead = 8192, LargestRecording = 1 << 20, MostRecordings = 200;

void WebLine::Answer(const std::string& status, const std::string& body) {
  const std::string answer = "HTTP/1.1 " + status +
      "\r\nConnection: close\r\nContent-Length: " + std::to_string(body.size()) + "\r\n\r\n" + body;
  SendBytes({answer.begin(), answer.end()}, 0);
  Disconnect();
}

static constexpr std::string_view VoicesFolder = "/voices/";

void Voices::Restore(const std::string& folder) {
  // Set even if there are no recordings yet, because Add saves new ones under it.
  data = folder;
  const std::string voices = folder + std::string(VoicesFolder);
  if (!Files::FolderExists(voices)) return;
  for (const std::string& file : Files::List(voices))
    Guarded([&] { recordings.push_back({std::string(VoicesFolder) + file, Files::Read(voices + file)}); });
}
const std::string& Voices::Add(std::string sound) {
  constexpr int64_t first = 1'000'000'000;  // all numbers have as many digits, so that the files are in order
  // The 10 digits after "/voices/" are the number of the latest recording: after 1000000007 comes
  // 1000000008. This needs the latest one at the back, in the order that Restore has filled in.
  const int64_t number =
      recordings.empty() ? first : ParseLong(recordings.back().name.substr(VoicesFolder.size(), 10)) + 1;
  if (recordings.size() >= MostRecordings) {
    // The file goes before the entry, whose name is needed to find it.
    if (!data.empty()) Guarded([&] { Files::Delete(data + recordings.front().name); });
    recordings.pop_front();
  }
  recordings.push_back({Format("{0}{1}_{2}.ogg", {VoicesFolder, number, NewSecret()}), std::move(sound)});
  // Stays valid when more recordings are added, until this one is removed as the oldest.
  const Recording& latest = recordings.back();
  // If somebody has deleted the folder to begin a new world, it stays deleted.
  if (Files::FolderExists(data)) Guarded([&] { Files::Write(data + latest.name, latest.sound, Files::Access::Owner); });
  return latest.name;
}

void WebLine::OnReceived(std::span<const uint8_t> bytes) {
  received_.append(bytes.begin(), bytes.end());
  const size_t end = received_.find("\r\n\r\n");
  if (end == received_.npos) {
    if (received_.size() > LongestHead) Disconnect();
    return;
  }
  // Includes the line break after the last header, so that a search for a value and its '\r' finds
  // that header, too. The path is taken from received_ instead, because its case matters.
  const std::string head = LowerCase(received_.substr(0, end + 2));
  const auto words = Split(std::string_view(received_).substr(0, received_.find("\r\n")), ' ');
  if (words.size() == 3 && words[0] == "GET") {
    auto found = std::ranges::find(voices_.recordings, words[1], &Voices::Recording::name);
    return found == voices_.recordings.end() ? Answer("404 Not Found") : Answer("200 OK", found->sound);
  }
  constexpr std::string_view length = "\r\ncontent-length: ";
  const size_t at = head.find(length),
               size = at == head.npos
      ? 0
      : size_t(std::max(0, ParseInt(head.substr(at + length.size(), head.find('\r', at + 2) - at - length.size()))));
  // The type must be the whole value, in lower case like `head`: "audio/ogg; codecs=opus" doesn't
  // match "audio/ogg".
  auto posts = [&](std::string_view path, std::string_view kind) {
    return words.size() == 3 && words[0] == "POST" && words[1] == path &&
        head.find(Format("\r\ncontent-type: {0}\r", {kind})) != head.npos;
  };
  const bool isVoice = posts("/voices", "audio/ogg");
  if (!isVoice && !posts("/orders", "application/json")) return Answer("400 Bad Request");
  // Checked before the body is awaited, so that a request which is too large is refused as soon as
  // its head is there. A missing length counts as 0.
  if (size == 0 || size > LargestRecording) return Answer("413 Content Too Large");
  if (received_.size() < end + 4 + size) return;
  const std::string content = received_.substr(end + 4, size);
  if (isVoice) Answer("200 OK", Format("http://127.0.0.1:{0}", {voices_.port}) + voices_.Add(content));
  else {
    // Remains the answer if an exception ends the block below early.
    std::string status = "500 Internal Server Error";
    // An order that can't be credited but is paid already isn't an error: it is saved again and
    // gets "200 OK". So a report that was answered with 503 can simply be repeated.
    Guarded([&] {
      if (!CreditOrder(world_, content) && !IsPaid(world_, content)) status = "404 Not Found";
      // After "200 OK", the channel doesn't report the payment again.
      else status = world_.saveNow() ? "200 OK" : "503 Service Unavailable";
    });
    Answer(status);
  }
}

}  // namespace sandbox
