// The hall of souls: bells that call guardians, the lord, whom gold calls, the collected souls, and the result.
#include "kits/instances/win_panel.h"
#include "behaviour/links/slider_bar_panel.h"
#include "behaviour/triggers/trigger_raise_manager.h"
#include "core/ask.h"
#include "core/config/system_cfg.h"
#include "effects/effect_manager.h"
#include "entity/players/player_entity.h"
#include "kits/instances/clone_text.h"
#include "kits/instances/clone_timers.h"
#include "hud/role/scene_steps.h"
#include "play/input/input_manager.h"
#include "properties/challenges.h"
#include "records/challenges.h"
#include "records/gains.h"
#include "records/scenes.h"
#include "scenes/ways/path_finding_manager.h"
#include "tables/challenges.h"
#include "tables/event_prizes.h"
#include "tables/items.h"
#include "tables/souls.h"
#include "ui/dialogs/common_msg_toggle_panel.h"
#include "ui/effects/ui_effect.h"
#include "ui/items/item_slot.h"
#include "ui/items/tips_util.h"
#include "ui/items/consume_helper.h"
#include "ui/lists/loop_scroll_view.h"
#include "ui/panel.h"
#include "ui/text/time_left.h"
#include "ui/widgets/node_looks.h"

namespace {
// The key in dropDic_ for everything that isn't a soul. It must differ from all soul colours, or
// the two counts would be mixed.
constexpr int OtherThings = 20;
Ref<NetObject> HallNow() { return NetObjectManager::Scene(); }

}  // namespace

class BlusterDropListCell : public LoopViewPoolCell {};
REGISTER(BlusterDropListCell);

struct BlusterTemplePanelManifest {
  WIDGET(Rect, callMachineBtn);  // contains a button
  WIDGET(TriggerListener, guardianBtn);
  WIDGET(Rect, counterParent);  // buttons for help that costs gold: one guardian, all of them, golden ones
  WIDGET(TriggerListener, startBtn);
  WIDGET(TriggerListener, bossBtn);
  WIDGET(TriggerListener, dropBtn);
  WIDGET(Text, restCount);
  WIDGET(Text, dropTotalCount);
  WIDGET(Rect, dropList);
  WIDGET(LoopVerticalScrollView, dropScrollView, BlusterDropListCell);
  WIDGET(Rect, autoRefreshTip);  // contains a text
  WIDGET(Rect, functionTrans);
  WIDGET(Rect, hasBossOccuared);
};

// Leads the player through the hall: ring bells until ten guardians are there, start the fight,
// and perhaps call the lord. The progress is kept in properties of the scene object, and the
// listeners in Register update the buttons from them. The panel itself only remembers the bell
// nearby, the running effects and the counts of what was picked up.
class BlusterTemplePanel : public UIBase {
  OPERATION(SetFunctionActive);
  BlusterTemplePanelManifest ui;
  using Trigger = Ref<TriggerRaiseManager::TriggerExecute>;
  static constexpr int TOTAL_COUNT = 10, glow = 7000004;
  // LordNow casts the property HasBossOccurred to this type, so the order of the names must follow
  // the property's values 0, 1 and 2.
  enum Lord { NotCalled, IsHere, CannotCome };
  SceneSteps steps_;
  Trigger callMachine_;  // the bell that the player is near
  // effect_ belongs to the song that calls a guardian, and atBell_ marks the bell while the player
  // is near it.
  Ref<EffectObject> effect_, atBell_;
  // Where the last song was played. Register compares new entities with this place.
  Vec3 effectPos_{0};
  // True while guardians are missing. The bell triggers stay registered, so OnBell needs this to
  // ignore them afterwards.
  bool hearsBells_ = false;

