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
  YingXiongTiaoZhanWinPanelManifest next;
  void Init() override {
    WinPanel::Init();
    ReadManifest(next);
  }
  void Init(QuickVarList& args) override {  // arguments: event, finish time, drops
    if (const Ref<Node> section = Begin(args, EventDefine::HeroChallenge, "yingxiongtiaozhan"))
      ShowHero(section, AnalyseItemString(args.GetString(2)), next.nextText, true);
  }
  void OnUpdate() override {
    WinPanel::OnUpdate();
    CountToNext(next.nextText);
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
  FuWenTaWinPanelManifest next;

  void Init() override {
    WinPanel::Init();
    ReadManifest(next);
    SetBtnClick(next.nextBtn, {this, [this] { GoOnInTower(); }});
  }
  void Init(QuickVarList& args) override {  // arguments: event, finish time, drops
    constexpr int breath = 5000;
    const Ref<Node> section = Begin(args, EventDefine::RuneTower, "fuwenta");
    m_finishTime = ServerTimeManager::GetServerTime() + breath;
    if (!section) return;
    ShowRunes(section, AnalyseItemString(args.GetString(2)), true);
    SetActive(next.nextBtn, m_nextCloneEvent > 0);
  }
  void OnUpdate() override {
    if (m_finishTime < 1) return;
    const int64_t left = WonInstance::SecondsTo(m_finishTime);
    SetText(next.nextText, GetLanguageThenFormat("next_level_1", {left}));
    if (left >= 1) return;
    m_finishTime = 0;
    Send(GoOnToEvent{.event = m_nextCloneEvent});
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
class ClockedWinPanel : public UIBase {
 protected:
  HANDLER(RewardItemClick);
  void RewardItemClick(int, Ref<Node> icon) { TipsUtil::OnlyShowTipsByID(KeyOf(icon)); }

  void Init() override {
    ReadManifest(ui);
    SetBtnClick(ui.exitBtn, {this, [this] { Leave(); }});
  }
  virtual void Leave() { Send(LeaveInstance{}); }

  void Show(int64_t finishTime, const Things& drops, std::string (*count)(int64_t)) {
    WonInstance::ClearDrops(ui.dropList->node, ui.dropTemplate->node);
    for (const ThingCount& drop : drops) {
      if (!GameItemUtil::GetItemMainCfg(drop.thing)) continue;
      const Ref<Node> cell = NarrowLayout::CopyInto(ui.dropList->node, ui.dropTemplate->node);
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
  HuanYeLCWinPanelManifest more;
  int64_t m_finishTime = 0;

  void Init() override {
    ClockedWinPanel::Init();
    ReadManifest(more);
  }
  void Init(QuickVarList& args) {  // arguments: finish time, drops
    m_finishTime = args.GetVariant(0).GetInt64();
    Show(m_finishTime, AnalyseItemString(args.GetString(1)), [](int64_t count) { return std::to_string(count); });
  }
  void OnUpdate() override {
    if (m_finishTime >= 1)
      SetText(more.countText, GetLanguageThenFormat("stringui_71", {WonInstance::SecondsTo(m_finishTime)}));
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
  LaoJunWinPanelManifest more;
  float timer = 5;
  bool isExit = false, isNext = false;
  bool climbsOn = false;  // the player goes on; leaving now would lead out of the next floor

  static int Schedule() { return MainPlayer()->Get(prop::LaoJunSchedule); }
  static auto Next() { return ConfigManager::Get<LaoJunRuleCfgLoader>()->GetRuleByID(Schedule() + 1); }

  void Init() override {
    ClockedWinPanel::Init();
    ReadManifest(more);
    SetBtnClick(more.nextBtn, {this, [this] { DoNext(); }});
    // The panel is already closed when this event comes, so Listen wouldn't receive it.
    GameEventManager::RegisterEvent(GameEventTypes::ExitScene, {this, [this](GameEventTypes, QuickVarList&) {
      if (!climbsOn) Send(LeaveInstance{});
    }});
  }
  void Init(QuickVarList& args) {  // arguments: event, finish time, drops
    const Things drops = AnalyseItemString(args.GetString(2));
    Show(args.GetVariant(1).GetInt64(), drops, InTenThousands);
    if (auto floor = ConfigManager::Get<LaoJunCloneCfgLoader>()->GetLaoJunDataByID(Schedule()))
      SetText(more.pastNumText, GetLanguageThenFormat("Laojun_Win_1", {floor->TaType * 10 + floor->FloorNum - 10}));
    isNext = drops.empty() && Next();  // after the highest floor the player can only leave
    isExit = !isNext;
    SetActive(ui.exitBtn, isExit);
    for (Node* node : {more.nextBtn->node, more.desLabel->node}) node->SetActive(isNext);
    SetActive(ui.expText->node->Parent(), NetObjectManager::Scene()->Get(prop::LCScoreLevel) > 0);
  }
  void OnUpdate() override {
    if (!isExit && !isNext) return;
    if (timer >= 0) {
      timer -= FrameClock::FrameTime();
      const int left = int(timer);
      if (isExit) SetText(more.exitText, GetLanguageThenFormat("stringui_71", {left}));
      else SetText(more.nextText, GetLanguageThenFormat("Laojun_Win_2", {left}));
      return;
    }
    timer = 5;
    isNext = false;
    if (std::exchange(isExit, false)) Leave();
  }
  void Leave() override {
    Send(LeaveInstance{});
    Close();
  }
  void DoNext() {
    const auto next = Next();
    if (!next) return;
    climbsOn = true;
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
  FightWinPanelManifest next;

  void Init() override {
    WinPanel::Init();
    ReadManifest(next);
    for (auto& section : Section("game")->Children()) section->SetActive(false);
    SetBtnClick(next.nextBtn, {this, [this] { GoOnInTower(); }});
  }
  // Arguments: event, finish time, and a list of values for the kind of event. The values may also follow one by one.
  void Init(QuickVarList& args) override {
    const Ref<QuickVarList> list = args.GetObject<QuickVarList>(2);
    const auto told = [&](int place) { return list ? list->GetString(place) : args.GetString(place + 2); };
    const auto drops = [&](int place) { return AnalyseItemString(told(place)); };
    const auto begin = [&](EventDefine kind, const char* section) { return Begin(args, kind, section); };
    SetActive(next.nextBtn, false);
    using enum EventDefine;
    if (const Ref<Node> training = begin(NanTian, "nantianshengdi")) ShowTraining(training, told(0));
    if (const Ref<Node> temple = begin(PaoXiao, "paoxiaosiyuan")) BuildDrops(temple, drops(0), false);
    if (const Ref<Node> hero = begin(HeroChallenge, "yingxiongtiaozhan"))
      ShowHero(hero, drops(0), next.nextText, false);
    if (const Ref<Node> ruin = begin(Ruin, "yiwangfeixu")) BuildDrops(ruin, drops(0), false);
    if (const Ref<Node> robbers = begin(DoRob, "shanzeichaoxue")) {
      SetText({robbers, "text2/value"}, told(0));
      BuildDrops(robbers, drops(1), false);
    }
    if (const Ref<Node> road = begin(JiangHu, "jianghushilian")) {
      BuildDrops(road, drops(0), false);
      SetPhoto({road, "donghua/photo"}, told(1));
    }
    if (const Ref<Node> skill = begin(SkillChallenge, "skillfight")) ShowSkill(skill, args.GetInt(0));
    if (const Ref<Node> tower = begin(RuneTower, "fuwenta")) {
      ShowRunes(tower, drops(0), false);
      SetActive(next.nextBtn, m_nextCloneEvent > 0);
    }
  }
  void OnUpdate() override {
    WinPanel::OnUpdate();
    CountToNext(next.nextText);
  }
  void Register() override { FollowRecord("nantianshengdi"); }
};
REGISTER(FightWinPanel);
