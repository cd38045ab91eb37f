#pragma once
#include "tables/items.h"
#include "tables/drops.h"

// The letters that the server sends by itself, and what is in them.
struct MailMainCfg {
  FIELD(int, ID);
  NAMES(std::string, Title, "text");                       // keys
  NAMES(std::string, Content, "text");
  NAMES(std::string, Prize, "prize,count;");               // "20210001,5;20280000,100"
  NAMES(std::vector<DropItem>, dropList, "prize,count;");  // the same
};
class MailMainCfgLoader : public LoaderOf<MailMainCfg, "mail_main_cfg", &MailMainCfg::ID> {
 public:
  Row<MailMainCfg> GetPrizeCfgByID(int mail) const { return GetConfig(mail); }
};
