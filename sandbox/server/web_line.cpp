#include "sandbox/server/web_line.h"

#include <algorithm>

#include "base/log.h"
#include "base/text.h"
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

std::string WebLine::Keep(std::string sound) {
  const std::string name = "/voices/" + NewSecret() + ".ogg";
  if (voices_.recordings.size() >= MostRecordings) voices_.recordings.pop_front();
  voices_.recordings.push_back({name, std::move(sound)});
  return Format("http://127.0.0.1:{0}", {voices_.port}) + name;
}

void WebLine::OnReceived(std::span<const uint8_t> bytes) {
  received_.append(bytes.begin(), bytes.end());
  const size_t end = received_.find("\r\n\r\n");
  if (end == received_.npos) {
    if (received_.size() > LongestHead) Disconnect();
    return;
  }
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
  auto posts = [&](std::string_view path, std::string_view kind) {
    return words.size() == 3 && words[0] == "POST" && words[1] == path &&
        head.find(Format("\r\ncontent-type: {0}\r", {kind})) != head.npos;
  };
  const bool isVoice = posts("/voices", "audio/ogg");
  if (!isVoice && !posts("/orders", "application/json")) return Answer("400 Bad Request");
  if (size == 0 || size > LargestRecording) return Answer("413 Content Too Large");
  if (received_.size() < end + 4 + size) return;
  const std::string content = received_.substr(end + 4, size);
  if (isVoice) Answer("200 OK", Keep(content));
  else {
    std::string status = "500 Internal Server Error";
    Guarded([&] {
      if (!CreditOrder(world_, content) && !IsPaid(world_, content)) status = "404 Not Found";
      // After "200 OK", the channel doesn't report the payment again.
      else status = world_.saveNow() ? "200 OK" : "503 Service Unavailable";
    });
    Answer(status);
  }
}

}  // namespace sandbox
