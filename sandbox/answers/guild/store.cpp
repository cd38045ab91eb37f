/*
 * Keeps the gear that guild members give away, and trades it for points that each player has
 * separately for each guild. A piece goes from the bag into the guild's `store` under a place
 * number of its own, and its worth is added to the giver's points. Taking a piece costs the same
 * worth. Both ways leave a line in the guild's log, and the other members are told that the store
 * has changed.
 */
#include "base/date_time.h"
#include "properties/guild.h"
#include "sandbox/answers/bag/may_part.h"
#include "sandbox/answers/forge/forged.h"
#include "sandbox/answers/guild/guilds.h"
#include "sandbox/answers/open_lists.h"
#include "sandbox/world/containers.h"
#include "sandbox/world/full_bags.h"
#include "tables/equipment.h"

namespace sandbox {

// The store of a guild: members give pieces of gear for points, and take others for points. The pieces keep all
// properties.

namespace {
constexpr int Given = 1, Taken = 2;
constexpr size_t longestLog = 50;
struct PointsIn {
  FIELD(int, points);
  // The highest number so far. Only points above it add to the guild's funds, so giving the same piece twice adds
  // nothing.
  FIELD(int, most);
};
struct StorePoints {  // points only count in the guild where they were earned
  FIELD(int, points);  // saved by older versions, for the current guild
  FIELD(int, most);
  FIELD(ById<PointsIn>, guilds);
};
// Points from the older fields move to the current guild at the first call and are set to 0 there,
// so a second call adds nothing.
PointsIn& PointsOf(Player& p) {
  StorePoints& his = p.State<StorePoints>();
  PointsIn& here = his.guilds[int(p.Get(prop::GuildGuid))];
  here.points += std::exchange(his.points, 0);
  here.most = std::max(here.most, std::exchange(his.most, 0));
  return here;
}
// With 20 points and a `most` of 50, a piece worth 40 brings 60 points, and only the 10 above 50
// go to the guild's funds. Taking pieces lowers `points` but not `most`.
void AddPoints(Player& p, int worth) {
  PointsIn& his = PointsOf(p);
  // Points moved over from older fields can exceed `most`. Without this line they would count for
  // the funds again.
  his.most = std::max(his.most, his.points);
  his.points += worth;
  if (his.points > his.most) Contribute(p, his.points - std::exchange(his.most, his.points));
}

int WorthOf(int config) {
  auto piece = FindPiece(config);
  return piece ? piece->Gral : 0;
}

void TellStore(Player& p) {
  const GuildHouse* guild = GuildOf(p);
  GuildStore told{.points = guild ? PointsOf(p).points : 0};
  if (guild)
    for (auto& [place, piece] : guild->store)
      told.pieces.push_back({place, piece.config, piece.tips, WorthOf(piece.config)});
  p.Send(told);
}
void TellLog(Player& p) {
  GuildStoreLog told;
  if (const GuildHouse* guild = GuildOf(p))
    for (const StoreLine& line : guild->log)
      told.lines.push_back({line.name, line.role, line.date, line.config, {}, line.worth, line.kind, line.position});
  p.Send(told);
}
// The player must be in a guild. The oldest line goes before the new one comes, so the log stays
// at 50 lines.
void Note(Player& p, int config, int kind) {
  auto& log = GuildOf(p)->log;
  if (log.size() >= longestLog) log.erase(log.begin());
  StoreLine& line = log.emplace_back();
  line.name = p.name;
  line.role = p.guid;
  line.date = p.world.LocalTime().ToString("M/d HH:mm");
  line.config = config;
  line.worth = WorthOf(config);
  line.kind = kind;
  line.position = p.Get(prop::GuildPosition);
}

void GivePieces(Player& p, const DonatePieces& wish) {
  GuildHouse* guild = GuildOf(p);
  int given = 0;
  bool isHis = false;  // the player has read why a piece can't be given
  for (int slot : wish.pieces) {
    Ref<Item> item = p.Bag(Bag).SeenAt(slot);
    const int worth = item ? WorthOf(item->configId) : 0;
    // Empty slots and things that aren't gear have a worth of 0 and are skipped.
    if (!guild || worth < 1) continue;
    if (!MayPart(*item)) {
      isHis = true;
      p.Notice("guild_store_own", {"name_" + std::to_string(item->configId)});
      continue;
    }
    if (guild->store.size() >= size_t(GuildStorePlaces)) {
      p.Notice("guild_store_full");
      break;
    }
    // Numbers go on rising after pieces have left, so a freed place isn't filled again at once. If
    // 7 was the last and 8 is in use, the piece gets 9.
    do ++guild->lastPlace;
    while (guild->store.contains(guild->lastPlace));
    const int config = item->configId;
    TakeWorkOut(p, *item);
    guild->store[guild->lastPlace] = Keep(p.Bag(Bag), slot, 1);
    AddPoints(p, worth);
    Note(p, config, Given);
    ++given;
  }
  if (given == 0) {
    if (!isHis) p.Error(NotPossibleNow);
    return;
  }
  Gets(p, "points of the store");
  TellMembers(p.world, p.Get(prop::GuildGuid), PieceDonated());
}

void TakePiece(Player& p, int place, int config) {
  GuildHouse* guild = GuildOf(p);
  // The place alone isn't enough, because the player may have chosen from an old list. The piece
  // there must still be of the kind that was wanted.
  if (!guild || !guild->store.contains(place) || guild->store[place].config != config)
    return p.Notice("guild_store_gone");
  int& points = PointsOf(p).points;
  if (points < WorthOf(config)) return p.Notice("guild_store_points", {WorthOf(config), points});
  // Points and store change only after the player has the piece. With full bags the piece stays
  // and costs nothing.
  if (!GiveKept(p, guild->store[place])) return TellFull(p, config);
  points -= WorthOf(config);
  guild->store.erase(place);
  Note(p, config, Taken);
  TellMembers(p.world, p.Get(prop::GuildGuid), PieceExchanged());
}
}  // namespace

// The player must be in a guild. The most valuable pieces come first, and one that is too
// expensive doesn't stop the cheaper ones: 100 points take 70, skip 40 and take 30.
void EmptyStore(Player& p) {
  GuildHouse& guild = *GuildOf(p);
  std::vector<std::pair<int, int>> pieces;  // value and place of each piece
  for (auto& [place, piece] : guild.store) pieces.emplace_back(WorthOf(piece.config), place);
  std::ranges::sort(pieces, std::greater());
  int& points = PointsOf(p).points;
  for (auto [worth, place] : pieces)
    if (worth <= points && GiveKeptOrBeside(p, guild.store[place])) {
      points -= worth;
      guild.store.erase(place);
    }
}

ANSWERS {
  OnList<SeeGuildStore>(TellStore);
  OnList<SeeGuildStoreLog>(TellLog);
  On<DonatePieces>(GivePieces);
  On<ExchangePiece>([](Player& p, const ExchangePiece& wish) { TakePiece(p, wish.place, wish.item); });
  On<DestroyPieces>([](Player& p, const DestroyPieces& wish) {
    if (!LeadsGuild(p)) return p.Error(OnlyForLeaders);
    auto& store = GuildOf(p)->store;
    // Places that are already empty are passed over. `Note` reads the piece, so it has to come
    // before `erase`.
    for (int place : wish.places)
      if (auto piece = store.find(place); piece != store.end()) {
        Note(p, piece->second.config, Taken);  // the log shows the giver who has removed the piece
        store.erase(piece);
      }
    // Members who are connected get the new store and log at once, without asking for them.
    for (auto& who : MembersOf(p.world, p.Get(prop::GuildGuid)))
      if (who->client) {
        TellStore(*who);
        TellLog(*who);
      }
  });
}

}  // namespace sandbox
