#pragma once
#include "core/config/loader_of.h"

// What a player grows with: what it is good for, and where it comes from.
struct GetresourcesCfg {
  FIELD(int, ID);
  FIELD(std::string, name);        // language keys
  FIELD(std::string, icon);
  FIELD(std::string, language_1);  // what it is for
  FIELD(std::string, language_2);  // where one gets it
  SOURCE_FIELD(std::string, hyperlinkevent);  // ways there, between ",": links, their pictures and names
  SOURCE_FIELD(std::string, hyperlinkicons);
  SOURCE_FIELD(std::string, hyperlinkname);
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
