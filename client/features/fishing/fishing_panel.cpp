/*
 * Runs a round of fishing as an exchange of messages: a cast goes out, FishBites comes back,
 * FishInfoShow tells the steps of the line one after another, and LandFish goes out at the end.
 * FishCaught then adds to the list of catches and may open the catch panel, whose closing sends
 * the next cast. Meanwhile, record and property listeners fill the four slots, for which m_role,
 * players_ and the room's member list share one index. The routine for a bite runs on PanelManager
 * and not on this panel, so reeling in and closing both have to stop it.
 */
#include "hud/chat/chat_strip.h"
#include "kits/talk/talking_panel.h"
#include "net/network_manager.h"
#include "net/server_time_manager.h"
#include "net/things_in.h"
#include "platform/widgets/scroll_rect.h"
#include "properties/fishing.h"
#include "records/fishing.h"
#include "records/moving.h"
#include "services/tasks/task_prizes.h"
#include "tables/fishing.h"
#include "ui/items/quality.h"
#include "ui/motion/simple_tween.h"
#include "ui/openings/fishing.h"
#include "ui/openings/shop.h"
#include "ui/panels/panel_manager.h"
#include "ui/widgets/node_looks.h"

struct FishingPanelManifest {
  ChatStrip::Manifest strip;
  WIDGET(Rect, friend_);  // hidden while the chat is large

  WIDGET(Rect, fishInfo);   // contains a text about what the line is doing
  WIDGET(Rect, fish);       // shown while the player isn't fishing
  WIDGET(Rect, nofish);     // shown while the player is fishing; ends it
  WIDGET(Image, cd);        // covers that button until the player can end it
  WIDGET(Text, startFish);  // how long the player has been here
  WIDGET(Text, exp);

  WIDGET(Rect, chooser);  // items from the bag to choose from
  WIDGET(Rect, gear);     // contains a node for each of them
  WIDGET(Rect, chooseShop);
  WIDGET(Rect, chooseFish);  // a hint that the player needs a rod
  WIDGET(Rect, chooseStart);
};

// The player fishes with up to three others. The panel shows each player's gear, what the line does, and a chat. The
// server decides what bites and what escapes.
class FishingPanel : public TalkingPanel {
  HANDLER(DoFishing);
  HANDLER(DoAuto);
  HANDLER(DoNoFishing);
  HANDLER(DoType);
  HANDLER(DoSpeed);
  HANDLER(DoStrength);
  HANDLER(OnEquip);
  HANDLER(OnEquip1);
  HANDLER(OnEquip2);
  HANDLER(OnUseClick);
  HANDLER(OnStoreSelectClick);
  HANDLER(OnFriendExit);
  HANDLER(DoOpenRoleBackpackPanel);
  HANDLER(OnClickExit);
  HANDLER(DoExpandChat);
  HANDLER(DoShrinkChat);
  HANDLER(InitChat);
  using Changes = NetObjectRecordChangeTypes;

  FIELD(Refs<Node>, m_role);  // a slot for each player
  FIELD(Refs<TriggerListener>, m_btnList);  // two buttons to cast, two to reel, three to pull; named after the choice
  FIELD(std::vector<Vec2>, m_fishVec);  // where the hint for the rod is placed, for each slot
  FIELD(Ref<Node>, m_auto);
  FIELD(Ref<Node>, m_noAuto);
  FIELD(int, time, 5);  // seconds for each step of the line, plus one
  FIELD(float, value1, 900);  // how much the chat grows

  static constexpr double Wait = 10;  // seconds until the player can end it
  // The key of the bite's routine in PanelManager. Starting and stopping must use the same key, or
  // the old routine would go on after the player has reeled in or left.
  static constexpr std::string_view bite = "FishInfoShow";

