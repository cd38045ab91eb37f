#pragma once
#include "features/three_fords/fords_map.h"
#include "records/team_battle.h"
#include "ui/panel.h"

// Shown during the battle of the three fords: the score, the time, the map, the players, signals, merit and the news.

struct MakinoBattlePanelManifest {
  WIDGET(TriggerListener, m_rank);
  // The score.
  WIDGET(Text, redTotalKill);
  WIDGET(Text, blueTotalKill);
  WIDGET(Text, m_timeText);
  WIDGET(Text, myKill);
  WIDGET(Text, mydeath);
  WIDGET(Text, m_doenTimeText);      // the time until the battle begins
  // Defeats and signals.
  WIDGET(Rect, killMes);
  WIDGET(SImage, attackBg);
  WIDGET(SImage, attackIcon);
  WIDGET(Text, attackName);
  WIDGET(Text, killtype);
  WIDGET(SImage, killerBg);
  WIDGET(SImage, killerIcon);
  WIDGET(Text, killName);
  WIDGET(Rect, promptMes);
  WIDGET(SImage, promptplayerIcon);
  WIDGET(SImage, promptIcon);
  WIDGET(Text, prompttext);
  // The other players.
  WIDGET(Rect, member_information);  // contains a slot for each player of the own side
  WIDGET(Rect, enemy_member);        // contains slots for defeated enemies
  WIDGET(SImage, bigboss);
  WIDGET(SImage, smallboss);
  // Merit.
  WIDGET(TriggerListener, m_buff);
  WIDGET(Text, m_meritLevel);
  WIDGET(Rect, bufflevel);           // shown if the player has enough merit for the next level
  WIDGET(Rect, getXpEffect);
  WIDGET(Rect, levelUpEffect);
  WIDGET(Rect, canLevelEffect);
  WIDGET(Text, buffLevelText);
  WIDGET(Text, buffpve);
  WIDGET(Text, buffPvp);
  // The waiting times of signals.
  WIDGET(Slider, attackSlider);
  WIDGET(Slider, defSlider);
  WIDGET(Slider, assembleSlider);
  // The map.
  WIDGET(MakinoBattleMapClick, m_mapClick);
  WIDGET(LoopViewPool, m_iconPool, MobaImageCell);
  WIDGET(Rect, m_content);
};

class MakinoBattlePanel : public UIBase {
 public:
  MakinoBattlePanel() = default;

 private:
  HANDLER(OnClick);
  OPERATION(OnPlayAudio);

  void Init() override;
  void OnStart() override;
  void Register() override;
  void OnUpdate() override;
  void Destroy() override;

  // ---- the score
  void ShowTimes();
  void ShowScore();
  void NoteRoles();
  void ShowMates();
  void ShowBeasts();
  void OnPropChange(Ref<NetObject>, const std::string& name, const Variant& before, const Variant& now);
  void ShowOffer();  // offers the next level if the player has enough merit
  void HideOffer();
  void SetUpLevel(int level);
  int NeededMerit() const;
  void OnClick(int, Ref<Node> button);
  void OnPlayAudio();

  // ---- the map, in fords_map.cpp
  void UPdateMap();
  void LookAround();
  void SetObjectShowOrHide(const BattleObjects& object);
  bool IsInView(const BattleObjects& object) const;
  OBJECT_TYPE TypeOf(const BattleObjects& object) const;

  // ---- news, in battle_news.cpp
  void ListenToNews();
  void OnTowerLost(const TowerLost& lost);
  void OnUnitFelled(const UnitFelled& felled);
  void KilledByUnit(const FelledByUnit& his);
  void KilledByPlayer(const FelledByPlayer& his);
  void ShowPrompt(const SignalGiven& given);
  void ShowModel(const TowerRange& reached);
  struct Side {
    std::string face, name, ground;
  };  // a side of the banner for defeats; without a name it isn't a player
  void ShowKillMes(const Side& by, const std::string& what, const Side& fallen);
  Side SideOf(const std::string& player) const;
  Side SideOfNpc(int npc) const;
  void PlayerBeKill(const std::string& name, int seconds);
  bool IsDown(const std::string& name) const;
  bool IsWipeOut(const std::string& fallen) const;
  int RoleOf(const std::string& player) const;  // the player's role key; 0: not seen yet
  FoundRow<BattleRanks> RankOf(const std::string& player) const {
    return BattleRanks::Find(scene_, &BattleRanks::name, player);
  }

  MakinoBattlePanelManifest ui;
  Ref<NetObject> scene_ = NetObjectManager::Scene(), self_ = MainPlayer();
  std::vector<std::string> mates_;             // the player's side, in the order of the slots
  // Role keys of all players seen so far, because a defeated player may have no row.
  std::map<std::string, int> roles_;
  std::map<std::string, std::pair<int, int>> kills_;  // by camp, with their numbers; players who have left still count
  std::map<std::string, int64_t> downUntil_;  // when defeated players revive, in the server's time
  bool canRise_ = false;  // the player has enough merit for the next level
  double coolUntil_ = 0, newsUntil_ = 0, rangeUntil_ = 0;  // in seconds of the frame clock
  Ref<class EffectObject> range_;
  Ref<Node> reach_;  // the node below the tower's range
  std::map<int64_t, Ref<MobaImageCell>> icons_;  // icons on the map, by the object's ID
  std::set<int64_t> seenUp_;  // players seen alive; when they are defeated, their icons go
  std::vector<Vec2> eyes_;  // the places from which the player's side can see, as x and z
  int next_ = 0;  // the next row of "object_sync_rec" for the map
};
