#include "core/config/system_cfg.h"
#include "entity/players/player_entity.h"
#include "entity/registry/entity_manager.h"
#include "entity/relations/rule_utils.h"
#include "features/spying/attack_npc_talk_panel.h"
#include "net/network_manager.h"
#include "play/state/scene_data_manager.h"
#include "records/spying.h"
#include "things/things.h"

struct SpyWarGamePanelManifest {
  WIDGET(TriggerListener, buff1);
  WIDGET(TriggerListener, buff2);
  WIDGET(TriggerListener, buff3);
  WIDGET(TriggerListener, buff4);
};

// A spy's errand. First the player buys a buff, and can't move until then. Then the panel leads the player from target
// to target: friends whisper something, enemies must be fought.
class SpyWarGamePanel : public UIBase {
  FIELD(Refs<Text>, text);  // the price of each buff
  SpyWarGamePanelManifest ui;
  Ref<NetObject> scene_ = NetObjectManager::Scene();
  std::vector<std::string> buffGroup_,
      prices_;  // by choice, from 0 on. prices_ has two entries for each: the currency and the price
  Ref<BaseEntity> entity_;                         // the current target
  Vec3 targetVec_{0};
  bool isFriend_ = false, mustSetOut_ = true;  // mustSetOut_: the player hasn't set out yet
  bool mayMove_ = false;                  // the player may move

  void Init() override {
    ReadManifest(ui);
    for (auto& button : {ui.buff1, ui.buff2, ui.buff3, ui.buff4})
      SetBtnClick(button, {this, &SpyWarGamePanel::SendBuff});
  }
  void OnStart() override {
    mayMove_ = false;
    for (auto& child : node->Children()) child->SetActive(true);
    GetBuff();
  }
  void Register() override { Listen<SpyTargets>(scene_, {this, &SpyWarGamePanel::OnObjectRecChange}); }

  // ---- buying a buff

  void GetBuff() {  // reads "0,0;1,8330061" and uses the second values; the first entry isn't a choice
    const std::string camps = SystemValue("Camp", "ChooseCamp"), spend = SystemValue("Camp", "ChooseSpend");
    buffGroup_.clear();
    prices_.clear();
    for (std::string_view entry : SplitList(camps, ';')) {
      const auto values = Split(entry, ',');
      if (values.size() < 2) return;
      buffGroup_.emplace_back(values[1]);
    }
    for (std::string_view entry : SplitList(spend, ';')) {
      const auto values = Split(entry, ',');
      if (values.size() < 2) return;
      const size_t choice = prices_.size() / 2;
      if (choice > 0 && choice <= text.size()) SetText(text[choice - 1], std::string(values[1]));
      prices_.insert(prices_.end(), {std::string(values[0]), std::string(values[1])});
    }
  }
  void SendBuff(int, Ref<Node> button) {  // `button` is "buff1" to "buff4"
    const size_t choice = size_t(KeyOf(button, "buff"));
    if (choice >= buffGroup_.size() || 2 * choice + 1 >= prices_.size()) return;
    const std::string &kind = prices_[2 * choice], &amount = prices_[2 * choice + 1];
    using enum CapitalType;
    const auto lacks = [&](const char* type, CapitalType purse) {
      return kind == type && CountOf(purse) < ParseInt(amount);
    };
    if (lacks("1", Gold) || lacks("2", BoundGold)) return GameItemUtil::ShowSystemMessageByLanguage("system_91000176");
    if (lacks("0", Silver)) return GameItemUtil::ShowSystemMessageByLanguage("system_91000175");
    Send(ChooseDisguise{Format("{0},{1},{2}", {buffGroup_[choice], kind, amount})});
    for (auto& child : node->Children()) child->SetActive(false);
    mayMove_ = true;
    RefreshAction();
  }

  // ---- from target to target

  void RefreshAction() {
    const Ref<PlayerEntity> player = EntityManager::MainPlayer();
    const auto targets = SpyTargets::Of(scene_);
    entity_ = targets.Count() > 0 ? EntityManager::GetEntity(targets[0].object) : nullptr;
    if (!player || !entity_) return;
    if (RuleUtils::IsEnemy(player, entity_)) return MoveStop();
    targetVec_ = entity_->Position();
    isFriend_ = true;
    mayMove_ = !mustSetOut_;  // the player stands still until NpcTalk begins
  }
  static void MoveStop() {
    EntityManager::MainPlayer()->StopAutoMove();
    EntityManager::MainPlayer()->RunningSmart(SceneDataManager::AutoBattle);
  }
  void CloseTalk() {
    if (auto talk = GetPanel("AttackNPCTalkPanel").As<AttackNPCTalkPanel>()) talk->OnCloseEvent();
  }
  void OnObjectRecChange(
      Ref<NetObject>, const std::string&, NetObjectRecordChangeTypes change, int, int, const Variant&) {
    if (change != NetObjectRecordChangeTypes::RemoveRow) return;
    entity_ = nullptr;
    isFriend_ = false;
    targetVec_ = Vec3(0);
    mustSetOut_ = mayMove_ = true;
    CloseTalk();
    RefreshAction();
  }

  void OnUpdate() override {
    const Ref<PlayerEntity> player = EntityManager::MainPlayer();
    if (!player) return;
    if (mayMove_ && !entity_) RefreshAction();  // the target's figure may load later than its ID arrives
    if (isFriend_ && entity_) NpcTalk(player);
    if (mayMove_) return;
    player->StopMove();
    player->StopSmart();
  }
  void NpcTalk(const Ref<PlayerEntity>& player) {
    constexpr float near = 2;
    if (player->CurrentSkillID() > 0) return;  // the end of a skill would stop the player
    if (mustSetOut_ && targetVec_ != Vec3(0)) {
      mustSetOut_ = false;
      mayMove_ = true;
      player->StopSmart();
      SceneDataManager::SetNextStageAutoMoveTarget(targetVec_, 0, true);
    } else if (glm::distance(player->Position(), targetVec_) < near) {
      mustSetOut_ = false;
      player->StopMove();
      if (GetPanel("AttackNPCTalkPanel")) return;
      if (auto talk = OpenPanel("AttackNPCTalkPanel").As<AttackNPCTalkPanel>()) talk->ShowNpcLanguage(entity_);
    }
  }
};
REGISTER(SpyWarGamePanel);
