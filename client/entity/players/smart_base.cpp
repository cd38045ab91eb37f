/*
 * Builds behaviour trees from XML and keeps them by ID. OnLoad takes the document from a bundle
 * and Read takes text; both pass the root to ReadTrees, which has ParseSmart build each tree
 * recursively. GetSmart then hands out the shared root.
 */
#include "entity/players/smart_base.h"

#include "core/config/config_manager.h"
#include "core/config/document.h"

REGISTER(SmartCfgLoader);

// Sets a field from an attribute. An empty attribute leaves the field as it is; "1" is true.
static void SetAttribute(Object& node, const pugi::xml_attribute& attribute) {
  const Field* field = FindClass(typeid(node))->Declared().FindField(attribute.name());
  // An attribute that matches no field is skipped without a message.
  if (!field || !*attribute.value()) return;
  const bool isSwitch = *field->type->value->type == typeid(bool);
  field->type->parse(isSwitch && ParseBool(attribute.value()) ? "true" : attribute.value(), field->In(node));
}

// Sets the attributes first, then adds the children, and asks the node's OnLoad last, when both
// are in place. A child that is rejected is left out with all below it, while its parent stays.
static Ref<SmartBase> ParseSmart(const pugi::xml_node& element, SmartBase* parent) {
  Ref<SmartBase> node = MakeByName<SmartBase>(element.name());
  if (!node) return LogError(Format("create smart is error: type[{0}] not find.", {element.name()})), nullptr;
  node->Parent = parent;
  for (pugi::xml_attribute attribute : element.attributes()) SetAttribute(node->Attributes(), attribute);
  for (pugi::xml_node child : element.children())
    if (child.type() == pugi::node_element)
      if (Ref<SmartBase> below = ParseSmart(child, node.get())) node->childSmartList.push_back(below);
  // The flag tells whether the element has content in the document, so it's true even if every
  // child was rejected.
  return node->OnLoad(bool(element.first_child())) ? node : nullptr;
}

void SmartCfgLoader::ReadTrees(const pugi::xml_node& root) {
  for (pugi::xml_node element : root.children())
    if (element.type() == pugi::node_element)
      if (Ref<SmartBase> tree = ParseSmart(element, nullptr)) {
        trees_[ParseInt(element.attribute("id").value())] = tree;
        inOrder_.push_back(tree);
      }
}
void SmartCfgLoader::OnLoad() {
  if (IsAsked()) return;
  if (Ref<Document> document = ConfigManager::GetDocument("smart", "rule/others.bundle"))
    ReadTrees(document->xml.child("root"));
}
void SmartCfgLoader::Read(const std::string& xml) {
  pugi::xml_document document;
  document.load_string(xml.c_str());
  ReadTrees(document.child("root"));
}

Ref<SmartBase> SmartCfgLoader::GetSmart(int id) const {
  auto found = trees_.find(id);
  return found == trees_.end() ? nullptr : found->second;
}
