/*
 * Starts this same executable again as a client and talks with it over two pipes. Ask sends one
 * line and reads until an empty line ends the answer, so one question must be answered before the
 * next. Closing the pipes ends the client's input, and the destructor then waits for its exit.
 */
#include "tests/sandbox/client.h"

#include <fcntl.h>
#include <poll.h>
#include <sys/wait.h>
#include <unistd.h>

#include <stdexcept>

ClientProcess::ClientProcess(int port, const std::string& role) {
  int in[2], out[2];
  // O_CLOEXEC keeps spare copies of these ends out of started programs. A copy of the writing end
  // would hold the client's input open after in_ is closed.
  if (pipe2(in, O_CLOEXEC) < 0 || pipe2(out, O_CLOEXEC) < 0) throw std::runtime_error("no pipes");
  process_ = fork();
  if (process_ == 0) {
    dup2(in[0], 0);
    dup2(out[1], 1);
    execl("/proc/self/exe", "client", "--client", std::to_string(port).c_str(), role.c_str(), nullptr);
    _exit(127);
  }
  close(in[0]);
  close(out[1]);
  in_ = in[1];
  out_ = out[0];
}

ClientProcess::~ClientProcess() {
  close(in_);
  close(out_);
  waitpid(process_, nullptr, 0);
}

std::string ClientProcess::Ask(const std::string& words) {
  const std::string line = words + "\n";
  if (write(in_, line.data(), line.size()) != ssize_t(line.size())) throw std::runtime_error("the client has gone");
  std::string answer;
  while (!answer.ends_with("\n\n")) {
    char buffer[65536];
    pollfd waiting{out_, POLLIN, 0};
    // The minute begins anew with each piece of an answer.
    const ssize_t size = poll(&waiting, 1, 60'000) == 1 ? read(out_, buffer, sizeof buffer) : 0;
    if (size <= 0) throw std::runtime_error("the client does not answer");
    answer.append(buffer, size);
  }
  answer.resize(answer.size() - 2);
  return answer;
}
