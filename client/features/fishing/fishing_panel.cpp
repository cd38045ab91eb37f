#include "entity/players/player_entity.h"
#include "entity/registry/entity_manager.h"
#include "hud/chat/chat_strip.h"
#include "kits/talk/talking_panel.h"
#include "net/network_manager.h"
#include "net/server_time_manager.h"
#include "net/things_in.h"
#include "platform/text/dropdown.h"
#include "properties/fishing.h"
#include "records/fishing.h"
#include "records/moving.h"
#include "records/tasks.h"
#include "services/tasks/task_prizes.h"
#include "tables/fishing.h"
#include "ui/lists/loop_scroll_view.h"
#include "ui/motion/simple_tween.h"
#include "ui/openings/fishing.h"
#include "ui/openings/shop.h"
#include "ui/text/time_left.h"

struct FishingMemberCellManifest {
  WIDGET(Rect, info);          // of somebody who is there
  WIDGET(Text, name);
  WIDGET(SImage, Image);
  WIDGET(Text, times);         // how many he has caught
  WIDGET(Rect, he);            // what he fishes with: three slots
  WIDGET(SImage, rod);
  WIDGET(SimpleTween, tug);    // of the leader's rod, while it gets exciting
  WIDGET(Rect, nobody);
  WIDGET(Text, place);
  WIDGET(Text, company);
  WIDGET(Text, says, "Text");  // what the line does, for the player himself
  WIDGET(TriggerListener, expandChatBtn);  // what it has done before
  WIDGET(Rect, chooseFish);    // "a rod belongs here"
};
class FishingMemberCell : public CellOf<FishingMemberCellManifest> {};
REGISTER(FishingMemberCell);

struct FishingGearCellManifest {
  WIDGET(Rect, slot);
  WIDGET(Text, left);  // catches that it holds
};
class FishingGearCell : public CellOf<FishingGearCellManifest> {};
REGISTER(FishingGearCell);

struct FishingLineCellManifest {
  WIDGET(Text, words);
};
class FishingLineCell : public CellOf<FishingLineCellManifest> {};
REGISTER(FishingLineCell);

struct FishingPanelManifest {
  ChatStrip::Manifest strip;
  WIDGET(TriggerListener, sendBtn);

  WIDGET(LoopHorizontalScrollView, m_role, FishingMemberCell);
  WIDGET(Rect, fishInfo);    // what the line does just now, with a text in it
  WIDGET(Rect, history);
  WIDGET(LoopVerticalScrollView, lines, FishingLineCell);

  WIDGET(Rect, controls);    // all but the way out
  WIDGET(Rect, fish);        // while he doesn't fish
  WIDGET(Rect, nofish);      // while he does: to end it,
  WIDGET(Image, cd);         // once this has gone
  WIDGET(Text, startFish);   // for how long he has been here, and what he has learned
  WIDGET(Text, exp);
  WIDGET(Dropdown, pole);
  WIDGET(Dropdown, speed);
  WIDGET(Dropdown, strength);

  WIDGET(Rect, chooser);     // what of the bag could be used
  WIDGET(LoopVerticalScrollView, gear, FishingGearCell);
  WIDGET(Rect, chooseShop);
  WIDGET(Rect, chooseStart);
};

// By the water with up to three others: what each fishes with, how the line moves, and the talk among them. The server
// decides what bites and what gets away.
class FishingPanel : public TalkingPanel {
  HANDLER(DoFishing);
  HANDLER(DoAuto);
  HANDLER(DoNoFishing);
  HANDLER(DoType);
  HANDLER(DoSpeed);
  HANDLER(DoStrength);
  HANDLER(OnEquip);
  HANDLER(OnUseClick);
  HANDLER(HideChooser);
  HANDLER(OnStoreSelectClick);
  HANDLER(ToggleHistory);
  HANDLER(OnClickExit);

  static constexpr double Wait = 10, Line = 4;  // seconds until he can end it; and for each thing that the line does
  static constexpr size_t MostLines = 20;

