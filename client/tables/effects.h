#pragma once
#include "core/config/loader_of.h"

ENUM(EffectPriority, Low, Meidum, High);
ENUM(EffectRuntimeQuality, Low, High);

struct EffectCfg {
  FIELD(int, ID);
  NAMES(std::string, AssetName, "effect_model");  // its model, in a bundle of its own
  FIELD(std::string, BindPoint);  // the node below the target that it hangs on; empty: the target itself
  FIELD(int, Delay);  // milliseconds, as all times here
  FIELD(int, Lifetime);  // 0: until it is stopped
  FIELD(int, FadeOutTime);
  FIELD(bool, FollowPosition);
  FIELD(bool, FollowRotation);
  FIELD(bool, FollowScale);
  FIELD(bool, InitFollowRotation);  // turned as the target was when it began
  FIELD(std::string, LocalPosition);  // "x,y,z" on the target
  FIELD(std::string, LocalRotation);  // degrees
  FIELD(std::string, LocalScale);
  FIELD(std::string, ShowPosition);  // where a panel shows it alone
  FIELD(std::string, ShowRotation);
  NAMES(std::string, OnBeginPlay, "effect,");  // "3100001,3100002": effects that come with its beginning and its end
  NAMES(std::string, OnEndPlay, "effect,");
  NAMES(int, Audio, "sound");  // a sound that plays with it; 0: none
  FIELD(int, Priority);  // an EffectPriority

  // The texts above, read once the row has come.
  void Init();
  std::vector<int> OnBeginPlayArray, OnEndPlayArray;
  Vec3 LocalPositionVec3{0}, LocalRotationVec3{0}, LocalScaleVec3{1}, ShowPositionVec3{0}, ShowRotationVec3{0};
};

class EffectCfgLoader : public LoaderOf<EffectCfg, "effect_cfg"> {
 public:
  Row<EffectCfg> GetConfigByModelName(int model) const;  // lasting: the first whose asset has this number for a name

 private:
  void ReadRow(EffectCfg& row) override;
};
