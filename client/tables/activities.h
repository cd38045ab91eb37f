#pragma once  // To know what an activity consists of, its name, its rows and rewards: PloyMenuLoader::GetActivityXMLLoader
#include <set>

#include "core/config/loader.h"

struct Document;

// Activities that the server opens for players. Each is a line of the menu, which says where it is shown, and a
// document of rows, whose form its template tells (tables/activity_templates.h). What a player has reached in
// them, and whether they are open, knows the NewActivityManage.

ENUM(ActivityPos, Nowhere = 0, Welfare = 1, OpenServerActivity = 2, Recharge = 3, DailyRecharge = 4, TimeLimteTool = 5,
    BelongCarnival = 6, OnlineReward = 7, TimeLimteLocal = 8, ZeroYuan = 9, ElvesFestival = 10, FashionActive = 11,
    TimeLimitShop = 12, Linglong = 13, FestivalOne = 14, FestivalTwo = 15, firsrRecharge = 16, sevenRecharge = 17,
    Wheel = 18, FortuneCat = 19, TimeLimitDraw = 60);
enum class OpenType { Normal = 1, AtOpenServer = 2, AtOpenDeyServer = 4 };

struct INewActivityLoaderInfo {  // a line of a menu
  FIELD(int, b);  // the activity, which its document is named after
  FIELD(int, t);  // the number of its template
  FIELD(int, o);  // ActivityPos
  FIELD(std::string, n);  // MenuName
  FIELD(std::string, m);  // "photo;text;icon;bg1;acBg1;acPre;acAcitve;acEquipName"
  FIELD(std::string, y);  // how and on which days it opens: three values, or the four of a shop
  FIELD(std::string, u);
  NAMES(std::string, h, "link,");
  FIELD(int, hc);
  NAMES(int, i, "any");  // what there is to win: the number in the name of a model
};

// The definition of one activity. The loaders of the templates derive from it, and add their rows.
class INewActivityXmlLoader : public Object {
 public:
  using Family = INewActivityXmlLoader;

  int ActivityId = 0;
  int ModelStyle = 0;  // the template, by which hubs choose the panel
  ActivityPos ShowInActivityList = ActivityPos::Nowhere;
  std::string MenuName;  // on its tab, as it stands
  std::string Photo, iconName, bg1, acBg1, acPre, acAcitve, acEquipName;
  std::vector<std::string> TextWord;  // for the labels of its panel
  OpenType openType{}, openTypeShop{};
  int GoingDay = 0, CloseDay = 0;  // of the server
  int GoingDylineDayShop = 0, GoingDayShop = 0, CloseDayShop = 0;
  int HasChildAct = 0;  // 1: GetSamllActivityType tells its parts
  std::string Version, hreflink;
  int iConfig = 0;  // a model or an effect

  void Fill(const INewActivityLoaderInfo& line);
  virtual void Load(const Document& document) = 0;
  virtual std::vector<int> GetSamllActivityType(int /*activity*/) const { return {}; }
};

// All activities that the client knows: those of the menu "localMenu", and those that were fetched for the chosen
// server, which go before. A template without a class is left out.
class PloyMenuLoader : public ConfigLoaderBase {
 public:
  using Activities = std::vector<Ref<INewActivityXmlLoader>>;

  void OnLoad() override;
  void ReLoad() { OnLoad(); }  // other files have been fetched

  // none, and a line in the log, when nobody knows it
  Ref<INewActivityXmlLoader> GetActivityXMLLoader(int activity) const;
  // in the order of the menu, without the carnival's
  const Activities& GetData() const { return activities_; }
  const Activities& GetOpenServerActInfo() const { return carnival_; }  // by the day on which they begin
  Ref<INewActivityXmlLoader> GetServerActInfo(int activity) const;  // of the carnival
  int GetActivityCount() const { return fetched_; }  // of those that were fetched

  std::string activityServer;  // the login sets it: whose files those are
  std::string FileOf(const std::string& name) const;  // "ployMenu" or an activity's id

 private:
  void AddBuiltIn(INewActivityLoaderInfo& line);
  void AddFetched(INewActivityLoaderInfo& line);
  void Add(
      const Ref<INewActivityXmlLoader>& activity, const INewActivityLoaderInfo& line, const Ref<Document>& document);

  Activities activities_, carnival_;
  Activities replaced_;  // panels may still show their rows
  int fetched_ = 0;
  mutable std::set<int> missed_;  // told once
};
