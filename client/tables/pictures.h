#pragma once  // To know what old pictures and their pieces give: QmshtPropCfgLoader
#include "core/config/loader_of.h"

// A picture, under a thousand times its page, and its ten pieces, under that and their number.
struct QmshtPropCfg {
  FIELD(int, ID);
  FIELD(int, Color);                      // in which album it is, 1 to 4
  SOURCE_NAMES(std::string, Prop, "bonus,");
  FIELD(std::vector<int64_t>, propList);  // packed properties; the fourth of a piece stands beside it

  void Init();
};
class QmshtPropCfgLoader : public LoaderOf<QmshtPropCfg, "qmsht_prop_cfg"> {
 public:
  static constexpr int pieces = 10;
  Row<QmshtPropCfg> GetConfigByID(int id) const { return GetConfig(id); }
  Row<QmshtPropCfg> GetAllUnlockConfigByPage(int page) const { return GetConfig(page * 1000); }
  Row<QmshtPropCfg> GetDebrisConfigByPageAndIndex(int page, int piece) const { return GetConfig(page * 1000 + piece); }
  std::vector<int> GetPagesByColor(int color) const;
  // What a picture gives when the pieces of that mask are in it: each by itself, and all together once it is whole.
  std::vector<int64_t> GainsOf(int page, int mask) const;
};
