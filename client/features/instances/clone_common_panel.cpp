/*
 * Draws the display that stands over an instance and starts auto-fight in it. OnStart reads the
 * scene's event rule, keeps its kind in CurrentEventDefine_, and only then chooses the buttons and
 * starts the routines, since both branch on that kind. After that, listeners drive the panel:
 * changed properties and records redraw the goal, the grade, the timers and the picked-up items,
 * while messages start countdowns or report purchases. The goal goes from the rule node in told_
 * through ReadCloneText into text_, whose sets of property names decide which later changes redraw
 * it.
 */
#include "core/ask.h"
#include "core/config/config_manager.h"
#include "entity/players/player_entity.h"
#include "entity/registry/entity_manager.h"
#include "features/instances/role_making.h"
#include "hud/fight/auto_fight.h"
#include "kits/instances/clone_text.h"
#include "kits/instances/clone_timers.h"
#include "play/state/scene_data_manager.h"
#include "properties/trials.h"
#include "records/events.h"
#include "records/scenes.h"
#include "records/shop.h"
#include "services/events/event_checks.h"
#include "tables/inspirations.h"
#include "tables/laojun.h"
#include "tables/named.h"
#include "tables/rules.h"
#include "tables/scene_kind.h"
#include "tables/skill_clones.h"
#include "things/things.h"
#include "ui/lists/list_rows.h"
#include "ui/motion/simple_tween.h"
#include "ui/panel.h"
#include "ui/text/time_left.h"

struct CloneCommonPanelManifest {
  WIDGET(TriggerListener, exitBtn);
  WIDGET(Rect, sceneFinishCounter);  // the time until all players must leave
  WIDGET(Rect, BeginTime, "CloneInfo/BeginTime");  // the time until the instance begins
  WIDGET(Text, beginTimeText);       // the last countdown: 3, 2, 1
  WIDGET(Rect, cloneTextGo);         // the goal of the instance
  WIDGET(Text, cloneTitle);
  WIDGET(Text, cloneText);
  WIDGET(Rect, levelCounter);        // the grade that the player would get now
  WIDGET(Rect, btnsGo);
  WIDGET(Rect, inspireGo);           // the button to buy attack boosts
  WIDGET(Rect, expUpGo);             // the button to buy experience potions
  WIDGET(SimpleTween, m_inspireTween);
  WIDGET(SimpleTween, m_expTween);
  WIDGET(TriggerListener, dropbtn);    // shows the items that the player has picked up
  WIDGET(Rect, dropList);
  WIDGET(LoopScrollView, dropScrollView, LoopViewPoolCell);
  WIDGET(Text, dropTotalCount);
  WIDGET(SImage, cloneImage);          // the skill that the player fights for; its picture flies there
  WIDGET(SImage, dynamicImage);
};

// Shown in every instance: the goal, the timers, the exit, the time left, and buttons for its kind. Auto-fight starts
// once per instance, two seconds after the player has arrived.
class CloneCommonPanel : public UIBase {
  OPERATION(ShowView);
  OPERATION(SetBtnsActiveOrHide);
  OPERATION(GetCloneProp);
  OPERATION(SetTimeEnd);
  CloneCommonPanelManifest ui;
  ListRows<ThingCount> drops_;  // items that the player has picked up
  Ref<NetObject> scene_ = NetObjectManager::Scene();
  int64_t finishTime_ = 0;  // in the server's time; 0: no end is set
  // Set by SetBtnsActiveOrHide. While it is false, ShowView(true) does not bring the buttons back.
  bool btnsAndExitActive_ = true;
  // Moves forward only: OnStart sets Begins, and FightByHimself sets Begun just before it starts
  // the fight. A wait that is broken off leaves Begins, so the next OnEnable starts it again.
  enum { ToCome, Begins, Begun } ownFight_ = ToCome;
  EventDefine CurrentEventDefine_ = EventDefine::None;
  Ref<RuleCfg> told_;  // the rule whose text is shown, or none
  CloneText text_;
  std::pair<std::string, std::string> calledAtEnd_;  // a panel and its operation, called whenever a timer ends
  CloneTimers timers_{*this, {this, [this] {
    if (!calledAtEnd_.first.empty()) CallPanel(calledAtEnd_.first, calledAtEnd_.second);
  }}};

