/*
 * Connects the rows of a record to the cells of a scrolling list. The constructor sizes the list
 * and registers for changes; after that OnChanged tells the list which cells are out of date, and
 * ShowRow reads the row anew and passes it to `fill_`. Without a list or an object nothing is set
 * up.
 */
#include "ui/bindings/record_binding.h"

RecordBinding::RecordBinding(
    Ref<LoopScrollView> list, Ref<NetObject> object, std::string record, RecordBindingCallback fill, int maxRow)
    : list_(std::move(list)),
      object_(std::move(object)),
      record_(std::move(record)),
      fill_(std::move(fill)),
      maxRow_(maxRow) {
  if (!list_ || !object_) return;
  // The handler comes before Resume, so that cells can be filled as soon as the list has a size.
  list_->SetHandler({this, &RecordBinding::ShowRow});
  // An empty record at this point doesn't lead to the call with index -1; that one comes from
  // OnChanged.
  list_->Resume(maxRow_ ? maxRow_ : object_->GetRecordRowNum(record_));
  object_->RegisterRecordChange(record_, {this, &RecordBinding::OnChanged});
}
RecordBinding::~RecordBinding() {
  if (object_) object_->UnregisterRecordChange(record_, {this, &RecordBinding::OnChanged});
}

void RecordBinding::ShowRow(Ref<LoopViewPoolCell> cell, int index) {
  RecordRow values;
  object_->GetRecordRow(record_, index, values);
  fill_(cell, index, values);
}

void RecordBinding::OnChanged(
    Ref<NetObject>, const std::string&, NetObjectRecordChangeTypes change, int row, int, const Variant&) {
  using enum NetObjectRecordChangeTypes;
  if (!list_) return;
  bool isEmpty = change == Clear;
  // With a fixed number of cells, a new or removed row leaves the size alone but may shift the
  // rows behind it, so the whole list is set up again. Without `maxRow_`, Clear resumes with 0
  // cells.
  if (change == Clear || (maxRow_ && (change == AddRow || change == RemoveRow))) {
    list_->Resume(maxRow_);
    // The list's own count would say nothing here, as it stays at `maxRow_`; the record is asked
    // instead.
    isEmpty |= object_->GetRecordRowNum(record_) == 0;
  } else if (change == AddRow) {
    list_->Add(row);
  } else if (change == RemoveRow) {
    list_->Remove(row);
    isEmpty = list_->totalCount == 0;
  } else if (change == SetValue) {
    list_->Change(row);
  } else {
    list_->Refresh();
  }
  if (isEmpty) fill_(nullptr, -1, {});
}
