#pragma once  // To know the kinds of player characters: RoleKeyCfgLoader
// To show a character's level: ShownLevel
#include "core/config/loader_of.h"

// A kind of player character: a profession and a sex.
struct RoleKeyCfg {
  FIELD(int, ID);                                    // the player's property "RoleKey"
  FIELD(int, Sex);                                   // 1 male, 0 female
  FIELD(int, Prof);
  NAMES(int, TricksID, "style");                     // the first fighting style
  FIELD(int, AttackType);                            // 0 physical, 1 magical
  FIELD(std::string, SkillID);
  FIELD(std::string, Equip);
  FIELD(std::string, Item);
  NAMES(std::string, BornBody, "skin");              // the body shown if no clothes replace it
  FIELD(std::string, BornWeapon);
  FIELD(std::string, BornWing);
  FIELD(std::string, BornSetPro);
  NAMES(std::string, ShowBone, "skeleton");
  FIELD(std::string, ShowBody);                      // what it wears on the screen for new roles: item IDs as text
  NAMES(std::string, ShowHead, "change_head_cfg,");  // head IDs such as "1,2,3"; a new role begins with the first
  NAMES(std::string, ShowWeapon, "thing");
  FIELD(std::string, ShowWing);
  NAMES(std::string, Controller, "movement");        // the animations
  FIELD(std::string, DebutCamera);                   // the node that directs its presentation before the login
  FIELD(std::string, ProfText);
  NAMES(std::string, IntroText, "text");             // a key
  FIELD(int, Difficulty);
  FIELD(std::string, Dimension);
  FIELD(std::string, FollowPosition);
  FIELD(std::string, FollowRotation);
  FIELD(std::string, FollowScale);
  NAMES(std::string, Photo, "picture");  // the dark variant has "dark" instead of "bright" in its name
  NAMES(std::string, ProfPhoto, "picture");  // the icon
  NAMES(int, TopLevel, "level");  // higher levels are shown from 1 again, with a mark
  NAMES(int, BornName, "location");  // where a new role starts, see LocationCfg
  NAMES(int, RushEffect, "effect");
  NAMES(int, BornTask, "task");
  FIELD(int, BornRing);
  FIELD(std::string, SkillStar);
  NAMES(std::string, SkillMessage, "text");
  FIELD(int, IsBaseSkill);  // 1: players can choose it for a new role
  FIELD(int, CamearFollow);  // 1: the camera follows its head while it presents its skills
};

class RoleKeyCfgLoader : public LoaderOf<RoleKeyCfg, "role_key_cfg"> {
 public:
  // Both return the first row that fits, or none.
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
  NAMES(std::string, Texture, "picture");  // the icon
};
class ChangeHeadCfgLoader : public LoaderOf<ChangeHeadCfg, "change_head_cfg", &ChangeHeadCfg::ID,
                                TableFormat::MessagePack, Repeated::EndsTable> {
 public:
  Row<ChangeHeadCfg> GetChangeHeadCfgById(int id) const { return GetConfig(id); }
};

// A level as players see it. Above the role's top level it counts from 1 again, with a mark.
struct ShownLevel {
  ShownLevel(int level, Row<RoleKeyCfg> role)
      : isBeyondTop(role && level > role->TopLevel),
        level(isBeyondTop ? level - role->TopLevel : level) {}
  bool isBeyondTop;
  int level;
};
