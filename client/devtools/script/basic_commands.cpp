// Commands for frames, pictures and the end of the game.
#include "base/text.h"
#include "devtools/console/jump_command.h"
#include "devtools/script/command.h"
#include "devtools/script/on_screen.h"
#include "platform/device/files.h"
#include "platform/draw/camera.h"
#include "platform/draw/device.h"
#include "platform/draw/png.h"
#include "platform/engine/engine.h"

struct FramesCommand : ScriptCommand {
  Routine Run() override {
    const int frames = std::max(1, int(Number(1, 1)));
    const double before = Engine::Worked();
    double longest = 0;
    for (int left = frames; left > 0; --left) {
      const double begin = Engine::OwnTime();
      co_await NextFrame();
      longest = std::max(longest, Engine::OwnTime() - begin);
    }
    answer.Add("ms", (Engine::Worked() - before) / frames);
    answer.Add("longest", longest);  // including drawing
  }
};
REGISTER_AS(FramesCommand, "script frames");

// run startai 100001: runs a command for developers; run help: lists them in the log
struct RunCommand : ScriptCommand {
  Routine Run() override {
    JumpCommand::Init();
    JumpCommand::Execute(Rest(1));
    JumpCommand::Deinit();
    co_return;
  }
};
REGISTER_AS(RunCommand, "script run");

struct QuitCommand : ScriptCommand {
  Routine Run() override {
    Engine::Quit(Engine::ExitCode());
    co_return;
  }
};
REGISTER_AS(QuitCommand, "script quit");

// size 1024x768: sets the size of the screen; size: restores the size before the first of these commands
struct SizeCommand : ScriptCommand {
  Routine Run() override {
    const GraphicsDevice& device = GraphicsDevice::Current();
    static const std::string own = Format("{0}x{1}", {device.Width(), device.Height()});
    const std::string size = words.size() > 1 ? words[1] : own;
    const auto sides = Split(size, 'x');
    const int width = ParseInt(sides.front()), height = ParseInt(sides.back());
    if (width < 100 || height < 100) throw ScriptError(size + " isn't a size such as 1280x720");
    Engine::SetSize(width, height);
    co_await NextFrame();
    co_await NextFrame();
  }
};
REGISTER_AS(SizeCommand, "script size");

struct PictureCommand : ScriptCommand {
  Routine Run() override {
    std::string file = Word(1, "the file's name");
    co_await UntilPicturesHaveCome();
    co_await EndOfFrame();  // when all layouts are complete
    Ref<Texture> picture = Cameras::TakePicture();  // what a player sees now
    Files::Write(file, WritePng(*picture, true));
    answer.Add("width", picture->width);
    answer.Add("height", picture->height);
    co_return;
  }
};
REGISTER_AS(PictureCommand, "script picture");
