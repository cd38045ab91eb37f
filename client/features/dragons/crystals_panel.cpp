#include "kits/shop/salvage_panel.h"
#include "net/network_manager.h"
#include "records/dragons.h"

// Turns crystals into scales, which dragons need to grow.
class LJDecomposingUIPanel : public SalvagePanel {
  int Kinds() const override { return 3100; }
  void Salvage(const std::vector<ThingsOfAKind>& all) override { Send(ResolveCrystals{all}); }
};
REGISTER(LJDecomposingUIPanel);
