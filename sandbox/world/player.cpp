#include "sandbox/world/player.h"

#include "base/text.h"
#include "sandbox/world/parts.h"
#include "sandbox/world/scene.h"
#include "sandbox/world/world.h"

namespace sandbox {

Player::Player(World& world, std::string account, std::string name, int slot, int roleKey)
    : SceneObject(world, 0), account(std::move(account)), name(std::move(name)), slot(slot), guid(FirstGuid + id) {
  for (auto& [view, capacity] : world.tables.views) views_[view] = New<View>(*this, view, capacity);
  Set({{"RGuid", guid}, {"Name", this->name}, {"RoleKey", roleKey}, {"Account", this->account}});
  auto begin = [this](const RoleRow& row) {
    Thing::Set(row.properties);
    for (auto [config, amount] : row.things) Bag().Put(config, amount);
  };
  if (auto row = world.tables.roles.find(roleKey); row != world.tables.roles.end()) begin(row->second);
  begin(world.tables.everyRole);
}

RoleInfo Player::Info() const {
  const std::string params = Format("1:{0},3:{1},4:{2},5:{3},6:{4},7:{5},10:{6}",
                                    {Int("Level"), Int("RoleKey"), Int("Body"), Int("Weapon"), Int("Wing"), Int("Faction"), Int("Head")});
  return {.RoleIndex = slot, .RoleName = name, .RoleParams = params, .RoleGuid = guid};
}

View& Player::Bag(int view) {
  auto found = views_.find(view);
  if (found == views_.end()) throw std::runtime_error("content/sandbox/views.tsv has no " + std::to_string(view));
  return *found->second;
}

// ---- to the client

void Player::Tell(const NetSender& message, bool toOthers) {
  Ref<Scene> here = scene.Get();
  if (!here) return;  // nobody knows the player yet
  Send(message);
  if (toOthers && ready_) here->Tell(message, this);
}

void Player::Send(SERVER_CUSTOM_MESSAGE_ENUM message, std::initializer_list<Variant> values) {
  Send(world.write.Custom(message, values));
}
void Player::Error(int code) { Send(world.write.ErrorCode(code)); }

void Player::SendVirtualRecord(const std::string& record, const std::vector<RecordRow>& rows) {
  const int columns = rows.empty() ? 0 : int(rows.front().size());
  auto write = [&](SERVER_CUSTOM_MESSAGE_ENUM message, int from, std::span<const RecordRow> part) {
    std::vector<Variant> values{record, from, columns};
    for (RecordRow row : part) {
      row.resize(columns, 0);
      values.insert(values.end(), row.begin(), row.end());
    }
    return world.write.Custom(message, values);
  };
  Send(SERVER_CUSTOMMSG_VIRTUAL_RECORD_CLEAR, {record});
  SendParts(std::span<const RecordRow>(rows),
            [&](int from, auto part) { return write(SERVER_CUSTOMMSG_VIRTUAL_RECORD_ADD, from, part); },
            [&](const NetSender& message) { Send(message); });
  Send(write(SERVER_CUSTOMMSG_VIRTUAL_RECORD_FINISH, int(rows.size()), {}));
}

// ---- from scene to scene

void Player::Enter(int target, std::string_view spawn) {
  const SceneRow& row = world.Row(target);
  const Place::Spot& spot = world.tables.places.at(row.place).Spawn(spawn.empty() ? row.spawn : spawn);
  const Stay stay{target, spot.at, ToOrient(spot.turn)};
  const bool toCross = row.kind == SceneRow::Cross;
  if (client && client->IsOnCross() != toCross) {
    (toCross ? cross_ : home_) = stay;
    return BeginTransfer(toCross);
  }
  Ref<Scene> there = world.SceneFor(target);
  Enter(*there, there->FreePlace(stay.at), stay.orient);
}

void Player::Enter(Scene& target, Vec3 newAt, float newOrient) {
  Ref<Scene> next = &target, left = scene.Get();
  if (left && left->row.kind != SceneRow::Instance) before_ = {left->row.id, at, orient};
  if (left) left->Leave(this);
  ready_ = false;
  at = newAt, orient = newOrient;
  next->Join(this);

  auto send = [&](const NetSender& message) { Send(message); };
  send(world.write.EnterScene(id, next->row.id, next->Properties(Owner)));
  send(world.write.AddSceneObject(Added(), Properties(Owner)));
  TellRecords(Owner, send);
  next->TellRecords(Owner, send);
  if (!std::exchange(knowsViews_, true)) for (auto& [number, view] : views_) view->Send();
}

void Player::Back() {
  Ref<Scene> here = scene.Get();
  if (here && here->row.kind == SceneRow::Cross) return BeginTransfer(false);
  if (before_.scene) Enter(*world.SceneFor(before_.scene), before_.at, before_.orient);
}

void Player::BeginTransfer(bool toCross) {
  if (toCross)
    Send(SERVER_CUSTOMMSG_CROSS_TRANSFER, {"127.0.0.1", world.crossPort, world.accounts.NewPass(account)});
  else
    Send(SERVER_CUSTOMMSG_CROSS_TRANSFER_BACK);
}

// ---- the connection

void Player::Begin(Client& newClient) {
  client = &newClient, cameAt = ++world.visits;
  const bool isOnCross = client->IsOnCross();
  if (Ref<Scene> waiting = isOnCross ? nullptr : instance_.Get()) return Enter(*waiting, at, orient);
  const Stay& stay = isOnCross ? cross_ : home_;
  if (stay.scene == 0) return Enter(world.FirstScene(isOnCross ? SceneRow::Cross : SceneRow::World));
  Enter(*world.SceneFor(stay.scene), stay.at, stay.orient);
}

void Player::Ready() {
  Ref<Scene> here = scene.Get();
  if (!here || std::exchange(ready_, true)) return;
  here->Show(*this);
}

void Player::End() {
  if (Ref<Scene> here = scene.Get()) {
    const Stay now{here->row.id, at, orient};
    const SceneRow::Kind kind = here->row.kind;
    instance_ = kind == SceneRow::Instance ? here : nullptr;
    if (kind == SceneRow::Instance) home_ = before_;
    else (kind == SceneRow::World ? home_ : cross_) = now;
    here->LoseTouch(this);
  }
  client = nullptr;
  ready_ = knowsViews_ = false;
}

}  // namespace sandbox
