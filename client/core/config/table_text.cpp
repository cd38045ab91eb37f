#include "core/config/table_text.h"

#include <sstream>

#include "base/text.h"
#include "core/config/document.h"

TableText::TableText(std::string_view text) {
  int number = 0;
  for (std::string_view line : Split(text, '\n')) {
    ++number;
    if (line.ends_with('\r')) line.remove_suffix(1);
    if (Trim(line).empty() || line.starts_with('#')) continue;
    if (columns_.empty()) columns_ = Split(line, '\t');
    else lines_.push_back({number, Split(line, '\t')});
  }
}

// Whether a cell can be what its column holds. Texts and lists take anything.
static std::string_view Misfit(const Field& field, std::string_view cell) {
  auto isOneOf = [&](auto... types) { return ((field.type == types) || ...); };
  auto hasOnly = [&](const char* characters) { return cell.find_first_not_of(characters) == cell.npos; };
  if (isOneOf(&fieldType<int>, &fieldType<int64_t>, &fieldType<uint32_t>, &fieldType<uint64_t>) && !hasOnly("+-0123456789 "))
    return "is no whole number";
  if (isOneOf(&fieldType<float>, &fieldType<double>) && !hasOnly("+-0123456789.,eE ")) return "is no number";
  if (isOneOf(&fieldType<bool>) && LowerCase(Trim(cell)) != "true" && LowerCase(Trim(cell)) != "false")
    return "is neither true nor false";
  return {};
}

static std::string PackXml(const TableText& table) {
  pugi::xml_document document;
  pugi::xml_node top = document.append_child("Table");
  for (auto& line : table.Lines()) {
    pugi::xml_node row = top.append_child("Row");
    for (size_t i = 0; i < line.cells.size() && i < table.Columns().size(); ++i)
      if (!line.cells[i].empty())
        row.append_attribute(std::string(table.Columns()[i]).c_str()) = std::string(line.cells[i]).c_str();
  }
  std::ostringstream out;
  document.save(out, " ");
  return out.str();
}

std::string PackTable(const TableInfo& info, std::string_view text, const Complain& complain) {
  const TableText table(text);
  for (auto& line : table.Lines())
    if (line.cells.size() > table.Columns().size()) complain(line.number, "there are more cells than columns");
  if (!info.row) return PackXml(table);

  std::vector<const Field*> fields;
  for (std::string_view column : table.Columns()) {
    fields.push_back(info.row->members().FindField(column));
    if (!fields.back()) complain(1, "the rows of " + info.name + " have no field \"" + std::string(column) + "\"");
  }
  MsgWriter out(info.format == TableFormat::Plain ? Encoding::Plain : Encoding::MessagePack);
  if (!out.IsPlain()) out.WriteArraySize(table.Lines().size());
  for (auto& line : table.Lines())
    info.row->withNew([&](void* row) {
      for (size_t i = 0; i < line.cells.size() && i < fields.size(); ++i) {
        if (!fields[i] || line.cells[i].empty()) continue;
        if (std::string_view misfit = Misfit(*fields[i], line.cells[i]); !misfit.empty())
          complain(line.number, std::string(fields[i]->name) + ": \"" + std::string(line.cells[i]) + "\" " + std::string(misfit));
        fields[i]->type->parse(line.cells[i], static_cast<char*>(row) + fields[i]->offset);
      }
      info.row->init(row);
      WriteRecord(out, row, info.row->members());
    });
  return info.format == TableFormat::Xml ? PackXml(table) : std::move(out.data);
}

std::string PackTexts(std::string_view text, std::set<std::string, std::less<>>& keys, const Complain& complain) {
  MsgWriter out(Encoding::Plain);
  int number = 0;
  for (std::string_view line : Split(text, '\n')) {
    ++number;
    if (line.ends_with('\r')) line.remove_suffix(1);
    if (line.empty() || line.starts_with('#')) continue;
    size_t tab = line.find('\t');
    if (tab == line.npos) complain(number, "a key, a tab and a text are expected");
    else if (!keys.emplace(line.substr(0, tab)).second) complain(number, "the key \"" + std::string(line.substr(0, tab)) + "\" is there already");
    else out.WriteText(line.substr(0, tab)), out.WriteText(line.substr(tab + 1));
  }
  return std::move(out.data);
}
