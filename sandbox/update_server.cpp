// update_server CONTENT FOLDER [PORT] [--cut-after BYTES] [--ignore-ranges] [--damage COUNT]
//
// Publishes the packed content as a patch when it has changed, and serves the folder until it is ended.
#include <unistd.h>

#include <cstdio>

#include "base/text.h"
#include "sandbox/update/publish.h"
#include "sandbox/update/update_server.h"

int main(int count, char** words) {
  try {
    if (count < 3) throw std::runtime_error("update_server CONTENT FOLDER [PORT] [--cut-after BYTES] [--ignore-ranges] [--damage COUNT]");
    const int version = PublishPatch(words[1], words[2]);
    int next = 3;
    const int port = next < count && words[next][0] != '-' ? ParseInt(words[next++]) : 7710;
    UpdateServer server(words[2], port);
    for (; next < count; ++next) {
      const std::string_view word = words[next];
      const int value = next + 1 < count ? ParseInt(words[next + 1]) : 0;
      if (word == "--ignore-ranges") server.faults.ignoresRanges = true;
      else if (word == "--cut-after") server.faults.cutAfter = value, ++next;
      else if (word == "--damage") server.faults.damages = value, ++next;
      else throw std::runtime_error("there is no option " + std::string(word));
    }
    std::printf("version %d at %s\n", version, server.Address().c_str());
    std::fflush(stdout);
    for (;;) pause();
  } catch (const std::exception& error) {
    std::fprintf(stderr, "%s\n", error.what());
    return 1;
  }
}
