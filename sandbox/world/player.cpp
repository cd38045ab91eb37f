#include "sandbox/world/player.h"

#include <numeric>

#include "base/text.h"
#include "net/server_talk.h"
#include "records/notices.h"
#include "sandbox/world/callings.h"
#include "sandbox/world/deal.h"
#include "sandbox/world/seen_on.h"
#include "sandbox/world/moments.h"
#include "sandbox/world/long_lists.h"
#include "sandbox/world/scene.h"
#include "sandbox/world/world.h"
#include "tables/homes.h"

namespace sandbox {

// Returns what all roles begin with, and what this kind of role adds.
static std::vector<const RoleRow*> Beginnings(const Tables& tables, int roleKey) {
  auto row = tables.roles.find(roleKey);
  return row == tables.roles.end() ? std::vector{&tables.everyRole} : std::vector{&row->second, &tables.everyRole};
}

Player::Player(World& world, std::string account, std::string name, int slot, int64_t guid, int roleKey)
    : SceneObject(world, 0),
      account(std::move(account)),
      name(std::move(name)),
      slot(slot),
      guid(guid),
      day(world.day) {
  for (auto& [view, capacity] : world.tables.views) views_[view] = New<View>(*this, view, capacity);
  Set({{"RGuid", guid}, {"Name", this->name}, {"RoleKey", roleKey}, {"Account", this->account}});
  for (const RoleRow* row : Beginnings(world.tables, roleKey)) {
    ServerObject::Set(row->properties);
    if (row->heads.empty()) continue;  // a role without a chosen head gets one by its name
    const int letters = std::accumulate(
        this->name.begin(), this->name.end(), 0, [](int sum, unsigned char letter) { return sum + letter; });
    ServerObject::Set(prop::Head, row->heads[size_t(letters) % row->heads.size()]);
  }
}

void Player::GiveFirstThings() {
  for (const RoleRow* row : Beginnings(world.tables, Get(prop::RoleKey)))
    for (auto [config, amount] : row->things) HomeOf(config).Put(config, amount);
}

void Player::OnChanged(std::string_view property, const Variant& before) {
  if (world.accounts.WithGuid(guid).get() != this) return;  // the role is still being made
  if (property == prop::FightPower) PowerChanged(*this);
  if (property == prop::TransferProfessionLevel) CallingReached(*this);
  if (property != prop::Level) return;
  for (int level = before.GetInt() + 1, last = Get(prop::Level); level <= last; ++level) LevelReached(*this, level);
}

RoleInfo Player::Info() const {
  const std::string params = Format("1:{0},3:{1},4:{2},5:{3},6:{4},7:{5},10:{6}",
      {Get(prop::Level), Get(prop::RoleKey), SeenOn(*this, "Body"), SeenOn(*this, "Weapon"), SeenOn(*this, "Wing"),
          Get(prop::Faction), Get(prop::Head)});
  return {.RoleIndex = slot, .RoleName = name, .RoleParams = params, .RoleGuid = guid};
}

View& Player::Bag(int view) {
  auto found = views_.find(view);
  if (found == views_.end()) throw std::runtime_error("content/sandbox/views.tsv has no " + std::to_string(view));
  return *found->second;
}

View& Player::HomeOf(int thing) { return Bag(::HomeOf(thing)); }

void Player::BeforeChange() {
  ++edits;
  if (std::exchange(awaitsSave, false)) world.saveFirst(*this);
}

// ---- messages to the client

void Player::Tell(const NetSender& message, bool toOthers) {
  Ref<Scene> here = scene.Get();
  if (!here) return;  // no client knows the player yet
  Send(message);
  if (toOthers && ready_) here->Tell(message, this);
}

void Player::Send(SERVER_CUSTOM_MESSAGE_ENUM message, std::initializer_list<Variant> values) {
  Send(message, std::vector(values));
}
void Player::Send(SERVER_CUSTOM_MESSAGE_ENUM message, const std::vector<Variant>& values, std::string_view called) {
  if (deal) ledger.NoteSaid(called.empty() ? NameOf(message) : called, values);
  Send(world.write.Custom(message, values));
}
void Player::Error(int code) {
  if (code != WaitsBeside) ++refusals;
  if (deal && deal->IsSilent()) return;
  const int reason = deal ? deal->ReasonOf(code) : code;
  if (deal) ledger.NoteSaid("error_", {reason});
  Send(world.write.ErrorCode(reason));
}
void Player::Notice(const std::string& key, const std::vector<Variant>& values) {
  if (deal && deal->IsSilent()) return;
  if (!client && isAwaited_) {
    constexpr size_t most = 5;  // the latest ones
    unread_.emplace_back(key, values);
    if (unread_.size() > most) unread_.erase(unread_.begin());
  }
  Send(SystemNotice{.key = key, .values = values});
}

void Player::SendVirtualRecord(const std::string& record, const std::vector<RecordRow>& rows) {
  const int columns = rows.empty() ? 0 : int(rows.front().size());
  auto write = [&]<class Message>(Message message, int from, std::span<const RecordRow> part) {
    message.record = record;
    message.first = from;
    message.columns = columns;
    for (RecordRow row : part) {
      row.resize(columns, 0);
      message.values.insert(message.values.end(), row.begin(), row.end());
    }
    return world.write.Custom(message);
  };
  Send(NoVirtualRows{record});
  SendParts(std::span<const RecordRow>(rows), [&](int from, auto part) { return write(VirtualRows(), from, part); },
      [&](const NetSender& message) { Send(message); });
  Send(write(LastVirtualRows(), int(rows.size()), {}));
}

// ---- from scene to scene

void Player::Enter(int target, std::string_view spawn) {
  const SceneRow& row = world.Row(target);
  const Place::Spot& spot = world.tables.places.at(row.place).Spawn(spawn.empty() ? row.spawn : spawn);
  const Stay stay{target, spot.at, ToOrient(spot.turn)};
  if (row.kind == SceneRow::World && IsOnOtherServer(row)) {
    (row.isCross ? cross_ : home_) = stay;
    return BeginTransfer(row.isCross);
  }
  Ref<Scene> there = world.SceneFor(target);
  Enter(*there, there->FreePlace(stay.at), stay.orient);
}

// How long an instance waits for a player who doesn't arrive.
constexpr double Patience = double(TimeToComeBack) / 1000;

void Player::Enter(Scene& target, Vec3 newAt, float newOrient) {
  Ref<Scene> next = &target, left = scene.Get();
  Gets(*this, "another place");
  if (IsOnOtherServer(next->row)) {
    next_ = next;
    nextAt_ = {next->row.id, newAt, newOrient};
    world.After(Patience, {next.get(), &Scene::EndIfEmpty});
    return BeginTransfer(next->row.isCross);
  }
  if (left && !left->row.IsVisited()) before_ = {left->row.id, at, orient};
  if (!left && home_.scene) before_ = home_;  // the player comes from the other server, or is away
  LeaveScene();
  ready_ = leaves_ = false;
  at = newAt;
  orient = newOrient;
  if (IsAway()) return WakeIn(next);
  next->Join(this);

  auto send = [&](const NetSender& message) { Send(message); };
  send(world.write.EnterScene(id, next->row.id, next->Properties(Owner)));
  if (client && world.losses > 0) {
    --world.losses;
    return client->Disconnect();
  }
  send(world.write.AddSceneObject(Added(), Properties(Owner)));
  TellRecords(Owner, send);
  next->TellRecords(Owner, send);
  if (!std::exchange(knowsViews_, true))
    for (auto& [number, view] : views_) view->Send();
}

void Player::LeaveScene() {
  Ref<Scene> left = scene.Get();
  if (!left) return;
  SceneLeft(*this, *left);
  left->Leave(this);
}

void Player::Back() {
  Ref<Scene> here = scene.Get();
  if (IsAway()) {  // the player will be there after the next login
    next_ = nullptr;
    if (here) goesHome_ = here->row.isCross;
    return LeaveScene();
  }
  if (here && here->row.isCross) return BeginTransfer(false);
  if (before_.scene == 0) return;
  Ref<Scene> there = world.SceneFor(before_.scene);
  Enter(*there, there->FreePlace(before_.at), before_.orient);  // several players may have left from the same spot
}

bool Player::IsOnOtherServer(const SceneRow& row) const { return client && client->IsOnCross() != row.isCross; }
void Player::BeginTransfer(bool toCross) {
  if (Ref<Scene> here = scene.Get(); here && !std::exchange(leaves_, true)) SceneLeft(*this, *here);
  if (toCross)
    Send(GoToCrossServer{.host = "127.0.0.1", .port = world.crossPort, .login = world.accounts.NewPass(account)});
  else Send(LeaveCrossServer{});
}

// ---- connecting and leaving

void Player::Begin(Client& newClient, const Stay& asked) {
  world.BeginDay(*this);
  client = &newClient;
  loginNumber = ++world.visits;
  if (!std::exchange(isAwaited_, false)) visit = loginNumber;
  knowsViews_ = false;  // the containers may have changed while no client was connected
  Ref<Scene> here = scene.Get();
  if (here) {
    next_ = here;
    nextAt_ = {here->row.id, at, orient};
    here->Remove(this);  // the player enters it again below
  }
  const bool isOnCross = client->IsOnCross();
  Ref<Scene> next = next_.Get();
  if (next && next->row.isCross != isOnCross) next = nullptr;  // see ComeBack
  else next_ = nullptr;
  // Only to a place that is open to everybody, and through its entrance.
  const auto wanted = world.tables.scenes.find(asked.scene);
  const bool isInside = here && here == next && here->row.IsVisited();
  if (!isOnCross && !isInside && wanted != world.tables.scenes.end() && !wanted->second.IsVisited() &&
      !wanted->second.isCross) {
    if (here && here == next) here->Join(this);  // so that the player leaves it properly
    return Enter(asked.scene);
  }
  if (next) return Enter(*next, nextAt_.at, nextAt_.orient);
  const Stay& stay = isOnCross ? cross_ : home_;
  if (stay.scene == 0) return Enter(world.FirstScene(isOnCross));
  Ref<Scene> there = world.SceneFor(stay.scene);
  Enter(*there, there->FreePlace(stay.at), stay.orient);
}

void Player::Ready() {
  Ref<Scene> here = scene.Get();
  if (!here || std::exchange(ready_, true)) return;
  here->Show(*this);
  if (std::exchange(greetedLogin_, loginNumber) != loginNumber) Greet();
  SceneEntered(*this);
  ComeBack();
}

// Sends notices that the player has missed. Waits until the client has its screens, because it shows no earlier ones.
void Player::Greet() {
  constexpr double looksAround = 2;
  world.After(looksAround, {this, [this, last = loginNumber] {
    if (loginNumber != last || !client) return;
    for (auto& [key, values] : std::exchange(unread_, {})) Notice(key, values);
    CameBack(*this);
  }});
}

// Brings the player back to an instance on the other port, or home from there. A program that was started anew always
// signs in on the home port.
void Player::ComeBack() {
  constexpr double looksAround = 1;
  goesHome_ = goesHome_ && client && client->IsOnCross();
  if (next_ || goesHome_)
    world.After(looksAround, {this, [this, last = loginNumber] {
      if (!client || loginNumber != last) return;  // the next login leads there
      if (std::exchange(goesHome_, false)) Back();
      else if (Ref<Scene> next = next_.Get()) Enter(*next, nextAt_.at, nextAt_.orient);
    }});
}

Player::Stay Player::Home() const {
  Ref<Scene> here = scene.Get();
  if (!here || here->row.isCross) return home_;
  return here->row.IsVisited() ? before_ : Stay{here->row.id, at, orient};
}

void Player::End() {
  if (Ref<Scene> here = scene.Get()) {
    home_ = Home();
    if (here->row.isCross && !here->row.IsVisited()) cross_ = {here->row.id, at, orient};
    if (!here->row.IsVisited() || leaves_) here->Leave(this);
    else if (ready_) here->Tell(world.write.RemoveSceneObject(id), this);
  }
  client = nullptr;
  ready_ = knowsViews_ = leaves_ = false;
  Await();
  WentAway(*this);
}

void Player::Await() {
  isAwaited_ = keepsPlace_ = true;
  if (Ref<Scene> here = scene.Get()) here->EndIfEmpty();  // time in an instance stops now
  world.After(Patience, {this, [this, last = loginNumber] {
    if (!IsAway() || loginNumber != last) return;
    isAwaited_ = false;
    unread_.clear();
    Ref<Scene> here = scene.Get();
    if (here && here->row.kind == SceneRow::Ground) {  // the hunting ground goes on without the player
      nextAt_ = {here->row.id, at, orient};
      LeaveScene();
      next_ = here;
    } else if (here) here->EndIfEmpty();
    StayedAway(*this);
  }});
  world.AfterAwake(double(TimeToKeepPlace) / 1000, {this, [this, last = loginNumber] {
    if (!IsAway() || loginNumber != last) return;
    keepsPlace_ = false;
    next_ = nullptr;
    if (Ref<Scene> here = scene.Get()) here->EndIfEmpty();
  }});
}
bool Player::KeepsPlace() const {
  Ref<Scene> here = scene.Get();
  return IsAway() && keepsPlace_ && (next_ || (here && here->row.IsVisited()));
}

// Puts an offline player into `place`. Whatever happens there until the next login happens to this player, too.
void Player::WakeIn(const Ref<Scene>& place) {
  next_ = nullptr;
  if (place->row.IsVisited()) {
    place->Join(this);
    place->EndIfEmpty();  // time stops there if nobody else is connected
  } else (place->row.isCross ? cross_ : home_) = {place->row.id, at, orient};
}

}  // namespace sandbox
