/*
 * Decides whether the player can enter an event's instance, asks where needed, and then sends the
 * request to the server. TeamPrePareEnterClone passes team leaders on to EnterCloneSingle, which
 * asks for a confirmation if nobody else is in the team. The answers run later through Later, so
 * they capture the event's ID by value and don't rely on the screen that asked. The conditions and
 * help values are read from the event's rule by property name.
 */
#include "world/instance_entry.h"

#include "core/texts/language.h"
#include "core/texts/markup.h"
#include "net/net_object_manager.h"
#include "net/network_manager.h"
#include "play/state/travel.h"
#include "records/events.h"
#include "records/team.h"
#include "tables/rules.h"
#include "tables/scene_kind.h"
#include "ui/openings/teams.h"
#include "ui/panels/panel_manager.h"
#include "world/scene_manager.h"

namespace GameItemUtil {
static std::string PropOfEvent(int event, std::string_view name) {
  Ref<RuleCfg> rule = FindRule(event);
  return rule ? rule->GetProp(name) : "";
}
// Makes an action that works even if the screen that asked has closed.
static Action Later(std::function<void()> action) { return {PanelManager::Instance().get(), std::move(action)}; }
// The player is in the count too, so a team of one has no mates.
static bool HasTeamMates(const Ref<NetObject>& player) { return TeamMembers::Of(player).Count() > 1; }

static void AskToGoAlone(std::function<void()> go) {
  CommonMessage(Later(std::move(go)), {}, GetLanguage("public_41"));
}

// ---- entering

void TeamPrePareEnterClone(const Ref<NetObject>& player, int event) {
  if (player->Get(prop::TeamID) > 0) {
    // Equal IDs mean that the player leads the team. Other members just get a message, as they
    // can't start for the team.
    if (player->Get(prop::RGuid) == player->Get(prop::LeaderID)) return EnterCloneSingle(player, event);
    return ShowSystemMessageByLanguage("public_35");
  }
  CommonMessage(Later([event] {
    Send(CreateTeam{event});
    // The panel has to be opened before the call below can reach it.
    OpenPanel(SeeTeamsFor{.event = event});
    CallPanel("TeamsPanel", "StartEcruit");
  }),
      {}, GetLanguage("public_39"));
}

void EnterCloneSingle(const Ref<NetObject>& player, int event) {
  auto enter = [event] { Send(JoinEvent{.event = event, .company = JoinEvent::AsTeam}); };
  if (HasTeamMates(player)) return enter();
  AskToGoAlone([enter] {
    enter();
    ClosePanel("TeamsPanel");
  });
}

void EnterMobaClone(const Ref<NetObject>& player, int event) {
  auto enter = [event] { Send(JoinMatch{.event = event, .isTeam = int32_t(1)}); };
  if (HasTeamMates(player)) return enter();
  AskToGoAlone([enter] {
    ClosePanel("TeamsPanel");
    // The selection isn't opened while the main battle panel exists.
    if (!GetPanel("MakinoBattleMainPanel")) OpenPanel("MakinoBattleSelectPanel");
    enter();
  });
}

// ---- conditions

bool IsSceneExsitByEventID(int event) {
  const std::string scene = PropOfEvent(event, "scene");
  // An event without a scene passes, since there is nothing to download.
  if (scene.empty() || SceneManager::VerifySceneResExists(ParseInt(scene))) return true;
  PanelManager::OpenDownLoadPanel();
  return false;
}

bool SweepBagFull(int event, int bossLevel) {
  // An unknown event gives false without a message.
  if (!FindRule(event)) return false;
  // Other kinds of event need no room in this bag.
  if (EventDefine(ParseInt(PropOfEvent(event, "EventDefine"))) != EventDefine::PaoXiao) return true;
  constexpr int eachBoss = 6, always = 80;
  Ref<NetView> bag = NetObjectManager::GetView(VIEW_ID_SOUL_BAG);
  // For 3 bosses, 6 * 3 + 80 = 98 places must be free. If the view of the bag is missing, the
  // check fails as for a full one.
  if (bag && bag->Capacity() >= bag->ChildCount() + eachBoss * bossLevel + always) return true;
  ShowSystemMessageByLanguage("system_91000247");
  return false;
}

// ---- helping other players

std::string GetHelpPoint(int event) {
  const std::string points = PropOfEvent(event, "HelpPoint");
  const auto parts = Split(points, ',');
  // One or two parts are accepted and the last counts: "5,20" gives "20". Three parts give an
  // empty text.
  return parts.empty() || parts.size() > 2 ? "" : std::string(parts.back());
}
int GetHelpCount(int event) {
  constexpr int most = 20;
  // Events with the same GroupEventID share one count: after 3 helps, 17 are left for each of
  // them.
  return most - EventCounts::Find(MainPlayer(), ParseInt(PropOfEvent(event, "GroupEventID")))->helpsUsed;
}
}  // namespace GameItemUtil
