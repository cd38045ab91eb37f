#include "devtools/script/script_player.h"

#include <fstream>
#include <iostream>
#include <thread>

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
      co_await Run(line);
    } catch (const std::exception& thrown) {
      error = thrown.what();
    }
    if (error.empty()) continue;
    ScriptAnswer answer;
    answer.Add("ok", false);
    answer.Add("error", error);
    std::cout << answer.Json() << std::endl;
    ++failed;
  }
  Engine::Quit(failed ? 1 : 0);
}

Routine ScriptPlayer::Run(std::string line) {
  std::vector<std::string> words;
  for (std::string_view word : Split(line, ' ')) if (!word.empty()) words.emplace_back(word);
  Ref<ScriptCommand> command = MakeByName<ScriptCommand>("script " + words[0]);
  if (!command) throw ScriptError("there is no command " + words[0]);
  command->line = line;
  command->words = std::move(words);
  command->answer.Add("ok", true);
  co_await command->Run();
  std::cout << command->answer.Json() << std::endl;
}
