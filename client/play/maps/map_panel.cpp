#include "core/managers.h"
#include "entity/players/player_entity.h"
#include "entity/registry/entity_manager.h"
#include "net/network_manager.h"
#include "platform/text/dropdown.h"
#include "platform/widgets/canvas.h"
#include "play/input/input_manager.h"
#include "play/maps/map_markers.h"
#include "play/maps/map_widgets.h"
#include "play/maps/world_map.h"
#include "records/player_records.h"
#include "records/scenes.h"
#include "records/tasks.h"
#include "scenes/scene_ground.h"
#include "services/vip.h"
#include "tables/event_rules.h"
#include "tables/maps.h"
#include "tables/named.h"
#include "ui/buttons/locked_functions.h"
#include "ui/lists/loop_scroll_view.h"
#include "ui/openings/world.h"
#include "ui/panel.h"
#include "ui/red_points/red_points.h"

// The map of a scene. A tap moves the player there if the player is in that scene. A list beside it shows hunting
// grounds and what the player needs for them. The second page shows all places of the world, see WorldMap.
//
// Arguments: none to show the current scene; a quest that has just opened a place of the world; or a scene and the ID
// of a hunting ground.

class MapPanel : public UIBase, public PointerReceiver {
  // Nodes of the second page: the player's portrait, and a hand that points at new places.
  FIELD(Ref<Node>, PlayerLocation);
  FIELD(Ref<Node>, HandPoint);

  Ref<NetObject> m_player = MainPlayer();
  Ref<PlayerEntity> m_selfEntity = EntityManager::MainPlayer();
  int m_landScene = 0, nextSceneId = 0;
  int m_selectIndex = -1;
  MapPoints points;
  MapMarkers markers;
  Row<MapUICfgLoader::Rows> m_monsterDic;
  Row<MapUICfg> m_mapUiCfg;  // the selected hunting ground
  bool m_isTaskAccept = false;
  bool m_autoPathState = false;  // the player's path is shown
  Vec3 m_curPosition{0};
  std::vector<int> copies_;  // the scene of each option in the choice of copies
  Ref<WorldMap> world;

  Ref<Node> branching, worldmap, map, icon, player, pathParent, pathPoint;
  Ref<LoopVerticalScrollView> list;
  Ref<Dropdown> lines;

  void Init() override {
    FollowRedPoints(node);
    branching = GetTargetNode("branching");
    worldmap = GetTargetNode("worldmap");
    map = GetTargetNode("branching/worldmap/Image/map_1");
    Ref<Node> patterns = map->Find("parent");
    icon = map->Find("icon");
    player = patterns->Find("player");
    pathParent = patterns->Find("pathParent");
    pathPoint = patterns->Find("pathPoint");
    markers = {patterns, map->Find("info")};
    list = GetTargetComponent<LoopVerticalScrollView>("branching/VerticalScrollView");
    lines = GetTargetComponent<Dropdown>("branching/Dropdown");
    world = New<WorldMap>(
        GetTargetNode("worldmap/Image"), GetTargetComponent<Rect>("worldmap/range"), PlayerLocation, HandPoint);
    list->totalCount = 0;
    list->SetHandler({this, &MapPanel::ItemShowHandler});
  }

  void OnStart() override {
    ShowLocks(uiName);
    m_landScene = GameItemUtil::GetMainSceneId();
    if (const auto wanted = Given<SeeMap>(); wanted.place) {
      m_landScene = *wanted.scene;
      m_selectIndex = *wanted.place - 1;
    } else if (wanted.scene) {
      nextSceneId = Given<ShowNewLand>().task;
    }
    ShowWorld(false);
    m_monsterDic = ConfigManager::Get<MapUICfgLoader>()->GetConfig(m_landScene);
    if (m_monsterDic) list->Resume(m_monsterDic->Count(), std::max(m_selectIndex, 0));
    if (auto drag = map->GetAbove<MoveMap>()) drag->OnMoveMapHander = {this, &MapPanel::OnEndDragHandler};
    if (markers.IsEmpty()) SetupMap();
    ShowLines();
    ShowPath();
    world->ShowLocks();
    ShowUnlocked();
    ShowTaskMask();
    if (m_monsterDic && m_selectIndex >= 0) ShowOfflinePlace();
  }

