/*
 * Turns fight events into texts in flyFontQueue_ and plays them as flying numbers. The handlers
 * bound in Register decide whether an event gets a number, and Add builds its text at once.
 * OnUpdate takes the oldest entry and hands it to ShowFlyFont, which finds the head on the screen
 * and lets a pooled cell play the animation. An entry that can't be shown in its turn is dropped,
 * not kept for later. Kind selects text and label, Way selects curves and direction.
 */
#include <deque>
#include <random>

#include "effects/quality/graphics_quality_manager.h"
#include "entity/players/player_entity.h"
#include "entity/registry/entity_manager.h"
#include "hud/numbers/battle_item_cell.h"
#include "hud/role/vitals.h"
#include "platform/device/frame_time.h"
#include "platform/widgets/canvas.h"
#include "records/gains.h"
#include "tables/scene_kind.h"
#include "ui/panel.h"

// The numbers over heads in a fight: damage that the player and the companion deal, and damage and healing of the
// player. At most one new number appears per frame.

struct BattleDamagePanelManifest {
  WIDGET(LoopViewPool, itemPool, BattleItemCell);
  WIDGET(Rect, content);
};

class BattleDamagePanel : public UIBase {
  // A number that waits for its frame. It keeps only the ID of the entity, so ShowFlyFont looks
  // the entity up again and drops the number if none is found.
  struct FlyFontInfo {
    int64_t InjuredId;
    std::string Value;
    FlyFontTypeEnum FlyType;
    AnimationCurveEnum AnicurveEnum;
  };
  using Kind = FlyFontTypeEnum;
  using Way = AnimationCurveEnum;

  BattleDamagePanelManifest manifest_;
  std::deque<FlyFontInfo> flyFontQueue_;
  Ref<NetObject> player_ = MainPlayer();
  Ref<NetObject> beauty_;  // the player's companion
  bool isInClone_ = false;   // an instance that shows everybody's hits
  bool isOpenFullScreenPanel_ = false;
  std::minstd_rand dice_{FrameTime::NewSeed()};

  void Init() override { ReadManifest(manifest_); }
  void OnStart() override { isInClone_ = GameItemUtil::GetCloneCommon() == EventDefine::PaoXiao; }

  void Register() override {
    using enum GameEventTypes;
    Listen(SkillDamage, {this, &BattleDamagePanel::OnSkillDamage});
    Listen(SkillMiss, {this, &BattleDamagePanel::OnSkillMiss});
    Listen(OpenPanelEvent, {this, &BattleDamagePanel::OnPanelEvent});
    Listen(ClosePanelEvent, {this, &BattleDamagePanel::OnPanelEvent});
    Listen<GainsHealth>({this, &BattleDamagePanel::OnHealth});
    Listen<GainsEnergy>({this, &BattleDamagePanel::OnEnergy});
    Listen(player_, {this, &BattleDamagePanel::OnPlayerChanged});
    CallLater(3, {this, &BattleDamagePanel::InitPetView});
  }

  // ---- the companion

  void InitPetView() {
    Ref<NetView> box = NetObjectManager::GetView(VIEW_ID_PET_BOX);
    if (!box) return;
    beauty_ = box->GetViewObject(1);
    Listen(box, {this, &BattleDamagePanel::OnPetBoxChanged});
  }
  void OnPetBoxChanged(Ref<NetView> box, NetViewChangeTypes change, int slot, int, Ref<NetObject>) {
    if (change == NetViewChangeTypes::Remove) beauty_ = nullptr;
    if (change == NetViewChangeTypes::Add && slot == 1) beauty_ = box->GetViewObject(1);
  }
  // beauty_ is a net object from the pet box, not the entity in the scene. Its config ID leads to
  // the entity, and then the entity IDs are compared.
  bool IsBeauty(int64_t id) const {
    Ref<BaseEntity> entity = beauty_ ? EntityManager::FindEntityByConfigID(beauty_->ConfigID()) : nullptr;
    return entity && entity->ID() == id;
  }

  // ---- events that add a number

  static bool IsLowQuality() { return GraphicsQualityManager::Quality() == GraphicsQuality::Low; }
  void Add(int64_t over, Kind kind, int64_t value, Way way) {
    flyFontQueue_.push_back({over, GetFlyValue(kind, value), kind, way});
  }

