/*
 * Joins the map of a scene, the list of its hunting grounds, the choice of copies and the places
 * of the world in one panel. Init binds the nodes; OnStart turns the arguments into landScene_,
 * selectIndex_ and nextSceneId_ and then fills the parts in a fixed order. The maps themselves are
 * left to WalkMap, MapMarkers and WorldMap, while the panel keeps the selection and passes on
 * taps, frames and clicks. A newly opened place runs from ShowUnlocked through the tween of the
 * world's image to OnFinish.
 */
#include "core/managers.h"
#include "entity/base/base_entity.h"
#include "net/network_manager.h"
#include "platform/text/dropdown.h"
#include "play/maps/map_markers.h"
#include "play/maps/map_widgets.h"
#include "play/maps/walk_map.h"
#include "play/maps/world_map.h"
#include "records/player_records.h"
#include "records/scenes.h"
#include "records/tasks.h"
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

  Ref<NetObject> player_ = MainPlayer();
  // nextSceneId_ holds the ID of a quest, despite its name: WorldMap::Unlock looks it up among the
  // quests that lock places. 0 means that no place has just opened.
  int landScene_ = 0, nextSceneId_ = 0;
  // Counts from 0, while RowAt looks for IDs that count from 1. -1 means that nothing is selected.
  int selectIndex_ = -1;
  WalkMap map_;
  MapMarkers markers_;
  Row<MapUICfgLoader::Rows> monsterDic_;
  Row<MapUICfg> mapUiCfg_;  // the selected hunting ground
  bool isTaskAccept_ = false;
  std::vector<int> copies_;  // the scene of each option in the choice of copies
  Ref<WorldMap> world_;

  Ref<Node> branching_, worldmap_;
  Ref<LoopVerticalScrollView> list_;
  Ref<Dropdown> lines_;

  void Init() override {
    FollowRedPoints(node);
    branching_ = GetTargetNode("branching");
    worldmap_ = GetTargetNode("worldmap");
    const Ref<Node> map = GetTargetNode("branching/worldmap/Image/map_1");
    map_ = WalkMap(map);
    markers_ = {map->Find("parent"), map->Find("info")};
    if (auto drag = map->GetAbove<MoveMap>()) drag->OnMoveMapHander = {this, &MapPanel::OnEndDragHandler};
    list_ = GetTargetComponent<LoopVerticalScrollView>("branching/VerticalScrollView");
    lines_ = GetTargetComponent<Dropdown>("branching/Dropdown");
    world_ = New<WorldMap>(
        GetTargetNode("worldmap/Image"), GetTargetComponent<Rect>("worldmap/range"), PlayerLocation, HandPoint);
    // The list stays empty until OnStart knows the scene and gives it the number of rows.
    list_->totalCount = 0;
    list_->SetHandler({this, &MapPanel::ItemShowHandler});
  }

  // The order matters. SetupMap loads the points that the markers and ShowOfflinePlace need, and
  // makes the markers that ShowTaskMask goes through. ShowLocks records the places by quest before
  // ShowUnlocked looks one up. ShowOfflinePlace comes last, because WalkMap::Show centres the map
  // on the player and would undo its work.
  void OnStart() override {
    ShowLocks(uiName);
    landScene_ = GameItemUtil::GetMainSceneId();
    // A ground's ID comes together with its scene, and ID 3 selects index 2. A single argument
    // also lands in `scene` here, but it is a quest, so it is read again as ShowNewLand.
    if (const auto wanted = Given<SeeMap>(); wanted.place) {
      landScene_ = *wanted.scene;
      selectIndex_ = *wanted.place - 1;
    } else if (wanted.scene) {
      nextSceneId_ = Given<ShowNewLand>().task;
    }
    ShowWorld(false);
    monsterDic_ = ConfigManager::Get<MapUICfgLoader>()->GetConfig(landScene_);
    if (monsterDic_) list_->Resume(monsterDic_->Count(), std::max(selectIndex_, 0));
    // Existing markers are kept, with the map under them. If the points of the scene aren't known,
    // no markers are made, and the next start sets the map up again.
    if (markers_.IsEmpty()) SetupMap();
    ShowLines();
    map_.ShowPath();
    world_->ShowLocks();
    ShowUnlocked();
    ShowTaskMask();
    if (monsterDic_ && selectIndex_ >= 0) ShowOfflinePlace();
  }

  void Register() override {
    Listen(GameEventTypes::EntityCreated, {this, &MapPanel::OnEntityCreated});
    // This is the tween that WorldMap::Unlock plays, so its end leads to OnFinish.
    if (auto tween = GetTargetComponent<SimpleTween>("worldmap/Image"))
      tween->finished.Add({this, &MapPanel::OnFinish});
  }
  void UnRegister() override {
    if (auto tween = GetTargetComponent<SimpleTween>("worldmap/Image"))
      tween->finished.RemoveLatest({this, &MapPanel::OnFinish});
  }

  // ---- the map of the scene

  void SetupMap() {
    map_.Show(landScene_);
    SetText({node, "branching/worldmap/Map_name"}, GetLanguageText("minmap_name_" + std::to_string(landScene_)));
    if (map_.Points().AreKnown()) markers_.Make(landScene_, map_.Points(), isTaskAccept_);
  }
  void OnUpdate() override { map_.Update(); }
  PointerKinds Receives() const override { return {PointerKind::Click}; }
  void OnPointer(PointerKind, PointerEvent& tap) override { map_.OnTap(tap); }

  // ---- hunting grounds

  Row<MapUICfg> RowAt(int index) const { return monsterDic_ ? monsterDic_->Find(index + 1) : nullptr; }

  void ItemShowHandler(Ref<LoopViewPoolCell> cell, int index) {
    // Hidden first, so that a cell without a row stays out of sight whichever return is taken.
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
    if (index == selectIndex_) {
      ui.monsterTran->DoSelectDontExcute();
      // A ground selected by the arguments doesn't pass through ChooseMonster, so Hunt gets its
      // row from here, once the cell is drawn.
      mapUiCfg_ = row;
    } else {
      ui.monsterTran->DoDeselect();
    }
  }

  HANDLER(OnclickEvent);
  // For a sender in the list, the icon flies to the monster and anything else selects the row. A
  // negative index, or one without a row, falls through to the panel's own buttons, which are told
  // apart by name.
  void OnclickEvent(int, Ref<Node> sender) {
    const int index = list_->GetIndex(sender);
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
    // Set before Refresh, because ItemShowHandler compares each index with it to draw the
    // selection.
    selectIndex_ = index;
    mapUiCfg_ = row;
    list_->Refresh();
    const auto found = GameItemUtil::FindNpcPos(row->SceneID, ParseInt(row->MonsterID));
    // If several positions are found, the last one counts; if none is, the map centres on the
    // origin of the scene.
    map_.Center(found.empty() ? Vec3(0) : found.back().position);
    ShowHint(*row);
  }

  // Walks to the monster, in any scene. Automatic fighting starts there.
  static void GoTo(const MapUICfg& row, int hyperlink, bool fly) {
    // A link of 1 or more takes over the whole journey, and `fly` is then not passed on.
    // FlyToMonster and Hunt hand in different links of the same row.
    constexpr int RUN_SMART = 10;
    if (hyperlink >= 1) CallManager("HyperlinkManager", "BeginHyperlink", {hyperlink});
    else CallManager("HyperlinkManager", "AutoHrefevent", {row.SceneID, ParseInt(row.MonsterID), RUN_SMART, fly});
  }

  // Either is enough: flying shoes in the bag, or the VIP right. Without a view of the bag only
  // the VIP right counts.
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
    // Reading the selection also clears it, so a second press does nothing until a ground is
    // chosen again. The row can still be missing if the selected cell was not drawn.
    if (std::exchange(selectIndex_, -1) == -1 || !mapUiCfg_) return;
    GoTo(*mapUiCfg_, mapUiCfg_->Hrefevent, false);
    OnDestroyEvent();
  }

  void ShowOfflinePlace() {
    // WalkMap::Show may have just turned this mark on, so it has to be hidden after that.
    SetActive(GetTargetNode("branching/worldmap/Image/map_1/parent/player"), false);
    Row<MapUICfg> row = RowAt(selectIndex_);
    if (!row) return;
    map_.Center(row->Position());
    ShowHint(*row);
  }

  // Shows what the player needs there, in green if it is enough.
  void ShowHint(const MapUICfg& row) {
    constexpr Color enough{0.122f, 0.4f, 0.278f}, missing{0.659f, 0.2f, 0.145f};
    if (row.Property1.empty()) return;
    Ref<Node> hint = GetTargetNode("branching/worldmap/NPC_hint");
    SetActive(hint, true);
    // Having exactly the needed value is enough: if "30" is needed, level 30 turns label and value
    // green, and level 29 turns both red.
    auto judge = [&](const char* label, const char* value, const std::string& needed, int has) {
      SetText({hint, value}, needed);
      for (const char* text : {label, value}) SetTextColor({hint, text}, has < ParseInt(needed) ? missing : enough);
    };
    judge("level", "minLevel", row.MinLevel, player_->Get(prop::Level));
    judge("Def", "defValue", row.Def, TotalDefence(*player_));
    const std::string* properties[] = {&row.Property0, &row.Property1, &row.Property2};
    for (int i = 0; i < 3; ++i) {
      const std::string line = "Property" + std::to_string(i);
      const auto parts = Split(*properties[i], ',');
      SetActive({hint, line}, !properties[i]->empty());
      // A property is a language key and its argument, so "key,5" puts 5 into the text of `key`.
      // If the split doesn't give two parts, the text of the line stays as it was.
      if (parts.size() == 2) SetLanguageTextFormat({hint, line}, parts[0], {std::string(parts[1])});
    }
  }
  // Despite its name, this runs when a drag begins, see MoveMap. The hint describes the place in
  // the middle, which the drag moves away.
  void OnEndDragHandler(Ref<Node>, Ref<Node>) { SetActive({node, "branching/worldmap/NPC_hint"}, false); }

  // ---- copies of the same map, for many players

  void ShowLines() {
    Ref<NetObject> scene = NetObjectManager::Scene();
    if (!lines_) return;
    std::vector<std::string> options;
    int shown = 0;
    copies_.clear();
    for (int row = 0; row < SceneLines::Of(scene).Count(); ++row) {
      const SceneLines line = SceneLines::Of(scene)[row];
      // Skipped rows make options and rows differ, so `shown` and copies_ count options. With
      // counts 4, 0 and 2, the options are numbered 1 and 3 for the player, and the option at
      // index 1 leads to the scene of the third row.
      if (line.count <= 0) continue;
      if (line.scene == scene->Get(prop::SceneID)) shown = int(options.size());
      options.push_back(GameItemUtil::GetLanguageThenFormat("MapPanel_1", {row + 1}));
      copies_.push_back(line.scene);
    }
    lines_->SetSilently(0);  // first, because a shorter list of options would change the choice
    lines_->options = options;
    lines_->SetSilently(shown);
    lines_->changed.AddOnce({this, &MapPanel::ClickDropDown});
  }
  void ClickDropDown(int option) {
    // The cast turns a negative option into a huge number, so one comparison rejects both ends.
    if (size_t(option) < copies_.size()) Send(SwitchLine{.line = copies_[size_t(option)]});
  }

  // ---- the map of the world

  void ShowWorld(bool shown) {
    SetActive(branching_, !shown);
    SetActive(worldmap_, shown);
  }
  void ShowScene() {
    ShowWorld(false);
    list_->Refresh();
  }
  void ShowPlaces() {
    ShowWorld(true);
    world_->ShowPlayer();
  }

  HANDLER(ChangeScene);
  void ChangeScene(int, Ref<Node> place) { world_->ChangeScene(place); }

  // Without a new place, only the tab of the current scene is selected. Otherwise the second page
  // is shown before Unlock starts to move its image.
  void ShowUnlocked() {
    const bool isNew = nextSceneId_ >= 1;
    if (auto tab = GetTargetComponent<TriggerListener>(isNew ? "Select/world/world_show" : "Select/now/now_show"))
      tab->DoSelect();
    if (!isNew) return;
    ShowPlaces();
    world_->Unlock(nextSceneId_);
  }
  void OnFinish() {
    world_->OnFinish();
    nextSceneId_ = 0;
  }

  // ---- quests of NPCs

  void OnEntityCreated(GameEventTypes, QuickVarList& args) {
    const auto [entity] = ArgumentsAs<Ref<BaseEntity>>(args);
    if (!entity || entity->Script() != "funcnpc") return;
    // One done quest is enough, and the flag is not cleared again here. SetupMap hands it on when
    // it makes the markers.
    for (const AwaitedTasks& its : AwaitedTasks::Of(entity->netObject))
      isTaskAccept_ |= AcceptedTasks::Find(player_, its.task)->status == 1;
  }

  // Gets the quests from the small map.
  OPERATION(ShowTaskMask);
  void ShowTaskMask() {
    if (!GetPanel("MapNavigationUIPanel")) return;
    for (auto& [npc, marker] : markers_.People()) {
      // The list carries the question and the answer: it goes in with the NPC alone, and status
      // and scene are read from it afterwards. A single entry means that no answer was added. A
      // quest of another scene leaves the marker unchanged.
      PooledList question{npc};
      CallPanel("MapNavigationUIPanel", "GetNpcStatusDic", question);
      const auto [who, status, scene] = ArgumentsAs<int, int, int>(question);
      if (question->Count() == 1) markers_.SetNpcStatus(npc, 99);
      else if (scene == GameItemUtil::GetMainSceneId()) markers_.SetNpcStatus(npc, status);
    }
  }
};
REGISTER(MapPanel);