  FishingPanelManifest ui;
  Ref<ChatStrip> strip_;
  Ref<NetObject> player_ = MainPlayer(), scene_ = NetObjectManager::Scene();
  int64_t loaderID_ = 0;
  // Null for an empty place and for a member whose object isn't loaded.
  std::array<Ref<NetObject>, 4> players_;  // the players, by slot
  Subscriptions members_;
  std::vector<std::string> steps_;  // the steps of the line so far
  // Stays -1 until SetRoleSingleInfo has found the player among the members. Code that can run
  // before that has to test it before using it as an index.
  int own_ = -1;  // the slot of the player's own
  bool isHistoryOpen_ = false;
  std::vector<std::string> itemList_;  // catches, as "20271011,1"
  // In the same order as the nodes in ui.gear, because OnUseClick finds the item by the place of
  // the clicked node.
  std::vector<Ref<NetObject>> gear_;  // the items to choose from
  bool showTween_ = false, isIn_ = false;  // isIn_: the player hasn't left the room yet
  // The moment on the frame clock from which DoNoFishing works. While it is 0, before the first
  // cast, nothing covers the button.
  double reelAt_ = 0;
  int64_t expValue_ = 0, secondsHere_ = 0;  // experience per second, and seconds spent here

  void Init() override {
    TalkingPanel::Init();
    ReadManifest(ui);
    strip_ = node->GetOrAdd<ChatStrip>();
    strip_->value1 = value1;
    strip_->SetUp(ui.strip, CHAT_CHANNEL::CHATTYPE_GO_FISHING);
    strip_->onResized = {this, [this] { SetActive(ui.friend_, !strip_->IsExpanded()); }};
  }
  void OnStart() override {
    constexpr int Experience = 120001;
    isIn_ = true;
    CallLater(0.1, {this, &FishingPanel::SetRoleInfo});
    BtnInit();
    InitShowTip();
    OnEmoticonClick();
    expValue_ = TaskExperience(Experience);
  }
  void Register() override {
    strip_->Follow();
    Listen(player_, {this, &FishingPanel::OnPropertyChange});
    Listen<FishingGear>(player_, {this, &FishingPanel::OnGearRecordChange});
    Listen<FishingRooms>(scene_, {this, &FishingPanel::OnFishingRecordChange});
    // A member can be listed in the room before their object exists on this client. While one is
    // missing, a newly created object is a reason to fill the slots again.
    Listen(GameEventTypes::EntityCreated, {this, [this](GameEventTypes, QuickVarList&) {
      if (isSomebodyToCome_) SetRoleInfo();
    }});
    Listen<FishBites>({this, [this](const FishBites& bites) { OnBite(bites.fish); }});
    Listen<FishCaught>({this, [this](const FishCaught& caught) { OnCaught(caught.fish); }});
  }
  void OnUpdate() override {
    const int64_t since = player_->Get(prop::StartGoFishingTime);
    // Both times are in milliseconds, so 65000 between them gives 65 seconds. Without a start time
    // the previous count is kept.
    if (since > 0) secondsHere_ = (ServerTimeManager::GetServerTime() - since) / 1000;
    SetText(ui.startFish,
        GameItemUtil::GetLanguageThenFormat("fish_condition_101", {GameItemUtil::FormatSecondToString(secondsHere_)}));
    SetText(ui.exp, secondsHere_ * expValue_);
    // Falls from 1 to 0 during the wait: four seconds after the line is out, six of ten are left
    // and the cover is at 0.6. The clamp keeps it at 0 afterwards.
    ui.cd->fillAmount = float(std::clamp((reelAt_ - FrameClock::Now()) / Wait, 0.0, 1.0));

    const WidgetOf<SimpleTween> tug{m_role[0], "image"};
    // Reeling in can stop FishInfoShow halfway and leave showTween_ true, so the status has to
    // agree as well.
    const bool pulls = showTween_ && player_->Get(prop::FishingStatus) > 0;
    // Compares with the tween's present state, so that it is resumed or paused on a change and not
    // on each frame.
    if (tug && pulls != tug->IsRun()) pulls ? tug->Connitue() : tug->Pause();
  }

  // Selects the buttons that match the stored choices. In m_btnList, 0 and 1 are the casts, 2 and
  // 3 the reels, 4 to 6 the pulls: a speed of 1 selects button 3, a strength of 2 button 6.
  void BtnInit() {
    m_btnList[player_->Get(prop::PoleType) == 0 ? 0 : 1]->DoSelect();
    m_btnList[player_->Get(prop::SpeedType) == 0 ? 2 : 3]->DoSelect();
    const int strength = player_->Get(prop::StrengthType);
    m_btnList[strength == 0 ? 4 : strength == 1 ? 5 : 6]->DoSelect();
    SetActive(m_auto, false);
    SetActive(m_noAuto, false);
  }
  void InitShowTip() {
    // Row 0 holds the gear in use, the same row that SetRoleSingleInfo shows.
    const bool hasRod = FishingGear::Of(player_)[0].rod > 0;
    SetActive(ui.chooseShop, !hasRod);
    SetActive(ui.chooseFish, !hasRod);
    SetActive(ui.chooseStart, true);
  }

