/*
 * Answers one HTTP request on a connection, with recordings that are kept in memory. OnReceived
 * collects bytes until the head is complete, serves a GET at once, and for a POST waits until the
 * whole body is there. Each answer ends the connection, so received_ never has to be cleared for a
 * next request.
 */
#include "sandbox/server/voice_line.h"

#include <algorithm>
#include <random>

#include "base/text.h"

namespace sandbox {

static constexpr size_t LongestHead = 8192, LargestRecording = 1 << 20, MostRecordings = 200;

void VoiceLine::Answer(const std::string& status, const std::string& body) {
  const std::string answer = "HTTP/1.1 " + status + "\r\nConnection: close\r\nContent-Length: " + std::to_string(body.size()) + "\r\n\r\n" + body;
  SendBytes({answer.begin(), answer.end()}, 0);
  Disconnect();
}

std::string VoiceLine::Keep(std::string sound) {
  std::random_device chance;
  std::string name = "/voices/";
  // Four random numbers make the name, in the form "/voices/11_22_33_44.ogg".
  for (int i = 0; i < 4; ++i) name += std::to_string(chance()) + (i < 3 ? "_" : ".ogg");
  if (voices_.recordings.size() >= MostRecordings) voices_.recordings.pop_front();
  voices_.recordings.push_back({name, std::move(sound)});
  return Format("http://127.0.0.1:{0}", {voices_.port}) + name;
}

void VoiceLine::OnReceived(std::span<const uint8_t> bytes) {
  received_.append(bytes.begin(), bytes.end());
  const size_t end = received_.find("\r\n\r\n");
  if (end == received_.npos) return received_.size() > LongestHead ? Disconnect() : void();
  const std::string head = LowerCase(received_.substr(0, end + 2));
  const auto words = Split(std::string_view(received_).substr(0, received_.find("\r\n")), ' ');
  if (words.size() == 3 && words[0] == "GET") {
    auto found = std::ranges::find(voices_.recordings, words[1], &Voices::Recording::name);
    return found == voices_.recordings.end() ? Answer("404 Not Found") : Answer("200 OK", found->sound);
  }
  constexpr std::string_view length = "\r\ncontent-length: ";
  // `at` is the line break before the header, so the search for the end of the value begins two
  // characters later, and the digits start after the 18 characters of `length`. A missing or
  // negative length becomes 0, which is refused below.
  const size_t at = head.find(length), size = at == head.npos ? 0 : size_t(std::max(0, ParseInt(head.substr(at + length.size(), head.find('\r', at + 2) - at - length.size()))));
  if (words.size() != 3 || words[0] != "POST" || words[1] != "/voices" || head.find("\r\ncontent-type: audio/ogg\r") == head.npos) return Answer("400 Bad Request");
  if (size == 0 || size > LargestRecording) return Answer("413 Content Too Large");
  if (received_.size() >= end + 4 + size) Answer("200 OK", Keep(received_.substr(end + 4, size)));
}

}  // namespace sandbox
