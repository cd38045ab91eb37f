// Files from the update server: archives, the bundles in them, tables and documents, the lists of servers and patches.
#include <unistd.h>

#include <filesystem>
#include <fstream>

#include "core/config/document.h"
#include "core/helpers/json_records.h"
#include "core/update/client_config.h"
#include "core/update/patch_list.h"
#include "fuzz/fuzz.h"
#include "login/servers/server_list.h"
#include "platform/assets/bundle_file.h"
#include "platform/device/zip.h"
#include "platform/scene/template.h"

namespace {
// A sample row with a number, a text and a list, so that the targets below read these three kinds
// of field.
struct Entry {
  FIELD(int, id);
  FIELD(std::string, name);
  FIELD(std::vector<int>, places);
};
const std::vector<Entry> entries{
    {.id = 1, .name = "Willow Ford", .places = {1, 300, -70000}}, {.id = 2, .name = "风雪"}};

// Reads the same bytes four times: as rows and as scene nodes, each in both encodings. Every read
// has its own Try, because one that refuses the input would otherwise keep the next from running.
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
    // A node within a node, so that damaged copies also reach the reading of children.
    Write(nodes, std::vector{NodeData{.Name = "village", .Children = {NodeData{.Name = "well"}}}});
    seeds.push_back(BytesOf(rows.data));
    seeds.push_back(BytesOf(nodes.data));
  }
  return seeds;
});

const FuzzTarget json("json", [](std::span<const uint8_t> input) {
  Try([&] { ListFromJson<ServerListCfg>(TextOf(input)); });
  Try([&] { FromJson<ClientConfig>(TextOf(input)); });
}, [] {
  const ServerListCfg server{
      .sid = "7", .sname = "Willow Ford", .s_ip = "127.0.0.1", .s_port = "7700", .open_status = "1"};
  // The second server has a number for sid and an object for sname, where the first has texts.
  // Damage thus also starts from fields of an unexpected type.
  return std::vector<Bytes>{BytesOf("[" + ToJson(server) + R"(,{"sid": 7, "sname": {"a": [1]}}])"),
      BytesOf(R"({"small_client": "1", "patch_version": 12, "app_version": "1.0.3", "min_app_version": "1.0"})")};
});

const FuzzTarget document("document", [](std::span<const uint8_t> input) {
  Document read;
  int rows = 0;
  // Rows are read only from a document that parses, so input that isn't well-formed ends here.
  if (read.xml.load_buffer(input.data(), input.size()))
    Try([&] { ReadRows(rowClass<Entry>, read, [&](void*) { ++rows; }); });
}, [] {
  return std::vector<Bytes>{
      BytesOf("<?xml version=\"1.0\"?><Table><Row id=\"1\" name=\"Willow &amp; Ford\" places=\"1,2;-3\"/><Row/><!-- "
              "风雪 --></Table>")};
});

// Without a parsed list there is nothing to ask, so a refusal by ParseRequestInfo skips the rest.
// The inner Try is for each version: if the question for 0 fails, the one for 3 is still asked.
const FuzzTarget patches("patches", [](std::span<const uint8_t> input) {
  Try([&] {
    const RequestInfo info = ParseRequestInfo(TextOf(input));
    for (int version : {0, 3}) Try([&] { info.Needed(version); });
    IsHigherVersion(info.appversion, "1.0.3");
  });
}, [] {
  return std::vector<Bytes>{BytesOf(
      "<patches appVersion=\"1.0\" maxVersion=\"5\"><file name=\"0-5.zip\" crc=\"1\" size=\"9\"/>"
      "<file name=\"4.zip\" crc=\"123\" size=\"456\"/><file name=\"5.zip\" crc=\"123\" size=\"456\"/></patches>")};
});

// Saves the input, for readers that need a file.
class OwnFile {
 public:
  // Only chooses the path and writes nothing, for seeds whose writer makes the file itself.
  OwnFile() = default;
  explicit OwnFile(std::span<const uint8_t> input) {
    std::ofstream(path, std::ios::binary)
        .write(reinterpret_cast<const char*>(input.data()), std::streamsize(input.size()));
  }
  // Also runs when a reader has thrown, so inputs don't pile up in the temporary folder.
  ~OwnFile() { unlink(path.c_str()); }
  Bytes Read() const {
    std::ifstream in(path, std::ios::binary);
    return {std::istreambuf_iterator<char>(in), {}};
  }
  // The process number keeps fuzzers that run side by side apart. Within one process the path is
  // the same each time, so only one OwnFile may exist at a time.
  const std::string path = std::filesystem::temp_directory_path() / ("fuzzed_" + std::to_string(getpid()));
};

const FuzzTarget bundle("bundle", [](std::span<const uint8_t> input) {
  const OwnFile file(input);
  Try([&] {
    const BundleFile read(file.path);
    // An entry that can't be read doesn't stop the others, but a failure in opening the file or
    // listing its entries ends the whole read.
    for (const BundleEntry& entry : read.Entries()) Try([&] { read.Read(entry); });
  });
}, [] {
  const std::vector<PackedAsset> assets{
      {"notes", "TextAsset", "the ferry runs again"}, {"long", "TextAsset", std::string(500, 'a')}};
  const OwnFile file;
  BundleFile::Write(file.path, assets);
  return std::vector<Bytes>{file.Read()};
});

const FuzzTarget archive("archive", [](std::span<const uint8_t> input) {
  const OwnFile file(input);
  Try([&] {
    // A failure in Next ends the loop, since there is no entry to go on from. A failure in ReadAll
    // costs only that entry.
    for (ZipReader read(file.path); read.Next();)
      Try([&] {
        // Entries that claim 1 MiB (1048576 bytes) or more are passed over, because a damaged size
        // could otherwise cost much time and memory.
        if (read.Entry().size < 1 << 20) read.ReadAll();
      });
  });
}, [] {
  const OwnFile file;
  ZipWriter write(file.path);
  // A folder, a longer text and a stored entry, so that damage starts from different kinds of
  // entries.
  write.Add("ui/", "");
  write.Add("ui/notes.bundle", std::string(500, 'a'));
  write.Add("news.txt", "the ferry runs again", ZipWriter::Pack::Store);
  write.Finish();
  return std::vector<Bytes>{file.Read()};
});
}  // namespace
