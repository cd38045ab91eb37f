// Text links in the chat and on the main screen: a number for the kind, a comma, and an argument.
#include "behaviour/links/hyperlink_manager.h"
#include "core/texts/language.h"
#include "entity/players/player_entity.h"
#include "entity/registry/entity_manager.h"
#include "play/state/scene_data_manager.h"
#include "records/friends.h"
#include "records/tasks.h"
#include "records/team.h"
#include "services/open_functions.h"
#include "tables/bosses.h"
#include "tables/event_rules.h"
#include "tables/scene_kind.h"
#include "tables/scenes.h"
#include "ui/items/tips_util.h"

// GoToPlace compares this with the line of a shared position, GoToBoss with the scene of the rule,
// because a boss scene is entered with its own ID as the line.
static int CurrentLine() { return NetObjectManager::Scene()->Get(prop::SceneID); }

// Sends the player to a shared position: scene, line, x, y and z.
static void GoToPlace(std::string_view place) {
  const auto parts = Split(place, '_');
  if (parts.size() != 5) return;
  const Vec3 point(ParseDouble(parts[2]), ParseDouble(parts[3]), ParseDouble(parts[4]));
  // One test for three numbers: a single infinite or undefined one makes the sum so too.
  if (!std::isfinite(point.x + point.y + point.z)) return;
  // On the same line no switch is needed, so the scene's row isn't asked.
  if (CurrentLine() == ParseInt(parts[1])) return SceneDataManager::SetNextStageAutoMoveTarget(point, true);
  const int scene = ParseInt(parts[0]);
  // Another player may have typed the link by hand. Entering a boss area would cost the player something unasked.
  const Row<SceneListCfg> row = ConfigManager::Get<SceneListCfgLoader>()->GetConfig(scene);
  if (!row || row->IsSendLocation != 1) return;
  // Forgotten if the player can't enter the scene.
  SceneDataManager::SetNextStageAutoMoveTarget(point, 0, false, scene);
  NetworkManager::SendSwitchScene(scene, ParseInt(parts[1]));
}

bool HyperlinkManager::IsBossOpen() { return ButtonControllerManager::IsButtonUnlock("BossHome", true); }

static void GoToBoss(int id) {
  if (!HyperlinkManager::IsBossOpen()) return;
  const Ref<RuleCfg> rule = FindRule(id);
  if (!rule) return LogInfo(Format("无法找到对应Rule -----> ID = {0}", {id}));
  if (!ConfigManager::Get<BossCloneLoader>()->GetConfigByID(id))
    return LogInfo(Format("无法找到对应BossCloneCfg -----> ID = {0}", {id}));
  const int boss = RuleUtils::GetCloneBossConfigID(rule), scene = rule->Int("scene");
  if (boss == 0) return LogInfo(Format("无法找到对应Boss ID -----> ID = {0}", {id}));
  // Only after every lookup has succeeded, so a link that leads nowhere doesn't interrupt the
  // auto-fight.
  if (Ref<PlayerEntity> player = EntityManager::MainPlayer()) player->StopSmart();
  const bool isHere = CurrentLine() == scene;
  // The target is set in both cases; from elsewhere it is stored for the scene that the request
  // below asks for.
  SceneDataManager::SetNextStageAutoMoveTarget(RuleUtils::GetBossPosition(boss, *rule), boss, isHere, scene);
  if (!isHere) NetworkManager::SendSwitchScene(scene, scene);
}

void HyperlinkManager::RequestTeam(int teamId) {
  // A team ID below 1 means no team. Without a player the same message appears and nothing is
  // sent.
  if (!MainPlayer() || MainPlayer()->Get(prop::TeamID) >= 1)
    return GameItemUtil::ShowSystemMessageByLanguage("public_31");
  Send(AskToJoinTeam{teamId});
}

void HyperlinkManager::OnClickHref(const std::string& hrefName) {
  const auto parts = Split(hrefName, ',');
  // Needs a kind and an argument; whatever follows a second comma is ignored.
  if (parts.size() < 2) return;
  const std::string argument(parts[1]);
  // Only kind 15 uses the pair.
  const auto pair = Split(argument, ';');
  switch (ParseInt(parts[0])) {
    case 1:
      if (!argument.empty()) Send(SeePlayer{argument});
      break;
    case 2:
    case 3: TipsUtil::OnlyShowTipsByID(ParseInt(argument)); break;
    case 4: RequestTeam(ParseInt(argument)); break;
    case 5: GoToBoss(ParseInt(argument)); break;
    case 10:
      // The place waits here until OnEnterScene sends it through this method again. A second tap
      // replaces the first.
      if (WouldLoseEntry()) Instance()->delayedPlace_ = argument;
      else GoToPlace(argument);
      break;
    case 15:
      // "15,12;900" asks to help with the cart of owner 900 in scene 12.
      if (pair.size() == 2) Send(HelpCart{.scene = ParseInt(pair[0]), .owner = ParseLong(pair[1])});
      break;
    case 99:
      // Shows nothing if this client doesn't know the object.
      if (Ref<NetObject> thing = NetObjectManager::GetNetObject(ObjectIDTypes::ViewObject, ParseLong(argument)))
        TipsUtil::OnlyShowTipsByNetObj(thing);
      break;
    default: break;
  }
}
