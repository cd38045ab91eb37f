/*
 * Gives typed words access to the live objects of the world. A console line arrives as a
 * RunServerCommand and runs through Say, and its text comes back as a notice. Commands that change
 * or read an object let Find turn their first word into one, then work on its properties or
 * records. Others bypass the server's state and send the client a message or a record directly,
 * with Values giving each word its type. A wrong name ends a command with an exception whose text
 * says what is missing.
 */
#include "net/server_talk.h"
#include "records/notices.h"
#include "sandbox/answers/answers.h"
#include "sandbox/answers/red_points.h"

namespace sandbox {

// The developers' console, and server commands that can change anything.

// Finds an object by a name such as me, scene, a player's name, object:12, npc:6002 (a person or monster here), view:6,
// or item:6:3 (place 3 of container 6).
static Ref<SceneObject> FindInhabitant(Player& p, int config) {
  // Several inhabitants can share one configId. The first one in the scene's order that isn't dead
  // is taken.
  for (auto& who : p.scene->Objects())
    if (who->configId == config && who->Get(prop::Dead) == 0) return who;
  return nullptr;
}
// In item:VIEW:N, a number above 10'000 is passed to the container's Find, and a smaller one is a
// place: item:6:3 asks At(3), item:6:10001 asks Find(10001). A text without a known prefix is
// looked up as the name of a role.
ServerObject& Find(Player& p, std::string_view what) {
  const std::vector<std::string_view> parts = Split(what, ':');
  // A part that was left out counts as 0, so "item:6" asks for place 0.
  auto number = [&](size_t part) { return part < parts.size() ? ParseInt(parts[part]) : 0; };
  Ref<ServerObject> found;
  if (what.empty() || what == "me") return p;
  if (what == "scene") found = p.scene.Get();
  else if (parts[0] == "object") found = p.scene->Find(number(1));
  else if (parts[0] == "npc") found = FindInhabitant(p, number(1));
  else if (parts[0] == "view") return p.Bag(number(1));
  else if (parts[0] == "item")
    found = number(2) > 10'000 ? p.Bag(number(1)).Find(number(2)) : p.Bag(number(1)).At(number(2));
  else found = p.world.accounts.Role(what);
  // Each branch that can come up empty ends here, so callers may use the reference without a
  // check.
  return found ? *found : throw std::runtime_error("there is no " + std::string(what));
}

// Narrows Find to objects in a scene. An unknown name already fails in Find; an object of another
// type fails here.
SceneObject& FindSomebody(Player& p, std::string_view who) {
  if (auto* somebody = dynamic_cast<SceneObject*>(&Find(p, who))) return *somebody;
  throw std::runtime_error(std::string(who) + " is nobody");
}

// Returns each word as a whole number, a fraction or a text.
static std::vector<Variant> Values(Args words) {
  // The narrowest type that fits wins: 100 becomes an int, 3000000000 an int64_t, 0.5 a double.
  // Double has to come after the whole numbers, because it would accept them too.
  std::vector<Variant> values;
  for (const Variant& word : words) {
    const std::string& text = word.GetString();
    if (auto whole = ToNumber<int>(text)) values.push_back(*whole);
    else if (auto large = ToNumber<int64_t>(text)) values.push_back(*large);
    else if (auto real = ToNumber<double>(text)) values.push_back(*real);
    else values.push_back(text);
  }
  return values;
}

ANSWERS {
  On<RunServerCommand>([](Player& p, const RunServerCommand& said) {
    const std::string answer = Say(p.world, &p, said.words);
    // A command without an answer still gets a reply, so that the user sees that it ran.
    p.Send(SystemNotice{.kind = SystemNotice::AnswersConsole, .key = answer.empty() ? "succeeded" : answer});
  });
  // A console line that begins with @ calls a function of the client by its name.
  On<CallClient>([](Player& p, const CallClient& call) { p.Send(ClientCalled{.line = call.line}); });

  Word("help: lists all server commands", [](World&, Args) {
    std::string all;
    for (auto& [name, word] : AnswerTable::Instance().words) all += (all.empty() ? "" : "\n") + word.usage;
    return all;
  });
  Word("as ROLE WORDS...: runs a server command for another player", [](World& world, Args a) {
    Ref<Player> player = world.accounts.Role(a.Text(0));
    if (!player) throw std::runtime_error("there is no " + a.Text(0));
    std::string line;
    // The words are already split. Quotes keep a word with spaces in one piece when the line is
    // read again.
    for (const Variant& word : a.From(1)) line += "\"" + word.GetString() + "\" ";
    return Say(world, player.get(), line);
  });

  Word("id: returns the player's object ID in the scene", [](Player& p, Args) { return std::to_string(p.id); });

  // WHAT is me, scene, a player's name, object:ID, npc:ID, view:ID or item:VIEW:SLOT.
  Word("set [WHAT] PROPERTY VALUE: changes a property", [](Player& p, Args a) {
    // The index of PROPERTY, 0 or 1. "set Level 5" has two words and means the player; in "set
    // npc:6002 Level 5" everything moves by one.
    const int at = a.Count() > 2;
    Find(p, at ? a.Text(0) : "me").Set(a.Text(at), a[at + 1]);
    LookForMore(p);
  });
  Word("get [WHAT] PROPERTY: returns a property", [](Player& p, Args a) {
    const int at = a.Count() > 1;
    return Find(p, at ? a.Text(0) : "me").Get(a.Text(at)).ToString();
  });
  Word("row WHAT RECORD VALUES...: adds a row at the end of a record", [](Player& p, Args a) {
    const Args values = a.From(2);
    Find(p, a.Text(0)).Record(a.Text(1)).Add(RecordRow(values.begin(), values.end()));
  });
  Word("cell WHAT RECORD ROW COLUMN VALUE: changes a cell of a record",
      [](Player& p, Args a) { Find(p, a.Text(0)).Record(a.Text(1)).Set(a.Int(2), a.Int(3), a[4]); });
  Word("unrow WHAT RECORD [ROW]: removes a row, or all rows", [](Player& p, Args a) {
    Records record = Find(p, a.Text(0)).Record(a.Text(1));
    // Tests the count and not the value, because leaving ROW out must differ from naming row 0.
    if (a.Count() > 2) {
      record.Remove(a.Int(2));
    } else {
      record.Clear();
    }
  });
  Word("message NAME VALUES...: sends the client a numbered message, such as SERVER_CUSTOMMSG_ADD_EXP 100 1",
      [](Player& p, Args a) {
    auto message = ValueOf<SERVER_CUSTOM_MESSAGE_ENUM>(a.Text(0));
    // The name may also be a number. A result of 0 means that it is neither, so message 0 can't be
    // sent by its number.
    if (!message && ParseInt(a.Text(0)) == 0) throw std::runtime_error("there is no message " + a.Text(0));
    p.Send(p.world.write.Custom(message.value_or(SERVER_CUSTOM_MESSAGE_ENUM(a.Int(0))), Values(a.From(1))));
  });
  Word("virtual RECORD COLUMNS VALUES...: sends the client a record that only the client keeps", [](Player& p, Args a) {
    const std::vector<Variant> values = Values(a.From(2));
    std::vector<RecordRow> rows;
    // At least 1, or the loop below would never advance. Values that don't fill a whole row are
    // dropped: five values in two columns give two rows.
    const size_t columns = std::max(1, a.Int(1));
    for (size_t at = 0; at + columns <= values.size(); at += columns)
      rows.emplace_back(values.begin() + at, values.begin() + at + columns);
    p.SendVirtualRecord(a.Text(0), rows);
  });
}

}  // namespace sandbox
