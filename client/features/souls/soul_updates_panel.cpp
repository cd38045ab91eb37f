#include "features/souls/worn_souls.h"
#include "kits/treasures/raise_panel.h"
#include "records/souls.h"
#include "ui/openings/runes.h"

// A worn soul gets its next level. The arguments are the container and the soul.
class SoulUpdatesPanel : public RaisePanel {
  void OnStart() override {
    const auto given = Given<RaiseWornSoul>();
    ShowTreasure(given.bag == VIEW_ID_SOUL_BOX ? given.soul : nullptr);
  }
  void Register() override { Listen<SoulRaised>({this, &SoulUpdatesPanel::OnRisen}); }
  void Ask() override { Send(RaiseSoul{VIEW_ID_SOUL_BOX, treasure}); }
  void OnClose() override { treasure = nullptr; }
  Level LevelOf(const Ref<NetObject>& soul) const override {
    return RaisePanel::LevelOf<SoulAttributeFormulaCfgLoader>(
        ConfigManager::Get<SoulMainCfgLoader>()->GetConfig(soul->ConfigID()));
  }
};
REGISTER(SoulUpdatesPanel);