  void Init() override {
    ReadManifest(ui);
    ui.dropScrollView->SetHandler({this, [this](Ref<LoopViewPoolCell> cell, int index) {
      if (index >= int(dropDic_.size())) return;
      // A map has no index, so the iterator walks to the kind at this position. The check before
      // it keeps the walk inside the map.
      const auto kind = std::next(dropDic_.begin(), index);
      SetText(Ref<Node>(cell->node),
          GameItemUtil::GetLanguageThenFormat("soulcolor_" + std::to_string(kind->first), {kind->second}));
    }});
    // Both stay registered as long as the panel exists.
    TriggerRaiseManager::RegisterTriggerIn({this, &BlusterTemplePanel::OnBell});
    TriggerRaiseManager::RegisterTriggerOut({this, &BlusterTemplePanel::OnAway});
    SetBtnClick(ui.callMachineBtn, {this, [this] { Sing(); }});
    SetBtnClick(ui.guardianBtn, {this, [this] { GoToBell(); }});
    SetBtnClick(ui.startBtn, {this, [this] { Begin(); }});
    SetBtnClick(ui.bossBtn, {this, [this] { CallLord(); }});
    SetBtnClick(ui.dropBtn, {this, [this] {
      SetActive(ui.dropList, !ui.dropList->node->IsActiveSelf());
      // OnPickUp leaves a hidden list alone, so its length is set anew whenever the button is
      // used.
      ui.dropScrollView->Resume(int(dropDic_.size()));
    }});
    for (int help = 0; help <= int(GuardianHelp::Golden); ++help) {
      // The counters are named after the numbers of GuardianHelp, and the click handler gets the
      // number back from the button's name.
      const Ref<Node> counter = ui.counterParent->node->Find(std::to_string(help));
      SetText({counter, "icon/num"}, PriceOf(GuardianHelp(help)));
      SetBtnClick(counter, {this, [](int, Ref<Node> button) { Send(CallGuardians{.help = KeyOf(button)}); }});
    }
  }
  void OnStart() override {
    steps_.Find(node, HallNow()->Get(prop::EventID));
    SetActive(ui.callMachineBtn, false);
    ShowMissing();
    ShowTimer();
    // The counts are rebuilt from the scene's records. Without clearing them first, opening the
    // panel again would count the same items twice.
    dropDic_.clear();
    for (const PickedUpInHall& each : PickedUpInHall::Of(HallNow())) Count(each.item, each.count);
    ShowTotal();
  }
  void Register() override {
    Listen(HallNow(), prop::BlusterGuardian, {this, &BlusterTemplePanel::OnGuardian});
    Listen(HallNow(), prop::HasBossOccurred, {this, [this] {
      Glow(ui.bossBtn, LordNow() == NotCalled);
      SetActive(ui.hasBossOccuared, LordNow() != NotCalled);
    }});
    Listen<FindsThing>({this, &BlusterTemplePanel::OnPickUp});
    Listen<Timers>(HallNow(), {this, &BlusterTemplePanel::ShowTimer});
    // The effect ends when the guardian appears at its place.
    Listen(GameEventTypes::EntityCreated, {this, [this](GameEventTypes, QuickVarList& args) {
      constexpr float near = 0.5f;
      const Ref<BaseEntity> who = args.GetObject(0).As<BaseEntity>();
      // The distance allows for a guardian that doesn't stand exactly on the bell's position.
      // Entities that appear elsewhere don't stop the effect.
      if (effect_ && who && glm::distance(who->Position(), effectPos_) <= near) EffectManager::Stop(effect_);
    }});
    hearsBells_ = Missing() > 0;
    if (!hearsBells_) ShowComplete();
    if (LordNow() != CannotCome) SetActive(ui.startBtn, false);
    Glow(ui.bossBtn, LordNow() == NotCalled);
    SetActive(ui.hasBossOccuared, LordNow() == IsHere);
  }
  // These effects play at places in the scene and not inside the panel, so they are stopped
  // explicitly.
  void OnClose() override {
    EffectManager::Stop(effect_);
    EffectManager::Stop(atBell_);
  }
  void SetFunctionActive(bool on) { SetActive(ui.functionTrans, on); }

  static int Missing() { return TOTAL_COUNT - HallNow()->Get(prop::BlusterGuardian); }
  static Lord LordNow() { return Lord(HallNow()->Get(prop::HasBossOccurred)); }
  static void Glow(const Ref<TriggerListener>& button, bool on) {
    if (on) PlayUIEffect(glow, button, SortTypeEnum::FRONT, true);
    else StopUIEffect(glow, button);
  }

  // ---- guardians

