#pragma once
#include <pugixml.hpp>

#include "base/object.h"

// An XML document from a bundle. For .cpp files only: the reader's header is large.
struct Document : Object {
  pugi::xml_document xml;
};
