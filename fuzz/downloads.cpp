// What else comes from outside: the files of a downloaded bundle, their tables and nodes, lists in JSON such as that of
// the servers, and texts that other players have written.
#include <unistd.h>

#include <fstream>

#include "core/helpers/json_records.h"
#include "fuzz/fuzz.h"
#include "platform/assets/bundle_file.h"
#include "platform/scene/template.h"
#include "platform/text/markup.h"

namespace {
struct Entry {
  FIELD(int, id);
  FIELD(std::string, name);
  FIELD(std::vector<int>, places);
};
const std::vector<Entry> entries{{.id = 1, .name = "Willow Ford", .places = {1, 300, -70000}}, {.id = 2, .name = "风雪"}};

struct Listed {
  FIELD(int, id);
  FIELD(std::string, name);
};

std::string_view TextOf(std::span<const uint8_t> input) { return {reinterpret_cast<const char*>(input.data()), input.size()}; }
Bytes BytesOf(std::string_view text) { return {text.begin(), text.end()}; }

// Whatever is wrong with it is told by an exception.
template <class Step> void Try(Step step) {
  try {
    step();
  } catch (const std::runtime_error&) {
  }
}

const FuzzTarget table("table", [](std::span<const uint8_t> input) {
  for (Encoding encoding : {Encoding::MessagePack, Encoding::Plain}) {
    Try([&] {
      std::vector<Entry> read;
      MsgReader in(TextOf(input), encoding);
      Read(in, read);
    });
    Try([&] {
      std::vector<NodeData> nodes;
      MsgReader in(TextOf(input), encoding);
      Read(in, nodes);
    });
  }
}, [] {
  std::vector<Bytes> seeds;
  for (Encoding encoding : {Encoding::MessagePack, Encoding::Plain}) {
    MsgWriter rows(encoding), nodes(encoding);
    Write(rows, entries);
    Write(nodes, std::vector{NodeData{.Name = "village", .Children = {NodeData{.Name = "well"}}}});
    seeds.push_back(BytesOf(rows.data)), seeds.push_back(BytesOf(nodes.data));
  }
  return seeds;
});

const FuzzTarget json("json", [](std::span<const uint8_t> input) { Try([&] { ListFromJson<Listed>(TextOf(input)); }); }, [] {
  const Listed listed{.id = 1, .name = "Willow Ford"};
  return std::vector<Bytes>{BytesOf("[" + ToJson(listed) + R"(,{"id": "7", "name": {"a": [1]}}])")};
});

const FuzzTarget markup("markup", [](std::span<const uint8_t> input) {
  MarkedText marked;
  ReadMarkup(TextOf(input), true, marked);
  for (const Letter& letter : marked.letters) Expect(size_t(letter.style) < marked.styles.size());
  WithoutMarkup(TextOf(input));
}, [] {
  return std::vector<Bytes>{BytesOf("<color=#A83325>Li</color> says <b><size=40>今晚</size></b>"),
                     BytesOf("<quad material=2 size=32 x=0.1 y=0.1 width=1 height=1/> <i>well</i> <color=red>7 < 9</color>")};
});

std::string OwnFile() { return "/tmp/fuzzed_" + std::to_string(getpid()) + ".bundle"; }
const FuzzTarget bundle("bundle", [](std::span<const uint8_t> input) {
  const std::string path = OwnFile();
  std::ofstream(path, std::ios::binary).write(reinterpret_cast<const char*>(input.data()), std::streamsize(input.size()));
  Try([&] {
    const BundleFile file(path);
    for (const BundleEntry& entry : file.Entries()) Try([&] { file.Read(entry); });
  });
  unlink(path.c_str());
}, [] {
  const std::vector<PackedAsset> assets{{"notes", "TextAsset", "the ferry runs again"}, {"long", "TextAsset", std::string(500, 'a')}};
  BundleFile::Write(OwnFile(), assets);
  std::ifstream in(OwnFile(), std::ios::binary);
  Bytes bytes{std::istreambuf_iterator<char>(in), {}};
  unlink(OwnFile().c_str());
  return std::vector<Bytes>{bytes};
});
}  // namespace