  void ShowMissing() {
    SetText(ui.restCount, GameItemUtil::GetLanguageThenFormat("BlusterTemplePanel_1", {Missing()}));
  }
  // With 7 guardians present 3 are missing, and only the text changes. The tenth one switches the
  // bells off and opens the way to the start.
  void OnGuardian() {
    if (Missing() > 0) return ShowMissing();
    hearsBells_ = false;
    ShowComplete();
  }
  void ShowComplete() {
    SetActive(ui.callMachineBtn, false);
    SetActive(ui.guardianBtn, false);
    SetActive(ui.autoRefreshTip, true);
    SetText(Ref<Node>(ui.autoRefreshTip->node), GetLanguageText("BlusterTemplePanel_2"));
    Glow(ui.startBtn, true);
    // Comes last because it replaces the text set above with a countdown if the timer is running.
    // Otherwise that text stays.
    ShowTimer();
  }
  void ShowTimer() {  // the time until the guardians start by themselves
    const auto start = RunningTimer("AutoRefreshCountdown");
    // Without a timer, or after its end, the tip is left as it is.
    if (!start || start->End() <= ServerTimeManager::GetServerTime()) return;
    SetActive(ui.autoRefreshTip, true);
    ShowTimeLeft(Ref<Node>(ui.autoRefreshTip->node), start->End(),
        {.form = TimeForm::Seconds, .text = "BlusterTemplePanel_3", .onOver = {this, [this] {
      SetActive(ui.startBtn, false);
    }}});
  }
  void OnBell(Trigger bell) {
    // The triggers of the whole scene arrive here. One without an sparam isn't treated as a bell.
    if (!hearsBells_ || bell->sparam.empty()) return;
    callMachine_ = bell;
    SetActive(ui.callMachineBtn, true);
    constexpr float near = 3;
    Vec3 ground;
    // Moves the mark from the bell's own position to ground within 3 units of it.
    PathFindingManager::SamplePosition(bell->position, ground, near);
    // atBell_ can hold only one effect, so the mark at the previous bell must end before a new one
    // replaces it.
    EffectManager::Stop(atBell_);
    atBell_ = EffectManager::Play(bell->m_exeElement->Int("effect"), nullptr, ground, Quat(1, 0, 0, 0));
  }
  void OnAway(Trigger bell) {
    // Where two bells overlap, the player can reach the second before leaving the first. Leaving
    // the first must then not forget the second.
    if (bell != callMachine_) return;
    callMachine_ = nullptr;
    SetActive(ui.callMachineBtn, false);
    EffectManager::Stop(atBell_);
  }
  // Plays the song and fills a progress bar for the configured time. Only a full bar sends the
  // request; an interrupted one stops the effect and brings the button back.
  void Sing() {
    if (!callMachine_) return;
    constexpr int song = 3100041;
    // A copy, because OnAway may clear callMachine_ before the bar is full, and the callback still
    // needs this bell's key.
    const Trigger bell = callMachine_;
    const float o = float(ParseDouble(bell->m_exeElement->GetProp("o")));
    EffectManager::Stop(effect_);
    effect_ = EffectManager::Play(song, nullptr, effectPos_ = bell->position, LookRotation({o, 0, o}));
    SetActive(ui.callMachineBtn, false);
    const auto time = float(ParseDouble(SystemValue("MingJie", "LoadingTime")));
    PanelManager::OpenPanel<SliderBarPanel>("SliderBarPanel")->StartArticel(time, {this, [this, bell](bool isComplete) {
      if (isComplete) {
        // The effect isn't stopped here. It goes on until the listener in Register sees the
        // guardian appear.
        Send(RaiseSpring{.key = bell->simpleKey});
        ClosePanel("SliderBarPanel");
        return;
      }
      EffectManager::Stop(effect_);
      SetActive(ui.callMachineBtn, true);
    }});
  }
  void GoToBell() {  // to the nearest bell
    Ref<PlayerEntity> player = EntityManager::MainPlayer();
    const Ref<MissionEvent> event = TriggerRaiseManager::CloneEvent();
    if (!player || !event) return;
    Trigger nearest;
    const auto distance = [&](const Trigger& bell) { return glm::distance(bell->position, player->Position()); };
    // Of all the event's executes, only triggers whose node is a bell count. The nearest is found
    // by straight distance and not by the length of the way.
    for (auto& execute : event->m_missionExecutes)
      if (Trigger bell = execute.As<TriggerRaiseManager::TriggerExecute>(); bell &&
          bell->m_exeElement->NodeName == "exe_call_machine" && (!nearest || distance(bell) < distance(nearest)))
        nearest = bell;
    if (!nearest) return;
    InputManager::IsMoveByClickScreen = false;
    player->StartAutoMove(nearest->position);
  }

  // ---- starting, and calling the lord

  void Begin() {
    // Shared by both paths below: it runs at once if no guardian is missing, and otherwise only
    // after the player has agreed to start with fewer.
    auto begin = [this] {
      steps_.Raise(ui.startBtn->node);
      SetActive(ui.startBtn, false);
    };
    if (Missing() < 1) return begin();
    GameItemUtil::CommonMessage(
        {this, begin}, {}, GameItemUtil::GetLanguageThenFormat("PaoxiaoClonePanel_4", {Missing()}));
  }
  void CallLord() {
    if (LordNow() != NotCalled)
      return GameItemUtil::TellInWindow(
          GetLanguageText(LordNow() == IsHere ? "BlusterTemplePanel_4" : "PaoxiaoClonePanel_5"));
    const Ref<RuleCfg> step = steps_.Of(ui.bossBtn->node);
    // The cost comes from the rule behind the button, so without that rule there is nothing to
    // ask.
    if (!step) return;
    const int cost = RuleUtils::GetBlusterTempleBossCost(*step);
    // The toggle starts with the setting stored in the scene. Agreeing calls the lord and sends
    // the toggle's value; declining always sends false, so it also ends an earlier choice to call
    // him every time.
    PanelManager::OpenPanel<CommonMsgTogglePanel>("CommonMsgTogglePanel")
        ->Init({this,
                   [this](bool isAlways) {
      steps_.Raise(ui.bossBtn->node);
      Send(CallLordAlways{.isOn = isAlways});
    }},
            {this, [](bool) { Send(CallLordAlways{.isOn = false}); }},
            GameItemUtil::GetLanguageThenFormat("CommonMessagePanel_3", {cost, cost}),
            HallNow()->Get(prop::BlusterAutoBoss) != 0, GetLanguageText("CommonMessagePanel_2"));
  }

