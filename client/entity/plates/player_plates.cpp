/*
 * Fills the plates of players and redraws them part by part. SetPlayerMes draws a whole plate,
 * while the PlayerChange methods touch only a plate that exists. Names and guilds get their colour
 * from ForItsSide when they are drawn, so they must be redrawn when sides change;
 * OtherPlayerStateChange does that for a player and a cart of theirs.
 */
#include "entity/plates/model_top_panel.h"
#include "entity/players/player_entity.h"
#include "entity/registry/entity_manager.h"
#include "entity/relations/rule_utils.h"
#include "properties/trials.h"
#include "records/team_battle.h"
#include "tables/honours.h"
#include "tables/scene_kind.h"
#include "tables/scenes.h"

// The plate of a player: badge, name, title, guild, and the mark of a boss's owner.

using GameItemUtil::GetLanguage;

static bool IsAnonymous(const Ref<NetObject>& player) { return player->Get(prop::Anonymous) == 1; }

// Only enemies are coloured; the main player and friends keep the plain text.
static std::string ForItsSide(const Ref<BaseEntity>& player, const std::string& text) {
  if (player->IsMainPlayer() || !RuleUtils::IsEnemy(EntityManager::MainPlayer(), player)) return text;
  return Format("<color={0}>{1}</color>", {GetLanguage("words_color_2"), text});
}

static std::string NameOf(const Ref<NetObject>& player) {
  const int scene = NetObjectManager::Scene()->ConfigID();
  auto row = ConfigManager::Get<SceneListCfgLoader>()->GetConfig(scene);
  std::string name = PlainText(player->Get(prop::Name));
  // The player's flag and the scene's row must both ask for anonymity. The name is replaced before
  // the endings are added, so an anonymous player still shows the camp.
  if (IsAnonymous(player) && row && row->IsAnonymous == 1) name = GetLanguage("Territory_Name");
  if (player->GetPropInt("RobotFlag") > 0 && !IsFBScene()) name += GetLanguage("system_91000180");
  if (GameItemUtil::GetCloneCommon() == EventDefine::FairyMagicBattlefield)
    name += Format("({0})", {GetLanguage("fairy_camp_" + std::to_string(player->Get(prop::Camp)))});
  return name;
}

static std::string GuildOf(const Ref<NetObject>& player) {
  constexpr int territoryWar = 803;
  // In this scene the camp stands in for the guild: camp 4 reads "Territory_GuildName_4".
  if (IsAnonymous(player) && NetObjectManager::Scene()->ConfigID() == territoryWar)
    return GetLanguage("Territory_GuildName_" + std::to_string(player->Get(prop::Camp)));
  return PlainText(player->Get(prop::GuildName));
}

void ModelTopPanel::SetPlayerMes(const Entity& player) {
  // To be asked before Fetch, which adds the missing plate.
  const bool isNew = !players_.Find(player->ID());
  Ref<ModelTopImageCell> cell = players_.Fetch(player->ID());
  if (!cell) return;
  SetPlayerGradeAndName(*cell, player);
  SetPlayerTitle(*cell, player);
  SetPlayerGuildName(*cell, player);
  SetActive(cell->ui.belong, player->netObject->Get(prop::BossOwner) == 1);
  // A plate that already follows its player is left to do so; a new one, or one that lost its
  // target, starts again.
  if (isNew || cell->target->Expired()) Follow(cell->target, player);
}

void ModelTopPanel::SetPlayerGradeAndName(ModelTopImageCell& cell, const Entity& player) {
  auto& ui = cell.ui;
  auto grade = ConfigManager::Get<GradeMainCfgLoader>()->GetConfig(player->netObject->Get(prop::GradeID));
  // All three are switched each time, because the plate may still show the other form of the name.
  SetActive(ui.grade, bool(grade));
  SetActive(ui.gradeName, bool(grade));
  SetActive(ui.startName, !grade);
  if (grade) SetPhoto(ui.grade, grade->GradePhoto);
  SetText(grade ? ui.gradeName : ui.startName, ForItsSide(player, NameOf(player->netObject)));
  cell.target->SetUiFollow(ui.name, true);
}

void ModelTopPanel::SetPlayerTitle(ModelTopImageCell& cell, const Entity& player) {
  auto title = ConfigManager::Get<TitleMainCfgLoader>()->GetConfig(player->netObject->Get(prop::ShowTitleID));
  // Without a title the node also leaves the follower's list, or the next update would show it
  // again.
  cell.target->SetUiFollow(cell.ui.title, bool(title));
  SetActive(cell.ui.titleIcon, bool(title));
  if (title) SetPhoto(cell.ui.titleIcon, title->TitlePhoto);
}

void ModelTopPanel::SetPlayerGuildName(ModelTopImageCell& cell, const Entity& player) {
  const std::string guild = GuildOf(player->netObject);
  cell.target->SetUiFollow(cell.ui.guild, !guild.empty());
  // An old text may remain for a player without a guild, but its node is hidden.
  if (!guild.empty())
    SetText(cell.ui.guildName, ForItsSide(player, GameItemUtil::GetLanguageThenFormat("guild_name", {guild})));
}

void ModelTopPanel::PlayerChangeNameOrGradeID(Entity player) {
  if (auto cell = players_.Find(player->ID())) SetPlayerGradeAndName(*cell, player);
}
void ModelTopPanel::PlayerChangeGuild(Entity player) {
  // Redraws the name too, so that OtherPlayerStateChange recolours both with one call.
  PlayerChangeNameOrGradeID(player);
  if (auto cell = players_.Find(player->ID())) SetPlayerGuildName(*cell, player);
}
void ModelTopPanel::PlayerChangeTitle(Entity player) {
  if (auto cell = players_.Find(player->ID())) SetPlayerTitle(*cell, player);
}

void ModelTopPanel::on_change_owner(int64_t player, bool owns) {
  if (auto cell = player > 0 ? players_.Find(player) : nullptr) SetActive(cell->ui.belong, owns);
}
void ModelTopPanel::SetBossOwer(int64_t before, int64_t now) {
  // The former owner comes first: if both IDs are the same, the mark stays on.
  on_change_owner(before, false);
  on_change_owner(now, true);
}

void ModelTopPanel::OtherPlayerStateChange(Entity player) {
  if (players_.Find(player->ID())) PlayerChangeGuild(player);
  const std::string name = player->netObject->Get(prop::Name);
  bool found = false;
  carts_.ForEach([&](int64_t id, const Ref<ModelCarCell>&) {
    // ForEach cannot stop early, so `found` skips the rest after the first match. Carts know their
    // owner by name, not by ID.
    Entity cart = found ? nullptr : EntityManager::GetEntity(id);
    if (cart && cart->netObject->Get(prop::Owner) == name) {
      found = true;
      ChangeCarState(cart);
    }
  });
}
