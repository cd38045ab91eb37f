/*
 * Brings the activity files on disk up to the version that a server announces, and skips the
 * download when they already match. Announce compares the announced server and version with those
 * in the preferences and, if they differ, starts Update as a routine. Update fetches the menu,
 * then each activity that it lists, writes them, has the loader and the activity manager read
 * again, and last records version and server. A failure in a request or an empty menu jumps to one
 * handler, which deletes the stored menu.
 */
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

// Keys of preferences: the stored version, and the server that it belongs to.
static constexpr const char *storedVersion = "ACTIVITY_PLAYERPREFS_VERSION_KEY",
                            *storedServer = "ACTIVITY_PLAYERPREFS_SERVERID_KEY";
static constexpr const char* menuFile = "ployMenu";
// 4 << 20 is 4194304 bytes. The limit goes with each request, so it holds for one answer and not
// for a whole download.
static constexpr WebLimits limits{.bytes = 4 << 20};

static Ref<PloyMenuLoader> Loader() { return ConfigManager::Get<PloyMenuLoader>(); }

// Without loaded activities, the stored version isn't looked at: the files are fetched even if it
// equals the announced one, or if none is announced.
void NewActivityVersionManage::Announce(const std::string& version) {
  Ref<NewActivityVersionManage> self = Instance();
  if (self->isUpdating_) return LogError("activity is updating");
  const std::string server = Loader()->activityServer;
  const bool hasFetched = Loader()->GetActivityCount() > 0;
  if (hasFetched && version.empty()) return;
  if (const std::string of = Preferences::GetString(storedServer); hasFetched && !of.empty()) {
    if (of != server) {
      // menu_ still holds the path from the previous announcement here. It must be deleted before
      // menu_ is set to the new server's file below.
      self->DeleteMenu();
      Preferences::Delete(storedVersion);
    }
    if (Preferences::GetString(storedVersion) == version) return;
  }
  self->menu_ = Loader()->FileOf(menuFile);
  if (!self->menu_.empty() && !GameInfoManager::GetAttibute("activity_res_url").empty())
    self->StartRoutine(self->Update(version));
}

void NewActivityVersionManage::DeleteMenu() {
  if (Files::Exists(menu_)) Files::Delete(menu_);
}

// Returns the activities that a menu lists. Invalid entries are logged and skipped.
static std::vector<std::string> ReadMenu(const std::string& text) {
  pugi::xml_document menu;
  if (auto result = menu.load_buffer(text.data(), text.size()); !result) LogError(result.description());
  std::vector<std::string> names;
  // pugixml gives an empty range for a missing node, so a text without a Table returns no names,
  // and Update then stops with an error.
  for (pugi::xml_node row : menu.child("Table").children("Row")) {
    const std::string name = row.attribute("b").value();  // used as a file name
    // The name becomes part of a path and of a web address, so just digits pass: "12" is taken,
    // while "../12" or "12a" is skipped.
    if (name.empty() || name.find_first_not_of("0123456789") != std::string::npos)
      LogError(Format("an activity is called \"{0}\"", {name}));
    else if (std::ranges::count(names, name)) LogError("活动ID配置重复。");
    else names.push_back(name);
  }
  return names;
}

// Returns false if the file can't be written.
static bool Store(const std::string& name, const std::string& text) {
  try {
    Files::Write(Loader()->FileOf(name), text);
    return true;
  } catch (const FileError& error) { return LogError(error.what()), false; }
}

// The text comes back through a shared pointer, which keeps it alive across the waits. The
// parameters are taken by value because a coroutine goes on after its caller's arguments are gone.
Routine NewActivityVersionManage::Fetch(std::string address, std::shared_ptr<std::string> text) {
  const std::string server = Loader()->activityServer;
  Ref<WebRequest> answer = WebRequest::Get(address, limits);
  co_await answer;
  if (answer->Failed()) throw std::runtime_error(answer->Error());
  // The player can change servers while the request runs. Without this check, the old server's
  // answer would be stored as if it belonged to the new one.
  if (Loader()->activityServer != server) throw std::runtime_error("another server has been chosen");
  *text = answer->Text();
}

Routine NewActivityVersionManage::Update(std::string version) {
  isUpdating_ = true;
  // For server 12 and version "1 b", the menu's address ends in "12/ployMenu.xml?v=1%20b", and
  // that of activity 7 in "12/ploy/7.xml?v=1%20b".
  const std::string server = Loader()->activityServer,
                    folder = GameInfoManager::GetAttibute("activity_res_url") + server + "/",
                    asked = ".xml?v=" + ReplaceAll(version, " ", "%20");
  auto menu = std::make_shared<std::string>(), document = std::make_shared<std::string>();
  try {
    Routine first = Fetch(folder + menuFile + asked, menu);
    co_await std::move(first);
    const std::vector<std::string> names = ReadMenu(*menu);
    if (names.empty()) throw std::runtime_error("there are none");
    bool isComplete = true;
    for (const std::string& name : names) {
      Routine next = Fetch(folder + "ploy/" + name + asked, document);
      co_await std::move(next);
      // Store is called even if an earlier write has failed, because &= doesn't short-circuit. The
      // text must be written before the next Fetch overwrites it.
      isComplete &= Store(name, *document);
    }
    isComplete &= Store(menuFile, *menu);
    Loader()->ReLoad();
    NewActivityManage::ReadAgain();
    Preferences::SetString(storedVersion, isComplete ? version : "");  // "": the next start fetches them again
    Preferences::SetString(storedServer, server);
    CallPanel("CityFunctionIconUIPanel", "ChangeActivitiesBtnByUpdateStateEvent");
  } catch (const std::exception& error) {
    // If the server has announced no version, missing activities are normal.
    if (version.empty()) LogInfo(Format("{0} has no activities of its own: {1}", {server, error.what()}));
    else LogError(Format("activities of version {0}: {1}", {version, error.what()}));
    // menu_ is still the path set for this download, since Announce returns early while
    // isUpdating_ is true.
    DeleteMenu();
  }
  isUpdating_ = false;
}
