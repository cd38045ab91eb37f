#pragma once
#include "net/wire/said.h"
#include "sandbox/world/ledger.h"
#include "sandbox/world/scene_object.h"
#include "sandbox/world/view.h"

struct Things;

namespace sandbox {
class Deal;
class Scene;
struct SceneRow;

// Receives the messages for a player's client.
class Client {
 public:
  virtual ~Client() = default;
  virtual void Send(const NetSender& message) = 0;
  virtual void Disconnect() = 0;
  virtual bool IsOnCross() const = 0;  // true on the port of the other server
  virtual bool HasAnswer() const { return false; }  // true once the answer to the latest request has reached the client
};

// Milliseconds. A player who lost the connection and is back within this time goes on where it stopped, see StayedAway.
constexpr int64_t TimeToComeBack = 120'000;
// Milliseconds for which a player's instance or hunting ground waits, because the player has paid to enter. Time in the
// instance stops meanwhile. Contests, feasts and places where friends are still playing don't wait as long.
constexpr int64_t TimeToKeepPlace = 3'600'000;

// A role of an account, online or not. Offline roles stay as they are. A player who lost the connection in an event
// still belongs to it: the others don't see the player, but everything that happens there counts. If the player is
// moved meanwhile, the next login leads to the new place.
class Player : public SceneObject {
 public:
  // Reads content/sandbox/roles.tsv, except for the first items.
  Player(World& world, std::string account, std::string name, int slot, int64_t guid, int roleKey);
  void GiveFirstThings();

  const std::string account;
  std::string name;  // changed by Accounts::Rename
  const int slot;  // in the list of roles
  const int64_t guid;
  Client* client = nullptr;  // none while nobody plays the role
  int64_t loginNumber = 0;  // number of the latest login, in the order of all logins
  int64_t visit = 0;  // the same, but it stays after a change to the other server or a short loss of the connection
  int64_t day;  // the latest day that has begun for this role, see World::day
  bool IsLed() const { return account.empty(); }  // controlled by the server; nobody ever plays it
  bool IsAway() const { return !client && !IsLed(); }  // offline
  bool CountsAsOnline() const { return !IsAway() || isAwaited_; }  // online, or offline for a short time
  bool KeepsPlace() const;  // offline, but an event or hunting ground still keeps the player's place
  Deal* deal = nullptr;  // while a request of the player runs
  int refusals = 0;  // how often the player was refused something
  Ledger ledger;
  Things* collected = nullptr;  // while Collect runs, Give puts rewards there

  // For Saves: `edits` counts possible changes. `awaitsSave` is set while the role must be saved before it may change
  // again.
  int64_t edits = 0;
  bool awaitsSave = false;
  void BeforeChange() override;

  RoleInfo Info() const;  // for the list of roles

  View& Bag(int view = 6);  // `view` is a number of content/sandbox/views.tsv; throws for any other
  View& HomeOf(int thing);  // the container for items of that kind
  const std::map<int, Ref<View>>& Views() const { return views_; }

  void Send(const NetSender& message) {
    if (client) client->Send(message);
  }
  void Send(SERVER_CUSTOM_MESSAGE_ENUM message, std::initializer_list<Variant> values = {});
  template <IsMessage Message>
  void Send(const Message& message) {
    Send(Message::Number, ValuesOf(message), said::NameOfType<Message>());
  }
  void Send(SERVER_CUSTOM_MESSAGE_ENUM message, const std::vector<Variant>& values, std::string_view called = {});
  void Error(int code);  // shows the text "error_CODE"
  // Shows a text that floats by, with `values` filled in. A player who has just lost the connection reads it after
  // coming back.
  void Notice(const std::string& key, const std::vector<Variant>& values = {});

  // Sends a record that isn't declared and exists only in the player's client.
  void SendVirtualRecord(const std::string& record, const std::vector<RecordRow>& rows);

  // Moves the player to another scene. Without `spawn`, to the one in the scene's line of content/sandbox/scenes.tsv.
  void Enter(int scene, std::string_view spawn = {});
  void Enter(Scene& scene, Vec3 at, float orient);
  void Back();  // to where the player was before
  void LeaveScene();  // for good; a player who only loses the connection stays in the scene, and Begin continues there

  struct Stay {
    int scene = 0;
    Vec3 at{0};
    float orient = 0;
  };
  Stay Home() const;  // where the role continues after a visit; without a scene it is the first one
  void SetHome(const Stay& stay) { home_ = stay; }

  // Makes the client connect again, to the other port. The player leaves the scene for good.
  void BeginTransfer(bool toCross);
  bool IsOnOtherServer(const SceneRow& row) const;  // true for a scene on the port that the player isn't connected to

  // Steps of the connection. `asked` is the scene that a small installation asks for, because it has only some places.
  void Begin(Client& newClient, const Stay& asked);
  void Ready();  // the client has loaded the scene
  void End();  // the connection is closed
  bool IsShown() const override { return ready_; }
  Player* Holder() override { return this; }

 protected:
  bool IsHeard() const override { return bool(scene.Get()); }
  void Tell(const NetSender& message, bool toOthers) override;
  void OnChanged(std::string_view property, const Variant& before) override;

 private:
  void Greet();
  void ComeBack();
  void Await();
  void WakeIn(const Ref<Scene>& place);
  std::map<int, Ref<View>> views_;
  Stay before_;  // where Back leads
  Stay home_, cross_;  // where the role continues on each of the two servers
  Weak<Scene> next_;  // the instance on the other port that the player is about to enter
  Stay nextAt_;  // the player's position in it
  std::vector<std::pair<std::string, std::vector<Variant>>> unread_;  // notices
  int64_t greetedLogin_ = 0;  // the login for which Greet was called last
  bool ready_ = false, knowsViews_ = false, leaves_ = false, goesHome_ = false, isAwaited_ = false, keepsPlace_ = false;
};

}  // namespace sandbox
