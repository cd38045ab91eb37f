#pragma once  // To fetch other activities when the server announces them: NewActivityVersionManage
#include <memory>

#include "core/game_event_manager.h"

// They come from the address "activity_res_url", to which the server's id is added as it is, one after the other; each
// is stored as it comes. The menu is the last: when one can't be had, the stored menu goes, so that none of them counts.
// Until it has ended, other versions are not heard.
class NewActivityVersionManage : public ManagerTemplate<NewActivityVersionManage> {
 public:
  static void Announce(const std::string& version);  // "": it has none

 private:
  Routine Update(std::string version);
  Routine Fetch(std::string address, std::shared_ptr<std::string> text);
  void DeleteMenu();

  bool isUpdating_ = false;
  std::string menu_;  // where it is stored, of the server that was asked last
};
