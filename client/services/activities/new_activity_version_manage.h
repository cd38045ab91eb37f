#pragma once  // To download new activities when the server announces them: NewActivityVersionManage
#include <memory>

#include "core/game_event_manager.h"

// Downloads the activities of a server one after the other and stores each at once. The address is "activity_res_url"
// followed directly by the server's ID. The menu is stored last. If a download fails, the stored menu is deleted, so
// that none of these activities count. Announcements during a download are ignored.
class NewActivityVersionManage : public ManagerTemplate<NewActivityVersionManage> {
 public:
  static void Announce(const std::string& version);  // "" if the server has no version

 private:
  Routine Update(std::string version);
  Routine Fetch(std::string address, std::shared_ptr<std::string> text);
  void DeleteMenu();

  bool isUpdating_ = false;
  std::string menu_;  // the path of the stored menu of the server that was asked last
};
