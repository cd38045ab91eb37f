#include "sandbox/update/publish.h"

#include <algorithm>
#include <filesystem>
#include <map>
#include <nlohmann/json.hpp>

#include "core/update/patch_list.h"
#include "platform/device/files.h"
#include "platform/device/zip.h"

namespace fs = std::filesystem;
using Json = nlohmann::ordered_json;

static int64_t ChecksumOf(const std::string& path) {
  Crc32 crc;
  FileReader file(path);
  std::string block(1024 * 1024, 0);
  while (size_t count = file.Read(block.data(), block.size())) crc.Add({block.data(), count});
  return crc.Value();
}

static Json ReadJson(const std::string& path) {
  return Files::Exists(path) ? Json::parse(Files::Read(path)) : Json::object();
}

static void Archive(const std::string& archive, const std::string& content, const std::vector<std::string>& names,
    ZipWriter::Pack pack = ZipWriter::Pack::Deflate) {
  ZipWriter out(archive);
  for (const std::string& name : names) out.AddFile(name, content + "/" + name, pack);
  out.Finish();
}

// Returns the checksums of archives that were published before, so that they needn't be read again.
static std::map<std::string, int64_t> KnownArchives(const std::string& list) {
  std::map<std::string, int64_t> known;
  try {
    for (const RequestFileInfo& file : ParseRequestInfo(Files::Read(list)).filelist) known[file.name] = file.crc;
  } catch (const std::exception&) {}  // nothing was published yet, or the list is damaged
  return known;
}

int PublishPatch(const std::string& content, const std::string& folder) {
  const std::string patches = folder + "/patches", known = folder + "/published.json",
                    configFile = folder + "/clientConfig.json";
  Json before = ReadJson(known), now = Json::object();
  std::vector<std::string> all, changed;
  for (auto& entry : fs::recursive_directory_iterator(content))
    if (entry.is_regular_file()) all.push_back(fs::relative(entry.path(), content).string());
  std::ranges::sort(all);
  for (const std::string& name : all) {
    now[name] = ChecksumOf(content + "/" + name);
    if (before.value(name, int64_t(-1)) != now[name]) changed.push_back(name);
  }
  Json config = ReadJson(configFile);
  const int last = config.value("pack_version", 0);
  if (changed.empty()) return last;

  const int version = last + 1;
  Files::MakeFolders(patches);
  std::map<std::string, int64_t> checksums = KnownArchives(patches + "/Patches.xml");
  const std::string step = std::to_string(version) + ".zip", whole = "0-" + step;
  Archive(patches + "/" + step, content, changed);
  // Not compressed again, because bundles are compressed already.
  Archive(patches + "/" + whole, content, all, ZipWriter::Pack::Store);
  for (const std::string& name : {step, whole}) checksums[name] = ChecksumOf(patches + "/" + name);

  // A small installation completes itself with this archive.
  Files::Write(patches + "/SubAssets.json",
      Json{{"name", whole}, {"crc", checksums[whole]}, {"size", Files::Length(patches + "/" + whole)}}.dump());

  std::string list = "<patches appVersion=\"1.0\" maxVersion=\"" + std::to_string(version) + "\">\n";
  for (const std::string& name : Files::List(patches))
    if (name.ends_with(".zip") && (name == whole || !name.starts_with("0-"))) {
      if (!checksums.contains(name)) checksums[name] = ChecksumOf(patches + "/" + name);
      list += "  <file name=\"" + name + "\" crc=\"" + std::to_string(checksums[name]) + "\" size=\"" +
          std::to_string(Files::Length(patches + "/" + name)) + "\"/>\n";
    }
  Files::Write(patches + "/Patches.xml", list + "</patches>\n");

  // The version is written after everything that belongs to it. If something fails before that, the next start
  // publishes the same patch again.
  config["pack_version"] = config["patch_version"] = version;
  if (!config.contains("min_app_version")) config["min_app_version"] = "1.0";
  if (!config.contains("server_list_version")) config["server_list_version"] = 0;
  Files::Write(configFile, config.dump(2));
  Files::Write(known, now.dump(1));
  // Clients may still fetch the last whole archive, but not the one before it.
  Files::Delete(patches + "/0-" + std::to_string(last - 1) + ".zip");
  return version;
}
