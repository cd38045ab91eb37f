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
#include "play/state/scene_data_manager.h"
#include "records/player_records.h"
#include "records/scenes.h"
#include "records/tasks.h"
#include "scenes/scene_ground.h"
#include "services/vip.h"
#include "tables/event_rules.h"
#include "tables/maps.h"
#include "tables/named.h"
#include "tables/npcs.h"
#include "ui/buttons/locked_functions.h"
#include "ui/lists/loop_scroll_view.h"
#include "ui/openings/world.h"
#include "ui/panel.h"
#include "ui/red_points/red_points.h"

// The map of a scene: a tap on it leads the player there, if it is the one he is in. Beside it, the places to hunt at
// and what one needs for them. A second page shows all scenes, see WorldMap.
//
// Arguments: none for the scene the player is in; a task that has just opened a place of the world; or a scene
// and the id of the place to hunt at there.

class MapPanel : public UIBase, public PointerReceiver {
  FIELD(Ref<Node>, PlayerLocation);  // nodes of the second page: his portrait, and a hand that points at news
  FIELD(Ref<Node>, HandPoint);

  Ref<NetObject> m_player = MainPlayer();
  Ref<PlayerEntity> m_selfEntity = EntityManager::MainPlayer();
  int m_landScene = 0, nextSceneId = 0;
  int m_selectIndex = -1;
  MapPoints points;
  MapMarkers markers;
  Row<MapUICfgLoader::Rows> m_monsterDic;
  std::map<const Node*, Row<MapUICfg>> m_goDic;  // what the buttons of the list stand for
  Row<MapUICfg> m_mapUiCfg;                       // the chosen one
  bool m_isTaskAccept = false;
  bool m_autoPathState = false;  // the player's way is drawn
  Vec3 m_curPosition{0};
  float scale = 0;                // of the picture
  std::vector<int> m_mapLineDic;  // scenes, by the options of the choice
  Ref<WorldMap> world;

