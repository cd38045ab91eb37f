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

// Who receives what a player's client should hear.
class Client {
 public:
  virtual ~Client() = default;
  virtual void Send(const NetSender& message) = 0;
  virtual void Disconnect() = 0;
  virtual bool IsOnCross() const = 0;  // on the port of the other server
};

// Milliseconds. Who has lost his connection, and is back by then, goes on with what he has begun: see StayedAway.
constexpr int64_t TimeToComeBack = 120'000;
// The same for where he was: an event of his own, in which time stands meanwhile, or a land of beasts. He has given
// something at its door. Contests, feasts and friends who are still there don't wait so long.
constexpr int64_t KeepsHisPlace = 3'600'000;

// A role of an account, in the world or not. While its player is away it stays as it is; who lost his connection in an
// event still belongs to it. Nobody sees him there, but all that happens to players can happen to him, and whoever
// leads him somewhere lets him wake there.
class Player : public SceneObject {
 public:
  // As content/sandbox/roles.tsv has it, but without the first things.
  Player(World& world, std::string account, std::string name, int slot, int64_t guid, int roleKey);
  void GiveFirstThings();

  const std::string account;
  std::string name;  // Accounts::Rename changes it
  const int slot;  // in the list of roles
  const int64_t guid;
  Client* client = nullptr;  // none while nobody plays the role
  int64_t cameAt = 0;        // into the world, last; in the order of coming
  int64_t visit = 0;  // the same when he has only gone to the other server, or lost his connection for a moment
  int64_t day;  // the latest one that has begun for him, see World::day
  bool IsLed() const { return account.empty(); }  // by the server: nobody ever plays him
  bool IsAway() const { return !client && !IsLed(); }  // nobody plays him now
  bool IsAwaited() const { return !IsAway() || isAwaited_; }  // he is there, or hasn't been away for long
  bool KeepsPlace() const;  // the same for his place in an event or a land of beasts
  Deal* deal = nullptr;  // while something is done with him
  int refusals = 0;  // so often he was refused something
  Ledger ledger;
  Things* collected = nullptr;  // what Give gives goes there, while Collect lets it

  // For Saves: how often he or something of his may have changed; and whether he is to be saved as he is, before he
  // changes again.
  int64_t edits = 0;
  bool awaitsSave = false;
  void MayChange() override;

  RoleInfo Info() const;  // for the list of roles

  View& Bag(int view = 6);  // of content/sandbox/views.tsv; throws for any other
  View& HomeOf(int thing);  // the container where things of that kind lie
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
  // a line that floats by: its text, filled in. Who has just lost his connection reads it when he is back
  void Notice(const std::string& key, const std::vector<Variant>& values = {});

  // A record that is never declared, and belongs to the player's client alone.
  void SendVirtualRecord(const std::string& record, const std::vector<RecordRow>& rows);

  // To another scene; without a spawn, to the one that the scene's line names.
  void Enter(int scene, std::string_view spawn = {});
  void Enter(Scene& scene, Vec3 at, float orient);
  void Back();  // to where the player was before
  void LeaveScene();  // for good, whoever decides it: who only loses his connection stays, and Begin leads him on

  struct Stay {
    int scene = 0;
    Vec3 at{0};
    float orient = 0;
  };
  Stay Home() const;  // where the role goes on after a visit; without a scene it is the first one
  void SetHome(const Stay& stay) { home_ = stay; }

  void BeginTransfer(bool toCross);  // the client connects again, to the other port
  bool IsElsewhere(const SceneRow& row) const;  // on the port where he isn't

  // Steps of the connection.
  // chosen: into the world; a small installation asks for a place that it has
  void Begin(Client& newClient, const Stay& asked);
  void Ready();  // the client has loaded the scene
  void End();  // the connection has gone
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
  Stay home_, cross_;  // where the role goes on, on either server
  Weak<Scene> next_;  // an instance on the other port, until he is there,
  Stay nextAt_;  // and his place in it
  std::vector<std::pair<std::string, std::vector<Variant>>> unread_;  // notices
  int64_t greetedAt_ = 0;  // the visit for which Greet was called last
  bool ready_ = false, knowsViews_ = false, leaves_ = false, goesHome_ = false, isAwaited_ = false, keepsPlace_ = false;
};

}  // namespace sandbox