  void Register() override {
    Listen(GameEventTypes::EntityCreated, {this, &MapPanel::OnEntityCreated});
    if (auto tween = GetTargetComponent<SimpleTween>("worldmap/Image"))
      tween->finished.Add({this, &MapPanel::OnFinish});
  }
  void UnRegister() override {
    if (auto tween = GetTargetComponent<SimpleTween>("worldmap/Image"))
      tween->finished.RemoveLatest({this, &MapPanel::OnFinish});
  }

  // ---- the map of the scene

  void SetupMap() {
    auto row = ConfigManager::Get<SceneListCfgLoader>()->GetConfig(m_landScene);
    SetPhoto(icon, row ? row->Map : "");
    SetText({node, "branching/worldmap/Map_name"}, GetLanguageText("minmap_name_" + std::to_string(m_landScene)));
    points = MapPoints(m_landScene);
    if (!points.AreKnown() || !m_selfEntity) return;
    player->SetActive(IsHere());
    if (IsHere()) {
      MovePlayer();
      Center(m_selfEntity->Position());
    }
    markers.Make(m_landScene, points, m_isTaskAccept);
  }

  // True if the map shows the current scene. Only then can it show the player, and taps move the player.
  bool IsHere() const { return m_landScene == GameItemUtil::GetMainSceneId(); }

  Vec3 WorldPosTranslateToMapPoint(Vec3 place) const {
    return points.AreKnown() ? points.WorldPosTranslateToMapPoint(place) : Vec3(0);
  }
  Vec3 MapPointTranslateToWorldPos(Vec2 point) const { return points.MapPointTranslateToWorldPos(point); }

  void Center(Vec3 place) { map->SetLocalPosition(-WorldPosTranslateToMapPoint(place)); }
  void MovePlayer() {
    m_curPosition = m_selfEntity->Position();
    player->SetLocalPosition(WorldPosTranslateToMapPoint(m_curPosition));
    player->SetLocalEuler({0, 0, glm::degrees(m_selfEntity->Orient())});
  }

  void OnUpdate() override {
    if (!m_selfEntity) return;
    if (glm::distance(m_selfEntity->Position(), m_curPosition) > 0.5f) MovePlayer();
    if (m_autoPathState && !m_selfEntity->IsAutoMoving()) HidePath();
  }

  // A tap on the map moves the player there.
  PointerKinds Receives() const override { return {PointerKind::Click}; }
  void OnPointer(PointerKind, PointerEvent& event) override {
    if (worldmap->IsActive() || !event.under || !event.under->IsBelow(map.get()) || !event.camera) return;
    HidePath();
    const auto point = ScreenToLocal(*icon, event.position, *event.camera);
    if (!point || !m_selfEntity || !points.AreKnown() || !IsHere()) return;
    LogInfo(Format("   点击位置：  {0},{1}", {point->x, point->y}));
    const Ray down{MapPointTranslateToWorldPos(*point) + Vec3(0, 500, 0), {0, -1, 0}};
    const auto ground = SceneGround::SamplePositionByRay(m_selfEntity->Position(), down);
    if (!ground) return;
    InputManager::IsMoveByClickScreen = false;
    m_selfEntity->StartAutoMove(*ground);
    ShowPath();
  }

  // ---- the player's path

  void ShowPath() {
    constexpr float Step = 15;
    if (!IsHere() || !m_selfEntity || !m_selfEntity->IsAutoMoving()) return;
    m_autoPathState = true;
    Vec2 start = WorldPosTranslateToMapPoint(m_selfEntity->Position());
    int used = 0;
    for (Vec3 corner : m_selfEntity->AutoMovePath()) {
      const Vec2 end = WorldPosTranslateToMapPoint(corner);
      const int dots = int(std::nearbyint(glm::distance(start, end) / Step));
      for (int i = 1; i <= dots; ++i) {
        Ref<Node> dot = used < pathParent->ChildCount() ? pathParent->Child(used) : Scene::Copy(pathPoint, pathParent);
        ++used;
        dot->SetActive(true);
        dot->SetLocalScale(Vec3(1));
        dot->SetLocalPosition(Vec3(glm::mix(start, end, float(i) / float(dots)) - Vec2(0, 5), 0));
      }
      if (dots > 0) start = end;
    }
  }
  void HidePath() {
    m_autoPathState = false;
    for (auto& dot : pathParent->Children()) dot->SetActive(false);
  }

