/*
 * Builds two lists of activities, the general one and the carnival, from the built-in menu and
 * then from the menu fetched for the server. OfTemplate picks a loader for each line of a menu.
 * Add fills it from the line, loads its own document and puts it into one of the lists, where the
 * Get functions look for it by ID.
 */
#include "tables/activities.h"

#include "base/text.h"
#include "core/config/config_manager.h"
#include "core/config/document.h"
#include "platform/device/files.h"
#include "platform/device/folders.h"

REGISTER(PloyMenuLoader);

void INewActivityXmlLoader::Fill(const INewActivityLoaderInfo& line) {
  ActivityId = line.b;
  ModelStyle = line.t;
  ShowInActivityList = ActivityPos(line.o);
  MenuName = line.n;
  Version = line.u;
  hreflink = line.h;
  HasChildAct = line.hc;
  iConfig = line.i;

  auto looks = SplitList(line.m, ';');
  std::string text;
  // The order is the format of `m`: "a;b;c" sets Photo to a, the text to b and iconName to c.
  // Further parts are ignored, and fields without a part keep their values.
  std::string* const places[] = {&Photo, &text, &iconName, &bg1, &acBg1, &acPre, &acAcitve, &acEquipName};
  for (size_t i = 0; i < looks.size() && i < std::size(places); ++i) *places[i] = looks[i];
  // The menu writes a line break as a backslash and an n.
  if (looks.size() > 1) TextWord = {ReplaceAll(text, "\\n", "\n")};

  auto days = SplitList(line.y, ',');
  auto day = [&](size_t index) { return ParseInt(days[index]); };
  // The number of values decides what they mean. "1,0,7" sets the days of the activity, from 0 to
  // 7, and "1,0,5,7" those of its shop. With any other number, neither is set.
  if (days.size() == 3) {
    openType = OpenType(day(0));
    GoingDay = day(1);
    CloseDay = day(2);
  }
  if (days.size() == 4) {
    openTypeShop = OpenType(day(0));
    GoingDylineDayShop = day(1);
    GoingDayShop = day(2);
    CloseDayShop = day(3);
  }
}

// Returns the document of a file that has been fetched, or none.
static Ref<Document> OpenXMLFromFile(const std::string& file) {
  // A file that doesn't exist gives none without a warning; one that can't be read or parsed is
  // logged.
  if (file.empty() || !Files::Exists(file)) return nullptr;
  Ref<Document> document = New<Document>();
  try {
    const std::string text = Files::Read(file);
    if (auto result = document->xml.load_buffer(text.data(), text.size())) return document;
    else LogWarning(file + ": " + result.description());
  } catch (const FileError& error) { LogWarning(error.what()); }
  return nullptr;
}

static constexpr int wheel = 19, wheelInMenus = 102, prayers = 56;

// Makes the loader of a template. Menus use another number for the wheel of the fortune cat.
static Ref<INewActivityXmlLoader> OfTemplate(int number) {
  // A line with 19 itself gets no loader and is dropped, while 102 makes the loader of template
  // 19.
  if (number == wheel) return nullptr;
  return MakeByName<INewActivityXmlLoader>(
      Format("activity_template_{0}Loader", {number == wheelInMenus ? wheel : number}));
}

static constexpr const char* localMenu = "localMenu";
static constexpr const char* localBundle = "configbin.bundle";

void PloyMenuLoader::OnLoad() {
  if (IsAsked()) return ReadConfig<INewActivityLoaderInfo>(localMenu, {}, localBundle);
  // The old activities move to `replaced_`, which still holds them after the lists are cleared.
  for (Activities* known : {&activities_, &carnival_}) {
    replaced_.insert(replaced_.end(), known->begin(), known->end());
    known->clear();
  }
  fetched_ = 0;
  // After a reload, an ID that is still missing is logged once more.
  missed_.clear();
  using Line = INewActivityLoaderInfo;
  // The built-in menu must be read first, because Add lets the later activity win.
  ReadNewActivityRowFromDoc<Line>(
      ConfigManager::GetDocument(localMenu, localBundle), {this, &PloyMenuLoader::AddBuiltIn});
  ReadNewActivityRowFromDoc<Line>(OpenXMLFromFile(FileOf("ployMenu")), {this, &PloyMenuLoader::AddFetched});
  // Activities that begin on the same day keep the order of the menus. The general list isn't
  // sorted.
  std::ranges::stable_sort(carnival_, {}, [](auto& activity) { return activity->GoingDay; });
}

