/*
 * Shows what a won instance has brought and offers the ways out of it. Each subclass describes
 * itself with a Look: which arguments it gets, in which order, and which parts it shows. The
 * shared Init calls Expect, reads the arguments by that Look, resets the widgets, and then calls
 * ShowDrops and ShowMore, where the kinds differ. The buttons lead to Leave and GoOn. finishTime
 * and rule are set before the last two hooks, which may use them; grade, start time and counters
 * come from the scene.
 */
#include "core/config/system_cfg.h"
#include "kits/instances/clone_text.h"
#include "kits/instances/learned_skill.h"
#include "properties/trials.h"
#include "records/events.h"
#include "records/instances.h"
#include "records/scenes.h"
#include "services/events/event_checks.h"
#include "tables/event_prizes.h"
#include "tables/laojun.h"
#include "tables/rules.h"
#include "tables/runes.h"
#include "tables/scene_kind.h"
#include "ui/items/item_slot.h"
#include "ui/panel.h"
#include "ui/text/time_left.h"

struct ResultPanelManifest {
  WIDGET(Text, score);
  WIDGET(Text, pastNumText);
  WIDGET(Text, timeText);
  WIDGET(Text, expText);
  WIDGET(Text, countText);
  WIDGET(Text, recordText);
  WIDGET(SImage, photo);
  WIDGET(Rect, dropList);
  WIDGET(TriggerListener, exitBtn);
  WIDGET(Text, exitText);
  WIDGET(TriggerListener, nextBtn);
  WIDGET(Text, nextText);
};

// An instance has been won: what it has brought, until the server leads everybody out. The kinds differ in what they
// are told, in what they show of it, and in whether one may go on.
class ResultPanel : public UIBase {
 protected:
  enum Given { Event, Time, Experience, Drop, Photo };
  // The place of an entry in given is the place of the argument: with {Time, Drop}, Time is
  // argument 0 and Drop is argument 1. A wrong order makes Init read one value as another.
  struct Look {
    EventDefine kind;          // None: any
    std::vector<Given> given;  // to Init, in this order
    bool hasGrade = false, showsTime = true;
    bool hasClock = false;  // the time as "00:01:02"
  };
  explicit ResultPanel(Look look) : look(std::move(look)) {}

  OPERATION(Init);
  // The first argument is read as an event before the Look is consulted, because FightWinPanel
  // chooses its Look by it. For a kind whose first argument is something else the number means
  // nothing, and the plain Expect ignores it.
  void Init(QuickVarList& args) {
    const auto [event] = ArgumentsAs<int>(args);
    Expect(event);
    // Looks the place up at each call, so a Look replaced in Expect already counts. What is not
    // listed gives an empty Variant.
    auto value = [&](Given what) -> Variant {
      auto at = std::ranges::find(look.given, what);
      return at == look.given.end() ? Variant() : args.GetVariant(int(at - look.given.begin()));
    };
    finishTime = value(Time).GetInt64();
    rule = FindRule(value(Event).GetInt());
    const Things drops = GameItemUtil::AnalyseItemString(value(Drop).GetString());
    // All texts are emptied before any is filled, so that nothing remains from an earlier result.
    for (const Ref<Text>& text : {ui.score, ui.pastNumText, ui.recordText, ui.nextText}) Say(text, "");
    // the rows of these texts hide themselves when they are empty
    for (const Ref<Text>& text : {ui.timeText, ui.expText, ui.countText}) SetText(text, "");
    const std::string photo = value(Photo).GetString();
    SetActive(ui.photo, !photo.empty());
    SetPhoto(ui.photo, photo);
    SetActive(ui.nextBtn, false);
    SetActive(ui.exitBtn, true);
    CountDown(ui.exitText, finishTime, "stringui_71");
    ShowPrizes({});
    // The way out and its countdown are ready by now. If the event is of another kind, the player
    // can still leave but sees no results. Without a rule there is nothing to compare, and the
    // results are shown.
    if (look.kind != EventDefine::None && rule && EventDefine(ParseInt(rule->GetProp("EventDefine"))) != look.kind)
      return;
    ShowDrops(drops);
    if (look.showsTime) SetText(ui.timeText, ClearTime());
    SetText(ui.expText, value(Experience).GetString());
    // Grades count from 0 and the texts from 1, with the worst ones sharing the last: grade 0
    // takes "result_grade_1", grades 3 and 5 both take "result_grade_4".
    if (look.hasGrade && Scene()->Get(prop::LCFinishTime) > 0)
      Say(ui.score, GetLanguageText("result_grade_" + std::to_string(std::min(Grade(), 3) + 1)));
    ShowMore(drops);
  }
  void Init() override {
    ReadManifest(ui);
    SetBtnClick(ui.exitBtn, {this, [this](int, Ref<Node>) { Leave(); }});
    SetBtnClick(ui.nextBtn, {this, [this](int, Ref<Node>) { GoOn(); }});
  }

