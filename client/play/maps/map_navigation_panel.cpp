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
  Ref<NetObject> m_player = MainPlayer();
  Ref<PlayerEntity> m_playerEntity = EntityManager::MainPlayer();
  MapMarkers markers;
  MapPoints points;
  NpcTasks tasks;
  int m_landScene = 0;
  bool hasMap_ = true;  // the scene has a map
  Vec3 m_playerPosition{0};

  Ref<Node> m_escortIcon;  // the cart that the player escorts
  Vec3 m_escortPos{0};
  int cartScene_ = 0, ownScene_ = 0;

  int click_npc_id = 0;
  float click_time = 0;

  void Init() override {
    ReadManifest(ui);
    markers = {GetTargetNode("map/mask/parent"), ui.info->node};
    if (ui.m_mapTrigger)
      ui.m_mapTrigger->AddEventListener(PointerKind::Click, {this, &MapNavigationUIPanel::OpenMapPanel});
  }

  void OnStart() override {
    if (SceneDataManager::IsBossHomeScene()) return Close();
    m_landScene = NetObjectManager::Scene()->ConfigID();
    points = MapPoints(m_landScene);
    ShowMap();
    markers.Clear();
    markers.Make(m_landScene, points, true, true);
    m_escortIcon = markers.Add("escort", Vec3(0));
    tasks.GetTotalRec(m_player);
    for (auto& [npc, marker] : markers.People())
      if (const TaskMes* task = tasks.Find(npc); task && task->sceneID == m_landScene) ShowTask(npc);
    ownScene_ = NetObjectManager::Scene()->Get(prop::SceneID);
    m_escortPos = {m_player->Get(prop::EscortX), 0, m_player->Get(prop::EscortZ)};
    SetEscortScene(m_player->Get(prop::EscortScene));
  }

  void Register() override {
    Listen(m_player, {this, &MapNavigationUIPanel::OnPropChange});
    Listen<AcceptedTasks>(m_player, NetObject::RecordCallback{this, &MapNavigationUIPanel::TaskRecChange});
    Listen<PreparedTasks>(m_player, NetObject::RecordCallback{this, &MapNavigationUIPanel::TaskPrepareRecChange});
  }

  OPERATION(ShowOrHideMiniMap);  // called when the main screen folds its corner
  void ShowOrHideMiniMap(bool show) { SetActive(ui.m_extendMap, show && hasMap_); }

  // ---- showing the map

  void OpenMapPanel() { OpenPanel("MapPanel"); }

  void ShowMap() {
    auto row = ConfigManager::Get<SceneListCfgLoader>()->GetConfig(m_landScene);
    hasMap_ = row && !row->Map.empty();
    SetActive(ui.m_extendMap, hasMap_);
    if (!hasMap_) return;
    SetPhoto(ui.m_miniMap, row->Map);
    SetText(ui.m_mapName, GetLanguageText("minmap_name_" + std::to_string(m_landScene)));
  }

  void OnUpdate() override {
    CountTime();
    if (hasMap_ && m_playerEntity) FollowPlayer();
    if (m_escortIcon && cartScene_ > 0 && cartScene_ == ownScene_)
      m_escortIcon->SetLocalPosition(points.WorldPosTranslateToMapPoint(m_escortPos));
  }

  void FollowPlayer() {
    const Vec3 place = m_playerEntity->Position();
    if (glm::distance(place, m_playerPosition) <= 0.5f) return;
    m_playerPosition = place;
    ui.m_miniMap->node->SetLocalPosition(-points.WorldPosTranslateToMapPoint(place));
    SetTextFormat(ui.m_mapPos, "{0:N1} , {1:N1}", {place.x, place.z});
    ui.m_miniPlayer->node->SetLocalEuler({0, 0, glm::degrees(m_playerEntity->Orient())});
  }

  // ---- the escorted cart

  void SetEscortScene(int scene) {
    cartScene_ = scene;
    SetActive(m_escortIcon, scene > 0 && scene == ownScene_);
  }
  void OnPropChange(Ref<NetObject>, const std::string& name, const Variant&, const Variant& now) {
    if (name == prop::EscortX) m_escortPos.x = now.GetFloat();
    if (name == prop::EscortZ) m_escortPos.z = now.GetFloat();
    if (name == prop::EscortScene) SetEscortScene(now.GetInt());
    if (name == prop::EscortState && now.GetInt() == 0) {
      m_escortPos = Vec3(0);
      SetActive(m_escortIcon, false);
    }
  }

  // ---- quests of NPCs

  // Takes an NPC's config ID and adds the status, scene and ID of its quest, if there is one.
  OPERATION(GetNpcStatusDic);
  void GetNpcStatusDic(QuickVarList& args) {
    const auto [npc] = ArgumentsAs<int>(args);
    if (const TaskMes* task = tasks.Find(npc))
      for (int value : {task->status, task->sceneID, task->taskID}) args.AddInt(value);
  }
  void ShowTask(int npc) {
    constexpr int Nothing = 99;
    const TaskMes* task = tasks.Find(npc);
    markers.SetNpcStatus(npc, task ? task->status : Nothing);
  }
  void ChangeTotalRec(int npc) {
    if (npc == 0) return;
    ShowTask(npc);
    CallPanel("MapPanel", "ShowTaskMask");
    CallPanel("ModelTopPanel", "RefreshTask");
  }
  void TaskRecChange(
      Ref<NetObject>, const std::string&, NpcTasks::Changes change, int row, int column, const Variant& before) {
    ChangeTotalRec(tasks.TaskRecChange(change, row, column, before));
  }
  void TaskPrepareRecChange(
      Ref<NetObject>, const std::string&, NpcTasks::Changes change, int row, int, const Variant& before) {
    ChangeTotalRec(tasks.TaskPrepareRecChange(change, row, before));
  }

  // ---- voices of NPCs

  OPERATION(ClickNpcAudio);  // the same NPC speaks at most once in five seconds
  void ClickNpcAudio(int sound, int npc) {
    if (npc == click_npc_id && click_time > 0) return;
    AudioManager::PlayAudio(sound, node);
    click_npc_id = npc;
    click_time = 5;
  }
  OPERATION(CountTime);
  void CountTime() { click_time = std::max(0.0f, click_time - FrameClock::FrameTime()); }
};
REGISTER(MapNavigationUIPanel);
