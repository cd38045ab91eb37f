/*
 * Turns text files into bundles that hold one tree of nodes each. Planning uses just the path of a
 * file; its lines are read when the bundle is made. Take then walks them recursively: a "+" line
 * adds a component to the node above it, another line becomes a child node with the lines below
 * it. A class is looked up through the bundle, so that the bundle notes which classes it needs.
 */
#include "packer/maker.h"
#include "packer/sheets/sheet_text.h"
#include "platform/scene/template.h"

// Makes small scenes of cameras and lights, written like sheets. content/stages/rt/RenderRoot.txt becomes the template
// "RenderRoot" in "rt/renderroot.bundle":
//
//   playerRender: node at=60,-400,0 turn=0,90,0
//     + Camera fieldOfView=38
class StageMaker : public Maker {
  int Version() const override { return 2; }
  void Plan(Packer& packer) override {
    for (const std::string& file : packer.Files("stages", ".txt")) {
      const std::string path = file.substr(std::string_view("stages/").size()), name = StemOf(file);
      packer.Add(
          LowerCase(path.substr(0, path.rfind('.'))) + ".bundle", {{name, "NodeTemplate"}}, [=](NewBundle& bundle) {
        NodeData top{.Name = name};
        for (const SheetLine& line : ReadSheetText(file, bundle.Read(file))) Take(line, top, bundle);
        MsgWriter out;
        Write(out, top);
        bundle.Add(name, "NodeTemplate", out.data);
      });
    }
  }

  static void Take(const SheetLine& line, NodeData& above, NewBundle& bundle) {
    if (line.part == "+") return above.Components.push_back(ReadComponent(line, bundle));
    NodeData node{.Name = line.name};
    for (auto& [name, text] : line.values) {
      // Sheets separate numbers with commas, but Parse gets them with semicolons: "60,-400,0"
      // becomes "60;-400;0".
      if (name == "at") Parse(ReplaceAll(text, ",", ";"), node.Position);
      else if (name == "turn") Parse(ReplaceAll(text, ",", ";"), node.Turn);
      else if (name == "layer") node.Layer = text;
      else line.Fail("a node of a stage has at=, turn= and layer=, but no " + name);
    }
    for (auto& word : line.words) {
      if (word != "hidden") line.Fail("write \"hidden\" or nothing here, not " + word);
      node.Active = false;
    }
    // The node must be complete before it is moved into its parent.
    for (const SheetLine& below : line.below) Take(below, node, bundle);
    above.Children.push_back(std::move(node));
  }

  static ComponentData ReadComponent(const SheetLine& line, NewBundle& bundle) {
    const ClassInfo* kind = line.words.empty() ? nullptr : bundle.Class(line.words[0]);
    if (!kind) line.Fail("there is no class of this name");
    ComponentData component{.Class = line.words[0]};
    for (auto& [name, text] : line.values) {
      // Stops at a field that the class doesn't declare, before it gets into the template.
      if (!kind->Declared().FindField(name)) line.Fail(component.Class + " has no " + name);
      component.Fields.insert(component.Fields.end(), {name, text == "yes" ? "true" : text});
    }
    return component;
  }
};
REGISTER(StageMaker);
