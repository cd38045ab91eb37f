// The result screens of won instances, one for each kind.
#include "kits/instances/clone_text.h"
#include "kits/instances/win_panel.h"
#include "net/server_time_manager.h"
#include "platform/scene/scene.h"
#include "properties/trials.h"
#include "tables/laojun.h"
#include "ui/items/tips_util.h"
#include "ui/look/narrow_layout.h"

using GameItemUtil::AnalyseItemString, GameItemUtil::GetLanguageThenFormat;

class NTSDWinPanel : public WinPanel {
  static constexpr const char* section = "nantianshengdi";
  void Init(QuickVarList& args) override {  // arguments: event, finish time, experience
    if (const Ref<Node> shown = Begin(args, EventDefine::NanTian, section)) ShowTraining(shown, args.GetString(2));
  }
  void Register() override { FollowRecord(section); }
};
REGISTER(NTSDWinPanel);

struct YingXiongTiaoZhanWinPanelManifest {
  WIDGET(Text, nextText);
};
class YingXiongTiaoZhanWinPanel : public WinPanel {
  YingXiongTiaoZhanWinPanelManifest next_;
  void Init() override {
    WinPanel::Init();
    ReadManifest(next_);
  }
  void Init(QuickVarList& args) override {  // arguments: event, finish time, drops
    if (const Ref<Node> section = Begin(args, EventDefine::HeroChallenge, "yingxiongtiaozhan"))
      ShowHero(section, AnalyseItemString(args.GetString(2)), next_.nextText, true);
  }
  void OnUpdate() override {
    // This override replaces the base class's update, so it has to call it for that work to go on
    // in each frame.
    WinPanel::OnUpdate();
    CountToNext(next_.nextText);
  }
};
REGISTER(YingXiongTiaoZhanWinPanel);

class YiWangFeiXuWinPanel : public WinPanel {
  void Init(QuickVarList& args) override {  // arguments: event, finish time, drops
    BuildDrops(Begin(args, EventDefine::None, "yiwangfeixu"), AnalyseItemString(args.GetString(2)), true);
  }
};
REGISTER(YiWangFeiXuWinPanel);

// Shows the drops that belong to all players or to this player.
class ShanZeiChaoXueWinPanel : public WinPanel {
  void Init(QuickVarList& args) override {  // arguments: event, finish time, experience, drops
    const Ref<Node> section = Begin(args, EventDefine::DoRob, "shanzeichaoxue");
    if (!section) return;
    SetText({section, "text2/value"}, args.GetString(2));
    // The drops come from the scene's FinalDrop records, while the arguments supply the experience
    // text. Owner 0 stands for everyone: of three records owned by 0, by this player and by
    // someone else, the first two are added.
    Things drops;
    for (const FinalDrop& drop : FinalDrop::Of(NetObjectManager::Scene()))
      if (drop.owner == 0 || drop.owner == MainPlayer()->Get(prop::RGuid)) drops.Add({drop.item, drop.count});
    BuildDrops(section, drops, true);
  }
};
REGISTER(ShanZeiChaoXueWinPanel);

class JiangHuShiLianWinPanel : public WinPanel {
  void Init(QuickVarList& args) override {  // arguments: event, finish time, drops, picture
    const Ref<Node> section = Begin(args, EventDefine::JiangHu, "jianghushilian");
    if (!section) return;
    BuildDrops(section, AnalyseItemString(args.GetString(2)), true);
    SetPhoto({section, "donghua/photo"}, args.GetString(3));
  }
};
REGISTER(JiangHuShiLianWinPanel);

struct FuWenTaWinPanelManifest {
  WIDGET(Text, nextText);
  WIDGET(TriggerListener, nextBtn);
};
// Goes on to the next floor after five seconds.
class FuWenTaWinPanel : public WinPanel {
  FuWenTaWinPanelManifest next_;

