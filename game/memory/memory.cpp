#include "game/memory/memory.h"

#include <sys/mman.h>

#include <chrono>
#include <cstdint>
#include <cstdlib>
#include <thread>

// Functions of tcmalloc. Sanitized builds don't have them.
extern "C" {
[[gnu::weak]] int MallocExtension_SetNumericProperty(const char* property, size_t value);
[[gnu::weak]] int MallocExtension_GetNumericProperty(const char* property, size_t* value);
[[gnu::weak]] void MallocExtension_ReleaseToSystem(size_t bytes);
}

static void GiveBackWhatIsFree() {
  constexpr size_t kept = 48 << 20;
  size_t free = 0;
  if (MallocExtension_GetNumericProperty("tcmalloc.pageheap_free_bytes", &free) && free > kept)
    MallocExtension_ReleaseToSystem(free - kept);
}

void PrepareMemory() {
  if (!MallocExtension_SetNumericProperty) return;
  // The limit for freed memory that threads keep. With the usual 32 MB they take up to 29 MB within half an hour.
  MallocExtension_SetNumericProperty("tcmalloc.max_total_thread_cache_bytes", 12 << 20);
  constexpr size_t size = 256 << 20, page = 2 << 20;
  void* const memory = std::malloc(size);
  if (!memory) return;
  const uintptr_t first = (uintptr_t(memory) + page - 1) / page * page, end = (uintptr_t(memory) + size) / page * page;
  madvise(reinterpret_cast<void*>(first), end - first, MADV_HUGEPAGE);
  std::free(memory);  // tcmalloc keeps this memory and uses it for later requests
  std::thread([=] {   // only touches the pages, so others can use the memory already
    for (uintptr_t at = first; at < end; at += page)
      if (madvise(reinterpret_cast<void*>(at), page, MADV_POPULATE_WRITE) != 0) break;
    for (;; GiveBackWhatIsFree()) std::this_thread::sleep_for(std::chrono::minutes(3));
  })
      .detach();
}
