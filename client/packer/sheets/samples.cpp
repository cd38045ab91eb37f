#include "packer/sheets/samples.h"

#include <map>
#include <mutex>

Object& SampleOf(const ClassInfo& info) {
  static auto& samples = *new std::map<const ClassInfo*, Ref<Object>>;  // classes may need each other to the end
  static std::mutex lock;
  std::lock_guard guard(lock);
  Ref<Object>& sample = samples[&info];
  if (!sample) sample = info.Make();
  return *sample;
}
