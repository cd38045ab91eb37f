/*
 * Turns the words of the command line into GameOptions in one pass from left to right. An option
 * that needs a value takes the word after it. If an option is repeated, its last value counts, but
 * each --set is added to a list. The first word that doesn't fit ends the reading with an
 * exception.
 */
#include "game/options.h"

#include <cstdio>
#include <stdexcept>

#include "base/text.h"

const char optionsHelp[] = R"(./play [OPTIONS]

  --headless          without a window
  --script FILE       play by a script; - reads it from standard input
  --watch             the script also fails with what a player would find wrong on any screen that it comes by
  --data DIR          the writable data folder; a new one is a first installation
  --set NAME=VALUE    an attribute of the client configuration, for this run; as often as you like
  --size WxH          of the picture
  --fast              frames of 1/30 s that wait for nothing
  --clock PORT        the same frames for the game and its local server, which shares its clock there
  --pack [FROM TO]    make the bundles from the content, and end
  --help              this text
)";

GameOptions ReadOptions(const std::vector<std::string>& words) {
  GameOptions options;
  for (size_t i = 0; i < words.size(); ++i) {
    const std::string& word = words[i];
    // Moves i on, so that the loop doesn't read the value as an option. It takes the next word
    // whatever it looks like.
    auto next = [&]() -> const std::string& {
      if (i + 1 >= words.size()) throw std::runtime_error(word + " needs a value; see --help");
      return words[++i];
    };
    // Reading goes on after --help, so a wrong word later on still throws.
    if (word == "--help") options.help = true;
    else if (word == "--headless") options.headless = true;
    else if (word == "--fast") options.fast = true;
    else if (word == "--clock") {
      options.clock = ParseInt(next());
      // 0 stands for no clock in GameOptions, so it can't be given as a port.
      if (options.clock < 1) throw std::runtime_error("--clock needs the port of a local server's clock");
    } else if (word == "--script") options.script = next();
    else if (word == "--watch") options.watch = true;
    else if (word == "--data") options.data = next();
    else if (word == "--size") {
      // Both numbers must be there: "1280" yields only one. "0x720" yields two but is refused,
      // because 0 means the usual size.
      if (std::sscanf(next().c_str(), "%dx%d", &options.width, &options.height) != 2 || options.width < 1 ||
          options.height < 1)
        throw std::runtime_error("--size needs a size such as 1280x720");
    } else if (word == "--set") {
      const std::string& setting = next();
      // Only the first equals sign separates, so a=b=c sets a to "b=c", and a= sets it to an empty
      // text.
      size_t equals = setting.find('=');
      if (equals == setting.npos) throw std::runtime_error("--set needs NAME=VALUE");
      options.settings.emplace_back(setting.substr(0, equals), setting.substr(equals + 1));
    } else if (word == "--pack") {
      options.pack = true;
      // Folders are taken only as a pair. After "--pack --help" the usual ones stay, and a single
      // word after --pack is read as an option and refused.
      if (i + 2 < words.size() && !words[i + 1].starts_with("--")) {
        options.content = next();
        options.bundles = next();
      }
    } else {
      throw std::runtime_error("there is no option " + word + "; see --help");
    }
  }
  return options;
}