// `name` comes from the server list, which can't be trusted: a name that leads out of the folder finds no file.
std::string PloyMenuLoader::FileOf(const std::string& name) const {
  // OpenXMLFromFile takes the empty name as no file, so without a server the built-in menu stands
  // alone.
  if (activityServer.empty()) return "";
  return Files::Inside(Folders::Files(), activityServer + "/Config/Activity/" + name + ".xml");
}

void PloyMenuLoader::AddBuiltIn(INewActivityLoaderInfo& line) {
  if (Ref<INewActivityXmlLoader> activity = OfTemplate(line.t))
    Add(activity, line, ConfigManager::GetDocument(std::to_string(line.b), localBundle));
}
void PloyMenuLoader::AddFetched(INewActivityLoaderInfo& line) {
  Ref<INewActivityXmlLoader> activity = OfTemplate(line.t);
  Ref<Document> document = activity ? OpenXMLFromFile(FileOf(std::to_string(line.b))) : nullptr;
  // Unlike a built-in line, a fetched one is dropped if its document is missing or broken, so a
  // built-in activity with the same ID stays in place.
  if (document) {
    Add(activity, line, document);
    ++fetched_;
  }
}

// Replaces an earlier activity with the same ID, unless the two are shown in different lists.
void PloyMenuLoader::Add(
    const Ref<INewActivityXmlLoader>& activity, const INewActivityLoaderInfo& line, const Ref<Document>& document) {
  // Must come first, because it sets ShowInActivityList, which decides on the list below.
  activity->Fill(line);
  if (document) activity->Load(*document);
  else if (line.t == prayers) LogWarning("xmlDoc==null ,activity_template_56");
  else LogError(Format("activity_template_{0} Loader xml load failed", {line.t == wheelInMenus ? wheel : line.t}));

  const bool isOfCarnival = activity->ShowInActivityList == ActivityPos::BelongCarnival;
  Activities& place = isOfCarnival ? carnival_ : activities_;
  auto isSame = [&](auto& known) { return known->ActivityId == line.b; };
  // Keeps an ID in one list at most: if a fetched line moves a general activity to the carnival,
  // the general entry goes away.
  std::erase_if(isOfCarnival ? activities_ : carnival_, isSame);
  // Within the same list, the new activity takes over the position of the old one.
  auto known = std::ranges::find_if(place, isSame);
  if (known == place.end()) place.push_back(activity);
  else *known = activity;
}

static Ref<INewActivityXmlLoader> Find(const PloyMenuLoader::Activities& activities, int id) {
  auto found = std::ranges::find(activities, id, [](auto& activity) { return activity->ActivityId; });
  return found == activities.end() ? nullptr : *found;
}

Ref<INewActivityXmlLoader> PloyMenuLoader::GetActivityXMLLoader(int id) const {
  Ref<INewActivityXmlLoader> activity = Find(activities_, id);
  if (!activity) activity = Find(carnival_, id);
  // The insertion succeeds once for each ID, so repeated questions don't fill the log. IDs below 1
  // give none silently.
  if (!activity && id >= 1 && missed_.insert(id).second)
    LogError(Format("GetActivityXMLLoader not fund!ActivityID:{0}", {id}));
  return activity;
}
Ref<INewActivityXmlLoader> PloyMenuLoader::GetServerActInfo(int id) const {
  // Looks in the carnival alone, and logs every failure.
  Ref<INewActivityXmlLoader> activity = Find(carnival_, id);
  if (!activity) LogError(Format("无法找到开服狂欢活动{0}", {id}));
  return activity;
}