  void Init() override {
    WinPanel::Init();
    ReadManifest(next_);
    SetBtnClick(next_.nextBtn, {this, [this] { GoOnInTower(); }});
  }
  void Init(QuickVarList& args) override {  // arguments: event, finish time, drops
    constexpr int breath = 5000;
    const Ref<Node> section = Begin(args, EventDefine::RuneTower, "fuwenta");
    // From here on finishTime_ holds a moment in the future, in milliseconds: server time 1000000
    // gives 1005000, and OnUpdate counts down to it. It is set before the section is tested, so
    // the countdown runs even without one.
    finishTime_ = ServerTimeManager::GetServerTime() + breath;
    if (!section) return;
    ShowRunes(section, AnalyseItemString(args.GetString(2)), true);
    SetActive(next_.nextBtn, nextCloneEvent_ > 0);
  }
  // Doesn't call WinPanel::OnUpdate, unlike the other screens here that override it, so the base
  // class's work per frame doesn't run.
  void OnUpdate() override {
    if (finishTime_ < 1) return;
    const int64_t left = WonInstance::SecondsTo(finishTime_);
    SetText(next_.nextText, GetLanguageThenFormat("next_level_1", {left}));
    if (left >= 1) return;
    // Cleared before sending, so that the next frame returns at the top and the request goes out
    // only once.
    finishTime_ = 0;
    Send(GoOnToEvent{.event = nextCloneEvent_});
    ClosePanel(node->name);
  }
};
REGISTER(FuWenTaWinPanel);

// ---- screens without sections

struct ClockedWinManifest {
  WIDGET(Text, timeText);
  WIDGET(Text, expText);
  WIDGET(SImage, score);
  WIDGET(Rect, dropList);
  WIDGET(Rect, dropTemplate);
  WIDGET(TriggerListener, exitBtn);
};
// Shared frame for the screens that show one list of drops with a time, the experience and a
// grade. A derived class calls this Init from its own, then passes the values from its arguments
// to Show. Leave is the hook for the exit button: here it only sends the request, and an override
// can also close the panel.
class ClockedWinPanel : public UIBase {
 protected:
  HANDLER(RewardItemClick);
  void RewardItemClick(int, Ref<Node> icon) { TipsUtil::OnlyShowTipsByID(KeyOf(icon)); }

  void Init() override {
    ReadManifest(ui);
    SetBtnClick(ui.exitBtn, {this, [this] { Leave(); }});
  }
  virtual void Leave() { Send(LeaveInstance{}); }

  // count turns a number into its label. As a plain function pointer it takes a function or a
  // lambda without captures.
  void Show(int64_t finishTime, const Things& drops, std::string (*count)(int64_t)) {
    WonInstance::ClearDrops(ui.dropList->node, ui.dropTemplate->node);
    for (const ThingCount& drop : drops) {
      if (!GameItemUtil::GetItemMainCfg(drop.thing)) continue;
      const Ref<Node> cell = NarrowLayout::CopyInto(ui.dropList->node, ui.dropTemplate->node);
      // RewardItemClick gets the item back from this name through KeyOf.
      cell->name = std::to_string(drop.thing);
      WonInstance::ShowDrop(cell, drop.thing, count(drop.count), true);
    }
    SetPhoto(ui.score, WonInstance::Grade());
    SetText(ui.timeText, GameItemUtil::TimeFloatParseString(float(WonInstance::ClearTime(finishTime))));
    SetText(ui.expText, GainedExperience());
  }
  ClockedWinManifest ui;
};

struct HuanYeLCWinPanelManifest {
  WIDGET(Text, countText);
};
class HuanYeLCWinPanel : public ClockedWinPanel {
  OPERATION(Init);
  HuanYeLCWinPanelManifest more_;
  int64_t finishTime_ = 0;

