/*
 * Collects the texts of content/texts by key, each with the file and line that hold it.
 */
#include "packer/texts.h"

#include "base/text.h"

KeyedTexts AllTexts(NewBundle& bundle) {
  KeyedTexts texts;
  for (const std::string& file : bundle.Files("texts", ".tsv")) {
    const std::string pack = bundle.Read(file);
    int number = 0;
    for (std::string_view line : Split(pack, '\n'))
      if (++number; !line.empty() && !line.starts_with('#')) {  // the maker of texts reports lines without a tab
        // Without a tab the key ends at the first space, and the text stays empty.
        const size_t tab = line.find('\t'), key = tab == line.npos ? line.find(' ') : tab;
        const std::string_view said = tab == line.npos ? std::string_view() : line.substr(tab + 1);
        // The first of equal keys stays.
        texts.emplace(line.substr(0, key), KeyedText{std::string(Trim(said)), file, number});
      }
  }
  return texts;
}
