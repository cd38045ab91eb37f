#include <arpa/inet.h>
#include <gtest/gtest.h>
#include <sys/resource.h>
#include <sys/socket.h>
#include <unistd.h>

#include <csignal>
#include <filesystem>
#include <nlohmann/json.hpp>
#include <random>
#include <thread>

#include "core/assets/asset_load_manager.h"
#include "core/panels.h"
#include "core/update/download_manager.h"
#include "core/update/game_updater.h"
#include "core/update/http_request_manager.h"
#include "platform/assets/bundle_file.h"
#include "platform/assets/kinds.h"
#include "platform/device/files.h"
#include "platform/device/folders.h"
#include "platform/device/host_bridge.h"
#include "platform/device/zip.h"
#include "sandbox/update/publish.h"
#include "sandbox/update/update_server.h"
#include "tests/until.h"

namespace fs = std::filesystem;

// A new installation with only the packaged files, and the real update server with a patch for it.
struct Updates : testing::Test {
  const std::string folder = fs::path(testing::TempDir()) /
      ("updates" + std::to_string(getuid()) + std::to_string(std::hash<std::string>()(fs::current_path())));
  const std::string content = folder + "/content", site = folder + "/site", files = folder + "/data/files";
  std::optional<UpdateServer> server;
  std::string appVersion = "1.0";
  Ref<Node> launcher;
  Ref<UpdaterPanels> panels;
  std::string read;  // all texts that the player has seen

  Updates() {
    fs::remove_all(folder);
    Put("village.bundle", Noise(1'000'000));
    Put("deep/well.bundle", "water");
    PutList({{"deep/well.bundle"}, {"village.bundle"}});
    PublishPatch(content, site);
    Files::Write(site + "/server_list.json", "[]");
    Files::Write(folder + "/packaged/server_list.json", "[\"packaged\"]");
    std::vector<PackedAsset> texts{
        {"GameUpdaterConfig", "TextAsset", Files::Read("content/documents/resources.bundle/GameUpdaterConfig.json")}};
    BundleFile::Write(folder + "/packaged/resources.bundle", texts);
    Folders::SetPackaged(folder + "/packaged");
    Folders::SetData(folder + "/data");
    Files::Write(folder + "/packaged/clientConfig.json", Files::Read("content/packaged/clientConfig.json"));
    server.emplace(site);
  }
  ~Updates() override {
    Scene::Stop();
    std::error_code stillWriting;  // a download that was stopped may have just deleted its file
    fs::remove_all(folder, stillWriting);
  }

  static std::string Noise(size_t size) {
    std::mt19937 random(7);
    std::string text(size, 0);
    for (char& c : text) c = char(random());
    return text;
  }
  void Put(const std::string& name, std::string_view text) { Files::Write(content + "/" + name, text); }
  void PutList(const std::vector<AssetManifest::Entry>& bundles) {
    MsgWriter list;
    Write(list, bundles);
    BundleFile::Write(
        content + "/Windows", std::vector<PackedAsset>{{"AssetBundleManifest", "AssetManifest", list.data}});
  }
  std::string Installed(const std::string& name) {
    const std::string path = files + "/Windows/" + name;
    return Files::Exists(path) ? Files::Read(path) : "none";
  }
  nlohmann::ordered_json Saved() { return nlohmann::ordered_json::parse(Files::Read(files + "/clientConfig.json")); }