  // ---- collected souls and other items

  void Count(int item, int count) {
    const auto soul = ConfigManager::Get<SoulMainCfgLoader>()->GetConfig(item);
    if (soul || GameItemUtil::GetItemMainCfg(item)) dropDic_[soul ? soul->Color : OtherThings] += count;
  }
  void OnPickUp(const FindsThing& found) {
    const size_t kinds = dropDic_.size();
    Count(found.thing, found.count);
    ShowTotal();
    if (!ui.dropList->node->IsActiveSelf()) return;
    // Pieces of a known kind change only the numbers, so a redraw is enough. A new kind makes the
    // list longer, and Resume has to be told the new length.
    if (dropDic_.size() == kinds) ui.dropScrollView->Refresh();
    else ui.dropScrollView->Resume(int(dropDic_.size()));
  }
  void ShowTotal() {
    int64_t total = 0;
    for (auto& [kind, count] : dropDic_) total += count;
    SetText(ui.dropTotalCount, "X" + std::to_string(total));
  }
  OPERATION(essence);
  // The number of items that aren't souls, which MingJieSYWinPanel asks for by name. It checks for
  // the entry first, because at would throw if nothing of that kind was found.
  int essence() const { return dropDic_.contains(OtherThings) ? int(dropDic_.at(OtherThings)) : 0; }
  std::map<int, int64_t> dropDic_;  // counts by kind: each colour of souls, and all other items
};
REGISTER(BlusterTemplePanel);

struct MingJieSYWinPanelManifest {
  WIDGET(Rect, dropList);
  WIDGET(Text, essenceText);
  WIDGET(Text, expText);
  WIDGET(Text, exitText);
  WIDGET(TriggerListener, exitBtn);
};
// Shows the result of the hall from what two other panels have gathered: the picked up items come
// from ModelGetPanel, the essence from BlusterTemplePanel. It must therefore be filled while they
// still exist.
class MingJieSYWinPanel : public UIBase {
  using UIBase::Init;
  OPERATION(Init);
  HANDLER(RewardItemClick);
  MingJieSYWinPanelManifest ui;

  void Init() override {
    ReadManifest(ui);
    SetBtnClick(ui.exitBtn, {this, [] { Send(LeaveInstance{}); }});
  }
  void Init(QuickVarList& args) {  // arguments: the time when all players must leave
    const auto [end] = ArgumentsAs<int64_t>(args);
    // Started before the check below, so the player sees the time to leave even if there is no
    // list of items to show.
    ShowTimeLeft(ui.exitText, end, {.form = TimeForm::Seconds, .text = "stringui_71"});
    PooledList picked;
    if (!PanelManager::IsOpen("ModelGetPanel")) return;
    CallPanel("ModelGetPanel", "GetCloneDrops", picked);
    for (int i = 0; auto& slot : ShowChildren(ui.dropList->node, picked->Count())) {  // equal souls aren't added up
      const int soul = picked->GetInt(i++);
      // A slot is made for each item and hidden if the item isn't a soul. The index advances for
      // hidden slots too, which keeps slots and items in step.
      slot->SetActive(bool(ConfigManager::Get<SoulMainCfgLoader>()->GetConfig(soul)));
      // RewardItemClick reads the soul's ID back from this name.
      slot->name = std::to_string(soul);
      if (slot->IsActiveSelf()) WonInstance::ShowDrop(slot, soul, "", true);
    }
    if (GetPanel("BlusterTemplePanel")) SetText(ui.essenceText, AskPanel<int>("BlusterTemplePanel", "essence"));
    SetText(ui.expText, GainedExperience());
  }
  void RewardItemClick(int, Ref<Node> icon) { TipsUtil::OnlyShowTipsByID(KeyOf(icon)); }
};
REGISTER(MingJieSYWinPanel);
