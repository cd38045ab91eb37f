#include "core/config/system_cfg.h"
#include "entity/players/player_entity.h"
#include "entity/registry/entity_manager.h"
#include "entity/relations/rule_utils.h"
#include "features/spying/attack_npc_talk_panel.h"
#include "net/network_manager.h"
#include "play/state/scene_data_manager.h"
#include "records/events.h"
#include "records/spying.h"
#include "ui/items/consume_helper.h"

struct SpyWarGamePanelManifest {
  WIDGET(TriggerListener, buff1);
  WIDGET(TriggerListener, buff2);
  WIDGET(TriggerListener, buff3);
  WIDGET(TriggerListener, buff4);
  WIDGET(Rect, effects);  // what each does,
  WIDGET(Rect, text);  // and its price
};

// A spy's errand: first he buys what will help him, and stands still until then. Afterwards he is led from one to the
// next:
// up to friends, who have something to whisper, and into fights with the others. The server says 1 behind its name
// when he has chosen already.
class SpyWarGamePanel : public UIBase {
  SpyWarGamePanelManifest ui;
  Ref<NetObject> scene = NetObjectManager::Scene();
  bool m_auto = false;           // he may move
  int64_t m_entity = 0;          // towards whom he is on his way, or whom he fights
  int m_tries = 0;               // to lead him there: what ends a fight stops him once more
  double m_nextTry = 0;

  // ---- what helps

  struct Choice {
    std::string buffs;
    int costType = 0, amount = 0;
  };
  // "0,0;1,8330061": the second value of each entry; the first entry is no choice.
  static std::vector<Choice> Choices() {
    const std::string camps = SystemValue("Camp", "ChooseCamp"), spend = SystemValue("Camp", "ChooseSpend");
    std::vector<Choice> choices;
    const auto prices = SplitList(spend, ';');
    for (std::string_view entry : SplitList(camps, ';')) {
      const size_t place = choices.size();
      const auto values = Split(entry, ','),
                 price = place < prices.size() ? Split(prices[place], ',') : std::vector<std::string_view>();
      if (values.size() < 2 || price.size() < 2) break;
      choices.push_back({std::string(values[1]), ParseInt(price[0]), ParseInt(price[1])});
    }
    return choices;
  }
  static CapitalType CurrencyOf(int costType) {
    using enum CapitalType;
    return costType == 1 ? Gold : costType == 2 ? BoundGold : Silver;
  }
  void ShowChoices() {
    const auto choices = Choices();
    const Ref<TriggerListener> buttons[] = {ui.buff1, ui.buff2, ui.buff3, ui.buff4};
    for (size_t k = 1; k <= std::size(buttons); ++k) {
      const Ref<TriggerListener>& button = buttons[k - 1];
      SetActive(button, k < choices.size());
      const Ref<Node> price = k <= ui.text->node->Children().size() ? ui.text->node->Children()[k - 1] : nullptr;
      SetActive(price, k < choices.size());
      const Ref<Node> effect = ui.effects->node->Child(int(k) - 1);
      SetActive(effect, k < choices.size());
      if (k >= choices.size()) continue;
      const Choice& choice = choices[k];
      SetText(effect, GetLanguageText("buff_description_" + choice.buffs));
      const CapitalType currency = CurrencyOf(choice.costType);
      ShowCost(price, {{currency, choice.amount}});
      button->AddEventListener(PointerKind::Click, {this, [this, choice](int, Ref<Node>) { Choose(choice); }});
    }
  }
  void Choose(const Choice& choice) {
    const CapitalType currency = CurrencyOf(choice.costType);
    if (CountOf(currency) < choice.amount)
      return GameItemUtil::ShowSystemMessageByLanguage(
          currency == CapitalType::Silver ? "system_91000175" : "system_91000176");
    Send(ChooseDisguise{Format("{0},{1},{2}", {choice.buffs, choice.costType, choice.amount})});
    ShowChildren(false);
    m_auto = true;
  }
  void ShowChildren(bool shown) {
    for (auto& child : node->Children()) child->SetActive(shown);
  }

  void Init() override { ReadManifest(ui); }
  void OnStart() override {
    const auto [name, hasChosen] = Given<std::string, bool>();
    m_auto = hasChosen;
    m_entity = 0;
    ShowChildren(!m_auto);
    ShowChoices();
  }
  void Register() override {
    Listen<EventOver>({this, &SpyWarGamePanel::OnEnd});
    Listen<SpyTargets>(scene, {this, [this] {
      if (TargetNow() != m_entity) Forget();
    }});
    for (const char* purse : {"SilverCoin", "GoldCoin", "BindGoldCoin"})
      Listen(MainPlayer(), purse, {this, [this] {
        if (!m_auto) ShowChoices();
      }});
  }

  void OnEnd(const EventOver& end) {
    if (end.isWon && OpenPanel("FightWinPanel"))
      CallPanel("FightWinPanel", "Init", {end.event, end.finishTime, end.prizes});
  }

  // ---- from one to the next

  int64_t TargetNow() const { return SpyTargets::Of(scene).Count() > 0 ? SpyTargets::Of(scene)[0].object : 0; }
  void Forget() {
    m_entity = 0;
    if (auto talk = GetPanel("AttackNPCTalkPanel").As<AttackNPCTalkPanel>()) talk->OnCloseEvent();
  }

  void OnUpdate() override {
    const Ref<PlayerEntity> player = EntityManager::MainPlayer();
    if (!player) return;
    if (!m_auto) {
      player->StopMove();
      return player->StopSmart();
    }
    const int64_t target = TargetNow();
    // the target's figure may come a little later than its number
    const Ref<BaseEntity> entity = target > 0 ? EntityManager::GetEntity(target) : nullptr;
    if (player->IsDead()) m_entity = 0;  // once he stands again, he is led anew
    if (!entity || player->IsDead()) return;
    const bool isNew = std::exchange(m_entity, target) != target;
    if (RuleUtils::IsEnemy(player, entity)) {
      if (isNew) {
        player->StopAutoMove();
        player->RunningSmart(SceneDataManager::AutoBattle);
      }
      return;
    }
    constexpr float near = 2;
    if (RuleUtils::GetEntityDistance(player, entity) < near) return Talk(player, entity);
    constexpr int mostTries = 5;
    if (isNew) {
      m_tries = 0;
      m_nextTry = 0;
      player->StopSmart();
    }
    if (player->IsAutoMoving()) m_nextTry = FrameClock::Now() + 1;
    if (m_tries >= mostTries || FrameClock::Now() < m_nextTry) return;
    ++m_tries;
    m_nextTry = FrameClock::Now() + 1;
    SceneDataManager::SetNextStageAutoMoveTarget(entity->Position(), 0, true);
  }
  void Talk(const Ref<PlayerEntity>& player, const Ref<BaseEntity>& friendly) {
    if (GetPanel("AttackNPCTalkPanel")) return;
    player->StopAutoMove();
    player->StopMove();
    if (auto talk = OpenPanel("AttackNPCTalkPanel").As<AttackNPCTalkPanel>()) talk->ShowNpcLanguage(friendly);
  }
};
REGISTER(SpyWarGamePanel);