  Ref<Text> View(Ref<Node>& view, const char* name) {
    view = Scene::AddRect(name, panels->node);
    view->SetActive(false);
    return view->Add<Text>();
  }
  void Begin() {
    Scene::Stop();
    GameInfoManager::Override("use_update", server ? "1" : "0");
    if (server) GameInfoManager::Override("update_server", server->Address());
    read.clear();
    launcher = Scene::Add("launcher");
    launcher->SetActive(false);
    panels = Scene::AddRect("views", nullptr)->Add<UpdaterPanels>();
    panels->msglabel = View(panels->msglabelPanel, "label");
    panels->msgboxlabel = View(panels->msgboxPanel, "question");
    panels->progressMsgLabel = View(panels->progressPanel, "progress");
    panels->errorlabel = View(panels->errorboxPanel, "error");
    Ref<Node> node = Scene::Add("updater");
    node->SetActive(false);
    Ref<GameUpdater> updater = node->Add<GameUpdater>();
    updater->gameLauncher = launcher;
    updater->updaterPanels = panels;
    updater->version = appVersion;
    node->SetActive(true);
    HttpRequestManager::Instance()->rules.pauseMilliseconds = 5;
  }
  // Runs one frame, and answers every question with "OK". Returns false when the update has ended.
  bool Step() {
    Scene::Frame(0.02);
    std::this_thread::sleep_for(std::chrono::milliseconds(1));
    for (auto& view : panels->node->Children())
      if (std::string text = view->Get<Text>()->text; view->IsActive() && !read.ends_with(text)) read += "\n" + text;
    if (panels->msgboxPanel->IsActive()) FindHandler<>(panels, "OkCallback")();
    return !launcher->IsActive() && !panels->errorboxPanel->IsActive();
  }
  std::string Update() {
    Begin();
    Comes([&] { return !Step(); }, [] {}, 0);
    return launcher->IsActive() ? "started" : panels->errorlabel->text.Get();
  }
  bool IsWhole() { return Installed("village.bundle") == Noise(1'000'000) && Installed("deep/well.bundle") == "water"; }
};

