#include "packer/documents/check_document.h"
#include "packer/documents/people_of.h"

// Reports rules that are missing in "rule_list", because client and server read only the listed ones. "smart" may be
// missing: its users load it by name.
static void CheckRuleList(NewBundle& bundle) {
  for (const std::string& listFile : bundle.Files("documents/rule", "/rule_list.json")) {
    const std::string list = bundle.Read(listFile);
    const auto isListed = [&](const std::string& rule) {  // "bosses.xml", or with a folder before it
      return list.find('"' + rule) != list.npos || list.find('/' + rule) != list.npos;
    };
    for (const std::string& file : bundle.Files("documents/rule", ".xml"))
      if (StemOf(file) != "smart" && !isListed(StemOf(file) + ".xml\""))
        bundle.Complain(file, 0, "the game ignores this file: add it to " + listFile);
  }
}

// Packs documents as they are. content/documents/rule/rule.bundle/rule_list.json becomes the text "rule_list" in the
// bundle "rule/rule.bundle". Names may have folders: "System/intro".
class DocumentMaker : public Maker {
  int Version() const override { return 5; }
  void Plan(Packer& packer) override {
    packer.Check("documents", [](NewBundle& bundle) {
      CheckDocuments(bundle);
      CheckRuleList(bundle);
    }, "");
    for (const char* ending : {".json", ".xml", ".txt", ".lua.bytes"})
      for (const std::string& file : packer.Files("documents", ending)) {
        const std::string path = file.substr(std::string_view("documents/").size());
        const size_t end = path.find(".bundle/");
        if (end == path.npos) {
          packer.Complain(file, 0, "move this into a folder named after its bundle, such as rule/rule.bundle");
          continue;
        }
        const size_t start = end + std::string_view(".bundle/").size();
        const bool isScript = path.ends_with(".bytes");  // the game uses its whole file name
        const std::string name = path.substr(start, isScript ? path.npos : path.rfind('.') - start);
        packer.Add(path.substr(0, start - 1), {{name, "TextAsset", file}}, [=](NewBundle& bundle) {
          const std::string text = bundle.Read(file);
          CheckReadable(file, text);  // otherwise the last readable version stays in the bundle
          bundle.Add(name, "TextAsset", WithPeople(text, bundle));
        });
      }
  }
};
REGISTER(DocumentMaker);
