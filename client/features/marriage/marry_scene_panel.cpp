/*
 * Leads the player through a wedding feast: picks a random table or sweets NPC, sends the player
 * there, and plans the next walk when a record row shows that the player has touched one. OnUpdate
 * runs two planned times, collectsAt_ to gather the NPCs after opening and goesOnAt_ to leave a
 * table. InputManager::CantClickNpc marks the stay at a table, and OnClose must clear it because
 * it outlives the panel. The displays of mood, flowers and touches are redrawn by the listeners
 * that Register sets up.
 */
#include "entity/players/player_entity.h"
#include "entity/registry/entity_manager.h"
#include "kits/instances/clone_text.h"
#include "net/network_manager.h"
#include "platform/device/random.h"
#include "play/input/input_manager.h"
#include "play/state/scene_data_manager.h"
#include "records/instances.h"
#include "records/shop.h"
#include "records/things.h"
#include "records/weddings.h"
#include "tables/named.h"
#include "things/things.h"
#include "ui/panel.h"

struct MarryScenePanelManifest {
  WIDGET(Text, m_baitang);          // how often the player has tasted food, and the experience for it
  WIDGET(Slider, m_slider);         // the mood of the feast
  WIDGET(Text, m_slidertext);
  WIDGET(SImage, small_img1);       // a bouquet to throw; its picture is among its buttons
  WIDGET(Text, small_num);
  WIDGET(SImage, big_img1);
  WIDGET(Text, big_num);
  WIDGET(Rect, manage);             // the button for the couple's guest list
  WIDGET(Rect, newToInviteRedPoint);
  WIDGET(Rect, foodIma);            // shown while the player walks to a table
};

// Shown at a wedding feast. It leads the player from table to table, up to ten times. The player can throw flowers and
// send wishes. The couple can invite more guests.
class MarryScenePanel : public UIBase {
  HANDLER(Use_CLick);
  HANDLER(Buy_Click);
  HANDLER(OnOpenStoreEvent);
  HANDLER(OnOpenMarriageInviteEvent);
  HANDLER(OnOpenMarriageZSZFEvent);
  HANDLER(OnOpenWeddingShowPanel);
  HANDLER(OnMoveToNpcEvent);
  OPERATION(SetNewInviteRedPoint);
  OPERATION(TrueMoveToNpc);

  FIELD(float, m_touchTime, 20);  // seconds that the player stays at a table
  FIELD(int, NpcIDTang, 3003924);  // the NPC with the sweets
  // TrueMoveToNpc stops sending the player on at mostTouches. mostHeat is the upper limit of the
  // clamp and the slider's full mark.
  static constexpr int mostTouches = 10, mostHeat = 3344;

  MarryScenePanelManifest ui;
  Ref<NetObject> scene_ = NetObjectManager::Scene();
  std::vector<Ref<BaseEntity>> tables_, clickNpcTang_;
  Ref<BaseEntity> oneTangNpc_;
  // Kept apart because CollectNpcs renews food_ but must leave sweets_ alone: those listeners are
  // added when the entity is created.
  Subscriptions food_, sweets_;
  int tasted_ = 0;
  double collectsAt_ = 0, goesOnAt_ = 0;  // 0: not planned
  // stopToStart_ asks OnUpdate for one new walk after StartSmart. It stays set until that walk can
  // begin.
  bool isAuto_ = true, stopToStart_ = false;