  FishingPanelManifest ui;
  Ref<ChatStrip> strip;
  Ref<NetObject> m_player = MainPlayer(), m_scene = NetObjectManager::Scene();
  Ref<FishGameCfgLoader> m_fishLoad = ConfigManager::Get<FishGameCfgLoader>();
  FishingRooms room;
  std::vector<Ref<NetObject>> m_net;           // who is there
  std::vector<Ref<NetObject>> gear_;           // what the chooser offers
  Subscriptions members_;
  std::vector<std::string> m_language;         // what the line has done
  std::string m_itemList, now_;                // what has been caught: "20271011,1;…"; what the line does
  bool showTween = false, isIn_ = false;       // isIn_: he has a place here, and hasn't said that he goes
  double reelAt_ = 0;
  // experience of a second; so many has he fished, also once he has walked away
  int64_t m_expValue = 0, m_restTime = 0;

  void Init() override {
    TalkingPanel::Init();
    ReadManifest(ui);
    strip = node->GetOrAdd<ChatStrip>();
    strip->SetUp(ui.strip, CHAT_CHANNEL::CHATTYPE_GO_FISHING);
    ui.m_role->SetHandler({this, &FishingPanel::ShowMember});
    ui.gear->SetHandler({this, &FishingPanel::ShowGear});
    ui.lines->SetHandler({this, [this](Ref<LoopViewPoolCell> cell, int index) {
      SetText(cell.As<FishingLineCell>()->ui.words, m_language[size_t(index)]);
    }});
  }
  void OnStart() override {
    constexpr int Experience = 120001;
    m_expValue = TaskExperience(Experience);
    ui.pole->SetSilently(m_player->Get(prop::PoleType));
    ui.speed->SetSilently(m_player->Get(prop::SpeedType));
    ui.strength->SetSilently(m_player->Get(prop::StrengthType));
    for (auto& part : {ui.chooser, ui.history, ui.fishInfo}) SetActive(part, false);
    SetActive(line.FunctionTrans, false);
    SetActive(line.QuickLanguageEdits, false);
    SetActive(ui.chooseShop, !HasRod());
    SetActive(ui.chooseStart, HasRod());
    isIn_ = true;
    m_itemList.clear();
    ForgetTalk();  // of the room before
    SetRoleInfo();
    ShowStatus();
  }
  void Register() override {
    TalkingPanel::Register();
    strip->Follow();
    Listen<FishingRooms>(m_scene, {this, &FishingPanel::SetRoleInfo});
    Listen(m_player, prop::GoFishingLeaderGuid, {this, &FishingPanel::OnRoom});
    Listen(GameEventTypes::EntityCreated, {this, [this](GameEventTypes, QuickVarList&) {
      if (SomebodyIsToCome()) SetRoleInfo();
    }});
    Listen(m_player, prop::FishingStatus, {this, &FishingPanel::ShowStatus});
    Listen<FishBites>({this, [this](const FishBites& bites) { OnBite(bites.fish); }});
    Listen<FishCaught>({this, [this](const FishCaught& caught) { OnCaught(caught.fish); }});
  }
  void OnUpdate() override {
    const int64_t since = m_player->Get(prop::StartGoFishingTime);
    if (since > 0) m_restTime = std::max<int64_t>(0, (ServerTimeManager::GetServerTime() - since) / 1000);
    SetText(ui.startFish,
        GameItemUtil::GetLanguageThenFormat("fish_condition_101", {GameItemUtil::FormatSecondToString(m_restTime)}));
    SetText(ui.exp, std::to_string(m_restTime * m_expValue));
    if (ui.cd) ui.cd->fillAmount = float(std::clamp((reelAt_ - FrameClock::Now()) / Wait, 0.0, 1.0));
  }

  // ---- who is there

