#pragma once
#include "tables/items.h"
#include "tables/drops.h"

// The letters that the server sends by itself, and what is in them.
struct MailMainCfg {
  FIELD(int, ID);
  FIELD(std::string, Title);    // keys
  FIELD(std::string, Content);
  FIELD(std::string, Prize);    // "20210001,5;20280000,100"
  FIELD(std::vector<DropItem>, dropList);  // the same
};
class MailMainCfgLoader : public LoaderOf<MailMainCfg, "mail_main_cfg", &MailMainCfg::ID> {
 public:
  Row<MailMainCfg> GetPrizeCfgByID(int mail) const { return GetConfig(mail); }
};
