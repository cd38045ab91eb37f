#include "tests/sandbox/restless_client.h"

#include <fcntl.h>

#include <bit>
#include <filesystem>
#include <fstream>

#include "base/log.h"
#include "base/text.h"
#include "records/friends.h"
#include "tables/items.h"

using namespace sandbox;

namespace {
constexpr const char *Account = "restless", *Honest = "Mei", *Friend = "Bo";

std::string TextOf(const Variant& value) {
  return value.type() == VariantType::STRING ? "\"" + value.ToString() + "\"" : value.ToString();
}

Ref<Player> RoleOf(World& world) {  // finds the role even after it was renamed
  const auto roles = world.accounts.Roles(Account);
  return roles.empty() ? nullptr : roles.front();
}

// Money, items, and what others know of the player. Buffs and skills don't count, because they change by themselves.
std::map<std::string, int64_t> BelongingsOf(Player& p) {
  static const std::set<int> passing{2, 3, 4, 5, 9, 20};
  std::map<std::string, int64_t> all;
  for (const char* property :
      {"Level", "FightPower", "PropPoint", "StrAdd", "AgiAdd", "PhyAdd", "WitAdd", "GeniusPoint"})
    all[property] = p.Long(property);
  for (auto& [id, currency] : ConfigManager::Get<CapitalCfgLoader>()->GetData())
    all[currency.CapitalProp] = p.Long(currency.CapitalProp);
  for (auto& [id, view] : p.Views())
    if (!passing.contains(id))
      for (auto& [slot, item] : view->Items())
        all["thing " + std::to_string(item->configId)] += std::max(1, item->Amount());
  return all;
}

struct Change {
  std::string gained, lost;
};
Change Compare(const std::map<std::string, int64_t>& before, const std::map<std::string, int64_t>& now) {
  Change change;
  auto note = [&](const std::string& what, int64_t from, int64_t to) {
    if (from != to)
      (to > from ? change.gained : change.lost) += " " + what + " " + std::to_string(from) + ">" + std::to_string(to);
  };
  for (auto& [what, from] : before) {
    auto found = now.find(what);
    note(what, from, found == now.end() ? 0 : found->second);
  }
  for (auto& [what, to] : now)
    if (!before.contains(what)) note(what, 0, to);
  return change;
}
}  // namespace

RestlessClient::RestlessClient(unsigned dice, const std::string& sent)
    : dice_(dice),
      file_(open(sent.c_str(), O_WRONLY | O_CREAT | O_TRUNC, 0644)) {
  Write("dice " + std::to_string(dice));
  ReadNumbers();
  for (auto& [key, command] : AnswerTable::Instance().commands)
    // leaves out commands of other tests
    if (key.first != CLIENT_CUSTOMMSG_GM && !NameOf(key.first).empty()) commands_.push_back(key);
  SetLogSilent(true);
  SetLogListener([this](LogLevel level, std::string_view text) {
    if (level > LogLevel::Information) lines_.emplace_back(text);
  });

  WireClient gone(server_.Port());
  gone.Login("bo", "1");
  gone.Create(Friend);
  honest_ = std::make_unique<WireClient>(server_.Port());
  honest_->Login("mei", "1");
  honest_->Create(Honest);
  honest_->Enter(Honest);
  for (const char* words : {"set Level 50", "open all", "item 20210001 50", "item 20210041 50", "set GoldCoin 100000",
           "set BindGoldCoin 100000", "guild Herons", "pet"})
    server_.Say(std::string("as Mei ") + words);
  server_.With([](World& world) {
    Friends::Of(world.accounts.Role(Honest)).Add({.name = Friend, .role = world.accounts.Role(Friend)->guid});
  });
}

RestlessClient::~RestlessClient() {
  SetLogListener({});
  SetLogSilent(false);
  close(file_);
}

void RestlessClient::Write(const std::string& line) { (void)!write(file_, (line + "\n").data(), line.size() + 1); }

void RestlessClient::ReadNumbers() {
  std::vector<std::string> files;
  for (auto& entry : std::filesystem::recursive_directory_iterator("content/tables"))
    if (entry.path().extension() == ".tsv") files.push_back(entry.path());
  std::ranges::sort(files);
  for (const std::string& file : files) {
    std::vector<int> numbers;
    std::ifstream in(file);
    for (std::string line; std::getline(in, line);)
      if (auto number = ToNumber<int>(line.substr(0, line.find('\t')))) numbers.push_back(*number);
    if (!numbers.empty()) tables_.push_back(std::move(numbers));
  }
}