  virtual void Expect(int /*event*/) {}  // before the values are read
  virtual void ShowDrops(const Things& drops) { ShowPrizes(OnlyItems(drops)); }
  // Runs last, so it may overrule the buttons, texts and countdowns that Init has set.
  virtual void ShowMore(const Things& /*drops*/) {}
  virtual void GoOn() {}
  virtual void Leave() {
    Send(LeaveInstance{});
    ClosePanel(node->name);
  }

  // Works on a copy, so the caller's list keeps the things that have no row in the item table.
  static Things OnlyItems(Things drops) {
    std::erase_if(drops, [](const ThingCount& drop) { return !GameItemUtil::GetItemMainCfg(drop.thing); });
    return drops;
  }
  void ShowPrizes(const Things& prizes) {
    SetActive(ui.dropList, !prizes.empty());
    ShowItems(ui.dropList, prizes);
  }

  // ---- what single kinds show, here and on the screen for all of them

  static constexpr double Breath = 5;  // seconds until it goes on

  // The countdown for the exit is stopped before its text is emptied, since a running one would go
  // on writing there.
  void OnlyNext(int64_t when, const char* key, Callback<void()> onOver = {}) {  // nobody reads two countdowns
    StopTime(ui.exitText);
    Say(ui.exitText, "");
    CountDown(ui.nextText, when, key, std::move(onOver));
  }
  void ShowDrivenOff() { SetText(ui.countText, std::to_string(Scene()->Get(prop::Temp1))); }
  // Call it from Register. A best of 200 that becomes 250 shows (250 - 200) * 100 / 200 = 25
  // percent, in whole numbers. A first visit, with 0 before, shows nothing and also avoids a
  // division by zero.
  void FollowRecord() {
    Listen<BestVisit>({this, [this](const BestVisit& visit) {
      const auto [before, now] = visit;
      if (0 < before && before < now)
        Say(ui.recordText, GameItemUtil::GetLanguageThenFormat("FightWinPanel_7", {(now - before) * 100 / before}));
    }});
  }
  // Otherwise the exit button and the countdown from Init stay as they are. The countdown to the
  // next stage has no callback, so its end sends nothing from here.
  void ShowNextStage() {  // a flawless one leads to it
    const bool goesOn = Grade() == 0 && NextEvent() > 0;
    SetActive(ui.exitBtn, !goesOn);
    if (goesOn) OnlyNext(ServerTimeIn(Breath), "next_challenge");
  }
  void ShowRunes(Things drops) {  // they come to sight one after another; the essence among them is a line of its own
    constexpr int Essence = 20280003;
    for (auto& drop : drops)
      if (drop.thing == Essence)
        Say(ui.recordText, GameItemUtil::GetItemName(Essence) + " +" + std::to_string(drop.count));
    // The line for the essence is written before this, because things without a rune row leave the
    // list here.
    std::erase_if(drops, [](auto& drop) { return !ConfigManager::Get<RuneMainCfgLoader>()->GetConfig(drop.thing); });
    ShowPrizes(drops);
    // A routine left from an earlier result would go on switching slots. The new one takes its
    // slots only after ShowPrizes has filled the list.
    StopRoutine("runes");
    if (!drops.empty()) StartRoutine(Appear(SlotsOf(ui.dropList->node, int(drops.size()))), "runes");
  }
  // The slots are taken by value, since the routine outlives the call that started it. Three of
  // them appear after 0.5, 1 and 1.5 seconds.
  static Routine Appear(std::vector<Ref<Node>> slots) {
    for (auto& slot : slots) slot->SetActive(false);
    for (auto& slot : slots) {
      co_await Seconds(0.5f);
      slot->SetActive(true);
    }
  }