  // ---- the players

  bool isSomebodyToCome_ = false;  // a member of the room isn't loaded yet

  void SetRoleInfo() {
    // Set before the search, so that OnFishingRecordChange can recognise the room's row by its
    // leader even if the room isn't found now.
    loaderID_ = player_->Get(prop::GoFishingLeaderGuid);
    const auto room = FishingRooms::Find(scene_, loaderID_);
    if (!room) return;
    // SetRoleSingleInfo subscribes to the members anew. If the old subscriptions stayed, those who
    // have left would still be heard, and those who remain would be subscribed twice.
    members_.EndAll();
    isSomebodyToCome_ = false;
    for (size_t place = 0; place < players_.size(); ++place) SetRoleSingleInfo(place, room->member[place]);
  }
  // Fills one slot, which has three cases: a loaded member, a member who is known by id but not
  // loaded (shown as away), and a free place (id below 1), which shows the bonus text if its row
  // exists.
  void SetRoleSingleInfo(size_t place, int64_t role) {
    const Ref<Node>& slot = m_role[place];
    Ref<NetObject>& member = players_[place];
    member = role > 0 ? NetObjectManager::GetSceneObjectByRGuid(role) : nullptr;
    SetActive({slot, "info"}, bool(member));
    SetActive({slot, "nobody"}, !member);
    if (!member) {
      const auto bonus = ConfigManager::Get<FishGamePublicLoader>()->GetConfig(FishPublicCfg::Company);
      // Adds to the flag instead of setting it, since a later slot must not wipe out what an
      // earlier one has found in the same pass.
      isSomebodyToCome_ |= role > 0;
      SetActive({slot, "shrinkChatBtn"}, false);
      SetActive({slot, "expandChatBtn"}, false);
      SetText({slot, "nobody"}, GetLanguageText(role > 0 ? "fish_condition_away" : "fish_condition_122"));
      return SetText({slot, "nobody/info"},
          bonus && role < 1 ? GameItemUtil::GetLanguageThenFormat("fish_condition_129", {bonus->Value}) : "");
    }
    // Register already listens to the player for as long as the panel is open, so members_ takes
    // just the others. With both, the player's changes would be handled twice.
    if (member == player_) {
      if (place < m_fishVec.size()) ui.chooseFish->SetAnchoredPosition(m_fishVec[place]);
      SetLanguageState(int(place));
    } else {
      members_.Listen(member, {this, &FishingPanel::OnPropertyChange});
      members_.Listen<FishingGear>(member, {this, &FishingPanel::OnGearRecordChange});
    }
    SetText({slot, "info/name"}, PlainText(member->Get(prop::Name)));
    SetPhoto({slot, "info/Image"}, Format("icon_role_{0}", {member->Get(prop::Sex) != 0 ? 2 : 1}));
    SetText({slot, "info/times/times"}, member->Get(prop::FishNumber));
    SetInfo(slot, FishingGear::Of(member)[0]);
  }
  void SetInfo(const Ref<Node>& slot, const FishingGear& gear) {
    // Cleared first, because the loop sets a picture only when it meets a rod. Otherwise the rod
    // of the slot's previous player could remain.
    SetPhoto({slot, "image"}, "");
    int part = 0;
    for (const auto& [thing, left] :
        {std::pair(gear.rod, gear.rodLeft), {gear.hook, gear.hookLeft}, {gear.bait, gear.baitLeft}}) {
      ++part;
      const auto row = thing > 0 ? GameItemUtil::GetItemMainCfg(thing) : nullptr;
      // An empty part is placed by its position in the list: 1 rod, 2 hook, 3 bait. A real item is
      // placed by its type instead, counted from Rod, so a rod lands in part 1. An item without a
      // row, or of another type, changes nothing.
      if (thing < 1) ShowPart(slot, part, "button_221", 0);
      else if (row && row->Type >= int(FishingPart::Rod) && row->Type <= int(FishingPart::Bait))
        ShowPart(slot, row->Type - int(FishingPart::Rod) + 1, row->Photo, left);
      if (row && row->Type == int(FishingPart::Rod)) SetPhoto({slot, "image"}, row->Photo);
    }
  }
  static void ShowPart(const Ref<Node>& slot, int part, const std::string& photo, int left) {
    SetPhoto({slot, Format("info/he/{0}/add", {part})}, photo);
    SetText({slot, Format("info/he/{0}/num", {part})}, left);
  }