// ---- changes to the player

void RestlessClient::Live() {
  std::string words;
  const std::string name = [&] {
    std::string name;
    server_.With([&](World& world) {
      if (Ref<Player> p = RoleOf(world)) name = p->name;
    });
    return name;
  }();
  const auto number = [&](int most) { return std::to_string(Below(most)); };
  switch (Below(18)) {
    case 0: words = "set Level " + std::to_string(1 + Below(100)); break;
    case 1: words = "open all"; break;
    case 2: words = "vip " + number(13); break;
    case 3: words = "set GoldCoin " + (OneIn(3) ? "0" : number(1'000'000)); break;
    case 4: words = "set BindGoldCoin " + (OneIn(3) ? "0" : number(1'000'000)); break;
    case 5: words = "set SilverCoin " + (OneIn(3) ? "0" : number(100'000'000)); break;
    case 6: words = "guild Herons"; break;
    case 7: words = "style " + std::to_string(1001 + Below(4)); break;
    case 8: words = "scene " + std::to_string(Any(Any(tables_))); break;
    case 9: words = "empty 6"; break;
    case 10: words = "back"; break;
    case 11: words = "pet"; break;
    case 12: words = "fill 20000101"; break;  // the bag is full
    case 13:                                  // a currency is at its highest amount
      server_.With([&](World&) {
        const auto& purses = ConfigManager::Get<CapitalCfgLoader>()->GetData();
        auto purse = std::next(purses.begin(), Below(int(purses.size())));
        words = "set " + purse->row.CapitalProp + " " + std::to_string(INT32_MAX - Below(3));
      });
      break;
    default:
      for (int i = 0; i < 5; ++i)
        server_.Say("as " + name + " item " + std::to_string(Any(Any(tables_))) + " " + number(30));
      return;
  }
  Write("server " + words);
  server_.Say("as " + name + " " + words);
}

void RestlessClient::Learn() {
  known_.clear();
  server_.With([&](World& world) {
    Ref<Player> p = RoleOf(world);
    for (const Ref<Player>& who : world.accounts.Playing())
      known_.insert(known_.end(), {who->name, who->guid, who->id, who->Long(prop::TeamID), who->Get(prop::GuildGuid)});
    for (auto& [id, view] : p->Views()) {
      known_.emplace_back(id);
      for (auto& [slot, item] : view->Items()) known_.insert(known_.end(), {slot, item->configId});
    }
    for (auto& [name, rows] : p->AllRecords())
      for (const RecordRow& row : rows)
        for (const Variant& cell : row)
          if (!cell.IsEmpty()) known_.push_back(cell);
    for (auto& [name, value] : p->Properties(ServerObject::Owner))
      known_.insert(known_.end(), {std::string(name), value});
    if (Ref<sandbox::Scene> scene = p->scene.Get())
      for (auto& object : scene->Objects()) known_.emplace_back(object->id);
  });
}

// ---- sending requests

Variant RestlessClient::AnyValue() {
  static const std::vector<Variant> edges{-1, INT32_MAX, INT32_MIN, int64_t(1) << 31, int64_t(1) << 32, INT64_MAX,
      INT64_MIN, 255, 65536, 0.5, -0.5, 1e9, 1e300, double(NAN), double(INFINITY), "", "0", "x",
      std::string(3000, 'y')};
  switch (Below(8)) {
    case 0: return Any(edges);
    case 1: return Any(Any(tables_));
    case 2:
    case 3: return known_.empty() ? Variant(0) : Any(known_);
    case 4: {
      std::string list;
      for (int i = 1 + Below(4); i > 0; --i) list += AnyValue().ToString() + (i > 1 ? ",;:-"[Below(4)] : ' ');
      return std::string(Trim(list));
    }
    default: return Below(OneIn(4) ? 1000 : 12);
  }
}

RestlessClient::Sent RestlessClient::AnyCommand() {
  const int at = Below(int(commands_.size()));
  Sent sent{commands_[size_t(at)].first, {}, at};
  if (auto known = useful_.find(at); known != useful_.end() && !OneIn(3)) {
    sent = Any(known->second);
    if (!sent.args.empty() && !OneIn(4)) sent.args[size_t(Below(int(sent.args.size())))] = AnyValue();
    return sent;
  }
  if (commands_[size_t(at)].second) sent.args.emplace_back(*commands_[size_t(at)].second);
  for (int more = Below(6); more > 0; --more) sent.args.push_back(AnyValue());
  return sent;
}