  void Init() override { ReadManifest(ui); }
  void OnStart() override {
    ShowFlowers();
    SetPhoto(ui.small_img1, FindLook(Named::SmallBouquet).photo);
    SetPhoto(ui.big_img1, FindLook(Named::GreatBouquet).photo);
    ShowHeat();
    tasted_ = 0;
    for (const FeastTouches& own : FeastTouches::Of(scene_))
      if (own.role == Name() && own.npc != NpcIDTang) tasted_ += own.touches;
    ShowTouches();
    if (Ref<PlayerEntity> player = EntityManager::MainPlayer()) player->RunningSmart(SceneDataManager::AutoBattle);
    // Drops an old request, which could start a walk before CollectNpcs has filled the lists.
    stopToStart_ = false;
    collectsAt_ = FrameClock::Now() + 2;  // waits until all NPCs are loaded
    SetGrey(ui.manage, !SceneDataManager::IsNowMyWedding());
    SetNewInviteRedPoint();
  }
  void Register() override {
    Listen(scene_, prop::Sceneheat, {this, &MarryScenePanel::ShowHeat});
    Listen<CloneProps>(scene_, {this, &MarryScenePanel::ShowTouches});
    Listen<BoughtFromStore>({this, &MarryScenePanel::ShowFlowers});
    for (int flower : {Named::SmallBouquet, Named::GreatBouquet})
      Listen(VIEW_ID_EQUIP_BAG, flower, {this, &MarryScenePanel::ShowFlowers});
    Listen(
        GameEventTypes::StartSmart, {this, [this](GameEventTypes, QuickVarList&) { isAuto_ = stopToStart_ = true; }});
    Listen(GameEventTypes::StopSmart, {this, [this](GameEventTypes, QuickVarList&) { isAuto_ = false; }});
    // Sweets that appear during the feast join the list at once, and the next TrueMoveToNpc
    // prefers them to tables. Those that came before CollectNpcs aren't listed twice, because it
    // clears the list first.
    Listen(GameEventTypes::EntityCreated, {this, [this](GameEventTypes, QuickVarList& args) {
      const auto [who] = ArgumentsAs<Ref<BaseEntity>>(args);
      if (!who || who->ConfigID() != NpcIDTang) return;
      sweets_.Listen<OwnTouches>(who->netObject, {this, &MarryScenePanel::OnTouch});
      clickNpcTang_.push_back(who);
    }});
    // A destroyed NPC must leave both places, or the player could be sent to it again. When the
    // last sweets are gone, tables are chosen again.
    Listen(GameEventTypes::EntityDestroy, {this, [this](GameEventTypes, QuickVarList& args) {
      const auto [who] = ArgumentsAs<Ref<BaseEntity>>(args);
      std::erase(clickNpcTang_, who);
      if (oneTangNpc_ == who) oneTangNpc_ = nullptr;
    }});
  }
  void OnUpdate() override {
    const double now = FrameClock::Now();
    if (collectsAt_ > 0 && now >= collectsAt_) CollectNpcs();
    if (goesOnAt_ > 0 && now >= goesOnAt_) MoveToNpc();
    // A request that comes while the player stays at a table isn't lost: it waits here until
    // CantClickNpc is cleared.
    if (!isAuto_ || !stopToStart_ || InputManager::CantClickNpc) return;
    MoveToNpc();
    stopToStart_ = false;
  }
  void OnClose() override {  // otherwise these would stay set
    InputManager::CantClickNpc = false;
    InputManager::igConfigID = 0;
    food_.EndAll();
    sweets_.EndAll();
  }
  static std::string Name() { return MainPlayer()->Get(prop::Name); }

  // ---- the mood of the feast

  void ShowHeat() {
    const int heat = std::clamp(scene_->Get(prop::Sceneheat), 0, mostHeat);
    SetTextFormat(ui.m_slidertext, "{0}/{1}", {heat, mostHeat});
    // Without the cast, the integer division would give 0 for everything below mostHeat. A heat of
    // 1672 gives 0.5.
    SetSlider(ui.m_slider, float(heat) / mostHeat);
  }
  void ShowFlowers() {
    ShowFlower(ui.small_img1, ui.small_num, Named::SmallBouquet);
    ShowFlower(ui.big_img1, ui.big_num, Named::GreatBouquet);
  }
  // Exactly one of the two buttons shows: use with at least one flower, buy with none. Both are
  // looked up from the node above the picture.
  static void ShowFlower(const Ref<SImage>& image, const Ref<Text>& text, int flower) {
    const int64_t count = CountOf(flower);
    SetGrey(image, count < 1);
    SetActive({image->node->Above(), "use_btn"}, count > 0);
    SetActive({image->node->Above(), "buy_btn"}, count < 1);
    SetTextFormat(text, "{0}/1", {count});
  }
  void Use_CLick(int, Ref<Node> button) {
    // Both use buttons share this handler, so the flower is told by whether the button lies under
    // the same parent as the small picture.
    const bool isSmall = button->IsBelow(ui.small_img1->node->Above().get());
    const int flower = isSmall ? Named::SmallBouquet : Named::GreatBouquet;
    Ref<NetView> bag = NetObjectManager::GetView(VIEW_ID_EQUIP_BAG);
    const Ref<NetObject> thing = bag ? bag->GetViewObjectByID(flower) : nullptr;
    if (!thing) return;
    Send(UseThing{.bag = VIEW_ID_EQUIP_BAG, .thing = thing, .count = 1});
    // Lowers the number without waiting for the bag. When the bag changes, its listener calls
    // ShowFlowers, which writes the real count.
    SetTextFormat(isSmall ? ui.small_num : ui.big_num, "{0}/1", {CountOf(flower) - 1});
  }
  void Buy_Click() { OpenPanel("MarriageStorePanel"); }
  void OnOpenStoreEvent() { OpenPanel("MarriageStorePanel"); }
  void OnOpenMarriageZSZFEvent() { OpenPanel("MarriageZSZFPanel"); }
  void OnOpenWeddingShowPanel() { OpenPanel("WeddingShowPanel"); }
  void OnOpenMarriageInviteEvent() {
    if (!SceneDataManager::IsNowMyWedding()) return;
    // Hides the dot but leaves newToInvite set. The flag is cleared when the guest list shows the
    // players who have asked.
    SetActive(ui.newToInviteRedPoint, false);
    OpenPanel("MarriageInvitePanel");
  }
  void SetNewInviteRedPoint() { SetActive(ui.newToInviteRedPoint, SceneDataManager::CurrentWedding().newToInvite); }