  // Hears the player and the other members alike. The status and the leader matter just for the
  // player; the number of fish is written to whichever slot belongs to the sender.
  void OnPropertyChange(Ref<NetObject> who, const std::string& name, const Variant&, const Variant& now) {
    if (who == player_ && name == prop::FishingStatus) ShowStatus(now.GetInt() != 0);
    if (who == player_ && name == prop::GoFishingLeaderGuid) loaderID_ = now.GetInt64();
    const auto place = std::ranges::find(players_, who);
    if (name == prop::FishNumber && place != players_.end())
      SetText({m_role[size_t(place - players_.begin())], "info/times/times"}, now);
  }
  void OnGearRecordChange(Ref<NetObject> who, const std::string&, Changes change, int row, int, const Variant&) {
    const auto place = std::ranges::find(players_, who);
    // The row is read back below, so this goes on only for changes after which it holds something
    // to show. Senders without a slot are ignored.
    if (place == players_.end() || (change != Changes::SetValue && change != Changes::AddRow)) return;
    SetInfo(m_role[size_t(place - players_.begin())], FishingGear::Of(who)[row]);
  }
  void OnFishingRecordChange(Ref<NetObject>, const std::string&, Changes change, int row, int, const Variant&) {
    // Changes to other rooms are skipped. The whole room is then read again, as one changed value
    // can mean that someone has come, left or moved.
    if (change == Changes::SetValue && FishingRooms::Of(scene_)[row].Leader() == loaderID_)
      CallLater(0.1, {this, &FishingPanel::SetRoleInfo});
  }

  // ---- the steps of the line, in the player's own slot

  void SetLanguageState(int place) {
    // A move to another slot makes the history count as closed. If the slot is the same, an open
    // history stays open when the slots are filled again.
    if (std::exchange(own_, place) != place) isHistoryOpen_ = false;
    const Ref<Node>& slot = m_role[size_t(place)];
    SetActive({slot, "Text"}, true);
    SetActive({slot, "expandChatBtn"}, !isHistoryOpen_);
    for (const bool opens : {true, false})
      ButtonOn(slot->Find(opens ? "expandChatBtn" : "shrinkChatBtn"))
          ->AddEventListener(PointerKind::Click, {this, [this, opens] { OpenHistory(opens); }});
  }
  // Relies on own_ being a valid slot. That holds for the buttons, since SetLanguageState sets
  // own_ before it attaches their listeners.
  void OpenHistory(bool opens) {
    isHistoryOpen_ = opens;
    const Ref<Node>& slot = m_role[size_t(own_)];
    SetActive({slot, "Scroll"}, opens);
    SetActive({slot, "shrinkChatBtn"}, opens);
    SetActive({slot, "expandChatBtn"}, !opens);
    if (opens) ShowHistory();
  }
  // Called after each step as well as on opening. While the history is closed, steps_ goes on
  // growing and nothing is drawn; opening it then shows what has gathered.
  void ShowHistory() {
    if (own_ < 0 || !isHistoryOpen_) return;
    const Ref<Node> scroll = m_role[size_t(own_)]->Find("Scroll");
    // One more node than there are steps, because node 0 serves as the template: three steps need
    // four nodes and fill nodes 1 to 3.
    const auto lines = ShowChildren(scroll->Find("View/Content"), int(steps_.size()) + 1);
    lines[0]->SetActive(false);  // the template
    for (size_t i = 0; i < steps_.size(); ++i) SetText({lines[i + 1], "Text"}, steps_[i]);
    // FishInfoShow can get here while the panel is hidden. The lines are then still written, but
    // the scrolling is left out.
    if (node->IsActive()) StartRoutine(ToNewest(scroll->Get<ScrollRect>()), "ToNewest");
  }
  Routine ToNewest(Ref<ScrollRect> scroll) {
    co_await NextFrame();  // then the new lines have their height
    // The value 0 on axis 1, the vertical one, is the bottom, where the latest step stands.
    scroll->SetNormalizedPosition(0, 1);
  }

