#pragma once  // To fetch other activities when the server announces them: NewActivityVersionManage
#include <map>
#include <memory>

#include "core/game_event_manager.h"

// They come from the address "activity_res_url", one after the other, and take the place of the old ones all together:
// what is missing, damaged or can't be written leaves everything as it was, and a line in the log. Until it has ended,
// other versions are not heard.
class NewActivityVersionManage : public ManagerTemplate<NewActivityVersionManage> {
 public:
  static void Announce(const std::string& version);  // "": it has none

 private:
  using Texts = std::map<std::string, std::string>;  // by the names of the files
  Routine Update(std::string version);
  Routine Fetch(std::string address, std::string name, std::shared_ptr<Texts> texts);
  void Take(const Texts& texts, const std::string& version, const std::string& server);

  bool isUpdating_ = false;
  std::string askedUnnamed_;  // the server that was asked without a version
};