  // ---- hunting grounds

  Row<MapUICfg> RowAt(int index) const { return m_monsterDic ? m_monsterDic->Find(index + 1) : nullptr; }

  void ItemShowHandler(Ref<LoopViewPoolCell> cell, int index) {
    cell->node->SetActive(false);
    Ref<MapItemCell> item = cell.As<MapItemCell>();
    if (!item) return;
    item->Reset();
    Row<MapUICfg> row = RowAt(index);
    if (!row) return;
    cell->node->SetActive(true);
    auto& ui = item->cellmanifest;
    SetText(ui.nameText, GetLanguageText("name_" + row->MonsterID));
    SetTextColor(ui.nameText, GameItemUtil::SetNameColor(row->Color));
    SetText(ui.levelText, row->PlayerLevel);
    if (index == m_selectIndex) {
      ui.monsterTran->DoSelectDontExcute();
      m_mapUiCfg = row;
    } else {
      ui.monsterTran->DoDeselect();
    }
  }

  HANDLER(OnclickEvent);
  void OnclickEvent(int, Ref<Node> sender) {
    const int index = list->GetIndex(sender);
    if (const Row<MapUICfg> row = index < 0 ? nullptr : RowAt(index))
      sender->name == "icon" ? FlyToMonster(*row) : ChooseMonster(index, row);
    else if (sender->name == "now_show") ShowScene();
    else if (sender->name == "world_show") ShowPlaces();
    else if (sender->name == "on_hook_Button") Hunt();
    else if (sender->name == "Back") DoBack();
  }
  HANDLER(DoBack);
  void DoBack() { OnDestroyEvent(); }

  void ChooseMonster(int index, Row<MapUICfg> row) {
    m_selectIndex = index;
    m_mapUiCfg = row;
    list->Refresh();
    const auto found = GameItemUtil::FindNpcPos(row->SceneID, ParseInt(row->MonsterID));
    Center(found.empty() ? Vec3(0) : found.back().position);
    ShowHint(*row);
  }

  // Walks to the monster, in any scene. Automatic fighting starts there.
  static void GoTo(const MapUICfg& row, int hyperlink, bool fly) {
    constexpr int RUN_SMART = 10;
    if (hyperlink >= 1) CallManager("HyperlinkManager", "BeginHyperlink", {hyperlink});
    else CallManager("HyperlinkManager", "AutoHrefevent", {row.SceneID, ParseInt(row.MonsterID), RUN_SMART, fly});
  }

  static bool MayFly() {
    Ref<NetView> bag = NetObjectManager::GetView(VIEW_ID_EQUIP_BAG);
    return (bag && bag->CountViewObjectConfigID(Named::FlyingShoes) > 0) ||
        VipInfoManager::Allowed(ActionType::VIP_TYPE_TASK_TRANSMIT) > 0;
  }
  static void FlyToMonster(const MapUICfg& row) {
    if (MayFly()) GoTo(row, row.ProcessHrefevent, true);
    else GameItemUtil::ShowSystemMessageByLanguage("PanelTextTools_94");
  }
  void Hunt() {
    if (std::exchange(m_selectIndex, -1) == -1 || !m_mapUiCfg) return;
    GoTo(*m_mapUiCfg, m_mapUiCfg->Hrefevent, false);
    OnDestroyEvent();
  }

  void ShowOfflinePlace() {
    player->SetActive(false);
    Row<MapUICfg> row = RowAt(m_selectIndex);
    if (!row) return;
    Center(row->Position());
    ShowHint(*row);
  }

