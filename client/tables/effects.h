#pragma once
#include "core/config/loader_of.h"

ENUM(EffectPriority, Low, Meidum, High);
ENUM(EffectRuntimeQuality, Low, High);

struct EffectCfg {
  FIELD(int, ID);
  NAMES(std::string, AssetName, "effect_model");  // the model, in a bundle of its own
  FIELD(std::string, BindPoint);  // the node of the target that it is attached to; empty: the target itself
  FIELD(int, Delay);  // in milliseconds, as all times here
  FIELD(int, Lifetime);  // 0: until it is stopped
  FIELD(int, FadeOutTime);
  FIELD(bool, FollowPosition);
  FIELD(bool, FollowRotation);
  FIELD(bool, FollowScale);
  FIELD(bool, InitFollowRotation);  // keeps the rotation that the target had at the start
  FIELD(std::string, LocalPosition);  // "x,y,z" relative to the target
  FIELD(std::string, LocalRotation);  // in degrees
  FIELD(std::string, LocalScale);
  FIELD(std::string, ShowPosition);  // the position when a panel shows it alone
  FIELD(std::string, ShowRotation);
  NAMES(std::string, OnBeginPlay, "effect,");  // effects that start when this one begins or ends: "3100001,3100002"
  NAMES(std::string, OnEndPlay, "effect,");
  NAMES(int, Audio, "sound");  // played with it; 0: none
  FIELD(int, Priority);  // an EffectPriority

  // Reads the texts above when the row is loaded.
  void Init();
  std::vector<int> OnBeginPlayArray, OnEndPlayArray;
  Vec3 LocalPositionVec3{0}, LocalRotationVec3{0}, LocalScaleVec3{1}, ShowPositionVec3{0}, ShowRotationVec3{0};
};

class EffectCfgLoader : public LoaderOf<EffectCfg, "effect_cfg"> {
 public:
  // Lasting: returns the first effect whose asset has this number as its name.
  Row<EffectCfg> GetConfigByModelName(int model) const;

 private:
  void ReadRow(EffectCfg& row) override;
};