  // Sends NextEvent() without a check, so the caller must have made sure that there is one.
  void GoOnInTower() {
    OpenPanel("FuwentaPanel");
    ClosePanel(node->name);
    Send(GoOnToEvent{.event = NextEvent()});
  }

  // The times are in milliseconds. If 155000 lie between start and finish and 30 seconds are for
  // staying, 125 remain: 2 minutes and 5 seconds, or "00:02:05" with the clock.
  std::string ClearTime() const {  // without the moment for which everybody may stay
    const int stay = ParseInt(SystemValue("clonescene", "finish_wait_time"));
    const int64_t seconds = (finishTime - Scene()->Get(prop::StartTime)) / 1000 - stay;
    if (look.hasClock) return Format("{0:D2}:{1:D2}:{2:D2}", {seconds / 3600, seconds / 60 % 60, seconds % 60});
    return seconds > 59 ? GameItemUtil::GetLanguageThenFormat("FightWinPanel_1", {seconds / 60, seconds % 60})
                        : GameItemUtil::GetLanguageThenFormat("FightWinPanel_4", {seconds});
  }
  // Hides an empty text too, unlike SetText alone.
  static void Say(const Ref<Text>& text, const std::string& words) {
    SetActive(text, !words.empty());
    SetText(text, words);
  }
  // Say may have hidden the text when it was empty, so it is made visible again.
  static void CountDown(const Ref<Text>& text, int64_t end, const char* key, Callback<void()> onOver = {}) {
    SetActive(text, true);
    ShowTimeLeft(text, end, {.form = TimeForm::Seconds, .text = key, .onOver = std::move(onOver)});
  }
  static Ref<NetObject> Scene() { return NetObjectManager::Scene(); }
  static int Grade() { return Scene()->Get(prop::LCScoreLevel); }  // 0 is the best
  // 0 means that nothing follows, and so does a missing rule.
  int NextEvent() const { return rule ? ParseInt(rule->GetProp("NextCloneEvent")) : 0; }

  Look look;
  ResultPanelManifest ui;
  int64_t finishTime = 0;
  Ref<RuleCfg> rule;
};

class NTSDWinPanel : public ResultPanel {
 public:
  NTSDWinPanel() : ResultPanel({EventDefine::NanTian, {Event, Time, Experience}}) {}

 private:
  // This kind is told of no drops; Init has already hidden the list.
  void ShowDrops(const Things&) override {}
  void ShowMore(const Things&) override { ShowDrivenOff(); }
  void Register() override { FollowRecord(); }
};
REGISTER(NTSDWinPanel);

class YingXiongTiaoZhanWinPanel : public ResultPanel {
 public:
  // The last argument turns on the grade, which also decides in ShowNextStage whether it goes on.
  YingXiongTiaoZhanWinPanel() : ResultPanel({EventDefine::HeroChallenge, {Event, Time, Drop}, true}) {}

 private:
  void ShowMore(const Things&) override { ShowNextStage(); }
};
REGISTER(YingXiongTiaoZhanWinPanel);

class YiWangFeiXuWinPanel : public ResultPanel {
 public:
  YiWangFeiXuWinPanel() : ResultPanel({EventDefine::None, {Event, Time, Drop}}) {}
};
REGISTER(YiWangFeiXuWinPanel);

