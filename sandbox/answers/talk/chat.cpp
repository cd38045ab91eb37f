/*
 * Checks the lines that players write, delivers them to everybody who hears the channel, and keeps
 * copies for later. Say is the way in: a whisper goes to one partner and into that role's Unheard,
 * while any other line is offered to each playing player through Hears, and Remember stores world
 * and guild lines in the world's Talk. SendHistory and TellUnheard send the copies out again. Kept
 * lines know their speaker only by name, and KeptOf finds them through the contacts, so contacts
 * and whispers must change together.
 */
#include "sandbox/answers/talk/chat.h"

#include "records/chat.h"
#include "records/friends.h"
#include "sandbox/answers/events/regulars.h"
#include "sandbox/answers/red_points.h"
#include "sandbox/answers/talk/flood.h"
#include "sandbox/answers/talk/follow_names.h"
#include "sandbox/world/client_knows.h"
#include "sandbox/world/endless.h"

namespace sandbox {

// Chat channels and who receives them. The world and each guild keep their latest lines for players who come later.
// Whispers are kept until they are read.

struct SaidLine {
  // The only link to the speaker, so a new name has to be written into the kept lines as well.
  FIELD(std::string, name);
  FIELD(std::string, text);
  // In milliseconds, from the clock of the world.
  FIELD(double, time);
  FIELD(int, vip);
  FIELD(int, roleKey);
  FIELD(int, hat);
  // Like vip and roleKey, the value at the time of writing. It doesn't follow the speaker's later
  // progress.
  FIELD(int, level);
  FIELD(int64_t, guild);  // 0: to all players
};
struct Talk {
  // Lines of the world and of all guilds in one list, oldest first. Keep relies on this order.
  FIELD(std::vector<SaidLine>, lines);
};
struct Unheard {
  FIELD(std::vector<SaidLine>, lines);
};  // whispers that the player hasn't read
struct Talker {  // counts how fast a player writes
  FIELD(int64_t, since);
  FIELD(int, lines);
};

struct To {  // the channels
  // Clients send and receive these numbers, so they can't be renumbered on the server alone.
  enum {
    Combined = 0,
    Near = 1,
    Everybody = 2,
    Whisper = 3,
    Team = 4,
    Guild = 6,
    WholeWorld = 7,
    Recruiting = 8,
    System = 9,
    Trumpet = 11,
    Fishing = 12
  };
};
static constexpr size_t Remembered = 30;

static bool Hears(Player& who, const Player& speaker, int channel) {
  auto shares = [&](const char* property) {
    // The value must be above 0, or all players without a team would count as one team.
    return speaker.Long(property) > 0 && speaker.Long(property) == who.Long(property);
  };
  switch (channel) {
    case To::Team: return &who == &speaker || shares("TeamID");
    case To::Guild: return &who == &speaker || shares("GuildGuid");
    case To::Near: return who.scene.Get() == speaker.scene.Get() && glm::distance(who.at, speaker.at) < 30;
    // Everybody means all in the same scene, at any distance. The channel for all scenes is
    // WholeWorld.
    case To::Everybody: return who.scene.Get() == speaker.scene.Get();
    // A speaker without such a leader reaches nobody, not even himself.
    case To::Fishing: return shares("GoFishingLeaderGuid");
    // In all other channels clients hide such lines by themselves.
    case To::Trumpet: return !Blacklist::Has(who, speaker.name);
    default: return true;
  }
}

static SaidLine LineOf(const Player& p, const std::string& text, int64_t guild = 0) {
  return {
      p.name, text, double(p.world.Now()), p.Get(prop::VIPLevel), p.Get(prop::RoleKey), 0, p.Get(prop::Level), guild};
}
// Adds a line, and keeps only the latest ones of each guild or speaker.
template <auto whose>
static void Keep(std::vector<SaidLine>& lines, const SaidLine& line) {
  lines.push_back(line);
  // Each call adds one line, so removing one is enough. The first match is the oldest: the 31st
  // world line pushes out the first world line and leaves the guilds' lines alone.
  if (size_t(std::ranges::count(lines, line.*whose, whose)) > Remembered)
    lines.erase(std::ranges::find(lines, line.*whose, whose));
}
static void Remember(Player& p, int channel, const std::string& text) {
  if (channel != To::WholeWorld && channel != To::Guild) return;
  const int64_t guild = channel == To::Guild ? p.Get(prop::GuildGuid) : 0;
  Keep<&SaidLine::guild>(p.world.State<Talk>().lines, LineOf(p, text, guild));
}
// Returns all lists that may have lines of a player. Players with unread whispers have the speaker among their
// contacts.
static std::vector<std::vector<SaidLine>*> KeptOf(World& world, const std::string& speaker) {
  // The pointers lead into the states themselves, so callers change the kept lines in place.
  std::vector<std::vector<SaidLine>*> all{&world.State<Talk>().lines};
  for (auto& [name, role] : world.accounts.AllRoles())
    if (RecentContacts::Has(role, speaker)) all.push_back(&role->State<Unheard>().lines);
  return all;
}

static void ShowUnread(Player& p) {
  constexpr int OnFriends = 17;
  const auto recent = RecentContacts::Of(p);
  bool isUnread = false;
  // The light stands for all contacts together, so it goes out only when none has unread lines
  // left.
  for (const RecentContacts& who : recent) isUnread |= who.unread > 0;
  Light(p, OnFriends, isUnread);
}
static void AddRecent(Player& p, const Player& partner, bool isUnread) {
  auto recent = RecentContacts::Of(p);
  int row = recent.IndexOf(partner.name);
  // A known partner keeps the row and its count of unread lines. Only a new one gets a row.
  if (row < 0) row = recent.Put({.name = partner.name, .roleKey = partner.Get(prop::RoleKey)});
  if (isUnread) {
    recent.Set(row, &RecentContacts::unread, recent[row].unread + 1);
    ShowUnread(p);
  }
}

static ChatWords WordsOf(const SaidLine& line) {
  return {line.name, 0, line.text, line.time, line.vip, line.roleKey, line.hat, line.level};
}
static void Tell(Player& who, int channel, const SaidLine& line, const std::string& target = "") {
  who.Send(ChatLine{channel, WordsOf(line), target});
}
static void Whisper(Player& p, Player& partner, const std::string& text) {
  const SaidLine line = LineOf(p, text);
  AddRecent(p, partner, false);
  // The partner must have the speaker as a contact before the line is kept, or KeptOf would miss
  // it after a new name or a deletion.
  AddRecent(partner, p, true);
  Tell(p, To::Whisper, line, partner.name);
  Tell(partner, To::Whisper, line, partner.name);
  constexpr size_t most = 300;  // of all speakers together
  auto& lines = partner.State<Unheard>().lines;
  Keep<&SaidLine::name>(lines, line);
  // Ten speakers with 30 lines each fill the list. A line from an eleventh then pushes out the
  // oldest line, whoever wrote it.
  if (lines.size() > most) lines.erase(lines.begin());
}
// Sends unread whispers. Clients ignore those that they have already.
static void TellUnheard(Player& p, const std::string& speaker = "") {
  // Sending doesn't remove the lines. They stay until ForgetLinesOf, so a lost connection loses no
  // whisper.
  for (const SaidLine& line : p.State<Unheard>().lines)
    if (speaker.empty() || line.name == speaker) Tell(p, To::Whisper, line, p.name);
}
static void ForgetLinesOf(Player& p, const std::string& speaker) {
  std::erase_if(p.State<Unheard>().lines, [&](const SaidLine& line) { return line.name == speaker; });
}

// Takes gold if the player has no trumpet. A player who has just used the last one may still see it, and then pays
// nothing.
static bool PayForTrumpet(Player& p) {
  const auto price = [](const char* key) { return ParseInt(PriceNamed("ChatTrumpet", key)); };
  const Amounts trumpet{{price("Expand"), 1}};
  // Gold is 0 if the player can pay with a trumpet, and this 0 selects the trumpet as payment in
  // the next line.
  const int gold = CanPay(p, trumpet) ? 0 : price("GoldNum");
  // The price is checked first, and if that fails, Pay isn't called and nothing is taken.
  return HasSeenPrice(p, "trumpet", gold) && Pay(p, gold > 0 ? Amounts{GoldFor(p, gold)} : trumpet);
}
bool Say(Player& p, int channel, const std::string& text, const std::string& to) {
  constexpr int mostLetters = 600;  // enough for the address of a recording
  if (Trim(text).empty() || CharCount(text) > mostLetters) return false;
  // A time in milliseconds, not a switch: "silent 60" sets it to 60000 after now, and it runs out
  // by itself.
  if (p.Get(prop::SilentTm) > p.world.Now()) return No(p, "chat_silent");
  if (IsFlood<Talker>(p)) return No(p, "chat_too_fast");
  // Either level 90 or VIP level 1 is enough.
  if (channel == To::WholeWorld && p.Get(prop::Level) < 90 && p.Get(prop::VIPLevel) < 1)
    return No(p, "text_worldtalk_fail");
  if (channel == To::Team && p.Get(prop::TeamID) == 0) return No(p, "chat_no_team");
  // Remember depends on this check: a guild line with guild 0 would be kept as a line to the whole
  // world.
  if (channel == To::Guild && p.Get(prop::GuildGuid) == 0) return No(p, "chat_no_guild");
  if (channel == To::Combined) channel = To::Everybody;
  // Players can't speak as System. This comes after Combined has been replaced, so listeners never
  // get channel 0 from here.
  if (channel == To::System || channel < To::Combined || channel > To::Fishing) return false;
  // Paid after all other checks, so that a refused line costs nothing.
  if (channel == To::Trumpet && !PayForTrumpet(p)) return No(p, "chat_no_trumpet");
  if (channel == To::Trumpet) GivesAway(p);

  if (channel == To::Whisper) {
    Ref<Player> partner = RoleOrWord(p, to);
    if (!partner || partner == &p) return false;
    // Asked before Whisper, so a refused line leaves no contact, no unread count and no kept copy.
    if (Blacklist::Has(partner, p.name)) return No(p, "chat_refused", {to});
    Whisper(p, *partner, text);
    return true;
  }
  Remember(p, channel, text);
  // The speaker is among these players and gets his own line back in the same way.
  for (const Ref<Player>& who : p.world.accounts.Playing())
    if (Hears(*who, p, channel)) Tell(*who, channel, LineOf(p, text));
  return true;
}
void ReadTalkWith(Player& p, const std::string& speaker) {
  // The count must be 0 before ShowUnread adds up the contacts, or the light would stay on.
  RecentContacts::Of(p).Set(RecentContacts::Of(p).IndexOf(speaker), &RecentContacts::unread, 0);
  ForgetLinesOf(p, speaker);
  ShowUnread(p);
}

static void SendHistory(Player& p, int channel) {
  const int64_t guild = channel == To::Guild ? p.Get(prop::GuildGuid) : 0;
  if (channel != To::WholeWorld && channel != To::Guild) return;
  WorldTalk world;
  GuildTalk ofGuild;
  for (const SaidLine& line : p.world.State<Talk>().lines) {
    // Goes by the guild that the player is in now: a new member sees earlier lines, and a former
    // member doesn't.
    if (line.guild != guild) continue;
    if (guild == 0) world.lines.push_back(WordsOf(line));
    else ofGuild.lines.push_back({WordsOf(line)});
  }
  // Chosen by channel, not by guild: a player without a guild who asks for guild lines has guild 0
  // here, and gets an empty guild list instead of the world's lines.
  p.Send(channel == To::Guild ? LastOf(p.world.write, ofGuild) : LastOf(p.world.write, world));
}

template <IsCommand Hide>
static void Hides(const char* property) {
  // The handler keeps only the pointer and runs long after this call, so the property must be a
  // string literal.
  On<Hide>([property](Player& p, const Hide& channel) { p.Set(property, int(channel.isHidden)); });
}

ANSWERS {
  On<SpeakInChat>([](Player& p, const SpeakInChat& his) { Say(p, his.channel, his.text, his.to.value_or("")); });
  On<SeeChatHistory>([](Player& p, const SeeChatHistory& wish) { SendHistory(p, wish.channel); });
  On<AddRecentContact>([](Player& p, const AddRecentContact& who) {
    if (Ref<Player> partner = RoleOrWord(p, who.name); partner && partner != &p) AddRecent(p, *partner, false);
  });
  On<ReadWhispers>([](Player& p, const ReadWhispers& of) {
    TellUnheard(p, of.name);  // the player may open the chat before all whispers were sent
    ReadTalkWith(p, of.name);
  });
  On<ForgetContact>([](Player& p, const ForgetContact& who) {
    // Contact and kept whispers go together, because KeptOf finds whispers only through the
    // contacts.
    RecentContacts::Of(p).RemoveOf(who.name);
    ForgetLinesOf(p, who.name);
    ShowUnread(p);
  });
  When(CameBack, [](Player& p) { TellUnheard(p); });  // the client may have been started anew
  When(SceneEntered, ShowUnread);
  On<WritePhrase>([](Player& p, const WritePhrase& his) {
    constexpr int mostLetters = 40;
    // Only phrases that the role already has can be rewritten, so a client can't add rows with
    // numbers of its own.
    if (!ReadyPhrases::Has(p, his.phrase) || Trim(his.text).empty()) return;
    // A longer text is cut to 40 letters, not refused as in Say.
    ReadyPhrases::Of(p).Put({.phrase = his.phrase, .text = SubText(his.text, 0, mostLetters)});
    p.Send(PhraseWritten());
  });
  When(Renamed, [](Player& p, const std::string& before) {
    for (auto* lines : KeptOf(p.world, before))
      for (SaidLine& line : *lines)
        if (line.name == before) line.name = p.name;
  });
  When(Deleted, [](Player& p) {
    for (auto* lines : KeptOf(p.world, p.name)) std::erase_if(*lines, [&](auto& line) { return line.name == p.name; });
  });
  FollowNames<&RecentContacts::name>();  // after these two, because they look in this record
  When(NewRole, [](Player& p) {
    // Phrases count from 0 and their text keys from 1: phrase 0 gets "chat_edit_1", phrase 5 gets
    // "chat_edit_6".
    for (int i = 0; i < 6; ++i) ReadyPhrases::Of(p).Put({.phrase = i, .text = "chat_edit_" + std::to_string(i + 1)});
  });

  Hides<HideWorldChannel>("WorldChannelSet");
  Hides<HideGuildChannel>("GuildChannelSet");
  Hides<HideTeamChannel>("TeamChannelSet");
  Hides<HideRecruitingChannel>("MakeTeamChannelSet");
  Hides<HideSystemChannel>("SystemChannelSet");
  On<ShowAllChannels>([](Player& p) {
    // These names with "ChannelSet" must match the properties given to Hides above: "MakeTeam"
    // becomes "MakeTeamChannelSet".
    for (const char* channel : {"World", "Guild", "Team", "MakeTeam", "System"})
      p.Set(std::string(channel) + "ChannelSet", 0);
  });
  On<ClearChatScreen>([](Player&) {});  // nothing to do: the client clears its own screen

  Word("silent SECONDS: keeps the player from writing in the chat",
      [](Player& p, Args a) { p.Set(prop::SilentTm, p.world.Now() + a.Long(0) * 1000); });
}

}  // namespace sandbox