  // ---- the gear

  void OnEquip() {
    SetActive(ui.chooseFish, false);
    EquipByType(FishingPart::Rod);
  }
  void OnEquip1() { EquipByType(FishingPart::Hook); }
  void OnEquip2() { EquipByType(FishingPart::Bait); }
  // Gathers the items of one type from the bag and builds a node for each. Refilling gear_ and the
  // nodes together keeps their order equal for OnUseClick. If there are none, the chooser stays
  // closed.
  void EquipByType(FishingPart type) {
    gear_ = ThingsIn(VIEW_ID_EQUIP_BAG, [type](const Ref<NetObject>& thing) {
      const auto row = GameItemUtil::GetItemMainCfg(thing->ConfigID());
      return row && row->Type == int(type);
    });
    const auto entries = ShowChildren(ui.gear->node, int(gear_.size()));
    for (size_t i = 0; i < gear_.size(); ++i) {
      const Ref<Node>& entry = entries[i];
      entry->name = std::to_string(NetObjectManager::GetViewObjectIndex(gear_[i]));
      FillSlot({entry->Child(0), entry, {}, entry->Child(1)}, FindLook(gear_[i]), gear_[i]->Get(prop::DurabilityValue));
    }
    SetActive(ui.chooser, !gear_.empty());
  }
  void OnUseClick(int, Ref<Node> entry) {
    SetActive(ui.chooser, false);
    // The cast to an unsigned type turns a negative place into a huge one, so this single
    // comparison rejects both ends.
    if (const auto place = size_t(PlaceInRow(ui.gear, entry)); place < gear_.size())
      ::Send(UseFishingGear{gear_[place]});
  }
  void OnStoreSelectClick() {
    SetActive(ui.chooseShop, false);
    OpenPanel(SeeShop{.tab = "store_9"});
  }
  void OnFriendExit() { OpenPanel("FriendSelectPanel"); }
  void DoOpenRoleBackpackPanel() { OpenPanel("BackSelectPanel"); }

  // The value to send is read from the clicked button itself, so renaming one of these nodes
  // changes what the server receives.
  void DoType(int, Ref<Node> way) { ::Send(CastFar{KeyOf(way)}); }
  void DoSpeed(int, Ref<Node> way) { ::Send(ReelFast{KeyOf(way)}); }
  void DoStrength(int, Ref<Node> way) { ::Send(PullHard{KeyOf(way)}); }

  // ---- fishing

