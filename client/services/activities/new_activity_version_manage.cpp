#include "services/activities/new_activity_version_manage.h"

#include "base/text.h"
#include "core/config/config_manager.h"
#include "core/config/document.h"
#include "core/panels.h"
#include "core/update/client_config.h"
#include "platform/device/files.h"
#include "platform/device/folders.h"
#include "platform/device/http_client.h"
#include "platform/device/preferences.h"
#include "services/activities/new_activity_manage.h"

REGISTER(NewActivityVersionManage);

// Which version is stored, and for which server.
static constexpr const char *storedVersion = "ACTIVITY_PLAYERPREFS_VERSION_KEY",
                            *storedServer = "ACTIVITY_PLAYERPREFS_SERVERID_KEY";
static constexpr const char* menuFile = "ployMenu";
static constexpr size_t mostActivities = 1000;
static constexpr WebLimits limits{.bytes = 4 << 20, .seconds = 30};

static Ref<PloyMenuLoader> Loader() { return ConfigManager::Get<PloyMenuLoader>(); }

void NewActivityVersionManage::Announce(const std::string& version) {
  Ref<NewActivityVersionManage> self = Instance();
  const std::string server = Loader()->activityServer;
  if (server.empty() || GameInfoManager::GetAttibute("activity_res_url").empty()) return;
  // a server that names no version may have some all the same: they are asked for once
  if (version.empty() && (Loader()->GetActivityCount() > 0 || std::exchange(self->askedUnnamed_, server) == server))
    return;
  if (self->isUpdating_) return LogError("activity is updating");
  const bool isStored = Loader()->GetActivityCount() > 0 && Preferences::GetString(storedServer) == server;
  if (isStored && Preferences::GetString(storedVersion) == version) return;
  self->StartRoutine(self->Update(version));
}

// A table, as the menu and all documents are: a page that says what went wrong is none.
static void ReadTable(const std::string& text, pugi::xml_document& document) {
  if (auto result = document.load_buffer(text.data(), text.size()); !result)
    throw std::runtime_error(result.description());
  if (!document.child("Table")) throw std::runtime_error("it has no table");
}

// The activities that a menu names, or what is wrong with it.
static std::vector<std::string> ReadMenu(const std::string& text) {
  pugi::xml_document menu;
  ReadTable(text, menu);
  std::vector<std::string> names;
  for (pugi::xml_node row : menu.child("Table").children("Row")) {
    const int activity = row.attribute("b").as_int();  // it becomes the name of a file
    if (activity <= 0) throw std::runtime_error(Format("an activity is called \"{0}\"", {row.attribute("b").value()}));
    if (std::ranges::count(names, std::to_string(activity))) LogError("活动ID配置重复。");
    else names.push_back(std::to_string(activity));
  }
  if (names.empty() || names.size() > mostActivities)
    throw std::runtime_error(Format("it has {0} activities", {names.size()}));
  return names;
}

Routine NewActivityVersionManage::Fetch(std::string address, std::string name, std::shared_ptr<Texts> texts) {
  Ref<WebRequest> answer = WebRequest::Get(address, limits);
  co_await answer;
  if (answer->Failed()) throw std::runtime_error(answer->Error());
  pugi::xml_document document;
  try {
    ReadTable(answer->Text(), document);
  } catch (const std::exception& error) { throw std::runtime_error(address + ": " + error.what()); }
  (*texts)[name] = answer->Text();
}

Routine NewActivityVersionManage::Update(std::string version) {
  isUpdating_ = true;
  const std::string server = Loader()->activityServer, site = GameInfoManager::GetAttibute("activity_res_url"),
                    folder = site + (site.ends_with('/') ? "" : "/") + server + "/";
  const std::string asked = ".xml?v=" + version;
  auto texts = std::make_shared<Texts>();
  try {
    Routine menu = Fetch(folder + menuFile + asked, menuFile, texts);
    co_await std::move(menu);
    const std::vector<std::string> names = ReadMenu(texts->at(menuFile));
    for (const std::string& name : names) {
      Routine document = Fetch(folder + "ploy/" + name + asked, name, texts);
      co_await std::move(document);
    }
    Take(*texts, version, server);
  } catch (const std::exception& error) {
    if (version.empty()) LogInfo(Format("{0} has no activities of its own: {1}", {server, error.what()}));
    else LogError(Format("activities of version {0}: {1}", {version, error.what()}));
  }
  isUpdating_ = false;
}

// They are laid beside the old ones first, and change places with them once all are there.
void NewActivityVersionManage::Take(const Texts& texts, const std::string& version, const std::string& server) {
  if (Loader()->activityServer != server) throw std::runtime_error("another server has been chosen");
  const std::string menu = Loader()->FileOf(menuFile), folder = menu.substr(0, menu.rfind('/')),
                    fresh = folder + ".new", old = folder + ".old";
  if (menu.empty()) throw std::runtime_error("there is no place for those of " + server);
  for (auto& rest : {fresh, old})
    if (Files::FolderExists(rest)) Files::DeleteTree(rest, Folders::Files());
  for (auto& [name, text] : texts) Files::Write(fresh + "/" + name + ".xml", text);
  if (Files::FolderExists(folder)) Files::Move(folder, old);
  Files::Move(fresh, folder);
  Preferences::SetString(storedVersion, version);
  Preferences::SetString(storedServer, server);
  Loader()->ReLoad();
  NewActivityManage::ReadAgain();
  CallPanel("CityFunctionIconUIPanel", "ChangeActivitiesBtnByUpdateStateEvent");
}
