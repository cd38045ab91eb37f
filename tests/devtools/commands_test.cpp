#include <gtest/gtest.h>

#include "devtools/console/command_text.h"
#include "platform/device/files.h"
#include "platform/device/folders.h"

namespace {
std::string said;
struct CommandTarget : Component {
  void Say(std::string text, int times) {
    for (int i = 0; i < times; ++i) said += node->name + ":" + text + " ";
  }
};
void Either(int number) { said += "number " + std::to_string(number); }
void EitherText(std::string text) { said += "text " + text; }
double Half(double value) { return value / 2; }
REGISTER(CommandTarget);
CONSOLE_COMMAND(CommandTarget::Say, {.commandName = "say", .help = "says it"}, 1);
CONSOLE_COMMAND(Either, {.commandName = "either"});
CONSOLE_COMMAND(EitherText, {.commandName = "either"});
CONSOLE_COMMAND(Half, {.commandName = "half"});

struct Commands : testing::Test {
  void SetUp() override {
    Folders::SetData(testing::TempDir() + "/commands");
    Files::Delete(Folders::Settings() + "/jumpcommand.history");
    JumpCommand::Init();
    said.clear();
  }
  void TearDown() override {
    JumpCommand::Deinit();
    Scene::Stop();
  }
  static std::string Run(const std::string& line) {
    said.clear();
    try {
      JumpCommand::Execute(line);
    } catch (const JumpCommandException& error) { return error.what(); }
    return said;
  }
};
}  // namespace

TEST_F(Commands, TakeTheirArgumentsFromALine) {
  Scene::Add("One")->Add<CommandTarget>();
  Scene::Add("Two")->Add<CommandTarget>();
  JumpCommand::SetCallee(Scene::Find("/Two"));
  const struct {
    const char *line, *answer;
  } lines[] = {
      {"say hello", "Two:hello "},
      {"say \"good  day\" 2", "Two:good  day Two:good  day "},
      {"say -a hi", "One:hi Two:hi "},
      {"say hi -a", "Can not invoke constructor of type Int32 by -a"},
      {"say", "Missing argument '#0' when call method Say"},
      {"either 7", "number 7"},
      {"either seven", "text seven"},  // the first command only accepts numbers
      {"SAY hello", "Can not find command \"SAY\""},
      {"", ""},
  };
  for (auto& [line, answer] : lines) EXPECT_EQ(Run(line), answer) << line;
  std::string logged;
  SetLogListener([&](LogLevel, std::string_view text) { logged += text; });
  Run("half -p 5");
  Run("half 5");
  SetLogListener({});
  EXPECT_EQ(logged, "2.5");
  JumpCommand::SetCallee(nullptr);
  EXPECT_EQ(Run("say hello"), "Missing game object to execute command");
}

TEST_F(Commands, AreCompletedAndDescribed) {
  EXPECT_EQ(JumpCommand::GetAutoCompletionCommand("S", ""), "say");
  EXPECT_EQ(JumpCommand::GetAutoCompletionCommand("s", "say"), "scene");
  EXPECT_EQ(JumpCommand::GetAutoCompletionCommand("s", "stopai"), "say");
  EXPECT_EQ(JumpCommand::GetAutoCompletionCommand("x", ""), "");
  EXPECT_EQ(
      JumpCommand::GetAutoCompletionCommands("SAY"), std::vector<std::string>{"say        String Int32   \"says it\""});
}

TEST_F(Commands, RememberTheLastHundredLines) {
  for (int i = 1; i <= 101; ++i) Run("line" + std::to_string(i));
  JumpCommand::Deinit();
  JumpCommand::Init();
  EXPECT_EQ(JumpCommand::HistoryNum(), 100);
  EXPECT_EQ(JumpCommand::GetHistory(0), "line101");
  EXPECT_EQ(JumpCommand::GetHistory(99), "line2");
  EXPECT_EQ(JumpCommand::GetHistory(100), "");
}
