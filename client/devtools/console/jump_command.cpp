/*
 * Keeps the list of developer commands, runs typed lines and stores their history. Functions are
 * marked while the program starts, and Init later turns these marks into command objects, so it
 * has to run before Execute can find a command. Execute cuts a line into words, takes out the
 * options, and tries the commands of that name in turn until one doesn't throw. The history is a
 * ring buffer that Init fills from a file and Deinit writes back.
 */
#include "devtools/console/jump_command.h"

#include <algorithm>
#include <cctype>
#include <sstream>

#include "base/text.h"
#include "platform/device/files.h"
#include "platform/device/folders.h"

namespace {
struct Marked {
  CommandItem item;
  std::function<JumpCommandObject::Function()> describe;
};
// The list is created on first use, because Mark is called while static variables of other source
// files are initialised, in no fixed order between files. A plain global might not exist yet.
std::vector<Marked>& AllMarked() {
  static std::vector<Marked> all;
  return all;
}
std::string Upper(std::string_view text) {
  std::string upper(text);
  for (char& letter : upper)
    if (letter >= 'a' && letter <= 'z') letter -= 'a' - 'A';
  return upper;
}
}  // namespace

// ---- a command

bool JumpCommandObject::Call(const std::vector<std::string>& arguments, Ref<Component> target, bool print) const {
  // A method of a component needs an object to run on. This also guards the dereference of the
  // target in CommandText::Describe.
  if (Method.component && !target)
    throw JumpCommandException(
        "Missing component \"" + std::string(FindClass(*Method.component)->name) + "\" to execute command");
  const std::string result = Method.call(arguments, target.get());
  if (print) LogInfo(result);
  return true;
}

std::string JumpCommandObject::ToString() const {
  std::string line = Name;
  // Pads short names to ten characters so that the types line up: "gm" gets eight spaces. std::max
  // keeps resize from cutting longer names.
  line.resize(std::max<size_t>(line.size(), 10), ' ');
  std::string types;
  for (const std::string& type : Method.parameters) types += (types.empty() ? "" : " ") + type;
  return line + " " + types + "   " + (Help.empty() ? "" : "\"" + Help + "\"");
}

// ---- the list of commands

bool JumpCommand::Mark(CommandItem item, std::function<JumpCommandObject::Function()> describe) {
  AllMarked().push_back({std::move(item), std::move(describe)});
  return true;
}
void JumpCommand::RegisterAllCommandObjects() {
  // Clearing first lets this be called again without listing commands twice.
  mCmdLst.clear();
  for (auto& [item, describe] : AllMarked()) mCmdLst.emplace_back(item, describe());
}

void JumpCommand::Init() {
  RegisterAllCommandObjects();
  // The history must be empty before the file is read, because ReadHistoryFile appends to what is
  // there.
  CleanHistory();
  historyFile = Folders::Settings() + "/jumpcommand.history";
  if (!Files::Exists(historyFile)) Files::Write(historyFile, "", Files::Access::Owner);
  ReadHistoryFile();
}
void JumpCommand::Deinit() { SaveHistoryFile(); }

bool JumpCommand::ConstainsCommand(std::string_view name) {
  return std::ranges::any_of(mCmdLst, [&](const JumpCommandObject& command) { return command.Name == name; });
}
std::vector<JumpCommandObject> JumpCommand::GetAutoCompletionCommandObjects(std::string_view prefix) {
  std::vector<JumpCommandObject> fitting;
  // Ignores the case of ASCII letters, unlike ConstainsCommand and Execute, which need the exact
  // name.
  for (const JumpCommandObject& command : mCmdLst)
    if (Upper(command.Name).starts_with(Upper(prefix))) fitting.push_back(command);
  return fitting;
}
std::vector<std::string> JumpCommand::GetAutoCompletionCommands(std::string_view prefix) {
  std::vector<std::string> lines;
  for (const JumpCommandObject& command : GetAutoCompletionCommandObjects(prefix)) lines.push_back(command.ToString());
  return lines;
}
void JumpCommand::OutputAllCommnd(std::string prefix) {
  for (const std::string& line : GetAutoCompletionCommands(prefix)) LogInfo(line);
}
std::string JumpCommand::GetAutoCompletionCommand(std::string_view prefix, std::string_view current) {
  std::vector<std::string> names;
  for (const JumpCommandObject& command : GetAutoCompletionCommandObjects(prefix)) names.push_back(command.Name);
  std::ranges::sort(names);
  // Commands may share a name. If duplicates stayed, the entry after `current` could be the same
  // name, and completion would never get past it.
  names.erase(std::ranges::unique(names).begin(), names.end());
  if (names.empty()) return "";
  const auto at = std::ranges::find(names, current);
  // Wraps around: for the prefix "st", "startai" leads to "stopai" and that leads back to
  // "startai". An unknown `current` gives the first name.
  return at == names.end() || at + 1 == names.end() ? names.front() : *(at + 1);
}

// ---- running a line

