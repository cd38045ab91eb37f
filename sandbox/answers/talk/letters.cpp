#include "sandbox/answers/talk/letters.h"

#include "records/letters.h"
#include "sandbox/answers/answers.h"
#include "sandbox/world/coins.h"
#include "sandbox/world/needs.h"
#include "tables/mail.h"

namespace sandbox {

// Letters with items. They stay until the player deletes them, which is possible once the items are taken.

struct Mail {
  FIELD(int64_t, last);  // number of the latest letter
};

// Returns how many items fit into one letter. Gold and silver have lines of their own.
static std::ptrdiff_t FirstOnes(const Amounts& things) {
  constexpr std::ptrdiff_t most = 6, mostInSlots = 5;
  std::ptrdiff_t shown = 0, inSlots = 0;
  for (const ThingCount& each : things) {
    const bool hasLine = std::ranges::count(std::array{Gold, BoundGold, Silver}, CapitalType(-InPurse(each.thing)));
    if (shown == most || (!hasLine && ++inSlots > mostInSlots)) break;
    ++shown;
  }
  return shown;
}
void SendLetter(Player& p, const std::string& title, const std::string& text, const Amounts& things) {
  if (const auto first = FirstOnes(things); first < std::ssize(things)) {
    SendLetter(p, title, text, Amounts(things.begin(), things.begin() + first));
    return SendLetter(p, title, text, Amounts(things.begin() + first, things.end()));
  }
  std::string appendix;
  for (auto& [thing, count] : AsThings(things)) appendix += Format("<obj cfg=\"{0}\" amount=\"{1}\"/>", {thing, count});
  if (!appendix.empty()) {
    appendix = "<mail>" + appendix + "</mail>";
    Gets(p, "mail with items");
  }
  Letters::Of(p).Put({.letter = ++p.State<Mail>().last,
      .sender = "system",
      .title = title,
      .text = text,
      .appendix = appendix,
      .date = p.world.LocalDate()});
}

static bool HasMore(const Letters& letter) { return letter.taken == 0 && !letter.appendix.empty(); }

// Reads the items that SendLetter has written: <mail> with entries <obj cfg="1" amount="2"/>.
static Amounts Read(const std::string& appendix) {
  Amounts things;
  const auto fields = Split(appendix, '"');
  for (size_t i = 3; i < fields.size(); i += 4)
    things.emplace_back(InPurse(ParseInt(fields[i - 2])), ParseLong(fields[i]));
  return things;
}
// Takes the items. If nothing has room, it returns false and the letter keeps them. If only some have room, the others
// come in a new letter.
static bool Take(Player& p, Letters letter) {
  if (!HasMore(letter)) return true;
  const Amounts things = Read(letter.appendix);
  if (!HasRoomForSome(p, things)) return false;
  letter.taken = letter.read = 1;
  Letters::Of(p).Put(letter);
  Give(p, things);
  return true;
}
struct LostRoles {  // lost roles; the account's next role is told about it
  FIELD(std::vector<std::string>, accounts);
};

void SendLetter(Player& p, int letter) {
  auto row = ConfigManager::Get<MailMainCfgLoader>()->GetConfig(letter);
  if (!row) return LogWarning(Format("mail_main_cfg has no {0}", {letter}));
  SendLetter(p, row->Title, row->Content, row->dropList);
}
void SendEarned(Player& p, const std::string& from, const std::function<void()>& take, const std::string& text) {
  const Amounts earned = Collect(p, [&] {
    for (std::string before = "none yet"; before != p.collected->Text();) {
      before = p.collected->Text();
      take();
    }
  });
  if (!earned.empty()) SendLetter(p, "letter_earned", text + "#" + from, earned);
}

ANSWERS {
  On<ReadLetter>([](Player& p, const ReadLetter& his) {
    auto letters = Letters::Of(p);
    letters.Set(letters.IndexOf(his.letter), &Letters::read, 1);
  });
  On<TakeLetterThings>([](Player& p, const TakeLetterThings& wish) {
    const auto letters = Letters::Of(p);
    bool areTaken = true;
    // Only the present letters: taking items may add new ones.
    for (int row = 0, last = letters.Count(); row < last; ++row)
      if (wish.all || letters[row].letter == wish.letter) Guarded([&] { areTaken &= Take(p, letters[row]); });
    if (!areTaken) p.Notice("letter_stays");
  });
  On<ThrowAwayLetters>([](Player& p, const ThrowAwayLetters& his) {
    for (int64_t letter : his.letters)
      if (!HasMore(*Letters::Find(p, letter))) Letters::Of(p).RemoveOf(letter);
  });
  When(ThingAwaited, [](Player& p, int thing, int64_t& count) {
    for (const Letters& letter : Letters::Of(p))
      if (HasMore(letter))
        for (const ThingCount& each : Read(letter.appendix))
          if (each.thing == thing) count += each.count;
  });
  When(NoRoomFor,
      [](Player& p, const Amounts& things) { SendLetter(p, "letter_no_room", "letter_no_room_text", things); });
  When(
      RoleLost, [](World& world, const std::string& account) { world.State<LostRoles>().accounts.push_back(account); });
  When(NewRole, [](Player& p) {
    if (std::erase(p.world.State<LostRoles>().accounts, p.account) > 0)
      SendLetter(p, "letter_role_lost", "letter_role_lost_text");
  });
  When(SetBack, [](Player& p) { SendLetter(p, "letter_set_back", "letter_set_back_text"); });
  When(NewRole, [](Player& p) { SendLetter(p, "letter_welcome", "letter_welcome_text#" + p.name, {{20210001, 5}}); });
  Word("mail TITLE TEXT [CONFIG COUNT]...: sends the player mail with items", [](Player& p, Args a) {
    Amounts things;
    for (int i = 2; i < a.Count(); i += 2) things.emplace_back(a.Int(i), a.Int(i + 1, 1));
    SendLetter(p, a.Text(0), a.Text(1), things);
  });
}

}  // namespace sandbox
