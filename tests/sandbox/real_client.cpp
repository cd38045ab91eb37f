#include "tests/sandbox/real_client.h"

#include <algorithm>
#include <set>

#include "core/panels.h"
#include "net/cross_manager.h"
#include "net/disconnected_manager.h"
#include "net/server_time_manager.h"

namespace {
std::set<int64_t> entities;  // entities that the connection has created

struct Entities : NetWorld {
  Ref<Object> CreateEntity(Ref<NetObject> object) override {
    entities.insert(object->ID());
    return object;
  }
  void RemoveEntity(int64_t id) override { entities.erase(id); }
};
REGISTER(Entities);

struct AlwaysInWorld : GameStages {
  GameStage Current() override { return GameStage::World; }
};
REGISTER(AlwaysInWorld);

int homePort;

struct Account : NetAccount {
  ChannelInfo Info() override { return {.serverHost = "127.0.0.1", .serverPort = std::to_string(homePort)}; }
};
REGISTER(Account);

// Says yes to every question.
struct Question : Component {
  OPERATION(Ask);
  void Ask(QuickVarList& args) { args.GetObject<Box<Callback<void()>>>(0)->value(); }
};
REGISTER(Question);
struct Panels : PanelHost {
  Ref<Object> question = New<Question>();
  bool open = false;
  Ref<Object> Open(std::string_view panel, UILAYER, Ref<QuickVarList>) override {
    open |= panel == "CommonMessagePanel";
    return Find(panel);
  }
  void Close(std::string_view panel) override {
    if (panel == "CommonMessagePanel") open = false;
  }
  Ref<Object> Find(std::string_view panel) override {
    return open && panel == "CommonMessagePanel" ? question : nullptr;
  }
};
}  // namespace

struct RealClient::Player : Object {
  explicit Player(std::string role) : role(std::move(role)) {
    PanelHost::Set(&panels);
    GameEventManager::RegisterEvent(GameEventTypes::ConnectedToServer, {this, &Player::OnConnected});
    GameEventManager::RegisterEvent(GameEventTypes::EngineLoginSuccess, {this, &Player::OnLogin});
    NetworkManager::RegisterServerCustom(SERVER_CUSTOMMSG_MOVE, {this, &Player::OnMove});
  }

  void OnConnected(GameEventTypes, QuickVarList&) {
    NetworkManager::SendDefaultLoginRequest("account of " + role, "secret");
  }
  void OnLogin(GameEventTypes, QuickVarList& args) {
    if (NetworkManager::Instance()->SelectRoleInfo) return;  // after a lost connection the role is chosen automatically
    const std::vector<RoleInfo> roles = ReadRoles(*args.GetObject<NetReceiver>(0));
    if (roles.empty()) {
      NetworkManager::CreateRole(0, role, 1, 2, 1);
    } else {
      NetworkManager::ChooseRole(roles[0]);
    }
  }
  void OnMove(SERVER_CUSTOM_MESSAGE_ENUM, QuickVarList& args) {
    std::string& text = moves[args.GetLong(0)] = "";
    for (int i = 1; i < args.Count(); ++i) text += args.GetValueToString(i) + " ";
  }

  const std::string role;
  std::map<int64_t, std::string> moves;
  Panels panels;
};

RealClient::RealClient(int port, const std::string& role, int clockPort) {
  if (clockPort > 0) clock_.emplace(clockPort);
  homePort = port;
  entities.clear();
  GameEventManager::CreateInstance();
  NetworkManager::CreateInstance();
  NetObjectManager::CreateInstance();
  ServerTimeManager::CreateInstance();
  DisconnectedManager::CreateInstance();
  CrossManager::CreateInstance();
  player_ = New<Player>(role);
  NetworkManager::Connect("127.0.0.1", port);
}

RealClient::~RealClient() {
  ::Scene::Stop();
  PanelHost::Set(nullptr);
}

void RealClient::Frame(double seconds) {
  // the test may have changed something on the server
  if (clock_) {
    SharedClock::EndSilence();
    clock_->Await();
    seconds = 1.0 / 30;
  }
  ::Scene::Frame(seconds);
}
std::string RealClient::Seen(int64_t object) const { return player_->moves[object]; }
void RealClient::Walk(double x, double z) {
  NetworkManager::SendCustom(CLIENT_CUSTOMMSG_REQUEST_MOVE, {0, x, 1.0, z, 0.0, true});
}

static void Add(std::vector<std::string>& lines, const std::string& what, NetObject& object) {
  const Declarations& names = NetObjectManager::Instance()->names;
  for (auto& property : names.Properties())
    if (const Variant& value = object.GetProperty(property.PropName); !value.IsEmpty())
      lines.push_back(what + " " + property.PropName + "=" + value.ToString());
  for (auto& record : names.Records()) {
    for (int i = 0; i < object.GetRecordRowNum(record.RecordName); ++i) {
      RecordRow row;
      object.GetRecordRow(record.RecordName, i, row);
      std::string& line = lines.emplace_back(what + " " + record.RecordName + " " + std::to_string(i) + ":");
      for (const Variant& value : row) line += " " + value.ToString();
    }
  }
}
std::string RealClient::State() const {
  std::vector<std::string> lines{"scene " + std::to_string(NetObjectManager::Scene()->ConfigID())};
  Add(lines, "scene", *NetObjectManager::Scene());
  for (int64_t id : entities) {
    Ref<NetObject> object = NetObjectManager::GetSceneObject(id);
    if (!object) continue;  // of an earlier scene
    const std::string name = "object " + std::to_string(id);
    lines.push_back(name + " " + std::to_string(object->ConfigID()));
    Add(lines, name, *object);
  }
  for (int id = 1; id < VIEW_ID_MAX; ++id) {
    Ref<NetView> view = NetObjectManager::GetView(id);
    if (!view) continue;
    const std::string name = "view " + std::to_string(id);
    lines.push_back(name + " " + std::to_string(view->Capacity()));
    Add(lines, name, *view);
    view->EnumerateOcuppied([&](int slot, const Ref<NetObject>& thing) {
      lines.push_back(name + "/" + std::to_string(slot) + " " + std::to_string(thing->ConfigID()));
      Add(lines, name + "/" + std::to_string(slot), *thing);
      return true;
    });
  }
  std::ranges::sort(lines);
  std::string all;
  for (const std::string& line : lines) all += (all.empty() ? "" : "\n") + line;
  return all;
}
