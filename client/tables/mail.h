#pragma once
#include "tables/items.h"
#include "tables/drops.h"

// The letters that the server sends automatically, and the items in them.
struct MailMainCfg {
  FIELD(int, ID);
  NAMES(std::string, Title, "text");                       // a key, as Content
  NAMES(std::string, Content, "text");
  NAMES(std::string, Prize, "prize,count;");               // items and counts: "20210001,5;20280000,100"
  NAMES(std::vector<DropItem>, dropList, "prize,count;");  // Prize as a list
};
class MailMainCfgLoader : public LoaderOf<MailMainCfg, "mail_main_cfg", &MailMainCfg::ID> {
 public:
  Row<MailMainCfg> GetPrizeCfgByID(int mail) const { return GetConfig(mail); }
};
