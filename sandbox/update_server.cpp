// The program of the local update server. Publishes the packed content as a patch if it has changed, prints its
// address, and serves until a signal ends it.
#include <unistd.h>

#include <csignal>
#include <cstdio>
#include <filesystem>

#include "base/log.h"
#include "base/text.h"
#include "platform/device/files.h"
#include "platform/device/launch.h"
#include "sandbox/update/publish.h"
#include "sandbox/update/update_server.h"

static const char help[] = R"(update_server CONTENT FOLDER [OPTIONS]: gives the packed CONTENT to clients, from FOLDER

  --port N           (7710), 0 for any free one
  --with-parent      ends with the program that has started it
  --cut-after BYTES  loses the connection after so much of an archive
  --ignore-ranges    always sends whole archives
  --damage COUNT     sends so many archives with a wrong byte
)";

int main(int count, char** words) {
  Launch::NeedNoReaders();
  try {
    if (count < 3) {
      std::fputs(help, stdout);
      return 0;
    }
    int port = 7710, cutAfter = 0, damages = 0;
    bool ignoresRanges = false;
    for (int i = 3; i < count; ++i) {
      const std::string_view word = words[i];
      // Moves `i` on to the value, so that the loop goes on behind it: with --port as word 3 it
      // reads word 4 and continues at 5. An option that needs a value and comes last throws, which
      // ends the program with 1.
      auto value = [&] {
        return i + 1 < count ? ParseInt(words[++i]) : throw std::runtime_error(std::string(word) + " needs a value");
      };
      if (word == "--port") port = value();
      else if (word == "--with-parent") Launch::EndWithStarter(SIGTERM);
      else if (word == "--cut-after") cutAfter = value();
      else if (word == "--damage") damages = value();
      else if (word == "--ignore-ranges") ignoresRanges = true;
      else throw std::runtime_error("there is no option " + std::string(word));
    }
    LogInfo("version " + std::to_string(PublishPatch(words[1], words[2])));
    const std::string notices = std::string(words[1]) + "/../announcements.xml";
    if (Files::Exists(notices)) Files::Write(std::string(words[2]) + "/announcements.xml", Files::Read(notices));
    // Has SERVER/ployMenu.xml and SERVER/ploy/ID.xml.
    const std::string activities = std::string(words[1]) + "/../activities";
    // Overwriting lets the program run again with the same FOLDER, where copy would otherwise
    // throw at the first file that exists. Files that are gone from the source stay in FOLDER.
    if (Files::FolderExists(activities))
      std::filesystem::copy(activities, std::string(words[2]) + "/activities",
          std::filesystem::copy_options::recursive | std::filesystem::copy_options::overwrite_existing);
    // Comes after everything above has been written, so clients don't meet a half-filled folder.
    UpdateServer server(words[2], port);
    // Set before the address is printed, so whoever waits for it meets the faults from the first
    // request on.
    server.faults.cutAfter = cutAfter;
    server.faults.damages = damages;
    server.faults.ignoresRanges = ignoresRanges;
    std::puts(server.Address().c_str());
    // A pipe gets stdout in blocks, so without this a waiting program wouldn't see the address
    // while the server runs.
    std::fflush(stdout);
    // pause returns after a signal that a handler has caught, hence the loop.
    for (;;) pause();
  } catch (const std::exception& error) {
    std::fprintf(stderr, "%s\n", error.what());
    return 1;
  }
}
