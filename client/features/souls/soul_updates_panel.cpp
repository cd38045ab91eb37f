#include "features/souls/worn_souls.h"
#include "kits/treasures/raise_panel.h"

// A worn soul gets its next level. The arguments are the container and the soul.
class SoulUpdatesPanel : public RaisePanel {
 public:
  SoulUpdatesPanel()
      : RaisePanel(VIEW_ID_SOUL_BOX, CLIENT_CUSTOMMSG_UPDATE_SOUL, SERVER_CUSTOMMSG_SOUL_UPGRADE_RESULT) {}

 private:
  void OnStart() override {
    ShowTreasure(
        Data().Count() == 2 && Data().GetInt(0) == VIEW_ID_SOUL_BOX ? Data().GetObject<NetObject>(1) : nullptr);
  }
  void OnClose() override { treasure = nullptr; }
  Level LevelOf(const Ref<NetObject>& soul) const override {
    auto row = ConfigManager::Get<SoulMainCfgLoader>()->GetConfig(soul->ConfigID());
    auto more = row ? ConfigManager::Get<SoulAttributeFormulaCfgLoader>()->GetConfig(row->FormulaID) : nullptr;
    if (!more) return {};
    const auto formulas = more->UpgradeAddProp();
    return {row->MaxLevel, row->UpCapitalType, row->UpgradeExp, {formulas.begin(), formulas.end()}, 8000064};
  }
};
REGISTER(SoulUpdatesPanel);
