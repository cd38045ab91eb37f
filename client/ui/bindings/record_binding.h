#pragma once
#include "net/net_object.h"
#include "ui/lists/loop_scroll_view.h"

// Fills the cell of a row. When the record becomes empty, it is called once without a cell and with index -1. A missing
// row has no values.
using RecordBindingCallback = Callback<void(Ref<LoopViewPoolCell> cell, int index, const RecordRow& values)>;

// A list that shows the rows of an object's record and follows its changes, until it is dropped. With `maxRow` it
// always has that many cells.
class RecordBinding : public Object {
 public:
  RecordBinding(
      Ref<LoopScrollView> list, Ref<NetObject> object, std::string record, RecordBindingCallback fill, int maxRow);
  ~RecordBinding() override;
  bool Follows(const Ref<NetObject>& object, std::string_view record) const {
    return object_ == object && record_ == record;
  }

 private:
  void ShowRow(Ref<LoopViewPoolCell> cell, int index);
  void OnChanged(Ref<NetObject>, const std::string&, NetObjectRecordChangeTypes change, int row, int, const Variant&);

  Ref<LoopScrollView> list_;
  Ref<NetObject> object_;
  std::string record_;
  RecordBindingCallback fill_;
  int maxRow_;
};
