#include "packer/naming/checker.h"
#include "packer/source.h"

// Returns the descriptions that the classes of table rows give with NAMES.
static std::string DeclaredNames() {
  std::string all;
  for (const TableInfo& table : AllTables())
    if (table.row)
      for (const Field& field : table.row->members().fields)
        if (!field.names.empty()) all += std::string(field.name) + " " + std::string(field.names) + "\n";
  return MarkOf(all);
}

class NamingMaker : public Maker {
  int Version() const override { return 8; }  // increase it when more is checked
  void Plan(Packer& packer) override {
    if (packer.Files("tables", ".tsv").empty()) return;
    packer.Check("names", [](NewBundle& bundle) {
      NameChecker names(bundle);
      if (!CheckForm(names)) return;
      CheckTables(names);
      CheckRules(names);
      CheckPlaces(names);
      CheckLinks(names);
      CheckTogether(names);
    }, DeclaredNames());
  }
};
REGISTER(NamingMaker);
