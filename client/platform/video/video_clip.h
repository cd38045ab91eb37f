#pragma once
#include "platform/assets/asset.h"

// A film in a bundle. Holds the whole file, which is decoded while it plays.
class VideoClip : public Asset {
 public:
  std::string file;
  void Load(std::string data) override { file = std::move(data); }
};
