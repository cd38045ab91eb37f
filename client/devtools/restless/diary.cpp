/*
 * Keeps two records: the lines since Begin in steps.txt, and those of the current visit in memory,
 * from which WriteShort makes a shorter script. When a visit ends, BeginVisit moves its server
 * commands to stage_, so that the short script can restore their effect first. Begin has to run
 * before anything is written, because it sets the folder.
 */
#include "devtools/restless/diary.h"

#include <filesystem>
#include <fstream>

#include "base/text.h"

void Diary::Begin(const std::string& folder, const std::string& player) {
  std::filesystem::create_directories(folder);
  folder_ = folder + "/";
  player_ = player;
  std::ofstream(folder_ + "steps.txt") << "login " << player_ << "\nsettle\n";
}

void Diary::BeginVisit() {
  for (const std::string& line : visit_) {
    const auto words = Split(line, ' ');
    // "server set Level 60" is kept under "Level" until a later one replaces it, while "delay" and
    // "open" keep one line each.
    if (words.size() > 2 && words[0] == "server" && (words[1] == "set" || words[1] == "delay" || words[1] == "open"))
      stage_[std::string(words[1] == "set" ? words[2] : words[1])] = line;
  }
  visit_.clear();
}

void Diary::BeginVisit(std::vector<std::string> stage) {
  visit_.clear();
  first_ = std::move(stage);
}

void Diary::Write(const std::string& line) {
  visit_.push_back(line);
  ++lines_;
  // The file is closed again after each line, so the line is handed over before the step is done.
  std::ofstream(folder_ + "steps.txt", std::ios::app) << line << "\n";
}

void Diary::TakeBack(int frames) {
  const std::string file = folder_ + "steps.txt";
  // Cuts off the length of the last line and its line break, so visit_ mustn't be empty and
  // nothing else may have been written since.
  std::filesystem::resize_file(file, std::filesystem::file_size(file) - visit_.back().size() - 1);
  visit_.pop_back();
  --lines_;
  if (frames > 0) Write("frames " + std::to_string(frames));
}

std::string Diary::WriteShort(const std::string& found) {
  const std::string file = folder_ + "found_" + std::to_string(++found_) + ".txt";
  std::ofstream out(file);
  out << "# " << ReplaceAll(found, "\n", "\n# ") << "\nlogin " << player_ << "\nsettle\n";
  for (auto& [matter, line] : stage_) out << line << "\n";
  // These come after stage_, so they win over older commands for the same subject.
  for (const std::string& line : first_) out << line << "\n";
  for (const std::string& line : visit_) out << line << "\n";
  return file;
}
