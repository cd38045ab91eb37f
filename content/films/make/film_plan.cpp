#include "film_plan.h"

#include <stdexcept>

#include "base/text.h"

FilmPlan FilmPlan::Read(const std::string& text) {
  FilmPlan plan;
  int line = 0;
  for (std::string_view entry : Split(text, '\n')) {
    ++line;
    std::vector<std::string_view> words;
    for (std::string_view word : Split(Trim(entry), ' '))
      if (!word.empty()) words.push_back(word);
    if (words.empty() || words[0][0] == '#') continue;
    auto number = [&](size_t index) { return ParseDouble(words[index]); };
    if (words[0] == "film" && words.size() == 4) {
      plan.width = int(number(1)), plan.height = int(number(2)), plan.rate = int(number(3));
    } else if (words[0] == "sound" && words.size() == 2) {
      plan.sound = words[1];
    } else if (words[0] == "title" && words.size() == 3) {
      plan.title = words[1], plan.titleSeconds = number(2);
    } else if (words[0] == "picture" && words.size() == 9 && number(2) > 0 && number(5) >= 1 && number(8) >= 1) {
      auto view = [&](size_t at) { return View{{number(at), number(at + 1)}, float(number(at + 2))}; };
      plan.parts.push_back({std::string(words[1]), plan.length, number(2), view(3), view(6)});
      plan.length += number(2);
    } else {
      throw std::runtime_error(
          "line " + std::to_string(line) + ": a line begins with film, sound, picture or title and has all its values");
    }
  }
  if (plan.width < 16 || plan.height < 16 || plan.width % 2 || plan.height % 2 || plan.rate < 1 || plan.parts.empty())
    throw std::runtime_error("a film needs an even width and height, pictures a second, and a picture");
  return plan;
}