std::vector<std::string> JumpCommand::Cut(std::string_view line, char separator) {
  // Starts with one piece, so that back() is valid from the first letter. Quotes stay in the
  // pieces for now and only switch splitting off: `openui "My Panel"` gives two pieces. A space as
  // separator stands for other white space too, such as tabs.
  std::vector<std::string> pieces(1);
  bool isQuoted = false;
  for (char letter : line) {
    if (letter == '"') isQuoted = !isQuoted;
    const bool ends =
        !isQuoted && (letter == separator || (separator == ' ' && std::isspace(static_cast<unsigned char>(letter))));
    if (ends) pieces.emplace_back();
    else pieces.back() += letter;
  }
  // Must come before the quotes are stripped: a piece of just two quotes survives here and becomes
  // an empty argument, while gaps from repeated separators disappear.
  std::erase(pieces, "");
  for (std::string& piece : pieces) {
    // In a piece of nothing but quotes the search gives npos, which min turns into the full
    // length, so the piece becomes empty.
    piece.erase(0, std::min(piece.find_first_not_of('"'), piece.size()));
    piece.erase(piece.find_last_not_of('"') + 1);
  }
  return pieces;
}

void JumpCommand::Execute(const std::string& line) {
  // Stored before anything can throw, so that a mistyped line can be recalled and corrected.
  AddHistory(line);
  std::vector<std::string> words = ParseArguments(line);
  if (words.empty()) return;
  bool print = false, everywhere = false;
  // Options count only directly after the name, and each is removed once read: "startai -p 100002"
  // leaves "startai" and "100002". The first other word ends the loop, so a later "-p" is an
  // ordinary argument.
  for (; words.size() > 1; words.erase(words.begin() + 1)) {
    const std::string& option = words[1];
    if (option != "-p" && option != "-a" && option != "-ap" && option != "-pa") break;
    print |= option.find('p') != option.npos;
    everywhere |= option.find('a') != option.npos;
  }
  // Also ensures that the loop below meets at least one command of this name, so `failure` is set
  // when it is thrown at the end.
  if (!ConstainsCommand(words[0])) throw JumpCommandException("Can not find command \"" + words[0] + "\"");

  const std::vector<std::string> arguments(words.begin() + 1, words.end());
  auto run = [&](const JumpCommandObject& command) {
    const std::type_info* type = command.Method.component;
    if (!type) {
      command.Call(arguments, nullptr, print);
      return;
    }
    const ClassInfo* info = FindClass(*type);
    if (everywhere) {
      // Loops over a separate list, so a command may add or remove top nodes meanwhile. Inactive
      // top nodes are skipped, and finding no matching component is no error.
      for (const Ref<Node>& top : std::vector(Scene::TopNodes()))
        for (const Ref<Component>& each :
            top->IsActive() ? top->GetAllBelow<Component>(false) : std::vector<Ref<Component>>())
          if (info->IsA(*each)) command.Call(arguments, each, print);
      return;
    }
    // The command's own path goes first, and the callee is used only if there is none.
    const Ref<Node> node = command.GameObjFullName.empty() ? Callee.As<Node>() : Scene::Find(command.GameObjFullName);
    if (!node) throw JumpCommandException("Missing game object to execute command");
    command.Call(arguments, node->GetByName(info->name), print);
  };
  std::optional<JumpCommandException> failure;
  // Works on a copy, so that a command may rebuild mCmdLst while it runs. The first call that
  // doesn't throw ends the search. Exceptions of other types leave at once, and if all candidates
  // fail, the last failure is reported.
  for (const JumpCommandObject& command : std::vector(mCmdLst)) {
    if (command.Name != words[0]) continue;
    try {
      return run(command);
    } catch (const JumpCommandException& error) {  // another function with this name may take these arguments
      failure = error;
    }
  }
  throw *failure;
}

void JumpCommand::SetCallee(Ref<Object> callee) {
  if (callee == Callee) return;
  // Set before the callbacks run, so listeners that read Callee see the new one. Setting the same
  // callee again notifies nobody.
  Callee = callee;
  OnChangeCallee(callee);
}
Ref<Component> JumpCommand::FindComponent(const std::string& path, const ClassInfo& type) {
  const Ref<Node> node = Scene::Find(path);
  return node && node->IsActive() ? node->GetByName(type.name) : nullptr;
}

// ---- history

void JumpCommand::AddHistory(const std::string& line) {
  // FirstHistoryIndex is the place of the newest line. It starts at -1, so the first line gets 0.
  // After place 99 it returns to 0 and overwrites the oldest line.
  FirstHistoryIndex = (FirstHistoryIndex + 1) % MaxHistoryNum;
  if (HistoryNum() == MaxHistoryNum) History[size_t(FirstHistoryIndex)] = line;
  else History.push_back(line);
}
std::string JumpCommand::GetHistory(int index) {
  if (index < 0 || index >= HistoryNum()) return "";
  // Adding MaxHistoryNum keeps the number from going negative: in a full buffer with the newest
  // line at 4, index 6 gives (4 + 100 - 6) % 100 = 98.
  return History[size_t((FirstHistoryIndex + MaxHistoryNum - index) % MaxHistoryNum)];
}
void JumpCommand::CleanHistory() {
  History.clear();
  FirstHistoryIndex = -1;
}
void JumpCommand::ReadHistoryFile() {
  std::istringstream lines(Files::Read(historyFile));
  for (std::string line; std::getline(lines, line);) AddHistory(line);
}
void JumpCommand::SaveHistoryFile() {
  std::string text;
  // Writes the oldest line first, so that reading the file back in order makes the newest line the
  // last one added.
  for (int i = HistoryNum() - 1; i >= 0; --i) text += GetHistory(i) + "\n";
  Files::Write(historyFile, text, Files::Access::Owner);
}
