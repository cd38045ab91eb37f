#include "combat/requests/behavior_buffer_manager.h"
#include "devtools/script/command.h"
#include "devtools/script/on_screen.h"
#include "effects/alert_effect_helper.h"
#include "entity/players/player_entity.h"
#include "entity/registry/entity_manager.h"
#include "platform/input/input.h"
#include "platform/nav/navigation.h"
#include "platform/widgets/describe.h"
#include "records/events.h"
#include "records/skills.h"
#include "tables/skills.h"
#include "ui/panels/panel_manager.h"

// fight aside|stands|alone LEAST MOST [COUNT] NAME: fights until COUNT monsters of that name are dead, or the player
// is. "aside" avoids the areas that glow on the ground, "stands" ignores them, and "alone" uses auto-fight. The
// player's lowest health in percent must be between LEAST and MOST; 0 means dead. Without a name, it fights until the
// event ends.
struct FightCommand : ScriptCommand {
  static constexpr int attack = 2, skill = 3;  // the fingers that hold these buttons
  static constexpr float nearby = 1.2f;         // metres to keep from glowing areas

  Routine Run() override {
    how_ = Word(1, "aside, stands or alone");
    if (how_ != "aside" && how_ != "stands" && how_ != "alone")
      throw ScriptError("write fight aside, fight stands or fight alone");
    const int least = int(Number(2, 0)), most = int(Number(3, 100));
    const size_t names = words.size() > 4 && ParseInt(words[4]) > 0 ? 5 : 4;
    const int count = names > 4 ? ParseInt(words[4]) : 1;
    name_ = words.size() > names ? Rest(names) : "";
    const Callback<bool()> isOver{this, [this, count] { return Goes(count); }};
    Subscriptions events;
    events.Listen<EventOver>({this, [this](const EventOver& end) { isWon_ = end.isWon; }});
    const std::string late = name_.empty() ? "the event is not over" : name_ + " is not dead";
    co_await WaitFor(late, 240, isOver);
    Hold(false);
    answer.Add("seconds", std::round(fought_));
    answer.Add("health", Health());
    answer.Add("least", least_);
    answer.Add("fallen", int(fallen_.size()));
    answer.Add("won", isWon_);
    if (least_ < least || least_ > most)
      throw ScriptError(Format("the player's lowest health was {0} %, not {1} to {2} %", {least_, least, most}));
  }

 private:
  static Ref<PlayerEntity> Player() { return EntityManager::MainPlayer(); }
  static int Health() { return Player()->IsDead() ? 0 : MainPlayer()->Get(prop::HPRatio); }

  bool Goes(int count) {  // called every frame; returns true when the fight is over
    if (!Player() || (name_.empty() && NetObjectManager::Scene()->Get(prop::EventID) == 0))
      return false;  // the event hasn't started yet
    least_ = std::min(least_, Health());
    for (auto& [id, entity] : EntityManager::Entities())
      if (entity->netObject->Get(prop::Name) == name_) (entity->IsDead() ? fallen_ : met_).insert(id);
    std::erase_if(fallen_, [&](int64_t id) { return !met_.contains(id); });  // from an earlier fight
    const bool isOver =
        name_.empty() ? NetObjectManager::Scene()->Get(prop::FinishTime) > 0 : int(fallen_.size()) >= count;
    if (Player()->IsDead() || isOver) return true;
    for (const char* opensByItself :
        {"BoxOpenUIPanel", "ItemSelectPanel", "TitleObtainUIPanel", "PromptInitialRechargeUIPanel"})
      if (IsShown(opensByItself)) PanelManager::ClosePanel(opensByItself);
    // these buttons are hidden while a cutscene is playing
    if (!IsShown("DualTouchPanel")) {
      Hold(false);
      return false;
    }
    if (MainPlayer()->Get(prop::FightState) == 1) fought_ += FrameClock::FrameTime();
    if (LetsHimselfFight(how_ == "alone") || how_ == "alone") return false;
    if (how_ == "aside" && StepsAside()) return false;
    Hold(true);
    UseSkills();
    return false;
  }

