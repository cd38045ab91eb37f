#include "packer/sheets/samples.h"

#include <map>
#include <mutex>

Object& SampleOf(const ClassInfo& info) {
  // Never deleted, because classes may need each other until the end.
  static auto& samples = *new std::map<const ClassInfo*, Ref<Object>>;
  static std::mutex lock;
  std::lock_guard guard(lock);
  Ref<Object>& sample = samples[&info];
  if (!sample) sample = info.Make();
  return *sample;
}
