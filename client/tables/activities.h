#pragma once  // To know an activity's name, rows and rewards: PloyMenuLoader::GetActivityXMLLoader, FindActivity
#include <set>

#include "core/config/config_manager.h"

struct Document;

// Activities that the server opens for players. Each is a row of the menu, which says where it is shown, and a document
// of rows. Its template defines the columns: see tables/activity_templates.h. NewActivityManage knows which activities
// are open and how far the player has come in them.

ENUM(ActivityPos, Nowhere = 0, Welfare = 1, OpenServerActivity = 2, Recharge = 3, DailyRecharge = 4, TimeLimteTool = 5,
    BelongCarnival = 6, OnlineReward = 7, TimeLimteLocal = 8, ZeroYuan = 9, ElvesFestival = 10, FashionActive = 11,
    TimeLimitShop = 12, Linglong = 13, FestivalOne = 14, FestivalTwo = 15, firsrRecharge = 16, sevenRecharge = 17,
    Wheel = 18, FortuneCat = 19, TimeLimitDraw = 60);
enum class OpenType { Normal = 1, AtOpenServer = 2, AtOpenDeyServer = 4 };

struct INewActivityLoaderInfo {  // a row of the menu
  FIELD(int, b);  // the activity's ID, also the name of its document
  FIELD(int, t);  // its template
  FIELD(int, o);  // where it is shown: an ActivityPos
  FIELD(std::string, n);  // MenuName
  FIELD(std::string, m);  // "photo;text;icon;bg1;acBg1;acPre;acAcitve;acEquipName"
  FIELD(std::string, y);  // how and on which days it opens: three values, or four for a shop
  FIELD(std::string, u);
  NAMES(std::string, h, "link,");
  FIELD(int, hc);
  NAMES(int, i, "any");  // what players can win: the number in a model's name
};

// The definition of an activity. The loaders of the templates derive from it and add their rows.
class INewActivityXmlLoader : public Object {
 public:
  using Family = INewActivityXmlLoader;

  int ActivityId = 0;
  int ModelStyle = 0;  // the template; screens that list activities choose the panel by it
  ActivityPos ShowInActivityList = ActivityPos::Nowhere;
  std::string MenuName;  // the text on its tab, not a key
  std::string Photo, iconName, bg1, acBg1, acPre, acAcitve, acEquipName;
  std::vector<std::string> TextWord;  // texts for the labels of its panel
  OpenType openType{}, openTypeShop{};
  int GoingDay = 0, CloseDay = 0;  // days since the server opened
  int GoingDylineDayShop = 0, GoingDayShop = 0, CloseDayShop = 0;
  int HasChildAct = 0;  // 1: it has parts, see GetSamllActivityType
  std::string Version, hreflink;
  int iConfig = 0;  // an optional model or effect to show

  void Fill(const INewActivityLoaderInfo& line);
  virtual void Load(const Document& document) = 0;
  virtual std::vector<int> GetSamllActivityType(int /*activity*/) const { return {}; }
};

// All activities that the client knows: those of the menu "localMenu", and those fetched for the chosen server. The
// fetched ones win. Activities whose template has no class are left out.
class PloyMenuLoader : public ConfigLoaderBase {
 public:
  using Activities = std::vector<Ref<INewActivityXmlLoader>>;

  void OnLoad() override;
  void ReLoad() { OnLoad(); }  // to be called when other files have been fetched

  // returns none, and logs it, if there is no such activity
  Ref<INewActivityXmlLoader> GetActivityXMLLoader(int activity) const;
  // in the order of the menu, without the carnival's activities
  const Activities& GetData() const { return activities_; }
  // The carnival's activities, by the day on which they begin.
  const Activities& GetOpenServerActInfo() const { return carnival_; }
  Ref<INewActivityXmlLoader> GetServerActInfo(int activity) const;  // an activity of the carnival
  int GetActivityCount() const { return fetched_; }  // the number of fetched activities

  std::string activityServer;  // the server whose files are read; set at login
  std::string FileOf(const std::string& name) const;  // `name` is "ployMenu" or an activity's ID

 private:
  void AddBuiltIn(INewActivityLoaderInfo& line);
  void AddFetched(INewActivityLoaderInfo& line);
  void Add(
      const Ref<INewActivityXmlLoader>& activity, const INewActivityLoaderInfo& line, const Ref<Document>& document);

  Activities activities_, carnival_;
  Activities replaced_;  // kept because panels may still show their rows
  int fetched_ = 0;
  mutable std::set<int> missed_;  // activities whose absence has been logged
};

// The rows of an activity with that template: FindActivity<activity_template_12Loader>(id). None if there is no such
// activity, or if it has another template.
template <class Template>
Ref<Template> FindActivity(int activity) {
  return ConfigManager::Get<PloyMenuLoader>()->GetActivityXMLLoader(activity).As<Template>();
}
