#include "packer/sheets/arranging.h"

#include "base/text.h"
#include "packer/sheets/binding.h"
#include "packer/sheets/samples.h"
#include "platform/text/text.h"
#include "platform/widgets/selectable.h"
#include "ui/panels/ui_base.h"

std::string WordsOf(std::string_view name) {
  std::string words;
  for (size_t i = 0; i < name.size(); ++i) {
    const bool isUpper = name[i] >= 'A' && name[i] <= 'Z', afterLower = i > 0 && name[i - 1] >= 'a' && name[i - 1] <= 'z';
    if (name[i] == '_' || (isUpper && afterLower)) words += ' ';
    if (name[i] != '_') words += isUpper ? char(name[i] + 'a' - 'A') : name[i];
  }
  return words;
}

std::string Arrange(const ClassInfo& info, const std::string& name, NewBundle&) {
  const bool isPanel = IsA<UIBase>(&info);
  std::string sheet = isPanel ? "book \"" + WordsOf(name) + "\"\n column\n" : "cell height=132\n row\n";
  for (auto& widget : info.Declared().widgets) {
    const ClassInfo* kind = FindClass(widget.kind);
    const std::string line = "  " + std::string(widget.name) + ": ", words = " \"" + WordsOf(widget.name) + "\"";
    if (IsA<Text>(kind)) sheet += line + "text kind=" + std::string(widget.kind) + words + "\n";
    else if (IsA<Selectable>(kind)) sheet += line + "button kind=" + std::string(widget.kind) + words + "\n";
    else sheet += line + "node\n   + " + std::string(widget.kind) + "\n";
  }
  for (const std::string& handler : HandlersForSheet(info)) sheet += "  button \"" + WordsOf(handler) + "\" click=" + handler + "\n";
  return sheet;
}
