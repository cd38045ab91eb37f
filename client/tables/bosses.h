#pragma once
#include "core/config/loader_of.h"
#include "core/config/parse_util.h"

// The bosses on the pages of their panels. The rows of page 0 say how panels show a figure.
struct BossCloneCfg {
  FIELD(int, ID);                // the ID of the boss's rule, or the config ID of the figure
  FIELD(int, PageType);
  FIELD(std::string, Page);
  FIELD(int, SubPageType);
  FIELD(std::string, SubPage);
  FIELD(float, Size);            // half the height that the camera sees; 0: the default
  FIELD(std::string, Position);  // "x,y,z" of the camera
  FIELD(int, Level);
  NAMES(std::string, Photo, "picture");
  FIELD(int, IsPeaceful);
  SOURCE_FIELD(std::string, PositionZ);
  SOURCE_FIELD(std::string, HalfPositionZ);
  SOURCE_FIELD(std::string, Rotation);
  FIELD(int, BossValue);
  FIELD(int, VIPLevel);
  FIELD(int, NoVIPValue);
  FIELD(RowPoint, Pos);          // read from the texts above
  FIELD(RowPoint, HalfPos);
  FIELD(RowPoint, UIModelRotation);

  void Init();
};

class BossCloneLoader : public LoaderOf<BossCloneCfg, "bossclone_fight_cfg", &BossCloneCfg::ID,
                            TableFormat::MessagePack, Repeated::EndsTable> {
 public:
  Row<BossCloneCfg> GetConfigByID(int id) const { return GetConfig(id); }
  Row<BossCloneCfg> GetConfigForModel(int id) const;                 // finds only rows of page 0
  std::vector<Row<BossCloneCfg>> GetConfigByPageType(int page) const;  // in the order of the table
  std::vector<Row<BossCloneCfg>> GetAllConfig() const;
  std::vector<Row<BossCloneCfg>> GetPageTypes() const;                 // the first row of each page
  Vec3 GetRenderPos(int id) const { return GetConfig(id) ? Vec3(GetConfig(id)->Pos) : Vec3(0); }
  Vec3 GetRenderHalfPos(int id) const { return GetConfig(id) ? Vec3(GetConfig(id)->HalfPos) : Vec3(0); }
};
