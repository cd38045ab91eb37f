#include "platform/device/launch.h"

#include <fcntl.h>
#include <poll.h>
#include <sys/prctl.h>
#include <unistd.h>

#include <csignal>
#include <cstdlib>
#include <initializer_list>

void Launch::NeedNoReaders() {
  std::signal(SIGPIPE, SIG_IGN);
  // Opens closed standard streams, because the next file or connection would get their numbers.
  for (int handle : {STDIN_FILENO, STDOUT_FILENO, STDERR_FILENO})
    if (fcntl(handle, F_GETFD) < 0) (void)!open("/dev/null", O_RDWR);
}

void Launch::EndWithStarter(int signal) {
  prctl(PR_SET_PDEATHSIG, signal);
  pollfd output{STDOUT_FILENO, 0, 0};
  if (poll(&output, 1, 0) > 0 && output.revents & POLLERR) std::_Exit(0);  // the starter has ended already
}