  void Init() override {
    ReadManifest(ui);
    SetBtnClick(ui.exitBtn, {this, [this] { Exit(); }});
    SetBtnClick(ui.dropbtn, {this, [this] { SetActive(ui.dropList, !ui.dropList->node->IsActiveSelf()); }});
    // The kind is looked at on the click and not here, because CurrentEventDefine_ is set only in
    // OnStart.
    SetBtnClick(
        ui.inspireGo, {this, [this] { OpenPanel(Is(EventDefine::NanTian) ? "BuyBuffPanel" : "InspireMainPanel"); }});
    SetBtnClick(ui.expUpGo, {this, [] { OpenPanel("CommonbuyitemPanel"); }});
    drops_.Use(ui.dropScrollView, {this, [](Ref<LoopViewPoolCell> cell, const ThingCount& drop) {
      SetText(Ref<Node>(cell->node), GameItemUtil::GetItemName(drop.thing) + ":" + std::to_string(drop.count));
    }});
  }
  void OnStart() override {
    ClosePanel("CityTaskUIPanel");  // this panel replaces it
    drops_.Open({});
    const Ref<RuleCfg> rule = Event();
    // Without a rule the kind is None, so no button or routine for a special kind appears.
    CurrentEventDefine_ = rule ? EventDefine(rule->Int("EventDefine")) : EventDefine::None;
    const bool isWedding = scene_->Get(prop::EventID) == Named::WeddingFeast;
    if (isWedding) OpenPanel("MarryScenePanel");
    node->GetOrAdd<RoleMaking>();
    // The test for ToCome keeps a second OnStart from starting a fight that has already begun.
    if (!SceneDataManager::IsCreateRole() && !isWedding && ownFight_ == ToCome) ownFight_ = Begins;
    ShowKind();
    // Needs ownFight_ and CurrentEventDefine_ as set above, because it decides by them which
    // routines to start.
    OnEnable();
    SetCloneText(scene_->Get(prop::CloneTextExeID));
    ShowGrade();
    timers_.ShowAll();
    // Shown only while the start still lies ahead. The box hides itself when the time is over, or
    // earlier when EventBegins calls Begin.
    if (rule && scene_->Get(prop::StartTime) > ServerTimeManager::GetServerTime()) {
      SetActive(ui.BeginTime, true);
      ShowTimeLeft(Ref<Node>(ui.BeginTime->node), scene_->Get(prop::StartTime),
          {.form = TimeForm::Seconds, .text = "public_9", .onOver = {this, [this] {
        SetActive(ui.BeginTime, false);
      }}});
    }
  }
  void OnEnable() override {  // also called after the film at the beginning of the scene
    // Each routine is stopped before it is started, so that repeated calls leave one of each
    // running. A stopped fight routine waits its full two seconds again.
    StopRoutine("fight");
    if (ownFight_ == Begins) StartRoutine(FightByHimself(), "fight");
    StopRoutine("attention");
    if (Is(EventDefine::NanTian) || Is(EventDefine::Trial)) StartRoutine(DrawAttention(), "attention");
  }
  void OnUpdate() override { timers_.Update(); }
  void Register() override {
    Listen(scene_, {this, &CloneCommonPanel::OnSceneChanged});
    Listen(MainPlayer(), {this, &CloneCommonPanel::OnPlayerChanged});
    Listen(scene_, CloneProps::Record,
        {this,
            [this](
                Ref<NetObject>, const std::string&, NetObjectRecordChangeTypes, int row, int column, const Variant&) {
      // Redrawn for any row and column, because placeholders such as {exp} leave no name in text_
      // by which a change could be matched.
      ShowText();
      if (column != CloneProps::Column(&CloneProps::inspired)) return;
      // The record has rows for other players too; only the player's own purchase may close the
      // shop, and only once the limit is reached.
      const bool isOwn = CloneProps::Of(scene_)[row].role == MainPlayer()->Get(prop::RGuid);
      if (isOwn && !CanBuyCourage()) ClosePanel("BuyBuffPanel");
    }});
    Listen(scene_, Timers::Record,
        {this,
            [this](
                Ref<NetObject>, const std::string&, NetObjectRecordChangeTypes change, int row, int, const Variant&) {
      // Only new rows are shown here; those that were there at the start were shown by ShowAll in
      // OnStart.
      if (change == NetObjectRecordChangeTypes::AddRow) timers_.Show(Timers::Of(scene_)[row]);
    }});
    Listen<PickedUp>(MainPlayer(), {this, &CloneCommonPanel::ShowDrops});
    Listen<PickedUpInRuin>(MainPlayer(), {this, &CloneCommonPanel::ShowDrops});
    Listen<PlaceCloses>({this, [this](const PlaceCloses& closes) { CountDown(closes.time); }});
    Listen<EventBegins>({this, &CloneCommonPanel::Begin});
    Listen<CourageBought>({this, &CloneCommonPanel::OnCourage});
    Listen<BoughtFromStore>({this, &CloneCommonPanel::OnBought});
    Listen<EventOver>({this, [this] {
      // Stopped first, so that a wait still running cannot start auto-fight after the event is
      // over.
      StopRoutine("fight");
      if (Ref<PlayerEntity> player = EntityManager::MainPlayer()) player->StopSmart();
    }});
  }
  // Null if the scene's event has no rule; the callers check for it.
  Ref<RuleCfg> Event() const { return FindRule(scene_->Get(prop::EventID)); }
  bool Is(EventDefine kind) const { return CurrentEventDefine_ == kind; }

