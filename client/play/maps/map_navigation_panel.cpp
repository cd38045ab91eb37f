#include "effects/sounds/audio_manager.h"
#include "entity/players/player_entity.h"
#include "entity/registry/entity_manager.h"
#include "play/maps/map_markers.h"
#include "play/state/scene_data_manager.h"
#include "records/player_records.h"
#include "services/tasks/task_book.h"
#include "tables/scenes.h"
#include "ui/panel.h"

// The small map in the corner: the land around the player, with those who help him and the ways out. A tap
// opens the whole map. It also knows which people have a task for him; the whole map and the names over
// their heads ask it for that.
//
// It goes with its scene.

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
  int m_landScene = 0;
  bool m_isFlag = true;  // there is a map of this scene
  Vec3 m_playerPosition{0};

  Ref<Node> m_escortIcon;  // of the cart that the player escorts
  Vec3 m_escortPos{0};
  int m_escortScnee = 0, m_playerScnee = 0;

  int click_npc_id = 0;
  float click_time = 0;

  void Init() override {
    ReadManifest(ui);
    markers = {GetTargetNode("map/mask/parent"), ui.info->node};
  }

  void OnStart() override {
    if (SceneDataManager::IsBossHomeScene()) return Close();
    m_landScene = NetObjectManager::Scene()->ConfigID();
    points = MapPoints(m_landScene);
    ShowMap();
    markers.Clear();
    markers.Make(m_landScene, points);
    m_escortIcon = markers.Add("escort", Vec3(0));
    ShowTasks();
    m_playerScnee = NetObjectManager::Scene()->Get(prop::SceneID);
    m_escortPos = {m_player->Get(prop::EscortX), 0, m_player->Get(prop::EscortZ)};
    SetEscortScene(m_player->Get(prop::EscortScene));
  }

  void Register() override {
    Listen(m_player, {this, &MapNavigationUIPanel::OnPropChange});
    TaskBook::RegisterCallback({this, &MapNavigationUIPanel::OnTaskChange});
  }
  void UnRegister() override { TaskBook::UnregisterCallback({this, &MapNavigationUIPanel::OnTaskChange}); }

  OPERATION(ShowOrHideMiniMap);  // for the main screen, when it folds its corner away
  void ShowOrHideMiniMap(bool show) { SetActive(ui.m_extendMap, show && m_isFlag); }

  // ---- the map

  void ShowMap() {
    auto row = ConfigManager::Get<SceneListCfgLoader>()->GetConfig(m_landScene);
    m_isFlag = row && !row->Map.empty();
    SetActive(ui.m_extendMap, m_isFlag);
    if (!m_isFlag) return;
    SetPhoto(ui.m_miniMap, row->Map);
    SetText(ui.m_mapName, NameOfLand(m_landScene, GameItemUtil::GetSceneId()));
  }

  void OnUpdate() override {
    click_time = std::max(0.0f, click_time - FrameClock::FrameTime());
    if (m_isFlag && m_playerEntity) FollowPlayer();
    if (m_escortIcon && m_escortScnee > 0 && m_escortScnee == m_playerScnee)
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

  // ---- the escort

  void SetEscortScene(int scene) {
    m_escortScnee = scene;
    SetActive(m_escortIcon, scene > 0 && scene == m_playerScnee);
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

  // ---- tasks

  OPERATION(GetNpcStatus);  // somebody's config id; adds the status and the scene of the task, if there is one
  void GetNpcStatus(QuickVarList& args) {
    const auto [npc] = ArgumentsAs<int>(args);
    if (const auto task = TaskBook::MarkOf(npc)) {
      args.AddInt(task->status);
      args.AddInt(task->sceneID);
    }
  }
  void ShowTasks() {
    constexpr int Nothing = 99;
    for (auto& [npc, marker] : markers.People()) {
      const auto task = TaskBook::MarkOf(npc);
      markers.SetNpcStatus(npc, task && task->sceneID == m_landScene ? task->status : Nothing);
    }
  }
  void OnTaskChange(const TaskChange& change) {
    if (change.what == TaskEvent::StepChanged || change.what == TaskEvent::Loop) return;
    ShowTasks();
    markers.ShowFoes();
    CallPanel("MapPanel", "ShowTaskMask");
    CallPanel("ModelTopPanel", "RefreshTask");
  }

  // ---- voices

  OPERATION(ClickNpcAudio);  // the same person speaks once in five seconds
  void ClickNpcAudio(int sound, int npc) {
    if (npc == click_npc_id && click_time > 0) return;
    AudioManager::PlayAudio(sound, node);
    click_npc_id = npc;
    click_time = 5;
  }
};
REGISTER(MapNavigationUIPanel);
