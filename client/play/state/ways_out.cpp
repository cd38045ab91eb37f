// What the player would lose if he left now, and the question before he does.
#include "net/ways_out.h"

#include "core/game_event_manager.h"
#include "core/texts/language.h"
#include "net/network_manager.h"
#include "net/server_talk.h"
#include "platform/widgets/tap_under_way.h"
#include "play/state/scene_data_manager.h"
#include "play/state/sign_over_world.h"
#include "play/state/travel.h"
#include "records/bosses.h"
#include "records/events.h"
#include "records/scenes.h"
#include "records/team.h"
#include "services/events/event_checks.h"
#include "services/tasks/task_flow.h"
#include "services/team.h"
#include "tables/boss_areas.h"
#include "tables/scene_kind.h"
#include "tables/teams.h"
#include "ui/dialogs/common_message_panel.h"

namespace {
int SceneOf(int event) {
  const Ref<RuleCfg> rule = FindRule(event);
  return rule ? ParseInt(rule->GetProp("scene")) : 0;
}

// ---- the lands of the great beasts, and their house

std::string LeavesArea(const BossArea& area) {
  const bool isLedOut = MainPlayer()->GetPropInt(area.anger) >= area.Setting("MaxAngerValue");
  return isLedOut ? "" : GameItemUtil::GetLanguage("system_91000190");
}
bool HasPaidInHouse(int scene) {
  constexpr int house = 2;  // the page of its bosses
  for (const Row<BossCloneCfg>& row : ConfigManager::Get<BossCloneLoader>()->GetConfigByPageType(house))
    if (SceneOf(row->ID) == scene) return MainPlayer()->GetPropInt("VIPLevel") < row->VIPLevel && row->NoVIPValue > 0;
  return false;
}

// ---- instances

bool TakesEntry(const RuleCfg& event) {
  if (RuleUtils::EventsAllowed(event) != RuleUtils::NoLimit || !RuleUtils::GetItemCost(event).empty() ||
      !RuleUtils::GetPersonalBossItemCost(event).empty())
    return true;
  // A later stage has no door of its own: he has paid at that of the first.
  for (auto& earlier : event.RecursiveFindChildByExecute("condi_event_completed")) {
    const Ref<RuleCfg> before = FindRule(ParseInt(earlier->GetProp("event_id")));
    if (before && ParseInt(before->GetProp("NextCloneEvent")) == event.ID) return TakesEntry(*before);
  }
  return false;
}
// The server knows; where it doesn't tell, the rule says what is usual.
bool HasPaid(const RuleCfg& event) { return MainPlayer()->GetPropInt("HasPaidEntry", TakesEntry(event)) > 0; }
std::string LeavesEvent(NetObject& scene) {
  const bool isQuiz = scene.GetPropLong("QuesStartTime") > 0;  // which tells from the first when it ends
  const bool goesOn = isQuiz && (scene.GetPropInt("QuestionIndex") == 0 || scene.GetPropInt("QuestionID") > 0);
  if (scene.GetPropLong("FinishTime") > 0 && !goesOn) return "";
  const Ref<RuleCfg> rule = FindRule(scene.GetPropInt("EventID"));
  const std::string own = rule ? rule->GetProp("ExitSceneLan") : "";
  return GameItemUtil::GetLanguage(SceneDataManager::IsCreateRole() ? "system_ui_auto_2934"
          : !own.empty()                                            ? own
          : isQuiz                                                  ? "QuestionPanel_8"
          : SceneDataManager::IsPrepareScene(&scene)                ? "leave_before_it"
          : rule && HasPaid(*rule)                                  ? "public_40"
                                                                    : "leave_for_free");
}

// By "SceneID": places may look like another one, and then have the config id of that.
std::string LossNow() {
  const Ref<NetObject> scene = NetObjectManager::Scene();
  if (!MainPlayer()) return "";
  const int here = scene->GetPropInt("SceneID");
  if (const BossArea* area = BossAreas::OfScene(here)) return LeavesArea(*area);
  if (HasPaidInHouse(here)) return GameItemUtil::GetLanguage("leave_house");
  return IsFBScene(scene) ? LeavesEvent(*scene) : "";
}

// ---- asking

// He wants to leave this scene. He may still turn back at the next door, or find it closed: then he is asked anew.
class Consent : public ManagerTemplate<Consent> {
 public:
  bool Holds() const { return isOnTheWay_ || FrameClock::Now() <= until_; }
  void GiveFor(const Callback<void()>& go) {
    isOnTheWay_ = true;
    until_ = 0;
    go();
    isOnTheWay_ = isOnTheWay_ && IsAtDoor();
  }
  void Use() {
    constexpr double forTheServer = 2;  // seconds
    isOnTheWay_ = false;
    until_ = FrameClock::Now() + forTheServer;
  }

