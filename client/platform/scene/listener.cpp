/*
 * Reads the handler that a sheet names, finds the component that has it, and calls it with a fixed
 * argument. Parsing cuts off the argument first, so that a colon inside it isn't taken for the end
 * of a node path.
 */
#include "platform/scene/listener.h"

#include "platform/scene/template.h"

void Parse(std::string_view text, SheetListener& value) {
  value = {};
  size_t open = text.find('(');
  if (open != text.npos) {
    value.hasArgument = true;
    // "OnClickTab(2)" gives the argument "2" and leaves "OnClickTab" as the text.
    value.argument = Trim(text.substr(open + 1, text.rfind(')') - open - 1));
    text = text.substr(0, open);
  }
  size_t colon = text.rfind(':');
  value.handler = Trim(colon == text.npos ? text : text.substr(colon + 1));

  auto hasHandler = [&](const Ref<Component>& component) {
    const Object& object = *component;
    const ClassInfo* info = FindClass(typeid(object));
    return info && std::ranges::count(info->Declared().handlers, value.handler, &Handler::name) > 0;
  };
  Ref<Node> from = ReferenceScope::Get<Node>(colon == text.npos ? Template::ownNode : text.substr(0, colon));
  // With a path, only the named node is searched. Without one, the search climbs until a component
  // has the handler.
  for (Ref<Node> at = from; at; at = colon == text.npos ? Template::Above(at) : nullptr)
    for (auto& component : at->Components())
      if (hasHandler(component)) {
        value.target = component;
        return;
      }
  LogError("no component has the handler " + std::string(text) + (from ? " named at " + from->name : ""));
}

void SheetListener::CallWithArgument() const {
  // The handler's parameter type decides how the text is read. The first type that fits wins.
  Ref<Object> object(target);
  if (auto call = FindHandler<int>(object, handler)) return call(ParseInt(argument));
  if (auto call = FindHandler<float>(object, handler)) return call(float(ParseDouble(argument)));
  if (auto call = FindHandler<bool>(object, handler)) return call(argument == "true" || argument == "1");
  if (auto call = FindHandler<std::string>(object, handler)) return call(argument);
  TellMissing();
}

void SheetListener::TellMissing() const {
  LogError("the handler " + handler + " on " + target->node->name + " takes other values than its event gives");
}