TEST_F(Updates, BringAnInstallationUpToDateStepByStep) {
  EXPECT_EQ(Update(), "started");
  EXPECT_TRUE(IsWhole());
  EXPECT_NE(read.find("An update is ready (0M/0.95M). Download it now?"), read.npos) << read;
  EXPECT_EQ(Files::Read(files + "/server_list.json"), "[\"packaged\"]");
  EXPECT_EQ(Saved()["pack_version"], "1");
  // Keeps the placeholder, because the folder may be elsewhere next time.
  EXPECT_EQ(Saved()["patch_cache"], "{0:persistent_path}/patches");
  EXPECT_FALSE(Files::Exists(files + "/patches/0-1.zip"));

  const int64_t before = server->sent;
  Put("village.bundle", "a new village");
  PublishPatch(content, site);
  Put("deep/well.bundle", "deeper water");
  PublishPatch(content, site);
  EXPECT_EQ(Update(), "started");
  EXPECT_EQ(Installed("village.bundle") + Installed("deep/well.bundle"), "a new villagedeeper water");
  EXPECT_LT(server->sent - before, 10'000);
  const auto isThere = [&](const char* archive) { return Files::Exists(site + "/patches/" + archive); };
  EXPECT_TRUE(isThere("0-2.zip")) << "clients may still fetch it";
  EXPECT_FALSE(isThere("0-1.zip"));

  const int asked = server->requests;
  EXPECT_EQ(Update(), "started");
  EXPECT_EQ(server->requests, asked + 1);  // only for the configuration
}

TEST_F(Updates, WhoDeclinesFetchesNothing) {
  Begin();
  ASSERT_TRUE(Comes([&] { return panels->msgboxPanel->IsActive(); }, [] { Scene::Frame(0.02); }));
  const int64_t before = server->sent;
  FindHandler<>(panels, "CancelCallback")();
  for (int i = 0; i < 100; ++i) {
    Scene::Frame(0.02);
    std::this_thread::sleep_for(std::chrono::milliseconds(1));
  }
  EXPECT_EQ(server->sent, before);
  EXPECT_FALSE(launcher->IsActive());
}

// The answer may be the login page of a network. Then the game starts with the installed files, if there are any.
TEST_F(Updates, AnAnswerThatIsNoConfigurationUpdatesNothing) {
  const std::string config = Files::Read(site + "/clientConfig.json"), page = "<html>Welcome to our tea house</html>";
  Files::Write(site + "/clientConfig.json", page);
  EXPECT_NE(Update().find("load remote clientConfig.json failed"), std::string::npos);
  Files::Write(site + "/clientConfig.json", config);
  EXPECT_EQ(Update(), "started");
  Files::Write(site + "/clientConfig.json", page);
  EXPECT_EQ(Update(), "started");
}

TEST_F(Updates, NothingPublishedYetStartsTheGame) {
  auto config = nlohmann::ordered_json::parse(Files::Read(site + "/clientConfig.json"));
  config["patch_version"] = "0";
  Files::Write(site + "/clientConfig.json", config.dump());
  EXPECT_EQ(Update(), "started");
  EXPECT_EQ(read.find("An update is ready"), read.npos);
}

TEST_F(Updates, AServerListThatIsNoneLeavesTheLastGoodOne) {
  auto publish = [&](const char* version, const char* list) {
    auto config = nlohmann::ordered_json::parse(Files::Read(site + "/clientConfig.json"));
    config["server_list_version"] = version;
    Files::Write(site + "/clientConfig.json", config.dump());
    Files::Write(site + "/server_list.json", list);
    EXPECT_EQ(Update(), "started");
    return Files::Read(files + "/server_list.json");
  };
  const char *good = R"([{"idx": "1"}])", *better = R"([null, {"idx": "2"}])";
  EXPECT_EQ(publish("1", good), good);
  for (const char* none : {"<html>", "", "{}", "[]", "[{}]"}) EXPECT_EQ(publish("2", none), good) << none;
  EXPECT_EQ(publish("2", better), better) << "the next start asks again";
  Files::Delete(files + "/server_list.json");
  EXPECT_EQ(publish("2", good), good) << "one that is gone from the device";
  for (const char* damaged : {"", R"([{"idx": "1)", "\0\0\0"}) {
    Files::Write(files + "/server_list.json", damaged);
    EXPECT_EQ(publish("2", good), good) << "damaged: " << damaged;
  }
}

TEST_F(Updates, AServerListThatIsPackagedIsNotFetchedAgain) {
  for (const std::string& place : {site, folder + "/packaged"}) {
    auto config = nlohmann::ordered_json::parse(Files::Read(place + "/clientConfig.json"));
    config["server_list_version"] = "3";
    Files::Write(place + "/clientConfig.json", config.dump());
  }
  Files::Delete(site + "/server_list.json");
  EXPECT_EQ(Update(), "started");
  Files::Write(files + "/server_list.json", "[{");  // a damaged file
  EXPECT_EQ(Update(), "started");
  EXPECT_EQ(Files::Read(files + "/server_list.json"), "[\"packaged\"]");
}

TEST_F(Updates, PiecesForAnOlderVersionGo) {
  Files::Write(files + "/patches/0-0.zip", "half an archive");
  Files::Write(files + "/patches/sub.zip", "half of the optional parts");
  EXPECT_EQ(Update(), "started");
  EXPECT_EQ(Files::List(files + "/patches"), std::vector<std::string>{"sub.zip"});
}

TEST_F(Updates, WhatWasWithdrawnComesOnceItIsMended) {
  EXPECT_EQ(Update(), "started");
  const std::string site1 = folder + "/site of version 1";
  fs::copy(site, site1, fs::copy_options::recursive);
  Put("deep/well.bundle", "bitter water");
  PublishPatch(content, site);
  EXPECT_EQ(Update(), "started");

  auto publishAs = [&](int patch, int serverList) {  // raises the versions that clients compare
    auto config = nlohmann::ordered_json::parse(Files::Read(site + "/clientConfig.json"));
    config["patch_version"] = patch;
    config["server_list_version"] = serverList;
    Files::Write(site + "/clientConfig.json", config.dump());
    Files::Write(site + "/server_list.json", R"([{"idx": ")" + std::to_string(serverList) + "\"}]");
    EXPECT_EQ(Update(), "started");
  };
  fs::remove_all(site);
  fs::copy(site1, site, fs::copy_options::recursive);
  publishAs(3, 5);
  EXPECT_EQ(Saved()["pack_version"], "1");
  Put("deep/well.bundle", "sweet water");
  PublishPatch(content, site);
  publishAs(4, 3);
  EXPECT_EQ(Installed("deep/well.bundle"), "sweet water");
  publishAs(4, 4);
  EXPECT_EQ(Files::Read(files + "/server_list.json"), R"([{"idx": "4"}])");
}