  // ---- buttons for the kind of instance

  void ShowKind() {
    SetActive(ui.inspireGo, Is(EventDefine::NanTian) || Is(EventDefine::Trial));
    SetActive(ui.expUpGo, Is(EventDefine::NanTian));
    if (Is(EventDefine::Ruin)) SetActive(ui.dropbtn, true);
    // Both pictures stay hidden until BringSkill has found an icon, which happens only for events
    // with a skill entry.
    SetActive(ui.cloneImage, false);
    SetActive(ui.dynamicImage, false);
    if (Is(EventDefine::CrossServer)) {
      for (const char* panel : {"CityRoleUIPanel", "TargetInfoPanel"}) ClosePanel(panel);
      OpenPanel("CrossServerCombatPanel");
      CallPanel("CityFunctionIconUIPanel", "SetVipState", {false});
    }
    auto skill = ConfigManager::Get<SkillCloneCfgLoader>()->GetConfig(scene_->Get(prop::EventID));
    if (skill) StartRoutine(BringSkill(skill->GetItemByProf(MainPlayer()->Get(prop::Prof))), "skill");
  }
  bool CanBuyCourage() const {
    // No row counts as no purchase yet, so the player can still buy.
    const auto own = CloneProps::Find(scene_, MainPlayer()->Get(prop::RGuid));
    return !own || own->inspired < ConfigManager::Get<BuyBuffLoader>()->GetLimitNum();
  }
  Routine DrawAttention() {
    constexpr int most = 10;
    // Runs until OnEnable stops the routine or the panel ends it; the wait comes first, so nothing
    // moves in the first five seconds.
    while (true) {
      co_await Seconds(5);
      const auto own = CloneInspirations::Find(scene_, MainPlayer()->Get(prop::RGuid));
      // The two kinds count purchases in different records. In a Trial a count of 9 still plays
      // the tween and 10 does not; in NanTian the limit comes from the BuyBuff table.
      if (Is(EventDefine::Trial) ? !own || own->count < most : CanBuyCourage()) ui.m_inspireTween->Play();
      if (Is(EventDefine::NanTian) && NanTianBonus() < 1) ui.m_expTween->Play();
    }
  }
  Routine BringSkill(int thing) {
    auto item = GameItemUtil::GetItemMainCfg(thing);
    // The item's CustomArgs holds the number of the skill's rule. If the item, the rule or its
    // icon is lacking, both pictures stay hidden.
    Ref<RuleCfg> skill = item ? FindRule(ParseInt(item->CustomArgs)) : nullptr;
    if (!skill || skill->SkillIcon.empty()) co_return;
    SetPhoto(ui.dynamicImage, skill->SkillIcon);
    SetPhoto(ui.cloneImage, skill->SkillIcon);
    SetActive(ui.dynamicImage, true);
    // Both ends are read once, so the flight keeps its line even if the panel moves meanwhile.
    const Vec3 start = node->Position(), goal = ui.cloneImage->node->Position();
    // The seconds passed serve directly as the fraction of the way, so the flight takes one
    // second: after 0.25 s the picture has gone a quarter of it.
    for (float time = 0; time < 1; time += FrameClock::FrameTime()) {
      ui.dynamicImage->node->SetPosition(glm::mix(start, goal, time));
      co_await EndOfFrame();
    }
    SetActive(ui.dynamicImage, false);
    SetActive(ui.cloneImage, true);
  }
  void OnCourage(const CourageBought& told) {
    switch (told.result) {
      case CourageBought::Bought:
        return GameItemUtil::ShowSystemMessageByLanguage(
            "system_91000016", {::GetCloneProp(CLONE_PROP_REC::CLONE_PROP_REC_INSPIRE_GLOBAL, true)});
      case CourageBought::TooMuch: return GameItemUtil::ShowSystemMessageByLanguage("system_91000017");
      case CourageBought::TooMuchOfThis:
        // Currency 0 is Silver in BuyBuffPanel; for other currencies nothing is said.
        if (told.currency == 0) GameItemUtil::ShowSystemMessageByLanguage("system_91000015");
    }
  }
  void OnBought(const BoughtFromStore& bought) {  // not if a shop is open, because it shows the message itself
    if (!node->IsActive()) return;
    for (const char* shop :
        {"StoreMainUIPanel", "MasterworkTreasureUIPanel", "RuneTreasureUIPanel", "SkillTreasureHuntPanel"})
      if (GetPanel(shop)) return;
    GameItemUtil::ShowSystemMessageByLanguage(
        "system_91000018", {bought.count, GameItemUtil::GetItemName(bought.thing)});
  }

