// The hall of souls: bells that call guardians, the lord who comes for gold, what has been gathered, and the end of it.
#include "behaviour/links/slider_bar_panel.h"
#include "behaviour/triggers/trigger_raise_manager.h"
#include "core/config/system_cfg.h"
#include "effects/effect_manager.h"
#include "entity/players/player_entity.h"
#include "kits/instances/clone_text.h"
#include "kits/instances/clone_timers.h"
#include "hud/role/scene_steps.h"
#include "play/input/input_manager.h"
#include "play/state/scene_data_manager.h"
#include "properties/challenges.h"
#include "records/challenges.h"
#include "records/scenes.h"
#include "tables/challenges.h"
#include "tables/event_prizes.h"
#include "tables/items.h"
#include "tables/souls.h"
#include "ui/dialogs/common_msg_toggle_panel.h"
#include "ui/effects/ui_effect.h"
#include "ui/items/item_slot.h"
#include "ui/items/consume_helper.h"
#include "ui/lists/loop_scroll_view.h"
#include "ui/panel.h"
#include "ui/text/time_left.h"

namespace {
constexpr int OtherThings = 20;
Ref<NetObject> HallNow() { return NetObjectManager::Scene(); }

// How many of each kind: souls by their colour, and all the rest.
std::map<int, int64_t> GatheredKinds() {
  std::map<int, int64_t> kinds;
  for (const PickedUpInHall& each : PickedUpInHall::Of(HallNow())) {
    auto soul = ConfigManager::Get<SoulMainCfgLoader>()->GetConfig(each.item);
    if (soul || GameItemUtil::GetItemMainCfg(each.item)) kinds[soul ? soul->Color : OtherThings] += each.count;
  }
  return kinds;
}
}  // namespace

struct BlusterDropListCellManifest {
  WIDGET(Text, kind);
};
class BlusterDropListCell : public CellOf<BlusterDropListCellManifest> {};
REGISTER(BlusterDropListCell);

struct BlusterTemplePanelManifest {
  WIDGET(TriggerListener, callMachineBtn);
  WIDGET(TriggerListener, guardianBtn);
  WIDGET(Rect, counterParent);  // help for gold: one guardian, all of them, and golden ones
  WIDGET(TriggerListener, startBtn);
  WIDGET(TriggerListener, bossBtn);
  WIDGET(TriggerListener, dropBtn);
  WIDGET(Text, restCount);
  WIDGET(Text, dropTotalCount);
  WIDGET(Rect, dropList);
  WIDGET(LoopVerticalScrollView, dropScrollView, BlusterDropListCell);
  WIDGET(Text, autoRefreshTip);
  WIDGET(Rect, functionTrans);
  WIDGET(Rect, hasBossOccuared);
};

class BlusterTemplePanel : public UIBase {
  OPERATION(SetFunctionActive);
  BlusterTemplePanelManifest ui;
  using Trigger = Ref<TriggerRaiseManager::TriggerExecute>;
  static constexpr int TOTAL_COUNT = 10, glow = 7000004;
  enum Lord { NotCalled, IsHere, CannotCome };
  SceneSteps steps;
  Trigger m_callMachine;  // the bell at which the player stands
  Ref<EffectObject> m_effect, atBell;
  bool hasBegun_ = false;
  Vec3 m_effectPos{0};

