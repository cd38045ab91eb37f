#pragma once  // To know the bonuses of old pictures and their pieces: QmshtPropCfgLoader
#include "core/config/loader_of.h"

// A picture or one of its ten pieces. The ID of a picture is its page × 1000; its pieces follow.
struct QmshtPropCfg {
  FIELD(int, ID);
  FIELD(int, Color);                      // the album, 1 to 4
  SOURCE_NAMES(std::string, Prop, "bonus,");
  FIELD(std::vector<int64_t>, propList);  // packed properties; a piece shows the fourth one beside it

  void Init();
};
class QmshtPropCfgLoader : public LoaderOf<QmshtPropCfg, "qmsht_prop_cfg"> {
 public:
  static constexpr int pieces = 10;
  Row<QmshtPropCfg> GetConfigByID(int id) const { return GetConfig(id); }
  Row<QmshtPropCfg> GetAllUnlockConfigByPage(int page) const { return GetConfig(page * 1000); }
  Row<QmshtPropCfg> GetDebrisConfigByPageAndIndex(int page, int piece) const { return GetConfig(page * 1000 + piece); }
  std::vector<int> GetPagesByColor(int color) const;
  // The bonuses of the pieces in `mask`, and those of the whole picture once it is complete.
  std::vector<int64_t> GainsOf(int page, int mask) const;
};