// What the robbers had belongs to everybody, or to whom it was given.
class ShanZeiChaoXueWinPanel : public ResultPanel {
 public:
  ShanZeiChaoXueWinPanel() : ResultPanel({EventDefine::DoRob, {Event, Time, Experience, Drop}}) {}

 private:
  // The drops among the arguments are passed over. The prizes come from the scene's record, where
  // owner 0 stands for everybody and any other owner must be this player.
  void ShowDrops(const Things&) override {
    Things prizes;
    for (const FinalDrop& drop : FinalDrop::Of(Scene())) {
      if (drop.owner == 0 || drop.owner == MainPlayer()->Get(prop::RGuid)) prizes.Add({drop.item, drop.count});
    }
    ShowPrizes(OnlyItems(prizes));
  }
};
REGISTER(ShanZeiChaoXueWinPanel);

class JiangHuShiLianWinPanel : public ResultPanel {
 public:
  JiangHuShiLianWinPanel() : ResultPanel({EventDefine::JiangHu, {Event, Time, Drop, Photo}}) {}
};
REGISTER(JiangHuShiLianWinPanel);

class HuanYeLCWinPanel : public ResultPanel {
 public:
  // No event is among the arguments, so the kind is None. Grade, time and clock are all on.
  HuanYeLCWinPanel() : ResultPanel({EventDefine::None, {Time, Drop}, true, true, true}) {}

 private:
  // No experience is passed either, so it is read here instead.
  void ShowMore(const Things&) override { SetText(ui.expText, GainedExperience()); }
  void Leave() override { Send(LeaveInstance{}); }  // it stays until the scene goes
};
REGISTER(HuanYeLCWinPanel);

// The next floor begins by itself.
class FuWenTaWinPanel : public ResultPanel {
 public:
  FuWenTaWinPanel() : ResultPanel({EventDefine::RuneTower, {Event, Time, Drop}, false, false}) {}

 private:
  void ShowDrops(const Things& drops) override { ShowRunes(drops); }
  void ShowMore(const Things&) override {
    SetActive(ui.nextBtn, NextEvent() > 0);
    OnlyNext(ServerTimeIn(Breath), "next_level_1", {this, [this] {
      // The panel may have been hidden while the time ran; then it must not move the player on.
      if (!node->IsActive()) return;
      Send(GoOnToEvent{.event = NextEvent()});
      ClosePanel(node->name);
    }});
  }
  void GoOn() override {
    if (NextEvent() <= 0) return;
    // Stopped first, or the countdown could ask for the next floor a second time.
    StopTime(ui.nextText);
    GoOnInTower();
  }
};
REGISTER(FuWenTaWinPanel);

// With prizes one has reached a place to rest; without any, the next floor is near.
class LaoJunWinPanel : public ResultPanel {
 public:
  LaoJunWinPanel() : ResultPanel({EventDefine::None, {Event, Time, Drop}, true, true, true}) {}