  // ---- items that the player has picked up

  template <class Record>
  Things Drops() const {
    Things all;
    for (const Record& drop : Record::Of(MainPlayer())) all.emplace_back(drop.item, drop.count);
    return all;
  }
  // A Ruin keeps its items in a record of its own. Both pick-up listeners end here, and the kind
  // alone decides which record is read.
  Things Drops() const { return Is(EventDefine::Ruin) ? Drops<PickedUpInRuin>() : Drops<PickedUp>(); }
  void ShowDrops() {
    drops_.Show(Drops());
    // Summed from the rows that the list now holds: counts of 3 and 5 give "X8".
    int64_t total = 0;
    for (auto& drop : drops_.Rows()) total += drop.count;
    SetText(ui.dropTotalCount, "X" + std::to_string(total));
  }

  // ---- the goal

  void SetCloneText(int node) {
    const Ref<RuleCfg> rule = Event();
    // If the number leads to no node, or to one that is not an exe_clone_text, told_ keeps the
    // former goal and that text is drawn again.
    Ref<RuleCfg> next = rule ? rule->RecursiveFindChildByExecute(node) : nullptr;
    if (next && next->NodeName == "exe_clone_text") told_ = next;
    ShowText();
  }
  void ShowText() {
    SetActive(ui.cloneTextGo, bool(told_));
    if (!told_) return;
    // Read anew each time, because the filled-in values and the sets of property names come from
    // the same pass.
    text_ = ReadCloneText(*told_);
    auto floor = Is(EventDefine::LaoJunGround)
        ? ConfigManager::Get<LaoJunCloneCfgLoader>()->GetLaoJunDataByID(scene_->Get(prop::RealEventID))
        : nullptr;
    // Only here is the title a pattern, filled with the floor's name and number; without a floor
    // entry it is shown as it was read.
    if (floor)
      text_.title = GameItemUtil::FormatStringByLanguage(text_.title, {GetLanguageText(floor->Text1), floor->FloorNum});
    SetText(ui.cloneTitle, text_.title);
    SetText(ui.cloneText, text_.lines);
  }
  void ShowGrade() {
    const Ref<RuleCfg> rule = Event();
    const RuleList counters = rule ? rule->RecursiveFindChildByExecute("exe_level_counter") : RuleList();
    // The grade is an index from 0 into lists parted by ";", and a negative one counts as 0. With
    // three levels, grades 0 to 2 are shown, and 3 leaves the counter as it is.
    const auto grade = size_t(std::max(0, scene_->Get(prop::LCScoreLevel)));
    const int64_t end = scene_->Get(prop::LCFinishTime);
    if (counters.empty() || grade >= Split(counters.front()->GetProp("levels"), ';').size()) return;
    SetActive(ui.levelCounter, true);
    auto value = [&](const char* list) {
      const auto values = Split(counters.front()->GetProp(list), ';');
      // The lists of images and texts may be shorter than "levels"; a missing entry gives an empty
      // string instead of a read past the end.
      return grade < values.size() ? std::string(values[grade]) : "";
    };
    const Ref<Node> counter(ui.levelCounter->node);
    SetPhoto(counter, value("images"));
    // Without an end ahead the grade's picture stays, but a countdown from an earlier grade must
    // stop.
    if (end <= ServerTimeManager::GetServerTime()) return StopTime(counter);
    ShowTimeLeft(counter, end, {.write = [text = GameItemUtil::GetLanguage(value("texts"))](int64_t left) {
      const std::string time = GameItemUtil::TimeFloatParseString(float(std::max<int64_t>(1, left)));
      return GameItemUtil::FormatStringByLanguage(text, {time});
    }});
  }
  void OnSceneChanged(Ref<NetObject>, const std::string& name, const Variant&, const Variant& now) {
    if (name == prop::CloneTextExeID) SetCloneText(now.GetInt());
    else if (name == prop::LCFinishTime || name == prop::LCScoreLevel) ShowGrade();
    // "Temp" properties are matched by their prefix, because ReadCloneText does not put them into
    // sceneProperties. A change of CloneTextExeID has already redrawn the text through
    // SetCloneText.
    if (name.starts_with("Temp") || text_.sceneProperties.contains(name)) ShowText();
  }
  void OnPlayerChanged(Ref<NetObject>, const std::string& name, const Variant&, const Variant&) {
    if (text_.playerProperties.contains(name)) ShowText();
  }
  std::string GetCloneProp(int column, bool need_format) const {
    // The leading :: is needed; without it the name would find this method and not the free
    // function.
    return ::GetCloneProp(CLONE_PROP_REC(column), need_format);
  }

