/*
 * Names the running step on standard error when a thread crashes or uses too much processor time.
 * The outermost WatchedStep starts the timer of its thread, and nested ones only move `latest`.
 * The timer sends SIGXCPU to that same thread, where OnLongStep counts the turns, while crash
 * signals go to OnCrash. Steps must end on the thread that began them and in reverse order, since
 * `latest` heads a chain of pointers to living steps.
 */
#include "base/watched_step.h"

#include <sys/uio.h>
#include <unistd.h>

#include <cerrno>
#include <csignal>
#include <ctime>
#include <iterator>
#include <memory>

#include "base/call_path.h"

#ifdef __SANITIZE_ADDRESS__
constexpr bool isSanitized = true;  // the sanitizer reports crashes itself
#else
constexpr bool isSanitized = false;
#endif

std::string WatchedStep::script;
std::atomic<int> WatchedStep::patience = isSanitized ? 50'000 : 10'000;
std::atomic<int> WatchedStep::turns = 6;

// A signal arrives on the thread that has caused it. So its handler finds the step of that thread here.
static thread_local constinit const WatchedStep* latest = nullptr;
static thread_local constinit int turnsOfStep = 0;

std::string_view WatchedStep::Latest() { return latest ? latest->name_ : "what has no name"; }

static void Say(std::string_view before, std::string_view after) {
  const std::string& script = WatchedStep::script;
  // With a script, the line reads like: [error] SewPiece of "its line" has not ended yet. Without
  // one, the word "of" and the quotes are left out.
  const std::string_view parts[] = {"[error] ", before, WatchedStep::Latest(), script.empty() ? "" : " of \"", script,
      script.empty() ? "" : "\"", after, "\n"};
  iovec pieces[std::size(parts)];
  for (size_t i = 0; i < std::size(parts); ++i) pieces[i] = {const_cast<char*>(parts[i].data()), parts[i].size()};
  // Writes the pieces where they lie, without building a string: a handler may have interrupted
  // the heap's own code, so it must not allocate here.
  [[maybe_unused]] const ssize_t written = writev(STDERR_FILENO, pieces, int(std::size(pieces)));
}

static void OnCrash(int signal) {
  Say("the program crashes in ", "");
  CallPath().Tell();
  raise(signal);  // the handler is gone now, so this ends the program, even if the first signal came from outside
}

static void OnLongStep(int) {
  // The signal may come between a failed call and the look at errno, so the value is put back at
  // the end.
  const int error = errno;
  const bool ends = ++turnsOfStep >= WatchedStep::turns;
  if (latest && (ends || turnsOfStep == 1)) Say("", ends ? " never ends, so the program does" : " has not ended yet");
  if (latest && turnsOfStep == 1) CallPath().Tell();
  // _exit runs no destructors or exit handlers, which could hang inside a signal handler.
  if (latest && ends) _exit(1);
  errno = error;
}

static void Hear(int signal, void (*handler)(int), int flags) {
  struct sigaction action{};
  action.sa_handler = handler;
  action.sa_flags = flags | (isSanitized ? 0 : SA_ONSTACK);
  sigaction(signal, &action, nullptr);
}

namespace {
// The timer of a thread, and its stack for signals.
struct Watch {
  Watch() {
    // Handlers belong to the whole process, so only the first Watch installs them. The timer and
    // the stack are made for each thread.
    static const bool isHeard = [] {
      Hear(SIGXCPU, OnLongStep, SA_RESTART);
      if (!isSanitized)
        for (int crash : {SIGSEGV, SIGBUS, SIGFPE, SIGILL, SIGABRT}) Hear(crash, OnCrash, SA_RESETHAND);
      return true;
    }();
    sigevent told{};
    told.sigev_notify = SIGEV_THREAD_ID;
    told.sigev_signo = SIGXCPU;
    told._sigev_un._tid = gettid();
    hasTimer = isHeard && timer_create(CLOCK_THREAD_CPUTIME_ID, &told, &timer) == 0;
    if (isSanitized) return;
    const stack_t own{.ss_sp = stack.get(), .ss_flags = 0, .ss_size = stackSize};
    sigaltstack(&own, nullptr);
  }
  ~Watch() {
    if (hasTimer) timer_delete(timer);
    // The system must let go of the stack before the member `stack` frees its memory.
    const stack_t none{.ss_sp = nullptr, .ss_flags = SS_DISABLE, .ss_size = 0};
    if (!isSanitized) sigaltstack(&none, nullptr);
  }
  void Begin(int milliseconds) const {
    // 10,500 milliseconds become 10 s and 500,000,000 ns. Zero stops the timer.
    const timespec time{.tv_sec = milliseconds / 1000, .tv_nsec = milliseconds % 1000 * 1'000'000};
    const itimerspec each{.it_interval = time, .it_value = time};
    if (hasTimer) timer_settime(timer, 0, &each, nullptr);
  }

  static constexpr size_t stackSize = 256 << 10;  // a stack of its own for signals, because the usual one may be full
  const std::unique_ptr<char[]> stack{new char[stackSize]};
  timer_t timer{};
  bool hasTimer = false;
};
}  // namespace
static const Watch& OfThisThread() {
  static thread_local const Watch watch;
  return watch;
}

WatchedStep::WatchedStep(std::string_view name) : name_(name), outer_(latest) {
  if (!outer_) {
    // The patience is read only for an outermost step, but `turns` at each signal. With 10,000 ms
    // and 6 turns, the first message comes after 10 s and the end after 60 s.
    turnsOfStep = 0;
    OfThisThread().Begin(patience);
  }
  latest = this;
}
WatchedStep::~WatchedStep() {
  // For the outermost step this clears `latest` before the timer stops, so a last signal in
  // between says nothing.
  latest = outer_;
  if (!outer_) OfThisThread().Begin(0);
}