  // Sorts a hit by who deals it and who takes it. Between others, the instance is tested first, so
  // there the companion's hits get the kind Clone too. For the player's hits, deadly goes before
  // critical and both go before parried: isVal and isCir together give VA.
  void OnSkillDamage(GameEventTypes, QuickVarList& args) {
    constexpr size_t maxQueueCount = 15;
    const auto [attacker, target, isVal, isPar, isCir, damage] =
        ArgumentsAs<int64_t, int64_t, bool, bool, bool, int>(args);
    if (!node->IsActive()) return;
    const int64_t me = player_->ID();
    const bool isLow = IsLowQuality();
    // Only this handler stops at 15 waiting entries, and only at low quality. Misses, lost health
    // and gains are still added, so the queue can grow longer.
    if (isLow && flyFontQueue_.size() >= maxQueueCount) return;
    if (attacker != me && target != me) {
      if (isInClone_) Add(target, Kind::Clone, damage, Way::Beauty);
      else if (!isLow && IsBeauty(attacker)) Add(target, Kind::Beauty, damage, Way::Beauty);
    } else if (attacker == 0) {
      if (!isLow) Add(target, Kind::Beauty, damage, Way::Beauty);
    } else if (target != me) {  // the player's own damage is shown when the health changes
      if (!isVal && !isCir) Add(target, isPar ? Kind::PAR : Kind::DAMAGE, damage, Way::MONSTER);
      else if (!isLow) Add(target, isVal ? Kind::VA : Kind::CIR, damage, Way::VACRA);
    }
  }
  void OnSkillMiss(GameEventTypes, QuickVarList& args) {
    const auto [attacker, target] = ArgumentsAs<int64_t, int64_t>(args);
    if (node->IsActive()) Add(target, Kind::MISS, 0, target == player_->ID() ? Way::PLAY : Way::MONSTER);
  }
  void OnPlayerChanged(Ref<NetObject>, const std::string& name, const Variant& before, const Variant& now) {
    if (name != prop::HP) return;
    // A fall from 500 to 380 gives 120 and the text "-120". A rise gives a negative value and adds
    // nothing here; healing comes through OnHealth.
    const int64_t lost = before.GetInt64() - now.GetInt64();
    if (lost > 0 && node->IsActive()) Add(player_->ID(), Kind::DAMAGE, lost, Way::PLAY);
  }
  void OnHealth(const GainsHealth& gain) {
    if (node->IsActive() && !GetHpFull()) Add(player_->ID(), Kind::ADDHP, gain.amount, Way::Drag);
  }
  void OnEnergy(const GainsEnergy& gain) {
    if (node->IsActive()) Add(player_->ID(), Kind::ADDMP, gain.amount, Way::Drag);
  }
  bool GetHpFull() const { return player_->Get(prop::HP) >= MaxHealth(*player_); }
  void OnPanelEvent(GameEventTypes event, QuickVarList& args) {
    const auto [panel] = ArgumentsAs<std::string>(args);
    if (PanelManager::IsFullScreenPanel(panel)) isOpenFullScreenPanel_ = event == GameEventTypes::OpenPanelEvent;
  }

  static std::string GetFlyValue(Kind kind, int64_t value) {
    switch (kind) {
      case Kind::DAMAGE:
      case Kind::Clone: return Format("-{0}", {value});
      case Kind::ADDHP:
      case Kind::ADDMP: return Format("+{0}", {value});
      case Kind::VA: return GameItemUtil::GetLanguageThenFormat("FightDmg_004", {value});
      case Kind::PAR: return GameItemUtil::GetLanguageThenFormat("FightDmg_005", {value});
      case Kind::CIR: return GameItemUtil::GetLanguageThenFormat("FightDmg_010", {value});
      case Kind::Beauty: return GameItemUtil::GetLanguageThenFormat("FightDmg_012", {value});
      case Kind::MISS: return GameItemUtil::GetLanguage("FightDmg_006");
    }
    return "";
  }

  // ---- showing the numbers

  void OnUpdate() override {
    constexpr int mostInLowQuality = 10;
    // Events go on filling the queue behind a full-screen panel. Clearing it here keeps old
    // numbers from appearing one after another once the panel closes.
    if (isOpenFullScreenPanel_) flyFontQueue_.clear();
    if (flyFontQueue_.empty()) return;
    // At low quality, an entry that finds more than 10 children in content is popped unseen, so
    // the queue drains instead of waiting for room.
    if (!IsLowQuality() || manifest_.content->node->ChildCount() <= mostInLowQuality)
      ShowFlyFont(flyFontQueue_.front());
    // Must come after ShowFlyFont, which works on a reference to the front entry.
    flyFontQueue_.pop_front();
  }

  void ShowFlyFont(const FlyFontInfo& info) {
    Ref<BaseEntity> target = EntityManager::GetEntity(info.InjuredId);
    // Numbers over the companion itself are dropped here; its hits on others still appear over
    // their heads.
    Ref<Node> head = target && !IsBeauty(info.InjuredId) ? target->FindBindPointTransform("head_01") : nullptr;
    Ref<Camera> world = Camera::Main();
    if (!head || !world) return;
    const Vec3 seen = world->WorldToScreen(head->Position());
    auto over =
        seen.z > 0 ? ScreenToLocal(*manifest_.content->node, Vec2(seen), *PanelManager::uiCamera()) : std::nullopt;
    // Fetched after the checks on head, camera and position, because a cell goes back to its pool
    // when its animation ends, and one that never plays would stay out.
    Ref<BattleItemCell> cell = over ? manifest_.itemPool->FetchItem<BattleItemCell>() : nullptr;
    if (!cell) return;
    if (!target->IsMainPlayer()) over->y += 100;
    const bool isOwn = info.AnicurveEnum == Way::PLAY || info.AnicurveEnum == Way::Drag;
    std::vector<Vec2> positions;
    // Start and end of the path, mirrored on the left half. An own number goes from x = 50 to 150
    // and from -50 to -150; another's goes from 50 to -150. The limit of 350 applies before the
    // random offset of up to 100, so x can still reach 450.
    for (Vec2 way : {Vec2(0), isOwn ? Vec2(100, 200) : Vec2(-200, -260)}) {
      const float x = over->x + (over->x < 0 ? -way.x : way.x);
      positions.push_back(Vec2(std::clamp(x, -350.0f, 350.0f), over->y + way.y) + RandomVec());
    }
    cell->Reset();
    cell->node->SetParent(manifest_.content->node);
    cell->Execute(info.AnicurveEnum, info.FlyType, info.Value, {Vec2(0.1f), Vec2(0.5f)}, positions, {1, 0.3f});
  }
  Vec2 RandomVec() {
    std::uniform_real_distribution<float> offset(-100, 100);
    const float x = offset(dice_);
    return {x, offset(dice_)};
  }
};
REGISTER(BattleDamagePanel);
