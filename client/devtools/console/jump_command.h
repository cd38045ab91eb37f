#pragma once
#include <functional>
#include <stdexcept>

#include "base/callback.h"
#include "platform/scene/scene.h"

// Commands for developers: a line names one and gives its arguments, "startai 100002". Any function becomes a
// command with one line beside it, and its parameters say what a line may contain:
//
//   static void OpenGameUI(std::string panel) { OpenPanel(panel); }
//   CONSOLE_COMMAND(OpenGameUI, {.commandName = "openui", .help = "open ui"});  // command_text.h
//
// What is wrong with a line is thrown as a JumpCommandException; what comes out of it goes to the log.
struct JumpCommandException : std::runtime_error {
  using runtime_error::runtime_error;
};

struct CommandItem {
  std::string commandName, help;
  std::string gameObjFullName;  // the path of the node whose component runs it
};

// One function under the name of a command.
class JumpCommandObject {
 public:
  struct Function {
    std::string name;
    const std::type_info* component = nullptr;  // that it belongs to; none: a function of its own
    std::vector<std::string> parameters;        // the names of their types
    std::function<std::string(const std::vector<std::string>& arguments, Component* target)> call;  // gives its result
  };
  JumpCommandObject(const CommandItem& item, Function method)
      : Name(item.commandName),
        Help(item.help),
        GameObjFullName(item.gameObjFullName),
        Method(std::move(method)) {}

  std::string Name, Help, GameObjFullName;
  Function Method;

  bool Call(const std::vector<std::string>& arguments, Ref<Component> target, bool print = false) const;
  std::string ToString() const;  // a line that describes it
};

class JumpCommand {
 public:
  static void Init();  // all commands, and the lines of earlier runs
  static void Deinit();  // keeps the last lines for the next run
  static void RegisterAllCommandObjects();

  // Behind the name, "-p" logs the result, and "-a" runs it on every component of its class.
  static void Execute(const std::string& line);
  static std::vector<std::string> ParseArguments(std::string_view line) { return Cut(line, ' '); }

  static bool ConstainsCommand(std::string_view name);
  // the one after it; "": none
  static std::string GetAutoCompletionCommand(std::string_view prefix, std::string_view current);
  static std::vector<std::string> GetAutoCompletionCommands(std::string_view prefix);
  static std::vector<JumpCommandObject> GetAutoCompletionCommandObjects(std::string_view prefix);
  static void OutputAllCommnd(std::string prefix);

  static inline Ref<Object> Callee;  // the node whose components run commands without a path
  static inline CallbackList<Ref<Object>> OnChangeCallee;
  static void SetCallee(Ref<Object> callee);  // lasting
  static Ref<Component> FindComponent(const std::string& path, const ClassInfo& type);  // on a node that is shown

  static void AddHistory(const std::string& line);
  static std::string GetHistory(int index);  // 0: the newest
  static int HistoryNum() { return int(History.size()); }
  static void CleanHistory();
  static void ReadHistoryFile();
  static void SaveHistoryFile();

  // not within quotes; empty pieces fall away
  static std::vector<std::string> Cut(std::string_view line, char separator);
  static bool Mark(CommandItem item, std::function<JumpCommandObject::Function()> describe);

 private:
  static constexpr int MaxHistoryNum = 100;
  static inline std::vector<JumpCommandObject> mCmdLst;  // those of one name are tried one after another
  static inline std::vector<std::string> History;  // a ring
  static inline int FirstHistoryIndex = -1;
  static inline std::string historyFile;
};
