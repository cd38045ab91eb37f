#pragma once
#include "features/three_fords/fords_map.h"
#include "records/team_battle.h"
#include "ui/panel.h"

// Over the battle of the three fords: the score, the clock, the live map, one's side and its signals, merit, and the
// news.

struct MakinoBattlePanelManifest {
  WIDGET(TriggerListener, m_rank);
  // how it stands
  WIDGET(Text, redTotalKill);
  WIDGET(Text, blueTotalKill);
  WIDGET(Text, m_timeText);
  WIDGET(Text, myKill);
  WIDGET(Text, mydeath);
  WIDGET(Text, m_doenTimeText);      // until it begins
  // who has felled whom, and signals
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
  // the others
  WIDGET(Rect, member_information);  // a slot for each of one's own side
  WIDGET(Rect, enemy_member);        // and for those of the other who are down
  WIDGET(SImage, bigboss);
  WIDGET(SImage, smallboss);
  // merit
  WIDGET(TriggerListener, m_buff);
  WIDGET(Text, m_meritLevel);
  WIDGET(Rect, bufflevel);           // there is enough of it for the next level
  WIDGET(Rect, getXpEffect);
  WIDGET(Rect, levelUpEffect);
  WIDGET(Rect, canLevelEffect);
  WIDGET(Text, buffLevelText);
  WIDGET(Text, buffpve);
  WIDGET(Text, buffPvp);
  // signals wait for each other
  WIDGET(Slider, attackSlider);
  WIDGET(Slider, defSlider);
  WIDGET(Slider, assembleSlider);
  // the map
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

  // ---- how it stands
  void ShowTimes();
  void ShowScore();
  void NoteRoles();
  void ShowMates();
  void ShowBeasts();
  void OnPropChange(Ref<NetObject>, const std::string& name, const Variant& before, const Variant& now);
  void ShowOffer();  // of the next level, once he has merit enough
  void HideOffer();
  void SetUpLevel(int level);
  int NeededMerit() const;
  void OnClick(int, Ref<Node> button);
  void OnPlayAudio();

  // ---- the map, in battle_map.cpp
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
  };  // of the banner; without a name it is no player
  void ShowKillMes(const Side& by, const std::string& what, const Side& fallen);
  Side SideOf(const std::string& player) const;
  Side SideOfNpc(int npc) const;
  void PlayerBeKill(const std::string& name, int seconds);
  bool IsDown(const std::string& name) const;
  bool IsWipeOut(const std::string& fallen) const;
  int RoleOf(const std::string& player) const;  // his role key; 0: he hasn't been seen yet
  FoundRow<BattleRanks> RankOf(const std::string& player) const {
    return BattleRanks::Find(scene, &BattleRanks::name, player);
  }

  MakinoBattlePanelManifest ui;
  Ref<NetObject> scene = NetObjectManager::Scene(), self = MainPlayer();
  std::vector<std::string> mates;             // by their slots
  std::map<std::string, int> roles;           // role keys of all who have been seen; whoever falls may have no row
  std::map<std::string, std::pair<int, int>> kills;  // camps, and how many; who has left goes on counting
  std::map<std::string, int64_t> downUntil;   // whoever has fallen, in the server's time
  bool canRise = false;                       // he has merit enough for the next level
  double coolUntil = 0, newsUntil = 0, rangeUntil = 0;  // of the frames' clock
  Ref<class EffectObject> range;
  Ref<Node> reach;  // of the tower that it lies around
  std::map<int64_t, Ref<MobaImageCell>> icons;  // on the map, by the object
  std::set<int64_t> seenUp;                     // who was, and has fallen, is no longer shown there
  std::vector<Vec2> eyes;                       // of the player's side, x and z
  int next = 0;                                 // row of "object_sync_rec" that the map looks at
};
