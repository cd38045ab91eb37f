/*
 * Hands a loading asset its input buffer instead of a copy, by way of a per-thread pointer to the
 * innermost open BytesToKeep scope.
 */
#include "platform/assets/kept_bytes.h"

#include <utility>

static thread_local BytesToKeep* offered = nullptr;

BytesToKeep::BytesToKeep(std::string& bytes) : bytes_(bytes), outer_(std::exchange(offered, this)) {}
BytesToKeep::~BytesToKeep() { offered = outer_; }

std::string KeepBytes(std::string_view data) {
  // Address and length must both match, so a view of a mere part gets a copy.
  const bool isWhole = offered && offered->bytes_.data() == data.data() && offered->bytes_.size() == data.size();
  return isWhole ? std::move(offered->bytes_) : std::string(data);
}