  Ref<Node> branching, worldmap, map, icon, player, pathParent, pathPoint;
  Ref<LoopVerticalScrollView> list;
  Ref<Dropdown> lines;
  Ref<TriggerListener> hunt;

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
    hunt = GetTargetComponent<TriggerListener>("branching/on_hook_Button");
    world = New<WorldMap>(
        GetTargetNode("worldmap/Image"), GetTargetComponent<Rect>("worldmap/range"), PlayerLocation, HandPoint);
    list->totalCount = 0;
    list->SetHandler({this, &MapPanel::ItemShowHandler});
  }

  void OnStart() override {
    ShowLocks(uiName);
    m_landScene = NetObjectManager::Scene()->ConfigID();
    if (const auto wanted = Given<SeeMap>(); wanted.place) {
      m_landScene = *wanted.scene;
      m_selectIndex = *wanted.place - 1;
    } else if (wanted.scene) {
      nextSceneId = Given<ShowNewLand>().task;
    }
    if (!IsHere()) SetCaption({node, "Tabs/now_show"}, GetLanguageText("map_there"));
    ShowWorld(false);
    m_monsterDic = ConfigManager::Get<MapUICfgLoader>()->GetConfig(m_landScene);
    if (m_monsterDic) list->Resume(m_monsterDic->Count(), std::max(m_selectIndex, 0));
    ShowHuntButton();
    if (auto drag = map->GetAbove<MoveMap>()) drag->OnMoveMapHander = {this, &MapPanel::OnEndDragHandler};
    scale = 0;
    FitIntoFrame();
    ShowLines();
    world->ShowLocks();
    ShowUnlocked();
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
    SetText({node, "branching/worldmap/Map_name"}, NameOfLand(m_landScene, IsHere() ? GameItemUtil::GetSceneId() : 0));
    points = MapPoints(m_landScene, scale);
    markers.Clear();
    if (!points.AreKnown() || !m_selfEntity) return;
    player->SetActive(IsHere());
    if (IsHere()) MovePlayer();
    markers.Make(m_landScene, points, m_isTaskAccept);
  }

  bool IsHere() const { return m_landScene == NetObjectManager::Scene()->ConfigID(); }
  Vec3 OnMap(Vec3 place) const { return points.WorldPosTranslateToMapPoint(place); }

  // All of the picture is seen, with the ways out at its edges. The frame gets its size once the panel is laid out, and
  // another one with the window.
  void FitIntoFrame() {
    const Vec2 frame = map->Parent()->GetRect()->Size();
    const float now = std::max(0.0f, std::min(frame.x, frame.y) / MapPoints::Side);
    if (now == std::exchange(scale, now) || now <= 0) return;
    icon->GetRect()->SetSize(Vec2(MapPoints::Side * now));
    SetupMap();
    ShowTaskMask();
    ShowPath();
  }
  void MovePlayer() {
    m_curPosition = m_selfEntity->Position();
    player->SetLocalPosition(OnMap(m_curPosition));
    player->SetLocalEuler({0, 0, glm::degrees(m_selfEntity->Orient())});
  }

  void OnUpdate() override {
    FitIntoFrame();
    const Vec2 frame = map->Parent()->GetRect()->Size();
    markers.PlaceNames({-frame.x / 2, -frame.y / 2, frame.x, frame.y}, player);
    if (!m_selfEntity || !IsHere()) return;
    if (glm::distance(m_selfEntity->Position(), m_curPosition) > 0.5f) MovePlayer();
    if (m_autoPathState && !m_selfEntity->IsAutoMoving()) HidePath();
  }

  // A tap leads the player there.
  PointerKinds Receives() const override { return {PointerKind::Click}; }
  void OnPointer(PointerKind, PointerEvent& event) override {
    if (!IsHere() || !event.under || !event.under->IsBelow(map.get()) || !event.camera) return;
    HidePath();
    const auto tapped = ScreenToLocal(*icon, event.position, *event.camera);
    if (!tapped || !m_selfEntity || !points.AreKnown()) return;
    LogInfo(Format("   点击位置：  {0},{1}", {tapped->x, tapped->y}));
    if (const int person = PersonAt(*tapped)) return TalkTo(person);
    const Vec2 point = markers.MarkNamedAt(*tapped);
    if (const int person = PersonAt(point)) return TalkTo(person);
    const Ray down{points.MapPointTranslateToWorldPos(point) + Vec3(0, 500, 0), {0, -1, 0}};
    const auto ground = SceneGround::SamplePositionByRay(m_selfEntity->Position(), down);
    if (!ground) return;
    InputManager::IsMoveByClickScreen = false;
    m_selfEntity->StartAutoMove(*ground);
    ShowPath();
  }

  // On somebody's mark: up to him, and into the talk.
  int PersonAt(Vec2 point) const {
    constexpr float Finger = 24;
    int nearest = 0;
    float least = Finger;
    for (auto& [npc, marker] : markers.People())
      if (const float distance = glm::distance(Vec2(marker->LocalPosition()), point); distance < least) {
        nearest = npc;
        least = distance;
      }
    return nearest;
  }
  void TalkTo(int person) {
    constexpr int OPEN_PANEL = 3;
    CallManager("HyperlinkManager", "AutoHrefevent", {m_landScene, person, OPEN_PANEL, false});
    OnDestroyEvent();
  }

  // ---- the way that the player is led

  void ShowPath() {
    constexpr float Step = 15;
    if (!IsHere() || !m_selfEntity || !m_selfEntity->IsAutoMoving() || !points.AreKnown()) return;
    m_autoPathState = true;
    Vec2 start = OnMap(m_selfEntity->Position());
    int used = 0;
    for (Vec3 corner : m_selfEntity->AutoMovePath()) {
      const Vec2 end = OnMap(corner);
      const int dots = int(std::nearbyint(glm::distance(start, end) / Step));
      for (int i = 1; i <= dots; ++i) {
        Ref<Node> dot = used < pathParent->ChildCount() ? pathParent->Child(used) : Scene::Copy(pathPoint, pathParent);
        ++used;
        dot->SetActive(true);
        dot->SetLocalPosition(Vec3(glm::mix(start, end, float(i) / float(dots)) - Vec2(0, 5), 0));
      }
      if (dots > 0) start = end;
    }
  }
  void HidePath() {
    m_autoPathState = false;
    for (auto& dot : pathParent->Children()) dot->SetActive(false);
  }

  // ---- places to hunt at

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
    ui.monsterTran->AddEventListener(PointerKind::Click, {this, &MapPanel::ChooseMonster});
    if (auto fly = GetComponentInChildren<TriggerListener>(ui.monsterTran->node, "icon"))
      fly->AddEventListener(PointerKind::Click, {this, &MapPanel::FlyToMonster});
    if (index == m_selectIndex) {
      ui.monsterTran->DoSelectDontExcute();
      m_mapUiCfg = row;
    } else ui.monsterTran->DoDeselect();
    m_goDic[ui.monsterTran->node] = row;
  }

  void ChooseMonster(int, Ref<Node> button) {
    m_mapUiCfg = m_goDic[button.get()];
    m_selectIndex = list->GetIndex(button);
    ShowHuntButton();
    list->Refresh();
    const auto found = GameItemUtil::FindNpcPos(m_mapUiCfg->SceneID, ParseInt(m_mapUiCfg->MonsterID));
    ShowHint(*m_mapUiCfg, found.empty() ? m_mapUiCfg->Position() : found.back().position);
  }

  // To the monster, wherever it lives; the player then fights by himself.
  void GoTo(const MapUICfg& row, int hyperlink, bool fly) {
    constexpr int RUN_SMART = 10;
    const int monster = ParseInt(row.MonsterID);
    if (hyperlink >= 1) {
      CallManager("HyperlinkManager", "BeginHyperlink", {hyperlink});
      return;
    }
    if (CallManager("HyperlinkManager", "AutoHrefevent", {row.SceneID, monster, RUN_SMART, fly})) return;
    const bool isHere = row.SceneID == NetObjectManager::Scene()->ConfigID();
    if (isHere) return SceneDataManager::SetNextStageAutoMoveTarget(row.Position(), monster, true, row.SceneID);
    SceneDataManager::SetNextStageAutoMoveTarget(row.Position(), monster, false, row.SceneID);
    NetworkManager::SendSwitchScene(row.SceneID);
  }

  bool MayFly() {
    Ref<NetView> bag = NetObjectManager::GetView(VIEW_ID_EQUIP_BAG);
    return (bag && bag->CountViewObjectConfigID(Named::FlyingShoes) > 0) ||
        VipInfoManager::Allowed(ActionType::VIP_TYPE_TASK_TRANSMIT) > 0;
  }
  void FlyToMonster(int, Ref<Node> button) {
    Row<MapUICfg> row = m_goDic[button->Parent().get()];
    if (!MayFly()) return GameItemUtil::ShowSystemMessageByLanguage("PanelTextTools_94");
    GoTo(*row, row->ProcessHrefevent, true);
    OnDestroyEvent();  // he is among them at once, and doesn't fight behind a map
  }

  void ShowHuntButton() {
    if (hunt) hunt->interactable = m_selectIndex >= 0;
    SetActive(hunt, bool(m_monsterDic));
    SetActive({branching, "choose"}, m_monsterDic && m_selectIndex < 0);
  }
  HANDLER(on_hook_Button);
  void on_hook_Button() {
    if (std::exchange(m_selectIndex, -1) == -1 || !m_mapUiCfg) return;
    GoTo(*m_mapUiCfg, m_mapUiCfg->Hrefevent, false);
    OnDestroyEvent();
  }

  void ShowOfflinePlace() {
    Row<MapUICfg> row = RowAt(m_selectIndex);
    if (!row) return;
    ShowHint(*row, row->Position());
  }

  // In the half of the map in which the chosen place doesn't lie.
  void PutAside(Rect& card, Vec3 chosen) {
    constexpr float edge = 24;
    const bool isLow = OnMap(chosen).y < 0;
    card.SetAnchors({0, isLow}, {0, isLow});
    card.SetPivot({0, isLow});
    card.SetAnchoredPosition({edge, isLow ? -edge : edge});
  }

  // What one needs there: green when it is enough.
  void ShowHint(const MapUICfg& row, Vec3 place) {
    constexpr Color enough{0.122f, 0.4f, 0.278f}, missing{0.659f, 0.2f, 0.145f};
    if (row.Property1.empty()) return;
    Ref<Node> hint = GetTargetNode("branching/worldmap/NPC_hint");
    SetActive(hint, true);
    PutAside(*hint->GetRect(), place);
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

  // ---- lines: the same scene several times, for many players

  void ShowLines() {
    Ref<NetObject> scene = NetObjectManager::Scene();
    if (!lines) return;
    std::vector<std::string> options;
    int shown = 0;
    m_mapLineDic.clear();
    for (int row = 0; row < SceneLines::Of(scene).Count(); ++row) {
      const SceneLines line = SceneLines::Of(scene)[row];
      if (line.count <= 0) continue;
      if (line.scene == scene->Get(prop::SceneID)) shown = int(options.size());
      options.push_back(GameItemUtil::GetLanguageThenFormat("MapPanel_1", {row + 1}));
      m_mapLineDic.push_back(line.scene);
    }
    SetActive(lines, !options.empty());
    lines->options = options;
    lines->SetSilently(shown);
  }
  HANDLER(ClickDropDown);
  void ClickDropDown(int option) {
    if (size_t(option) < m_mapLineDic.size()) Send(SwitchLine{.line = m_mapLineDic[size_t(option)]});
  }

  // ---- the world

  void ShowWorld(bool shown) {
    SetActive(branching, !shown);
    SetActive(worldmap, shown);
  }

  HANDLER(now_show);
  HANDLER(world_show);
  HANDLER(ChangeScene);
  void now_show() {
    ShowWorld(false);
    list->Refresh();
  }
  void world_show() {
    ShowWorld(true);
    world->ShowPlayer();
  }
  void ChangeScene(int, Ref<Node> place) { world->ChangeScene(place); }

  void ShowUnlocked() {
    const bool isNew = nextSceneId >= 1;
    if (auto tab = GetTargetComponent<TriggerListener>(isNew ? "Tabs/world_show" : "Tabs/now_show")) tab->DoSelect();
    if (!isNew) return;
    world_show();
    world->Unlock(nextSceneId);
  }
  void OnFinish() {
    world->OnFinish();
    nextSceneId = 0;
  }

  // ---- tasks

  void OnEntityCreated(GameEventTypes, QuickVarList& args) {
    const auto [entity] = ArgumentsAs<Ref<BaseEntity>>(args);
    if (!entity || entity->Script() != "funcnpc") return;
    for (const AwaitedTasks& its : AwaitedTasks::Of(entity->netObject))
      m_isTaskAccept |= AcceptedTasks::Find(m_player, its.task)->status == 1;
  }

  // The small map knows of the tasks.
  OPERATION(ShowTaskMask);
  void ShowTaskMask() {
    if (!GetPanel("MapNavigationUIPanel")) return;
    for (auto& [npc, marker] : markers.People()) {
      PooledList question{npc};
      CallPanel("MapNavigationUIPanel", "GetNpcStatus", question);
      const auto [who, status, scene] = ArgumentsAs<int, int, int>(question);
      if (question->Count() == 1) markers.SetNpcStatus(npc, 99);
      else if (scene == NetObjectManager::Scene()->ConfigID()) markers.SetNpcStatus(npc, status);
    }
  }
};
REGISTER(MapPanel);