  void Init() override {
    ClockedWinPanel::Init();
    ReadManifest(more_);
  }
  void Init(QuickVarList& args) {  // arguments: finish time, drops
    // Kept for OnUpdate, which writes nothing while the field is still 0.
    finishTime_ = args.GetVariant(0).GetInt64();
    Show(finishTime_, AnalyseItemString(args.GetString(1)), [](int64_t count) { return std::to_string(count); });
  }
  void OnUpdate() override {
    if (finishTime_ >= 1)
      SetText(more_.countText, GetLanguageThenFormat("stringui_71", {WonInstance::SecondsTo(finishTime_)}));
  }
};
REGISTER(HuanYeLCWinPanel);

struct LaoJunWinPanelManifest {
  WIDGET(Text, exitText);
  WIDGET(TriggerListener, nextBtn);
  WIDGET(Text, nextText);
  WIDGET(Text, pastNumText);
  WIDGET(Rect, desLabel);
};
// If there are rewards, the player can rest here and leave. Without rewards, the panel offers the next floor.
class LaoJunWinPanel : public ClockedWinPanel {
  OPERATION(Init);
  LaoJunWinPanelManifest more_;
  float timer_ = 5;
  // Both are false until Init with arguments sets exactly one of them, and both are false again
  // when the countdown has ended. OnUpdate does nothing in that state.
  bool isExit_ = false, isNext_ = false;
  bool climbsOn_ = false;  // the player goes on; leaving now would lead out of the next floor

  static int Schedule() { return MainPlayer()->Get(prop::LaoJunSchedule); }
  // Looks one above the cleared floor: at 12 it asks for the rule of floor 13. Null means that
  // there is no rule to climb with, so both Init and DoNext test for it.
  static auto Next() { return ConfigManager::Get<LaoJunRuleCfgLoader>()->GetRuleByID(Schedule() + 1); }

  void Init() override {
    ClockedWinPanel::Init();
    ReadManifest(more_);
    SetBtnClick(more_.nextBtn, {this, [this] { DoNext(); }});
    // The panel is already closed when this event comes, so Listen wouldn't receive it.
    GameEventManager::RegisterEvent(GameEventTypes::ExitScene, {this, [this](GameEventTypes, QuickVarList&) {
      if (!climbsOn_) Send(LeaveInstance{});
    }});
  }
  void Init(QuickVarList& args) {  // arguments: event, finish time, drops
    const Things drops = AnalyseItemString(args.GetString(2));
    Show(args.GetVariant(1).GetInt64(), drops, InTenThousands);
    // Each tower type counts as a block of ten floors, so type 3 with floor 4 gives 30 + 4 - 10 =
    // 24.
    if (auto floor = ConfigManager::Get<LaoJunCloneCfgLoader>()->GetLaoJunDataByID(Schedule()))
      SetText(more_.pastNumText, GetLanguageThenFormat("Laojun_Win_1", {floor->TaType * 10 + floor->FloorNum - 10}));
    isNext_ = drops.empty() && Next();  // after the highest floor the player can only leave
    // Exactly one way on is open. Drops, or a missing next rule, lead to the exit; only an empty
    // list together with a next rule leads upwards.
    isExit_ = !isNext_;
    SetActive(ui.exitBtn, isExit_);
    for (Node* node : {more_.nextBtn->node, more_.desLabel->node}) node->SetActive(isNext_);
    SetActive(ui.expText->node->Parent(), NetObjectManager::Scene()->Get(prop::LCScoreLevel) > 0);
  }
  void OnUpdate() override {
    if (!isExit_ && !isNext_) return;
    if (timer_ >= 0) {
      timer_ -= FrameClock::FrameTime();
      // The fraction is cut off, so 4.98 shows as 4 and the text runs from 4 to 0. The frame that
      // takes the timer slightly below 0, say to -0.01, still shows 0, and the next one ends the
      // countdown.
      const int left = int(timer_);
      if (isExit_) SetText(more_.exitText, GetLanguageThenFormat("stringui_71", {left}));
      else SetText(more_.nextText, GetLanguageThenFormat("Laojun_Win_2", {left}));
      return;
    }
    timer_ = 5;
    isNext_ = false;
    // isExit_ is cleared before Leave runs, so later frames return at the top and the countdown
    // doesn't leave twice.
    if (std::exchange(isExit_, false)) Leave();
  }
  void Leave() override {
    Send(LeaveInstance{});
    Close();
  }
  void DoNext() {
    const auto next = Next();
    if (!next) return;
    // Set before the panel closes, because the ExitScene handler reads it to decide whether to
    // send LeaveInstance.
    climbsOn_ = true;
    Send(ClimbOn{.rule = next->RuleID, .floor = Schedule() + 1});
    Close();
  }
};
REGISTER(LaoJunWinPanel);