  void Init() override {
    ReadManifest(ui);
    ui.dropScrollView->SetHandler({this, [](Ref<LoopViewPoolCell> cell, int index) {
      const auto kinds = GatheredKinds();
      if (index >= int(kinds.size())) return;
      const auto kind = std::next(kinds.begin(), index);
      SetText(cell.As<BlusterDropListCell>()->ui.kind,
          GameItemUtil::GetLanguageThenFormat("soulcolor_" + std::to_string(kind->first), {kind->second}));
    }});
    // both are heard until the scene is left, as long as the panel is there
    TriggerRaiseManager::RegisterTriggerIn({this, &BlusterTemplePanel::OnBell});
    TriggerRaiseManager::RegisterTriggerOut({this, &BlusterTemplePanel::OnAway});
    SetBtnClick(ui.callMachineBtn, {this, [this](int, Ref<Node>) { Sing(); }});
    SetBtnClick(ui.guardianBtn, {this, [this](int, Ref<Node>) { GoToBell(); }});
    SetBtnClick(ui.startBtn, {this, [this](int, Ref<Node>) { Begin(); }});
    SetBtnClick(ui.bossBtn, {this, [this](int, Ref<Node>) { CallLord(); }});
    SetBtnClick(ui.dropBtn, {this, [this](int, Ref<Node>) {
      SetActive(ui.dropList, !ui.dropList->node->IsActiveSelf());
      ShowGathered();
    }});
  }
  void OnStart() override {
    steps.Find(node, HallNow()->Get(prop::EventID));
    hasBegun_ = LordNow() != CannotCome || HallNow()->Get(prop::BlusterBegun) != 0;
    SetActive(ui.callMachineBtn, false);
    SetActive(ui.dropList, false);
    ShowHelp();
    ShowGuardians();
    ShowLord();
    ShowTimer();
    ShowGathered();
  }
  void Register() override {
    Listen(HallNow(), prop::BlusterGuardian, {this, [this] {
      ShowGuardians();
      ShowHelp();
    }});
    Listen(HallNow(), prop::BlusterBegun, {this, &BlusterTemplePanel::NoteBeginning});
    Listen(HallNow(), prop::HasBossOccurred, {this, [this] {
      NoteBeginning();
      ShowLord();
      ShowHelp();
    }});
    Listen<PickedUpInHall>(HallNow(), {this, &BlusterTemplePanel::ShowGathered});
    Listen<Timers>(HallNow(), {this, &BlusterTemplePanel::ShowTimer});
    for (const char* purse : {"BindGoldCoin", "GoldCoin"})
      Listen(MainPlayer(), purse, {this, &BlusterTemplePanel::ShowHelp});
    // the effect ends as soon as the one whom the song has called stands there
    Listen(GameEventTypes::EntityCreated, {this, [this](GameEventTypes, QuickVarList& args) {
      constexpr float near = 0.5f;
      const Ref<BaseEntity> who = args.GetObject(0).As<BaseEntity>();
      if (m_effect && who && glm::distance(who->Position(), m_effectPos) <= near) EffectManager::Stop(m_effect);
    }});
  }
  void OnClose() override {
    EffectManager::Stop(m_effect);
    EffectManager::Stop(atBell);
  }
  void SetFunctionActive(bool on) { SetActive(ui.functionTrans, on); }

  static int Missing() { return TOTAL_COUNT - HallNow()->Get(prop::BlusterGuardian); }
  static Lord LordNow() { return Lord(HallNow()->Get(prop::HasBossOccurred)); }
  bool HasBegun() const { return hasBegun_; }
  // As soon as the lord may be called: when he has fallen he can't come again, and the property is as it was before.
  // Who comes back then knows it by the other one. The guardians wake, and he fights by himself as elsewhere.
  void NoteBeginning() {
    const bool begins = LordNow() != CannotCome || HallNow()->Get(prop::BlusterBegun) != 0;
    if (!begins || std::exchange(hasBegun_, true)) return;
    if (Ref<PlayerEntity> player = EntityManager::MainPlayer()) player->RunningSmart(SceneDataManager::AutoBattle);
  }

  // ---- guardians

