#include "sandbox/server/only_one.h"

#include <fcntl.h>
#include <sys/file.h>
#include <sys/stat.h>
#include <unistd.h>

#include <filesystem>
#include <fstream>
#include <stdexcept>

namespace sandbox {

namespace {
struct Other {
  int port = 0;
  pid_t process = 0;
  std::string build;
};
}  // namespace

static Other Read(const std::string& file) {
  Other other;
  std::ifstream(file) >> other.port >> other.process >> other.build;
  return other;
}

// The file may be of another machine, or of a server that has crashed. Then another program may have its number here.
static bool IsServer(pid_t process) {
  const auto programOf = [](const std::string& process) {
    std::string name;
    std::getline(std::ifstream("/proc/" + process + "/comm"), name);
    return name;
  };
  return programOf(std::to_string(process)) == programOf("self");
}

OnlyOne::OnlyOne(const std::string& folder, std::string build, const std::function<void(int)>& tellOther)
    : file_(folder + "/port"),
      build_(std::move(build)) {
  std::filesystem::create_directories(folder);
  lock_ = open((folder + "/lock").c_str(), O_CREAT | O_RDWR | O_CLOEXEC, 0600);
  if (lock_ < 0) throw std::runtime_error("cannot write in " + folder);
  constexpr int looks = 50;  // a second in all, for a server of another build to end
  constexpr int patience = 1500;  // half a minute for a server that hasn't told its port
  int asked = 0, unheard = 0;
  for (bool told = false; flock(lock_, told ? LOCK_EX : LOCK_EX | LOCK_NB) < 0;) {
    const bool hasLocks = errno == EWOULDBLOCK || errno == EINTR;  // some network disks have none
    const Other other = Read(file_);
    if (!hasLocks && !IsServer(other.process)) break;
    if (other.process > 0 && other.build != build_ && asked == 0) kill(other.process, OtherBuild);
    const bool isSame = other.process == 0 || other.build == build_;
    if (!told && other.port > 0 && (isSame || ++asked > looks)) {
      tellOther(other.port);
      told = true;
    } else if (other.port == 0 && ++unheard > patience) {
      throw std::runtime_error("another server uses " + folder + " and couldn't tell its port: is the disk full?");
    } else {
      usleep(20'000);  // the other server is about to begin or to end
    }
  }
  usualPort_ = Read(file_).port;
  std::filesystem::remove(file_);
}

OnlyOne::~OnlyOne() {
  if (IsThere()) std::ofstream(file_) << usualPort_ << "\n";
  close(lock_);
}

void OnlyOne::SetPort(int port) {
  usualPort_ = port;
  if (Read(file_).port == port) return;
  const std::string beside = file_ + ".new";
  std::ofstream(beside) << port << " " << getpid() << " " << build_ << "\n";
  std::error_code later;  // the server goes on, and tries again soon
  std::filesystem::rename(beside, file_, later);
}

void OnlyOne::Close() { std::filesystem::remove(file_); }

bool OnlyOne::IsThere() const {
  struct stat own{}, there{};
  const std::string lock = std::filesystem::path(file_).replace_filename("lock");
  return fstat(lock_, &own) == 0 && stat(lock.c_str(), &there) == 0 && own.st_ino == there.st_ino;
}

}  // namespace sandbox