struct FightWinPanelManifest {
  WIDGET(Text, nextText);
  WIDGET(TriggerListener, nextBtn);
};
// The result screen for all these kinds. It has a section for each below "game".
class FightWinPanel : public WinPanel {
  FightWinPanelManifest next_;

  void Init() override {
    WinPanel::Init();
    ReadManifest(next_);
    // The sections start hidden, so that one left visible in the layout doesn't show beside the
    // section of this event.
    for (auto& section : Section("game")->Children()) section->SetActive(false);
    SetBtnClick(next_.nextBtn, {this, [this] { GoOnInTower(); }});
  }
  // Arguments: event, finish time, and a list of values for the kind of event. The values may also follow one by one.
  void Init(QuickVarList& args) override {
    const Ref<QuickVarList> list = args.GetObject<QuickVarList>(2);
    // place counts from 0 within the values: told(1) reads entry 1 of the list or, without a list,
    // argument 3, since the event and the finish time take the first two arguments.
    const auto told = [&](int place) { return list ? list->GetString(place) : args.GetString(place + 2); };
    const auto drops = [&](int place) { return AnalyseItemString(told(place)); };
    const auto begin = [&](EventDefine kind, const char* section) { return Begin(args, kind, section); };
    // Hidden for all kinds at first. Only the rune tower shows it again, and only when
    // nextCloneEvent_ is positive.
    SetActive(next_.nextBtn, false);
    using enum EventDefine;
    // The kinds are tried in turn, and a null section skips its block. A new kind needs its own
    // begin call here with the name of its section.
    if (const Ref<Node> training = begin(NanTian, "nantianshengdi")) ShowTraining(training, told(0));
    if (const Ref<Node> temple = begin(PaoXiao, "paoxiaosiyuan")) BuildDrops(temple, drops(0), false);
    if (const Ref<Node> hero = begin(HeroChallenge, "yingxiongtiaozhan"))
      ShowHero(hero, drops(0), next_.nextText, false);
    if (const Ref<Node> ruin = begin(Ruin, "yiwangfeixu")) BuildDrops(ruin, drops(0), false);
    if (const Ref<Node> robbers = begin(DoRob, "shanzeichaoxue")) {
      SetText({robbers, "text2/value"}, told(0));
      BuildDrops(robbers, drops(1), false);
    }
    if (const Ref<Node> road = begin(JiangHu, "jianghushilian")) {
      BuildDrops(road, drops(0), false);
      SetPhoto({road, "donghua/photo"}, told(1));
    }
    // This kind takes argument 0, the event itself, and none of the values that told reads.
    if (const Ref<Node> skill = begin(SkillChallenge, "skillfight")) ShowSkill(skill, args.GetInt(0));
    if (const Ref<Node> tower = begin(RuneTower, "fuwenta")) {
      ShowRunes(tower, drops(0), false);
      SetActive(next_.nextBtn, nextCloneEvent_ > 0);
    }
  }
  void OnUpdate() override {
    WinPanel::OnUpdate();
    CountToNext(next_.nextText);
  }
  void Register() override { FollowRecord("nantianshengdi"); }
};
REGISTER(FightWinPanel);
