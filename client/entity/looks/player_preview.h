#pragma once
#include <map>

#include "net/net_object.h"

// Changes the look of the real main player, for a screen that previews fighting styles. With `alone`, all other
// characters and effects are hidden meanwhile. The destructor restores everything.
class PlayerPreview {
 public:
  explicit PlayerPreview(bool alone = true);
  ~PlayerPreview();
  PlayerPreview(const PlayerPreview&) = delete;
  void Show(int style);  // with the style's weapon, movements and skills
  void Keep();           // keeps the current look until the server changes it

 private:
  void Wear(const std::string& property, Variant value);
  void Restore(const std::string& property, const Variant& value);
  Ref<NetObject> player_;
  bool isAlone_;
  std::map<std::string, Variant> before_;
};