 private:
  void InitManager() override {
    GameEventManager::RegisterEvent(GameEventTypes::ClosePanelEvent, {this, [this](GameEventTypes, QuickVarList&) {
      if (!isOnTheWay_ || IsAtDoor()) return;
      isOnTheWay_ = false;
      until_ = FrameClock::Now();  // if it has been closed by a yes, he goes in right now
    }});
    GameEventManager::RegisterEvent(GameEventTypes::ExitScene, {this, [this](GameEventTypes, QuickVarList&) {
      isOnTheWay_ = false;
      until_ = 0;
    }});
  }
  static bool IsAtDoor() { return GetPanel("CommonMessagePanel") || GetPanel("XWJDMessagePanel"); }

  bool isOnTheWay_ = false;
  double until_ = 0;
};
REGISTER(Consent);

std::string LossOfWhoStaysAway() { return LossNow().empty() ? "" : GameItemUtil::GetLanguage("leave_for_a_while"); }

bool Asks(const Callback<void()>& go, bool isByItsExit = false, std::string (*loses)() = LossNow) {
  if (Consent::Instance()->Holds() || LossNow().empty()) return false;
  const Ref<SceneDataManager> self = SceneDataManager::Instance();
  // the screen that wants to go may have closed
  const auto leave = [go, owner = go.Target(), wish = Wish::Begin()] {
    wish.GoOn();
    Consent::Instance()->GiveFor(go);
  };
  if (auto question = PanelManager::OpenPanel<CommonMessagePanel>("CommonMessagePanel")) {
    const GameItemUtil::Question loss{self.get(), loses, ""};
    if (isByItsExit) question->Init({self.get(), leave}, loss);
    else question->Init({self.get(), leave}, {}, loss);
  }
  return true;
}

// With others a team sets out from the open road alone: elsewhere the server only says so.
bool IsForTeam(CLIENT_CUSTOM_MESSAGE_ENUM command, std::span<const Variant> args) {
  if (command != JoinEvent::Number || Team::Count() < 2) return false;
  const auto wish = ReadSaid<JoinEvent>(args);
  return wish.company == JoinEvent::AsTeam && ConfigManager::Get<GameTargetLoader>()->GetTagetData(wish.event);
}

// Whether it leads on within the place: what he has paid is still good there.
bool StaysInside(CLIENT_CUSTOM_MESSAGE_ENUM command, std::span<const Variant> args) {
  if (command == QuitTeam::Number) return NetObjectManager::Scene()->GetPropInt("TeamID") == 0;
  const bool isEvent = command == JoinEvent::Number || command == EnterBossHouse::Number;
  if (args.empty() || (!isEvent && command != SwitchScene::Number)) return false;
  const int here = NetObjectManager::Scene()->GetPropInt("SceneID"),
            there = isEvent ? SceneOf(args[0].GetInt()) : args[0].GetInt();
  const BossArea* area = BossAreas::OfScene(here);
  if (area && here != there) return area->Has(there);
  return isEvent && here == there && !IsFBScene();
}

bool LeadsBack(CLIENT_CUSTOM_MESSAGE_ENUM command) {
  static constexpr CLIENT_CUSTOM_MESSAGE_ENUM exits[] = {
      LeaveInstance::Number, GoToSceneBefore::Number, FollowLinkOut::Number, QuitTeam::Number};
  return std::ranges::count(exits, command) > 0;
}

class PaidPlaces : public WaysOut {
  std::string WhatIsLost() override { return LossNow(); }
  bool AsksFirst(CLIENT_CUSTOM_MESSAGE_ENUM command, std::span<const Variant> args) override {
    if (Keeps(command, args)) return true;
    if (TapUnderWay() != 0 && !LeadsBack(command)) TaskFlow::State().TakesDoor();
    return false;
  }
  static bool Keeps(CLIENT_CUSTOM_MESSAGE_ENUM command, std::span<const Variant> args) {
    const std::vector<Variant> values(args.begin(), args.end());
    const Callback<void()> send{SceneDataManager::Instance().get(), [command, values] {
      NetworkManager::SendCustom(command, std::span<const Variant>(values));
    }};
    if (!LeadsBack(command) && LossNow().empty() && AsksAtSign(send)) return true;
    if (IsForTeam(command, args) || StaysInside(command, args)) return false;
    if (const Ref<Consent> consent = Consent::Instance(); consent->Holds()) {
      consent->Use();
      return false;
    }
    return Asks(send, command == LeaveInstance::Number || command == GoToSceneBefore::Number);
  }
};
REGISTER(PaidPlaces);
}  // namespace

void LeaveThen(Callback<void()> go) {
  if (!Asks(go)) go();
}
void LeaveForAWhile(Callback<void()> go) {
  if (!Asks(go, false, LossOfWhoStaysAway)) go();
}
