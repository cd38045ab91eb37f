#pragma once
#include <pugixml.hpp>

#include "core/config/loader.h"

// An XML document from a bundle. For .cpp files only: the reader's header is large.
struct Document : Object {
  pugi::xml_document xml;
};

// The <Row>s of a table. What is no row, and attributes that the class does not know, are passed over.
// False when the document is no table.
bool ReadRows(const RowClass& rowClass, const Document& document, const std::function<void(void* row)>& addRow);

// The same for somebody who holds the document already.
template <class T>
bool ReadNewActivityRowFromDoc(const Ref<Document>& document, Callback<void(T&)> addRow) {
  return document && ReadRows(rowClass<T>, *document, [&](void* row) { addRow(*static_cast<T*>(row)); });
}