  void OnRoom() {
    if (m_player->Get(prop::GoFishingLeaderGuid) > 0) SetRoleInfo();
    else Close();  // he has been put elsewhere, pushed or brought down
  }
  void SetRoleInfo() {
    const int64_t leader = m_player->Get(prop::GoFishingLeaderGuid);
    const auto found = leader > 0 ? FishingRooms::Find(m_scene, leader) : std::nullopt;
    room = found ? *found : FishingRooms();
    SetActive(ui.controls, bool(found));  // it has been closed: all that is left is the way out
    if (!found) SetActive(line.FunctionTrans, false);
    m_net.clear();
    members_.EndAll();
    for (const int64_t role : room.member) {
      Ref<NetObject> member = role > 0 ? NetObjectManager::GetSceneObjectByRGuid(role) : nullptr;
      m_net.push_back(member);
      if (!member) continue;
      members_.Listen(member, {this, [this](Ref<NetObject>, const std::string& name, const Variant&, const Variant&) {
        if (name == prop::FishNumber) ui.m_role->Refresh();
      }});
      members_.Listen<FishingGear>(member, {this, &FishingPanel::OnGearChanged});
    }
    ui.m_role->Resume(found ? int(m_net.size()) : 0);
  }
  bool SomebodyIsToCome() const {  // into view
    for (size_t i = 0; i < m_net.size(); ++i)
      if (room.member[i] > 0 && !m_net[i]) return true;
    return false;
  }
  void OnGearChanged() {
    if (HasRod()) SetActive(ui.chooseShop, false);
    ui.m_role->Refresh();
  }
  void ShowMember(Ref<LoopViewPoolCell> cell, int index) {
    auto& widgets = cell.As<FishingMemberCell>()->ui;
    const Ref<NetObject> member = m_net[size_t(index)];
    const bool isFree = room.member[size_t(index)] < 1, isOwn = member && member == m_player;
    SetActive(widgets.info, bool(member));
    SetActive(widgets.nobody, !member);
    SetActive(widgets.expandChatBtn, isOwn);
    SetActive(widgets.chooseFish, isOwn && !HasRod());
    SetText(widgets.says, isOwn ? now_ : "");
    if (!member) {  // free, or of somebody who has lost his connection: he is drawn when he has come back
      const auto bonus = ConfigManager::Get<FishGamePublicLoader>()->GetConfig(FishPublicCfg::Company);
      SetText(widgets.place, GetLanguageText(isFree ? "fish_condition_122" : "fish_condition_away"));
      return SetText(widgets.company,
          isFree && bonus ? GameItemUtil::GetLanguageThenFormat("fish_condition_129", {bonus->Value}) : "");
    }
    const FishingGear gear = FishingGear::Of(member)[0];
    SetText(widgets.name, PlainText(member->Get(prop::Name)));
    SetPhoto(widgets.Image, Format("icon_role_{0}", {member->Get(prop::Sex) == 0 ? 1 : 2}));
    SetText(widgets.times, member->Get(prop::FishNumber));
    const auto slots = SlotsOf(widgets.he->node, 3);
    for (auto& slot : slots) slot->Get<TriggerListener>()->disabled = !isOwn;  // each sees to his own
    ShowPart(slots[0], gear.rod, gear.rodLeft);
    ShowPart(slots[1], gear.hook, gear.hookLeft);
    ShowPart(slots[2], gear.bait, gear.baitLeft);
    SetPhoto(widgets.rod, index == 0 && gear.rod > 0 ? FindLook(gear.rod).photo : "");
    if (!widgets.tug || index != 0) return;
    if (const bool pulls = showTween && m_player->Get(prop::FishingStatus) > 0; pulls != widgets.tug->IsRun()) {
      if (pulls) {
        widgets.tug->Connitue();
      } else {
        widgets.tug->Pause();
      }
    }
  }
  static void ShowPart(const Ref<Node>& slot, int thing, int left) {
    if (thing > 0) ShowItem(slot, FindLook(thing), std::to_string(left));
    else ShowItem(slot, {.photo = "button_221"}, "");
  }

  // ---- what he fishes with

  bool HasRod() const { return FishingGear::Of(m_player)[0].rod > 0; }
  void OnEquip(int type) {
    gear_ = ThingsIn(VIEW_ID_EQUIP_BAG, [&](auto& thing) {
      auto row = GameItemUtil::GetItemMainCfg(thing->ConfigID());
      return row && row->Type == type;
    });
    SetActive(ui.chooser, !gear_.empty());
    SetActive(ui.chooseShop, gear_.empty());
    ui.gear->Resume(int(gear_.size()));
  }
  void ShowGear(Ref<LoopViewPoolCell> cell, int index) {
    auto& widgets = cell.As<FishingGearCell>()->ui;
    const Ref<NetObject>& thing = gear_[size_t(index)];
    ShowItem(widgets.slot, thing);
    SetText(widgets.left, thing->Get(prop::DurabilityValue));
  }
  void OnUseClick(int, Ref<Node> cell) {
    const int index = ui.gear->GetIndex(cell);
    if (index >= 0 && index < int(gear_.size())) ::Send(UseFishingGear{gear_[size_t(index)]});
    HideChooser();
  }
  void HideChooser() { SetActive(ui.chooser, false); }
  void OnStoreSelectClick() {
    SetActive(ui.chooseShop, false);
    OpenPanel(SeeShop{.tab = "store_9"});
  }