  // ---- from table to table

  void ShowTouches() {
    SetText(ui.m_baitang, GameItemUtil::GetLanguageThenFormat("text_new_add_0333", {tasted_, GainedExperience()}));
  }
  void CollectNpcs() {
    collectsAt_ = 0;
    tables_.clear();
    clickNpcTang_.clear();
    food_.EndAll();
    for (auto& [id, who] : EntityManager::Entities()) {
      // The script name decides which entities take part, and the config ID then separates sweets
      // from tables.
      if (!who->netObject || who->netObject->GetPropString("Script") != "FlowNpc") continue;
      const bool isSweet = who->ConfigID() == NpcIDTang;
      (isSweet ? clickNpcTang_ : tables_).push_back(who);
      if (!isSweet) food_.Listen<OwnTouches>(who->netObject, {this, &MarryScenePanel::OnTouch});
    }
    MoveToNpc();
  }
  // Ends the stay before choosing, because TrueMoveToNpc refuses to go to a table while
  // CantClickNpc is set.
  void MoveToNpc() {
    goesOnAt_ = 0;
    InputManager::CantClickNpc = false;
    TrueMoveToNpc();
  }
  // Unlike MoveToNpc, this doesn't end a stay, so during one the player can be led to sweets but
  // not to another table.
  void OnMoveToNpcEvent() { TrueMoveToNpc(); }
  void TrueMoveToNpc() {
    SetActive(ui.foodIma, tasted_ < mostTouches);
    const bool isSweet = !clickNpcTang_.empty();
    if (tasted_ >= mostTouches || (!isSweet && InputManager::CantClickNpc)) return;
    const auto& all = isSweet ? clickNpcTang_ : tables_;
    // An empty list gives null, which is logged below, instead of asking for a random index into
    // nothing.
    Ref<BaseEntity> next = all.empty() ? nullptr : all[size_t(Random::Game().Int(0, int(all.size())))];
    if (isSweet) {
      // Keeps to the sweets chosen last while their Count is 1, instead of drawing a new one each
      // time.
      if (oneTangNpc_ && oneTangNpc_->netObject->Get(prop::Count) == 1) next = oneTangNpc_;
      oneTangNpc_ = next;
      InputManager::igConfigID = NpcIDTang;
    }
    if (!next) return LogError("no npc find");
    if (Ref<PlayerEntity> player = EntityManager::MainPlayer()) InputManager::Continue(next, player);
  }
  void OnTouch(
      Ref<NetObject> who, const std::string&, NetObjectRecordChangeTypes change, int row, int, const Variant&) {
    const bool isNew = change == NetObjectRecordChangeTypes::AddRow || change == NetObjectRecordChangeTypes::SetValue;
    // The record also holds the touches of other guests, so the row's role must match. The kind of
    // change is tested first, so that a removed row isn't read.
    if (!isNew || OwnTouches::Of(who)[row].role != Name()) return;
    if (who->ConfigID() == NpcIDTang) {
      TrueMoveToNpc();
    } else {
      InputManager::CantClickNpc = true;  // the player stays at the table for a while
      SetActive(ui.foodIma, false);
      // With the default of 20, a touch at second 100 makes OnUpdate call MoveToNpc at 120.
      // Another table touch before then moves the time back.
      goesOnAt_ = FrameClock::Now() + m_touchTime;
    }
    GameItemUtil::ShowSystemMessageByLanguage("matchmakerPanel_44");
    ++tasted_;
    ShowTouches();
  }
};
REGISTER(MarryScenePanel);

// Explains what players can do at a wedding.
class WeddingShowPanel : public UIBase {};
REGISTER(WeddingShowPanel);
