#pragma once
#include <pugixml.hpp>

#include "core/config/loader.h"

// An XML document from a bundle. Include it only in .cpp files, because the XML library's header is large.
struct Document : Object {
  pugi::xml_document xml;
};

// Reads the <Row> elements of a table. Ignores other elements and unknown attributes. Returns false if the document
// isn't a table.
bool ReadRows(const RowClass& rowClass, const Document& document, const std::function<void(void* row)>& addRow);

// The same for a document that is already loaded.
template <class T>
bool ReadNewActivityRowFromDoc(const Ref<Document>& document, Callback<void(T&)> addRow) {
  return document && ReadRows(rowClass<T>, *document, [&](void* row) { addRow(*static_cast<T*>(row)); });
}
