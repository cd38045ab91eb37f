#pragma once
#include "entity/plates/guide_pointer.h"
#include "entity/plates/plates.h"
#include "ui/panels/panel_manager.h"

struct ModelTopPanelManifest {
  WIDGET(Slider, m_npcHpSlider);  // the health of the monster that the player means
  WIDGET(Text, m_npcSliderName);
  WIDGET(UIFollowTarget, m_sliderUITarget);
  WIDGET(Rect, m_range);  // where plates can be
  WIDGET(Rect, m_nameCellParent);
  WIDGET(Rect, m_imageCellParent);
  WIDGET(Rect, m_carCellParent);
  WIDGET(LoopViewPool, m_npcNamePool, ModelTopNameCell);
  WIDGET(LoopViewPool, m_playerTopPool, ModelTopImageCell);
  WIDGET(LoopViewPool, m_carNamePool, ModelCarCell);
  WIDGET(LoopViewPool, m_npcHpPool, ModelNpcHpCell);
  WIDGET(ModelDialogueCell, diaCell);
};

// Everything that floats over heads: names, guilds and titles of players, names of people and what they have
// for one, the health of monsters and carts. It also shows whose a stronghold is, and how near the owner of a
// cart has to stay.
//
// Plates come and go with their entities, and are drawn anew when the entities tell of a change:
// ModelTopPanel::Tell(&ModelTopPanel::PlayerChangeTitle, entity). What a table lacks is left out.
class ModelTopPanel : public UIBase {
 public:
  using Entity = Ref<BaseEntity>;

  // An operation, if the panel is open.
  template <class... Args>
  static void Tell(void (ModelTopPanel::*operation)(Args...), std::type_identity_t<Args>... args) {
    if (Ref<ModelTopPanel> panel = PanelManager::GetPanel<ModelTopPanel>("ModelTopPanel"))
      (panel.get()->*operation)(args...);
  }

  static Ref<Node> AnchorOf(const Entity& entity);  // where what belongs to somebody floats

  // ---- players
  void PlayerChangeNameOrGradeID(Entity player);
  void PlayerChangeGuild(Entity player);
  void PlayerChangeTitle(Entity player);
  void on_change_owner(int64_t player, bool owns);  // a boss
  void SetBossOwer(int64_t before, int64_t now);  // lasting
  void OtherPlayerStateChange(Entity player);  // a friend may have become an enemy, and his cart too
  void AddMainPlayerDialogue(std::string text, bool isShow);  // what he says

  // ---- people and monsters
  void ChangeCamp(Entity npc);
  void ChangeHP(Entity npc);  // in percent, the property "HPRatio"
  OPERATION(RefreshTask);       // the marks of all people
  void RefreshTask();
  void EntityStateFalse() { pointer.Next(); }  // lasting: on to the next one that the arrow points at
  GuidePointer pointer;
  // lasting: its tomb is here
  bool IsContainByBossID(int boss) const { return std::ranges::count(buriedBosses_, boss) > 0; }

  // ---- carts
  void AddCarNpcName(Entity cart);
  void ChangeCarState(Entity cart);
  void HideMode() { EffectManager::Stop(releaseEffect_); }  // the ring around the player's own

 private:
  void Init() override;
  void OnStart() override;
  void Register() override;
  void OnUpdate() override;
  void Destroy() override;

  void EntityCreated(GameEventTypes, QuickVarList& args);
  void EntityDestory(GameEventTypes, QuickVarList& args);
  void PlayerPropChange(Ref<NetObject>, const std::string& name, const Variant&, const Variant& now);
  void AddNpc(const Entity& npc);
  void RemoveNpc(const Entity& npc);
  void Follow(const Ref<UIFollowTarget>& plate, const Entity& entity);

  void SetPlayerMes(const Entity& player);
  void SetPlayerGradeAndName(ModelTopImageCell& cell, const Entity& player);
  void SetPlayerTitle(ModelTopImageCell& cell, const Entity& player);
  void SetPlayerGuildName(ModelTopImageCell& cell, const Entity& player);
  void RedrawPlayers();  // who is whose enemy has changed

  void AddFunctionNpcName(const Entity& npc);
  void ShowNpcTask(const Ref<ModelTopNameCell>& cell, int npc);
  void DrawTimed(ModelTopNameCell& cell, const Entity& npc);
  void AddSightSeeingNpcName(const Entity& figure);
  void SetFlag(const Entity& npc);
  void AddAlwaysNpcHp(const Entity& npc);
  void ChangeSlider(const Entity& npc);
  void FreGuildNpcHp(const Entity& npc);

  void TargetChanged(int64_t target);
  void HideTargetBar();
  void AddNpcHpAndName(const Entity& npc);
  void OpenTargetInfo(const Ref<BaseEntity>& target);

  void SetCarNpcName(ModelCarCell& cell, const Entity& cart);
  void ShowModel();
  void SetStrongHoldCampEffect(const Entity& npc);
  void StopStrongHoldEffects(int npc);

  static std::string NameAndLevel(const Entity& npc);

  ModelTopPanelManifest ui;
  Plates<ModelTopImageCell> players_;
  Plates<ModelTopNameCell> people_, timed_, sights_;  // timed: they say how long something lasts
  Plates<ModelNpcHpCell> healths_;
  Plates<ModelCarCell> carts_;

  std::vector<int64_t> guards_;     // of a guild's entrance
  std::vector<int> buriedBosses_;   // whose tombs are here
  int64_t shownTarget_ = 0;         // in the bar of the player's target

  Ref<Node> escortRelease_;  // the middle of the ring
  Ref<EffectObject> releaseEffect_;
  Entity ownCart_;
  struct Rings {
    Ref<EffectObject> around, field;
  };
  std::map<int, Rings> strongholds_;  // by the config ids of their keepers
};
