#pragma once
#include <functional>
#include <stdexcept>

#include "base/callback.h"
#include "platform/scene/scene.h"

// Commands for developers. A line contains a name and arguments: "startai 100002". To make a function a command, add
// one line after it. Its parameters define the arguments:
//
//   static void OpenGameUI(std::string panel) { OpenPanel(panel); }
//   CONSOLE_COMMAND(OpenGameUI, {.commandName = "openui", .help = "open ui"});  // command_text.h
//
// Errors in a line are thrown as JumpCommandException. The result goes to the log.
struct JumpCommandException : std::runtime_error {
  using runtime_error::runtime_error;
};

struct CommandItem {
  std::string commandName, help;
  std::string gameObjFullName;  // the path of the node whose component runs the command
};

// A function with the name of its command.
class JumpCommandObject {
 public:
  struct Function {
    std::string name;
    const std::type_info* component = nullptr;  // the component that it belongs to; none: a plain function
    std::vector<std::string> parameters;        // the names of their types
    // Returns the result.
    std::function<std::string(const std::vector<std::string>& arguments, Component* target)> call;
  };
  JumpCommandObject(const CommandItem& item, Function method)
      : Name(item.commandName),
        Help(item.help),
        GameObjFullName(item.gameObjFullName),
        Method(std::move(method)) {}

  std::string Name, Help, GameObjFullName;
  Function Method;

  bool Call(const std::vector<std::string>& arguments, Ref<Component> target, bool print = false) const;
  std::string ToString() const;  // returns a line that describes it
};

class JumpCommand {
 public:
  static void Init();  // loads all commands, and the history of earlier runs
  static void Deinit();  // saves the history for the next run
  static void RegisterAllCommandObjects();

  // After the name, "-p" logs the result, and "-a" runs the command on every component of its class.
  static void Execute(const std::string& line);
  static std::vector<std::string> ParseArguments(std::string_view line) { return Cut(line, ' '); }

  static bool ConstainsCommand(std::string_view name);
  // Returns the next command after `current` that begins with `prefix`, or "".
  static std::string GetAutoCompletionCommand(std::string_view prefix, std::string_view current);
  static std::vector<std::string> GetAutoCompletionCommands(std::string_view prefix);
  static std::vector<JumpCommandObject> GetAutoCompletionCommandObjects(std::string_view prefix);
  static void OutputAllCommnd(std::string prefix);

  static inline Ref<Object> Callee;  // the node whose components run commands without a path
  static inline CallbackList<Ref<Object>> OnChangeCallee;
  static void SetCallee(Ref<Object> callee);  // lasting
  static Ref<Component> FindComponent(const std::string& path, const ClassInfo& type);  // only on visible nodes

  static void AddHistory(const std::string& line);
  static std::string GetHistory(int index);  // 0: the newest
  static int HistoryNum() { return int(History.size()); }
  static void CleanHistory();
  static void ReadHistoryFile();
  static void SaveHistoryFile();

  // Ignores separators within quotes, and leaves out empty pieces.
  static std::vector<std::string> Cut(std::string_view line, char separator);
  static bool Mark(CommandItem item, std::function<JumpCommandObject::Function()> describe);

 private:
  static constexpr int MaxHistoryNum = 100;
  static inline std::vector<JumpCommandObject> mCmdLst;  // commands with the same name are tried one after another
  static inline std::vector<std::string> History;  // a ring buffer
  static inline int FirstHistoryIndex = -1;
  static inline std::string historyFile;
};
