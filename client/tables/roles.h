#pragma once  // To show a level as players read it, from the top level of their kind on anew: ShownLevel
#include "core/config/loader_of.h"

// One kind of player character: a profession and a sex.
struct RoleKeyCfg {
  FIELD(int, ID);                                    // the "RoleKey" of players
  FIELD(int, Sex);                                   // 1 male, 0 female
  FIELD(int, Prof);
  NAMES(int, TricksID, "style");                     // its fighting style
  FIELD(int, AttackType);                            // 0 physical, 1 magical
  FIELD(std::string, SkillID);
  FIELD(std::string, Equip);
  FIELD(std::string, Item);
  NAMES(std::string, BornBody, "skin");              // the body worn when nothing else gives one
  FIELD(std::string, BornWeapon);
  FIELD(std::string, BornWing);
  FIELD(std::string, BornSetPro);
  NAMES(std::string, ShowBone, "skeleton");          // the skeleton
  FIELD(std::string, ShowBody);                      // what it wears where roles are made: items by id, as texts
  NAMES(std::string, ShowHead, "change_head_cfg,");  // heads by id, "1,2,3"; the first is the one it begins with
  NAMES(std::string, ShowWeapon, "thing");
  FIELD(std::string, ShowWing);
  NAMES(std::string, Controller, "movement");        // how it moves
  FIELD(std::string, DebutCamera);                   // the node that directs its show before the login
  FIELD(std::string, ProfText);
  NAMES(std::string, IntroText, "text");             // texts by their keys
  FIELD(int, Difficulty);
  FIELD(std::string, Dimension);
  FIELD(std::string, FollowPosition);
  FIELD(std::string, FollowRotation);
  FIELD(std::string, FollowScale);
  NAMES(std::string, Photo, "picture");  // a picture whose dark variant has "dark" for "bright" in its name
  NAMES(std::string, ProfPhoto, "picture");  // the icon
  NAMES(int, TopLevel, "level");  // levels beyond it begin anew, with a mark
  NAMES(int, BornName, "location");  // where a new role starts, see LocationCfg
  NAMES(int, RushEffect, "effect");
  NAMES(int, BornTask, "task");
  FIELD(int, BornRing);
  FIELD(std::string, SkillStar);
  NAMES(std::string, SkillMessage, "text");
  FIELD(int, IsBaseSkill);  // 1: a new role may be of it
  FIELD(int, CamearFollow);  // 1: the camera follows its head while it shows its skills
};

class RoleKeyCfgLoader : public LoaderOf<RoleKeyCfg, "role_key_cfg"> {
 public:
  // The first row that fits, or none.
  Row<RoleKeyCfg> GetConfigByProf(int profession, int sex) const;
  Row<RoleKeyCfg> GetConfigByFaction(int style, int sex) const;
  Row<RoleKeyCfg> GetConfigByShowBone(std::string_view skeleton) const;
  int GetSexByRoleKey(int key) const { return GetConfig(key) ? GetConfig(key)->Sex : -1; }
  int GetProfByRoleKey(int key) const { return GetConfig(key) ? GetConfig(key)->Prof : -1; }  // lasting

 private:
  template <class Fits>
  Row<RoleKeyCfg> FindFirst(Fits fits) const;
};

struct ChangeHeadCfg {
  FIELD(int, ID);
  NAMES(std::string, MeshRes, "skin");  // the head
  NAMES(std::string, Texture, "picture");  // its icon
};
class ChangeHeadCfgLoader : public LoaderOf<ChangeHeadCfg, "change_head_cfg", &ChangeHeadCfg::ID,
                                TableFormat::MessagePack, Repeated::EndsTable> {
 public:
  Row<ChangeHeadCfg> GetChangeHeadCfgById(int id) const { return GetConfig(id); }
};

// Levels beyond the top level of a role begin anew, with a mark.
struct ShownLevel {
  ShownLevel(int level, Row<RoleKeyCfg> role)
      : isBeyondTop(role && level > role->TopLevel),
        level(isBeyondTop ? level - role->TopLevel : level) {}
  bool isBeyondTop;
  int level;
};