  // ---- avoiding areas that glow, after a short time to react

  static std::vector<Ref<GroundAlert>> Warnings() {
    std::vector<Ref<GroundAlert>> all;
    for (const Ref<Node>& top : Scene::TopNodes())
      for (auto& alert : top->GetAllBelow<GroundAlert>())
        if (alert->Warns()) all.push_back(alert);
    return all;
  }
  bool StepsAside() {
    constexpr double notices = 0.4;
    constexpr float steep = 4;  // in metres: the largest difference in height on the way
    const auto warnings = Warnings();
    auto isWarned = [&](Vec3 place) {
      return std::ranges::any_of(warnings, [&](auto& alert) { return alert->Covers(place, nearby); });
    };
    const double now = FrameClock::RealNow();
    if (warnings.empty()) {
      seenAt_ = 0;
      return isAside_ = false;
    }
    if (!isWarned(Player()->Position())) return isAside_;
    if (seenAt_ == 0) seenAt_ = now;
    if (now - seenAt_ < notices || Player()->IsAutoMoving()) return isAside_;
    Hold(false);
    isAside_ = true;
    for (float way = 1; way < 14; way += 1)
      for (int turn = 0; turn < 16; ++turn) {
        const float angle = glm::radians(turn * 22.5f);
        const Vec3 place = Player()->Position() + way * Vec3(std::cos(angle), 0, std::sin(angle));
        const auto ground = isWarned(place) ? std::nullopt : Navigation::Nearest(place, steep);
        if (!ground || isWarned(*ground) || !Navigation::IsFree(Player()->Position(), *ground)) continue;
        BehaviorBufferManager::ClearCurrentBehavior();  // as a tap on the ground does
        Player()->StartAutoMove(*ground);
        return true;
      }
    return true;
  }

  // Switches auto-fight on or off, because events may change it; returns true while it is doing so.
  bool LetsHimselfFight(bool does) {
    constexpr double notices = 1;
    if (Player()->HasSmart() == does) return false;
    if (FrameClock::RealNow() < nextSkill_) return true;
    nextSkill_ = FrameClock::RealNow() + notices;
    Hold(false);
    Tap("right/automation", skill);
    return true;
  }

  // ---- input

  static Vec2 PlaceOf(const std::string& path) {
    return DescribeWidget(FindIn(FindOpenPanel("DualTouchPanel"), path)).Middle();
  }
  static void Tap(const std::string& path, int finger) {
    const Vec2 at = PlaceOf(path);
    for (auto phase : {Input::Phase::Down, Input::Phase::Up}) Input::Finger(finger, phase, at.x, at.y);
  }
  void Hold(bool does) {
    if (std::exchange(isHeld_, does) == does) return;
    if (does) held_ = PlaceOf("right/skill_0/touch");
    Input::Finger(attack, does ? Input::Phase::Down : Input::Phase::Up, held_.x, held_.y);
  }
  void UseSkills() {  // uses all skills that are ready, one after another
    constexpr double rest = 1.2;
    const double now = FrameClock::RealNow();
    if (now < nextSkill_) return;
    for (int place = 0; place < 4; ++place) {
      auto row = FindSkill(SkillBar::At(MainPlayer(), place));
      if (!row || now < ready_[row->ID] || MainPlayer()->Get(prop::MP) < row->ExpendMP) continue;
      ready_[row->ID] = now + row->CoolDownTime / 1000.0 + rest;
      nextSkill_ = now + rest;
      return Tap(Format("right/skill_{0}/touch", {place + 1}), skill);
    }
  }

  std::string how_, name_;
  int least_ = 100;
  bool isWon_ = false;  // the event is won
  std::set<int64_t> met_, fallen_;
  bool isHeld_ = false, isAside_ = false;
  Vec2 held_{0};
  double fought_ = 0, seenAt_ = 0, nextSkill_ = 0;  // in seconds
  std::map<int, double> ready_;  // by skill
};
REGISTER_AS(FightCommand, "script fight");
