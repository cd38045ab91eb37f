#pragma once
#include "core/config/loader_of.h"

// What a player grows with: what it is good for, and where it comes from.
struct GetresourcesCfg {
  FIELD(int, ID);
  NAMES(std::string, name, "text");                    // language keys
  NAMES(std::string, icon, "picture");
  NAMES(std::string, language_1, "text");              // what it is for
  NAMES(std::string, language_2, "text");              // where one gets it
  NAMES(std::string, hyperlinkevent, "link,");         // ways there, between ",": links, their pictures and names
  NAMES(std::string, hyperlinkicons, "picture,");
  NAMES(std::string, hyperlinkname, "text,");
  FIELD(std::vector<int>, hyperlinkList);
  FIELD(std::vector<std::string>, hyperlinkIconList);
  FIELD(std::vector<std::string>, hyperlinknameList);

  void Init();
};
class GetresourcesCfgLoader : public LoaderOf<GetresourcesCfg, "getresources_cfg", &GetresourcesCfg::ID,
                                  TableFormat::MessagePack, Repeated::EndsTable> {
 public:
  std::vector<Row<GetresourcesCfg>> GetList() const;  // in the order of the table
};