  void DoType() { ::Send(CastFar{int(ui.pole->value)}); }
  void DoSpeed() { ::Send(ReelFast{int(ui.speed->value)}); }
  void DoStrength() { ::Send(PullHard{int(ui.strength->value)}); }

  // ---- the line

  void DoFishing() { Begin(CastLine{}); }
  void DoAuto() { Begin(CastAgainAndAgain{}); }
  template <IsCommand How>
  void Begin(const How& how) {
    SetActive(ui.chooseStart, false);
    ::Send(how);
  }
  void ShowStatus() {
    const bool fishes = m_player->Get(prop::FishingStatus) > 0;
    SetActive(ui.fish, !fishes);
    SetActive(ui.nofish, fishes);
    reelAt_ = fishes ? FrameClock::Now() + Wait : 0;
    if (!fishes) StopLine();
  }
  void DoNoFishing() {
    if (FrameClock::Now() < reelAt_) return;
    StopLine();
    ::Send(StopFishing{});
  }
  void StopLine() {
    StopRoutine("FishInfoShow");
    ShowLine("", false);
  }
  void OnBite(int fish) {
    StopRoutine("FishInfoShow");
    if (auto row = m_fishLoad->GetConfig(fish)) StartRoutine(FishInfoShow(row), "FishInfoShow");
    else {
      LogError(Format("no fish {0} in fishgame_cfg", {fish}));
      ::Send(LandFish{});
    }
  }
  std::string Words(int text) const { return GetLanguageText("fish_condition_" + std::to_string(text)); }
  Routine FishInfoShow(Row<FishGameCfg> fish) {
    constexpr size_t Exciting = 2;  // the third one, and what follows
    for (size_t i = 0; i < fish->condition.size(); ++i) {
      ShowLine(Words(fish->condition[i]), i >= Exciting);
      co_await Seconds(Line);
      Remember(now_);
    }
    std::string landed;
    for (const int text : fish->Receivingpole) landed += Words(text);
    if (!landed.empty()) Remember(GetLanguageText("fish_condition_128") + landed);
    Remember("--------------------");
    ShowLine("", false);
    ::Send(LandFish{});
  }
  void ShowLine(const std::string& words, bool pulls) {
    now_ = words;
    showTween = pulls;
    SetActive(ui.fishInfo, !words.empty());
    SetText({ui.fishInfo->node, "Text"}, words);
    ui.m_role->Refresh();
  }
  void Remember(const std::string& words) {
    if (m_language.size() > MostLines) m_language.erase(m_language.begin());
    m_language.push_back(words);
    if (ui.history->node->IsActiveSelf()) ShowHistory();
  }
  void ToggleHistory() {
    SetActive(ui.history, !ui.history->node->IsActiveSelf());
    if (ui.history->node->IsActiveSelf()) ShowHistory();
  }
  void ShowHistory() {
    ui.lines->Resume(int(m_language.size()));
    if (!m_language.empty()) ui.lines->Movement(int(m_language.size()) - 1);
  }
  void OnCaught(int fish) {
    auto row = m_fishLoad->GetConfig(fish);
    if (!row) return;
    m_itemList += (m_itemList.empty() ? "" : ";") + row->Item;
    OpenPanel(TellCatch{.thing = row->Item});
  }

  // ---- out

  int Channel() const override { return int(CHAT_CHANNEL::CHATTYPE_GO_FISHING); }
  bool MayBeHeard() const override { return ChatModuleManager::MayTalkToWorld("voice_too_early"); }

  void ForgetTalk() const {
    ChatModuleManager::ClearChat(Channel());
    ::Send(ClearChatScreen{Channel()});
  }
  void OnClickExit() { Close(); }
  void OnClose() override { Leave(); }  // by others: nobody stays in a room that he doesn't see
  void Leave() {
    if (!std::exchange(isIn_, false) || m_player->Get(prop::GoFishingLeaderGuid) == 0) return;
    ::Send(LeaveFishingRoom{});
    ::Send(TakePose{.pose = TakePose::Stands});
  }
  void OnCloseEvent() override {
    const int seconds = int(m_restTime);
    const std::string caught = m_itemList;
    Leave();
    ForgetTalk();
    DestroyPanel("FishingPanel");
    OpenPanel(SeeWholeCatch{.seconds = seconds, .things = caught});
  }
};
REGISTER(FishingPanel);
