#include "sandbox/server/only_one.h"

#include <fcntl.h>
#include <sys/file.h>
#include <unistd.h>

#include <filesystem>
#include <fstream>
#include <stdexcept>

namespace sandbox {

static int PortIn(const std::string& file) {
  int port = 0;
  std::ifstream(file) >> port;
  return port;
}

OnlyOne::OnlyOne(const std::string& folder, const std::function<void(int)>& tellOther) : file_(folder + "/port") {
  std::filesystem::create_directories(folder);
  lock_ = open((folder + "/lock").c_str(), O_CREAT | O_RDWR | O_CLOEXEC, 0600);
  if (lock_ < 0) throw std::runtime_error("cannot write in " + folder);
  for (bool told = false; flock(lock_, told ? LOCK_EX : LOCK_EX | LOCK_NB) < 0;) {
    if (const int port = PortIn(file_)) {
      tellOther(port);
      told = true;
    } else usleep(20'000);  // it is about to begin
  }
  usualPort_ = PortIn(file_);
  std::filesystem::remove(file_);
}

OnlyOne::~OnlyOne() {
  std::ofstream(file_) << usualPort_ << "\n";
  close(lock_);
}

void OnlyOne::SetPort(int port) {
  usualPort_ = port;
  const std::string beside = file_ + ".new";
  std::ofstream(beside) << port << "\n";
  std::filesystem::rename(beside, file_);
}

}  // namespace sandbox
