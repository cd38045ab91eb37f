// The fishing lobby: lists the rooms of this place, and makes new ones.
#include "entity/players/player_entity.h"
#include "entity/registry/entity_manager.h"
#include "net/network_manager.h"
#include "platform/device/random.h"
#include "platform/text/input_field.h"
#include "records/fishing.h"
#include "records/moving.h"
#include "ui/lists/loop_scroll_view.h"
#include "ui/panel.h"
#include "ui/widgets/node_looks.h"

struct FishingListCellManifest {
  WIDGET(Text, ranking_Value);
  WIDGET(Text, name);
  WIDGET(Text, roleName);
  WIDGET(Text, quantity);
  WIDGET(Text, grade);   // tells whether the room needs a password
  WIDGET(Rect, bg_tra);  // the background of every second row
};
class FishingListCell : public CellOf<FishingListCellManifest> {  // named after its index
  void Reset() override {
    SetActive(ui.bg_tra, false);
    LoopViewPoolCell::Reset();
  }
};
REGISTER(FishingListCell);

// The window of the lobby. It opens the list, and closes with it.
class FishingSelectPanel : public UIBase {
  void OnStart() override { OpenPanel("FishingListPanel"); }
  void OnCloseEvent() override {
    UIBase::OnCloseEvent();
    DestroyPanel("FishingListPanel");
  }
};
REGISTER(FishingSelectPanel);

struct FishingListPanelManifest {
  WIDGET(LoopVerticalScrollView, scrollTeam, FishingListCell);
  WIDGET(InputField, inputRoleName);  // the name of a room to search for
  WIDGET(Rect, inputPassName);        // the password for the selected room, if it needs one
};

// The list of rooms. A player who joins a room walks to the water.
class FishingListPanel : public UIBase {
  HANDLER(OnClickCell);
  HANDLER(OnClicFindFaction);
  HANDLER(OnClickCreate);
  HANDLER(OnClickEntry);
  HANDLER(OnClickRandomEntry);
  using Changes = NetObjectRecordChangeTypes;

  FishingListPanelManifest ui;
  Ref<NetObject> scene_;
  std::vector<FishingRooms> fishingRoomList_;
  bool isSearched_ = false;  // the list shows only the result of a search
  int64_t chosen_ = 0;       // the leader of the selected room
  int64_t own_ = 0;  // the player's ID

  void Init() override {
    ReadManifest(ui);
    scene_ = NetObjectManager::Scene();
    own_ = MainPlayer()->Get(prop::RGuid);
    ui.scrollTeam->SetHandler({this, &FishingListPanel::ShowRoom});
  }
  void OnStart() override {
    chosen_ = 0;
    SetActive(ui.inputPassName, false);
    LoadRooms();
  }
  void Register() override { Listen<FishingRooms>(scene_, {this, &FishingListPanel::OnRoomChange}); }
  void OnCloseEvent() override {  // closes the window, which closes this panel, too
    if (Ref<UIBase> frame = PanelManager::GetPanel("FishingSelectPanel")) frame->Close();
    else UIBase::OnCloseEvent();
  }

  void LoadRooms() {
    isSearched_ = false;
    fishingRoomList_.clear();
    for (const FishingRooms& room : FishingRooms::Of(scene_)) fishingRoomList_.push_back(room);
    ui.scrollTeam->Resume(int(fishingRoomList_.size()));
  }
  void ShowRoom(Ref<LoopViewPoolCell> cell, int index) {
    auto& widgets = cell.As<FishingListCell>()->ui;
    const FishingRooms& room = fishingRoomList_[size_t(index)];
    cell->node->name = std::to_string(index);
    SetSelected(Ref<Node>(cell->node), room.Leader() == chosen_);
    SetActive(widgets.bg_tra, index % 2 == 1);
    SetText(widgets.ranking_Value, index + 1);
    SetText(widgets.name, PlainText(room.name));
    if (Ref<NetObject> leader = NetObjectManager::GetSceneObjectByRGuid(room.Leader()))
      SetText(widgets.roleName, PlainText(leader->Get(prop::Name)));
    SetTextFormat(widgets.quantity, "{0}/{1}", {room.Count(), int(room.member.size())});
    SetText(widgets.grade, GetLanguageText(room.lock.empty() ? "fish_condition_116" : "fish_condition_115"));
  }

