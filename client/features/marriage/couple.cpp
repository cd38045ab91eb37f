/*
 * Reads the state of the player's marriage from properties of the main player and turns it into
 * numbers, texts and pictures. The properties are read again at each call and nothing is cached
 * here, so the results follow the latest values from the server. The pictures go into a
 * RenderRotation, whose size is set after its content: square for a figure, narrow for an outline.
 */
#include "features/marriage/couple.h"

#include "core/texts/language.h"
#include "figures/render_rotation.h"
#include "figures/render_texture_manager.h"
#include "net/server_time_manager.h"
#include "tables/equipment.h"
#include "tables/named.h"
#include "tables/roles.h"
#include "tables/tricks.h"

namespace Couple {

int Own(const char* property) { return MainPlayer()->GetPropInt(property); }
// A negative id becomes 0, so that IsMarried() and Partner() have one value for "not married".
int64_t PartnerId() { return std::max<int64_t>(0, MainPlayer()->Get(prop::lover_id)); }
FoundRow<Friends> Partner() {
  return IsMarried() ? Friends::Find(MainPlayer(), &Friends::role, PartnerId()) : std::nullopt;
}
int SexOf(const Friends& who) { return ConfigManager::Get<RoleKeyCfgLoader>()->GetSexByRoleKey(who.roleKey); }

int DaysMarried(double day) {
  constexpr int longest = 10'000;
  const int days =
      (ServerTimeManager::GetCurrDateTime().Date() - ServerTimeManager::ConvertDoubleToDateTime(day).Date()).Days();
  // Both dates lose their time of day, so a wedding at 23:00 is one day old at 01:00. A day in the
  // future or more than 10,000 days back gives 0.
  return days < 0 || days > longest ? 0 : days;
}
int DaysLeft(const char* box) {
  constexpr int length = 30;
  const int start = Own(box);
  // A start below 1 means no box. One begun 12 days ago has 18 days left, and after 30 days the
  // result stays 0.
  return start < 1
      ? 0
      : std::max(0,
            length - (ServerTimeManager::GetCurrDateTime() - ServerTimeManager::ConvertDoubleToDateTime(start)).Days());
}
std::string LockText(int level) {
  const bool isOpen = level > 0;
  // Ten levels make a stage: level 24 gives stage 3 with 4 flowers, level 30 gives stage 4 with
  // none. Without a lock both numbers are 0.
  return GameItemUtil::GetLanguageThenFormat(
      "HeartLockPanel_3", {isOpen ? level / 10 + 1 : 0, isOpen ? level % 10 : 0});
}

// ---- pictures of the couple

// A photo that fills its frame keeps its size only if it is tied to the middle of the frame first.
static void Resize(const Ref<RenderRotation>& photo, Vec2 size) {
  Rect& rect = *photo->node->GetRect();
  if (rect.AnchorMin() != rect.AnchorMax()) rect.SetAnchors(Vec2(0.5f), Vec2(0.5f));
  rect.SetSize(size);
}
void ShowFigure(const Ref<RenderRotation>& photo, const Ref<RenderObject>& figure) {
  photo->SetRenderObject(figure);
  Resize(photo, {512, 512});
}
void ShowPartner(const Ref<RenderRotation>& photo, const std::string& panel, int roleKey, int sex) {
  constexpr Vec3 aboveTheEdge{0, 0.12f, 0};
  Ref<NetObject> figure = NetObjectManager::CreateClientObject(0);
  figure->Set(prop::RoleKey, roleKey);
  figure->Set(prop::Sex, sex);
  figure->Set(prop::Head, Own("lover_head"));
  figure->Set(prop::Body, Named::WeddingClothes);
  figure->Set(prop::Weapon, Own("lover_wp"));
  // Without a known weapon the figure gets neither a faction nor a controller. For a weapon type 3
  // the controller of a man is "1003_boy".
  if (auto weapon = FindPiece(Own("lover_wp"))) {
    if (const int style = ConfigManager::Get<TricksMainCfgLoader>()->GetCfgById(weapon->WeaponType))
      figure->Set(prop::Faction, style);
    figure->SetPropString("Controller", Format(sex == Man ? "100{0}_boy" : "100{0}_girl", {weapon->WeaponType}));
  }
  ShowFigure(photo, RenderTextureManager::RenderMultiEntity(figure, aboveTheEdge, Vec3(0), panel, true, true));
}
void ShowOutline(const Ref<RenderRotation>& photo, int sex) {
  photo->SetRenderObject(nullptr);
  SetRawPhoto(Ref<Node>(photo->node), sex == Man ? "love_man" : "love_female");
  Resize(photo, {256, 512});
}

}  // namespace Couple
