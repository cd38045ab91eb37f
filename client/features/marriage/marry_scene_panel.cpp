#include "entity/players/player_entity.h"
#include "entity/registry/entity_manager.h"
#include "kits/instances/clone_text.h"
#include "net/network_manager.h"
#include "platform/device/random.h"
#include "play/input/input_manager.h"
#include "play/state/scene_data_manager.h"
#include "records/instances.h"
#include "records/weddings.h"
#include "tables/named.h"
#include "things/bag_requests.h"
#include "ui/items/item_slot.h"
#include "ui/panel.h"

struct MarryScenePanelManifest {
  WIDGET(Text, m_baitang);              // tables, and what they have taught
  WIDGET(Slider, m_slider);             // how merry everybody is
  WIDGET(Text, m_slidertext);
  WIDGET(Rect, small_img1);             // flowers to throw
  WIDGET(Rect, big_img1);
  WIDGET(TriggerListener, manage);      // the couple's guests
  WIDGET(Rect, newToInviteRedPoint);
  WIDGET(Rect, foodIma);                // he is on his way to a table
};

// Over a wedding feast. It leads the player from table to table, ten in all; he throws flowers, wishes the couple
// well, and the couple lets more people in.
class MarryScenePanel : public UIBase {
  HANDLER(Use_CLick);
  HANDLER(OnOpenMarriageInviteEvent);
  HANDLER(OnMoveToNpcEvent);
  OPERATION(SetNewInviteRedPoint);
  OPERATION(TrueMoveToNpc);
  static constexpr int NpcIDTang = 3003924;  // sweets, now and then
  static constexpr int mostTables = 10, mostHeat = 3344;
  static constexpr double m_touchTime = 20;  // seconds that a table takes

  MarryScenePanelManifest ui;
  Ref<NetObject> scene = NetObjectManager::Scene();
  Subscriptions tables;
  std::set<int64_t> watched;  // those there
  Weak<BaseEntity> m_oneTangNpc;
  int m_touchCount = 0;
  double goesOnAt = 0;  // to the next table; 0: he is on his way
  double stoodSince = 0;
  bool m_isAuto = true, m_stopToStart = false;

  void Init() override { ReadManifest(ui); }
  void OnStart() override {
    ShowFlowers();
    ShowHeat();
    m_touchCount = 0;
    for (const FeastTouches& own : FeastTouches::Of(scene))
      if (own.role == Name() && own.npc != NpcIDTang) m_touchCount += own.touches;
    ShowTouches();
    SetGrey(ui.manage, !SceneDataManager::IsNowMyWedding());
    SetNewInviteRedPoint();
    SetActive(ui.foodIma, false);
    m_stopToStart = false;
    tables.EndAll();
    watched.clear();
    for (auto& [id, who] : EntityManager::Entities()) Watch(who);
    goesOnAt = FrameClock::Now() + 2;  // until everybody is there
  }
  void Register() override {
    Listen(scene, prop::Sceneheat, {this, &MarryScenePanel::ShowHeat});
    Listen<CloneProps>(scene, {this, &MarryScenePanel::ShowTouches});
    for (int flower : {Named::SmallBouquet, Named::GreatBouquet})
      Listen(VIEW_ID_EQUIP_BAG, flower, {this, &MarryScenePanel::ShowFlowers});
    Listen(
        GameEventTypes::StartSmart, {this, [this](GameEventTypes, QuickVarList&) { m_isAuto = m_stopToStart = true; }});
    Listen(GameEventTypes::StopSmart, {this, [this](GameEventTypes, QuickVarList&) { m_isAuto = false; }});
    Listen(GameEventTypes::EntityCreated, {this, [this](GameEventTypes, QuickVarList& args) {
      if (const auto [who] = ArgumentsAs<Ref<BaseEntity>>(args); who) Watch(who);
    }});
  }
  void OnUpdate() override {
    if (goesOnAt > 0 && FrameClock::Now() >= goesOnAt) {
      goesOnAt = 0;
      MoveToNpc();
    }
    GoOnAfterStop();
    if (m_isAuto && m_stopToStart && !InputManager::CantClickNpc) {
      m_stopToStart = false;
      MoveToNpc();
    }
  }
  void OnClose() override {
    Free();
    tables.EndAll();
  }
  void Free() {
    InputManager::CantClickNpc = false;
    InputManager::igConfigID = 0;
  }
  static std::string Name() { return MainPlayer()->Get(prop::Name); }

  // ---- how merry it is

