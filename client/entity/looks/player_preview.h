#pragma once
#include <map>

#include "net/net_object.h"

// The live main player, dressed by a screen that shows fighting styles on it. Other people, beasts and
// effects are out of sight meanwhile. At its end everything is as before, however that comes.
class PlayerPreview {
 public:
  PlayerPreview();
  ~PlayerPreview();
  PlayerPreview(const PlayerPreview&) = delete;
  void Show(int style);  // its weapon, movements and skills

 private:
  void Wear(const std::string& property, Variant value);
  void Restore(const std::string& property, const Variant& value);
  Ref<NetObject> player_;
  std::map<std::string, Variant> before_;
};