 private:
  static int Floor() { return MainPlayer()->Get(prop::LaoJunSchedule); }
  void ShowDrops(const Things& all) override {
    const Things drops = OnlyItems(all);
    ShowPrizes(drops);
    // Draws the slots again with amounts in the form of InTenThousands. Slot and drop share an
    // index, so both must come from the same filtered list.
    const auto slots = SlotsOf(ui.dropList->node, int(drops.size()));
    for (size_t i = 0; i < drops.size(); ++i)
      ShowItem(slots[i], FindLook(drops[i].thing), InTenThousands(drops[i].count));
  }
  void ShowMore(const Things& drops) override {
    constexpr int FloorsOfTower = 10;
    // Floors are numbered within each TaType, and the text wants a running number: TaType 3 and
    // FloorNum 4 give (3 - 1) * 10 + 4 = 24.
    if (auto floor = ConfigManager::Get<LaoJunCloneCfgLoader>()->GetLaoJunDataByID(Floor()))
      Say(ui.pastNumText,
          GameItemUtil::GetLanguageThenFormat("Laojun_Win_1", {(floor->TaType - 1) * FloorsOfTower + floor->FloorNum}));
    if (Grade() > 0) SetText(ui.expText, GainedExperience());
    // These drops are not filtered, so even a thing that the list leaves out counts as a prize and
    // keeps the player from going on.
    const bool goesOn = drops.empty() && MayGoOn();
    SetActive(ui.nextBtn, goesOn);
    SetActive(ui.exitBtn, !goesOn);
    // Going on waits for a click, since its countdown has no callback. The other case replaces the
    // countdown from Init with a short one that leaves by itself if the panel is still visible.
    if (goesOn) OnlyNext(ServerTimeIn(Breath), "Laojun_Win_2");
    else
      CountDown(ui.exitText, ServerTimeIn(Breath), "stringui_71", {this, [this] {
        if (node->IsActive()) Leave();
      }});
  }
  // On the last floor there is no next rule, and the answer is no.
  bool MayGoOn() const {  // each floor takes an entry
    auto next = ConfigManager::Get<LaoJunRuleCfgLoader>()->GetRuleByID(Floor() + 1);
    const Ref<RuleCfg> event = next ? FindRule(next->ID) : nullptr;
    return event && RuleUtils::event_completed_check(*event);
  }
  void GoOn() override {
    auto next = ConfigManager::Get<LaoJunRuleCfgLoader>()->GetRuleByID(Floor() + 1);
    if (!next) return;
    Send(ClimbOn{.rule = next->RuleID, .floor = next->ID});
    ClosePanel(node->name);
  }
};
REGISTER(LaoJunWinPanel);

struct FightWinPanelManifest : LearnedSkill {
  WIDGET(Rect, skillfight);
};

// For any of these kinds, whoever opens it: what it is told depends on the event, which comes first.
class FightWinPanel : public ResultPanel {
 public:
  // The Look is empty until Expect fills it, which must happen before Init reads any value.
  FightWinPanel() : ResultPanel({EventDefine::None, {}}) {}

 private:
  FightWinPanelManifest skill;
  EventDefine kind = EventDefine::None;
  bool Is(EventDefine one) const { return kind == one; }

  void Init() override {
    // Binds the shared widgets; the skill's own ones are added after it.
    ResultPanel::Init();
    ReadManifest(skill);
  }
  void Register() override { FollowRecord(); }
  void Expect(int event) override {
    using enum EventDefine;
    const Ref<RuleCfg> ended = FindRule(event);
    // Set before the first Is(), which compares with it. An event without a rule counts as None
    // and gets the general Look.
    kind = ended ? EventDefine(ParseInt(ended->GetProp("EventDefine"))) : None;
    look = {kind, {Event, Time, Drop}, Is(HeroChallenge), !Is(PaoXiao) && !Is(RuneTower)};
    if (Is(Trial) || Is(WorldBoss)) look = {kind, {Event, Time}, false, false};  // the way out alone
    // From here on only the order of the arguments changes; grade and time stay as set above. For
    // DoRob the drops are argument 3, where the general order would read argument 2.
    if (Is(NanTian)) look.given = {Event, Time, Experience};
    if (Is(DoRob)) look.given = {Event, Time, Experience, Drop};
    if (Is(JiangHu)) look.given = {Event, Time, Drop, Photo};
    if (Is(SkillChallenge)) look.given = {Event, Time};
    SetActive(skill.skillfight, Is(SkillChallenge));
    if (Is(SkillChallenge)) skill.Show(event);
  }
  void ShowDrops(const Things& drops) override {
    if (Is(EventDefine::RuneTower)) {
      ShowRunes(drops);
    } else {
      ShowPrizes(drops);
    }
  }
  void ShowMore(const Things&) override {
    if (Is(EventDefine::NanTian)) ShowDrivenOff();
    if (Is(EventDefine::HeroChallenge)) ShowNextStage();
    // Only the tower uses this button. As it is hidden when no event follows, GoOn needs no check
    // of its own.
    SetActive(ui.nextBtn, Is(EventDefine::RuneTower) && NextEvent() > 0);
  }
  void GoOn() override { GoOnInTower(); }
};
REGISTER(FightWinPanel);