  // Shows what the player needs there, in green if it is enough.
  void ShowHint(const MapUICfg& row) {
    constexpr Color enough{0.122f, 0.4f, 0.278f}, missing{0.659f, 0.2f, 0.145f};
    if (row.Property1.empty()) return;
    Ref<Node> hint = GetTargetNode("branching/worldmap/NPC_hint");
    SetActive(hint, true);
    auto judge = [&](const char* label, const char* value, const std::string& needed, int has) {
      SetText({hint, value}, needed);
      for (const char* text : {label, value}) SetTextColor({hint, text}, has < ParseInt(needed) ? missing : enough);
    };
    judge("level", "minLevel", row.MinLevel, m_player->Get(prop::Level));
    judge("Def", "defValue", row.Def, TotalDefence(*m_player));
    const std::string* properties[] = {&row.Property0, &row.Property1, &row.Property2};
    for (int i = 0; i < 3; ++i) {
      const std::string line = "Property" + std::to_string(i);
      const auto parts = Split(*properties[i], ',');
      SetActive({hint, line}, !properties[i]->empty());
      if (parts.size() == 2) SetLanguageTextFormat({hint, line}, parts[0], {std::string(parts[1])});
    }
  }
  void OnEndDragHandler(Ref<Node>, Ref<Node>) { SetActive({node, "branching/worldmap/NPC_hint"}, false); }

  // ---- copies of the same map, for many players

  void ShowLines() {
    Ref<NetObject> scene = NetObjectManager::Scene();
    if (!lines) return;
    std::vector<std::string> options;
    int shown = 0;
    copies_.clear();
    for (int row = 0; row < SceneLines::Of(scene).Count(); ++row) {
      const SceneLines line = SceneLines::Of(scene)[row];
      if (line.count <= 0) continue;
      if (line.scene == scene->Get(prop::SceneID)) shown = int(options.size());
      options.push_back(GameItemUtil::GetLanguageThenFormat("MapPanel_1", {row + 1}));
      copies_.push_back(line.scene);
    }
    lines->SetSilently(0);  // first, because a shorter list of options would change the choice
    lines->options = options;
    lines->SetSilently(shown);
    lines->changed.AddOnce({this, &MapPanel::ClickDropDown});
  }
  void ClickDropDown(int option) {
    if (size_t(option) < copies_.size()) Send(SwitchLine{.line = copies_[size_t(option)]});
  }

  // ---- the map of the world

  void ShowWorld(bool shown) {
    SetActive(branching, !shown);
    SetActive(worldmap, shown);
  }
  void ShowScene() {
    ShowWorld(false);
    list->Refresh();
  }
  void ShowPlaces() {
    ShowWorld(true);
    world->ShowPlayer();
  }

  HANDLER(ChangeScene);
  void ChangeScene(int, Ref<Node> place) { world->ChangeScene(place); }

  void ShowUnlocked() {
    const bool isNew = nextSceneId >= 1;
    if (auto tab = GetTargetComponent<TriggerListener>(isNew ? "Select/world/world_show" : "Select/now/now_show"))
      tab->DoSelect();
    if (!isNew) return;
    ShowPlaces();
    world->Unlock(nextSceneId);
  }
  void OnFinish() {
    world->OnFinish();
    nextSceneId = 0;
  }

  // ---- quests of NPCs

  void OnEntityCreated(GameEventTypes, QuickVarList& args) {
    const auto [entity] = ArgumentsAs<Ref<BaseEntity>>(args);
    if (!entity || entity->Script() != "funcnpc") return;
    for (const AwaitedTasks& its : AwaitedTasks::Of(entity->netObject))
      m_isTaskAccept |= AcceptedTasks::Find(m_player, its.task)->status == 1;
  }

  // Gets the quests from the small map.
  OPERATION(ShowTaskMask);
  void ShowTaskMask() {
    if (!GetPanel("MapNavigationUIPanel")) return;
    for (auto& [npc, marker] : markers.People()) {
      PooledList question{npc};
      CallPanel("MapNavigationUIPanel", "GetNpcStatusDic", question);
      const auto [who, status, scene] = ArgumentsAs<int, int, int>(question);
      if (question->Count() == 1) markers.SetNpcStatus(npc, 99);
      else if (scene == GameItemUtil::GetMainSceneId()) markers.SetNpcStatus(npc, status);
    }
  }
};
REGISTER(MapPanel);
