#pragma once
#include "entity/plates/guide_pointer.h"
#include "entity/plates/plates.h"
#include "ui/panels/panel_manager.h"

struct ModelTopPanelManifest {
  WIDGET(Slider, m_npcHpSlider);  // the health of the player's target, if it is a monster
  WIDGET(Text, m_npcSliderName);
  WIDGET(UIFollowTarget, m_sliderUITarget);
  WIDGET(Rect, m_range);  // the area where plates can be
  WIDGET(Rect, m_nameCellParent);
  WIDGET(Rect, m_imageCellParent);
  WIDGET(Rect, m_carCellParent);
  WIDGET(LoopViewPool, m_npcNamePool, ModelTopNameCell);
  WIDGET(LoopViewPool, m_playerTopPool, ModelTopImageCell);
  WIDGET(LoopViewPool, m_carNamePool, ModelCarCell);
  WIDGET(LoopViewPool, m_npcHpPool, ModelNpcHpCell);
  WIDGET(ModelDialogueCell, diaCell);
};

// Everything that floats over heads: names, guilds and titles of players, names and quest marks of NPCs, health of
// monsters and carts. It also shows who owns a stronghold, and how near the owner of a cart must stay.
//
// Plates appear and disappear with their entities. When an entity changes, it calls
// ModelTopPanel::Tell(&ModelTopPanel::PlayerChangeTitle, entity). Texts that a table lacks are left out.
class ModelTopPanel : public UIBase {
 public:
  using Entity = Ref<BaseEntity>;

  // Calls a function of the panel if that is open.
  template <class... Args>
  static void Tell(void (ModelTopPanel::*operation)(Args...), std::type_identity_t<Args>... args) {
    if (Ref<ModelTopPanel> panel = PanelManager::GetPanel<ModelTopPanel>("ModelTopPanel"))
      (panel.get()->*operation)(args...);
  }

  static Ref<Node> AnchorOf(const Entity& entity);  // the node that an entity's plate follows

  // ---- players
  void PlayerChangeNameOrGradeID(Entity player);
  void PlayerChangeGuild(Entity player);
  void PlayerChangeTitle(Entity player);
  void on_change_owner(int64_t player, bool owns);  // a player owns a boss now, or no longer does
  void SetBossOwer(int64_t before, int64_t now);  // lasting
  void OtherPlayerStateChange(Entity player);  // a friend may have become an enemy, and so may the friend's cart
  void AddMainPlayerDialogue(std::string text, bool isShow);  // shows what the main player says

  // ---- NPCs and monsters
  void ChangeCamp(Entity npc);
  void ChangeHP(Entity npc);  // in percent, from the property "HPRatio"
  OPERATION(RefreshTask);       // updates the quest marks of all NPCs
  void RefreshTask();
  void EntityStateFalse() { pointer.Next(); }  // lasting: points the arrow at the next NPC
  GuidePointer pointer;
  // lasting: returns true if the boss has a tomb here
  bool IsContainByBossID(int boss) const { return std::ranges::count(buriedBosses_, boss) > 0; }

  // ---- escorted carts
  void AddCarNpcName(Entity cart);
  void ChangeCarState(Entity cart);
  void HideMode() { EffectManager::Stop(releaseEffect_); }  // removes the ring around the player's own cart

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
  void RedrawPlayers();  // to be called when friends and enemies have changed

  void AddFunctionNpcName(const Entity& npc);
  void ShowNpcTask(const Ref<ModelTopNameCell>& cell, int npc);
  void DrawTimed(ModelTopNameCell& cell, const Entity& npc);
  void AddSightSeeingNpcName(const Entity& figure);
  void SetFlag(const Entity& npc);
  void AddAlwaysNpcHp(const Entity& npc);
  void ChangeSlider(const Entity& npc);
  void TellGuardHealth(const Entity& npc);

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
  Plates<ModelTopNameCell> people_, timed_, sights_;  // `timed_` show how long something lasts
  Plates<ModelNpcHpCell> healths_;
  Plates<ModelCarCell> carts_;

  std::vector<int64_t> guards_;     // the guards of a guild's entrance
  std::vector<int> buriedBosses_;   // bosses with a tomb here
  int64_t shownTarget_ = 0;         // the monster in the bar of the player's target

  Ref<Node> escortRelease_;  // the middle of the ring
  Ref<EffectObject> releaseEffect_;
  Entity ownCart_;
  struct Rings {
    Ref<EffectObject> around, field;
  };
  std::map<int, Rings> strongholds_;  // by the config ID of the stronghold's guard
};