  void ShowHeat() {
    const int heat = std::clamp(scene->Get(prop::Sceneheat), 0, mostHeat);
    SetText(ui.m_slidertext, Format("{0}/{1}", {heat, mostHeat}));
    SetSlider(ui.m_slider, float(heat) / mostHeat);
  }
  void ShowFlowers() {
    for (auto& [place, flower] : {std::pair(ui.small_img1, Named::SmallBouquet), {ui.big_img1, Named::GreatBouquet}}) {
      const auto count = CountOf(flower);
      ShowItem({place->node, "slot"}, FindLook(flower), Format("{0}/1", {count}));
      SetGrey({place->node, "slot"}, count < 1);
      SetActive({place->node, "use_btn"}, count > 0);
      SetActive({place->node, "buy_btn"}, count < 1);
    }
  }
  void Use_CLick(int isBig) {
    Ref<NetView> bag = NetObjectManager::GetView(VIEW_ID_EQUIP_BAG);
    Ref<NetObject> flower = bag ? bag->GetViewObjectByID(isBig ? Named::GreatBouquet : Named::SmallBouquet) : nullptr;
    if (flower) BagRequests::Use(flower);
  }
  void OnOpenMarriageInviteEvent() {
    if (!SceneDataManager::IsNowMyWedding()) return;
    SetActive(ui.newToInviteRedPoint, false);
    OpenPanel("MarriageInvitePanel");
  }
  void SetNewInviteRedPoint() { SetActive(ui.newToInviteRedPoint, SceneDataManager::CurrentWedding().newToInvite); }

  // ---- from table to table

  void ShowTouches() {
    SetText(ui.m_baitang, GameItemUtil::GetLanguageThenFormat("text_new_add_0333", {m_touchCount, GainedExperience()}));
  }
  static bool Serves(BaseEntity& who) { return who.netObject && who.netObject->GetPropString("Script") == "FlowNpc"; }
  static bool HasSweets(BaseEntity& who) {  // for him
    return who.netObject->Get(prop::Count) == 1 || !OwnTouches::Has(who.netObject, Name());
  }
  static std::vector<Ref<BaseEntity>> Tables(bool withSweets) {
    return EntityManager::FindEntities<BaseEntity>([&](BaseEntity& who) {
      const bool isSweet = who.ConfigID() == NpcIDTang;
      return Serves(who) && isSweet == withSweets && (!isSweet || HasSweets(who));
    });
  }

  void Watch(const Ref<BaseEntity>& who) {
    if (Serves(*who) && watched.insert(who->ID()).second)
      tables.Listen<OwnTouches>(who->netObject, {this, &MarryScenePanel::OnTouch});
  }
  // Who was held up on his way, or has looked around, is led on after a moment.
  void GoOnAfterStop() {
    constexpr double moment = 3;
    Ref<PlayerEntity> player = EntityManager::MainPlayer();
    const bool isHeldUp = player && !player->IsMoving() && ui.foodIma->node->IsActiveSelf();
    if (!isHeldUp) stoodSince = FrameClock::Now();
    else if (FrameClock::Now() - stoodSince > moment) {
      stoodSince = FrameClock::Now();
      TrueMoveToNpc();
    }
  }
  void MoveToNpc() {
    InputManager::CantClickNpc = false;
    TrueMoveToNpc();
  }
  void OnMoveToNpcEvent() { TrueMoveToNpc(); }
  void TrueMoveToNpc() {
    if (!node->IsActive() || m_touchCount >= mostTables) return SetActive(ui.foodIma, false);
    const auto sweets = Tables(true), tables = Tables(false);
    if (sweets.empty() && InputManager::CantClickNpc) return;
    const auto& all = sweets.empty() ? tables : sweets;
    if (all.empty()) return LogError("no npc find");
    Ref<BaseEntity> next = all[size_t(Random::Game().Int(0, int(all.size())))];
    // the same sweet as before, as long as there is more of it
    if (Ref<BaseEntity> same = m_oneTangNpc.Get();
        same && std::ranges::count(sweets, same) && same->netObject->Get(prop::Count) == 1)
      next = same;
    if (!sweets.empty()) {
      m_oneTangNpc = next;
      InputManager::igConfigID = NpcIDTang;
    }
    SetActive(ui.foodIma, true);
    if (Ref<PlayerEntity> player = EntityManager::MainPlayer()) InputManager::Continue(next, player);
  }

  void OnTouch(
      Ref<NetObject> who, const std::string&, NetObjectRecordChangeTypes change, int row, int, const Variant&) {
    const bool isNew = change == NetObjectRecordChangeTypes::AddRow || change == NetObjectRecordChangeTypes::SetValue;
    if (!isNew || OwnTouches::Of(who)[row].role != Name()) return;
    if (who->ConfigID() == NpcIDTang) return TrueMoveToNpc();  // sweets are no table
    ++m_touchCount;
    ShowTouches();
    GameItemUtil::ShowSystemMessageByLanguage("matchmakerPanel_44");
    InputManager::CantClickNpc = true;  // he sits there for a while
    SetActive(ui.foodIma, false);
    goesOnAt = FrameClock::Now() + m_touchTime;
  }
};
REGISTER(MarryScenePanel);

// What there is to see at a wedding.
class WeddingShowPanel : public UIBase {};
REGISTER(WeddingShowPanel);
