#include "core/config/system_cfg.h"
#include "records/fights.h"
#include "records/skills.h"
#include "sandbox/answers/answers.h"
#include "sandbox/answers/fight/cast.h"
#include "sandbox/answers/fight/fights.h"
#include "sandbox/answers/fight/strength.h"
#include "sandbox/answers/role/growth.h"
#include "tables/roles.h"
#include "tables/tricks.h"

// Fighting styles: each has its own skills and weapon, and a strength that grows with the level.
namespace sandbox {
namespace {
constexpr int TrialStyle = 2000;
struct BeforeTrial {
  FIELD(int, style);
};

// The skill bar of each style, as the player has arranged it.
struct ArrangedBar {
  FIELD(std::vector<int>, skills);
};
struct ArrangedBars {
  FIELD(ById<ArrangedBar>, ofStyle);
};

void TakeUp(Player& p, int style) {
  constexpr size_t places = 6;
  auto skills = ConfigManager::Get<TricksPropCfgLoader>();
  auto shown = SkillBar::Of(p);
  SkillBar bar = shown[0];
  auto& arranged = p.State<ArrangedBars>().ofStyle;
  if (const int before = p.Get(prop::Faction); before && before != TrialStyle && shown.Count() > 0)
    arranged[before].skills.assign(bar.skill.begin(), bar.skill.begin() + places);
  const auto own = arranged.find(style);
  for (size_t place = 0; place < places; ++place)
    bar.skill[place] = own != arranged.end() && own->second.skills.size() == places
        ? own->second.skills[place]
        : skills->GetSkillIdByPos(style, int(place));
  if (shown.Count() == 0) shown.Add(bar);
  else shown.Set(0, bar);
  p.Set(prop::Faction, style);
  Grow(p);
}

struct LastChange {
  using EndsWithServer = void;
  int64_t at = 0;
};

// Changes the style, even in a fight, once the current attack may be interrupted. Then the player must wait before the
// next change.
void ChangeStyle(Player& p, int style) {
  Ref<Cast> cast = CastOf(p);
  if (!style || style == p.Get(prop::Faction)) return;
  const int64_t since = p.world.Now() - p.State<LastChange>().at;
  if (since >= 0 && since < 1000 * ParseInt(SystemValue("Faction", "CoolDownTime"))) return p.Notice("system_91000029");
  if (cast && !cast->CanBreak()) return p.world.After(0.1, {&p, [&p, style] { ChangeStyle(p, style); }});
  if (cast) cast->End();
  p.State<LastChange>().at = p.world.Now();
  TakeUp(p, style);
}

// Gives the role's own style and two others to change to. Copies of players have a style already, but not its skills.
void BeginStyle(Player& p) {
  if (p.Get(prop::Faction) == TrialStyle) {  // the connection was lost while trying this style
    const int before = p.State<BeforeTrial>().style;
    return TakeUp(p, before ? before : StylesInUse::Of(p)[0].style);
  }
  if (p.Get(prop::Faction) && SkillBar::Of(p).Count() > 0) return;
  auto role = ConfigManager::Get<RoleKeyCfgLoader>()->GetConfig(p.Get(prop::RoleKey));
  constexpr int First = 1001, Styles = 4, Slots = 3;
  const int own = p.Get(prop::Faction) ? p.Get(prop::Faction) : role ? role->TricksID : First;
  for (int i = 0; i < Slots; ++i) StylesInUse::Of(p).Add({.style = First + (own - First + i) % Styles});
  TakeUp(p, own);
  StrengthenPlayer(p);
}
}  // namespace

ANSWERS {
  When(NewRole, BeginStyle);
  When(SceneEntered, BeginStyle);
  When(LevelReached, [](Player& p, int level) {
    if (level == p.Get(prop::Level)) StrengthenPlayer(p);
  });

  On<ChangeToStyle>(
      [](Player& p, const ChangeToStyle& wish) { ChangeStyle(p, StylesInUse::Of(p)[wish.slot - 1].style); });
  On<TryStyle>([](Player& p, const TryStyle& wish) {  // tries a style, or goes back to a known one
    const int style = wish.style.value_or(0);
    if (style == TrialStyle && p.Get(prop::Faction) != TrialStyle) p.State<BeforeTrial>().style = p.Get(prop::Faction);
    if (style == TrialStyle || KnownStyles::Has(p, style)) TakeUp(p, style);
  });
  // New roles have the first of two styles, and can choose the second instead.
  On<ChooseFirstStyle>([](Player& p, const ChooseFirstStyle& wish) {
    if (wish.style == 1002) TakeUp(p, 1002);
  });
  Word("style ID: sets the fighting style: 1001 sword, 1002 fan, 1003 staff, 1004 greatblade", [](Player& p, Args a) {
    auto style = ConfigManager::Get<TricksMainCfgLoader>()->GetConfig(a.Int(0));
    if (!style) throw std::runtime_error("there is no style " + a.Text(0));
    TakeUp(p, a.Int(0));
  });
  Word("fight on|off: lets the monsters of the scene act, or stops them",
      [](Player& p, Args a) { FightsIn(*p.scene.Get()).isOn = a.Text(0) != "off"; });
  Word("spawn NPC [COUNT]: puts monsters or persons of content/sandbox/npcs.tsv before the player",
      [](Player& p, Args a) {
    std::string ids;
    for (int i = 0; i < std::clamp(a.Int(1, 1), 1, 100); ++i) {
      const Vec3 ahead(std::cos(p.orient), 0, std::sin(p.orient)), aside(-ahead.z, 0, ahead.x);
      const Vec3 at = p.at + ahead * float(4 + i / 6 * 2) + aside * float(i % 6 % 2 ? i % 6 + 1 : -(i % 6));
      Ref<SceneObject> who = p.scene->Add(std::string_view(a.Text(0)), at, OrientTowards(at, p.at));
      if (!who) throw std::runtime_error("there is no " + a.Text(0));
      ids += (ids.empty() ? "" : " ") + std::to_string(who->id);
    }
    return ids;
  });
}

}  // namespace sandbox
