#include "features/marriage/couple.h"

#include "core/texts/language.h"
#include "figures/show_models.h"
#include "net/server_time_manager.h"
#include "tables/equipment.h"
#include "tables/named.h"
#include "tables/roles.h"
#include "tables/tricks.h"

namespace Couple {

int Own(const char* property) { return MainPlayer()->GetPropInt(property); }
int64_t PartnerId() { return std::max<int64_t>(0, MainPlayer()->Get(prop::lover_id)); }
FoundRow<Friends> Partner() {
  return IsMarried() ? Friends::Find(MainPlayer(), &Friends::role, PartnerId()) : std::nullopt;
}
int SexOf(const Friends& who) { return ConfigManager::Get<RoleKeyCfgLoader>()->GetSexByRoleKey(who.roleKey); }

int DaysMarried(double day) {
  constexpr int longest = 10'000;
  const int days =
      (ServerTimeManager::GetCurrDateTime().Date() - ServerTimeManager::ConvertDoubleToDateTime(day).Date()).Days();
  return days < 0 || days > longest ? 0 : days;
}
int DaysLeft(const char* box) {
  constexpr int length = 30;
  const int start = Own(box);
  return start < 1
      ? 0
      : std::max(0,
            length - (ServerTimeManager::GetCurrDateTime() - ServerTimeManager::ConvertDoubleToDateTime(start)).Days());
}
std::string LockText(int level) {
  const bool isOpen = level > 0;
  return GameItemUtil::GetLanguageThenFormat(
      "HeartLockPanel_3", {isOpen ? level / 10 + 1 : 0, isOpen ? level % 10 : 0});
}

// ---- figures

static Ref<NetObject> Dressed(int roleKey, int sex, int head, int weapon) {
  constexpr int hats = 100, groom = 8, bride = 7;  // heads under a hat follow those without one
  Ref<NetObject> figure = NetObjectManager::CreateClientObject(0);
  figure->Set(prop::RoleKey, roleKey);
  figure->Set(prop::Sex, sex);
  figure->Set(prop::Body, Named::WeddingClothes);
  figure->Set(prop::Weapon, weapon);
  figure->Set(prop::Head, head % hats + (sex == Man ? groom : bride) * hats);
  return figure;
}
void ShowSelf(const Ref<RenderRotation>& stage, const std::string& panel) {
  Ref<NetObject> figure = Dressed(Own("RoleKey"), Own("Sex"), Own("Head"), Own("Weapon"));
  figure->Set(prop::Faction, Own("Faction"));
  ShowFigure(stage, figure, panel);
}
void ShowPartner(const Ref<RenderRotation>& stage, const std::string& panel, const Friends& partner) {
  Ref<NetObject> figure = Dressed(partner.roleKey, SexOf(partner), Own("lover_head"), Own("lover_wp"));
  if (auto weapon = FindPiece(Own("lover_wp"))) {
    if (const int style = ConfigManager::Get<TricksMainCfgLoader>()->GetCfgById(weapon->WeaponType))
      figure->Set(prop::Faction, style);
    figure->SetPropString(
        "Controller", Format(SexOf(partner) == Man ? "100{0}_boy" : "100{0}_girl", {weapon->WeaponType}));
  }
  ShowFigure(stage, figure, panel);
}

}  // namespace Couple
