#include "core/config/table_text.h"
#include "packer/maker.h"

// Packs fonts. content/fonts/fonts.tsv lists their names, files and bundles. A file is in content/, or in an installed
// package if its whole path is given.
class FontMaker : public Maker {
  void Plan(Packer& packer) override {
    for (const std::string& list : packer.Files("fonts", "/fonts.tsv")) {
      const std::string text = packer.Read(list);
      const TableText fonts(text);
      for (auto& line : fonts.Lines()) {
        if (line.cells.size() != 3) throw ContentError(list, line.number, "write a name, a file and a bundle");
        const std::string name(Trim(line.cells[0])), file(Trim(line.cells[1])), home(Trim(line.cells[2]));
        packer.Add(
            home, {{name, "Font"}}, [=](NewBundle& bundle) { bundle.Add(name, "Font", bundle.Read(file)); }, file);
      }
    }
  }
};
REGISTER(FontMaker);