  void ShowGuardians() {
    const bool isWaiting = !HasBegun(), isComplete = Missing() < 1;
    SetText(ui.restCount, GameItemUtil::GetLanguageThenFormat("BlusterTemplePanel_1", {std::max(0, Missing())}));
    SetActive(ui.restCount, isWaiting && !isComplete);
    SetActive(ui.guardianBtn, isWaiting && !isComplete);
    SetActive(ui.startBtn, isWaiting);
    if (!isWaiting || isComplete) SetActive(ui.callMachineBtn, false);
    PointAt(ui.startBtn, isComplete && isWaiting);
    if (isComplete) {
      StopTime(ui.autoRefreshTip);
      SetText(ui.autoRefreshTip, GetLanguageText("BlusterTemplePanel_2"));
    }
    SetActive(ui.autoRefreshTip, isWaiting);
  }
  void ShowTimer() {
    const auto start = RunningTimer("AutoRefreshCountdown");
    if (start && Missing() > 0 && !HasBegun())
      ShowTimeLeft(ui.autoRefreshTip, start->End(), {.form = TimeForm::Seconds, .text = "BlusterTemplePanel_3"});
  }
  void OnBell(Trigger bell) {
    if (bell->sparam.empty() || Missing() < 1 || HasBegun()) return;
    m_callMachine = bell;
    SetActive(ui.callMachineBtn, true);
    EffectManager::Stop(atBell);
    atBell =
        EffectManager::Play(ParseInt(bell->m_exeElement->GetProp("effect")), nullptr, bell->position, Quat(1, 0, 0, 0));
  }
  void OnAway(Trigger bell) {
    if (bell != m_callMachine) return;
    m_callMachine = nullptr;
    SetActive(ui.callMachineBtn, false);
    EffectManager::Stop(atBell);
  }
  void Sing() {
    if (!m_callMachine) return;
    constexpr int blossoms = 3100017;
    const Trigger bell = m_callMachine;
    EffectManager::Stop(m_effect);
    m_effect = EffectManager::Play(blossoms, nullptr, m_effectPos = bell->position, Quat(1, 0, 0, 0));
    SetActive(ui.callMachineBtn, false);
    const auto time = float(ParseDouble(SystemValue("MingJie", "LoadingTime")));
    PanelManager::OpenPanel<SliderBarPanel>("SliderBarPanel")->StartArticel(time, {this, [this, bell](bool isComplete) {
      EffectManager::Stop(m_effect);
      SetActive(ui.callMachineBtn, m_callMachine && Missing() > (isComplete ? 1 : 0));
      if (!isComplete) return;
      Send(RaiseSpring{.key = bell->simpleKey});
      ClosePanel("SliderBarPanel");
    }});
  }
  void GoToBell() {  // the nearest; from there on from one to the next
    Ref<PlayerEntity> player = EntityManager::MainPlayer();
    const Ref<MissionEvent> event = TriggerRaiseManager::CloneEvent();
    if (!player || !event) return;
    std::vector<Trigger> bells;
    for (auto& execute : event->m_missionExecutes)
      if (Trigger bell = execute.As<TriggerRaiseManager::TriggerExecute>();
          bell && bell->m_exeElement->NodeName == "exe_call_machine")
        bells.push_back(bell);
    if (bells.empty()) return;
    auto next = std::ranges::find(bells, m_callMachine);
    if (next == bells.end())
      next = std::ranges::min_element(
          bells, {}, [&](const Trigger& bell) { return glm::distance(bell->position, player->Position()); });
    else if (++next == bells.end()) next = bells.begin();
    InputManager::IsMoveByClickScreen = false;
    SceneDataManager::SetNextStageAutoMoveTargetFB((*next)->position);
  }

  // ---- the start, and the lord of the hall