struct Fault {
  const char* name;
  std::function<void(Updates&)> begin;
  const char* end;  // "started", or a part of the text for the player
  bool wholeAfterAnotherStart = true;
  std::function<void(Updates&)> repair = [](Updates&) {};
};

static void Evil(Updates& test, const std::string& name) {
  const std::string archive = test.site + "/patches/0-1.zip";
  ZipWriter out(archive);
  out.Add(name, "evil");
  out.Finish();
  Crc32 crc;
  crc.Add(Files::Read(archive));
  Files::Write(test.site + "/patches/Patches.xml",
      "<patches maxVersion=\"1\"><f name=\"0-1.zip\" crc=\"" + std::to_string(crc.Value()) +
          "\" size=\"99\"/></patches>");
}
static void LimitFiles(rlim_t size) {
  rlimit limit;
  getrlimit(RLIMIT_FSIZE, &limit);
  limit.rlim_cur = std::min(size, limit.rlim_max);
  setrlimit(RLIMIT_FSIZE, &limit);
}

TEST_F(Updates, SurviveWhatGoesWrong) {
  std::signal(SIGXFSZ, SIG_IGN);
  const Fault faults[] = {
      {"lost connections", [](Updates& t) { t.server->faults.cutAfter = 300'000; }, "started"},
      {"lost connections and a server without ranges",
          [](Updates& t) {
    t.server->faults.cutAfter = 300'000;
    t.server->faults.cuts = 2;
    t.server->faults.ignoresRanges = true;
  }, "started"},
      {"a wrong checksum once", [](Updates& t) { t.server->faults.damages = 1; }, "started"},
      {"a wrong checksum for ever", [](Updates& t) { t.server->faults.damages = 1000; },
          "0-1.zip does not match its checksum, 10 times in a row", true,
          [](Updates& t) { t.server->faults.damages = 0; }},
      {"an answer without a byte", [](Updates& t) { Files::Write(t.site + "/patches/0-1.zip", ""); },
          "0-1.zip does not match its checksum", false},
      {"an archive that is far longer than the list says",
          [](Updates& t) { Files::Write(t.site + "/patches/0-1.zip", std::string(4'000'000, 'a')); },
          "the answer is far longer than 0-1.zip", false},
      {"a full disk", [](Updates&) { LimitFiles(500'000); }, "File too large", true,
          [](Updates&) { LimitFiles(RLIM_INFINITY); }},
      {"half a saved configuration",
          [](Updates& t) { Files::Write(t.files + "/clientConfig.json", "{\"pack_version\": \"1\", \"patch_v"); },
          "started"},
      {"a list of archives that is none", [](Updates& t) { Files::Write(t.site + "/patches/Patches.xml", "<html>"); },
          "the patch list", false},
      {"an archive that is not in the list",
          [](Updates& t) { Files::Write(t.site + "/patches/Patches.xml", "<patches maxVersion=\"1\"/>"); },
          "lacks 0-1.zip", false},
      {"an entry that climbs out", [](Updates& t) { Evil(t, "../../evil"); }, "outside its folder: ../../evil", false},
      {"an entry at an absolute place", [](Updates& t) { Evil(t, "/tmp/evil"); }, "outside its folder: /tmp/evil",
          false},
      {"no packaged server list", [](Updates& t) { Files::Write(t.folder + "/packaged/server_list.json", ""); },
          "server_list.json is empty", true,
          [](Updates& t) { Files::Write(t.folder + "/packaged/server_list.json", "[]"); }},
      {"a path that leads out",
          [](Updates& t) {
    auto config = nlohmann::ordered_json::parse(Files::Read(t.site + "/clientConfig.json"));
    config["patch_local"] = t.folder + "/elsewhere";
    config["patch_cache"] = "{0:persistent_path}/..";
    config["persistent_path"] = "/";
    Files::Write(t.site + "/clientConfig.json", config.dump());
  }, "started"},
  };
  for (const Fault& fault : faults) {
    SCOPED_TRACE(fault.name);
    fs::remove_all(folder + "/data");
    fs::remove_all(site);
    PublishPatch(content, site);
    server->faults.cutAfter = 0;
    server->faults.cuts = 1 << 30;
    server->faults.ignoresRanges = false;
    server->faults.damages = 0;
    fault.begin(*this);
    const std::string end = Update();
    fault.repair(*this);
    EXPECT_NE(end.find(fault.end), end.npos) << end;
    EXPECT_FALSE(fs::exists(folder + "/data/evil") || fs::exists("/tmp/evil") || fs::exists(folder + "/elsewhere"));
    if (fault.wholeAfterAnotherStart) {
      EXPECT_EQ(Update(), "started");
      EXPECT_TRUE(IsWhole());
    }
  }
}

TEST_F(Updates, ComeFromAServerThatHadNoHandleLeft) {
  const int other = socket(AF_INET, SOCK_STREAM | SOCK_CLOEXEC, 0);
  sockaddr_in place{.sin_family = AF_INET,
      .sin_port = htons(uint16_t(std::stoi(server->Address().substr(server->Address().rfind(':') + 1)))),
      .sin_addr = {htonl(INADDR_LOOPBACK)},
      .sin_zero = {}};
  rlimit limit;
  getrlimit(RLIMIT_NOFILE, &limit);
  const rlim_t before = std::exchange(limit.rlim_cur, 3);
  setrlimit(RLIMIT_NOFILE, &limit);
  EXPECT_EQ(connect(other, reinterpret_cast<sockaddr*>(&place), sizeof place), 0);
  std::this_thread::sleep_for(std::chrono::milliseconds(50));
  limit.rlim_cur = before;
  setrlimit(RLIMIT_NOFILE, &limit);
  EXPECT_EQ(Update(), "started");
  close(other);
}

// If a patch was published without its version, the next one contains its files, too.
TEST_F(Updates, WhatWasNeverAnnouncedIsPublishedOnceMore) {
  EXPECT_EQ(Update(), "started");
  Put("deep/well.bundle", "deeper water");
  const std::string written = site + "/clientConfig.json.new";
  fs::create_directory(written);  // makes it impossible to write this file
  EXPECT_ANY_THROW(PublishPatch(content, site));
  fs::remove(written);
  PublishPatch(content, site);
  EXPECT_EQ(Update(), "started");
  EXPECT_EQ(Installed("deep/well.bundle"), "deeper water");
}

TEST_F(Updates, GoOnWhereTheyStoppedUnpacking) {
  EXPECT_EQ(Update(), "started");
  PutList({{"deep/well.bundle"}, {"shop.bundle"}, {"village.bundle"}});
  Put("shop.bundle", std::string(600'000, 'a'));  // compresses well, so the archive is small
  PublishPatch(content, site);
  std::signal(SIGXFSZ, SIG_IGN);
  LimitFiles(500'000);
  EXPECT_NE(Update().find("File too large"), std::string::npos);
  LimitFiles(RLIM_INFINITY);
  const int64_t before = server->sent;
  EXPECT_EQ(Update(), "started");
  EXPECT_EQ(Installed("shop.bundle").size(), 600'000);
  EXPECT_LT(server->sent - before, 10'000) << "the rest of the game is there";
}

TEST_F(Updates, GoOnWhereAKilledProcessStopped) {
  auto dieHalfWay = [this] {
    server->faults.cutAfter = 600'000;
    server->faults.cuts = 1;
    Begin();
    HttpRequestManager::Instance()->rules.pauseMilliseconds = 60'000;
    while (HttpRequestManager::loadedSize() < 600'000) Step();
    raise(SIGKILL);
  };
  GTEST_FLAG_SET(death_test_style, "threadsafe");  // runs in another process, with the same folders
  EXPECT_EXIT(dieHalfWay(), testing::KilledBySignal(SIGKILL), "");
  EXPECT_EQ(Files::Length(files + "/patches/0-1.zip"), 600'000);
  EXPECT_EQ(Update(), "started");
  EXPECT_TRUE(IsWhole());
  EXPECT_LT(server->sent, 410'000);
}

TEST_F(Updates, TellOfAPoorLineWhileTheyWaitToTryAgain) {
  server->faults.cutAfter = 600'000;
  Begin();
  HttpRequestManager::Instance()->rules.pauseMilliseconds = 600'000;
  EXPECT_TRUE(Comes([this] { return read.find("Poor connection: try 1 of 60") != read.npos; }, [this] { Step(); }));
}

TEST_F(Updates, CompleteASmallInstallationWhileTheGameRuns) {
  GameInfoManager::Override("update_server", server->Address());
  Files::Write(files + "/Windows/deep/well.bundle", "patched water");
  GameInfoManager::LoadClientConfigLocal(Files::Read(folder + "/packaged/clientConfig.json"));
  GameInfoManager::SetAttibuteForSave("small_client", "1");
  auto isOpened = [] {
    return AssetLoadManager::LoadAsset<AssetManifest>("Windows", "AssetBundleManifest") != nullptr;
  };
  EXPECT_FALSE(isOpened());
  auto reach = [](UpdaterState state) {
    Comes([=] { return DownLoadManager::State() == state; }, [] { Scene::Frame(0.02); });
    EXPECT_EQ(NameOf(DownLoadManager::State()), NameOf(state)) << DownLoadManager::errorLog();
  };
  HttpRequestManager::Instance()->rules.retries = 0;
  server->faults.cutAfter = 400'000;
  DownLoadManager::DownLoadSubAssets();  // starts automatically on a local network
  reach(UpdaterState::DownLoadPause);    // the download has stopped until the player continues it
  EXPECT_NE(DownLoadManager::errorLog(), "");

  server->faults.cutAfter = 0;
  const int64_t before = server->sent;
  DownLoadManager::ContinueDownLoad();
  reach(UpdaterState::DownEnded);
  EXPECT_LT(server->sent - before, 700'000);

  reach(UpdaterState::Complete);
  EXPECT_TRUE(Installed("village.bundle") == Noise(1'000'000));
  EXPECT_EQ(Installed("deep/well.bundle"), "patched water");
  EXPECT_EQ(Saved()["small_client"], "0");
  EXPECT_TRUE(isOpened()) << "though it was missing before";
}

TEST_F(Updates, WhatASmallInstallationLacksStaysInItsFolder) {
  GameInfoManager::Override("update_server", server->Address());
  GameInfoManager::LoadClientConfigLocal(Files::Read(folder + "/packaged/clientConfig.json"));
  Files::Write(site + "/evil.zip", "evil");
  Files::Write(site + "/patches/SubAssets.json", R"({"name": "../../../evil.zip", "crc": 1, "size": 4})");
  DownLoadManager::DownLoadSubAssets();
  EXPECT_TRUE(
      Comes([] { return DownLoadManager::State() == UpdaterState::DownLoadPause; }, [] { Scene::Frame(0.02); }));
  EXPECT_NE(DownLoadManager::errorLog().find("no name of a file"), std::string::npos) << DownLoadManager::errorLog();
  EXPECT_FALSE(fs::exists(folder + "/evil.zip"));
}

TEST_F(Updates, AskForANewProgramWhenTheServerWantsOne) {
  auto config = nlohmann::ordered_json::parse(Files::Read(site + "/clientConfig.json"));
  config["min_app_version"] = "1.0.1";
  Files::Write(site + "/clientConfig.json", config.dump());
  Ref<ScriptedHost> host = New<ScriptedHost>();
  HostBridge::SetHost(host);
  EXPECT_NE(Update().find("too old"), std::string::npos);
  EXPECT_FALSE(fs::exists(files + "/Windows"));

  appVersion = "1.0.1";
  EXPECT_EQ(Update(), "started");
  Files::Write(files + "/old", "of an older version");
  config["patch_url"] = "{0:update_server}/moved";
  Files::Write(site + "/clientConfig.json", config.dump());
  fs::rename(site + "/patches", site + "/moved");
  appVersion = "1.1";
  EXPECT_EQ(Update(), "started");
  EXPECT_FALSE(Files::Exists(files + "/old"));
  EXPECT_TRUE(IsWhole());
  EXPECT_EQ(Saved()["app_version"], "1.1");
  HostBridge::SetHost(nullptr);
}

// The packaged configuration may choose any folder for the game's files. Other sources may not choose one outside the
// game's folder.
TEST_F(Updates, GoWhereTheInstallationSays) {
  auto config = nlohmann::ordered_json::parse(Files::Read(folder + "/packaged/clientConfig.json"));
  config["patch_local"] = folder + "/elsewhere/Windows";
  config["patch_cache"] = folder + "/elsewhere/patches";
  Files::Write(folder + "/packaged/clientConfig.json", config.dump());
  Files::Write(folder + "/elsewhere/patches/0-0.zip", "half of an older archive");
  for (int start = 0; start < 2; ++start) {
    EXPECT_EQ(Update(), "started");
    EXPECT_EQ(GameInfoManager::GetAttibute("patch_local"), folder + "/elsewhere/Windows");
    EXPECT_EQ(Files::Read(folder + "/elsewhere/Windows/deep/well.bundle"), "water");
    EXPECT_TRUE(Files::List(folder + "/elsewhere/patches").empty());
  }
}

// The server's names may be relative, or have "\\" in them. Files of the folder where the game runs stay as they are.
TEST_F(Updates, WriteOnlyInTheGamesFolder) {
  const fs::path before = fs::current_path();
  const std::string published = Files::Read(site + "/clientConfig.json");
  Files::Write(site + "/server_list.json", R"([{"idx": "1"}])");
  for (const char* key : {"client_config_local", "server_list_local", "patch_cache", "patch_local"})
    for (const char* name : {"play", "{0:persistent_path}/a\\b\\c/../../../here/play"}) {
      SCOPED_TRACE(std::string(key) + ": " + name);
      fs::remove_all(folder + "/data");
      Files::Write(folder + "/here/play", "a script");
      auto config = nlohmann::ordered_json::parse(published);
      config[key] = name;
      config["server_list_version"] = "1";
      Files::Write(site + "/clientConfig.json", config.dump());
      fs::current_path(folder + "/here");
      for (int start = 0; start < 2; ++start) EXPECT_EQ(Update(), "started");
      fs::current_path(before);
      EXPECT_EQ(Files::Read(folder + "/here/play"), "a script");
      EXPECT_EQ(Files::List(folder + "/here"), std::vector<std::string>{"play"});
    }
}

TEST_F(Updates, FetchAllAgainAfterAnUpgradeWhoseConfigurationNamesNoVersions) {
  auto config = nlohmann::ordered_json::parse(Files::Read(folder + "/packaged/clientConfig.json"));
  for (const char* version : {"pack_version", "patch_version", "server_list_version"}) config.erase(version);
  Files::Write(folder + "/packaged/clientConfig.json", config.dump());
  EXPECT_EQ(Update(), "started");
  appVersion = "1.1";
  EXPECT_EQ(Update(), "started");
  EXPECT_TRUE(IsWhole());
}

TEST_F(Updates, ComeFromAServerThatHangsUpOnSilentConnections) {
  server->patience = 1;
  const int silent = socket(AF_INET, SOCK_STREAM | SOCK_CLOEXEC, 0);
  const std::string address = server->Address();
  const sockaddr_in place{.sin_family = AF_INET,
      .sin_port = htons(uint16_t(std::stoi(address.substr(address.rfind(':') + 1)))),
      .sin_addr = {htonl(INADDR_LOOPBACK)},
      .sin_zero = {}};
  ASSERT_EQ(connect(silent, reinterpret_cast<const sockaddr*>(&place), sizeof place), 0);
  const timeval longest{.tv_sec = 10, .tv_usec = 0};
  setsockopt(silent, SOL_SOCKET, SO_RCVTIMEO, &longest, sizeof longest);
  char answer[100];
  EXPECT_GE(recv(silent, answer, sizeof answer, 0), 0);
  close(silent);
}

TEST_F(Updates, NeedNoServerWhenTheyAreOff) {
  server.reset();
  EXPECT_EQ(Update(), "started");
}