RestlessClient::Seen RestlessClient::Try(const Sent& sent) {
  std::string line = std::string(NameOf(sent.command));
  for (const Variant& value : sent.args) line += " " + TextOf(value);
  Write(line);
  client_->Send(WriteCommand(sent.command, sent.args));
  Seen seen;
  alarm(60);  // ends the test if a request never ends
  server_.With([](World&) {});  // returns when the server has received the request
  server_.With([&](World& world) {
    if (Ref<Player> p = RoleOf(world); p && p->client) {
      if (p->scene && !p->IsShown()) p->Ready();
      seen.own = BelongingsOf(*p);
    }
    Player& honest = *world.accounts.Role(Honest);
    seen.others = BelongingsOf(honest);
    seen.others["friend"] = Friends::Has(honest, std::string(Friend));
    seen.others["guild"] = honest.Get(prop::GuildGuid) > 0;
    seen.others["there"] = honest.client && honest.scene;
    seen.others["alive"] = honest.Get(prop::Dead) == 0;
    seen.scene = honest.scene ? honest.scene->row.id : 0;
  });
  server_.With([](World&) {});  // returns when the server has answered
  alarm(0);
  seen.answer = client_->Drain();
  honest_->Drain();
  return seen;
}

void RestlessClient::Find(const std::string& what, const Sent& sent) {
  if (!found_.insert(what.substr(0, what.find(':')) + std::string(NameOf(sent.command))).second) return;
  std::string line = what + "\n   " + std::string(NameOf(sent.command));
  for (const Variant& value : sent.args) line += " " + TextOf(value);
  Write("FOUND " + line);
  findings_.push_back(line);
}

void RestlessClient::Check(const Sent& sent) {
  constexpr int again = 20;
  lines_.clear();
  Seen now = Try(sent);
  if (answers_.emplace(sent.at, std::bit_width(now.answer)).second) useful_[sent.at].push_back(sent);
  const Change honest = Compare(before_.others, now.others);
  if (!honest.lost.empty() || now.scene != before_.scene) Find("the honest player loses:" + honest.lost, sent);
  if (now.own.empty() || before_.own.empty()) {
    before_ = std::move(now);
    return;
  }
  Change own = Compare(before_.own, now.own);
  for (const std::string& line : lines_)
    if (line.find("for nothing") != line.npos) Find("the ledger: " + line, sent);
    else if (!own.gained.empty() || !own.lost.empty()) Find("stops half way: " + line + own.gained + own.lost, sent);
  constexpr int64_t absurd = 1'000'000'000'000;
  for (auto& [what, much] : now.own)
    if (much < 0 || much > absurd) Find("beyond all bounds: " + what + " " + std::to_string(much), sent);

  for (int times = 0; !own.gained.empty() && own.lost.empty(); ++times) {
    if (times == again) {
      Find("again and again for nothing:" + own.gained, sent);
      break;
    }
    Seen next = Try(sent);
    if (next.own.empty()) break;
    own = Compare(now.own, next.own);
    now = std::move(next);
  }
  before_ = std::move(now);
}

void RestlessClient::CheckSize() {
  constexpr int most = 2000;
  server_.With([&](World& world) {
    for (auto& [name, who] : world.accounts.AllRoles())
      for (auto& [record, rows] : who->AllRecords())
        if (int(rows.size()) > most) Find("grows without end: " + record, {});
  });
}

void RestlessClient::Send(int commands) {
  for (int i = 0; i < commands; ++i) {
    bool isThere = false;
    std::string name;
    server_.With([&](World& world) {
      if (Ref<Player> p = RoleOf(world)) {
        name = p->name;
        isThere = p->client && p->scene;
      }
    });
    if (!isThere) {
      client_ = std::make_unique<WireClient>(server_.Port());
      if (client_->Login(Account, "1") == "roles") client_->Create(name = "Li");
      client_->Enter(name);
    }
    if (!isThere || i % 100 == 0) {
      if (i % 300 == 0)
        for (int more = Below(8); more > 0; --more) Live();
      server_.Say("clock " + std::to_string(OneIn(20) ? Below(100'000) : Below(30)));
      Learn();
      before_ = Try({CLIENT_CUSTOMMSG_QUERY_SERVER_TIME, {}});
    }
    Sent next = AnyCommand();
    while (WriteCommand(next.command, next.args).Bytes().size() > MaxBody)
      next.args.pop_back();  // no client sends longer messages
    Check(next);
  }
  CheckSize();
}