  void DoFishing() {
    SetActive(ui.chooseStart, false);
    ::Send(CastLine{});
  }
  void DoAuto() {
    SetActive(ui.chooseStart, false);
    ::Send(CastAgainAndAgain{});
  }
  void ShowStatus(bool fishes) {
    SetActive(ui.fish, !fishes);
    SetActive(ui.nofish, fishes);
    // Set again whenever the status changes to something other than 0, so the full wait then
    // starts over.
    if (fishes) reelAt_ = FrameClock::Now() + Wait;
  }
  void DoNoFishing() {
    // The cover in OnUpdate is only a picture of this rule; the test here is what enforces it.
    if (FrameClock::Now() < reelAt_) return;
    // Has to come before StopFishing, or the routine would go on telling steps and later send
    // LandFish for a line that is no longer out.
    PanelManager::Instance()->StopRoutine(bite);
    SetActive(ui.fishInfo, false);
    ClosePanel("FishingItemPanel");  // at its end, the player would cast again
    ::Send(StopFishing{});
  }
  void OnBite(int fish) {
    if (!node->IsActive()) return;
    // At most one bite is told at a time. Two routines would write to the same texts and mix their
    // steps in the history.
    PanelManager::Instance()->StopRoutine(bite);
    if (auto row = ConfigManager::Get<FishGameCfgLoader>()->GetConfig(fish))
      // Goes on even while a dialogue hides the panel.
      return PanelManager::Instance()->StartRoutine(FishInfoShow(row), bite);
    // Without a row there are no steps to tell, so the line is landed at once instead of never.
    LogError(Format("no fish {0} in fishgame_cfg", {fish}));
    ::Send(LandFish{});
  }
  std::string Words(int text) const { return GetLanguageText("fish_condition_" + std::to_string(text)); }
  // Tells a bite step by step. With time at 5, a fish with four conditions takes 16 seconds: the
  // first two steps are calm, the last two let the tween run, and then LandFish is sent. If the
  // routine is stopped earlier, LandFish isn't sent.
  Routine FishInfoShow(Row<FishGameCfg> fish) {
    constexpr size_t Exciting = 2, MostLines = 20;  // from the third step on, the player may pull
    SetActive(ui.fishInfo, true);
    showTween_ = false;
    for (size_t i = 0; i < fish->condition.size(); ++i) {
      const std::string words = Words(fish->condition[i]);
      showTween_ = i >= Exciting;
      if (own_ >= 0) SetText({m_role[size_t(own_)], "Text"}, words);
      SetText({ui.fishInfo->node, "Text"}, words);
      // The step is on show during this wait and enters the history afterwards, so the history
      // holds finished steps.
      co_await Seconds(time - 1);
      while (steps_.size() > MostLines) steps_.erase(steps_.begin());
      steps_.push_back(words);
      ShowHistory();
    }
    std::string landed;
    for (const int text : fish->Receivingpole) landed += Words(text);
    // With no words for the catch, its heading is left out too. The separator below still marks
    // the end of the round.
    if (!landed.empty()) steps_.push_back(GetLanguageText("fish_condition_128") + landed);
    steps_.push_back("--------------------");
    SetActive(ui.fishInfo, false);
    showTween_ = false;
    ::Send(LandFish{});
  }
  void OnCaught(int fish) {
    auto row = ConfigManager::Get<FishGameCfgLoader>()->GetConfig(fish);
    if (!row) return;
    // A catch that arrives after the player has reeled in opens no panel, but it is still added to
    // the list, so the summary at the end includes it.
    if (player_->Get(prop::FishingStatus) > 0) OpenPanel(TellCatch{.thing = row->Item});  // then casts again
    itemList_.push_back(row->Item);
  }

  // ---- the chat

  void DoExpandChat() { strip_->ChangeChatArea(true); }
  void DoShrinkChat() { strip_->ChangeChatArea(false); }
  void InitChat() { strip_->Fill(); }
  int Channel() const override { return int(CHAT_CHANNEL::CHATTYPE_GO_FISHING); }
  bool MayBeHeard(int) const override { return ChatModuleManager::MayTalkToWorld(); }
  void OnIncreaseClick() override { SetActive(line_.FunctionTrans, !line_.FunctionTrans->node->IsActiveSelf()); }

  // ---- leaving

  void OnClickExit() {
    Leave();
    Close();
  }
  void Leave() {
    // OnClickExit and OnClose both come through here. The exchange lets the first call pass and
    // turns the second away, so the server is told once per visit.
    if (!std::exchange(isIn_, false)) return;
    ::Send(LeaveFishingRoom{});
    ::Send(TakePose{.pose = TakePose::Stands});
  }
  void OnClose() override {  // leaves the room, even if something else has closed the panel
    // The routine belongs to PanelManager and would outlive this panel, then write to nodes that
    // are gone.
    PanelManager::Instance()->StopRoutine(bite);
    Leave();
    steps_.clear();
    itemList_.clear();
  }
  void OnCloseEvent() override {
    // The time and the catches are taken into locals before DestroyPanel, as the fields can't be
    // relied on after it. The next panel multiplies these seconds by the same experience, so its
    // total matches the one shown here.
    const int seconds = int(secondsHere_);
    const auto caught = New<Catches>(itemList_);
    ChatModuleManager::ClearChat(Channel());
    ::Send(ClearChatScreen{Channel()});
    DestroyPanel("FishingPanel");
    OpenPanel(SeeWholeCatch{.seconds = seconds, .things = caught});
  }
};
REGISTER(FishingPanel);
