/*
 * Runs a script's lines one at a time as a coroutine that lives on a scene node. Start fills the
 * queue from a file, or leaves Listen to fill it from standard input while the game runs. Play
 * takes one line from the queue, awaits it, collects what the screen watch found, and passes
 * failures to Tell. The count of failures decides the exit code, and OnDestroy covers a game that
 * ends while lines are still queued.
 */
#include "devtools/script/script_player.h"

#include <poll.h>
#include <unistd.h>

#include <filesystem>
#include <fstream>

#include "base/text.h"
#include "base/watched_step.h"
#include "devtools/check/screen_watch.h"
#include "platform/device/files.h"
#include "platform/draw/camera.h"
#include "platform/draw/png.h"
#include "platform/engine/engine.h"
#include "ui/panels/panel_manager.h"

REGISTER(ScriptPlayer);

void ScriptPlayer::Add(std::string_view line) {
  line = Trim(line);
  if (!line.empty() && !line.starts_with('#')) waiting_.emplace(line);
}

// Reads input between frames, so that programs that share the game's clock know in which frame a command starts.
void ScriptPlayer::Listen() {
  // A timeout of 0 makes poll return at once, so a silent input never holds up a frame.
  for (pollfd input{0, POLLIN, 0}; !atEnd_ && poll(&input, 1, 0) == 1;) {
    char buffer[4096];
    const ssize_t size = read(0, buffer, sizeof buffer);
    if (size <= 0) {
      // The last line may lack its newline, so the remainder is queued as a command when the input
      // ends.
      Add(std::exchange(heard_, ""));
      atEnd_ = true;
    } else heard_.append(buffer, size_t(size));
    // After "a\nb\nc" has arrived, a and b are queued and c stays in heard_ until its newline
    // comes.
    for (size_t end; (end = heard_.find('\n')) != heard_.npos; heard_.erase(0, end + 1))
      Add(std::string_view(heard_).substr(0, end));
  }
}

void ScriptPlayer::Start(const std::string& file, bool watched) {
  Ref<Node> node = Scene::Add("_ScriptPlayer");
  node->survivesLevels = true;
  Ref<ScriptPlayer> player = node->Add<ScriptPlayer>();
  if (file == "-") {
    player->atEnd_ = false;
  } else {
    std::ifstream in(file);
    if (!in) throw std::runtime_error("cannot read the script " + file);
    for (std::string line; std::getline(in, line);) player->Add(line);
    player->name_ = std::filesystem::path(file).stem().string();
  }
  player->isWatched_ = watched;
  // Must precede StartRoutine, because Play looks up the watch only once, at its start.
  if (watched) ScreenWatch::CreateInstance();
  player->StartRoutine(player->Play());
}

Routine ScriptPlayer::Play() {
  const Ref<ScreenWatch> watch = ScreenWatch::Existing();
  int failed = 0;
  while (!Engine::HasQuit()) {
    if (waiting_.empty()) Listen();
    // For a file atEnd_ is true from the beginning, so an empty queue ends the script; standard
    // input waits for another frame instead.
    if (waiting_.empty() && atEnd_) break;
    if (waiting_.empty()) {
      co_await NextFrame();
      continue;
    }
    const std::string line = std::move(waiting_.front());
    waiting_.pop();
    WatchedStep::script = line;
    if (isWatched_) shown_.Look(line);
    // C++ forbids co_await inside a catch block, so the message is kept here and Tell is awaited
    // afterwards.
    std::string error;
    try {
      co_await RunScriptLine(line);
    } catch (const std::exception& thrown) { error = thrown.what(); }
    const std::string seen = watch ? watch->Found() : "";
    if (error.empty() && seen.empty()) continue;
    co_await Tell(line, error + seen, ++failed);
    if (!name_.empty() && !error.empty()) break;  // faults seen on screens don't stop the script
  }
  // Panels still open at the end are handed to the watch here, so that their faults count too.
  if (watch && PanelManager::Existing())
    for (const Ref<UIBase>& panel : std::vector(PanelManager::OpenPanels())) watch->Closes(*panel);
  if (const std::string seen = watch ? watch->Found() : ""; !seen.empty()) co_await Tell("its end", seen, ++failed);
  if (isWatched_) shown_.Look("the end");
  if (isWatched_) Files::Write((std::filesystem::temp_directory_path() / "shown.txt").string(), shown_.Lines());
  Engine::Quit(failed ? 1 : 0);
}

void ScriptPlayer::OnDestroy() {
  // A failed command also leaves lines waiting, but Play has then quit with 1, so the exit code
  // prevents a second answer.
  if (name_.empty() || waiting_.empty() || Engine::ExitCode() != 0 || WatchedStep::script == "quit") return;
  ScriptAnswer answer;
  answer.Add("ok", false);
  answer.Add("error", "the game has ended before \"" + waiting_.front() + "\"");
  answer.Print();
  Engine::Quit(1);
}

Routine ScriptPlayer::Tell(std::string line, std::string error, int number) {
  ScriptAnswer answer;
  answer.Add("ok", false);
  answer.Add("error", error);
  if (!name_.empty()) {
    // For shop.txt the first failure gives shop_failed.png and the second shop_failed_2.png.
    const std::string file = name_ + "_failed" + (number > 1 ? Format("_{0}", {number}) : "") + ".png",
                      picture = (std::filesystem::temp_directory_path() / file).string();
    co_await EndOfFrame();
    Files::Write(picture, WritePng(*Cameras::TakePicture()));
    answer.Add("line", line);
    answer.Add("picture", picture);
  }
  answer.Print();
}
