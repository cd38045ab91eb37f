// Where fishers find each other: the rooms of this place, and a new one.
#include "entity/players/player_entity.h"
#include "entity/registry/entity_manager.h"
#include "net/network_manager.h"
#include "platform/text/input_field.h"
#include "records/fishing.h"
#include "records/moving.h"
#include "records/tasks.h"
#include "ui/lists/chosen_rows.h"
#include "ui/panel.h"

struct FishingListCellManifest {
  WIDGET(Text, ranking_Value);
  WIDGET(Text, name);
  WIDGET(Text, roleName);
  WIDGET(Text, quantity);
  WIDGET(Text, grade);   // whether one needs a word to come in
  WIDGET(Rect, bg_tra);  // behind each second row
};
class FishingListCell : public CellOf<FishingListCellManifest> {};
REGISTER(FishingListCell);

// The frame of the lobby: it opens with the list, and ends it.
class FishingSelectPanel : public UIBase {
  void OnStart() override { OpenPanel("FishingListPanel"); }
  void OnClose() override { DestroyPanel("FishingListPanel"); }
  void Destroy() override { DestroyPanel("FishingListPanel"); }
};
REGISTER(FishingSelectPanel);

struct FishingListPanelManifest {
  WIDGET(LoopVerticalScrollView, scrollTeam, FishingListCell);
  WIDGET(InputField, inputRoleName);  // of a room that he looks for
  WIDGET(Rect, word);                 // to enter the chosen one,
  WIDGET(InputField, inputPassName);  // in it
};

// The rooms. Who gets into one, by his own wish or because its leader has let him in, goes to the water.
class FishingListPanel : public UIBase {
  HANDLER(OnClickCell);
  HANDLER(OnClicFindFaction);
  HANDLER(OnClickCreate);
  HANDLER(OnClickEntry);
  HANDLER(OnClickRandomEntry);

  struct Room {
    int64_t leader;
    FishingRooms row;
  };
  FishingListPanelManifest ui;
  ChosenRows<Room, &Room::leader> rooms;  // chosen by his leader: others come and go meanwhile
  int64_t wanted_ = 0, selected_ = 0;     // the only one that is shown, and the one that he has tapped; 0: none

  void Init() override {
    ReadManifest(ui);
    rooms.Use(ui.scrollTeam, {this, &FishingListPanel::ShowRoom});
  }
  void OnStart() override {
    wanted_ = selected_ = 0;
    SetActive(ui.word, false);
    rooms.Open(Rooms());
  }
  void Register() override {
    Listen<FishingRooms>(NetObjectManager::Scene(), {this, &FishingListPanel::OnRoomsChanged});
  }
  void OnCloseEvent() override { ClosePanel("FishingSelectPanel"); }  // and this one with it

  std::vector<Room> Rooms() const {
    std::vector<Room> found;
    for (const FishingRooms& room : FishingRooms::Of(NetObjectManager::Scene()))
      if (wanted_ == 0 || room.Leader() == wanted_) found.push_back({room.Leader(), room});
    return found;
  }
  void OnRoomsChanged() {
    const int64_t own = MainPlayer()->Get(prop::RGuid);
    for (const FishingRooms& room : FishingRooms::Of(NetObjectManager::Scene()))
      if (room.Has(own))
        return GoToRoom(size_t(room.Leader() + (std::ranges::find(room.member, own) - room.member.begin())));
    if (!FishingRooms::Find(NetObjectManager::Scene(), wanted_)) wanted_ = 0;  // it has been closed: all others again
    rooms.Show(Rooms());
    ForgetHidden();
  }
  void ForgetHidden() {  // nobody enters a room that he doesn't see
    if (rooms.IndexOf(selected_) >= 0) return;
    selected_ = 0;
    SetActive(ui.word, false);
  }
  void ShowRoom(Ref<LoopViewPoolCell> cell, const Room& room) {
    auto& widgets = cell.As<FishingListCell>()->ui;
    const int index = rooms.IndexOf(room.leader);
    Ref<NetObject> leader = NetObjectManager::GetSceneObjectByRGuid(room.leader);
    SetActive(widgets.bg_tra, index % 2 == 1);
    SetText(widgets.ranking_Value, index + 1);
    SetText(widgets.name, PlainText(room.row.name));
    SetText(widgets.roleName, leader ? PlainText(leader->Get(prop::Name)) : "");
    SetTextFormat(widgets.quantity, "{0}/{1}", {room.row.Count(), int(room.row.member.size())});
    SetText(widgets.grade, GetLanguageText(room.row.lock.empty() ? "fish_condition_116" : "fish_condition_115"));
    if (Ref<Node> mark = cell->node->FindBelow("chosen")) mark->SetActive(room.leader == selected_);
  }

  void OnClickCell(int, Ref<Node> cell) {
    const Room* room = rooms.At(cell);
    if (!room) return;
    selected_ = room->leader;
    SetActive(ui.word, !room->row.lock.empty());
    rooms.Show();
  }
  void OnClicFindFaction() {
    const std::string name = ui.inputRoleName->text;
    if (name.empty()) wanted_ = 0;
    else if (auto room = FishingRooms::Find(NetObjectManager::Scene(), &FishingRooms::name, name))
      wanted_ = room->Leader();
    rooms.Open(Rooms());
    ForgetHidden();
  }
  void OnClickCreate() { OpenPanel("FishingRoomPanel"); }
  void OnClickEntry() {
    if (selected_ == 0) return GameItemUtil::ShowSystemMessageByLanguage("FactionNotice_22");
    Send(EnterFishingRoom{.leader = selected_, .word = ui.inputPassName->text});
  }
  void OnClickRandomEntry() { Send(EnterAnyFishingRoom{}); }

  static bool IsTaken(const Ref<BaseEntity>& place) {  // somebody sits there
    constexpr float near = 2;
    return std::ranges::any_of(EntityManager::Entities(), [&](auto& entry) {
      const Ref<BaseEntity>& who = entry.second;
      return who && who->IsPlayer() && !who->IsMainPlayer() && glm::distance(who->Position(), place->Position()) < near;
    });
  }
  void GoToRoom(size_t seat) {  // each of a room has another one
    constexpr int GoodPlace = 3003025;
    auto places = EntityManager::FindEntitiesByConfigID(GoodPlace);
    Ref<PlayerEntity> player = EntityManager::MainPlayer();
    if (places.empty()) LogError("nobody shows a good place to fish here");
    if (!std::ranges::all_of(places, IsTaken)) std::erase_if(places, IsTaken);
    if (player && !places.empty())
      player->StartAutoMove(places[seat % places.size()]->Position(), {player.get(), [](Ref<BaseEntity>, bool arrived) {
        if (arrived) Send(TakePose{.pose = TakePose::Fishes});
      }});
    OpenPanel("FishingPanel");
    Close();
  }
};
REGISTER(FishingListPanel);

struct FishingRoomPanelManifest {
  WIDGET(InputField, inputRoleName);
  WIDGET(InputField, inputPasswordName);
};

// A new room: its name, and the word to enter it, which is a number or none.
class FishingRoomPanel : public UIBase {
  HANDLER(OnClickCreate);
  FishingRoomPanelManifest ui;
  void Init() override { ReadManifest(ui); }
  void OnClickCreate() {
    const std::string name = ui.inputRoleName->text, word = ui.inputPasswordName->text;
    if (!Trim(word).empty() && !ToNumber<int>(Trim(word)))
      return GameItemUtil::ShowSystemMessageByLanguage("fish_word_is_number");
    Send(CreateFishingRoom{.name = name, .word = word});
    Close();
  }
};
REGISTER(FishingRoomPanel);
