#pragma once
#include "core/config/loader_of.h"

// What makes a player stronger: what each resource is for, and where to get it.
struct GetresourcesCfg {
  FIELD(int, ID);
  NAMES(std::string, name, "text");                    // a key, as the texts below
  NAMES(std::string, icon, "picture");
  NAMES(std::string, language_1, "text");              // what it is for
  NAMES(std::string, language_2, "text");              // where to get it
  // Links to these places, separated by ","; the next two columns have their pictures and names.
  NAMES(std::string, hyperlinkevent, "link,");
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