  void OnClickCell(int, Ref<Node> cell) {
    const int index = KeyOf(cell);
    if (index < 0 || index >= int(fishingRoomList_.size())) return;
    const FishingRooms& room = fishingRoomList_[size_t(index)];
    chosen_ = room.Leader();
    ui.scrollTeam->Refresh();
    SetActive(ui.inputPassName, !room.lock.empty());
  }
  void OnClicFindFaction() {
    const std::string& name = ui.inputRoleName->text;
    if (name.empty()) return LoadRooms();
    const auto found = std::ranges::find(fishingRoomList_, name, &FishingRooms::name);
    if (found == fishingRoomList_.end()) return;
    fishingRoomList_ = {FishingRooms(*found)};
    isSearched_ = true;
    ui.scrollTeam->Resume(1);
  }
  void OnClickCreate() { OpenPanel("FishingRoomPanel"); }
  void OnClickEntry() {
    if (std::ranges::count(fishingRoomList_, chosen_, &FishingRooms::Leader) == 0)
      return GameItemUtil::ShowSystemMessageByLanguage("FactionNotice_22");
    const WidgetOf<InputField> word{Ref<Node>(ui.inputPassName->node)};
    Send(EnterFishingRoom{.leader = chosen_, .word = word->text});
  }
  void OnClickRandomEntry() { Send(EnterAnyFishingRoom{}); }

  // ---- rooms that appear, change and disappear

  void OnRoomChange(Ref<NetObject>, const std::string&, Changes change, int row, int, const Variant&) {
    if (change == Changes::Clear || change == Changes::ClientRefresh) return;
    if (change != Changes::RemoveRow) {
      const FishingRooms room = FishingRooms::Of(scene_)[row];
      const auto place = std::ranges::find(room.member, own_);
      const bool isLeader = place == room.member.begin(), isThere = place != room.member.end();
      if (change == Changes::AddRow ? isLeader : isThere && !isLeader) return GoToRoom();
    }
    if (isSearched_) return FollowSearched();
    if (change == Changes::AddRow) {
      fishingRoomList_.push_back(FishingRooms::Of(scene_)[row]);
      ui.scrollTeam->Add(int(fishingRoomList_.size()) - 1);
    } else if (row < 0 || row >= int(fishingRoomList_.size())) {
      return;
    } else if (change == Changes::SetValue) {
      FishingRooms& room = fishingRoomList_[size_t(row)];
      const int64_t before = room.Leader();
      room = FishingRooms::Of(scene_)[row];
      if (chosen_ == before) chosen_ = room.Leader();  // the room has a new leader
      ui.scrollTeam->Change(row);
    } else {
      fishingRoomList_.erase(fishingRoomList_.begin() + row);
      ui.scrollTeam->Remove(row);
      ui.scrollTeam->Refresh();  // the other rooms have moved up
    }
  }
  void FollowSearched() {  // until the room disappears
    if (const auto room = FishingRooms::Find(scene_, fishingRoomList_[0].Leader())) {
      fishingRoomList_[0] = *room;
      return ui.scrollTeam->Change(0);
    }
    LoadRooms();
  }

  void GoToRoom() {
    constexpr int GoodPlace = 3003025;
    const auto places = EntityManager::FindEntitiesByConfigID(GoodPlace);
    Ref<PlayerEntity> player = EntityManager::MainPlayer();
    if (places.empty()) LogError("nobody shows a good place to fish here");
    else if (player)
      player->StartAutoMove(places[size_t(Random::Game().Int(0, int(places.size())))]->Position(),
          {player.get(), [](Ref<BaseEntity>, bool arrived) {
        if (arrived) Send(TakePose{.pose = TakePose::Fishes});
      }});
    if (Ref<UIBase> frame = PanelManager::GetPanel("FishingSelectPanel")) frame->Close();
    OpenPanel("FishingPanel");
  }
};
REGISTER(FishingListPanel);

struct FishingRoomPanelManifest {
  WIDGET(InputField, inputRoleName);
  WIDGET(InputField, inputPasswordName);
};

// Makes a new room with a name and a password, which is a number or empty.
class FishingRoomPanel : public UIBase {
  HANDLER(OnClickCreate);
  FishingRoomPanelManifest ui;
  void Init() override { ReadManifest(ui); }
  void OnClickCreate() {
    const std::string name = ui.inputRoleName->text, word = ui.inputPasswordName->text;
    if (!word.empty() && !ToNumber<int>(word)) return;
    Send(CreateFishingRoom{.name = name, .word = word});
    Close();
  }
};
REGISTER(FishingRoomPanel);
