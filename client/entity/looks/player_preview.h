#pragma once
#include <map>

#include "net/net_object.h"

// The live main player, dressed by a screen that shows fighting styles on it. When he is shown alone, other people,
// beasts and effects are out of sight meanwhile. At its end everything is as before, however that comes.
class PlayerPreview {
 public:
  explicit PlayerPreview(bool alone = true);
  ~PlayerPreview();
  PlayerPreview(const PlayerPreview&) = delete;
  void Show(int style);  // its weapon, movements and skills
  void Keep();           // what he wears now, until the server says otherwise

 private:
  void Wear(const std::string& property, Variant value);
  void Restore(const std::string& property, const Variant& value);
  Ref<NetObject> player_;
  bool isAlone_;
  std::map<std::string, Variant> before_;
};
