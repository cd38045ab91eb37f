#include "packer/maker.h"

ContentError::ContentError(const std::string& file, int line, const std::string& sentence)
    : runtime_error("content/" + file + (line ? ":" + std::to_string(line) : "") + ": " + sentence),
      file(file),
      sentence(sentence),
      line(line) {}

std::string StemOf(std::string_view file) {
  file.remove_prefix(file.rfind('/') + 1);
  return std::string(file.substr(0, file.rfind('.')));
}
