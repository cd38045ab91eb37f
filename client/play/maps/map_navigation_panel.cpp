#include "effects/sounds/audio_manager.h"
#include "entity/players/player_entity.h"
#include "entity/registry/entity_manager.h"
#include "play/maps/map_markers.h"
#include "play/maps/npc_tasks.h"
#include "play/state/scene_data_manager.h"
#include "records/player_records.h"
#include "records/tasks.h"
#include "tables/scenes.h"
#include "ui/panel.h"

// The small map in the corner of the main screen. It shows the area around the player with NPCs and exits. A tap opens
// the full map.
//
// It also knows which NPCs have a quest for the player. The full map and the names above NPCs ask it. It closes with
// its scene.

struct MapNavigationUIPanelManifest {
  WIDGET(Text, m_mapName);
  WIDGET(Text, m_mapPos);
  WIDGET(SImage, m_miniMap);
  WIDGET(Rect, m_miniPlayer);
  WIDGET(Rect, m_extendMap);
  WIDGET(TriggerListener, m_mapTrigger);
  WIDGET(Rect, info);
};

class MapNavigationUIPanel : public UIBase {
  MapNavigationUIPanelManifest ui;
  Ref<NetObject> player_ = MainPlayer();
  Ref<PlayerEntity> playerEntity_ = EntityManager::MainPlayer();
  MapMarkers markers_;
  MapPoints points_;
  NpcTasks tasks_;
  int landScene_ = 0;
  bool hasMap_ = true;  // the scene has a map
  Vec3 playerPosition_{0};

  Ref<Node> escortIcon_;  // the cart that the player escorts
  Vec3 escortPos_{0};
  int cartScene_ = 0, ownScene_ = 0;

  int click_npc_id_ = 0;
  float click_time_ = 0;

  void Init() override {
    ReadManifest(ui);
    markers_ = {GetTargetNode("map/mask/parent"), ui.info->node};
    if (ui.m_mapTrigger)
      ui.m_mapTrigger->AddEventListener(PointerKind::Click, {this, &MapNavigationUIPanel::OpenMapPanel});
  }

  void OnStart() override {
    if (SceneDataManager::IsBossHomeScene()) return Close();
    landScene_ = NetObjectManager::Scene()->ConfigID();
    points_ = MapPoints(landScene_);
    ShowMap();
    markers_.Clear();
    markers_.Make(landScene_, points_, true, true);
    escortIcon_ = markers_.Add("escort", Vec3(0));
    tasks_.GetTotalRec(player_);
    for (auto& [npc, marker] : markers_.People())
      if (const TaskMes* task = tasks_.Find(npc); task && task->sceneID == landScene_) ShowTask(npc);
    ownScene_ = NetObjectManager::Scene()->Get(prop::SceneID);
    escortPos_ = {player_->Get(prop::EscortX), 0, player_->Get(prop::EscortZ)};
    SetEscortScene(player_->Get(prop::EscortScene));
  }

  void Register() override {
    Listen(player_, {this, &MapNavigationUIPanel::OnPropChange});
    Listen<AcceptedTasks>(player_, NetObject::RecordCallback{this, &MapNavigationUIPanel::TaskRecChange});
    Listen<PreparedTasks>(player_, NetObject::RecordCallback{this, &MapNavigationUIPanel::TaskPrepareRecChange});
  }

  OPERATION(ShowOrHideMiniMap);  // called when the main screen folds its corner
  void ShowOrHideMiniMap(bool show) { SetActive(ui.m_extendMap, show && hasMap_); }

  // ---- showing the map

  void OpenMapPanel() { OpenPanel("MapPanel"); }

  void ShowMap() {
    auto row = ConfigManager::Get<SceneListCfgLoader>()->GetConfig(landScene_);
    hasMap_ = row && !row->Map.empty();
    SetActive(ui.m_extendMap, hasMap_);
    if (!hasMap_) return;
    SetPhoto(ui.m_miniMap, row->Map);
    SetText(ui.m_mapName, GetLanguageText("minmap_name_" + std::to_string(landScene_)));
  }

  void OnUpdate() override {
    CountTime();
    if (hasMap_ && playerEntity_) FollowPlayer();
    if (escortIcon_ && cartScene_ > 0 && cartScene_ == ownScene_)
      escortIcon_->SetLocalPosition(points_.WorldPosTranslateToMapPoint(escortPos_));
  }

  void FollowPlayer() {
    const Vec3 place = playerEntity_->Position();
    if (glm::distance(place, playerPosition_) <= 0.5f) return;
    playerPosition_ = place;
    ui.m_miniMap->node->SetLocalPosition(-points_.WorldPosTranslateToMapPoint(place));
    SetTextFormat(ui.m_mapPos, "{0:N1} , {1:N1}", {place.x, place.z});
    ui.m_miniPlayer->node->SetLocalEuler({0, 0, glm::degrees(playerEntity_->Orient())});
  }

  // ---- the escorted cart

  void SetEscortScene(int scene) {
    cartScene_ = scene;
    SetActive(escortIcon_, scene > 0 && scene == ownScene_);
  }
  void OnPropChange(Ref<NetObject>, const std::string& name, const Variant&, const Variant& now) {
    if (name == prop::EscortX) escortPos_.x = now.GetFloat();
    if (name == prop::EscortZ) escortPos_.z = now.GetFloat();
    if (name == prop::EscortScene) SetEscortScene(now.GetInt());
    if (name == prop::EscortState && now.GetInt() == 0) {
      escortPos_ = Vec3(0);
      SetActive(escortIcon_, false);
    }
  }

  // ---- quests of NPCs

  // Takes an NPC's config ID and adds the status, scene and ID of its quest, if there is one.
  OPERATION(GetNpcStatusDic);
  void GetNpcStatusDic(QuickVarList& args) {
    const auto [npc] = ArgumentsAs<int>(args);
    if (const TaskMes* task = tasks_.Find(npc))
      for (int value : {task->status, task->sceneID, task->taskID}) args.AddInt(value);
  }
  void ShowTask(int npc) {
    constexpr int Nothing = 99;
    const TaskMes* task = tasks_.Find(npc);
    markers_.SetNpcStatus(npc, task ? task->status : Nothing);
  }
  void ChangeTotalRec(int npc) {
    if (npc == 0) return;
    ShowTask(npc);
    CallPanel("MapPanel", "ShowTaskMask");
    CallPanel("ModelTopPanel", "RefreshTask");
  }
  void TaskRecChange(
      Ref<NetObject>, const std::string&, NpcTasks::Changes change, int row, int column, const Variant& before) {
    ChangeTotalRec(tasks_.TaskRecChange(change, row, column, before));
  }
  void TaskPrepareRecChange(
      Ref<NetObject>, const std::string&, NpcTasks::Changes change, int row, int, const Variant& before) {
    ChangeTotalRec(tasks_.TaskPrepareRecChange(change, row, before));
  }

  // ---- voices of NPCs

  OPERATION(ClickNpcAudio);  // the same NPC speaks at most once in five seconds
  void ClickNpcAudio(int sound, int npc) {
    if (npc == click_npc_id_ && click_time_ > 0) return;
    AudioManager::PlayAudio(sound, node);
    click_npc_id_ = npc;
    click_time_ = 5;
  }
  OPERATION(CountTime);
  void CountTime() { click_time_ = std::max(0.0f, click_time_ - FrameClock::FrameTime()); }
};
REGISTER(MapNavigationUIPanel);