  // ---- times

  Routine FightByHimself() {
    // In a FourCityWar two waits follow, and their order matters: the introduction must first have
    // appeared, since IntroductionCounts is also false when its countdown has ended.
    co_await Seconds(2);
    while (Is(EventDefine::FourCityWar) && !GetPanel(introduction)) co_await EndOfFrame();
    while (Is(EventDefine::FourCityWar) && IntroductionCounts()) co_await EndOfFrame();
    // Set before the fight starts, so that a later OnEnable does not start it a second time.
    ownFight_ = Begun;
    if (Is(EventDefine::FourCityWar)) SceneDataManager::CloneFourCityWarAutoBattle();
    else SceneDataManager::CloneAutoBattle();
  }
  static constexpr const char* introduction = "PlayIntroducePanel";
  static bool IntroductionCounts() {  // false after the countdown, when the panel may be gone
    return AskPanel<int>(introduction, "GetLastTime") > 0;
  }
  void Begin() {
    // The long countdown gives way to the last three seconds, even if it has not run out yet.
    SetActive(ui.BeginTime, false);
    SetActive(ui.beginTimeText, true);
    ShowTimeLeft(ui.beginTimeText, ServerTimeIn(3),
        {.form = TimeForm::Seconds, .text = "public_46", .ticks = true, .onOver = {this, [this] {
      SetActive(ui.beginTimeText, false);
    }}});
  }
  void CountDown(int64_t end) {
    // Kept for Exit, which asks no question while this countdown is running.
    finishTime_ = end;
    SetActive(ui.sceneFinishCounter, true);
    ShowTimeLeft(Ref<Node>(ui.sceneFinishCounter->node), end, {.write = [](int64_t left) {
      // At least 1 is shown, so the text never says 0 before the end.
      return GameItemUtil::GetLanguageThenFormat("CloneCommonPanel_1", {std::max<int64_t>(1, left)});
    }});
  }

  // ---- leaving the instance

  void Exit() {
    // With a finish time of 60000, leaving at 58500 has 1500 left and happens at once; at 59500
    // only 500 are left and the question is asked. An unset finish time of 0 gives a negative
    // difference, so it asks too.
    if (finishTime_ - ServerTimeManager::GetServerTime() >= 1000) return Send(LeaveInstance{});
    const Ref<RuleCfg> rule = Event();
    const bool isMakingRole = SceneDataManager::IsCreateRole();
    // Making a role comes first, then the rule's own question; an empty result falls back to one
    // of two general texts.
    std::string question = GetLanguageText(isMakingRole ? "system_ui_auto_2934"
            : rule                                      ? rule->GetProp("ExitSceneLan")
                                                        : "");
    if (question.empty())
      question = GetLanguageText(scene_->Get(prop::QuesStartTime) > 0 ? "QuestionPanel_8" : "public_40");
    // isMakingRole is copied into the answer, so what is sent fits the question that was shown,
    // even if the state has changed since.
    GameItemUtil::CommonMessage({this,
                                    [isMakingRole] {
      if (isMakingRole) Send(GoToSceneBefore{});
      else Send(LeaveInstance{});
    }},
        {}, question);
  }
  // Holds one pair: a later call replaces the earlier one, and an empty panel name turns the call
  // off.
  void SetTimeEnd(const std::string& panel, const std::string& operation) { calledAtEnd_ = {panel, operation}; }
  void ShowView(bool isShow) {
    SetActive(ui.btnsGo, isShow && btnsAndExitActive_);
    SetActive(ui.exitBtn, isShow && btnsAndExitActive_);
  }
  void SetBtnsActiveOrHide(bool active) {
    btnsAndExitActive_ = active;
    // Applied at once, so passing true also shows buttons that ShowView(false) had hidden.
    ShowView(active);
  }
};
REGISTER(CloneCommonPanel);