  void Begin() {
    auto begin = [this] {
      steps.Raise(ui.startBtn->node);
      SetActive(ui.startBtn, false);
    };
    if (Missing() < 1) return begin();
    GameItemUtil::CommonMessage(
        {this, begin}, {}, GameItemUtil::GetLanguageThenFormat("PaoxiaoClonePanel_4", {Missing()}));
  }
  // A sign in the button, with a ring round it, as long as it is the next one to press.
  static void PointAt(const Ref<TriggerListener>& button, bool isNext) {
    const Ref<Node> sign = button->node->FindChild("hint");
    if (!sign || sign->IsActiveSelf() == isNext) return;
    sign->SetActive(isNext);
    if (isNext) PlayUIEffect(glow, {sign, "ring"}, SortTypeEnum::FRONT, true);
    else StopUIEffect(glow, {sign, "ring"});
  }
  void ShowLord() {
    const Lord lord = LordNow();
    SetActive(ui.hasBossOccuared, lord == IsHere);
    PointAt(ui.bossBtn, lord == NotCalled);
    ShowGuardians();
  }
  void CallLord() {
    if (LordNow() != NotCalled)
      return GameItemUtil::TellInWindow(
          GetLanguageText(LordNow() == IsHere ? "BlusterTemplePanel_4" : "PaoxiaoClonePanel_5"));
    const Ref<RuleCfg> event = FindRule(HallNow()->Get(prop::EventID));
    if (!event) return;
    int cost = 0;
    for (auto& step : event->RecursiveFindChildByExecute("op_client_raise"))
      cost = std::max(cost, RuleUtils::GetBlusterTempleBossCost(*step));
    auto keep = [](bool isAlways) { Send(CallLordAlways{.isOn = isAlways}); };
    PanelManager::OpenPanel<CommonMsgTogglePanel>("CommonMsgTogglePanel")
        ->Init({this,
                   [this, keep](bool isAlways) {
      steps.Raise(ui.bossBtn->node);
      keep(isAlways);
    }},
            {this,
                [keep](bool isAlways) {
      if (!isAlways) keep(false);
    }},
            GameItemUtil::GetLanguageThenFormat("CommonMessagePanel_3", {cost, cost}),
            HallNow()->Get(prop::BlusterAutoBoss) != 0, GetLanguageText("CommonMessagePanel_2"));
  }
  void ShowHelp() {
    SetActive(ui.counterParent, !HasBegun() && Missing() > 0);
    for (int i = 0; i <= int(GuardianHelp::Golden); ++i) {
      const Ref<Node> button = ui.counterParent->node->FindBelow("help" + std::to_string(i));
      const int price = PriceOf(GuardianHelp(i), Missing());
      if (!button) continue;
      SetText({ui.counterParent->node->FindBelow("price" + std::to_string(i))}, price);
      button->Get<TriggerListener>()->AddEventListener(
          PointerKind::Click, {this, [i](int, Ref<Node>) { Send(CallGuardians{.help = i}); }});
    }
  }

  // ---- what has been gathered

  void ShowGathered() {
    int64_t total = 0;
    const auto kinds = GatheredKinds();
    for (auto& [kind, count] : kinds) total += count;
    SetText(ui.dropTotalCount, "X" + std::to_string(total));
    ui.dropScrollView->Resume(int(kinds.size()));
  }
};
REGISTER(BlusterTemplePanel);

struct MingJieSYWinPanelManifest {
  WIDGET(Rect, dropList);
  WIDGET(Text, essenceText);
  WIDGET(Text, expText);
  WIDGET(Text, exitText);
  WIDGET(TriggerListener, exitBtn);
};
class MingJieSYWinPanel : public UIBase {
  using UIBase::Init;
  OPERATION(Init);
  MingJieSYWinPanelManifest ui;

  void Init() override {
    ReadManifest(ui);
    SetBtnClick(ui.exitBtn, {this, [](int, Ref<Node>) { Send(LeaveInstance{}); }});
  }
  void Init(QuickVarList& args) {  // when everybody has to leave
    const auto [end] = ArgumentsAs<int64_t>(args);
    ShowTimeLeft(ui.exitText, end, {.form = TimeForm::Seconds, .text = "stringui_71"});
    Things souls;
    for (const PickedUpInHall& each : PickedUpInHall::Of(HallNow()))
      if (ConfigManager::Get<SoulMainCfgLoader>()->GetConfig(each.item)) souls.emplace_back(each.item, each.count);
    SetActive(ui.dropList, !souls.empty());
    ShowItems(ui.dropList, souls);
    const auto kinds = GatheredKinds();
    SetText(ui.essenceText, std::to_string(kinds.contains(OtherThings) ? kinds.at(OtherThings) : 0));
    SetText(ui.expText, GainedExperience());
  }
};
REGISTER(MingJieSYWinPanel);
