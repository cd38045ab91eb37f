#include "features/souls/worn_souls.h"

#include "core/texts/language.h"
#include "tables/properties.h"

std::vector<SoulAt> SoulsIn(E_VIEW_ID_DEF id) {
  std::vector<SoulAt> souls;
  Ref<NetView> view = NetObjectManager::GetView(id);
  if (view) view->EnumerateOcuppied([&](int slot, const Ref<NetObject>& soul) {
    if (auto config = ConfigManager::Get<SoulMainCfgLoader>()->GetConfig(soul->ConfigID())) souls.push_back({slot, soul, config});
    return true;
  });
  return souls;
}

Ref<NetObject> WornSoul(int place) {
  Ref<NetView> box = NetObjectManager::GetView(VIEW_ID_SOUL_BOX);
  return box ? box->GetViewObject(place) : nullptr;
}

bool IsKindWorn(int kind) {
  return std::ranges::any_of(SoulsIn(VIEW_ID_SOUL_BOX), [&](const SoulAt& worn) { return (worn.config->MSType & kind) > 0; });
}

std::string SoulGains(const Ref<NetObject>& soul) {
  std::string lines;
  for (int row = 0; row < soul->GetRecordRowNum("AddPropRec"); ++row) {
    const std::string property = soul->GetRecordValue("AddPropRec", row, 0).GetString();
    const double value = soul->GetRecordValue("AddPropRec", row, 1).GetDouble();
    const bool isPercent = ConfigManager::Get<RolePropCfgLoader>()->GetConfig(property) == 1;
    lines += (lines.empty() ? "" : "\n") + GameItemUtil::GetLanguage(property) + "+" + (isPercent ? Format("{0:F2}%", {value * 100}) : std::to_string(int64_t(value)));
  }
  return lines;
}
