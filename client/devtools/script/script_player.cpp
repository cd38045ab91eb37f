#include "devtools/script/script_player.h"

#include <filesystem>
#include <fstream>
#include <iostream>
#include <thread>

#include "platform/device/files.h"
#include "platform/draw/camera.h"
#include "platform/draw/png.h"
#include "platform/engine/engine.h"

REGISTER(ScriptPlayer);

void ScriptPlayer::Read(std::istream& in, const std::shared_ptr<Lines>& lines) {
  for (std::string line; std::getline(in, line);) {
    std::string_view text = Trim(line);
    if (text.empty() || text.starts_with('#')) continue;
    std::scoped_lock hold(lines->lock);
    lines->waiting.emplace(text);
  }
  std::scoped_lock hold(lines->lock);
  lines->atEnd = true;
}

void ScriptPlayer::Start(const std::string& file) {
  Ref<Node> node = Scene::Add("_ScriptPlayer");
  node->survivesLevels = true;
  Ref<ScriptPlayer> player = node->Add<ScriptPlayer>();
  if (file == "-") {
    std::thread([lines = player->lines_] { Read(std::cin, lines); }).detach();
  } else {
    std::ifstream in(file);
    if (!in) throw std::runtime_error("cannot read the script " + file);
    Read(in, player->lines_);
    player->name_ = std::filesystem::path(file).stem().string();
  }
  player->StartRoutine(player->Play());
}

Routine ScriptPlayer::Play() {
  int failed = 0;
  while (!Engine::HasQuit()) {
    std::string line, error;
    bool atEnd;
    {
      std::scoped_lock hold(lines_->lock);
      atEnd = lines_->atEnd && lines_->waiting.empty();
      if (!lines_->waiting.empty()) line = std::move(lines_->waiting.front()), lines_->waiting.pop();
    }
    if (atEnd) break;
    if (line.empty()) {
      co_await NextFrame();
      continue;
    }
    try {
      co_await RunScriptLine(line);
    } catch (const std::exception& thrown) {
      error = thrown.what();
    }
    if (error.empty()) continue;
    ScriptAnswer answer;
    answer.Add("ok", false);
    answer.Add("error", error);
    ++failed;
    if (!name_.empty()) {
      const std::string picture = (std::filesystem::temp_directory_path() / (name_ + "_failed.png")).string();
      co_await EndOfFrame();
      Files::Write(picture, WritePng(*Cameras::TakePicture()));
      answer.Add("line", line);
      answer.Add("picture", picture);
    }
    std::cout << answer.Json() << std::endl;
    if (!name_.empty()) break;
  }
  Engine::Quit(failed ? 1 : 0);
}
